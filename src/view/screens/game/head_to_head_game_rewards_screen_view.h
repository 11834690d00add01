#pragma once
#include "logic/game/game_model.h"
#include "logic/screens/game/games_rewards_screen_presenter.h"
#include "view/screens/game/rewards_screen_player_view.h"
#include "view/screens/screen_view.h"

namespace View {

/// The rewards of both players after a match. The back key closes an open pop-up; otherwise, it does the same as the continue button.
class HeadToHeadGameRewardsScreenView final : public SectionScreenView<Logic::GameSection, Logic::GameScreenModel>,
                                              public Logic::IGameRewardsScreenView {
public:
    explicit HeadToHeadGameRewardsScreenView(Logic::GameSection& section) : SectionScreenView(section, "HeadToHeadGameRewardsScreenView") {}

    void SetActive(bool active) override;

    void SetupPlayerUI(const Logic::PlayerData& player, const Logic::PlayerData& opponent, int startingTrophies) override;
    void SetupPlayerResultUI(bool playerWin, int playerTrophiesChange, int opponentTrophiesChange) override;
    void SetupRewardsScreenUI(std::uint32_t stadiumID, int potSize) override;
    void DoEndOfGameAnimation(float duration) override;
    void SetGachaSkin(const Logic::Box& box, bool wasWin) override;

private:
    Tech::AssetKey TemplateKey() const override;
    void Start() override;
    void PostLoad() override;
    void Update() override;
    const Logic::GameModel& match() const;
    void leave();
    void openMatchSummary();
    void showCampaign() const;
    void showOvers() const;

    Engine::Handle<RewardsScreenLayout> _layout;
    Ref<RewardsScreenPlayerView> _player, _opponent;
    /// Reserves the phone's back key for this screen. Null if the screen is hidden, or if the player has already pressed continue.
    Ref<void> _backKey;
    bool _hasShownRewards = false;
};

namespace GameRewardScreenViewFactory {
/// Creates the screen for the kind of match in `LobbyScreenModel`.
Ref<Logic::IGameRewardsScreenView> Create(Logic::GameSection& section);
}

}
