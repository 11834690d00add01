#pragma once
#include "logic/game/sides/player_data.h"
#include "logic/screens/models/game_screen_model.h"
#include "tech/flow/flow.h"
#include "tech/scene/scope.h"
#include "view/screens/game/rewards_screen_layouts.h"
#include "view/ui/gacha_animation_view.h"

namespace View {

/// One of the two players on the rewards screen. The numbers are animated only once, even if the screen is shown again.
class RewardsScreenPlayerView final : public Tech::Transient {
public:
    /// `scope`: owns the sounds that this view plays.
    RewardsScreenPlayerView(Tech::Scope& scope, bool isPlayer);

    /// Must be called first.
    void PostLoad(RewardsScreenPlayerLayout& layout);
    void SetupPlayerUI(const Logic::PlayerData& data, int startingTrophies);
    /// `trophyChange`: number of trophies won; negative if the opponent has lost trophies. After a defeat of the local player, it is the number of
    /// lost trophies, as a positive number.
    void SetupResultUI(bool wasWin, int trophyChange);
    void SetGachaSkin(const Logic::Box& box);
    void DoEndOfGameAnimation(float duration);

private:
    void showOversWon(const Logic::PlayerData& data) const;
    /// Shows the bag's name, the reason why there is no bag, or when to tap. Also shows a newly unlocked stadium.
    void showOtherWinnings() const;
    bool hasMetNoBall() const;

    const Tech::Link<Tech::Scope> _scope;
    const bool _isPlayer;
    const Engine::Ref<Logic::GameScreenModel> _model;
    Engine::Handle<RewardsScreenPlayerLayout> _layout;
    std::unique_ptr<GachaAnimationView> _bag;
    int _startingTrophies = 0, _trophyChange = 0;
    bool _wasWin = false, _showBox = false, _hasShownRewards = false;
};

}
