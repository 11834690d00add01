/*
 * Translates ids into text by a linear search through constant tables. Both public functions share
 * `find`, which throws for an unknown id instead of returning a default. Ad placements are
 * searched by the name of their enum value, so a new placement needs a row with exactly that name.
 */
#include "logic/meta/spread_sheet_data.h"
#include "tech/general/log.h"
#include <span>

namespace Logic {

namespace {

struct Row {
    std::string_view ID, Value;
};

constexpr Row adPlacements[] = {
    {"TestRewarded", "rewardedVideo"},
    {"TestInterstitial", "video"},
    {"RewardedAdvertising", "rewarded_advertising"},
    {"DisplayAdvertising", "display_advertising"},
};

/// The game doesn't use these constants: ads and free rewards use the tables `advertisingConstants` and `freeRewardsMetaData`.
constexpr Row constants[] = {
    {"DailyRewardsPerDay", "10"},           {"DailyRewardAmount", "50"},          {"DailyRewardVideoAmount", "50"},
    {"InterstitialAdTimer", "300"},         {"InterstitialDuringMenus", "false"}, {"InterstitialAfterMatch", "true"},
    {"InstitialBackgroundReset", "false"},  {"RewardedVideoTimeOutTimeInSeconds", "10"},
};

// Returns a copy of the first match. `what` only describes the table in the exception's message.
std::string find(std::span<const Row> rows, const std::string& id, const char* what) {
    for (const auto& row : rows)
        if (row.ID == id) return std::string(row.Value);
    throw Tech::WendrockException(std::string("Couldnt find ") + what + " : " + id);
}

}

// For example, `RewardedAdvertising` becomes the id "RewardedAdvertising", which gives
// "rewarded_advertising".
std::string AdPlacementUtility::GetPlacmentString(AdPlacementTypes type) { return find(adPlacements, Engine::NameOf(type), "ad placement type"); }
std::string SpreadSheetDataHelper::GetConstantsData(const std::string& id) { return find(constants, id, "constants data"); }

}
