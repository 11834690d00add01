/*
 * Binds the named parts of three menu pop-ups to fields and declares the views that fill them:
 * free rewards, a new campaign and an abandoned match. Only the free rewards view has state of its
 * own, a mark that `ReturnFromAdReward` sets and that lasts until the screen is left. The rewards
 * and fees themselves are read from the save when they are shown.
 */
#pragma once
#include "engine/ui/button.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "logic/screens/popups/menu_pop_ups.h"
#include "view/screens/popups/pop_up_screen_view.h"

namespace View {

/// One of the four rewards for watching videos.
struct FreeRewardsStackItemLayout : Engine::Layout {
    Engine::Field<Engine::Image> RewardImage{this, "RewardImage"};
    Engine::Field<Engine::Text> RewardValueText{this, "RewardValueText"};
    /// Shown only at the next reward that the player can earn.
    Engine::Field<Engine::Button> VideoWatchButton{this, "VideoWatchButton"};
    // Active under the same condition as the button.
    Engine::Field<Engine::SceneObject> Light{this, "Light"};
    // Exactly one of this object, `VideoWatchButton` and `RewardCollectedObject` is active: this
    // one for rewards after the next, the button for the next, the last for earlier ones.
    Engine::Field<Engine::SceneObject> RewardUnCollectedUpcomingObject{this, "RewardUnCollectedUpcomingObject"};
    Engine::Field<Engine::SceneObject> RewardCollectedObject{this, "RewardCollectedObject"};
    /// Shown for a reward that the player has just received.
    Engine::Field<Engine::SceneObject> RewardEarnedObject{this, "RewardEarnedObject"};
};

struct FreeRewardsPopUpScreenLayout : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;
    Part<Engine::Button> CloseButton{this, "CloseButton"};
    // Free coins, which the player can collect once an hour.
    Part<Engine::Button> CollectFreeRewardButton{this, "CollectFreeRewardButton"};
    // Takes the button's place until the coins are ready again.
    Part<Engine::SceneObject> FreeRewardUnavailableObject{this, "FreeRewardUnavailableObject"};
    /// Shown when the player has collected the free coins.
    Part<Engine::SceneObject> FreeRewardCollectionAnimationObject{this, "FreeRewardCollectionAnimationObject"};
    Part<Engine::Text> FreeRewardsValueText{this, "FreeRewardsValueText"}, FreeRewardNextAvailableTimeText{this, "FreeRewardNextAvailableTimeText"};
    // Four rewards: the player gets one for each video that he watches.
    Part<Engine::SceneObject> StackCollectionNextRefreshObject{this, "StackCollectionNextRefreshObject"};
    // Updated all the time, but `StackCollectionNextRefreshObject` is hidden until the first
    // reward of the stack is collected.
    Part<Engine::Text> StackCollectionNextRefreshTimeText{this, "StackCollectionNextRefreshTimeText"};
    // The order matters: the first item shows reward 1, the second reward 2, and so on.
    Part<std::vector<FreeRewardsStackItemLayout>> FreeRewardsStackItems{this, "FreeRewardsStackItems"};
};

class FreeRewardsPopUpScreenView final : public PopUpScreenView, public Logic::IFreeRewardsPopUpScreenView {
public:
    FreeRewardsPopUpScreenView() : PopUpScreenView(PopUpKey::FreeRewardsStackPopUp) {}
    // Call this before the pop-up is shown again, so that it already has the mark when it is first
    // filled.
    void ReturnFromAdReward() override { _hasJustEarned = true; }

private:
    void PostLoad() override;
    // `PopUpActivating` calls this too, so it must work before the pop-up is visible.
    void HandleInput() override;
    void PopUpActivating() override;
    // Without this, the reward would still be marked as just earned at the next opening.
    void ExitedScreen() override { _hasJustEarned = false; }

    bool _hasJustEarned = false;
};

struct CampaignPopUpScreenLayout : Engine::Layout {
    Engine::Field<Engine::Button> ConfirmationButton{this, "ConfirmationButton"}, CloseButton{this, "CloseButton"};
};

class CampaignPopupView final : public PopUpScreenView {
public:
    CampaignPopupView() : PopUpScreenView(PopUpKey::Lantern_IntroPopup) {}

private:
    void PostLoad() override;
};

struct MatchReconciliationPopUpScreenLayout : Engine::Layout {
    // Both are shown as losses, with a minus sign unless the trophy fee is 0.
    Engine::Field<Engine::Text> TrophyFee{this, "TrophyFee"}, EntryFee{this, "EntryFee"};
    Engine::Field<Engine::Button> ConfirmationButton{this, "ConfirmationButton"};
};

class MatchReconciliationPopupView final : public PopUpScreenView {
public:
    MatchReconciliationPopupView() : PopUpScreenView(PopUpKey::MatchReconciliationPopup) {}

private:
    void PostLoad() override;
    void PopUpActivating() override;
};

}
