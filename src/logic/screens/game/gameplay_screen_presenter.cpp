#include "logic/screens/game/gameplay_screen_presenter.h"

namespace Logic {

Tech::Routine GameplayScreenPresenter::DoGamePreload(Ref<Logic::GameRunner> gameRunner) {
    const auto load = gameRunner->NewCoroutine(View->LoadGameplayScreenView()); // called off with the match
    co_yield EndOf(load);
    load->ThrowIfBrokenOff();
    if (!gameRunner->IsDeleted()) EnteredScreen();
}

}
