#pragma once
#include "engine/core/event.h"

namespace Logic {

struct Stadium;

/// What the player may play, and what a match there would bring.
namespace StadiumChoice {

/// Once open, it stays open, also when trophies are lost.
bool IsOpen(const Stadium& stadium);
bool CanPay(const Stadium& stadium);
/// The highest open one where trophies are left and the fee can be paid with something to spare. Then the highest that can be paid, the
/// lowest with trophies left, and in the end the highest.
Engine::Ref<Stadium> Best();

struct Stake {
    int Earned = 0; // here
    int Win = 0;    // never more than are left
    int Loss = 0;   // never more than were earned
};
Stake StakeAt(const Stadium& stadium);

}

}
