/*
 * Handles the buttons of the pop-up that leads to another screen and of the one that exchanges
 * gems for coins. In both, a setup call stores what the button acts on, and the button's handler
 * takes it out with `std::exchange`. One setup therefore allows at most one action, and the pop-up
 * must be set up again before it is reused.
 */
#include "logic/screens/popups/store_pop_ups.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/meta/records/shop.h"

namespace Logic {

// The base class is initialised first, so it copies `view` before the move empties it.
GoPopUpScreenPresenter::GoPopUpScreenPresenter(Ref<IGoPopUpScreenView> view) : PopUpScreenPresenter(view), _view(std::move(view)) {
    On(_view->GoPressed, [this] {
        DismissPopUp();
        // The member is emptied before the call, so `go` may set up this pop-up again without
        // losing the new callback. An empty function is skipped, because calling it would throw.
        if (const auto go = std::exchange(_goPressed, {})) go();
    });
}

void GoPopUpScreenPresenter::SetUI(const std::string& titleKey, const std::string& messageKey, std::function<void()> pressedGo,
                                   const std::string& goButtonText) {
    resetDismissedEvent();
    _goPressed = std::move(pressedGo);
    _view->SetUI(titleKey, messageKey, goButtonText);
}

SoftCurrencyStorePopUpScreenPresenter::SoftCurrencyStorePopUpScreenPresenter(Ref<ISoftCurrencyStorePopUpScreenView> view)
    : PopUpScreenPresenter(view), _view(std::move(view)) {
    On(_view->Purchase, &SoftCurrencyStorePopUpScreenPresenter::purchase);
}

// `data` must not be null, since the view gets a reference to the object.
void SoftCurrencyStorePopUpScreenPresenter::Setup(Ref<SoftCurrencyData> data) {
    _data = std::move(data);
    _view->Setup(*_data);
}

void SoftCurrencyStorePopUpScreenPresenter::purchase() {
    const auto data = std::exchange(_data, nullptr);
    if (!data) return; // the player has tapped twice
    Tech::Log::Info("Attempt Purchase of : " + data->Label);
    const int cost = static_cast<int>(data->Cost), quantity = static_cast<int>(data->Quantity);
    // The player may have fewer gems now, if his save was loaded again while the pop-up was open.
    if (!Globals::ConsumablesManager->SubtractConsumable(ConsumableType::HardCurrency, cost)) return;
    // Runs only after the gems were taken, so a refused payment adds no coins.
    Globals::ConsumablesManager->AddConsumable(ConsumableType::SoftCurrency, quantity, true);
    AnalyticsUtility::LogSpendVirtualCurrency(ConsumableType::HardCurrency, CurrencyBurnType::Store_Hard_To_Soft, cost);
    AnalyticsUtility::LogEarnVirtualCurrency(ConsumableType::SoftCurrency, CurrencyEarnType::Store_Hard_To_Soft, quantity);
    // Saves after both balances have changed, so the save can't hold only half of the exchange.
    Globals::RemotePlayerData->SaveAsync();
}

}
