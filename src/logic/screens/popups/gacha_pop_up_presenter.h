#pragma once
#include "logic/gacha/gacha_data.h"
#include "logic/screens/popups/pop_up_screen_presenter.h"

namespace Logic {

class GachaSlotData;
struct BoxCurrencyData;
struct BundleData;
enum class BoxTypes : std::int32_t;
enum class ConsumableType : std::int32_t;

struct IGachaPopUpView : virtual IPopUpScreenView {
    Event<> StartUnlock, FastTrack, WatchAd, Purchase;

    /// In a slot; whether any other bag, or this one, is unlocking.
    virtual void ShowSlot(const GachaSlotData& slot, bool isAnyUnlocking) = 0;
    /// Each frame while it unlocks.
    virtual void UpdateText(const GachaSlotData& slot) = 0;
    /// A video has just brought it that much nearer.
    virtual void ShowTimeSaved(Engine::TimeSpan saved) = 0;
    /// Sold in the shop; without the purchase it only tells what is inside.
    virtual void ShowForSale(const Box& box, const BoxCurrencyData& row, bool showPurchaseOption) = 0;
    virtual void DisplayGoToStorePopUp(ConsumableType missing) = 0;
};

/// One kit bag, what it holds, and how to get at it.
class GachaPopUpPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::Gacha;
    explicit GachaPopUpPresenter(Ref<IGachaPopUpView> view);
    PopUpScreenType Type() const override { return ID; }

    // Each showing begins with one of these.
    /// A slot of the player's, by its place.
    void SetupPopUp(int index);
    /// The same again, after a video.
    void SetupLastPopup() { SetupPopUp(_currentIndex); }
    void Setup(Ref<BoxCurrencyData> data, bool showPurchaseOption);
    /// The one in an offer.
    void Setup(const BundleData& offer);
    /// Only what such a bag holds at that stadium.
    void Setup(BoxTypes boxType, int stadiumLevelOrder);

    void Update() override;

private:
    GachaSlotData& slot() const;
    void showSlot();
    void startUnlocking();
    void openAtOnce();
    void watchAd();
    bool showAfterAd();
    void purchase();

    const Ref<IGachaPopUpView> _view;
    int _currentIndex = 0;
    bool _isAnyUnlocking = false;
    /// In the shop; none for a slot.
    Ref<BoxCurrencyData> _data;
    GachaData _gacha;
};

}
