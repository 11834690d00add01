/*
 * Turns a new touch into a left or right hit event, depending on the half of the screen, while
 * input is enabled and the developer menu is closed.
 */
#include "logic/game/ball/player_game_input.h"
#include "engine/core/device.h"
#include "engine/core/input.h"
#include "logic/game/ball/batting_dev_tools.h"

namespace Logic {

void PlayerGameInput::SetEnabled(bool isEnabled) {
    Tech::Log::Info(std::string("SetEnabled ") + (isEnabled ? "True" : "False"));
    _isEnabled = isEnabled;
}

void PlayerGameInput::Update() {
    Service::Update();
    const auto& touches = Engine::Input::Touches();
    // Only the last touch in the list counts, and only in its `Began` phase, so holding a finger
    // down doesn't hit again.
    if (!_isEnabled || BattingDevTools::IsMenuOpen || touches.empty() || touches.back().Phase != Engine::TouchPhase::Began) return;
    const auto place = touches.back().Position;
    Tech::Log::Info("Handle input (" + std::to_string(place.X) + ", " + std::to_string(place.Y) + ")");
    if (place.X < Engine::Display().Size.X * 0.5f)
        HitBallLeft.Raise();
    else
        HitBallRight.Raise();
}

}
