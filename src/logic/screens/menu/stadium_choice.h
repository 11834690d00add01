#pragma once
#include "engine/core/event.h"

namespace Logic {

struct Stadium;

/// Determines at which stadiums the player can play, and how many trophies he can win or lose at each.
namespace StadiumChoice {

/// True if the player has unlocked the stadium. It stays unlocked even if he loses trophies.
bool IsOpen(const Stadium& stadium);
bool CanPay(const Stadium& stadium);
/// Returns the first of these stadiums that exists: the highest where the player can still earn trophies and has more coins than the entry fee; the
/// highest whose fee he can pay; the lowest where he can still earn trophies; the highest. Considers only unlocked stadiums.
Engine::Ref<Stadium> Best();

struct Stake {
    int Earned = 0; // trophies that the player has earned at this stadium
    int Win = 0;    // trophies for a win, limited to the number that the player can still earn at this stadium
    int Loss = 0;   // trophies for a defeat, limited to `Earned`
};
Stake StakeAt(const Stadium& stadium);

}

}
