#pragma once
#include "logic/data/model.h"

namespace Logic {

/// A player may set his clock, so a time that a save holds can lie years further away than it was ever meant to: then it is brought back
/// to its own interval from now. True when it was; save it then, since worked out afresh at each start it would never come nearer.
inline bool BringWithin(TimeSpan interval, DateTime& saved, DateTime now = UtcNow()) {
    if (saved <= now + interval) return false;
    saved = now + interval;
    return true;
}

/// The same for what lasts until midnight by the player's own clock.
inline bool BringWithinToday(DateTime& saved) {
    const auto now = LocalNow();
    if (!BringWithin(TimeSpan::FromDays(1), saved, now)) return false;
    saved = ComingMidnight(now);
    return true;
}

/// Each frame of the menus: brings back what the player waits for there, and saves it.
void MendSavedTimes();

}
