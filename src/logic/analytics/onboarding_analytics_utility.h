#pragma once
#include <cstdint>

namespace Logic {

enum class OnBoardingStates : std::int32_t;

/// The new player's first steps as one funnel. A stage names what the player has just done.
namespace OnboardingAnalyticsUtility {
/// At each step entered; most have no stage.
void LogForState(OnBoardingStates state);
/// The second stadium ends the funnel.
void LogLevelUnlock(int levelNumber);
void LogMatchFinish(std::uint32_t matchNumber);
// Only while the player still learns.
void LogMatchmakingFinish();
void LogBowlerSelectFinish();
void LogBatterSelectFinish();
void LogMatchBall(std::uint32_t ballNumber);
}

}
