#pragma once
#include "engine/core/event.h"
#include "engine/core/picture.h"
#include "logic/screens/models/screen_models.h"
#include <cstdint>

namespace Logic {

struct LevelSelectScreenModel : EmptyScreenModel {
    using Pictures = std::vector<Engine::Ref<Engine::Sprite>>;

    Engine::Event<> OnEndOfStadeiumReveal;
    /// Images of the stadiums. In both lists, entry i belongs to the stadium with id i + 1.
    Pictures LevelTitleSprites, LevelBackgroundSprites;
    /// An image for the event's card. No screen shows it yet.
    Engine::Ref<Engine::Sprite> LimitedAttemptLevelSprite;

    /// The next time that the stadium selection opens, it will reveal this stadium, even if the app was restarted.
    void SetupStadiumReveal(std::uint32_t levelID);
    /// Call it when the player has seen the reveal.
    void EndStadiumReveal();
};

}
