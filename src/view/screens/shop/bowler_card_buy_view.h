#pragma once
#include "logic/data/card_sale.h"
#include "view/screens/menu/card_detail_views.h"

namespace View {

struct BaseCardBuyLayout : CardStatsLayout {
    template <class T> using Part = Engine::Field<T>;
    Part<Engine::Button> CloseButton{this, "CloseButton"};
    Part<Engine::SceneObject> CardObject{this, "CardObject"};
    /// Price, what is left today, and the button.
    Part<Engine::SceneObject> BuyObject{this, "BuyObject"};
    Part<Engine::Button> PurchaseButton{this, "PurchaseButton"};
    Part<Engine::Text> CostText{this, "CostText"}, RemainingText{this, "RemainingText"};
    /// Behind the card, when it has just been bought.
    Part<Engine::Shines> StarburstAnimation{this, "StarburstAnimation"};
    Part<std::vector<OnScreenTipsPopupLayout>> onScreenTipsLayouts{this, "onScreenTipsLayouts"};
};

/// A card with its figures, and for gems one more of it; over the shop, and without the way to buy it over an offer that holds it.
class BowlerCardBuyView final : public WendrockPhysical {
public:
    /// As `index`: only to look at.
    static constexpr int ForInformation = -1;

    /// On its place in a template.
    BowlerCardBuyView(Tech::Scope& scope, const Engine::SceneObject& place) : WendrockPhysical(scope, place, true) {}

    Engine::Event<> CardPurchased, OnCloseButtonPressed;

    /// `index`: the place in the shop where it is sold; 3 for an event's card.
    void SetupCardPopUp(Ref<Logic::CardCharacter> card, int index);
    bool IsOpen() const { return _card != nullptr; }
    /// The same as its button, without a sound.
    void CloseView();
    /// Closes when what it sells is no longer on sale.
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
    Engine::Ref<void> _backKey; // while the card is for sale
    Tech::Link<Tech::Timer> _justBought;
};

}
