#pragma once
#include "logic/game/ball/bowling_action.h"
#include "logic/networking/match_packets.h"
#include "view/game/ball/wicket.h"
#include <deque>

namespace Logic {
class ClientGameRunner;
struct GameScreenModel;
}

namespace View {

/// A ball's seconds, with the pause after it. With less left of the over's clock none is begun.
constexpr float ApproximateRoundLength = 10.2f;

class WendrockPlayerView;

/// Shows the opponent's over in the small picture: each ball as it was struck there, closed with the score that came. When it falls behind
/// it closes balls without showing them; no ball is shown after its result.
class GameSplitScreenSequence final : public Tech::Service {
public:
    /// None when the ball is closed without being shown.
    Event<const Logic::BowlingAction*> SplitScreenRoundBegins;
    Event<> OnSplitScreenPause, OnConnectionProblems, OpponentPacketReceived;
    /// With the moment of the strike, in seconds since the ball left the hand.
    Event<const Logic::BowlingAction&, float> OpponentBallHit;
    Event<std::uint32_t, const Logic::RoundScore&> EndOfOpponentRound;

    const Ref<View::Wicket> Wicket;
    // What stands there, by its own name.
    const Ref<Logic::CricketGameplayBowler>& OpponentBowler = Wicket->Bowler;
    const Ref<Logic::CricketGameplayBatter>& OpponentBatter = Wicket->Batter;
    const Ref<GameCameraController>& OpponentGameCam = Wicket->GameCam;
    const Ref<BowlerPhysical>& OpponentBowlerPhysical() const { return Wicket->BowlerPhysical; }
    const Ref<BatterPhysical>& OpponentBatterPhysical() const { return Wicket->BatterPhysical; }

    explicit GameSplitScreenSequence(Tech::Scope& scope);

    bool SequenceIsRunning() const { return _sequenceIsRunning; }

    // Called by the local player's view, in the order of a match.
    void LoadPhysicals() { Wicket->LoadBalls(false); }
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
    void Start() override;
    Logic::ClientGameRunner& runner() const;
    WendrockPlayerView& opponent() const;
    bool allBallsAreShown() const;
    std::uint32_t nextBall() const;
    bool isOverDone() const;
    bool isBusy() const;

    /// Shows the next ball, closes it without showing it, or waits.
    void checkQueuedStrikes();
    Tech::Routine replay(Logic::PlayerBallStrike strike);
    Tech::Routine closeUnseen();
    /// The ball's score, and what comes after it.
    void closeBall();
    void goOnWhenBroken(const Ref<Tech::Coroutine>& routine);
    void goOn();
    void endRoutines();
    void resetRound(const Logic::BowlingAction* delivery);
    void catchUp();
    void watch();
    void checkConnection();

    const Ref<Logic::GameScreenModel> _gameScreenModel;
    /// Oldest first.
    std::deque<Logic::PlayerBallStrike> _queuedBallStrikes;
    /// The local player's ball.
    std::uint32_t _currentMainPlayerRound = 1;
    Ref<Tech::Coroutine> _replay, _shortForm;
    /// Of the over, super balls included, as they came.
    std::vector<Logic::RoundScore> _currentOverScores;
    /// How many balls of the over the player has been shown, and how many strikes were taken out of the queue for them.
    std::size_t _shownBalls = 0, _takenStrikes = 0, _superBalls = 0;
    Ref<Tech::Timer> _delayTimerCheck;
    bool _canStartNextSplitScreen = false, _canShowSplitScreen = false, _showConnectionProblemsEffect = false, _playerRoundFinished = false;
    bool _sequenceIsRunning = false;
};

}
