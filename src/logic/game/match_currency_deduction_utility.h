#pragma once
#include "logic/analytics/analytics_types.h"
#include "logic/meta/records/stadium.h"

/// Takes the player's entry fee and trophies before the first over of a match.
namespace Logic::MatchCurrencyDeductionUtility {

/// Trophies taken from the player for the last match. If he wins, he gets them back.
inline int TrophiesDeducted = 0;

/// Takes the entry fee and, if `doDeductTrophies` is true, the trophies. Then records that the match has begun, and saves.
void DoDeductions(const Stadium& stadium, MatchmakingResult matchmakingResult, bool doDeductTrophies, bool doAnalytics);

}
