/*
 * Runs the shop's tiles, from the clone on the shelf to the start of a purchase. Start wires the
 * button, SetupUI fills the tile from its data, and a tap passes through pressed and AcceptTap to
 * the attemptToPurchase of the subclass. Coins and kit bags then open a pop-up, gems go straight
 * to the purchase manager, and cards raise an event for the screen. For kit bags and cards, Start
 * must come before SetupUI, since it makes the views that SetupUI fills.
 */
#include "view/screens/shop/shop_items.h"
#include "engine/ui/scroll_area.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/popups/gacha_pop_up_presenter.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/screens/popups/store_pop_ups.h"
#include "logic/shop/card_sale.h"
#include "logic/shop/coin_sale.h"
#include "logic/shop/offers.h"
#include "logic/shop/purchase_manager.h"
#include "tech/flow/flow.h"
#include "tech/general/game_text.h"
#include "view/core/audio_manager.h"
#include "view/data/meta_game_data.h"
#include "view/screens/popups/store_pop_up_views.h"
#include "view/screens/shop/bundle_item_view.h"

namespace View {

using Logic::ConsumableType;
using Logic::Globals;
namespace Amount = Tech::CurrencyFormatUtility;

static const Engine::Layouts::For<SoftCurrencyShopItemLayout> softCurrencyItem("Miscellaneous/ShopUI/CurrencyItemSoft");
static const Engine::Layouts::For<HardCurrencyShopItemLayout> hardCurrencyItem("Miscellaneous/ShopUI/CurrencyItemHard");
static const Engine::Layouts::For<BoxShopItemLayout> boxItem("Miscellaneous/ShopUI/CurrencyItemBox");
static const Engine::Layouts::For<CardShopItemLayout> cardItem("Miscellaneous/ShopUI/CurrencyItemCard");

// ---- common parts

bool AcceptTap(const Engine::SceneObject& touched) {
    // Static, so all tiles share one timer, and a quick tap on a second tile is refused too.
    static Tech::Link<Tech::Timer> justTapped; // while this timer runs, further taps are ignored
    const bool isDragged = std::ranges::any_of(Engine::ScrollArea::Above(touched), [](const auto& area) { return area->IsHeld(); });
    if (isDragged || Globals::PopUps->IsShowingPopUp() || Globals::PopUps->IsLoadingPopup() || justTapped) return false;
    // Only an accepted tap starts the timer. After one at 0 s, a tap at 0.2 s is refused without
    // extending the wait, and one at 0.3 s can be accepted.
    justTapped = Tech::Timer::CreateTimerForDurationInSeconds(0.25f);
    return true;
}

ShopItemPresenter::ShopItemPresenter(ShopItemView& master, const Engine::SceneObject& shelf)
    : Service("Shop Item"), _view(master.CloneInstantiate<ShopItemView>()) {
    _view->SetParent(shelf, false);
    // A unique name, so that scripts can find the tile.
    _view->SceneObject.SetName(_view->SceneObject.Name() + " " + std::to_string(shelf.Children().size()));
}

void ShopItemPresenter::Start() {
    Service::Start();
    AddDependant(_view);
    On(layout<ShopItemLayout>().PurchaseButton->Clicked, &ShopItemPresenter::pressed);
}

void ShopItemPresenter::pressed() {
    if (AcceptTap(_view->SceneObject)) attemptToPurchase();
}

void ShopItemPresenter::showPriceInGems(int cost) const {
    const auto& text = layout<ShopItemLayout>().PriceText;
    text->SetValue(Amount::IntToThousandsAndMillions(cost));
    // A balance equal to the price is enough. The colour is chosen at this moment, so SetupUI must
    // run again when the balance changes.
    text->SetTint(PriceColour(Globals::ConsumablesManager->GetHardCurrencyAmount() >= cost));
}

// ---- coins

void SoftCurrencyItemPresenter::SetupUI() {
    _view->SetActive(Logic::CoinSale::Has(*_data));
    const auto& parts = layout<SoftCurrencyShopItemLayout>();
    parts.AmountText->SetValue(Amount::UIntToThousandsAndMillions(_data->Quantity));
    parts.SoftIconImage->SetPicture(PileOf(ConsumableType::SoftCurrency, _data->Quantity));
    parts.SavingsObject->SetActive(_data->Discount != 0);
    parts.SavingsText->SetValue("+" + std::to_string(_data->Discount) + "%");
    showPriceInGems(static_cast<int>(_data->Cost));
}

void SoftCurrencyItemPresenter::attemptToPurchase() {
    AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
    // std::cmp_less compares by value even if one number is signed and the other isn't. With 60
    // gems, a price of 60 opens the purchase pop-up, and a price of 61 leads to the gems instead.
    if (std::cmp_less(Globals::ConsumablesManager->GetHardCurrencyAmount(), _data->Cost))
        return GoToStorePopUpHelper::DisplayGoToStoreForGemsPopUp(false);
    // The pop-up can arrive later than the tap, so the callback checks again that the tile is
    // visible.
    On(Globals::PopUps->GetPopup<Logic::SoftCurrencyStorePopUpScreenPresenter>()->Arrived, [this](const auto& popUp) {
        if (!_view->SceneObject.IsActiveInScene()) return; // the player has left the shop
        popUp->Setup(_data);
        Globals::PopUps->Show(popUp);
    });
}

// ---- gems

void HardCurrencyItemPresenter::SetupUI() {
    const auto& parts = layout<HardCurrencyShopItemLayout>();
    parts.AmountText->SetValue(Amount::UIntToThousandsAndMillions(_data->Quantity));
    parts.SoftIconImage->SetPicture(PileOf(ConsumableType::HardCurrency, _data->Quantity));
    parts.MostPopularObject->SetActive(_data->MostPopular);
    parts.BestValueObject->SetActive(_data->BestValue);
    // The price may be unknown at first; ShopScreenView calls SetupUI again once the purchase
    // manager is initialised.
    parts.PriceText->SetValue(Logic::Offers::PriceOf(_data->ProductID));
}

void HardCurrencyItemPresenter::Update() {
    ShopItemPresenter::Update();
    const bool arePending = Logic::Saved<Logic::ShopDataModel>()->ArePurchasesPending();
    // exchange stores the new state and returns the old one, so the images are touched only when
    // the state changes.
    if (std::exchange(_arePurchasesPending, arePending) == arePending) return;
    const auto& parts = layout<HardCurrencyShopItemLayout>();
    for (const auto& image : *parts.ImagesToGreyscale) image->SetShading(arePending ? parts.GreyScaleMaterial.Get() : nullptr);
}

void HardCurrencyItemPresenter::attemptToPurchase() {
    AudioManager::PlayInSection(AudioKey::ui_generic_button_01);
    Logic::PendingPurchaseData purchase(_data->ProductID, _data->ID, "FromStore");
    purchase.UpdatePendingPurchaseDataHardCurrency(static_cast<int>(_data->Quantity));
    Globals::PurchaseManager->AttemptPurchase(purchase);
}

// ---- kit bags

void GachaItemPresenter::Start() {
    ShopItemPresenter::Start();
    _bag.emplace(layout<BoxShopItemLayout>().BoxAnimationGraphic);
    _bag->LandWaitingIdle();
}

void GachaItemPresenter::SetupUI() {
    const int stadium = Logic::StadiumsDataModel::PlayerLevel();
    _row = Logic::GachaUtility::GetPrice(_type, stadium);
    const auto box = Logic::GachaUtility::GetBox(_type, stadium);
    // The tile needs both the price row and the box. It is hidden before the early return, so a
    // tile shown earlier disappears if one of them is missing at a new stadium.
    _view->SetActive(_row && box);
    if (!_row || !box) return;
    const auto& parts = layout<BoxShopItemLayout>();
    parts.NameText->SetValue(box->BoxName());
    _bag->SetSkin(*GameGlobals::MetaData->BoxesData.At(box->ID)->GameData);
    ShowPriceWithIcon(*parts.PriceText, static_cast<int>(_row->Cost), _row->Currency);
}

void GachaItemPresenter::attemptToPurchase() {
    On(Globals::PopUps->GetPopup<Logic::GachaPopUpPresenter>()->Arrived, [this](const auto& popUp) {
        if (!_view->SceneObject.IsActiveInScene()) return;
        // _row is read when the pop-up arrives, so it is the row of the latest SetupUI, not
        // necessarily that of the tap.
        popUp->Setup(_row, true);
        Globals::PopUps->Show(popUp);
    });
}

// ---- cards

void CardShopItemPresenter::Start() {
    ShopItemPresenter::Start();
    _cardView = AddDependant(Tech::New<BaseCardView>(*_view->Scope, layout<CardShopItemLayout>().CardBowler.Get()));
}

void CardShopItemPresenter::Setup(Ref<Logic::CardCharacter> card) {
    _card = std::move(card);
    SetupUI();
}

void CardShopItemPresenter::SetupUI() {
    // A null card is normal: before the first Setup, or for an index beyond today's cards. With 3
    // cards, the tile with index 3 is hidden.
    _view->SetActive(_card != nullptr);
    if (!_card) return;
    _cardView->SetupForShop(*_card);
    const Logic::CardSale sale{_card, static_cast<std::size_t>(_index)};
    showPriceInGems(sale.Price());
    // With nothing left to sell, only the parent object of the price is hidden; the tile itself
    // stays active.
    layout<ShopItemLayout>().PriceText->Object().Parent().SetActive(sale.Left() > 0);
}

}
