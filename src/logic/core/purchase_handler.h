#pragma once
#include "logic/core/purchase_manager.h"
#include "logic/screens/screen_types.h"
#include "tech/flow/flow.h"
#include <array>

namespace Logic {

struct BundleData;
struct PendingPurchaseData;

/// Handles the store's answers to purchases for real money: shows the result when the player may be interrupted, and gives the reward when he has
/// closed that pop-up.
///
/// The store delivers a purchase again at each start until it is confirmed. So the reward, the removed record and the noted transaction are stored
/// with one save, and the purchase is confirmed only after that. A delivery whose transaction is noted gives nothing.
class WendrockPurchaseHandler final : public Tech::Transient {
public:
    static constexpr std::array AcceptableScreensToDisplayPopUpsOn{FrontEndScreenType::MainMenu, FrontEndScreenType::Shop,
                                                                   FrontEndScreenType::LevelSelect, FrontEndScreenType::LimitedAttempt};
    static constexpr int DelayBetweenPendingPurchaseDataQueryInSeconds = 60;

    /// True on the screens above, unless an open pop-up needs the player's answer.
    static bool MayInterruptPlayer();

    /// `Globals::PurchaseManager` must exist.
    WendrockPurchaseHandler();

    /// Called when the main menu opens: shows the result of the oldest purchase that the store has answered. False: nothing is shown.
    bool HandleAnyCompletedPurchaseData();
    /// Removes a reward offer from the shop. Not used yet.
    static void ClearBundle(const BundleData& bundle, bool hasExpired);

private:
    void initialised(bool success);
    void processed(const ProductData& product, bool isCompleted);
    void failed(const std::string& productID);
    void checkAndRemoveTimedOutPendingPurchases();
    void checkAgainIn(int seconds);
    bool tryToHandleCompletedPurchaseData(const PendingPurchaseData& purchase);
    void showResult(const std::string& productID);
    void tellLater();
    Tech::Routine tellOnceAnswered();
    void resultClosed(const std::string& productID, bool wasApproved);
    void complete(const PendingPurchaseData& purchase);
    /// The store doesn't deliver a confirmed purchase again, so its reward must be saved first.
    void confirmOnceSaved(const std::string& product, const std::string& transaction);

    /// Further payments for a product whose first purchase wasn't given yet. If the app is closed meanwhile, the store delivers them again.
    std::vector<ProductData> _next;
    /// The product whose result is shown; empty if none is.
    std::string _shownProduct;
    bool _isShownAsApproved = false;
    Tech::Link<Tech::Coroutine> _later;
};

namespace IAPHelper {
/// Returns "" if no table has the product.
std::string GetProductAnalyticsName(const std::string& productID);
}

}
