/*
 * Creates the screens once the section's view has loaded, then waits until they have loaded too.
 * `TutorialSection` shares this sequence and replaces only the set of screens, through
 * `makeAllScreens`.
 */
#include "logic/sections/game_section.h"

namespace Logic {

GameSection::GameSection(Ref<ISectionView> view, Ref<IScreenFactory> screenFactory, std::string name)
    : Section(std::move(view), std::move(name)), _screenFactory(std::move(screenFactory)) {
    // The tutorial runs this constructor too, but its override of `HideLoaderOnLoadComplete`
    // ignores the stored value.
    SetHideLoaderOnLoadComplete(true);
}

Routine GameSection::LoadAsync() {
    co_await Section::LoadAsync();
    // Sets `_screens`, which is null until now, so no transition may be requested earlier.
    makeAllScreens();
    const Tech::CodeDiagnostic time("GameSection.LoadAllScreens");
    const auto loading = _screens->LoadAllScreens();
    co_await loading;
}

ScreenFuture GameSection::TransitionToScreen(GameScreenType screenType) {
    Tech::Log::Info("GameSection.TransitionToScreen => " + Engine::NameOf(screenType));
    return TransitionToScreen(static_cast<int>(screenType), false);
}

ScreenFuture TutorialSection::TransitionToScreen(TutorialScreenType screenType) {
    Tech::Log::Info("GameSection.TransitionToScreen => " + Engine::NameOf(screenType));
    return TransitionToScreen(static_cast<int>(screenType), false);
}

}
