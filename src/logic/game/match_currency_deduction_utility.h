#pragma once
#include "logic/analytics/analytics_types.h"
#include "logic/meta/records/stadium.h"

/// Charges the player for a match before its first over.
namespace Logic::MatchCurrencyDeductionUtility {

/// Trophies taken for the last match. The winner gets them back.
inline int TrophiesDeducted = 0;

/// Takes the entry fee and the trophies, records the match as entered, and saves.
void DoDeductions(const Stadium& stadium, MatchmakingResult matchmakingResult, bool doDeductTrophies, bool doAnalytics);

}
