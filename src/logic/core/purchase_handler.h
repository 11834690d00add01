#pragma once
#include "logic/core/purchase_manager.h"
#include "logic/screens/screen_types.h"
#include "tech/flow/flow.h"
#include <array>

namespace Logic {

struct BundleData;
struct PendingPurchaseData;

/// What becomes of a purchase for money once the store has spoken: the player is told where he may be interrupted, and gets what he paid for
/// when he has closed that.
///
/// The store brings a delivery again at every start until it is confirmed. So the order is: reward in, record out and the transaction noted,
/// all in one save; and only when that is kept, the confirmation. A delivery that is noted gives nothing.
class WendrockPurchaseHandler final : public Tech::Transient {
public:
    static constexpr std::array AcceptableScreensToDisplayPopUpsOn{FrontEndScreenType::MainMenu, FrontEndScreenType::Shop,
                                                                   FrontEndScreenType::LevelSelect, FrontEndScreenType::LimitedAttempt};
    static constexpr int DelayBetweenPendingPurchaseDataQueryInSeconds = 60;

    /// On those screens something may come before him that he hasn't asked for just now, unless a pop-up waits there for his answer.
    static bool MayInterruptPlayer();

    /// `Globals::PurchaseManager` must be there.
    WendrockPurchaseHandler();

    /// At the menu's entry: tells how the oldest decided purchase went. False: there is none.
    bool HandleAnyCompletedPurchaseData();
    /// A reward offer that is over leaves the shop.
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
    /// From then on the store is quiet about it, so what it gave must be kept before.
    void confirmOnceSaved(const std::string& product, const std::string& transaction);

    /// Payments for a product of which an earlier one waits to be given. Who ends the app meanwhile has them delivered again.
    std::vector<ProductData> _next;
    /// Whose result is in front of the player; none while no result is.
    std::string _shownProduct;
    bool _isShownAsApproved = false;
    Tech::Link<Tech::Coroutine> _later;
};

namespace IAPHelper {
/// "" when no table knows the product.
std::string GetProductAnalyticsName(const std::string& productID);
}

}
