#pragma once
#include "logic/gacha/gacha_data.h"
#include "logic/gacha/gacha_rewards_data.h"

namespace Logic {

class CardsDataModel;
class GachaDataModel;
struct BoxCurrencyData;
enum class BoxTypes : std::int32_t;

/// Which box a kind means at a stadium, and what comes out of it.
namespace GachaFactory {
/// The box of that kind for the level, else the last of its kind. A kind without boxes is an error.
GachaData CreateGacha(BoxTypes boxType, int stadiumLevel, const CardsDataModel& cards);
GachaData CreateGacha(BoxTypes boxType, int stadiumLevel, const std::string& skinName);
/// The kind that the next won match brings.
BoxTypes NextWon(const GachaDataModel& boxes);
/// Coins and gems by the box, cards by the level: no card that unlocks later.
GachaRewardsData GetRewards(const Box& box, int level, const CardsDataModel& cards);
/// Several boxes rolled as one.
GachaRewardsData GetCombinedRewards(const std::vector<Ref<Box>>& boxes, int level, const CardsDataModel& cards);
/// The first box: always the same.
GachaRewardsData OpenStarterGacha(const Box& box, int level, const CardsDataModel& cards);
}

/// Plain look-ups for screens; none when there is no such box.
namespace GachaUtility {
Ref<Box> GetBox(BoxTypes type, int level);
Ref<Box> GetBox(BoxTypes type, int level, const std::string& skinName);
/// What the shop asks for it. Without a row for the level itself, that of the nearest one below.
Ref<BoxCurrencyData> GetPrice(BoxTypes type, int level);
}

}
