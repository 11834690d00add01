#pragma once
// Factories for the presenters and views of screens and pop-ups.
#include "view/screens/built_screens.h"

namespace View {

template <class TScreenType> class SectionScreenFactory final : public OrvaneFramework::IScreenFactory {
public:
    /// Must be set before the first screen is created.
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

}
