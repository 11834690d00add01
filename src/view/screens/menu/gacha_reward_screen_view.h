#pragma once
#include "engine/ui/image.h"
#include "engine/ui/motions.h"
#include "engine/ui/scroll_area.h"
#include "generated/assets/asset_keys.h"
#include "logic/gacha/reveal_order.h"
#include "logic/screens/presenters/front_end_presenters.h"
#include "view/screens/screen_view.h"
#include "view/ui/campaign_mark.h"
#include "view/ui/gacha_animation_view.h"
#include "view/ui/on_screen_tips_popup_screen_view.h"

namespace View {

class GachaRewardCardView;
class GachaRewardItemView;

struct GachaRewardLayout : Engine::Layout {
    template <class T> using Part = Engine::Field<T>;

    Part<Engine::Button> NextButton{this, "NextButton"}, Anywhere{this, "Anywhere"};
    Part<Engine::Text> NextText{this, "NextText"};
    /// The number of rewards that are still in the bag.
    Part<Engine::SceneObject> CounterParent{this, "CounterParent"};
    Part<Engine::Text> CounterText{this, "CounterText"};
    /// Shown if saving the rewards takes longer than 1 s.
    Part<Engine::SceneObject> ConnectivityObject{this, "ConnectivityObject"};
    Part<Engine::SkeletalGraphic> AnimationGraphic{this, "AnimationGraphic"};
    /// Keeps closed bags in the middle of the screen. When they open, they move aside to make room for the rewards.
    Part<Engine::Waits> Bags{this, "Bags"};
    /// The bags behind the first one: an event can give up to five bags at once.
    Part<std::vector<Engine::SkeletalGraphic>> BackgroundKitBags{this, "BackgroundKitBags", Engine::Optional};
    Part<CampaignMarkLayout> CampaignObjects{this, "CampaignObjects", Engine::Optional};
    /// Has the colour of the current reward.
    Part<Engine::Image> Glow{this, "Glow"};
    Part<Engine::SceneObject> Reward{this, "Reward"};
    Part<Engine::ScrollArea> RewardItemScrollRect{this, "RewardItemScrollRect"};
    Part<Engine::Text> DivisionBonusText{this, "DivisionBonusText"};
    Part<std::vector<OnScreenTipsPopupLayout>> onScreenTipsLayouts{this, "onScreenTipsLayouts", Engine::Optional};
};

/// Opens kit bags and shows their contents one by one. The player already owns the contents. He can't open the bags before they are saved.
class GachaRewardScreenView final : public SectionScreenView<Logic::FrontEndSection, Logic::GachaRewardsScreenModel>,
                                    public Logic::IGachaRewardScreenView {
public:
    GachaRewardScreenView(Logic::FrontEndSection& section, Logic::FrontEndScreenType screenType);

    int NumberOfRewards() const override { return static_cast<int>(_rewards.size()); }
    void FirstTap() override;
    void NextCard(int index) override;
    void ResetAnimation() override;

private:
    Tech::AssetKey TemplateKey() const override;
    void CreatePhysicals() override;
    void PostLoad() override;
    void EnteredScreen() override;
    void ExitedScreen() override;
    void HandleInput() override;

    void showBags();
    void showItems();
    void showLeft(std::size_t left);
    void onNextCard();
    bool isSafe() const;
    void showNextButton(bool isShown);
    void showAfter(float seconds, int index);
    void light(int index);
    void show(int index);

    const Logic::FrontEndScreenType _screenType;
    std::vector<GachaAnimationView> _bags; // in reverse order of `GachaOpenings`
    std::vector<Logic::Reveal> _rewards;
    Ref<GachaRewardItemView> _masterItem;
    std::vector<Ref<GachaRewardItemView>> _items;
    Ref<GachaRewardCardView> _card;
    Tech::Link<Tech::Transient> _save;
    Tech::Link<Tech::Timer> _patience, _reveal;
    std::optional<int> _held; // index of a reward that will appear after a delay, or immediately at the next tap
    Ref<void> _backKey;
};
}
