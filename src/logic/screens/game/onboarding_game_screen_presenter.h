#pragma once
#include "logic/screens/screen_presenter.h"

namespace Logic {

struct IOnBoardingGameScreenView : virtual OrvaneFramework::IScreenView {
    /// Loads the practice match that is stored in `GameScreenModel::GameRunner`.
    virtual Tech::Routine LoadOnBoardingScreenView() = 0;
};

/// Shows lessons during the practice match and during the first real match of a new player. In the practice match, this is the section's active
/// screen. In the first real match, the local player's view shows this screen above the active screen.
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
