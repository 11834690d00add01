#pragma once
#include "engine/core/picture.h"
#include "logic/shop/offers.h"
#include "tech/flow/flow.h"
#include <map>

namespace View {

/// Downloads the two images of each offer with the style `Campaign`: one for the shop and the offers' pop-up, one for the menu. They are cached on
/// the device, and stay in memory after loading. Such an offer is only shown if both images are available.
class ShopCampaignImageHandler final : public Tech::Transient {
public:
    /// Maximum size of an image file, in bytes.
    static constexpr std::size_t LargestPicture = 4 << 20;

    ShopCampaignImageHandler() : Transient("Campaign Images") {}

    /// Returns the offer's image for the shop and the pop-up (`isMainGraphic`), or for the menu. Null if one of the two images isn't available.
    static Engine::Ref<Engine::Sprite> GetLoadedCampaignOfferImages(const Logic::BundleData& offer, bool isMainGraphic);
    /// True if all images that the offer needs are available.
    static bool CanShow(const Logic::BundleData& offer);
    /// The running offers that can be shown. `ShopScreenModel::GoToBundleShopIndex` is an index into this list.
    static std::vector<Engine::Ref<Logic::BundleData>> OffersOnShow();

private:
    using Offers = std::vector<Engine::Ref<Logic::SpecialOfferData>>;

    void Start() override;
    void loadAll(const Offers& offers);
    static void removeOld(const Offers& offers);
    void get(const std::string& url);
    Tech::Routine download(std::string url);

    // The images by web address. Null: the download is running or has failed. A failed download is retried at the next start of the app, or, if the
    // connection was lost, as soon as the offers are listed again.
    std::map<std::string, Engine::Ref<Engine::Sprite>> _pictures;
    bool _hasDoneCampaignCheck = false;
    static inline Tech::Link<ShopCampaignImageHandler> _current;
};

}
