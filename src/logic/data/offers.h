#pragma once
#include "logic/meta/records/shop.h"

namespace Logic {

/// Several things for one price in money: an offer after each new stadium, and deals of some days. The menu, the shop and the offers' pop-up
/// ask here, so that all of them know the same ones in the same order.
namespace Offers {

/// Those after a new stadium come first. What has run out is dropped, which may save.
std::vector<Engine::Ref<BundleData>> Running();
Engine::TimeSpan TimeLeft(const BundleData& offer);
/// The stadium whose kit bag an offer holds.
int StadiumOf(const BundleData& offer);

/// As the store writes it.
std::string PriceOf(const std::string& productID);
/// `location`: where the player was, "FromStore" or "FromPopup". False: the store wasn't asked.
bool Buy(const BundleData& offer, const std::string& location);

/// What the menu shows of itself now, on one pop-up, and plans the next time. Empty: it isn't time yet, or there is nothing.
/// `canShow`: not without its pictures.
std::vector<Engine::Ref<BundleData>> TakeUpsell(const std::function<bool(const BundleData&)>& canShow);

}

}
