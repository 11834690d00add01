#pragma once
// The main menu, and the screen on which the player chooses a stadium for a match.
#include "logic/screens/models/level_select_screen_model.h"
#include "logic/screens/models/main_menu_screen_model.h"
#include "logic/screens/presenters/front_end_presenters.h"

namespace Logic {

struct IMainMenuScreenView : virtual IScreenView {
    Event<> ModeMenuButtonPressed, ProfileButtonPressed;
};

class MainMenuScreenPresenter final : public PlainFrontEndPresenter<IMainMenuScreenView, MainMenuScreenModel, FrontEndScreenType::MainMenu, true> {
public:
    MainMenuScreenPresenter(Ref<IMainMenuScreenView> view, FrontEndSection& section);

private:
    void EnteredScreen() override;
};

struct ILevelSelectScreenView : virtual IScreenView {
    Event<> BackButtonPressed;
    /// Called when the animation that reveals a new stadium has ended.
    virtual void EndOfReveal() = 0;
};

struct LevelSelectScreenPresenter final
    : PlainFrontEndPresenter<ILevelSelectScreenView, LevelSelectScreenModel, FrontEndScreenType::LevelSelect, true> {
    LevelSelectScreenPresenter(Ref<ILevelSelectScreenView> view, FrontEndSection& section);
};
}
