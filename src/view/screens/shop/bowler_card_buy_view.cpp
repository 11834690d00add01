/*
 * Shows a card and, unless it was opened for information, sells copies of it. `SetupCardPopUp`
 * stores the card and the index that the other methods read, and `CloseView` empties the card,
 * which also marks the view as closed. A purchase goes through the `CardSale` built from these
 * two, and then the card and the price are shown again. `Start` must run before the first setup,
 * because it fills `_layout` and `_view`.
 */
#include "view/screens/shop/bowler_card_buy_view.h"
#include "engine/core/language.h"
#include "engine/core/text.h"
#include "engine/scene/template.h"
#include "logic/core/globals.h"
#include "logic/data/consumable_manager.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/back_button_handler.h"
#include "logic/screens/popups/pop_ups.h"
#include "tech/general/game_text.h"
#include "view/core/audio_manager.h"
#include "view/core/layouts.h"
#include "view/screens/popups/store_pop_up_views.h"

namespace View {

using Logic::Globals;

static const Engine::Components::Known<BaseCardBuyLayout> knownBaseCardBuyLayout("BaseCardBuyLayout");

void BowlerCardBuyView::Start() {
    WendrockPhysical::Start();
    auto& parts = LayoutOf<BaseCardBuyLayout>(SceneObject);
    _layout = parts.Self(&parts);
    _view = AddDependant(Tech::New<BaseCardView>(*Scope, parts.CardObject.Get()));
    On(parts.PurchaseButton->Clicked, &BowlerCardBuyView::purchase);
    const auto close = [this] {
        AudioManager::PlayInSection(AudioKey::ui_button_back_01);
        CloseView();
    };
    On(parts.CloseButton->Clicked, close);
    On(Globals::BackButtonHandler->OnBackButtonPressed, [this, close] {
        if (!_backKey) return;
        const auto popUp = Globals::PopUps->CurrentPopUp; // the key first closes an open pop-up, such as one for a completed payment
        if (!popUp) close();
        else if (popUp->IsBackEnabled()) popUp->DismissPopUp();
    });
    // A change in the number of gems can change the colour of the price. The check is needed
    // because `showPrice` reads the card and the index, which are only usable during a sale.
    On(Logic::ConsumableManager::ConsumablesChanged, [this] {
        if (isForSale()) showPrice();
    });
    // Deletion doesn't pass through `CloseView` here, so the back key is released separately.
    On(Deleted, [this] { _backKey.reset(); });
    AddTips(*this, *Scope, *parts.onScreenTipsLayouts);
    SetActive(false);
}

void BowlerCardBuyView::SetupCardPopUp(Ref<Logic::CardCharacter> card, int index) {
    _card = std::move(card);
    _index = index;
    // `isForSale` reads the card and the index, so both are stored before this line. With
    // `ForInformation` the key stays null, and the handler in `Start` then ignores the back
    // button.
    _backKey = isForSale() ? Globals::BackButtonHandler->SetEventOnly() : nullptr;
    _layout->BuyObject->SetActive(index != ForInformation);
    showCard();
    if (isForSale()) showPrice();
    AudioManager::PlayInSection(AudioKey::ui_popup_open);
    SetActive(true);
}

void BowlerCardBuyView::CloseView() {
    _backKey.reset();
    // Empties the card before the event is raised. A second call returns here, so listeners hear
    // of each closing once, and they already see `IsOpen` as false.
    if (!std::exchange(_card, nullptr)) return;
    SetActive(false);
    OnCloseButtonPressed.Raise();
}

// ---- display

void BowlerCardBuyView::showCard() const {
    _view->SetupForShop(*_card);
    const auto level = static_cast<std::size_t>(Logic::Saved<Logic::CardsDataModel>()->GetCardLevel(_card->ID));
    // Levels count from 1 and entries from 0, so a card at level 3 uses `at(2)`.
    const auto& now = Logic::MetaData::Instance->CardCharacterStatsData.At(_card->ID)->Entries.at(level - 1);
    _layout->ShowStats(now, now);
}

void BowlerCardBuyView::showPrice() const {
    const int left = sale().Left(), price = sale().Price();
    _layout->PurchaseButton->SetInteractable(left > 0);
    if (left > 0) {
        _layout->RemainingText->SetValue(Engine::ToUpper(Engine::Language::Get("x_remaining", {std::to_string(left)})));
        _layout->CostText->SetValue(Tech::CurrencyFormatUtility::IntToThousandsAndMillions(price));
    } else {
        const auto& mine = *Logic::Saved<Logic::CardsDataModel>()->OwnedCards.At(_card->ID);
        _layout->RemainingText->SetKey(mine.CopiesNeeded() > 0 ? "sold_out" : mine.CanCardLevelUp() ? "can_be_upgraded" : "all_cards_collected");
        _layout->CostText->SetKey("max");
    }
    // Without copies left, the text is "max" and not a price, so it keeps the colour of an
    // affordable price even if the player has too few gems.
    const bool canPay = Globals::ConsumablesManager->GetHardCurrencyAmount() >= price;
    _layout->CostText->SetTint(PriceColour(canPay || left == 0));
}

void BowlerCardBuyView::purchase() {
    if (_justBought || !isForSale()) return; // ignores the second tap of a double tap
    const auto end = sale().Buy();
    if (end == Logic::CardSale::End::TooLate) return CloseView();
    if (end == Logic::CardSale::End::TooFewGems) return GoToStorePopUpHelper::DisplayGoToStoreForGemsPopUp(false);
    // Set only after a successful purchase, so a player who had too few gems can tap again at
    // once.
    _justBought = NewTimerInSeconds(0.25f);
    AudioManager::PlayInSection(AudioKey::ui_card_upgrade_01);
    showCard();
    showPrice();
    _layout->StarburstAnimation->Shine();
    CardPurchased.Raise();
}

}
