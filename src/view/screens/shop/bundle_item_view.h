#pragma once
#include "logic/data/offers.h"
#include "view/ui/base_card_view.h"

namespace View {

using Engine::Event;
using Engine::Field;
using Engine::Ref;

/// One thing of an offer. Touching a card or a kit bag tells more of it.
struct BundlePartLayout : Engine::Layout {
    Field<Engine::Button> InfoButton{this, "InfoButton"};
    Field<Engine::Image> Picture{this, "Picture"};
    Field<Engine::SceneObject> Card{this, "Card"};
    Field<Engine::Text> AmountText{this, "AmountText"};
};

struct BundleShopItemLayout : Engine::Layout {
    Field<Engine::SceneObject> Offer{this, "Offer"}; // all that belongs to one
    Field<Engine::Text> BundleNameText{this, "BundleNameText"}, TimerText{this, "TimerText"};
    /// The occasion: a new stadium, or a campaign.
    Field<Engine::Text> BundleCampaignDescText{this, "BundleCampaignDescText", Engine::Optional};
    Field<std::vector<BundlePartLayout>> BundleItems{this, "BundleItems"}; // in their places
    Field<Engine::Text> BundleSashMessageText{this, "BundleSashMessageText"};
    Field<Engine::SceneObject> Sash{this, "Sash"}, OneTimePurchaseObject{this, "OneTimePurchaseObject"};
    Field<Engine::Button> PurchaseButton{this, "PurchaseButton"};
    Field<Engine::Text> BundlePurchasePriceText{this, "BundlePurchasePriceText"};
    Field<Engine::SceneObject> BundleStyle_RewardOffer{this, "BundleStyle_RewardOffer"};
    Field<Engine::Image> BundleCampaignImage{this, "BundleCampaignImage"};
    /// While a purchase is under way.
    Field<std::vector<Engine::Image>> ImagesToGreyscale{this, "ImagesToGreyscale"};
    Field<Ref<Engine::Material>> GreyscaleMaterial{this, "GreyscaleMaterial"};
    // Only with several offers.
    Field<Engine::SceneObject> multiNavObject{this, "multiNavObject"};
    Field<Engine::Button> prevButton{this, "prevButton"}, nextButton{this, "nextButton"};
    Field<Engine::Text> counter{this, "counter"};
};

/// As many coins or gems as the shop would sell for that.
Ref<Engine::Sprite> PileOf(Logic::ConsumableType type, std::uint32_t amount);

/// Offers for money, one at a time; arrows and swipes lead to the others. The same in the shop and on the offers' pop-up.
class BundleItemView final : public Tech::Service {
public:
    BundleItemView(Tech::Scope& scope, BundleShopItemLayout& layout);

    Event<const Logic::BundleData&> OnPurchaseButtonPressed;
    Event<const Ref<Logic::CardCharacter>&> OnCardInfoButtonPressed;
    /// The one that shows has just run out.
    Event<> Ended;

    void Show(std::vector<Ref<Logic::BundleData>> offers, int index = 0);
    /// Others may be on sale by now: stays at the one that shows, and when that is gone, in its place.
    void Renew(std::vector<Ref<Logic::BundleData>> offers);
    /// All once more, after its screen has shown every part of it.
    void Refresh() {
        if (!_offers.empty()) setupTexts();
    }
    /// Nothing to count down any more.
    void Clear() { _offers.clear(); }
    const std::vector<Ref<Logic::BundleData>>& Offers() const { return _offers; }
    const Ref<Logic::BundleData>& Current() const { return _offers.at(_index); }
    void UpdatePrices();
    /// The same as its button.
    void AttemptToPurchase();
    void Update() override;

private:
    void Start() override;
    void changeID(int by);
    void setupTexts();
    void setupParts();
    std::string sash() const;
    void showKitBag();
    void updatePurchaseState();

    const Tech::Link<Tech::Scope> _scope;
    const Engine::Handle<BundleShopItemLayout> _layout;
    std::vector<Ref<BaseCardView>> _cards; // one for each place
    std::vector<Ref<Logic::BundleData>> _offers;
    std::size_t _index = 0;
    bool _arePurchasesPending = false;
    float _dragged = 0; // pixels
};

}
