#pragma once
#include "logic/data/model.h"

namespace Logic {

/// Limits `saved` to at most `interval` after `now`. If the player has changed the phone's clock, a saved time can be years ahead. Returns true if
/// `saved` was changed. The caller must then save it: otherwise each start of the app would postpone the time again.
inline bool BringWithin(TimeSpan interval, DateTime& saved, DateTime now = UtcNow()) {
    if (saved <= now + interval) return false;
    saved = now + interval;
    return true;
}

/// If `saved` (local time) is more than one day ahead, sets it to the next midnight and returns true. The caller must then save it.
inline bool BringWithinToday(DateTime& saved) {
    const auto now = LocalNow();
    if (!BringWithin(TimeSpan::FromDays(1), saved, now)) return false;
    saved = ComingMidnight(now);
    return true;
}

/// Called in each frame of the menus. Limits the saved times of kit bags, daily rewards, the shop and its offers, and saves if a time has changed.
void MendSavedTimes();

}
