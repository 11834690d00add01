#pragma once
#include "logic/analytics/analytics_types.h"
#include "logic/meta/records/stadium.h"

/// What it costs to enter a match: taken before the first over, whatever comes of it.
namespace Logic::MatchCurrencyDeductionUtility {

/// By the last match that took any: a winner gets them back.
inline int TrophiesDeducted = 0;

/// Takes the fee and the stake, records the match as entered, and saves.
void DoDeductions(const Stadium& stadium, MatchmakingResult matchmakingResult, bool doDeductTrophies, bool doAnalytics);

}
