#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// After some wins, shows the store's dialog that asks the player for a rating. `owner` is a part of the menu. The handler stops when `owner` is
/// deleted, so that the dialog doesn't interrupt a match.
class RateGamePromptHandler : Engine::Listener {
public:
    explicit RateGamePromptHandler(Tech::Transient& owner) : _owner(owner) {}

    /// Returns true if the dialog is due. The dialog is then shown when the main menu is open without a pop-up.
    bool CheckPopupConditions();

    // Not used yet. For a question whether the player likes the game: if not, `AskWhatWentWrong` follows, otherwise `RateInStore`.
    void AskWhatWentWrong();
    static void RateInStore();

private:
    static Tech::Routine showOnceFree(Tech::Link<Tech::Transient> owner);
    static void show(Tech::Transient& owner);
    static Tech::Routine openReview();

    Tech::Transient& _owner;
};

}
