#pragma once
#include "engine/scene/layout.h"
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "logic/gacha/gacha_slot_data.h"
#include "view/ui/gacha_animation_view.h"
#include "view/ui/on_screen_tips_popup_screen_view.h"

namespace View {

/// One of the four slots for kit bags. Which parts are shown depends on the state of the slot's bag.
struct GachaSlotLayout : Engine::Layout {
    Field<Engine::SceneObject> EmptyState{this, "EmptyState"}, HasBoxNotUnlockingState{this, "HasBoxNotUnlockingState"};
    Field<Engine::SceneObject> UnlockingState{this, "UnlockingState"}, UnlockedState{this, "UnlockedState"};
    Field<Engine::SkeletalGraphic> BoxAnimationGraphic{this, "BoxAnimationGraphic"};
    Field<Engine::Button> StartUnlockingButton{this, "StartUnlockingButton"}, FastTrackBoxButton{this, "FastTrackBoxButton"},
        OpenBoxButton{this, "OpenBoxButton"};
    Field<Engine::Text> BoxUnlockingCountDownText{this, "BoxUnlockingCountDownText"}, BoxUnlockingFastUnlockText{this, "BoxUnlockingFastUnlockText"};
    /// Shown if watching a video can shorten the unlocking time.
    Field<Engine::SceneObject> SpeedUpObject{this, "SpeedUpObject"};
};

struct GachaLayout : Engine::Layout {
    Field<std::vector<GachaSlotLayout>> Slots{this, "Slots"};
    // The free bag: the player gets one every few hours, and can keep at most two.
    Field<Engine::SkeletalGraphic> FreeAnimationGraphic{this, "FreeAnimationGraphic"};
    Field<Engine::SceneObject> DailyFreeWaitingPanel{this, "DailyFreeWaitingPanel"}, DailyFreeReadyPanel{this, "DailyFreeReadyPanel"};
    Field<Engine::SceneObject> DailyFreeTwoReadyPanel{this, "DailyFreeTwoReadyPanel"};
    Field<Engine::Button> DailyFreeCollectionButton{this, "DailyFreeCollectionButton"};
    Field<Engine::Text> DailyFreeCountdownText{this, "DailyFreeCountdownText"};
    // The bag that the player gets for winning a certain number of rounds.
    Field<Engine::SkeletalGraphic> RoundsAnimationGraphic{this, "RoundsAnimationGraphic"};
    Field<Engine::Image> RoundsFillBarImage{this, "RoundsFillBarImage"};
    Field<Engine::Text> RoundsText{this, "RoundsText"}, RoundsCooldownText{this, "RoundsCooldownText"};
    Field<Engine::Button> CollectRoundsButton{this, "CollectRoundsButton"};
    Field<std::vector<OnScreenTipsPopupLayout>> onScreenTipsLayouts{this, "onScreenTipsLayouts"};
};

/// The kit bags in the main menu. `Logic::GachaManager` contains the rules.
class GachaScreenView final : public Tech::Service {
public:
    explicit GachaScreenView(Tech::Scope& scope) : Service("GachaScreenView"), _scope(scope) {}

    /// `parent`: the part of the menu's template for the bags.
    void PostLoad(GachaLayout& parent);
    /// Updates everything in each frame, because all bags depend on the time, and a reload can replace the player's data.
    void Update() override;

private:
    class Slot {
    public:
        Slot(GachaScreenView& owner, GachaSlotLayout& layout, int index);
        void Show(const Logic::GachaSlotData& data);

    private:
        void showUnlocking(const Logic::GachaSlotData& data) const;

        const Engine::Handle<GachaSlotLayout> _layout;
        GachaAnimationView _bag;
        std::uint32_t _boxShown = 0;
    };

    void showFree();
    void showRounds();

    Tech::Scope& _scope;
    Engine::Handle<GachaLayout> _layout;
    std::vector<std::unique_ptr<Slot>> _slots;
    std::unique_ptr<GachaAnimationView> _free, _rounds;
    bool _isCounted = false;
};

}
