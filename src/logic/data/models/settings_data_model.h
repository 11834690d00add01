#pragma once
#include "logic/data/stored_model.h"

namespace Logic {

/// The player's settings on this device.
class SettingsDataModel : public StoredModel {
public:
    bool PlayingSounds = true;
    bool PlayingVibrations = true;
    int CurrentLanguageIndex;

    SettingsDataModel();
    int Version() const override { return 3; }
    void Deserialise(IDeserialiser& deserialiser) override;

    // The `Change` functions also save the settings.
    void ChangeVolumeSettings();
    void ChangeVibrationSettings();
    void ChangeLanguageSettings();
    static void InitializeLocalizationSettings(int index);

    /// Starts or stops the menu music. Set by the view module.
    static inline std::function<void(bool)> PlayBackgroundMusic;

private:
    void Fields(StoredFields& fields) override;
};

}
