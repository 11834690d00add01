#pragma once
#include "engine/core/event.h"

namespace Logic {

struct Stadium;

/// Where the player can play, and how many trophies are at stake there.
namespace StadiumChoice {

/// A stadium stays open even if the player loses trophies.
bool IsOpen(const Stadium& stadium);
bool CanPay(const Stadium& stadium);
/// The highest unlocked stadium where the player can still earn trophies and has more coins than the fee. If there is none: the highest one that he
/// can pay for, then the lowest one with trophies left, then the highest one.
Engine::Ref<Stadium> Best();

struct Stake {
    int Earned = 0; // trophies that the player has at this stadium
    int Win = 0;    // limited to those that he can still earn there
    int Loss = 0;   // limited to `Earned`
};
Stake StakeAt(const Stadium& stadium);

}

}
