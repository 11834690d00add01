#pragma once
#include "engine/core/event.h"
#include "engine/core/picture.h"
#include "logic/screens/models/screen_models.h"
#include <cstdint>

namespace Logic {

struct LevelSelectScreenModel : EmptyScreenModel {
    using Pictures = std::vector<Engine::Ref<Engine::Sprite>>;

    Engine::Event<> OnEndOfStadeiumReveal;
    /// Entry i belongs to the stadium with id i + 1.
    Pictures LevelTitleSprites, LevelBackgroundSprites;
    Engine::Ref<Engine::Sprite> LimitedAttemptLevelSprite;

    /// Level select will reveal this stadium when it is next shown, even after a restart.
    void SetupStadiumReveal(std::uint32_t levelID);
    /// Call it when the player has seen the reveal.
    void EndStadiumReveal();
};

}
