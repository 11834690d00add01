#include "view/game/sides/tutorial_human_player_view.h"
#include "logic/core/globals.h"
#include "logic/core/navigation.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/client_game_runner.h"
#include "logic/game/ball/cricket_gameplay_ball_mover.h"
#include "logic/game/ball/cricket_gameplay_batter.h"
#include "logic/game/ball/cricket_gameplay_bowler.h"
#include "logic/game/ball/cricket_gameplay_hit_ball.h"
#include "logic/screens/loading_screen_presenter.h"
#include "view/game/cricketers/batter_physical.h"
#include "view/game/cricketers/bowler_physical.h"
#include "view/game/stadium/stadium_references.h"

namespace View {

using Logic::Globals;
using Tech::NextFrame;
using Tech::Routine;

namespace {

constexpr std::uint32_t LessonBatter = 25;
/// One is struck to the right, the other to the left.
constexpr int LessonDeliveries[] = {17, 16};

}

void TutorialHumanPlayerView::Start() {
    HumanPlayerView::Start();
    _allowInput = false;
}

Routine TutorialHumanPlayerView::LoadGame() {
    while (!StadiumSceneReferences::Instance) co_yield NextFrame();
    loadBalls();
    while (Logic::CurrentSectionType() != Logic::SectionType::Tutorial) co_yield NextFrame();
    const auto content = Scope->Load();
    co_yield content;
    co_yield loadAudio();
    setupBalls();
    Globals::LoadingScreenPresenter->ShowLoadingSpinner("");
    _isLoaded = true;
}

// ---- before the balls

/// The match begins when the opponent is there, which may be before this side is.
Routine TutorialHumanPlayerView::SelectBowlersForOver(std::uint32_t) {
    while (!_isLoaded) co_yield NextFrame();
    co_yield NextFrame();
    ValidateSelectedBowler(runner().GameModel.Mode());
}

Routine TutorialHumanPlayerView::SelectBatForOver(std::uint32_t) {
    co_yield NextFrame();
    SetNewBat(LessonBatter, 1);
    ValidateSelectedBat(runner().GameModel.Mode());
}

Routine TutorialHumanPlayerView::PrepareForStartOfOver(std::uint32_t) {
    BatSelectionComplete.Raise();
    const auto bowler = NewCoroutine(createBowler(CurrentOpponentBowlerID));
    if (!bowler->IsDeleted()) co_yield bowler;
    const auto batter = NewCoroutine(createBatter(SelectedBatterID));
    if (!batter->IsDeleted()) co_yield batter;
    BallMover->Reset(Logic::BowlerHand::Right, Logic::BowlerApproach::Over);
    co_yield NextFrame();
}

// ---- a ball

Logic::BallFuture TutorialHumanPlayerView::runRound(const Logic::CardCharacter*, const Logic::BowlingAction*, std::uint32_t round) {
    runner().OverIsCompleted = false;
    if (_ball) _ball->Delete();
    if (round == 1) Globals::LoadingScreenPresenter->SetActive(false);
    if (round <= std::size(LessonDeliveries)) CurrentOpponentDelivery = &Logic::AllBowlingFlights::BowlingFlights().At(LessonDeliveries[round - 1]);
    const auto score = _currentRoundScore = NewFuture<Logic::RoundScore>("Future: RunRound");
    const auto ball = _ball = NewCoroutine(playBall(round), true, "TutorialHumanPlayerView.RunRound");
    const auto end = [this, round, score, played = std::weak_ptr(ball)] {
        if (played.lock()->HasBrokenOff() && !score->IsDeleted()) EndRoundEarly(round); // or the lesson would wait for it
    };
    if (ball->IsDeleted()) end();
    else On(ball->Deleted, end);
    return score;
}

Routine TutorialHumanPlayerView::playBall(std::uint32_t round) {
    const auto& delivery = *CurrentOpponentDelivery;
    const auto& timing = Logic::AllBowlingTimingData::BowlingTimings().At(delivery.DeliverySpeed);
    resetBall(&delivery);
    const auto settled = NewTimerInSeconds(0.07f);
    co_yield settled;
    BallMover->BallPhysical->SetBowledBallLayer(true);
    BallMover->PrepareBall();
    StadiumSceneReferences::Instance->AlignTimingLine(delivery);
    GameAudio->BeginDelivery(delivery);
    const auto runUp = Bowler->DoRunup(delivery);
    if (!runUp->IsDeleted()) co_yield runUp;

    Bowler->BowlerBallReleased();
    const auto flight = BallMover->BowlBall(delivery);
    const auto clock = NewTimerInSeconds(timing.BallTravelTime());
    clock->Update(); // the frame of the release counts
    BallReleased.Raise();
    while (clock->ElapsedTimeInSeconds() < timing.BallBatTime) {
        if (!HasHitBall() && clock->ElapsedTimeInSeconds() > timing.BallPerfectTime) {
            runner().Pause();
            TutorialBallPaused.Raise();
        }
        _batterPhysical->BatterAnimatorController().UpdateLeaningPreparation(clock->ElapsedTimeInSeconds(), timing.BallPerfectTime);
        co_yield NextFrame();
    }
    strike(delivery, clock->ElapsedTimeInSeconds());
    if (Batter->HitBallLaunchData.battingShotResult == Logic::BattingShotResult::BallHit || Batter->BatterBodyHit) flight->Delete();
    Bowler->BallResultReceived(Batter->BatterOut);
    EndOfBallDelivery.Raise(delivery);

    const auto travel = NewTimerInSeconds(5, "Hit Ball Travel Timer");
    co_yield travel;
    const auto score = takeScore();
    if (score.Score <= 3) HitBall()->ignoreTriggersAfterRoundEnd();
    StadiumSceneReferences::Instance->BallResult(score.Score, true);
    Server->Send(Logic::PlayerRoundScore{PlayerData->PlayerSessionID, round, score});
    SetRoundsToScores(round, score);
    co_yield Tech::Milliseconds(500);
    const auto& game = runner().GameModel;
    if (game.CurrentTurn == game.Mode().NumberOfRounds) runner().OverIsCompleted = true;
    co_yield waitForRoundScore(round, _currentRoundScore);
}

// ---- the end

Routine TutorialHumanPlayerView::ValidateEndOfPlayerOver(std::uint32_t over) {
    co_yield NextFrame();
    OversCompleted.push_back(over);
    Server->Send(Logic::EndOfPlayerOver{PlayerData->PlayerSessionID, over, {}});
}

Routine TutorialHumanPlayerView::CheckGameReadyToContinue(std::uint32_t over) {
    co_yield NextFrame();
    Server->Send(Logic::ReadyToContinueGame{PlayerData->PlayerSessionID, over});
    GameIsReadyToContinue = true;
}

// ---- standing still

void TutorialHumanPlayerView::setAnimatorsPaused(bool paused) const {
    if (_bowlerPhysical && !_bowlerPhysical->IsDeleted()) _bowlerPhysical->BowlerAnimatorController().SetAnimatorPaused(paused);
    if (_batterPhysical && !_batterPhysical->IsDeleted()) _batterPhysical->BatterAnimatorController().SetAnimatorPaused(paused);
}

void TutorialHumanPlayerView::Pause() {
    HumanPlayerView::Pause();
    setAnimatorsPaused(true);
}

void TutorialHumanPlayerView::Resume() {
    HumanPlayerView::Resume();
    setAnimatorsPaused(false);
}

}
