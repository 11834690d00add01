#pragma once
#include "logic/meta/records/stadium.h"

namespace Logic::HitAssist {

/// True if matches at this stadium show the player when to tap: for beginners, and for all players at stadiums with `ShowHitAssistOnStadium`.
bool IsShownAt(const Stadium& stadium);
/// The same for a match that the player has begun with `trophies`. Use it after the match, which has changed the number of his trophies.
bool IsShownAt(const Stadium& stadium, int trophies);
/// True if the player currently has trophies from a stadium without `ShowHitAssistOnStadium`.
bool HasWonWithout();
}
