#pragma once
#include "engine/core/event.h"
#include "logic/screens/models/screen_models.h"

namespace Logic {

/// Events about the flag in the player's profile.
struct PlayerProfileScreenModel : EmptyScreenModel {
    /// Raised when the player has chosen a flag, even if he already had this flag.
    Engine::Event<> FlagChanged;
    /// Raised when the profile screen has updated its flag. No code uses this event yet.
    Engine::Event<> UpdateProfile;

    void OnFlagChanged() { FlagChanged.Raise(); }
    void OnUpdateProfile() { UpdateProfile.Raise(); }
};

}
