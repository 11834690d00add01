#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// After some wins, shows the store's dialog that asks the player for a rating. `owner` is a part of the menu. The handler stops when `owner` is
/// deleted, so that the dialog doesn't interrupt a match.
class RateGamePromptHandler : Engine::Listener {
public:
    explicit RateGamePromptHandler(Tech::Transient& owner) : _owner(owner) {}

    /// Returns true if the dialog is due. The dialog is then shown as soon as no pop-up is open.
    bool CheckPopupConditions();

    // Not used yet. These two functions are for a question that the game could ask before it shows the store's dialog.
    void AskWhatWentWrong();
    static void RateInStore();

private:
    static Tech::Routine showOnceFree(Tech::Link<Tech::Transient> owner);
    static void show(Tech::Transient& owner);
    static Tech::Routine openReview();

    Tech::Transient& _owner;
};

}
