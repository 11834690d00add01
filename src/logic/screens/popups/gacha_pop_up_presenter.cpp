#include "logic/screens/popups/gacha_pop_up_presenter.h"
#include "logic/ads/video_rewards.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/app_services_handler.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/gacha/gacha_manager.h"
#include "logic/gacha/instant_box.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/shop_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/shop/offers.h"

namespace Logic {

GachaPopUpPresenter::GachaPopUpPresenter(Ref<IGachaPopUpView> view) : PopUpScreenPresenter(view), _view(std::move(view)) {
    On(_view->StartUnlock, &GachaPopUpPresenter::startUnlocking);
    On(_view->FastTrack, &GachaPopUpPresenter::openAtOnce);
    On(_view->WatchAd, &GachaPopUpPresenter::watchAd);
    On(_view->Purchase, &GachaPopUpPresenter::purchase);
    On(SpeedUpHelper::AdWatchSuccesful,
       [this] { _view->ShowTimeSaved(Engine::TimeSpan::FromMinutes(MetaData::Instance->AdvertisingConstantData->SpeedUpTimeInMinutes)); });
}

/// Don't keep the returned reference, because loading a save replaces the slots.
GachaSlotData& GachaPopUpPresenter::slot() const {
    return *Globals::GachasManager->GachaSlotManager->Slots().at(static_cast<std::size_t>(_currentIndex));
}

// ---- a bag in a slot of the player

void GachaPopUpPresenter::SetupPopUp(int index) {
    resetDismissedEvent();
    Globals::AppServicesHandler->LogToCrashReporter("GachaPopupPresenter.SetupPopup => Index " + std::to_string(index));
    _currentIndex = index;
    _data = nullptr;
    showSlot();
}

void GachaPopUpPresenter::showSlot() {
    _isAnyUnlocking = Globals::GachasManager->GachaSlotManager->IsUnlocking();
    _view->ShowSlot(slot(), _isAnyUnlocking);
}

void GachaPopUpPresenter::Update() {
    PopUpScreenPresenter::Update();
    if (!IsActive() || _data) return;
    if (slot().SlotState == GachaSlotState::HasBoxNotUnlocking) {
        // shows the slot again when another bag has been unlocked, because this bag can be unlocked only now
        if (_isAnyUnlocking != Globals::GachasManager->GachaSlotManager->IsUnlocking()) showSlot();
        return;
    }
    // closes the pop-up when the bag is unlocked, because the player then opens it in the menu
    if (!slot().IsSlotUnlocking() || slot().GetTimeUntilOpened() < Engine::TimeSpan{}) return DismissPopUp();
    _view->UpdateText(slot());
}

void GachaPopUpPresenter::startUnlocking() {
    if (!IsActive() || slot().SlotState != GachaSlotState::HasBoxNotUnlocking) return;
    Globals::GachasManager->GachaSlotManager->StartUnlockingGacha(_currentIndex);
    DismissPopUp();
}

void GachaPopUpPresenter::openAtOnce() {
    if (!IsActive() || !slot().GachaData) return; // the player has tapped twice
    const bool canPay = Globals::ConsumablesManager->GetHardCurrencyAmount() >= slot().GetFastTrackCost();
    // shows a pop-up about the missing gems, which replaces this pop-up as soon as it has loaded
    if (!canPay) return _view->DisplayGoToStorePopUp(ConsumableType::HardCurrency);
    DismissPopUp();
    Globals::GachasManager->GachaSlotManager->InstantUnlock(_currentIndex);
}

// ---- shorter unlocking time after a video ad

void GachaPopUpPresenter::watchAd() {
    SpeedUpHelper::WatchAd(_currentIndex, [self = Tech::Link<GachaPopUpPresenter>(*this)] { return self && self->showAfterAd(); });
}

bool GachaPopUpPresenter::showAfterAd() {
    if (!slot().IsSlotUnlocking() || slot().GetTimeUntilOpened() < Engine::TimeSpan{}) return false;
    SetupLastPopup();
    Globals::PopUps->Show(ID);
    return true;
}

// ---- a bag in the shop

void GachaPopUpPresenter::Setup(Ref<BoxCurrencyData> data, bool showPurchaseOption) {
    resetDismissedEvent();
    _data = std::move(data);
    _gacha = GachaFactory::CreateGacha(_data->Type, static_cast<int>(_data->StadiumLevelOrder), *Saved<CardsDataModel>());
    _view->ShowForSale(_gacha.Box(), *_data, showPurchaseOption);
}

static Ref<BoxCurrencyData> rowOf(BoxTypes type, int stadium) {
    const auto row = std::make_shared<BoxCurrencyData>(0);
    row->Type = type;
    row->StadiumLevelOrder = static_cast<std::uint32_t>(stadium);
    return row;
}

void GachaPopUpPresenter::Setup(const BundleData& offer) { Setup(rowOf(offer.KitBagType, Offers::StadiumOf(offer)), false); }

void GachaPopUpPresenter::Setup(BoxTypes boxType, int stadiumLevelOrder) {
    Setup(rowOf(boxType, stadiumLevelOrder), false);
    Globals::PopUps->Show(ID);
}

void GachaPopUpPresenter::purchase() {
    if (!IsActive() || !_data) return;
    const int cost = static_cast<int>(_data->Cost);
    const auto opened = InstantBox::Draw({_gacha}, StadiumsDataModel::PlayerLevel());
    if (!Globals::ConsumablesManager->SubtractConsumable(_data->Currency, cost)) return _view->DisplayGoToStorePopUp(_data->Currency);
    const auto name = "Store_" + Engine::NameOf(_data->Type);
    AnalyticsUtility::LogSpendVirtualCurrency(_data->Currency, name, cost); // before the contents, because each event contains the balance
    InstantBox::Give(opened, name);
    DismissPopUp();
    Globals::ScreenModels->GetDataModel<ShopScreenModel>()->OpenOn(ShopItemType::Bags); // after the rewards, the shop opens the same tab again
    InstantBox::Show(opened, FrontEndScreenType::Shop);
}

}
