/*
 * Loads a match into its screen, and enters that screen only if the match still exists when
 * loading has ended.
 */
#include "logic/screens/game/gameplay_screen_presenter.h"

namespace Logic {

Tech::Routine GameplayScreenPresenter::DoGamePreload(Ref<Logic::GameRunner> gameRunner) {
    if (!HasLoaded()) throw Tech::WendrockException("The match's screen has not loaded");
    co_await gameRunner->NewCoroutine(View->LoadGameplayScreenView()); // cancelled if the match is deleted
    if (!gameRunner->IsDeleted()) EnteredScreen();
}

}
