#pragma once
#include "logic/sections/section.h"

namespace Logic {

/// One match, from the lobby or an event's intro to the rewards. Loads all screens before the section opens, so that none loads during the match.
class GameSection : public Section {
public:
    GameSection(Ref<ISectionView> view, Ref<IScreenFactory> screenFactory) : GameSection(std::move(view), std::move(screenFactory), "Game Section") {}

    SectionType Type() const override { return SectionType::Game; }
    int DefaultScreenID() const override { return static_cast<int>(GameScreenType::Lobby); }
    Routine LoadAsync() override;
    using Section::TransitionToScreen;
    ScreenFuture TransitionToScreen(GameScreenType screenType);

protected:
    GameSection(Ref<ISectionView> view, Ref<IScreenFactory> screenFactory, std::string name);
    virtual void makeAllScreens() { makeScreens<GameScreenType>(_screenFactory); }

    Ref<IScreenFactory> _screenFactory;
};

/// The tutorial and the first match. The tutorial's code hides the loading screen when the player can begin.
class TutorialSection final : public GameSection {
public:
    TutorialSection(Ref<ISectionView> view, Ref<IScreenFactory> screenFactory)
        : GameSection(std::move(view), std::move(screenFactory), "Tutorial Section") {}

    SectionType Type() const override { return SectionType::Tutorial; }
    int DefaultScreenID() const override { return static_cast<int>(TutorialScreenType::OnBoardingGameplay); }
    bool HideLoaderOnLoadComplete() const override { return false; }
    using GameSection::TransitionToScreen;
    ScreenFuture TransitionToScreen(TutorialScreenType screenType);

protected:
    void makeAllScreens() override { makeScreens<TutorialScreenType>(_screenFactory); }
};

}
