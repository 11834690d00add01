#pragma once
#include "logic/game/ball/match_physicals.h"
#include "tech/flow/flow.h"

namespace View {

class HumanPlayerView;

/// Clears the field, lets the batters celebrate or mourn, and tells when the player has seen it.
class GameVictorySequence final : public Tech::Service {
public:
    Engine::Event<> PlayerVictoryComplete;

    /// Without an opponent's batter: a match for one.
    GameVictorySequence(HumanPlayerView& humanPlayerView, Engine::Ref<Logic::IBatterPhysical> opponentBatter);
    void DoGameVictory(bool playerWon, bool isLeftHander);

private:
    Tech::Link<HumanPlayerView> _humanPlayerView;
    const Engine::Ref<Logic::IBatterPhysical> _opponentBatter;
};

}
