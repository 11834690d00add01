/*
 * Implements the pop-ups around purchases and shows prices in the colour that tells whether the
 * player can pay. The views report clicks as events and display what they are given; two of them
 * switch between a pair of panels. The last part opens the pop-up for too few coins or gems:
 * `displayOnce` starts the coroutine `display`, which waits until the pop-up has loaded, checks
 * that the current one may be replaced, and then shows it with an action that leads to the shop.
 */
#include "view/screens/popups/store_pop_up_views.h"
#include "engine/ui/theme.h"
#include "logic/core/navigation.h"
#include "logic/data/consumable_manager.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/shop_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/shop/coin_sale.h"
#include "tech/general/game_text.h"
#include "view/screens/built_screens.h"

namespace View {

using Logic::FrontEndScreenType;
using Logic::Globals;
using Logic::PopUpScreenType;
using Logic::ShopItemType;

static const Engine::Layouts::For<GoPopUpScreenLayout> go("Menus/PopUps/GoPopUpScreen");
static const Engine::Layouts::For<SoftStorePopUpLayout> softStore("Menus/PopUps/ConfirmSoftPurchasePopUpScreen");
static const Engine::Layouts::For<PendingTransactionPopUpScreenLayout> pending("Menus/PopUps/PendingTransactionPopUp");
static const Engine::Layouts::For<PurchaseConfirmationScreenLayout> confirmation("Menus/PopUps/PurchaseConfirmationPopUp");

static const BuiltPopUp builtGo(PopUpScreenType::Go, Pair<Logic::GoPopUpScreenPresenter, GoPopUpScreenView>);
static const BuiltPopUp builtStoreSoftCurrency(PopUpScreenType::StoreSoftCurrency,
                                               Pair<Logic::SoftCurrencyStorePopUpScreenPresenter, SoftCurrencyStorePopUpScreenView>);
static const BuiltPopUp builtPendingTransaction(PopUpScreenType::PendingTransaction,
                                                Pair<Logic::PendingTransactionPopUpScreenPresenter, PendingTransactionPopUpScreenView>);
static const BuiltPopUp builtPurchaseConfirmation(PopUpScreenType::PurchaseConfirmation,
                                                  Pair<Logic::PurchaseConfirmationPopupScreenPresenter, PurchaseConfirmationPopUpScreenView>);

static const PopUpSample<Logic::GoPopUpScreenPresenter> notEnoughCoins("", [](auto& popUp) {
    // The third argument is the action of the go button. It is left empty because the sample only
    // shows the look.
    popUp.SetUI("not_enough_coins", "not_enough_coins_description", {}, "Goto shop");
});
// Same title with the description that is used while no coin sale is on.
static const PopUpSample<Logic::GoPopUpScreenPresenter> late("late", [](auto& popUp) {
    popUp.SetUI("not_enough_coins", "not_enough_coins_bags", {}, "Goto shop");
});
static const PopUpSample<Logic::SoftCurrencyStorePopUpScreenPresenter> pack("", [](auto& popUp) {
    // Takes the first pack, so the metadata must be loaded and contain at least one.
    popUp.Setup(Logic::MetaData::Instance->AllSoftCurrency.front());
});
static const PopUpSample<Logic::PendingTransactionPopUpScreenPresenter> slow("", [](auto& popUp) { popUp.Setup(true); });
static const PopUpSample<Logic::PendingTransactionPopUpScreenPresenter> earlier("earlier", [](auto& popUp) { popUp.Setup(false); });
static const PopUpSample<Logic::PurchaseConfirmationPopupScreenPresenter> approved("", [](auto& popUp) { popUp.Setup(true); });
static const PopUpSample<Logic::PurchaseConfirmationPopupScreenPresenter> declined("declined", [](auto& popUp) { popUp.Setup(false); });

// ---- prices

Engine::Colour PriceColour(bool canPay) { return canPay ? Engine::Colour{1, 1, 1, 1} : Engine::Theme::ColourOf("worse"); }

void ShowPriceWithIcon(Engine::Text& text, int cost, Logic::ConsumableType currency) {
    // There are two icons to choose from: a currency other than `SoftCurrency` gets the one for
    // hard currency.
    const bool isCoins = currency == Logic::ConsumableType::SoftCurrency;
    const auto icon = isCoins ? Tech::RichTextIconUtility::GetSoftCurrencyIcon() : Tech::RichTextIconUtility::GetHardCurrencyIcon();
    text.SetValue(icon + " " + Tech::CurrencyFormatUtility::IntToThousandsAndMillions(cost));
    // An exact match is enough: with 100 coins, a price of 100 is white and one of 101 isn't. The
    // colour reflects the balance at this moment, so call the function again when balance or price
    // changes.
    text.SetTint(PriceColour(Globals::ConsumablesManager->GetConsumableAmount(currency) >= cost));
}

// ---- the pop-ups
// It is agreed that only the buttons of `SoftCurrencyStorePopUpScreenView` have a sound.

void GoPopUpScreenView::PostLoad() {
    PopUpScreenView::PostLoad();
    const auto& parts = layout<GoPopUpScreenLayout>();
    On(parts.CloseButton->Clicked, [this] { Dismissed.Raise(); });
    // Doesn't raise `Dismissed`, so closing the pop-up after this press is up to the listener.
    On(parts.GoButton->Clicked, [this] { GoPressed.Raise(); });
}

// The presenter's `SetUI` also takes an action, but the view gets only the keys and reports the
// press through `GoPressed`.
void GoPopUpScreenView::SetUI(const std::string& titleKey, const std::string& messageKey, const std::string& goButtonText) {
    const auto& parts = layout<GoPopUpScreenLayout>();
    parts.TitleTextKey->SetKey(titleKey);
    parts.DescriptionTextKey->SetKey(messageKey);
    parts.GoButtonText->SetKey(goButtonText);
}

void SoftCurrencyStorePopUpScreenView::PostLoad() {
    PopUpScreenView::PostLoad();
    const auto& parts = layout<SoftStorePopUpLayout>();
    On(parts.PurchaseButton->Clicked, [this] {
        // `Purchase` is raised while the pop-up is still open, before `Dismissed` lets it close.
        // The sound can come last because `PlayButtonSound` ties it to the section, when there is
        // one, and not to this view.
        Purchase.Raise();
        Dismissed.Raise();
        PlayButtonSound();
    });
    closeWith(*parts.CloseButton);
}

void SoftCurrencyStorePopUpScreenView::Setup(const Logic::SoftCurrencyData& data) {
    using namespace Tech;
    const auto& parts = layout<SoftStorePopUpLayout>();
    // The pack gives soft currency for hard currency, so quantity and cost have different icons.
    // Unlike in `ShowPriceWithIcon`, the cost isn't coloured by the balance.
    parts.QuantityText->SetValue(RichTextIconUtility::GetSoftCurrencyIcon() + CurrencyFormatUtility::UIntToThousandsAndMillions(data.Quantity));
    parts.CostText->SetValue(RichTextIconUtility::GetHardCurrencyIcon() + CurrencyFormatUtility::UIntToThousandsAndMillions(data.Cost));
}

void PendingTransactionPopUpScreenView::PostLoad() {
    PopUpScreenView::PostLoad();
    const auto& parts = layout<PendingTransactionPopUpScreenLayout>();
    // Each panel has its own close button. Both get the same handler, since it doesn't matter
    // which panel was visible.
    for (const auto& button : {parts.InitialPurchaseCloseButton.Get(), parts.WarningPurchaseCloseButton.Get()})
        On(button->Clicked, [this] { Dismissed.Raise(); });
}

void PendingTransactionPopUpScreenView::Open(bool isInitialPurchase) {
    const auto& parts = layout<PendingTransactionPopUpScreenLayout>();
    // The two values are opposites, so exactly one panel is active, whatever state the template or
    // an earlier call left.
    parts.InitialPurchasePanel->SetActive(isInitialPurchase);
    parts.WarningPurchasePanel->SetActive(!isInitialPurchase);
}

void PurchaseConfirmationPopUpScreenView::PostLoad() {
    PopUpScreenView::PostLoad();
    const auto& parts = layout<PurchaseConfirmationScreenLayout>();
    for (const auto& button : {parts.ApprovedCloseButton.Get(), parts.DeclinedCloseButton.Get()}) On(button->Clicked, [this] { Dismissed.Raise(); });
}

void PurchaseConfirmationPopUpScreenView::Setup(bool wasApproved) {
    const auto& parts = layout<PurchaseConfirmationScreenLayout>();
    // As in the pending pop-up, one flag sets both panels, so an earlier result can't remain
    // visible next to the new one.
    parts.ApprovedPanel->SetActive(wasApproved);
    parts.DeclinedPanel->SetActive(!wasApproved);
}

// ---- not enough coins or gems

static Routine display(std::string titleKey, std::string messageKey, ShopItemType items, bool showOverPopup) {
    // Title and message are parameters by value: the coroutine goes on after its caller has
    // returned, when references could dangle.
    const auto got = Globals::PopUps->GetPopup<Logic::GoPopUpScreenPresenter>();
    co_await EndOf(got);
    // Nothing has been closed yet, so if the pop-up couldn't be loaded, the current one simply
    // stays.
    if (!got->Value) co_return;
    // meanwhile, a pop-up has opened that must not be replaced, such as the one that waits for the store
    if (!Globals::PopUps->CanGiveWay()) co_return;
    // Captures `items` by value because the action runs when the player taps, after this coroutine
    // has ended.
    const auto go = [items] {
        // The shop's model learns which items to show before the shop is opened.
        Globals::ScreenModels->GetDataModel<Logic::ShopScreenModel>()->GotoShopItems(items);
        Logic::GotoFrontEndScreen(FrontEndScreenType::Shop);
    };
    got->Value->SetUI(titleKey, messageKey, go, "Goto shop");
    // Dismissing has to come before showing; otherwise the new pop-up would be the current one and
    // would be closed at once.
    Globals::PopUps->DismissCurrentPopup();
    if (showOverPopup) Globals::PopUps->ShowInFront(got->Value);
    else Globals::PopUps->Show(got->Value);
}

static void displayOnce(const char* titleKey, const char* messageKey, ShopItemType items, bool showOverPopup) {
    static Tech::Link<Tech::Coroutine> running; // exists while the pop-up loads, so that a double tap doesn't open it twice
    // Coins and gems share this link, so a request for gems is also ignored while the pop-up for
    // coins loads. Ignored requests aren't kept for later.
    if (!running) running = Tech::New<Tech::Coroutine>(display(titleKey, messageKey, items, showOverPopup));
}

void GoToStorePopUpHelper::DisplayGoToStoreForCoinsPopUp(bool showOverPopup) {
    // The sale is checked at the moment of the request, and the choice stays even if the sale ends
    // while the pop-up loads.
    const auto* words = Logic::CoinSale::IsOn() ? "not_enough_coins_description" : "not_enough_coins_bags";
    displayOnce("not_enough_coins", words, ShopItemType::SoftCurrency, showOverPopup);
}

void GoToStorePopUpHelper::DisplayGoToStoreForGemsPopUp(bool showOverPopup) {
    displayOnce("not_enough_gems", "not_enough_gems_description", ShopItemType::HardCurrency, showOverPopup);
}

}
