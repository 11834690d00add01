/*
 * Collects the bundles on offer, tells their time left and price, and starts their purchase. It
 * also chooses what the automatic pop-up shows, based on the time and order kept in the shop data.
 * `TakeUpsell` records its choice as shown before it returns, so call it only if the result will
 * be shown.
 */
#include "logic/shop/offers.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/shop/purchase_manager.h"

namespace Logic::Offers {

using Engine::Ref;
using Engine::TimeSpan;

static Ref<ShopDataModel> shop() { return Saved<ShopDataModel>(); }

TimeSpan TimeLeft(const BundleData& offer) {
    // A special offer has its end in its table row, while the shop data supplies the end for other
    // bundles. The result is zero or negative once the offer has ended.
    const auto* special = dynamic_cast<const SpecialOfferData*>(&offer);
    return (special ? DateTimeUtility::FromDateTimeFormatMetaDataFormat(special->EndDateTimeString) : shop()->GetEndTimeForBundle(offer)) - UtcNow();
}

static std::vector<Ref<BundleData>> rewards() {
    std::vector<Ref<BundleData>> running;
    for (const auto& offer : shop()->GetAvailableRewardOffers()) {
        // An offer that fails `CanUseCards` is left out but not removed, so a later call can still
        // return it.
        if (TimeLeft(*offer) <= TimeSpan{}) shop()->RemoveRewardedOfferBundle(*offer, true);
        else if (ShopDataModel::CanUseCards(*offer)) running.push_back(offer);
    }
    return running;
}

std::vector<Ref<BundleData>> Running() {
    auto all = rewards();
    for (const auto& offer : shop()->GetSpecialOffersForSale()) all.push_back(offer);
    return all;
}

int StadiumOf(const BundleData& offer) {
    const auto* reward = dynamic_cast<const RewardOfferData*>(&offer);
    // For other bundles the result follows the player's level, so it can change between calls.
    return reward ? static_cast<int>(reward->StadiumUnlocked) : StadiumsDataModel::PlayerLevel();
}

std::string PriceOf(const std::string& productID) { return Globals::PurchaseManager->GetPrice(productID); }

bool Buy(const BundleData& offer, const std::string& location) {
    PendingPurchaseData purchase(offer.ProductID, offer.ID, location);
    // The contents go into the record before the purchase starts, because the reward is later
    // built from the record, even if the tables have changed by then.
    purchase.UpdatePendingPurchaseDataBundle(offer);
    return Globals::PurchaseManager->AttemptPurchase(purchase);
}

// ---- offers that the menu shows automatically

/// Chooses the offers in turn: first the special offers in the order of `BundlePopupOrder`, then the reward offers, then the special offers again. If
/// the next offer isn't available, chooses the last available special offer. If no special offer can be shown, chooses the reward offers.
std::vector<Ref<BundleData>> TakeUpsell(const std::function<bool(const BundleData&)>& canShow) {
    if (shop()->NextUpsellTime > UtcNow()) return {};
    auto specials = shop()->GetSpecialOffersForSale();
    // Find the highest order before the filter below. With orders 1, 2 and 3, where 3 can't be
    // shown yet, `last` must stay 3. Otherwise the reward offers would take their turn straight
    // after 2.
    std::uint32_t last = 0;
    for (const auto& offer : specials) last = std::max(last, offer->BundlePopupOrder);
    std::erase_if(specials, [&](const auto& offer) { return !canShow(*offer); });

    const auto shown = shop()->LastBundleUpsellOrder;
    // Searches from the back, so the last of several offers with the same order is chosen.
    const auto next = std::find_if(specials.rbegin(), specials.rend(), [&](const auto& offer) { return offer->BundlePopupOrder == shown + 1; });
    Ref<SpecialOfferData> chosen = next == specials.rend() ? nullptr : *next;
    // `rewards()` runs even if a special offer was chosen, so expired reward offers are removed
    // here in either case.
    if (const auto afterStadium = rewards(); !chosen && !afterStadium.empty() && (shown == last || specials.empty())) {
        shop()->RecordShownRewardOfferUpsell(static_cast<const RewardOfferData&>(*afterStadium.front()));
        return afterStadium;
    }
    if (!chosen && !specials.empty()) chosen = specials.back();
    if (!chosen) return {};
    shop()->RecordShownUpsell(*chosen);
    // Without this check, all offers without a group would be shown together as one group.
    if (chosen->BundleGroupingID.empty()) return {chosen};
    std::vector<Ref<BundleData>> group;
    // `specials` is already filtered, so a group contains only those members that can be shown
    // now.
    for (const auto& offer : specials)
        if (offer->BundleGroupingID == chosen->BundleGroupingID) group.push_back(offer);
    return group;
}

}
