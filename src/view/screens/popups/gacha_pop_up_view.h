#pragma once
#include "engine/ui/button.h"
#include "engine/ui/text.h"
#include "logic/screens/popups/gacha_pop_up_presenter.h"
#include "view/screens/popups/pop_up_screen_view.h"
#include "view/ui/gacha_animation_view.h"

namespace View {

struct GachaPopUpLayout : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;
    using Object = Part<Engine::SceneObject>;
    using Text = Part<Engine::Text>;
    using Button = Part<Engine::Button>;

    Button CloseButton{this, "CloseButton"};
    // The bag and its contents.
    Text LevelText{this, "LevelText"}, NameText{this, "NameText"};
    Part<Engine::SkeletalGraphic> BoxAnimationGraphic{this, "BoxAnimationGraphic"};
    Text CardsEarnedText{this, "CardsEarnedText"}, CoinsEarnedText{this, "CoinsEarnedText"};
    /// The guaranteed numbers of rare and epic cards.
    Text RareCardsEarnedText{this, "RareCardsEarnedText"}, EpicCardsEarnedText{this, "EpicCardsEarnedText"};
    /// The time that unlocking the bag takes. While the bag is unlocking, the time left.
    Text CountdownTimerText{this, "CountdownTimerText"};
    /// Shown while another bag is unlocking.
    Object IsNotBoxUnlockingPanel{this, "IsNotBoxUnlockingPanel"};
    // At most one of these buttons is shown.
    Button UnlockButton{this, "UnlockButton"}, FastTrackButton{this, "FastTrackButton"}, PurchaseButton{this, "PurchaseButton"};
    Text FastTrackCostText{this, "FastTrackCostText"}, PurchaseText{this, "PurchaseText"};
    // Watching a video shortens the unlocking time.
    Button SpeedUpButton{this, "SpeedUpButton"};
    Text SpeedUpTimeValueText{this, "SpeedUpTimeValueText"};
    Object SpeedUpDisabledObject{this, "SpeedUpDisabledObject"}, SpeedUpSuccesPanel{this, "SpeedUpSuccesPanel"};
    Text SpeedUpDisabledLabel{this, "SpeedUpDisabledLabel"}, SpeedUpSuccessText{this, "SpeedUpSuccessText"};
};

class GachaPopUpView final : public PopUpScreenView, public Logic::IGachaPopUpView {
public:
    GachaPopUpView() : PopUpScreenView(PopUpKey::KitBagContentsPopUp) {}

    void ShowSlot(const Logic::GachaSlotData& slot, bool isAnyUnlocking) override;
    void UpdateText(const Logic::GachaSlotData& slot) override;
    void ShowTimeSaved(Engine::TimeSpan saved) override;
    void ShowForSale(const Logic::Box& box, const Logic::BoxCurrencyData& row, bool showPurchaseOption) override;
    void DisplayGoToStorePopUp(Logic::ConsumableType missing) override;

private:
    void PostLoad() override;
    void showBox(const Logic::Box& box);
    void showSpeedUp(const Logic::GachaSlotData& slot);

    std::optional<GachaAnimationView> _bag;
    /// After a video, the countdown decreases gradually. This is the part of the saved time that the countdown hasn't subtracted yet.
    Engine::TimeSpan _saved;
};

}
