#pragma once
// Stands for every screen and pop-up that has no presenter and view of its own yet: its name, a way on and a way back. So the whole game can
// be walked through while it is being built.
#include "logic/screens/popups/pop_up_screen_presenter.h"
#include "view/screens/screen_view.h"

namespace View {

struct PlaceholderLayout;

struct PlaceholderView : virtual Logic::IPopUpScreenView {
    /// Where a button leads.
    struct Way {
        std::string Text;
        std::function<void()> Go;
    };
};

namespace Placeholders {
Ref<OrvaneFramework::IScreenPresenter> Screen(Logic::FrontEndScreenType type, Logic::FrontEndSection& section);
Ref<OrvaneFramework::IScreenPresenter> Screen(Logic::CommonScreenType type, Logic::FrontEndSection& section);
Ref<OrvaneFramework::IScreenPresenter> Screen(Logic::GameScreenType type, Logic::GameSection& section);
Ref<OrvaneFramework::IScreenPresenter> Screen(Logic::TutorialScreenType type, Logic::TutorialSection& section);
Ref<OrvaneFramework::IScreenPresenter> PopUp(Logic::PopUpScreenType type);
}

}
