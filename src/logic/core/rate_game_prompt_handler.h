#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Asks the player for a rating after some wins, with the store's own dialog. Stops when `owner`, a part of the menu, is deleted, so that it never
/// interrupts a match.
class RateGamePromptHandler : Engine::Listener {
public:
    explicit RateGamePromptHandler(Tech::Transient& owner) : _owner(owner) {}

    /// True: the dialog is due, and will be shown as soon as no pop-up is open.
    bool CheckPopupConditions();

    // For a question of our own before the store's dialog. Not used yet.
    void AskWhatWentWrong();
    static void RateInStore();

private:
    static Tech::Routine showOnceFree(Tech::Link<Tech::Transient> owner);
    static void show(Tech::Transient& owner);
    static Tech::Routine openReview();

    Tech::Transient& _owner;
};

}
