#pragma once
#include "engine/core/picture.h"
#include "logic/data/offers.h"
#include "tech/flow/flow.h"
#include <map>

namespace View {

/// Downloads the two pictures of each campaign's offer, for the shop and for the menu. They are cached on the device, and kept in memory once loaded.
/// An offer is only shown if both are available.
class ShopCampaignImageHandler final : public Tech::Transient {
public:
    /// Maximum size of a picture's file, in bytes.
    static constexpr std::size_t LargestPicture = 4 << 20;

    ShopCampaignImageHandler() : Transient("Campaign Images") {}

    /// Null while one of the two is missing.
    static Engine::Ref<Engine::Sprite> GetLoadedCampaignOfferImages(const Logic::BundleData& offer, bool isMainGraphic);
    /// True if all pictures of the offer are available.
    static bool CanShow(const Logic::BundleData& offer);
    /// The running offers that can be shown. `ShopScreenModel::GoToBundleShopIndex` is an index of this list.
    static std::vector<Engine::Ref<Logic::BundleData>> OffersOnShow();

private:
    using Offers = std::vector<Engine::Ref<Logic::SpecialOfferData>>;

    void Start() override;
    void loadAll(const Offers& offers);
    static void removeOld(const Offers& offers);
    void get(const std::string& url);
    Tech::Routine download(std::string url);

    // By web address. Null: the download is running or has failed; it is retried at the next start.
    std::map<std::string, Engine::Ref<Engine::Sprite>> _pictures;
    bool _hasDoneCampaignCheck = false;
    static inline Tech::Link<ShopCampaignImageHandler> _current;
};

}
