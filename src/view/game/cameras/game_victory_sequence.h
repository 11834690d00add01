#pragma once
#include "logic/game/ball/match_physicals.h"
#include "tech/flow/flow.h"

namespace View {

class HumanPlayerView;

/// Ends a match: clears the field, shows the reactions of the batters, and raises `PlayerVictoryComplete` after 3.5 s.
class GameVictorySequence final : public Tech::Service {
public:
    Engine::Event<> PlayerVictoryComplete;

    /// `opponentBatter`: null if the player bats alone.
    GameVictorySequence(HumanPlayerView& humanPlayerView, Engine::Ref<Logic::IBatterPhysical> opponentBatter);
    void DoGameVictory(bool playerWon, bool isLeftHander);

private:
    Tech::Link<HumanPlayerView> _humanPlayerView;
    const Engine::Ref<Logic::IBatterPhysical> _opponentBatter;
};

}
