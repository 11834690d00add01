// module: logic
// Compares the time for loading all tables of an edition with the time for parsing their JSON. Fails if loading takes more than three times as long.
#include "engine/core/app.h"
#include "engine/core/json.h"
#include "generated/meta/built_in_tables.h"
#include "logic/meta/meta_data.h"
#include "tests/bench/seconds.h"
#include <algorithm>
#include <cstdio>

using Logic::MetaData;

static constexpr const char* keys[] = {
    "stadiums", "boxes", "campaignBoxes", "boxCycles", "softCurrency", "hardCurrency", "boxCurrency", "cardShop", "tips", "differentials",
    "specialOffers", "rewardOffers", "localNotifications", "leagues", "gachaConstants", "advertisingConstants", "rateGamePrompts",
    "cardCharacters", "cardCharacterStatsData", "cardCharacterUpgrades", "cardCharacterCategoryMetaData", "campaign", "campaignLevels",
    "limitedAttemptMetaData", "freeRewardsMetaData", "constants",
};

int main() {
    bool isQuick = true;
    for (const bool partner : {false, true}) {
        Engine::Edition::Set(true, partner);
        double floor = 1e9, load = 1e9;
        for (int run = 0; run < 60; ++run) { // alternates between both, because other programs then slow them equally
            floor = std::min(floor, secondsOf([&] {
                for (const auto* key : keys)
                    if (Engine::Json::Parse(Generated::Meta::BuiltInTable(key, partner)).Type == Engine::Json::Kind::Null) std::abort();
            }));
            load = std::min(load, secondsOf([] {
                MetaData::Clear();
                MetaData::Initialise(false);
                MetaData::Instance->LoadConstants();
                MetaData::Instance->LoadData();
            }));
        }
        std::printf("loading all tables of the %s edition: %.2f ms, %.2f times parsing them (at most 3)\n", partner ? "partner's" : "standard",
                    load * 1000, load / floor);
        isQuick = isQuick && load <= 3 * floor;
    }
    MetaData::Clear();
    return isQuick ? 0 : 1;
}
