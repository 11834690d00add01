/*
 * Compares packs of coins with kit bags by the coins that one gem buys. `IsOn` needs at least one
 * pack that passes `Has`, and for each active bag a pack that beats it, which may be a different
 * pack for each bag. If no bag is active, one such pack is enough.
 */
#include "logic/shop/coin_sale.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/daily_rewards_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/meta/meta_data.h"

namespace Logic {

static bool isBetter(const SoftCurrencyData& pack, const BoxCurrencyData& price, const Box& bag) {
    // Multiplies crosswise, which avoids rounding and division by zero. For 1000 coins at 50 gems
    // against 300 coins at 20 gems, 1000 * 20 = 20000 exceeds 300 * 50 = 15000, so the pack wins.
    // A tie isn't better.
    return std::uint64_t{pack.Quantity} * price.Cost > std::uint64_t{bag.MinSoftCurrency} * pack.Cost;
}

/// True if a pack gives more coins per gem than a kit bag of this type guarantees, or if the bag isn't sold for gems.
static bool isBeaten(BoxTypes type) {
    const int stadium = StadiumsDataModel::PlayerLevel();
    const auto price = GachaUtility::GetPrice(type, stadium);
    const auto bag = GachaUtility::GetBox(type, stadium);
    return !price || !bag || price->Currency != ConsumableType::HardCurrency ||
           std::ranges::any_of(MetaData::Instance->AllSoftCurrency,
                               [&](const auto& pack) { return CoinSale::Has(*pack) && isBetter(*pack, *price, *bag); });
}

bool CoinSale::IsOn() {
    const auto& tables = *MetaData::Instance;
    return std::ranges::any_of(tables.AllSoftCurrency, [](const auto& pack) { return Has(*pack); }) &&
           std::ranges::all_of(tables.AllBoxCurrency, [](const auto& row) { return !row->IsActive || isBeaten(row->Type); });
}

bool CoinSale::Has(const SoftCurrencyData& pack) {
    // `std::cmp_greater` compares by value even if only one side is signed.
    return std::cmp_greater(pack.Quantity, Saved<DailyRewardsDataModel>()->GetCurrentRewardData().FreeRewardValue);
}

}
