#pragma once
#include "logic/screens/models/screen_models.h"

namespace Logic {

struct LimitedAttemptMenuScreenModel : EmptyScreenModel {
    /// The screen from which the player has opened the event's menu: "LevelSelect" or "MainMenu". For analytics.
    std::string LimitedAttemptEntryPoint;
};

}
