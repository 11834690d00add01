#pragma once
#include "logic/meta/records/stadium.h"

namespace Logic::HitAssist {

/// Whether the player is shown when to tap: true for beginners, and for everyone at stadiums with `ShowHitAssistOnStadium`.
bool IsShownAt(const Stadium& stadium);
/// Whether the player has won trophies at a stadium without this help.
bool HasWonWithout();
}
