#pragma once
#include "logic/screens/models/screen_models.h"

namespace Logic {

struct LimitedAttemptMenuScreenModel : EmptyScreenModel {
    /// Where the player came from to the event's menu, for statistics: "LevelSelect" or "MainMenu".
    std::string LimitedAttemptEntryPoint;
};

}
