#pragma once
#include "engine/core/event.h"
#include "logic/screens/models/screen_models.h"

namespace Logic {

/// Between the profile and the list of flags that lies over it.
struct PlayerProfileScreenModel : EmptyScreenModel {
    /// The player chose another one.
    Engine::Event<> FlagChanged;
    /// The profile shows it.
    Engine::Event<> UpdateProfile;

    void OnFlagChanged() { FlagChanged.Raise(); }
    void OnUpdateProfile() { UpdateProfile.Raise(); }
};

}
