#pragma once
// Which presenter and view stand behind each screen and pop-up. What isn't built yet gets a placeholder.
#include "view/screens/built_screens.h"

namespace View {

template <class TScreenType> class SectionScreenFactory final : public OrvaneFramework::IScreenFactory {
public:
    /// Set before the first screen is made.
    Tech::Link<SectionOf<TScreenType>> Section;

    Engine::Ref<IScreenPresenter> CreatePresenter(int screenID) override;
};

using FrontEndScreenFactory = SectionScreenFactory<Logic::FrontEndScreenType>;
using CommonScreenFactory = SectionScreenFactory<Logic::CommonScreenType>;
using GameScreenFactory = SectionScreenFactory<Logic::GameScreenType>;
using TutorialScreenFactory = SectionScreenFactory<Logic::TutorialScreenType>;

class PopUpFactory final : public OrvaneFramework::IScreenFactory {
public:
    Engine::Ref<IScreenPresenter> CreatePresenter(int screenID) override;
};

/// The screens and pop-ups that are still placeholders, as "FrontEnd MainMenu".
std::vector<std::string> PlaceholderNames();

}
