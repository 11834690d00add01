#include "logic/data/models/settings_data_model.h"
#include "logic/core/globals.h"
#include "logic/core/localization_manager.h"
#include "logic/data/base_local_save_data.h"
#include "logic/notifications/local_notifications.h"

namespace Logic {

/// New settings start with the app's current language, for example after the player's account was deleted.
SettingsDataModel::SettingsDataModel() : CurrentLanguageIndex(LocalizationManager().GetCurrentLocaleIndex()) {}

void SettingsDataModel::Fields(StoredFields& fields) {
    fields("PlayingSounds", PlayingSounds)("PlayingVibrations", PlayingVibrations);
    fields.Since(3)("CurrentLanguageIndex", CurrentLanguageIndex);
}

void SettingsDataModel::Deserialise(IDeserialiser& deserialiser) {
    StoredModel::Deserialise(deserialiser);
    if (DeserialisedVersion >= 3) InitializeLocalizationSettings(CurrentLanguageIndex);
    // The game that saved version 1 scheduled notifications with other ids. They can only be cancelled all together.
    if (DeserialisedVersion == 1 && Globals::LocalNotificationHandler) Globals::LocalNotificationHandler->CancelAll();
}

void SettingsDataModel::ChangeVolumeSettings() {
    PlayingSounds = !PlayingSounds;
    if (PlayBackgroundMusic) PlayBackgroundMusic(PlayingSounds);
    Globals::LocalPlayerData->SaveAsync();
}

void SettingsDataModel::ChangeVibrationSettings() {
    PlayingVibrations = !PlayingVibrations;
    Globals::LocalPlayerData->SaveAsync();
}

void SettingsDataModel::ChangeLanguageSettings() {
    LocalizationManager().ChangeLanguage();
    CurrentLanguageIndex = LocalizationManager().GetCurrentLocaleIndex();
    Globals::LocalPlayerData->SaveAsync();
}

void SettingsDataModel::InitializeLocalizationSettings(int index) {
    LocalizationManager().InitilizeLocale(index);
}

}
