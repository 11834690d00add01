#pragma once
#include "logic/screens/screen_types.h"
#include "logic/shop/purchase_manager.h"
#include "tech/flow/flow.h"
#include <array>

namespace Logic {

struct BundleData;
struct PendingPurchaseData;

/// Handles the results of purchases with real money. Shows the result in a pop-up when the player may be interrupted, and gives him the bought items
/// when he has closed the pop-up.
///
/// Until a purchase is confirmed, the store delivers it again at each start of the app. To give the items exactly once, one save stores them together
/// with the transaction id, and the purchase is confirmed only after this save. If a purchase with a stored transaction id is delivered again, the
/// player gets nothing.
class WendrockPurchaseHandler final : public Tech::Transient {
public:
    static constexpr std::array AcceptableScreensToDisplayPopUpsOn{FrontEndScreenType::MainMenu, FrontEndScreenType::Shop,
                                                                   FrontEndScreenType::LevelSelect, FrontEndScreenType::LimitedAttempt};
    static constexpr int DelayBetweenPendingPurchaseDataQueryInSeconds = 60;

    /// True on the screens in `AcceptableScreensToDisplayPopUpsOn`, unless an open pop-up needs the player's answer or blocks his input.
    static bool MayInterruptPlayer();

    /// `Globals::PurchaseManager` must exist.
    WendrockPurchaseHandler();

    /// Shows the result of a finished purchase. Called when the main menu opens, after a reload of the save, and when a pop-up no longer prevents it.
    /// Returns false if no purchase has finished, or if the player may not be interrupted.
    bool HandleAnyCompletedPurchaseData();
    /// Removes a reward offer from the shop. Not used yet.
    static void ClearBundle(const BundleData& bundle, bool hasExpired);

private:
    void initialised(bool success);
    void processed(const ProductData& product, bool isCompleted);
    void failed(const std::string& productID, const std::string& reason);
    void checkAndRemoveTimedOutPendingPurchases();
    void checkAgainIn(int seconds);
    bool tryToHandleCompletedPurchaseData(const PendingPurchaseData& purchase);
    void showResult(const std::string& productID);
    void showLater();
    Tech::Routine showOnceAllowed();
    void resultClosed(const std::string& productID, bool wasApproved);
    void complete(const PendingPurchaseData& purchase);
    /// Processes the next payment in `_next` for this product.
    void processNext(const std::string& productID);
    /// Saves the player's data and `GivenPurchases`, and then confirms the purchase. The store doesn't deliver a confirmed purchase again, but if the
    /// player continues with the save of another device, his purchase is restored from `GivenPurchases`.
    void confirmOnceSaved(const std::string& product, const std::string& transaction);

    /// Further payments for a product whose first purchase the player hasn't received yet. If the app is closed meanwhile, the store delivers them
    /// again.
    std::vector<ProductData> _next;
    /// The product whose result is shown. Empty: no result is shown.
    std::string _shownProduct;
    bool _isShownAsApproved = false;
    Tech::Link<Tech::Coroutine> _later;
};

namespace IAPHelper {
/// Returns an empty text for unknown products, and for additional attempts at an event.
std::string GetProductAnalyticsName(const std::string& productID);
}

}
