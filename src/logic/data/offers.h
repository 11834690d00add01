#pragma once
#include "logic/meta/records/shop.h"

namespace Logic {

/// Bundles for real money: a reward offer after each new stadium, and special offers that last some days. The menu, the shop and the offers' pop-up
/// use these functions, so that they all show the same offers in the same order.
namespace Offers {

/// The current offers, reward offers first. Removes expired reward offers, and saves if there were any.
std::vector<Engine::Ref<BundleData>> Running();
Engine::TimeSpan TimeLeft(const BundleData& offer);
/// `Order` of the stadium whose kit bag the offer contains.
int StadiumOf(const BundleData& offer);

/// The price as text, as the app store formats it.
std::string PriceOf(const std::string& productID);
/// Starts the purchase. `location`: where the player tapped, "FromStore" or "FromPopup". Returns false if no purchase was started.
bool Buy(const BundleData& offer, const std::string& location);

/// Returns the offers that the menu should now show by itself, in one pop-up, and schedules the next time. Empty if it isn't time yet.
/// `canShow`: returns false while the pictures of an offer are missing.
std::vector<Engine::Ref<BundleData>> TakeUpsell(const std::function<bool(const BundleData&)>& canShow);

}

}
