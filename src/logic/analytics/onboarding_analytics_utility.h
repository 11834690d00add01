#pragma once
#include <cstdint>

namespace Logic {

enum class OnBoardingStates : std::int32_t;

/// The new player's first steps as one funnel. A stage names what the player has just done.
namespace OnboardingAnalyticsUtility {
/// At each step entered; most have no stage.
void LogForState(OnBoardingStates state);
}

}
