#include "logic/shop/purchase_handler.h"
#include "engine/core/app.h"
#include "engine/core/device.h"
#include "engine/core/services/store.h"
#include "logic/account/remote_data_background_loader.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/edition_settings.h"
#include "logic/core/navigation.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/remote/remote_save_player_data.h"
#include "logic/gacha/gacha_rewards_data.h"
#include "logic/gacha/limited_attempt_prize.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/screens/popups/store_pop_ups.h"
#include "logic/shop/purchase_manager.h"

namespace Logic {

using Engine::App::Guard; // catches exceptions of listeners, such as the shop's screen, which must not stop a purchase
using State = PendingPurchaseDataState;
using ResultPopUp = PurchaseConfirmationPopupScreenPresenter;

static void note(const std::string& product, const std::string& transaction, const std::string& stage) {
    AnalyticsUtility::LogInAppPurchaseStage(product, transaction, "WendrockPurchaseHandler_" + stage);
}
static void note(const PendingPurchaseData& purchase, const std::string& stage) { note(purchase.ProductID, purchase.TransactionID, stage); }

// ---- products and their rewards

namespace {

enum class Kind { HardCurrency, SpecialOffer, RewardOffer, LimitedAttempt, Unknown };

/// Accepts product ids of both editions, because paid purchases that aren't completed yet move to the partner edition with the player.
Kind kindOf(const std::string& productID) {
    using EditionSettings::Which;
    static constexpr std::pair<const char*, Kind> kinds[]{
        {".hard", Kind::HardCurrency}, {".bundle", Kind::SpecialOffer}, {".reward", Kind::RewardOffer}, {".limitedattempt", Kind::LimitedAttempt}};
    for (const auto edition : {Which::Running, Which::Other})
        for (const auto& [word, kind] : kinds)
            if (productID.starts_with(EditionSettings::StoreID(edition) + word)) return kind;
    return Kind::Unknown;
}

template <class Rows> auto rowOf(const Rows& rows, const std::string& productID) -> typename Rows::value_type {
    const auto row = std::ranges::find_if(rows, [&](const auto& one) { return one->ProductID == productID; });
    return row == rows.end() ? nullptr : *row;
}

/// Returns the offer on sale. If there is none, returns the offer that expired last, because the payment may have arrived after the end of the offer.
Ref<SpecialOfferData> specialOfferOf(const std::string& productID) {
    Ref<SpecialOfferData> last;
    const auto end = [](const SpecialOfferData& offer) { return DateTimeUtility::FromDateTimeFormatMetaDataFormat(offer.EndDateTimeString); };
    for (const auto& offer : MetaData::Instance->AllSpecialOffers) {
        if (offer->ProductID != productID) continue;
        if (offer->IsForSale()) return offer;
        if (end(*offer) < UtcNow() && (!last || end(*last) < end(*offer))) last = offer;
    }
    return last;
}

Ref<LimitedAttemptData> currentOrLastEvent() {
    const auto running = Saved<LimitedAttemptDataModel>()->GetCurrentActiveLimitedAttemptData();
    return running ? running : Saved<LimitedAttemptDataModel>()->GetLastActiveLimitedAttemptData();
}

/// Creates a new record for a delivered purchase whose record is missing in the save. Null if the product can't be found.
Ref<PendingPurchaseData> rebuild(const std::string& productID) {
    const auto record = [&](std::uint32_t reward) { return std::make_shared<PendingPurchaseData>(productID, reward, "Unknown"); };
    const auto bundle = [&](const auto& offer) -> Ref<PendingPurchaseData> {
        if (!offer) return {};
        const auto purchase = record(offer->ID);
        purchase->UpdatePendingPurchaseDataBundle(*offer);
        return purchase;
    };
    switch (kindOf(productID)) {
    case Kind::HardCurrency: {
        const auto row = rowOf(MetaData::Instance->AllHardCurrency, productID);
        if (!row) return {};
        const auto purchase = record(row->ID);
        purchase->UpdatePendingPurchaseDataHardCurrency(static_cast<int>(row->Quantity));
        return purchase;
    }
    case Kind::SpecialOffer: return bundle(specialOfferOf(productID));
    case Kind::RewardOffer: return bundle(rowOf(MetaData::Instance->AllRewardOrders, productID));
    case Kind::LimitedAttempt: {
        const auto event = currentOrLastEvent();
        if (event && productID == event->ExtraAttemptsProductID1) return record(1);
        if (event && productID == event->ExtraAttemptsProductID2) return record(2);
        return {};
    }
    case Kind::Unknown: break;
    }
    return {};
}

/// Returns the bundle with the contents that the player bought, because the tables may have changed since then. If the record doesn't contain them,
/// returns the table row with the id `RewardID`.
template <class Row> Ref<BundleData> boughtBundle(const PendingPurchaseData& purchase, const MetaData::Table<Row>& offers, BundleTypes type) {
    if (!purchase.DoesHaveRewardData()) {
        const auto* row = offers.Find(purchase.RewardID);
        return row ? *row : nullptr;
    }
    const auto offer = std::make_shared<BundleData>(purchase.RewardID);
    offer->Type = type;
    offer->HardCurrency = purchase.HardCurrencyAmount;
    offer->SoftCurrency = purchase.SoftCurrencyAmount;
    offer->CardID = purchase.CardID;
    offer->CardQuantity = purchase.CardQuantity;
    offer->KitBagType = purchase.KitBagType;
    offer->KitBagIndex = purchase.DoUseKitBag ? 1 : 0;
    return offer;
}

using Reward = std::function<void()>;

Reward giveBundle(const PendingPurchaseData& purchase, const Ref<BundleData>& offer) {
    if (!offer || !MetaData::Instance->Knows(*offer)) return {};
    return [offer, from = purchase.PurchaseLocationData] {
        AnalyticsUtility::SetPurchaser(true);
        const bool wasOffered = offer->Type == BundleTypes::RewardOffer && Saved<ShopDataModel>()->RewardOffersEndUtcTimes.Remove(offer->ID);
        Guard([&] { GachaRewardsData::SetupBundleRewards(*offer, from, FrontEndScreenType::MainMenu); });
        if (wasOffered) Saved<ShopDataModel>()->BundleRemoved.Raise(*offer);
    };
}

/// Returns a function that gives the player the bought items. The function is empty if the product or its contents are unknown.
Reward rewardOf(const PendingPurchaseData& purchase) {
    const auto& tables = *MetaData::Instance;
    switch (kindOf(purchase.ProductID)) {
    case Kind::HardCurrency:
        return [amount = purchase.HardCurrencyAmount] {
            AnalyticsUtility::SetPurchaser(true);
            Globals::ConsumablesManager->AddConsumable(ConsumableType::HardCurrency, amount, true);
            AnalyticsUtility::LogEarnVirtualCurrency(ConsumableType::HardCurrency, CurrencyEarnType::Store_HardCurrency, amount, "");
        };
    case Kind::SpecialOffer: return giveBundle(purchase, boughtBundle(purchase, tables.SpecialOfferData, BundleTypes::SpecialOffer));
    case Kind::RewardOffer: return giveBundle(purchase, boughtBundle(purchase, tables.RewardOfferData, BundleTypes::RewardOffer));
    case Kind::LimitedAttempt: {
        const auto event = currentOrLastEvent();
        if (!event) return {};
        const auto extra = purchase.RewardID == 1 ? event->ExtraAttempts1 : event->ExtraAttempts2; // an event sells two packs of attempts
        // It is agreed that `SetPurchaser` isn't called for attempts.
        return [extra] { Saved<LimitedAttemptDataModel>()->AddAttemptsFromPurchase(extra); };
    }
    case Kind::Unknown: break;
    }
    return {};
}

std::string whyNothing(const PendingPurchaseData& purchase) {
    const std::string text = "WendrockPurchaseHandler.handleRewards => ";
    switch (kindOf(purchase.ProductID)) {
    case Kind::Unknown: return text + "Unable to find Product: " + purchase.ProductID;
    case Kind::LimitedAttempt: return text + "No LimitedAttempt is active";
    default: return text + "Cannot find rewards for ID " + std::to_string(purchase.RewardID);
    }
}

}

bool WendrockPurchaseHandler::MayInterruptPlayer() {
    const auto& accepted = AcceptableScreensToDisplayPopUpsOn;
    return std::ranges::find(accepted, CurrentFrontEndScreen()) != accepted.end() && Globals::PopUps->CanGiveWay();
}

static void removePending(const std::string& productID) {
    Guard([&] { Saved<ShopDataModel>()->ConsumePendingPurchase(productID); });
}

// ---- events of the store

WendrockPurchaseHandler::WendrockPurchaseHandler() : Transient("WendrockPurchaseHandler") {
    On(Globals::PurchaseManager->Initialised, &WendrockPurchaseHandler::initialised);
    using RemoteDataBackgroundLoader::OnceRead;
    On(Globals::PurchaseManager->PurchaseProcessed, [this](const ProductData& product, bool isCompleted, const std::string&, const std::string&) {
        OnceRead([=, this] { processed(product, isCompleted); });
    });
    On(Globals::PurchaseManager->PurchaseFailed,
       [this](const std::string& product, const std::string& reason) { OnceRead([=, this] { failed(product, reason); }); });
}

/// Adds the purchase to `GivenPurchases` if it is missing there, for example because the disk was full.
static void noteGivenIfMissing(const ProductData& product) {
    const auto device = ThisPhone();
    if (device->GivenPurchases.Has(product.TransactionID)) return;
    const auto purchase = rebuild(product.ID);
    if (!purchase) return;
    purchase->UpdateState(State::Authorised);
    purchase->TransactionID = product.TransactionID;
    device->NoteGiven(*purchase);
}

void WendrockPurchaseHandler::processed(const ProductData& product, bool isCompleted) {
    note(product.ID, product.TransactionID, "onPurchaseProcessed");
    const auto model = Saved<ShopDataModel>();
    if (model->WasGranted(product.TransactionID)) {
        noteGivenIfMissing(product);
        return confirmOnceSaved(product.ID, product.TransactionID);
    }
    auto purchase = model->GetPendingPurchase(product.ID);
    if (purchase && purchase->State == State::Authorised && purchase->TransactionID != product.TransactionID) {
        // This is a second payment for the same product. It must wait, because the record of the first payment is still needed.
        if (isCompleted) _next.push_back(product);
        return;
    }
    if (!purchase) {
        note(product.ID, product.TransactionID, "pendingPurchase_null");
        Tech::Log::Error("Failed to find pending purchase for product id: " + product.ID);
        purchase = rebuild(product.ID);
        if (!purchase) return; // The purchase isn't confirmed, so the store delivers it again, perhaps to a newer app that knows the product.
        Guard([&] { model->AddPendingPurchase(purchase); });
    }
    purchase->UpdateState(isCompleted ? State::Authorised : State::Declined);
    purchase->TransactionID = product.TransactionID;
    Globals::RemotePlayerData->SaveAsync();
    note(*purchase, "RemotePlayerData_SaveAsync");
    tryToHandleCompletedPurchaseData(*purchase);
}

void WendrockPurchaseHandler::failed(const std::string& productID, const std::string& reason) {
    const auto purchase = Saved<ShopDataModel>()->GetPendingPurchase(productID);
    if (!purchase) return Tech::Log::Error("Failed to find pending purchase for product id: " + productID);
    if (purchase->State != State::Pending)
        return Tech::Log::Error("Was expecting pending purchase to have pending state but had state: " + Engine::NameOf(purchase->State));
    const bool isCancelled = reason == Engine::NameOf(Engine::PurchaseFailure::Cancelled); // by the player, so he needs no message
    if (isCancelled) removePending(productID);
    else purchase->UpdateState(State::Declined);
    Globals::RemotePlayerData->SaveAsync();
    if (!isCancelled) tryToHandleCompletedPurchaseData(*purchase);
}

// ---- purchases without a reply from the store

void WendrockPurchaseHandler::initialised(bool success) {
    Tech::Log::Info(std::string("WendrockPurchaseHandler.onPurchaseManagerInitialised => Success: ") + (success ? "True" : "False"));
    checkAgainIn(DelayBetweenPendingPurchaseDataQueryInSeconds);
}

void WendrockPurchaseHandler::checkAgainIn(int seconds) {
    const auto timer = NewTimerInSeconds(static_cast<float>(seconds), "Pending purchases");
    On(timer->Elapsed, &WendrockPurchaseHandler::checkAndRemoveTimedOutPendingPurchases);
}

void WendrockPurchaseHandler::checkAndRemoveTimedOutPendingPurchases() {
    const auto section = CurrentSectionType();
    if (section == SectionType::None || section == SectionType::Game) return checkAgainIn(10); // not during a match
    Tech::Log::Info("WendrockPurchaseHandler.checkAndRemoveTimedOutPendingPurchases");
    // It is agreed that an iPhone checks only once in each run of the app.
    if (Engine::Device().Platform != Engine::Platform::IPhone) checkAgainIn(DelayBetweenPendingPurchaseDataQueryInSeconds);
    if (Saved<ShopDataModel>()->FailTimedOutPurchases()) Globals::RemotePlayerData->SaveAsync();
}

// ---- showing the result and giving the reward

/// Restores purchases that the player received on this device but that are missing in his save, because he has continued with the save of another
/// device.
static void restoreLostPurchases() {
    const auto model = Saved<ShopDataModel>();
    const auto device = ThisPhone();
    bool isAnyLost = false;
    for (const auto& [transaction, given] : device->GivenPurchases) {
        const bool isKept = model->WasGranted(transaction) || model->PendingPurchases.Has(given->ProductID);
        if (isKept || given->PlayerID != device->PlayerID || !rewardOf(*given)) continue;
        note(*given, "lostToAnotherDevice");
        Guard([&, &given = given] { model->AddPendingPurchase(std::make_shared<PendingPurchaseData>(*given)); });
        isAnyLost = true;
    }
    if (isAnyLost) Globals::RemotePlayerData->SaveAsync();
}

bool WendrockPurchaseHandler::HandleAnyCompletedPurchaseData() {
    restoreLostPurchases();
    const auto ready = Saved<ShopDataModel>()->GetPurchasesReadyToComplete();
    return !ready.empty() && tryToHandleCompletedPurchaseData(*ready.front());
}

bool WendrockPurchaseHandler::tryToHandleCompletedPurchaseData(const PendingPurchaseData& purchase) {
    note(purchase, "tryToHandleCompletedPurchaseData");
    if (!MayInterruptPlayer()) {
        note(purchase, "isOnAcceptableFrontEndScreen_false");
        Tech::Log::Info("WendrockPurchaseHandler.handleCompletedPurchaseData => Unable to handle purchase with id: " + purchase.ProductID +
                        " as not on acceptable screen. Will be handled later.");
        showLater();
        return false;
    }
    note(purchase, "isOnAcceptableFrontEndScreen_true");
    note(purchase, "State_" + Engine::NameOf(purchase.State));
    showResult(purchase.ProductID);
    return true;
}

void WendrockPurchaseHandler::showResult(const std::string& productID) {
    const auto popUp = Globals::PopUps->GetPopup<ResultPopUp>();
    On(popUp->Arrived, [this, productID](const Ref<ResultPopUp>& result) {
        // Find the purchase again, because it may have changed while the pop-up was loading.
        const auto* purchase = Saved<ShopDataModel>()->PendingPurchases.Find(productID);
        if (!purchase || (*purchase)->State == State::Pending) return;
        if (!MayInterruptPlayer()) return showLater();
        const bool isApproved = (*purchase)->State == State::Authorised;
        // Show one result at a time; the menu shows the next result later. Exception: if a refused purchase is approved after all, the new result
        // replaces the old one.
        if (!_shownProduct.empty() && (_shownProduct != productID || _isShownAsApproved == isApproved)) return;
        Globals::PopUps->DismissCurrentPopup();
        result->Setup(isApproved);
        Globals::PopUps->ShowInFront(result);
        _shownProduct = productID;
        _isShownAsApproved = isApproved;
        On(result->Dismissed, [this, productID, isApproved] { resultClosed(productID, isApproved); });
    });
}

void WendrockPurchaseHandler::showLater() {
    if (!_later) _later = NewCoroutine(showOnceAllowed());
}

/// Waits until all open pop-ups may be replaced, then shows a result. If the player may not be interrupted then, the menu shows the result later.
Tech::Routine WendrockPurchaseHandler::showOnceAllowed() {
    while (!Globals::PopUps->CanGiveWay() || Globals::LoadingScreenPresenter->IsActive()) co_await Tech::Seconds(1);
    if (MayInterruptPlayer()) HandleAnyCompletedPurchaseData();
}

void WendrockPurchaseHandler::resultClosed(const std::string& productID, bool wasApproved) {
    _shownProduct.clear();
    // Perhaps the save is being reloaded. Saving now could then force the player to choose between two saves.
    if (Globals::LoadingScreenPresenter->IsActive()) return showLater();
    const auto* found = Saved<ShopDataModel>()->PendingPurchases.Find(productID);
    if (!found) return;
    const auto purchase = *found;
    // Check the result again, because this may be a newer purchase of the same product.
    if (wasApproved != (purchase->State == State::Authorised)) return;
    // The pop-up was closed by other code, not by the player. Keep the paid purchase, so that the menu shows its result later.
    if (wasApproved && !MayInterruptPlayer()) return;
    complete(*purchase);
}

/// Gives the player the prize of the last event, if he hasn't collected it yet. Otherwise, the next event couldn't begin for him, and bought attempts
/// would be added to the last event.
static void givePrizeOfLastEvent() {
    if (Saved<LimitedAttemptDataModel>()->GetCurrentActiveLimitedAttemptData()) return;
    if (LimitedAttemptPrize::Give(FrontEndScreenType::MainMenu)) GotoFrontEndScreen(FrontEndScreenType::LimitedAttemptGachaReward);
}

/// Gives the player the bought items, and records the transaction. Returns false if the product or its contents are unknown.
static bool giveBought(const PendingPurchaseData& purchase) {
    note(purchase, "PopUp_Dismissed");
    if (kindOf(purchase.ProductID) == Kind::LimitedAttempt) givePrizeOfLastEvent();
    const auto reward = rewardOf(purchase);
    // Removes the purchase before the transaction is recorded, because a listener may save now. If the app ends after that save, the purchase isn't
    // lost: the store delivers it again.
    removePending(purchase.ProductID);
    if (!reward) {
        Tech::Log::Report(Tech::WendrockException(whyNothing(purchase)));
        return false;
    }
    ThisPhone()->NoteGiven(purchase);
    const auto model = Saved<ShopDataModel>();
    model->NoteGranted(purchase.TransactionID);
    model->CheckIfPurchaseDisablesAds();
    Guard(reward);
    return true;
}

void WendrockPurchaseHandler::complete(const PendingPurchaseData& purchase) {
    if (purchase.State != State::Authorised) {
        removePending(purchase.ProductID);
    } else if (!giveBought(purchase)) {
        Globals::RemotePlayerData->SaveAsync();
        return; // the purchase isn't confirmed, so the store delivers it again
    }
    if (purchase.TransactionID.empty())
        Globals::RemotePlayerData->SaveAsync(); // without a transaction, there is nothing to confirm
    else
        confirmOnceSaved(purchase.ProductID, purchase.TransactionID);
    processNext(purchase.ProductID);
}

void WendrockPurchaseHandler::processNext(const std::string& productID) {
    const auto next = std::ranges::find(_next, productID, &ProductData::ID);
    if (next == _next.end()) return;
    // Continue with a delay, because the pop-up with the last result is still being closed.
    On(NewTimerInSeconds(0.1f)->Elapsed, [this, delivery = *next] { processed(delivery, true); });
    _next.erase(next);
}

void WendrockPurchaseHandler::confirmOnceSaved(const std::string& product, const std::string& transaction) {
    const auto save = Globals::RemotePlayerData->SaveAsync();
    const auto confirm = [=] {
        if (Globals::LocalPlayerData->SaveAsync()->Value.DidSucceed) Globals::PurchaseManager->ConfirmPendingPurchase(product, transaction);
    };
    if (RemoteSave().IsLastSaveOnDisk) return confirm();
    On(save->Arrived, [confirm](const PlayerDataResult& result) {
        if (result.DidSucceed) confirm();
    });
}

void WendrockPurchaseHandler::ClearBundle(const BundleData& bundle, bool hasExpired) {
    Saved<ShopDataModel>()->RemoveRewardedOfferBundle(bundle, hasExpired);
}

std::string IAPHelper::GetProductAnalyticsName(const std::string& productID) {
    const auto& tables = *MetaData::Instance;
    if (const auto row = rowOf(tables.AllHardCurrency, productID)) return row->Label;
    if (const auto row = rowOf(tables.AllSpecialOffers, productID)) return row->BundleName;
    if (const auto row = rowOf(tables.AllRewardOrders, productID)) return row->BundleName;
    Tech::Log::Error("Failed to find analytics name for product id: " + productID);
    return "";
}

}
