#pragma once
#include "logic/gacha/gacha_data.h"
#include "logic/gacha/gacha_rewards_data.h"

namespace Logic {

class CardsDataModel;
class GachaDataModel;
struct BoxCurrencyData;
enum class BoxTypes : std::int32_t;

/// Finds the box of a type for a stadium, and draws its contents.
namespace GachaFactory {
/// The box of this type for the stadium, or the last box of the type. Throws if there is none.
GachaData CreateGacha(BoxTypes boxType, int stadiumLevel, const CardsDataModel& cards);
GachaData CreateGacha(BoxTypes boxType, int stadiumLevel, const std::string& skinName);
/// The type of the box for the next won match.
BoxTypes NextWon(const GachaDataModel& boxes);
/// Draws coins, gems and cards. Contains no cards that unlock after `level`.
GachaRewardsData GetRewards(const Box& box, int level, const CardsDataModel& cards);
/// Draws several boxes as one.
GachaRewardsData GetCombinedRewards(const std::vector<Ref<Box>>& boxes, int level, const CardsDataModel& cards);
/// The first box always has the same contents.
GachaRewardsData OpenStarterGacha(const Box& box, int level, const CardsDataModel& cards);
}

/// Look-ups for screens; null if there is no such box.
namespace GachaUtility {
Ref<Box> GetBox(BoxTypes type, int level);
Ref<Box> GetBox(BoxTypes type, int level, const std::string& skinName);
/// The price in the shop, from the row for `level` or the nearest lower one.
Ref<BoxCurrencyData> GetPrice(BoxTypes type, int level);
}

}
