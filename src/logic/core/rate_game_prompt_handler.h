#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Asks for a rating after some wins, through the store's own question. It goes with its owner: nobody is asked in a match.
class RateGamePromptHandler : Engine::Listener {
public:
    explicit RateGamePromptHandler(Tech::Transient& owner) : _owner(owner) {}

    /// True: it is due, and comes by itself as soon as no pop-up is in the way.
    bool CheckPopupConditions();

    // For a question of our own before the store's. Nothing asks it yet.
    void AskWhatWentWrong();
    static void RateInStore();

private:
    static Tech::Routine showOnceFree(Tech::Link<Tech::Transient> owner);
    static void show(Tech::Transient& owner);
    static Tech::Routine openReview();

    Tech::Transient& _owner;
};

}
