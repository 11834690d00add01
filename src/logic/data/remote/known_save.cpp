#include "logic/data/remote/known_save.h"
#include "engine/core/crypto.h"
#include "engine/core/json.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/remote/remote_data_web_request_helper.h"

namespace Logic {

static constexpr std::string_view ChangedByAllPlay[] = {"wallet", "cards", "stats"};

static std::string hashOf(std::string_view name, const std::string& json) {
    return Engine::Crypto::Sha1(Engine::ToBytes(std::string(name) + json)).substr(0, 16);
}

KnownSave KnownSave::Of(const std::vector<Ref<IDataModel>>& models) {
    KnownSave known;
    for (const auto& model : models) {
        const auto name = model->DataModelName();
        if (std::ranges::find(ChangedByAllPlay, name) != std::end(ChangedByAllPlay))
            known.Hashes.insert(hashOf(name, RemoteDataWebRequestHelper::BuildJsonRequest([&](ISerialiser& writer) { model->Serialise(writer); })));
        if (const auto* player = dynamic_cast<const PlayerDataModel*>(model.get()))
            known.AccountDeleteDate = DateTimeUtility::FromFormattedPHPString(DateTimeUtility::FormatToPHPString(player->AccountDeleteDate));
    }
    return known;
}

KnownSave KnownSave::Of(const Engine::Json& reply) {
    KnownSave known;
    for (const auto name : ChangedByAllPlay) {
        const auto* found = reply.Find(name);
        if (!found) continue;
        auto part = *found;
        std::erase_if(part.Members, [](const auto& member) { return member.first == "PlayerId"; }); // the service has added it
        known.Hashes.insert(hashOf(name, part.Write()));
    }
    const auto* player = reply.Find("player");
    const auto* date = player ? player->Find("AccountDeleteDate") : nullptr;
    if (date) known.AccountDeleteDate = DateTimeUtility::FromFormattedPHPString(date->Text);
    return known;
}

bool KnownSave::Holds(const KnownSave& atService) const { return std::ranges::includes(Hashes, atService.Hashes); }

}
