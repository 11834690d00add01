#pragma once
#include "engine/core/picture.h"
#include "logic/data/offers.h"
#include "tech/flow/flow.h"
#include <map>

namespace View {

/// The two pictures of each campaign that is on sale: for the shop, and for the menu. They come from the web, are kept on the device, and live as
/// long as the app. A campaign shows only with both of them.
class ShopCampaignImageHandler final : public Tech::Transient {
public:
    /// Longer files are no picture of ours.
    static constexpr std::size_t LargestPicture = 4 << 20;

    ShopCampaignImageHandler() : Transient("Campaign Images") {}

    /// None while either is missing.
    static Engine::Ref<Engine::Sprite> GetLoadedCampaignOfferImages(const Logic::BundleData& offer, bool isMainGraphic);
    /// Whether an offer has all that it is shown with.
    static bool CanShow(const Logic::BundleData& offer);
    /// `Logic::Offers::Running` without those that can't be shown yet. The menu tells the shop its place in this list.
    static std::vector<Engine::Ref<Logic::BundleData>> OffersOnShow();

private:
    using Offers = std::vector<Engine::Ref<Logic::SpecialOfferData>>;

    void Start() override;
    void loadAll(const Offers& offers);
    static void removeOld(const Offers& offers);
    void get(const std::string& url);
    Tech::Routine download(std::string url);

    std::map<std::string, Engine::Ref<Engine::Sprite>> _pictures; // by address; none: on its way, or in vain until the next start
    bool _hasDoneCampaignCheck = false;
    static inline Tech::Link<ShopCampaignImageHandler> _current;
};

}
