#include "logic/data/remote/other_save.h"
#include "logic/core/app_services_handler.h"
#include "logic/core/globals.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/foreign_save.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/models/user_properties_data_model.h"
#include "logic/data/newer_save.h"
#include "logic/data/remote/remote_save_backup_handler.h"
#include "logic/data/remote/remote_save_player_data.h"
#include "logic/screens/menu/bar_presenters.h"

namespace Logic {

Ref<OtherSave> OtherSave::Read(const std::string& reply) {
    const ForeignSave foreign;
    NewerSave::IsInTheWay = false; // the reply may be unreadable before `LoadData` reaches the first model
    try {
        std::vector<Ref<IDataModel>> empty;
        for (const auto& type : Globals::RemotePlayerData->GetSupportedDataModelTypes()) empty.push_back(type.Create());
        auto data = RemoteSavePlayerDataLoader::LoadData(reply, std::move(empty), true);
        if (data.PlayerID.empty()) return {};
        const auto save = std::make_shared<OtherSave>();
        save->PlayerID = std::move(data.PlayerID);
        save->Name = SaveName::In(reply);
        save->_models = std::move(data.DataModels);
        return save;
    } catch (const std::exception&) { // the exception isn't logged, because its text may contain parts of the save
        Tech::Log::Error("OtherSave.Read => A save of the web service can't be read");
        return {};
    }
}

DateTime OtherSave::LastPlayed() const {
    const auto reset = Get<ShopDataModel>()->ResetTime;
    const auto day = TimeSpan::FromDays(1);
    return reset - DateTime::Min() < day ? DateTime::Min() : reset - day;
}

Tech::Routine OtherSave::SecureOwnGame(std::string chosenPlayerID, Ref<bool> isSafe) {
    *isSafe = true;
    // Without a player id, the save can't be sent. If both saves have the same player id, sending would overwrite the chosen save at the service.
    if (!ThisPhone()->HasPlayerID() || ThisPhone()->PlayerID == chosenPlayerID) co_return;
    do {
        const auto save = Globals::RemotePlayerData->SaveAsync();
        co_await save;
        *isSafe = save->HasValueBeenSet && save->Value.DidSucceed;
    } while (*isSafe && RemoteSave().IsUnsent()); // repeats if the player's data was changed while the save was being sent
}

bool OtherSave::Take(bool isMove) const {
    const auto local = ThisPhone();
    auto whose = std::tie(local->_playerID, local->AccountDeleteDate, local->AsksAgainAboutDeletion, local->RemoteDataSuccessfullySaved,
                          local->HasMigrationReward, local->HasToTellOfMove, local->PreviousPlaceWeek);
    const std::tuple<std::string, DateTime, bool, bool, bool, bool, DateTime> own = whose;
    // Delete the old save's backup file before the player id changes. Otherwise, the next start could send the old save and overwrite the chosen save
    // at the service.
    Engine::Files::Delete(RemoteSaveBackUpHandler::BackUpFilePath());
    const auto player = Get<PlayerDataModel>();
    whose = std::tuple(PlayerID, player->AccountDeleteDate, false, true, isMove && !player->Migrated, isMove, DateTime::Min());
    if (!Globals::LocalPlayerData->SaveAsync()->Value.DidSucceed) {
        whose = own;
        Globals::RemotePlayerData->SaveAsync();
        return false;
    }
    RemoteSave().GoOnFrom(*this);
    const auto bar = Globals::ScreenModels->GetDataModel<TopConsumablesScreenModel>();
    bar->ShownCoins = bar->ShownGems = std::nullopt; // otherwise, the bar would show the other save's coins and gems as just earned
    local->SetPlayerID(PlayerID); // raises `PlayerIDSet`
    Globals::AppServicesHandler->SetCrashReporterPlayerID(PlayerID);
    Get<UserPropertiesDataModel>()->TellAnalytics();
    return true;
}

}
