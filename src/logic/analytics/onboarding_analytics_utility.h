#pragma once
#include <cstdint>

namespace Logic {

enum class OnBoardingStates : std::int32_t;

/// The analytics funnel of a new player, up to his second stadium. Most stages are named after the player's last action.
namespace OnboardingAnalyticsUtility {
/// Called at each step of the tutorial; some steps have no stage.
void LogForState(OnBoardingStates state);
/// The second stadium ends the funnel; other levels are ignored.
void LogLevelUnlock(int levelNumber);
void LogMatchFinish(std::uint32_t matchNumber);
// These are sent only until the tutorial is complete.
void LogMatchmakingFinish();
void LogBowlerSelectFinish();
void LogBatterSelectFinish();
void LogMatchBall(std::uint32_t ballNumber);
}

}
