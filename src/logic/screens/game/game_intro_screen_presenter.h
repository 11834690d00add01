#pragma once
#include "logic/screens/models/game_screen_model.h"
#include "logic/screens/screen_presenter.h"

namespace Logic {

struct IGameIntroScreenView : virtual OrvaneFramework::IScreenView {};

/// Shows the players and their cards during the intro of an over. The local player's view then opens the next screen.
class GameIntroScreenPresenter final : public GameScreenPresenter<IGameIntroScreenView, GameScreenModel> {
public:
    GameIntroScreenPresenter(Ref<IGameIntroScreenView> view, GameSection& section)
        : OrvaneScreenPresenter(std::move(view), section, "GameIntroScreenPresenter") {}

    int ScreenID() const override { return static_cast<int>(GameScreenType::Intro); }
    bool IsBackEnabled() const override { return false; }
};

}
