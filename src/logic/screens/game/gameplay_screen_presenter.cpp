#include "logic/screens/game/gameplay_screen_presenter.h"

namespace Logic {

Tech::Routine GameplayScreenPresenter::DoGamePreload(Ref<Logic::GameRunner> gameRunner) {
    const auto load = gameRunner->NewCoroutine(View->LoadGameplayScreenView()); // called off with the match
    if (!load->IsDeleted()) co_yield load;
    load->ThrowIfBrokenOff();
    if (!gameRunner->IsDeleted()) EnteredScreen();
}

}
