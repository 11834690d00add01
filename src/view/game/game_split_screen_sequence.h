#pragma once
#include "logic/networking/match_packets.h"
#include "view/core/wendrock_scope.h"

namespace Logic {
class CricketGameplayBatter;
class CricketGameplayBowler;
}

namespace View {

class GameCameraController;

/// Shows the opponent's over in the small picture: each ball as it was struck there, closed with the score that came. When it falls behind
/// it closes balls without showing them; no ball is shown after its result.
class GameSplitScreenSequence final : public Tech::Service {
public:
    /// None when the ball is closed without being shown.
    Engine::Event<const Logic::BowlingAction*> SplitScreenRoundBegins;
    Engine::Event<> OnSplitScreenPause, OnConnectionProblems, OpponentPacketReceived;
    /// With the moment of the strike, in seconds since the ball left the hand.
    Engine::Event<const Logic::BowlingAction&, float> OpponentBallHit;
    Engine::Event<std::uint32_t, const Logic::RoundScore&> EndOfOpponentRound;

    Engine::Ref<Logic::CricketGameplayBowler> OpponentBowler;
    Engine::Ref<Logic::CricketGameplayBatter> OpponentBatter;
    Engine::Ref<GameCameraController> OpponentGameCam;

    explicit GameSplitScreenSequence(Tech::Scope& scope);

    bool SequenceIsRunning() const { return _sequenceIsRunning; }

    // Called by the local player's view, in the order of a match.
    void LoadPhysicals();
    void SetupGame();
    void Reset();
    void BowlerSelect();
    Tech::Routine PrepareForStartOfOver(std::uint32_t bowlerCardID, std::uint32_t batterCardID);
    void RunRound();
    /// False while the player's own ball is under way.
    void SetSplitScreenActive(bool isActive, std::uint32_t playerRound);
    void SetSplitScreenContinue(bool canContinue);
    void RunSplitScreen(const Logic::PlayerBallStrike& strike);
    void OpponentScoreReceived(const Logic::RoundScore& score);
    void PlayerRoundEnded(std::uint32_t playerRound);
    void PlayerOverEnded();
    void PrepareForSuperBall();
    void DoGameEndSequence();

private:
    bool _sequenceIsRunning = false;
};

}
