// One ball of the local player: run-up, flight, tap, strike, score.
#include "engine/core/clock.h"
#include "logic/core/globals.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/data/remote/remote_save_player_data.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/ball/ball_flight.h"
#include "logic/game/ball/batting_dev_tools.h"
#include "logic/game/ball/cricket_gameplay_ball_mover.h"
#include "logic/game/ball/cricket_gameplay_batter.h"
#include "logic/game/ball/cricket_gameplay_bowler.h"
#include "logic/game/ball/pitch.h"
#include "logic/game/ball/tap_clock.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/popups/pop_ups.h"
#include "tech/general/random.h"
#include "view/game/cameras/game_camera_controller.h"
#include "view/game/cricketers/batter_physical.h"
#include "view/game/cricketers/bowler_physical.h"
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

constexpr float SuperBallWaitSeconds = 7, SuperBallSeconds = 23.2f, HeldSuperBallSeconds = 10;
/// With less left of the over's clock no ball is begun.
constexpr float ApproximateRoundLength = 10.2f;

const Logic::BowlingTimingData& timingOf(const BowlingAction& delivery) { return Logic::AllBowlingTimingData::BowlingTimings().At(delivery.DeliverySpeed); }

}

Ref<Tech::Transient> HumanPlayerView::StartRound(std::uint32_t) {
    if (_currentRoundScore) _currentRoundScore->Delete();
    _currentRoundScore = nullptr;
    return DeletedTransient();
}

Logic::BallFuture HumanPlayerView::runRound(const Logic::CardCharacter* bowler, const BowlingAction* delivery, std::uint32_t round) {
    const bool isSuperBall = runner().GameModel.InSuperBall;
    const auto checkOverClock = [this](Tech::Timer& clock) {
        if (hasTimeLimits()) checkOver(clock, runner().GameModel.CurrentOver);
    };
    stop(_extraCheck);
    if (_pendingConnectionTest) _pendingConnectionTest->Delete();
    if (_ball) _ball->Delete();

    if (isSuperBall && SplitScreenSequence->SequenceIsRunning()) { // the opponent's over is still being shown
        DoingEarlyRoundEnds = false;
        stop(TotalOverTimer);
        TotalOverTimer = start(HeldSuperBallSeconds, "Total Over Timer", checkOverClock);
        SplitScreenSequence->SetSplitScreenContinue(false);
        _currentRoundScore = NewFuture<RoundScore>("Future: RunRound");
        _ball = NewCoroutine(waitForReplay(bowler, delivery, round));
        return _currentRoundScore;
    }

    Log::Warning("Run Round from load - " + Engine::ToText(Engine::Clock::Uptime() - _overLoadingSince, 3));
    runner().OverIsCompleted = false;
    if (_intro && !_intro->IsDeleted()) {
        _intro->Delete();
        endIntro();
        GameCam->ResetCamera(false);
    }
    if (isSuperBall) {
        DoingEarlyRoundEnds = false;
        stop(TotalOverTimer);
        TotalOverTimer = start(SuperBallSeconds, "Total Over Timer", checkOverClock);
    }
    std::erase(OversCompleted, runner().GameModel.CurrentOver);
    GameIsReadyToContinue = false;
    // A super ball that was held back keeps the future that the runner waits for.
    if (!_currentRoundScore) _currentRoundScore = NewFuture<RoundScore>("Future: RunRound");
    const auto score = _currentRoundScore;
    if (TotalOverTimer && !TotalOverTimer->IsDeleted() && TotalOverTimer->RemainingTimeInSeconds() < ApproximateRoundLength) DoingEarlyRoundEnds = true;
    if (DoingEarlyRoundEnds) {
        EndRoundEarly(round);
        return score;
    }
    Log::Info("Run round!!!!");
    ++GameModel->StatsTrackingData.BallsFaced;
    const auto ball = _ball = NewCoroutine(playBall(delivery, round), true, "HumanPlayerView.RunRound");
    const auto end = [this, round, score, played = std::weak_ptr(ball)] {
        if (played.lock()->HasBrokenOff() && !score->IsDeleted()) EndRoundEarly(round); // or the match would wait for it
    };
    if (ball->IsDeleted()) end();
    else On(ball->Deleted, end);
    return score;
}

Routine HumanPlayerView::waitForReplay(const Logic::CardCharacter* bowler, const BowlingAction* delivery, std::uint32_t round) {
    while (SplitScreenSequence->SequenceIsRunning()) co_yield NextFrame();
    Log::Info("HumanPlayerView.waitForSplitScreen => Split screen sequence False");
    _ball = nullptr; // this one: it must not be ended by what it begins
    runRound(bowler, delivery, round);
}

Routine HumanPlayerView::playBall(const BowlingAction* delivery, std::uint32_t round) {
    Log::Info("HumanPlayerView.runRound");
    const auto& game = runner().GameModel;
    const bool isFirst = !Bowler;
    if (isFirst) {
        _bowlerCreation = NewCoroutine(createBowler(CurrentOpponentBowlerID), true, "HumanPlayerView.PrepareForStartOfOver.createBowler");
        if (!_bowlerCreation->IsDeleted()) co_yield _bowlerCreation;
    }
    SetCurrentBallState(round, GameplayBallState::CurrentBall, false);
    if (game.InSuperBall) {
        StartOfSuperBallRound.Raise();
        SplitScreenSequence->PrepareForSuperBall();
        const auto suspense = NewTimerInSeconds(SuperBallWaitSeconds);
        co_yield suspense;
        SplitScreenSequence->SetSplitScreenActive(false, round);
    }
    resetBall(delivery);
    co_yield NextFrame();
    if (!isFirst) co_yield NextFrame();

    BallMover->BallPhysical->SetBowledBallLayer(true);
    BallMover->PrepareBall();
    StadiumSceneReferences::Instance->AlignTimingLine(*delivery);
    start(1.5f, "Timer", [this, round](Tech::Timer&) { SplitScreenSequence->SetSplitScreenActive(false, round); });
    GameAudio->BeginDelivery(*delivery);
    const auto runUp = Bowler->DoRunup(*delivery);
    if (!runUp->IsDeleted()) co_yield runUp;

    Bowler->BowlerBallReleased();
    PlayerInput->SetEnabled(_allowInput);
    const auto flight = BallMover->BowlBall(*delivery);
    const auto& timing = timingOf(*delivery);
    const auto clock = NewTimerInSeconds(timing.BallTravelTime());
    _ballClock = clock;
    On(clock->Tick, [this, delivery, ballClock = Tech::Link<Tech::Timer>(clock)] {
        if (ballClock) checkTap(*delivery, *ballClock);
    });
    clock->Update(); // the frame of the release counts
    BallReleased.Raise();
    while (clock->ElapsedTimeInSeconds() < timing.BallBatTime) {
        forceDeveloperScore(*delivery, *clock);
        _batterPhysical->BatterAnimatorController().UpdateLeaningPreparation(clock->ElapsedTimeInSeconds(), timing.BallPerfectTime);
        co_yield NextFrame();
    }
    PlayerInput->SetEnabled(false);
    strike(*delivery, clock->ElapsedTimeInSeconds());
    if (Batter->HitBallLaunchData.battingShotResult == BattingShotResult::BallHit || Batter->BatterBodyHit) flight->Delete();
    Bowler->BallResultReceived(Batter->BatterOut);
    EndOfBallDelivery.Raise(*delivery);

    SplitScreenSequence->SetSplitScreenActive(true, round);
    start(2, "Timer", [this](Tech::Timer&) {
        const auto& model = runner().GameModel;
        if (!model.InSuperBall && model.CurrentTurn < model.Mode().NumberOfRounds) SplitScreenSequence->SetSplitScreenContinue(false);
    });
    const auto travel = NewTimerInSeconds(5, "Hit Ball Travel Timer");
    co_yield travel;
    const RoundScore score = takeScore();

    noteForBall(PlayerHitAngles, 0);
    if (score.Score <= 3) HitBall()->ignoreTriggersAfterRoundEnd();
    StadiumSceneReferences::Instance->BallResult(score.Score, true);
    SetRoundsToScores(round, score);
    const auto packet = Logic::ToPacket(Logic::PlayerRoundScore{PlayerData->PlayerSessionID, round, score});
    Log::Info("Send Player Round Score: " + packet->ToString());
    const auto sent = AddDependant(Server->SendPacketAndWaitForResponse(packet, Logic::PacketType::PlayerRoundScore, 500));
    On(sent->Arrived, [this, round] { SetCurrentBallState(round, GameplayBallState::Played, false); });

    // Every ball lasts as long as a slow one.
    const float rest = Logic::AllBowlingTimingData::BowlingTimings().At(Logic::BowlerSpeed::Slow).BallBatTime - timing.BallBatTime;
    const auto pace = NewTimerInSeconds(std::max(rest, 0.f));
    if (!pace->IsDeleted()) co_yield pace;
    Log::Info("Wait for score...");
    co_yield Tech::Milliseconds(500);
    if (game.CurrentTurn == game.Mode().NumberOfRounds || game.InSuperBall) runner().OverIsCompleted = true;
    start(0.1f, "Timer", [this, round](Tech::Timer&) {
        if (const auto state = CurrentOverBallStates.find(round); state != CurrentOverBallStates.end() && state->second == GameplayBallState::CurrentBall)
            SetCurrentBallState(round, GameplayBallState::NotSent, false);
    });
    SplitScreenSequence->PlayerRoundEnded(round);
    co_yield waitForRoundScore(round, _currentRoundScore);
    Log::Info("Got Score!");
}

void HumanPlayerView::resetBall(const BowlingAction* delivery) {
    if (Globals::PopUps->IsShowing(Logic::PopUpScreenType::NetworkConnection)) Globals::PopUps->DismissCurrentPopup();
    _hasHitBallLeft = _hasHitBallRight = false;
    Bowler->Reset();
    BallMover->Reset(delivery ? delivery->BallHand : Logic::BowlerHand::Right, delivery ? delivery->DeliveryApproach : Logic::BowlerApproach::Over);
    Batter->Reset(BallMover->StartPos(), SelectedBatter().BattingHand, false);
    HitBall()->ResetBall(true, true);
    GameCam->ResetCamera(false);
    DidDoBackgroundDisconnect = false;
    StadiumSceneReferences::Instance->TurnStarted();
    StartOfRound.Raise(delivery);
}

// ---- the tap

/// Only the first of a ball counts.
void HumanPlayerView::checkTap(const BowlingAction& delivery, const Tech::Timer& ballClock) {
    if (!HasHitBall() || !PlayerInput->IsEnabled()) return;
    BatterSwing.Raise(_hasHitBallLeft);
    GameAudio->SwooshSound();
    passHitInput(delivery, ballClock.ElapsedTimeInSeconds());
    PlayerInput->SetEnabled(false);
}

/// An entry for each ball and no more, whatever comes twice.
template <class T> void HumanPlayerView::noteForBall(std::vector<T>& list, T value) {
    if (list.size() < runner().GameModel.CurrentTurn) list.push_back(std::move(value));
}

void HumanPlayerView::passHitInput(const BowlingAction& delivery, float ballTime) {
    const int frames = Logic::TapClock::FramesOff(ballTime, delivery.DeliverySpeed);
    const float strikeTime = Logic::TapClock::StrikeTime(frames, delivery.DeliverySpeed);
    const bool isLeft = _hasHitBallLeft;
    Log::Info("HumanPlayerView.passHitInput => " + std::to_string(frames) + " frames off; hit timing " + Engine::ToText(strikeTime) + " with hit direction " + (isLeft ? "L" : "R"));
    if (_currentGameModeType != Logic::ModeType::Tutorial) Globals::RemotePlayerData->GetDataModel<Logic::StatsDataModel>()->AddBallHitTiming(frames);
    noteForBall(PlayerHitTimings, frames);
    noteForBall(PlayerOverHitTimings, TotalOverTimer ? static_cast<int>(TotalOverTimer->ElapsedTimeInSeconds()) : 0);
    noteForBall(PlayerHitDirections, std::string(isLeft ? "l" : "r"));
    if (isLeft) Batter->AttemptToStrikeBallLeft(delivery, strikeTime, SelectedBatterID);
    else Batter->AttemptToStrikeBallRight(delivery, strikeTime, SelectedBatterID);
    BallMover->BallHit();
    BallHitDelegate.Raise(delivery, strikeTime);
}

void HumanPlayerView::forceDeveloperScore(const BowlingAction& delivery, const Tech::Timer& ballClock) {
    using namespace Logic::BattingDevTools;
    if (!IsForcedScoreEnabled || ForcedDevScore < 1 || !PlayerInput->IsEnabled() || ballClock.ElapsedTimeInSeconds() <= timingOf(delivery).BallPerfectTime) return;
    PlayerInput->SetEnabled(false);
    ForceDevScore(ForcedDevScore);
}

void HumanPlayerView::ForceDevScore(int score) {
    const auto& delivery = *CurrentOpponentDelivery;
    if (score == 99) score = Tech::Random::NextInt(1, 6);
    static const std::map<int, float> late{{1, 0.095f}, {2, 0.075f}, {3, 0.06f}, {4, 0.035f}};
    const auto place = late.find(score);
    _hasHitBallLeft = delivery.CanHitLeft;
    _hasHitBallRight = delivery.CanHitRight;
    passHitInput(delivery, timingOf(delivery).BallPerfectTime + (place == late.end() ? 0 : place->second));
    PlayerInput->SetEnabled(false);
}

// ---- the strike and what it is worth

void HumanPlayerView::strike(const BowlingAction& delivery, float elapsed) {
    noteForBall(PlayerHitTimings, 0); // left alone
    noteForBall(PlayerOverHitTimings, TotalOverTimer ? static_cast<int>(TotalOverTimer->ElapsedTimeInSeconds()) : 0);
    noteForBall(PlayerHitDirections, std::string());
    Batter->StrikeBall(delivery);
    const auto& launch = Batter->HitBallLaunchData;
    noteForBall(BatActionArray, launch.battingAction ? launch.battingAction->BatActionID : 0);
    if (launch.battingShotResult == BattingShotResult::BallHit) {
        BallHit.Raise();
        GameAudio->BallHit(launch.battingAction->HitForce, launch.hitForce);
        const auto ball = std::dynamic_pointer_cast<GamePhysical>(HitBall()->HitBallPhysical);
        GameCam->BeginFollowBallObject(ball->SceneObject, launch.battingAction->HittingZone, launch.hitForce, true);
    } else if (Batter->BatterOut) {
        PlayerDismissal.Raise();
        GameAudio->HandlePlayerOut();
        StadiumSceneReferences::Instance->BatterDismissal(Logic::BallFlight::SecondsTo(Logic::Pitch::StumpsZ, delivery) - elapsed, true);
    } else {
        BallMissed.Raise();
        GameAudio->BallMissed();
    }
}

void HumanPlayerView::sendStrike(const Logic::HitBallLaunchData& strike) {
    noteForBall(PlayerHitAngles, strike.TopDownHitAngle);
    Log::Info("Send Player Ball Strike");
    Server->Send(Logic::PlayerBallStrike{PlayerData->PlayerSessionID, strike.strikeTimeOffset, strike.TopDownHitAngle,
                                         static_cast<std::uint32_t>(strike.battingAction ? strike.battingAction->BatActionID : 0), strike.bowlingAction->ID,
                                         Batter->SkillDifference(), Batter->ForceSkillDifference(), strike.playerInputDirection});
    if (StadiumSceneReferences::Instance && strike.battingAction) StadiumSceneReferences::Instance->BallHit(strike.battingAction, strike.hitForce, true);
}

RoundScore HumanPlayerView::takeScore() {
    auto& stats = GameModel->StatsTrackingData;
    ScoreType type = HitBall()->GetTriggerHitValues();
    if (type == ScoreType::Zero && Batter->BatterOut) {
        stats.WasWicket = true;
        type = ScoreType::Wicket;
    }
    switch (type) {
    case ScoreType::Wicket: ++stats.TotalDismissals; break;
    case ScoreType::One: ++stats.TotalOnes; break;
    case ScoreType::Two: ++stats.TotalTwos; break;
    case ScoreType::Three: ++stats.TotalThrees; break;
    case ScoreType::Four: ++stats.TotalFours; break;
    case ScoreType::Six: ++stats.TotalSixes; break;
    default: break;
    }
    const int runs = _scoreGenerator->GenerateScore(type);
    stats.HighestMatchScore += runs;
    return {runs, type == ScoreType::Wicket};
}

void HumanPlayerView::EndRoundEarly(std::uint32_t round) {
    if (_ball) _ball->Delete();
    if (_ballClock) _ballClock->Delete();
    PlayerInput->SetEnabled(false);
    Log::Error("HumanPlayerView.EndRoundEarly => Early end score for round " + std::to_string(round));
    Server->Send(Logic::PlayerRoundScore{PlayerData->PlayerSessionID, round, {}});
    SetForfeitRoundToScore(round);
    const auto& game = runner().GameModel;
    if (round == game.Mode().NumberOfRounds || game.InSuperBall) runner().OverIsCompleted = true;
    // Last: the runner goes on inside this call. It may have its answer already, between two balls.
    if (_currentRoundScore && !_currentRoundScore->IsDeleted()) _currentRoundScore->SetValue({});
}

}
