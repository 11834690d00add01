#pragma once
#include "logic/game/ball/bowling_action.h"
#include "logic/networking/match_packets.h"
#include "view/core/wendrock_scope.h"
#include <deque>

namespace Logic {
class ClientGameRunner;
class CricketGameplayBallMover;
class CricketGameplayBatter;
class CricketGameplayBowler;
class CricketGameplayHitBall;
struct GameScreenModel;
}

namespace View {

class BatterPhysical;
class BowlerPhysical;
class GameCameraController;
class WendrockPlayerView;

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
    // Of the current over.
    const Engine::Ref<BowlerPhysical>& OpponentBowlerPhysical() const { return _opponentBowlerPhysical; }
    const Engine::Ref<BatterPhysical>& OpponentBatterPhysical() const { return _opponentBatterPhysical; }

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
    Logic::ClientGameRunner& runner() const;
    WendrockPlayerView& opponent() const;
    bool allBallsAreShown() const;
    std::uint32_t nextBall() const;
    bool isOverDone() const;
    bool isBusy() const;
    Tech::Routine createOpponentBowler(std::uint32_t id);
    Tech::Routine createOpponentBatter(std::uint32_t id);

    /// Shows the next ball, closes it without showing it, or waits.
    void checkQueuedStrikes();
    Tech::Routine replay(Logic::PlayerBallStrike strike);
    Tech::Routine closeUnseen();
    /// The ball's score, and what comes after it.
    void closeBall();
    void goOnWhenBroken(const Engine::Ref<Tech::Coroutine>& routine);
    void goOn();
    void endRoutines();
    void resetRound(bool doCatchUp);
    void catchUp();
    void watch();
    void checkConnection();

    const Tech::Link<Tech::Scope> _scope;
    const Engine::Ref<Logic::GameScreenModel> _gameScreenModel;
    Engine::Ref<BowlerPhysical> _opponentBowlerPhysical;
    Engine::Ref<BatterPhysical> _opponentBatterPhysical;
    Engine::Ref<Logic::CricketGameplayBallMover> _opponentBallMover;
    Engine::Ref<Logic::CricketGameplayHitBall> _opponentHitBall;
    /// Oldest first.
    std::deque<Logic::PlayerBallStrike> _queuedBallStrikes;
    /// The local player's ball.
    std::uint32_t _currentMainPlayerRound = 1;
    Engine::Ref<Tech::Coroutine> _replay, _shortForm;
    /// Of the over, super balls included, as they came.
    std::vector<Logic::RoundScore> _currentOverScores;
    /// How many balls of the over the player has been shown, and how many strikes were taken out of the queue for them.
    std::size_t _shownBalls = 0, _takenStrikes = 0, _superBalls = 0;
    Engine::Ref<Tech::Timer> _delayTimerCheck;
    bool _canStartNextSplitScreen = false, _canShowSplitScreen = false, _showConnectionProblemsEffect = false, _playerRoundFinished = false;
    bool _sequenceIsRunning = false;
};

}
