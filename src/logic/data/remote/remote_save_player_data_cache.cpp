/*
 * Builds save requests that hold only the models whose JSON text differs from what the service has
 * confirmed, and reads the reply to a load back into models. Texts pass through two maps:
 * `BuildSetRequest` puts what it sends into the pending one, and `PushLocalCacheToSavedData`
 * copies it to the saved one, against which the next request is compared. So each request needs
 * its confirmation before the next is built, or its models count as changed again.
 */
#include "logic/data/remote/remote_save_player_data_cache.h"
#include "engine/core/json.h"
#include "logic/data/models/meta_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "logic/data/newer_save.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include "tech/general/log.h"

namespace Logic {

/// True for the four models that are sent together if one of them has changed.
static bool isProperty(const std::string& name) {
    static const std::set<std::string> names{WalletDataModel::ModelName, "cards", "limitedattempts", "shop"};
    return names.contains(name);
}

std::optional<std::string> RemoteSavePlayerDataCache::BuildSetRequest(const std::vector<Ref<IDataModel>>& dataModels, const std::string& playerID,
                                                                      const SaveName& save, const SaveName& after) {
    Tech::Log::Info("RemoteSavePlayerDataCache.generateJsonForUpdatedDataModels => data model count is : " +
                    std::to_string(dataModels.size()));
    // If the last request got no reply, it is unknown whether the service received it. So its models are sent again, even if they have changed back.
    for (const auto& [name, json] : _pendingDataModelsJson) _lastSavedDataModelsJson.Remove(name);
    _pendingDataModelsJson.Clear();

    Engine::OrderedMap<std::string, std::string> parts;
    std::set<std::string> changed;
    for (const auto& model : dataModels) {
        const auto name = model->DataModelName();
        // The texts of all models are built first, because only after this loop is it known
        // whether unchanged models must go along.
        const auto& json = parts.Set(name, RemoteDataWebRequestHelper::BuildJsonRequest(*model));
        const auto* saved = _lastSavedDataModelsJson.Find(name);
        // A model without a confirmed text counts as changed. The meta data never does, so it
        // can't cause a request by itself.
        if (name != MetaDataModel::ModelName && (!saved || *saved != json)) changed.insert(name);
    }
    if (changed.empty()) return {};
    const bool hasPropertyChanged = std::ranges::any_of(changed, isProperty);
    for (const auto& model : dataModels) {
        const auto name = model->DataModelName();
        // Example: if only "shop" has changed, the request holds the shop, the other three models
        // of `isProperty` and the meta data. If only a model outside that group has changed, it
        // goes with just the meta data.
        const bool goesAlong = name == MetaDataModel::ModelName || (hasPropertyChanged && isProperty(name));
        if (!goesAlong && !changed.contains(name)) parts.Remove(name);
    }

    std::string request = "{\"PlayerId\":" + Engine::QuoteJson(playerID);
    if (!save.By.empty()) request += ",\"Save\":" + save.ToJson().Write();
    if (!after.By.empty()) request += ",\"After\":" + after.ToJson().Write();
    // `json` is already JSON text, so only the name is quoted.
    for (const auto& [name, json] : parts) request += "," + Engine::QuoteJson(name) + ":" + json;
    // Holds exactly the models in the request, so that a confirmation can't mark a model as saved
    // that wasn't sent.
    _pendingDataModelsJson = std::move(parts);
    return request + "}";
}

void RemoteSavePlayerDataCache::PushLocalCacheToSavedData() {
    for (const auto& [name, json] : _pendingDataModelsJson) _lastSavedDataModelsJson.Set(name, json);
    // Without this, the next `BuildSetRequest` would treat the confirmed models as unanswered and
    // send them again.
    _pendingDataModelsJson.Clear();
}

void RemoteSavePlayerDataCache::ForgetWhatDiffersFrom(const std::vector<Ref<IDataModel>>& loaded) {
    for (const auto& model : loaded) {
        const auto name = model->DataModelName();
        // The meta data is skipped because `BuildSetRequest` never compares its saved text.
        const auto* saved = name == MetaDataModel::ModelName ? nullptr : _lastSavedDataModelsJson.Find(name);
        if (saved && *saved != RemoteDataWebRequestHelper::BuildJsonRequest(*model)) _lastSavedDataModelsJson.Remove(name);
    }
}

void RemoteSavePlayerDataCache::ClearCache(bool clearOnlyPendingCache) {
    // The flag is static, so one call on any instance uses up the exception, even a call that
    // would have cleared only the pending texts.
    if (!std::exchange(ShouldClearCache, true)) return;
    _pendingDataModelsJson.Clear();
    if (!clearOnlyPendingCache) _lastSavedDataModelsJson.Clear();
}

namespace RemoteSavePlayerDataLoader {

std::vector<std::optional<std::string>> SplitJsonPayloadByDataModels(const std::string& jsonPayload,
                                                                     const std::vector<std::string>& dataModelNames) {
    const auto payload = Engine::Json::Parse(jsonPayload);
    std::vector<std::optional<std::string>> parts;
    for (const auto& name : dataModelNames) {
        const auto* part = payload.Find(name);
        if (!part)
            Tech::Log::Warning("RemoteSavePlayerDataLoader.SplitJsonPayloadByDataModels => Failed to find json for data model: " + name);
        // A missing model still gets an entry, because `LoadData` matches parts and models by
        // index.
        parts.push_back(part ? std::optional(part->Write()) : std::nullopt);
    }
    return parts;
}

PlayerData LoadData(const std::string& jsonPayload, std::vector<Ref<IDataModel>> empty, bool doModelsHavePlayerID) {
    std::vector<std::string> names;
    // The names must be collected before `empty` is moved into `data` below.
    for (const auto& model : empty) names.push_back(model->DataModelName());
    const auto parts = SplitJsonPayloadByDataModels(jsonPayload, names);

    PlayerData data{"", std::move(empty)};
    for (std::size_t i = 0; i < parts.size(); ++i) {
        if (!parts[i] || parts[i]->empty()) continue;
        const auto read = [&](IDeserialiser& reader) {
            // Each model that is read sets the ID again, so the last one counts. Without the flag,
            // or if no model is found, the ID stays empty.
            if (doModelsHavePlayerID) data.PlayerID = ReadText(reader, "PlayerId");
            data.DataModels[i]->Deserialise(reader);
        };
        NewerSave::Watch({data.DataModels[i]}, [&] { RemoteDataWebRequestHelper::HandleFromJsonResponse(*parts[i], read); });
    }
    return data;
}

}

}
