#pragma once
#include "logic/data/model.h"

namespace Logic {

/// Limits a saved time to at most `interval` after `now`. It can be years ahead if the player has changed the phone's clock. Returns true if `saved`
/// was changed. Save it then, otherwise each start would limit it again and it would never be reached.
inline bool BringWithin(TimeSpan interval, DateTime& saved, DateTime now = UtcNow()) {
    if (saved <= now + interval) return false;
    saved = now + interval;
    return true;
}

/// The same for a time that should be the next midnight, in local time.
inline bool BringWithinToday(DateTime& saved) {
    const auto now = LocalNow();
    if (!BringWithin(TimeSpan::FromDays(1), saved, now)) return false;
    saved = ComingMidnight(now);
    return true;
}

/// Called in each frame of the menus. Limits the saved times of kit bags, daily rewards and the shop, and saves if one has changed.
void MendSavedTimes();

}
