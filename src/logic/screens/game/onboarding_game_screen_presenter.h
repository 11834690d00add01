#pragma once
#include "logic/screens/screen_presenter.h"

namespace Logic {

struct IOnBoardingGameScreenView : virtual OrvaneFramework::IScreenView {
    /// Loads the practice match that the game's model holds.
    virtual Tech::Routine LoadOnBoardingScreenView() = 0;
};

/// Lies over a new player's first two matches and teaches. In the first of them it is the section's screen, in the second the player's side
/// of the match switches it on above the others.
class OnBoardingGameScreenPresenter final : public TutorialScreenPresenter<IOnBoardingGameScreenView, EmptyScreenModel> {
public:
    OnBoardingGameScreenPresenter(Ref<IOnBoardingGameScreenView> view, TutorialSection& section)
        : OrvaneScreenPresenter(std::move(view), section, "OnBoardingGameScreenPresenter") {}

    int ScreenID() const override { return static_cast<int>(TutorialScreenType::OnBoardingGameplay); }
    bool IsBackEnabled() const override { return false; }

    Tech::Routine DoGamePreload() {
        co_await View->LoadOnBoardingScreenView();
        EnteredScreen();
    }
};

}
