#pragma once
#include "logic/game/client_game_runner.h"
#include "logic/screens/models/game_screen_model.h"
#include "logic/screens/screen_presenter.h"

namespace Logic {

struct IGameplayScreenView : virtual OrvaneFramework::IScreenView {
    /// Loads the match that is stored in `GameScreenModel::GameRunner`.
    virtual Tech::Routine LoadGameplayScreenView() = 0;
};

/// The screen on which a match is played. The match begins at the end of `DoGamePreload`, before the screen is visible.
class GameplayScreenPresenter final : public GameScreenPresenter<IGameplayScreenView, GameScreenModel> {
public:
    GameplayScreenPresenter(Ref<IGameplayScreenView> view, GameSection& section)
        : OrvaneScreenPresenter(std::move(view), section, "GameplayScreenPresenter") {}

    int ScreenID() const override { return static_cast<int>(GameScreenType::Gameplay); }
    bool PreloadScreen() const override { return false; }
    bool IsBackEnabled() const override { return false; }

    /// Call it after you have created the match. When this coroutine has ended, call `NotifyReadyForGame` of the local player's view.
    Tech::Routine DoGamePreload(Ref<Logic::GameRunner> gameRunner);
};

}
