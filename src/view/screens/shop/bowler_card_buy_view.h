#pragma once
#include "logic/shop/card_sale.h"
#include "view/screens/menu/card_detail_views.h"

namespace View {

struct BaseCardBuyLayout : CardStatsLayout {
    template <class T> using Part = Engine::Field<T>;
    Part<Engine::Button> CloseButton{this, "CloseButton"};
    Part<Engine::SceneObject> CardObject{this, "CardObject"};
    /// Contains the price, the number of copies that the player can still buy, and the button.
    Part<Engine::SceneObject> BuyObject{this, "BuyObject"};
    Part<Engine::Button> PurchaseButton{this, "PurchaseButton"};
    Part<Engine::Text> CostText{this, "CostText"}, RemainingText{this, "RemainingText"};
    /// Shines behind the card after a purchase.
    Part<Engine::Shines> StarburstAnimation{this, "StarburstAnimation"};
    Part<std::vector<OnScreenTipsPopupLayout>> onScreenTipsLayouts{this, "onScreenTipsLayouts"};
};

/// Shows a card with its statistics, and sells copies of it for gems. Opened from the shop, or from an offer that contains the card. In an offer, the
/// card can only be viewed.
class BowlerCardBuyView final : public WendrockPhysical {
public:
    /// Pass this as `index` if the player can only view the card.
    static constexpr int ForInformation = -1;

    /// Uses an object that is part of a screen's template.
    BowlerCardBuyView(Tech::Scope& scope, const Engine::SceneObject& place) : WendrockPhysical(scope, place, true) {}

    Engine::Event<> CardPurchased, OnCloseButtonPressed;

    /// `index`: index among today's cards in the shop. `ShopDataModel::LimitedAttemptTally`: the event's card. `ForInformation`: not for sale.
    void SetupCardPopUp(Ref<Logic::CardCharacter> card, int index);
    bool IsOpen() const { return _card != nullptr; }
    /// Closes the view without the sound of the close button.
    void CloseView();
    /// Closes the view if the sale of its card has ended.
    void CheckSale() {
        if (isForSale() && !sale().IsOn()) CloseView();
    }

private:
    void Start() override;
    Tech::AssetKey TemplateKey() const override { return {}; }
    bool isForSale() const { return IsOpen() && _index != ForInformation; }
    Logic::CardSale sale() const { return {_card, static_cast<std::size_t>(_index)}; }
    void showCard() const;
    void showPrice() const;
    void purchase();

    Engine::Handle<BaseCardBuyLayout> _layout;
    Ref<BaseCardView> _view;
    Ref<Logic::CardCharacter> _card;
    int _index = ForInformation;
    Engine::Ref<void> _backKey; // reserves the phone's back key while this view sells a card
    Tech::Link<Tech::Timer> _justBought;
};

}
