#pragma once
#include "logic/meta/records/shop.h"

namespace Logic {

/// Bundles that are sold for real money: a reward offer after the player has unlocked a stadium, and special offers that last some days. The menu,
/// the shop and the offers' pop-up use these functions, so that they all show the same offers in the same order.
namespace Offers {

/// Returns the current offers, reward offers first. Removes expired reward offers, and saves if an offer was removed.
std::vector<Engine::Ref<BundleData>> Running();
Engine::TimeSpan TimeLeft(const BundleData& offer);
/// Returns the `Order` of the stadium whose kit bag the offer contains.
int StadiumOf(const BundleData& offer);

/// Returns the price as text, in the app store's format; "N/A" if the product isn't available.
std::string PriceOf(const std::string& productID);
/// Starts the purchase. `location`: where the player tapped, "FromStore" or "FromPopup". Returns false if this fails immediately.
bool Buy(const BundleData& offer, const std::string& location);

/// Returns the offers for the pop-up that the menu opens automatically, and schedules the next pop-up. Empty: no pop-up is due, or there is no offer.
/// `canShow`: returns false while the images of an offer haven't been downloaded.
std::vector<Engine::Ref<BundleData>> TakeUpsell(const std::function<bool(const BundleData&)>& canShow);

}

}
