#pragma once
#include "logic/game/sides/player_data.h"
#include "logic/screens/models/game_screen_model.h"
#include "tech/flow/flow.h"
#include "tech/scene/scope.h"
#include "view/screens/game/rewards_screen_layouts.h"
#include "view/ui/gacha_animation_view.h"

namespace View {

/// One of the two players on the screen after a match. His numbers run to their new values once; whoever comes back finds them there.
class RewardsScreenPlayerView final : public Tech::Transient {
public:
    /// `scope`: where its sounds play.
    RewardsScreenPlayerView(Tech::Scope& scope, bool isPlayer);

    /// Before everything else.
    void PostLoad(RewardsScreenPlayerLayout& layout);
    void SetupPlayerUI(const Logic::PlayerData& data, int startingTrophies);
    /// The device's own player is told his loss as a positive number.
    void SetupResultUI(bool wasWin, int trophyChange);
    void SetGachaSkin(const Logic::Box& box);
    void DoEndOfGameAnimation(float duration);
    /// The next match's bag is another one.
    void Reset() { _model->IsBoxAdded = false; }

private:
    void showOversWon(const Logic::PlayerData& data) const;
    /// A bag's name, or why there is none; a stadium that is open now.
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
