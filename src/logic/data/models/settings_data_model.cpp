#include "logic/data/models/settings_data_model.h"
#include "engine/core/settings.h"
#include "logic/core/build_info.h"
#include "logic/core/globals.h"
#include "logic/core/local_notifications.h"
#include "logic/core/localization_manager.h"
#include "logic/data/base_local_save_data.h"

namespace Logic {

/// Until one is chosen; only the partner's edition follows the device.
static std::int64_t usualLanguage() {
    if (!BuildInfo::IsKesuBuild()) return 0;
    return LocalizationManager::IsHindiDeviceLanguage() ? 2 : 1;
}

SettingsDataModel::SettingsDataModel()
    : CurrentLanguageIndex(static_cast<int>(Engine::Settings::Get(LocalizationManager::FIRST_LAUNCH, usualLanguage()))) {}

void SettingsDataModel::Fields(StoredFields& fields) {
    fields("PlayingSounds", PlayingSounds)("PlayingVibrations", PlayingVibrations);
    fields.Since(3)("CurrentLanguageIndex", CurrentLanguageIndex);
}

void SettingsDataModel::Deserialise(IDeserialiser& deserialiser) {
    StoredModel::Deserialise(deserialiser);
    if (DeserialisedVersion >= 3) InitializeLocalizationSettings(CurrentLanguageIndex);
    // Reminders of that time had other ids.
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
