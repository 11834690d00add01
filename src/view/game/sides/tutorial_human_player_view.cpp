/*
 * Leads a new player through his practice balls. `LoadGame` prepares stadium, content and balls
 * and then sets `_isLoaded`, for which the bowler selection waits. Each round picks a fixed
 * delivery, and while the ball flies `waitForLesson` watches its time and pauses the match if it
 * hasn't been hit. Pausing and resuming also stop and restart the animations of both cricketers.
 */
#include "view/game/sides/tutorial_human_player_view.h"
#include "logic/core/globals.h"
#include "logic/core/navigation.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/ball/cricket_gameplay_ball_mover.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/loading_screen_presenter.h"
#include "tech/general/tell.h"
#include "view/game/cricketers/batter_physical.h"
#include "view/game/cricketers/bowler_physical.h"
#include "view/game/stadium/stadium_references.h"

namespace View {

using Logic::Globals;
using Tech::NextFrame;
using Tech::Routine;

namespace {

constexpr std::uint32_t LessonBatter = 25;
/// IDs of both practice balls. The first ball is hit to the right, the second to the left.
constexpr int LessonDeliveries[] = {17, 16};

}

void TutorialHumanPlayerView::Start() {
    HumanPlayerView::Start();
    // Set after the base class has started, so that its start can't leave input switched on.
    _allowInput = false;
}

Routine TutorialHumanPlayerView::LoadGame() {
    while (!StadiumSceneReferences::Instance) co_await NextFrame();
    loadBalls();
    while (Logic::CurrentSectionType() != Logic::SectionType::Tutorial) co_await NextFrame();
    co_await loadContent();
    setupBalls();
    On(Wicket->BallFlies, &TutorialHumanPlayerView::waitForLesson);
    Globals::LoadingScreenPresenter->ShowLoadingSpinner("");
    // Must stay last: `SelectBowlersForOver` goes on as soon as it sees this flag, and the balls
    // have to be set up by then.
    _isLoaded = true;
}

// ---- before the balls

/// Waits until this side has loaded, because the match begins as soon as the opponent is ready.
Routine TutorialHumanPlayerView::SelectBowlersForOver(std::uint32_t) {
    while (!_isLoaded) co_await NextFrame();
    co_await NextFrame();
    ValidateSelectedBowler(runner().GameModel.Mode());
}

Routine TutorialHumanPlayerView::SelectBatForOver(std::uint32_t) {
    co_await NextFrame();
    // The batter must be set before the validation, which works on the current selection.
    SetNewBat(LessonBatter, 1);
    ValidateSelectedBat(runner().GameModel.Mode());
}

Routine TutorialHumanPlayerView::PrepareForStartOfOver(std::uint32_t) {
    Tech::Tell(BatSelectionComplete);
    co_await createBowler(CurrentOpponentBowlerID);
    co_await createBatter(SelectedBatterID);
    BallMover->Reset(Logic::BowlerHand::Right, Logic::BowlerApproach::Over);
    co_await NextFrame();
}

// ---- a ball

Logic::BallFuture TutorialHumanPlayerView::runRound(const Logic::CardCharacter*, const Logic::BowlingAction*, std::uint32_t round) {
    runner().OverIsCompleted = false;
    if (round == 1) Globals::LoadingScreenPresenter->SetActive(false);
    // Rounds count from 1, so round 1 takes ID 17 and round 2 takes ID 16. A later round would
    // keep the delivery of the one before.
    if (round <= std::size(LessonDeliveries)) CurrentOpponentDelivery = &Logic::AllBowlingFlights::BowlingFlights().At(LessonDeliveries[round - 1]);
    return startBall(CurrentOpponentDelivery, round);
}

void TutorialHumanPlayerView::waitForLesson(float ballTime) {
    const auto& timing = Logic::TimingOf(CurrentOpponentDelivery->DeliverySpeed);
    // The pause falls strictly between the perfect moment and the moment at the bat. If these were
    // 1.0 and 1.2, a ball reported at 1.0 would fly on and stop at the next report, say 1.02. A
    // ball already hit isn't stopped.
    if (HasHitBall() || ballTime <= timing.BallPerfectTime || ballTime >= timing.BallBatTime) return;
    runner().Pause();
    TutorialBallPaused.Raise();
}

// ---- pause

void TutorialHumanPlayerView::setAnimatorsPaused(bool paused) const {
    // A pause can come before the cricketers are created or after they are deleted, so each is
    // tested by itself.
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
