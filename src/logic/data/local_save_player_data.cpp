/*
 * Names the two models that the device's own save file holds, and provides a dummy store whose
 * methods only log their name and, for saving and loading, return a finished result.
 */
#include "logic/data/local_save_player_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/settings_data_model.h"
#include "tech/general/log.h"

namespace Logic {

const std::vector<DataModelType>& LocalSavePlayerData::LocalDataModelTypes() {
    // These names are stored in the files, so a renamed entry would no longer match older saves.
    static const std::vector<DataModelType> types{
        DataModelType::Of<LocalPlayerDataModel>("Wendrock.Logic.Data.Models.LocalPlayerDataModel"),
        DataModelType::Of<SettingsDataModel>("Wendrock.Logic.Data.SettingsDataModel"),
    };
    return types;
}

void DummySavePlayerData::Initialise() {
    Tech::Log::Info("DummySavePlayerData.Initialise");
}

PlayerDataFuture DummySavePlayerData::SaveAsync() {
    Tech::Log::Info("DummySavePlayerData.SaveAsync");
    return finished("Future", {true, false, "", 0});
}

PlayerDataFuture DummySavePlayerData::LoadAsync() {
    Tech::Log::Info("DummySavePlayerData.LoadAsync");
    return finished("Future", {true, false, "", 0});
}

}
