#include "view/platform/purchase_manager.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/services.h"
#include "engine/core/services/analytics.h"
#include "engine/core/text.h"
#include "logic/account/remote_data_background_loader.h"
#include "logic/account/remote_user_migration.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/screens/popups/message_pop_ups.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/screens/popups/store_pop_ups.h"
#include "tech/general/tell.h"
#include "view/core/game_globals.h"
#include "view/platform/store_purchase_manager.h"

namespace View {

using Engine::Ref;
using Logic::Globals;
using Logic::PopUpScreenType;
using Tech::Log::Info;

static Ref<Logic::ShopDataModel> shop() { return Logic::Saved<Logic::ShopDataModel>(); }
static bool isWaitShown() { return Globals::PopUps->IsUp(PopUpScreenType::Waiting); }

PurchaseManager::PurchaseManager() : Transient("PurchaseManager") { On(GameGlobals::EngineMessageProxy->OnPause, &PurchaseManager::appPaused); }

void PurchaseManager::Start() {
    Transient::Start();
    Manager = AddDependant(Tech::New<GoogleStorePurchaseManager>());
    On(Manager->Initialised, &PurchaseManager::initialised);
    On(Manager->SlowPurchasePending, &PurchaseManager::slowPurchasePending);
    On(Manager->PurchaseProcessed, &PurchaseManager::processed);
    On(Manager->PurchaseFailed, &PurchaseManager::failed);
}

void PurchaseManager::InitializePurchasing() {
    Info("PurchaseManager.InitializePurchasing");
    Logic::AnalyticsUtility::LogPurchasingInit();
    _initialisationStartTime = Engine::Clock::UtcNow();
    Manager->InitializePurchasing();
}

void PurchaseManager::initialised(bool success) {
    Info("PurchaseManager.onManagerInitialised => Success: " + Engine::ToText(success));
    const double seconds = (Engine::Clock::UtcNow() - _initialisationStartTime).TotalSeconds();
    Logic::AnalyticsUtility::LogPurchasingInitResult(success ? "Success" : "Failure", static_cast<int>(seconds));
    _isInitialised = success;
    Initialised.Raise(success);
}

// ---- buying

bool PurchaseManager::AttemptPurchase(const Logic::PendingPurchaseData& purchase) {
    if (!_isInitialised) {
        Tech::Log::Error("PurchaseManager => Trying to attempt a purchase whilse not initialised.");
        showCannotBuy();
        return false;
    }
    Info("PurchaseManager.AttemptPurchase => pending purchase data: " + purchase.ToString());
    if (_question && isWaitShown()) return false; // the player has tapped again while the first tap is still being processed
    if (shop()->ArePurchasesPending()) {
        if (!_processing) showPending(false); // while `_processing` exists, the waiting pop-up is still open
        return false;
    }
    if (!Logic::RemoteUserMigration::CanHaveMoved()) return buy(purchase);
    if (_question) _question->Delete(); // cancels an earlier attempt, whose waiting pop-up was closed while the player was away
    _question = NewCoroutine(buyUnlessGameHasMoved(purchase));
    return true;
}

Tech::Routine PurchaseManager::buyUnlessGameHasMoved(Logic::PendingPurchaseData purchase) {
    Globals::PopUps->Show(PopUpScreenType::Waiting);
    using Logic::RemoteUserMigration::MoveState;
    const auto state = std::make_shared<MoveState>();
    // Asks again if the player has left the app meanwhile, because he may have moved to the other edition.
    do {
        _wasAway = false;
        co_await EndOf(Logic::RemoteUserMigration::AskWhetherMoved(state));
    } while (_wasAway);
    if (!isWaitShown()) co_return; // the player was away for long: his save was reloaded, and he is in the menu
    if (*state == MoveState::NotMoved && !shop()->ArePurchasesPending()) {
        buy(purchase);
        co_return;
    }
    Globals::PopUps->Dismiss(PopUpScreenType::Waiting);
    if (*state == MoveState::Moved) co_await Logic::RemoteUserMigration::SendToOtherEdition();
    else showCannotBuy();
}

bool PurchaseManager::buy(const Logic::PendingPurchaseData& purchase) {
    const auto model = shop();
    // The guards catch exceptions of listeners, such as the shop's screen, which must not stop the purchase.
    Engine::App::Guard([&] { model->AddPendingPurchase(std::make_shared<Logic::PendingPurchaseData>(purchase)); });
    Globals::RemotePlayerData->SaveAsync();
    beginWaiting();
    if (Manager->AttemptPurchase(purchase)) return true;
    endWaiting();
    Engine::App::Guard([&] { model->ConsumePendingPurchase(purchase.ProductID); });
    Globals::RemotePlayerData->SaveAsync();
    showCannotBuy();
    return false;
}

void PurchaseManager::ConfirmPendingPurchase(const std::string& productID, const std::string& transactionID) {
    Info("PurchaseManager.ConfirmPendingPurchase => productID: " + productID);
    Manager->ConfirmPendingPurchase(productID, transactionID);
}

void PurchaseManager::beginWaiting() {
    const auto wait = NewTransient("Purchase");
    const auto longest = wait->NewTimerInSeconds(LongestWaitInSeconds);
    On(longest->Elapsed, [this] { endWaiting(); });
    _processing = wait;
    Logic::RemoteDataBackgroundLoader::SetLoaderActive(false);
    if (!isWaitShown()) Globals::PopUps->Show(PopUpScreenType::Waiting);
}

void PurchaseManager::endWaiting() {
    if (!_processing) return;
    _processing->Delete();
    // Activates the background loader after 1 s. The app may be notified of its return from the store's window only after the store's reply, and this
    // return must not reload the player's save.
    _return = NewTimerInSeconds(1);
    On(_return->Elapsed, [this] { Logic::RemoteDataBackgroundLoader::SetLoaderActive(!_processing); });
    Globals::PopUps->Dismiss(PopUpScreenType::Waiting);
}

void PurchaseManager::appPaused(bool isPaused) {
    if (isPaused) {
        _wasAway = true;
        // The player has left the app less than 1 s after a purchase. He may play on another device meanwhile, so his return must reload the save.
        if (!_processing && _return) Logic::RemoteDataBackgroundLoader::SetLoaderActive(true);
    } else if (_processing) {
        // The player has returned, usually from the store's window. If the store doesn't reply within 2 s, the waiting pop-up is closed.
        const auto patience = _processing->NewTimerInSeconds(2);
        On(patience->Elapsed, [this] { endWaiting(); });
    }
}

// ---- replies of the store

void PurchaseManager::slowPurchasePending(const std::string& productID) {
    Info("PurchaseManager.onSlowPurchasePending => product ID: " + productID);
    const auto moment = NewTimerInSeconds(0.25f); // if the store replies immediately, the waiting pop-up would otherwise only flash
    On(moment->Elapsed, [this, productID] {
        endWaiting();
        const auto* purchase = shop()->PendingPurchases.Find(productID);
        const bool isStillPending = purchase && (*purchase)->State == Logic::PendingPurchaseDataState::Pending;
        // The store may repeat this notification at each start of the app. The pop-up isn't shown during a match.
        if (isStillPending && Logic::CurrentSectionType() == Logic::SectionType::FrontEnd) showPending(true);
        SlowPurchasePending.Raise(productID);
    });
}

void PurchaseManager::processed(const Logic::ProductData& product, bool isCompleted, const std::string& receipt, const std::string& encodedReceipt) {
    Logic::AnalyticsUtility::LogInAppPurchaseStage(product.ID, product.TransactionID, "PurchaseManager_onPurchaseProcessed");
    Info("PurchaseManager.onProcessPurchased => product ID: " + product.ID);
    endWaiting();
    const bool isNew = !shop()->KnowsPayment(product.ID, product.TransactionID);
    if (isCompleted && isNew && Engine::Services::Has<Engine::SecondAnalytics>())
        Tech::Tell([&] {
            auto& service = Engine::Services::Get<Engine::SecondAnalytics>();
            service.TrackPurchase("GooglePlay", product.CurrencyCode, product.LocalisedPrice, product.ID, product.LocalisedTitle);
        });
    PurchaseProcessed.Raise(product, isCompleted, receipt, encodedReceipt);
}

void PurchaseManager::failed(const std::string& productID, const std::string& reason) {
    Info("PurchaseManager.onPurchaseFailed => product ID: " + productID + ", failure reason: " + reason);
    Logic::AnalyticsUtility::LogInAppPurchaseFailed(productID, reason);
    endWaiting(); // closes the waiting pop-up first, because listeners show their own pop-ups, which don't close it
    PurchaseFailed.Raise(productID, reason);
}

// ---- pop-ups

void PurchaseManager::showCannotBuy() {
    On(Globals::PopUps->GetPopup<Logic::OkErrorPopUpPresenter>()->Arrived, [](const Ref<Logic::OkErrorPopUpPresenter>& popUp) {
        popUp->SetUI("error_purchase", "error_purchase_description", "OK");
        Globals::PopUps->Show(popUp);
    });
}

void PurchaseManager::showPending(bool isInitialPurchase) {
    On(Globals::PopUps->GetPopup<Logic::PendingTransactionPopUpScreenPresenter>()->Arrived,
       [isInitialPurchase](const Ref<Logic::PendingTransactionPopUpScreenPresenter>& popUp) {
           popUp->Setup(isInitialPurchase);
           Globals::PopUps->Show(popUp);
       });
}

}
