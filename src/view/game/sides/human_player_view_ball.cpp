// One ball of the local player: run-up, flight, tap, hit and score.
#include "engine/core/clock.h"
#include "logic/core/globals.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/data/remote/remote_save_player_data.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/ball/batting_dev_tools.h"
#include "logic/game/ball/cricket_gameplay_ball_mover.h"
#include "logic/game/ball/cricket_gameplay_batter.h"
#include "logic/game/ball/tap_clock.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/popups/pop_ups.h"
#include "tech/general/random.h"
#include "tech/general/tell.h"
#include "view/game/cameras/game_camera_controller.h"
#include "view/game/sides/human_player_view.h"
#include "view/game/stadium/stadium_references.h"

namespace View {

using Logic::BattingShotResult;
using Logic::BowlingAction;
using Logic::Globals;
using Logic::RoundScore;
using Logic::ScoreType;
using Tech::NextFrame;
using Tech::Routine;
namespace Log = Tech::Log;

namespace {

bool isLastBall(const Logic::GameModel& game, std::uint32_t round) { return game.InSuperBall || round == game.Mode().NumberOfRounds; }

/// Adds a ball to the statistics of the match.
void countBall(Logic::StatsTrackingData& stats, ScoreType type, int runs) {
    stats.HighestMatchScore += runs; // the sum of all balls: a wicket subtracts 2 runs
    switch (type) {
    case ScoreType::Wicket:
        stats.WasWicket = true;
        ++stats.TotalDismissals;
        break;
    case ScoreType::One: ++stats.TotalOnes; break;
    case ScoreType::Two: ++stats.TotalTwos; break;
    case ScoreType::Three: ++stats.TotalThrees; break;
    case ScoreType::Four: ++stats.TotalFours; break;
    case ScoreType::Six: ++stats.TotalSixes; break;
    default: break;
    }
}
}

Ref<Tech::Transient> HumanPlayerView::StartRound(std::uint32_t) {
    _currentRoundScore = nullptr;
    return DeletedTransient();
}

Logic::BallFuture HumanPlayerView::runRound(const Logic::CardCharacter*, const BowlingAction* delivery, std::uint32_t round) {
    Clocks->EndChecks();
    if (_ball) _ball->Delete();
    if (!runner().GameModel.InSuperBall || !SplitScreenSequence->SequenceIsRunning()) return beginRound(delivery, round);

    // The opponent's over is still being shown.
    DoingEarlyRoundEnds = false;
    Clocks->StartSuperBall(true);
    SplitScreenSequence->SetSplitScreenContinue(false);
    const auto score = awaitedScore();
    _ball = NewCoroutine(waitForReplay(delivery, round));
    endRoundIfBrokenOff(*_ball, round);
    return score;
}

Logic::BallFuture HumanPlayerView::beginRound(const BowlingAction* delivery, std::uint32_t round) {
    Log::Warning("Run Round from load - " + Engine::ToText(Engine::Clock::Uptime() - OverSince.value_or(0), 3)); // events don't set `OverSince`
    runner().OverIsCompleted = false;
    if (runner().GameModel.InSuperBall) {
        DoingEarlyRoundEnds = false;
        Clocks->StartSuperBall(false);
    }
    GameIsReadyToContinue = false;
    if (TotalOverTimer && !TotalOverTimer->IsDeleted() && TotalOverTimer->RemainingTimeInSeconds() < ApproximateRoundLength)
        DoingEarlyRoundEnds = true;
    if (DoingEarlyRoundEnds) {
        const auto score = awaitedScore();
        EndRoundEarly(round);
        return score;
    }
    Log::Info("Run round!!!!");
    ++GameModel->StatsTrackingData.BallsFaced;
    return startBall(delivery, round);
}

/// Returns the future for which the match's runner waits. For a super ball that had to wait, the future already exists.
const Logic::BallFuture& HumanPlayerView::awaitedScore() {
    if (!_currentRoundScore) _currentRoundScore = NewFuture<RoundScore>("Future: RunRound");
    return _currentRoundScore;
}

Logic::BallFuture HumanPlayerView::startBall(const BowlingAction* delivery, std::uint32_t round) {
    if (_ball) _ball->Delete(); // the practice lesson calls this function without `HumanPlayerView::runRound`
    const auto score = awaitedScore();
    const auto ball = _ball = NewCoroutine(playBall(delivery, round), true, "HumanPlayerView.RunRound");
    On(ball->Deleted, [this] {
        Wicket->End();
        GameAudio->EndDelivery();
    });
    endRoundIfBrokenOff(*ball, round);
    return score;
}

/// If the coroutine fails, ends the ball early. Otherwise, the match would wait forever for its score.
void HumanPlayerView::endRoundIfBrokenOff(Tech::Coroutine& ball, std::uint32_t round) {
    On(ball.BrokenOff, [this, round, score = _currentRoundScore] {
        if (!score->IsDeleted()) EndRoundEarly(round);
    });
}

Routine HumanPlayerView::waitForReplay(const BowlingAction* delivery, std::uint32_t round) {
    while (SplitScreenSequence->SequenceIsRunning()) co_await NextFrame();
    Log::Info("HumanPlayerView.waitForSplitScreen => Split screen sequence False");
    Clocks->EndChecks();
    _ball = nullptr; // `_ball` is this coroutine, and `beginRound` would delete it
    beginRound(delivery, round);
}

/// Hides the previous ball and shows the batters.
void HumanPlayerView::prepareSuperBall() {
    Tech::Tell(StartOfSuperBallRound);
    SplitScreenSequence->PrepareForSuperBall();
    for (const auto& wicket : {Wicket, SplitScreenSequence->Wicket}) {
        wicket->ClearBalls();
        wicket->GameCam->SwapToCameraBehaviour(StadiumEnvironmentReferences::Instance->restCamera, SuperBallWaitSeconds);
    }
}

Routine HumanPlayerView::playBall(const BowlingAction* delivery, std::uint32_t round) {
    Log::Info("HumanPlayerView.runRound");
    const auto& game = runner().GameModel;
    SetCurrentBallState(round, GameplayBallState::CurrentBall, false);
    if (game.InSuperBall) {
        prepareSuperBall();
        const auto suspense = NewTimerInSeconds(SuperBallWaitSeconds);
        co_await suspense;
        SplitScreenSequence->SetSplitScreenActive(false, round);
    }
    resetBall(delivery);
    co_await NextFrame();
    co_await NextFrame(); // `Wicket` needs only one frame, but this is the agreed pause

    // The opponent's ball is still shown during the first half of the run-up.
    if (hasOpponent()) On(NewTimerInSeconds(1.5f)->Elapsed, [this, round] { SplitScreenSequence->SetSplitScreenActive(false, round); });
    GameAudio->BeginDelivery(*delivery);
    const auto ball = Wicket->Play(*delivery, [this, delivery, round] { tellStrike(*delivery, round); });
    co_await ball;
    sendScore(round, takeScore());

    // Waits after a fast ball, so that all balls take as long as a slow ball.
    const float rest = Logic::TimingOf(Logic::BowlerSpeed::Slow).BallBatTime - Logic::TimingOf(delivery->DeliverySpeed).BallBatTime;
    const auto pace = NewTimerInSeconds(rest);
    co_await EndOf(pace);
    Log::Info("Wait for score...");
    co_await Tech::Milliseconds(500);
    if (isLastBall(game, round)) {
        runner().OverIsCompleted = true;
        GameCam->TurnToBatter(); // there is no next ball that would move the camera back, and the opponent may still bat
        StadiumSceneReferences::Instance->CelebrateBefore(GameCam->CameraPhysical->SceneObject);
    }
    if (hasOpponent()) {
        On(NewTimerInSeconds(0.1f)->Elapsed, [this, round] { // shows if the score hasn't been confirmed yet
            if (CurrentOverBallStates[round] == GameplayBallState::CurrentBall) SetCurrentBallState(round, GameplayBallState::NotSent, false);
        });
        SplitScreenSequence->PlayerRoundEnded(round);
    }
    co_await waitForRoundScore(round, _currentRoundScore);
    StadiumSceneReferences::Instance->BallIsCounted();
    Log::Info("Got Score!");
}

void HumanPlayerView::sendScore(std::uint32_t round, const RoundScore& score) {
    SetRoundsToScores(round, score);
    const auto packet = Logic::ToPacket(Logic::PlayerRoundScore{PlayerData->PlayerSessionID, round, score});
    Log::Info("Send Player Round Score: " + packet->ToString());
    const auto sent = AddDependant(Server->SendPacketAndWaitForResponse(packet, Logic::PacketType::PlayerRoundScore, ConfirmationSeconds));
    On(sent->Arrived, [this, round] { SetCurrentBallState(round, GameplayBallState::Played, false); });
}

void HumanPlayerView::resetBall(const BowlingAction* delivery) {
    Globals::PopUps->Dismiss(Logic::PopUpScreenType::NetworkConnection);
    _hasHitBallLeft = _hasHitBallRight = false;
    Wicket->Reset(delivery);
    DidDoBackgroundDisconnect = false;
    Tech::Tell(StartOfRound, delivery);
}

// ---- the tap

/// Only the first tap of a ball counts, even if this tap misses the ball.
void HumanPlayerView::checkTap(float ballTime) {
    if (!PlayerInput->IsEnabled()) return;
    if (HasHitBall()) {
        PlayerInput->SetEnabled(false);
        Tech::Tell(BatterSwing, _hasHitBallLeft);
        GameAudio->SwooshSound();
        return passHitInput(Logic::TapClock::TouchedAt(ballTime, DeltaTimeInSeconds, CurrentOpponentDelivery->DeliverySpeed));
    }
    using namespace Logic::BattingDevTools;
    if (IsForcedScoreEnabled && ForcedDevScore >= 1 && ballTime > Logic::TimingOf(CurrentOpponentDelivery->DeliverySpeed).BallPerfectTime)
        ForceDevScore(ForcedDevScore);
}

/// Adds an entry unless the ball already has one, because `tellStrike` adds default values for a ball without a tap.
template <class T> void HumanPlayerView::noteForBall(std::vector<T>& list, T value) {
    const std::uint32_t ball = runner().GameModel.CurrentTurn;
    if (list.size() >= ball) return;
    list.resize(ball - 1); // an earlier ball has no entry if it failed before it reached the bat
    list.push_back(std::move(value));
}

void HumanPlayerView::passHitInput(float ballTime) {
    const auto& delivery = *CurrentOpponentDelivery;
    const bool isLeft = _hasHitBallLeft;
    const int frames = Wicket->Tap(delivery, isLeft, ballTime);
    Log::Info("HumanPlayerView.passHitInput => " + std::to_string(frames) + " frames off; hit timing " + Engine::ToText(Batter->BallStrikeTime) +
              " with hit direction " + (isLeft ? "L" : "R"));
    if (hasOpponent()) Logic::Saved<Logic::StatsDataModel>()->AddBallHitTiming(frames);
    noteTap(frames, isLeft ? "l" : "r");
    Tech::Tell(BallHitDelegate, delivery, Batter->BallStrikeTime);
}

void HumanPlayerView::noteTap(int frames, std::string side) {
    noteForBall(PlayerHitTimings, frames);
    noteForBall(PlayerOverHitTimings, TotalOverTimer ? static_cast<int>(TotalOverTimer->ElapsedTimeInSeconds()) : 0);
    noteForBall(PlayerHitDirections, std::move(side));
}

void HumanPlayerView::ForceDevScore(int score) {
    const auto& delivery = *CurrentOpponentDelivery;
    if (score == 99) score = Tech::Random::NextInt(1, 6); // see `ForcedDevScore`; 5 gives a perfect tap, like 6
    static const std::map<int, float> late{{1, 0.095f}, {2, 0.075f}, {3, 0.06f}, {4, 0.035f}}; // seconds by which the tap is late, for each score
    const float delay = late.contains(score) ? late.at(score) : 0;
    _hasHitBallLeft = delivery.CanHitLeft;
    _hasHitBallRight = delivery.CanHitRight;
    PlayerInput->SetEnabled(false);
    passHitInput(Logic::TimingOf(delivery.DeliverySpeed).BallPerfectTime + delay);
}

// ---- the hit and its score

void HumanPlayerView::tellStrike(const BowlingAction& delivery, std::uint32_t round) {
    PlayerInput->SetEnabled(false);
    noteTap(0, ""); // adds an entry for a ball without a tap; a tap has already added its own entry
    const auto& launch = Batter->HitBallLaunchData;
    noteForBall(BatActionArray, launch.battingAction ? launch.battingAction->BatActionID : 0);
    if (launch.battingShotResult == BattingShotResult::BallHit) {
        Tech::Tell(BallHit);
        GameAudio->BallHit(launch.battingAction->HitForce, launch.hitForce);
    } else if (Batter->BatterOut) {
        Tech::Tell(PlayerDismissal);
        GameAudio->HandlePlayerOut();
    } else {
        Tech::Tell(BallMissed);
        GameAudio->BallMissed();
    }
    Tech::Tell(EndOfBallDelivery, delivery);
    if (!hasOpponent()) return;
    SplitScreenSequence->SetSplitScreenActive(true, round);
    if (isLastBall(runner().GameModel, round)) return;
    // A replay that begins later would be interrupted by the player's next ball.
    On(NewTimerInSeconds(2)->Elapsed, [this] { SplitScreenSequence->SetSplitScreenContinue(false); });
}

void HumanPlayerView::sendStrike(const Logic::HitBallLaunchData& strike) {
    noteForBall(PlayerHitAngles, strike.TopDownHitAngle);
    Log::Info("Send Player Ball Strike");
    Server->Send(Logic::PlayerBallStrike{PlayerData->PlayerSessionID, strike.strikeTimeOffset, strike.TopDownHitAngle,
                                         static_cast<std::uint32_t>(strike.battingAction ? strike.battingAction->BatActionID : 0),
                                         strike.bowlingAction->ID, Batter->SkillDifference(), Batter->ForceSkillDifference(),
                                         strike.playerInputDirection});
    if (strike.battingAction) StadiumSceneReferences::Instance->BallHit(strike.battingAction, strike.hitForce, true);
}

RoundScore HumanPlayerView::takeScore() {
    const ScoreType type = Wicket->Score();
    const int runs = _scoreGenerator->GenerateScore(type);
    countBall(GameModel->StatsTrackingData, type, runs);
    if (runs <= 3) HitBall->ignoreTriggersAfterRoundEnd(); // fours and sixes roll on
    StadiumSceneReferences::Instance->BallResult(runs);
    return {runs, type == ScoreType::Wicket};
}

void HumanPlayerView::EndRoundEarly(std::uint32_t round) {
    if (_ball) _ball->Delete();
    PlayerInput->SetEnabled(false);
    Log::Error("HumanPlayerView.EndRoundEarly => Early end score for round " + std::to_string(round));
    const bool isTold = HasScore(round); // true if the ball failed after its score was sent: the opponent already uses this score
    const auto score = isTold ? RoundsToScores.at(round) : RoundScore();
    if (!isTold) {
        Server->Send(Logic::PlayerRoundScore{PlayerData->PlayerSessionID, round, score});
        SetForfeitRoundToScore(round);
    }
    if (isLastBall(runner().GameModel, round)) {
        runner().OverIsCompleted = true;
        GameCam->TurnToBatter(); // the camera may still follow a ball
    }
    StadiumSceneReferences::Instance->BallIsCounted();
    // Must be done last, because this call ends the ball in the match's runner. Between two balls, the runner already has the score.
    if (_currentRoundScore && !_currentRoundScore->IsDeleted()) _currentRoundScore->SetValue(score);
}

}
