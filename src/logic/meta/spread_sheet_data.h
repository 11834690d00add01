#pragma once
// Two small built-in tables, which the remote configuration can't change.
#include "engine/core/names.h"

namespace Logic {

enum class AdPlacementTypes : std::int32_t { TestRewarded = 0, TestInterstitial = 1, RewardedAdvertising = 2, DisplayAdvertising = 3 };

namespace AdPlacementUtility {
/// Returns the name that the ad network uses for a place in the game where ads are shown.
std::string GetPlacmentString(AdPlacementTypes type);
}

namespace SpreadSheetDataHelper {
/// Returns the value of the constant with this id. Throws if there is none.
std::string GetConstantsData(const std::string& id);
}

}

NAMES_OF(Logic::AdPlacementTypes, TestRewarded, TestInterstitial, RewardedAdvertising, DisplayAdvertising);
