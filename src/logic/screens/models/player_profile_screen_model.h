#pragma once
#include "engine/core/event.h"
#include "logic/screens/models/screen_models.h"

namespace Logic {

/// Connects the profile screen with the list of flags above it.
struct PlayerProfileScreenModel : EmptyScreenModel {
    /// Raised when the player has chosen another flag.
    Engine::Event<> FlagChanged;
    /// Raised when the profile shows the flag.
    Engine::Event<> UpdateProfile;

    void OnFlagChanged() { FlagChanged.Raise(); }
    void OnUpdateProfile() { UpdateProfile.Raise(); }
};

}
