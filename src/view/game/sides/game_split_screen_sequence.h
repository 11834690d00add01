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

/// Approximate duration of a ball in seconds, including the pause before the next ball. If the over has less time left, the player's remaining balls
/// aren't bowled.
constexpr float ApproximateRoundLength = 10.2f;

class WendrockPlayerView;

/// Shows the opponent's over in the small part of the split screen: replays the balls and reports their scores. If the replays fall behind, some
/// balls are skipped, and only their scores are reported. A ball is never replayed after its score was reported.
class GameSplitScreenSequence final : public Tech::Service {
public:
    /// Raised with the delivery before its replay. Null: a ball is skipped, and only its score will be reported.
    Event<const Logic::BowlingAction*> SplitScreenRoundBegins;
    Event<> OnSplitScreenPause, OnConnectionProblems, OpponentPacketReceived;
    /// Raised when a replayed ball reaches the bat, if the opponent has tapped. The float is the time of his tap, in seconds after the release.
    Event<const Logic::BowlingAction&, float> OpponentBallHit;
    Event<std::uint32_t, const Logic::RoundScore&> EndOfOpponentRound;

    const Ref<View::Wicket> Wicket;
    // Short names for the parts of `Wicket`.
    const Ref<Logic::CricketGameplayBowler>& OpponentBowler = Wicket->Bowler;
    const Ref<Logic::CricketGameplayBatter>& OpponentBatter = Wicket->Batter;
    const Ref<GameCameraController>& OpponentGameCam = Wicket->GameCam;
    const Ref<BowlerPhysical>& OpponentBowlerPhysical() const { return Wicket->BowlerPhysical; }
    const Ref<BatterPhysical>& OpponentBatterPhysical() const { return Wicket->BatterPhysical; }

    explicit GameSplitScreenSequence(Tech::Scope& scope);

    /// True while a ball is replayed or skipped.
    bool SequenceIsRunning() const { return _showing && !_showing->IsDeleted(); }

    // The local player's view calls the following functions.
    void LoadPhysicals() { Wicket->LoadBalls(false); }
    void SetupGame();
    void Reset();
    void BowlerSelect();
    Tech::Routine PrepareForStartOfOver(std::uint32_t bowlerCardID, std::uint32_t batterCardID);
    /// Called at the start of an over, when the intro has ended.
    void RunRound();
    /// `isActive`: false during the picks, and while the player's own ball is bowled. `playerRound`: number of the player's ball; 0 during the picks.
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
    /// True if the score of the next ball has arrived.
    bool hasScore() const;

    /// Replays or skips the next ball. Does nothing while another ball is shown, or if the next ball must wait.
    void checkQueuedStrikes();
    Tech::Routine replay(Logic::PlayerBallStrike strike);
    Tech::Routine closeUnseen();
    void closeBall();
    void goOnWhenBroken(bool isShort);
    void goOn();
    void endRoutines();
    void resetRound(const Logic::BowlingAction* delivery);
    void dropShownStrikes();
    void catchUp();
    void watch();
    void checkConnection();

    const Ref<Logic::GameScreenModel> _gameScreenModel;
    /// The opponent's balls that wait for their replay, oldest first.
    std::deque<Logic::PlayerBallStrike> _queuedBallStrikes;
    /// Number of the local player's current ball; 0 before the over's first ball.
    std::uint32_t _currentMainPlayerRound = 0;
    Ref<Tech::Coroutine> _showing; // replays or skips a ball
    /// The opponent's scores of this over, including super balls.
    std::vector<Logic::RoundScore> _currentOverScores;
    /// Counters of the over. `_shownBalls`: balls that were replayed or skipped. `_takenStrikes`: balls taken out of `_queuedBallStrikes`.
    /// `_superBalls`: super balls of the over.
    std::size_t _shownBalls = 0, _takenStrikes = 0, _superBalls = 0;
    Ref<Tech::Timer> _delayTimerCheck;
    bool _canStartNextSplitScreen = false, _canShowSplitScreen = false, _playerRoundFinished = false;
};

}
