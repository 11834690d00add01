#pragma once
#include <cstdint>

namespace Logic {

enum class OnBoardingStates : std::int32_t;

/// Logs the steps of a new player, until he unlocks the second stadium. Most steps are named after the player's last action.
namespace OnboardingAnalyticsUtility {
/// Logs the step with which this state of the tutorial begins. Some states aren't logged.
void LogForState(OnBoardingStates state);
/// Logs the last step if `levelNumber` is the second stadium. Ignores other stadiums.
void LogLevelUnlock(int levelNumber);
void LogMatchFinish(std::uint32_t matchNumber);
// The following functions log only until the tutorial is complete.
void LogMatchmakingFinish();
void LogBowlerSelectFinish();
void LogBatterSelectFinish();
void LogMatchBall(std::uint32_t ballNumber);
}

}
