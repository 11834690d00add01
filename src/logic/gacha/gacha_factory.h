#pragma once
#include "logic/gacha/gacha_data.h"
#include "logic/gacha/gacha_rewards_data.h"

namespace Logic {

class CardsDataModel;
class GachaDataModel;
struct BoxCurrencyData;
enum class BoxTypes : std::int32_t;

/// Finds the box of a type for a stadium, and chooses its random contents.
namespace GachaFactory {
/// Returns the box of this type for the stadium. If the stadium has none, returns the last box of the type. Throws if there is no box of this type.
/// `skinName`: considers only boxes with this skin.
GachaData CreateGacha(BoxTypes boxType, int stadiumLevel, const CardsDataModel& cards);
GachaData CreateGacha(BoxTypes boxType, int stadiumLevel, const std::string& skinName);
/// Returns the type of the next box in the cycle of boxes for won matches.
BoxTypes NextWon(const GachaDataModel& boxes);
/// Returns random amounts of coins and gems, and random cards. Cards that the player doesn't own yet are included only if they are unlocked at
/// `level`.
GachaRewardsData GetRewards(const Box& box, int level, const CardsDataModel& cards);
/// Returns the random contents of several boxes that are opened together.
GachaRewardsData GetCombinedRewards(const std::vector<Ref<Box>>& boxes, int level, const CardsDataModel& cards);
/// Returns the contents of the very first box, which are always the same.
GachaRewardsData OpenStarterGacha(const Box& box, int level, const CardsDataModel& cards);
}

/// Functions that find boxes and prices. They return null if nothing was found.
namespace GachaUtility {
Ref<Box> GetBox(BoxTypes type, int level);
Ref<Box> GetBox(BoxTypes type, int level, const std::string& skinName);
/// The price in the shop, from the table row for `level` or the nearest lower level.
Ref<BoxCurrencyData> GetPrice(BoxTypes type, int level);
}

}
