#pragma once
#include "engine/core/ordered_map.h"
#include "logic/data/remote/known_save.h"
#include <set>

namespace Logic {

/// Remembers the models that the web service has confirmed, so that a save needn't send all models.
class RemoteSavePlayerDataCache {
public:
    /// False: the next `ClearCache` keeps the cache, and sets this back to true. Set it to false before you call `Update` for models that the service
    /// has sent.
    static inline bool ShouldClearCache = true;

    /// Returns a request with all changed models, or `nullopt` if nothing but the time of the save has changed. If the wallet, cards, event or shop
    /// has changed, all four are sent: otherwise, a service that ignores the names of saves could combine the payment of one device with the goods of
    /// another. `save`: name of this save. `after`: name of the save on which this save is based.
    std::optional<std::string> BuildSetRequest(const std::vector<Ref<IDataModel>>& dataModels, const std::string& playerID, const SaveName& save = {},
                                               const SaveName& after = {});
    /// Call it when the service has confirmed the last request.
    void PushLocalCacheToSavedData();
    /// Removes models from the cache if another device has changed them. If the player changes such a model back on this device, it must be sent
    /// again. `loaded`: the models that the service has sent.
    void ForgetWhatDiffersFrom(const std::vector<Ref<IDataModel>>& loaded);
    void ClearCache(bool clearOnlyPendingCache);

private:
    Engine::OrderedMap<std::string, std::string> _lastSavedDataModelsJson, _pendingDataModelsJson;
};

/// Reads the models from the reply to a load.
namespace RemoteSavePlayerDataLoader {
struct PlayerData {
    std::string PlayerID;
    std::vector<Ref<IDataModel>> DataModels;
};
/// Reads each model from the JSON member that has the model's name. Missing models keep their default values. Throws if a model can't be read.
/// `empty`: a new model of each wanted type.
PlayerData LoadData(const std::string& jsonPayload, std::vector<Ref<IDataModel>> empty, bool doModelsHavePlayerID);
/// Returns the JSON text of each model, in the order of the names; `nullopt` if the model is missing.
std::vector<std::optional<std::string>> SplitJsonPayloadByDataModels(const std::string& jsonPayload,
                                                                     const std::vector<std::string>& dataModelNames);
}

}
