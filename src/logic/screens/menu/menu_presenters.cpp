/*
 * Turns button presses in the main menu and the stadium selection into transitions, and passes the
 * end of a stadium's reveal from the model to the view.
 */
#include "logic/screens/menu/menu_presenters.h"

namespace Logic {

MainMenuScreenPresenter::MainMenuScreenPresenter(Ref<IMainMenuScreenView> view, FrontEndSection& section)
    : PlainFrontEndPresenter(std::move(view), section, "MainMenuScreenPresenter") {
    On(View->ModeMenuButtonPressed, [this] { Section->TransitionToScreen(FrontEndScreenType::LevelSelect); });
    On(View->ProfileButtonPressed, [this] { Section->TransitionToScreen(FrontEndScreenType::PlayerProfileDisplay); });
}

void MainMenuScreenPresenter::EnteredScreen() {
    PlainFrontEndPresenter::EnteredScreen();
    // Cleared after the base class has handled the entry, so code that runs there can still see
    // the win, but the next visit can't.
    Model->DidJustWinGame = false;
}

LevelSelectScreenPresenter::LevelSelectScreenPresenter(Ref<ILevelSelectScreenView> view, FrontEndSection& section)
    : PlainFrontEndPresenter(std::move(view), section, "LevelSelectScreenPresenter") {
    On(View->BackButtonPressed, [this] { Section->TransitionToScreen(FrontEndScreenType::MainMenu); });
    On(Model->OnEndOfStadeiumReveal, [this] { View->EndOfReveal(); });
}

}
