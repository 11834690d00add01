#pragma once
#include "engine/core/event.h"
#include "logic/screens/models/screen_models.h"
#include <cstdint>

namespace Logic {

struct LevelSelectScreenModel : EmptyScreenModel {
    Engine::Event<> OnEndOfStadeiumReveal;

    /// Level select reveals this stadium when it is next shown, also after a restart.
    void SetupStadiumReveal(std::uint32_t levelID);
};

}
