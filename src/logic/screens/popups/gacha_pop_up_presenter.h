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

    /// Shows the bag in a slot. `isAnyUnlocking` true: this bag or another bag is being unlocked.
    virtual void ShowSlot(const GachaSlotData& slot, bool isAnyUnlocking) = 0;
    /// Called in each frame while the bag is being unlocked.
    virtual void UpdateText(const GachaSlotData& slot) = 0;
    /// Shows by how much a video ad has just shortened the unlocking time.
    virtual void ShowTimeSaved(Engine::TimeSpan saved) = 0;
    /// Shows a bag that isn't in a slot. `showPurchaseOption` false: only shows its contents.
    virtual void ShowForSale(const Box& box, const BoxCurrencyData& row, bool showPurchaseOption) = 0;
    virtual void DisplayGoToStorePopUp(ConsumableType missing) = 0;
};

/// Shows a kit bag and its possible contents, with buttons to open or buy the bag.
class GachaPopUpPresenter final : public PopUpScreenPresenter {
public:
    static constexpr PopUpScreenType ID = PopUpScreenType::Gacha;
    explicit GachaPopUpPresenter(Ref<IGachaPopUpView> view);
    PopUpScreenType Type() const override { return ID; }

    // Call one of the following functions each time before you show the pop-up.
    /// Shows the bag in the player's slot with this index.
    void SetupPopUp(int index);
    /// Shows the same slot again, after a video ad.
    void SetupLastPopup() { SetupPopUp(_currentIndex); }
    void Setup(Ref<BoxCurrencyData> data, bool showPurchaseOption);
    /// Shows the bag that an offer contains.
    void Setup(const BundleData& offer);
    /// Shows the possible contents of a type of bag at a stadium. Also opens the pop-up.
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
    /// The data of a bag that isn't in a slot. Null: the pop-up shows a bag in a slot.
    Ref<BoxCurrencyData> _data;
    GachaData _gacha;
};

}
