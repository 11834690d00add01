#pragma once
#include "logic/shop/offers.h"
#include "view/ui/base_card_view.h"

namespace View {

using Engine::Event;
using Engine::Field;
using Engine::Ref;

/// An item of an offer. Tapping a card or a kit bag shows its details.
struct BundlePartLayout : Engine::Layout {
    Field<Engine::Button> InfoButton{this, "InfoButton"};
    Field<Engine::Image> Picture{this, "Picture"};
    Field<Engine::SceneObject> Card{this, "Card"};
    Field<Engine::Text> AmountText{this, "AmountText"};
};

struct BundleShopItemLayout : Engine::Layout {
    Field<Engine::SceneObject> Offer{this, "Offer"}; // contains all parts that show an offer
    Field<Engine::Text> BundleNameText{this, "BundleNameText"}, TimerText{this, "TimerText"};
    /// Describes an offer with the style `RewardOffer` (for a new stadium) or `Campaign`. Only the offers' pop-up has this text.
    Field<Engine::Text> BundleCampaignDescText{this, "BundleCampaignDescText", Engine::Optional};
    Field<std::vector<BundlePartLayout>> BundleItems{this, "BundleItems"}; // one element for each part that an offer can have
    Field<Engine::Text> BundleSashMessageText{this, "BundleSashMessageText"};
    Field<Engine::SceneObject> Sash{this, "Sash"}, OneTimePurchaseObject{this, "OneTimePurchaseObject"};
    Field<Engine::Button> PurchaseButton{this, "PurchaseButton"};
    Field<Engine::Text> BundlePurchasePriceText{this, "BundlePurchasePriceText"};
    Field<Engine::SceneObject> BundleStyle_RewardOffer{this, "BundleStyle_RewardOffer"};
    Field<Engine::Image> BundleCampaignImage{this, "BundleCampaignImage"};
    /// Images that are grey while a purchase is pending.
    Field<std::vector<Engine::Image>> ImagesToGreyscale{this, "ImagesToGreyscale"};
    Field<Ref<Engine::Material>> GreyscaleMaterial{this, "GreyscaleMaterial"};
    // Shown only if there are several offers.
    Field<Engine::SceneObject> multiNavObject{this, "multiNavObject"};
    Field<Engine::Button> prevButton{this, "prevButton"}, nextButton{this, "nextButton"};
    Field<Engine::Text> counter{this, "counter"};
};

/// Returns an image with coins or gems. A larger amount has an image with a larger pile.
Ref<Engine::Sprite> PileOf(Logic::ConsumableType type, std::uint32_t amount);

/// Shows the offers for real money, one at a time. The player changes between them with arrows or swipes. Used by the shop and by the offers' pop-up.
class BundleItemView final : public Tech::Service {
public:
    BundleItemView(Tech::Scope& scope, BundleShopItemLayout& layout);

    Event<const Logic::BundleData&> OnPurchaseButtonPressed;
    Event<const Ref<Logic::CardCharacter>&> OnCardInfoButtonPressed;
    /// Raised when the shown offer has ended.
    Event<> Ended;

    void Show(std::vector<Ref<Logic::BundleData>> offers, int index = 0);
    /// Replaces the list, and continues to show the same offer. If the new list doesn't contain this offer, shows the offer at the same index. If no
    /// offer has this index, shows the first offer.
    void Renew(std::vector<Ref<Logic::BundleData>> offers);
    /// Fills all parts again, and hides the unused ones. Call it after the pop-up was activated, because the activation shows the cards of all parts.
    void Refresh() {
        if (!_offers.empty()) showCurrent();
    }
    /// Removes all offers, which ends the countdown.
    void Clear() { _offers.clear(); }
    const std::vector<Ref<Logic::BundleData>>& Offers() const { return _offers; }
    const Ref<Logic::BundleData>& Current() const { return _offers.at(_index); }
    void UpdatePrices();
    /// Does the same as the purchase button.
    void AttemptToPurchase();
    void Update() override;

private:
    void Start() override;
    bool isVisible() const { return _layout.Exists() && _layout->Object().IsActiveInScene(); }
    void changeOffer(int by);
    void showCurrent();
    void setupParts();
    std::string sash() const;
    void showKitBag();
    void updatePurchaseState();

    const Tech::Link<Tech::Scope> _scope;
    const Engine::Handle<BundleShopItemLayout> _layout;
    std::vector<Ref<BaseCardView>> _cards; // one for each element of `BundleItems`
    std::vector<Ref<Logic::BundleData>> _offers;
    std::size_t _index = 0;
    bool _arePurchasesPending = false;
    float _dragged = 0; // horizontal length of the current swipe, in pixels
};

}
