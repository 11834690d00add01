/*
 * Runs a match as a chain of coroutines: `RunGame` starts `runGame`, which repeats overs until the
 * score model reports a win, and each over runs its balls and, after a tie, super balls. The waits
 * for picks and for the opponent's messages are separate functions, called at fixed points of this
 * chain. Scores arrive through listeners that `runRound` attaches; the local player's score also
 * advances `CurrentTurn`, on which the loop over the balls depends. When the match coroutine ends,
 * normally or by an exception, the runner deletes itself. `LoadGame` should come before `RunGame`,
 * which checks whether the loading failed.
 */
#include "logic/game/game_runner.h"
#include "engine/core/app.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/onboarding_data_model.h"
#include "tech/general/tell.h"

namespace Logic {

using Engine::Ref;
using Tech::Barrier;
using Tech::Coroutine;
using Tech::Routine;
using Tech::Transient;

static Players playersOf(const std::vector<Ref<IPlayerView>>& views) {
    Players players;
    for (const auto& view : views) players.push_back(view->PlayerData);
    return players;
}

// `GameModel` is built from `Players` and `Logger`, so both must be declared before it in the
// class: members are initialized in the order of their declaration, not of this list.
GameRunner::GameRunner(Ref<GameSettings> gameSettings, GameRunnerSettings settings, std::string name)
    : Service(std::move(name)), GameID(std::move(settings.GameID)), Logger(std::move(settings.Logger)), Players(std::move(settings.PlayerViews)),
      HumanPlayerView(std::move(settings.HumanPlayerView)), GameModel(std::move(gameSettings), playersOf(Players), Logger) {
    On(OverStarted, [this] { GameModel.ScoreModel->StartOver(); });
    On(Deleted, [this] { _isRunning = false; });
}

void GameRunner::Start() {
    Service::Start();
    for (const auto& view : Players) view->AddAsDependant(*this);
}

Players GameRunner::GetPlayerData() const { return playersOf(Players); }

// Makes the views dependants of `newParent` instead of relying on the runner that `Start` gave
// them, and returns them to the caller.
std::vector<Ref<Transient>> GameRunner::TakeOwnershipOfPlayers(Transient& newParent) {
    for (const auto& view : Players) view->AddAsDependant(newParent);
    return {Players.begin(), Players.end()};
}

// Each deletion has its own guard, so that an exception in one view doesn't keep the others alive.
void GameRunner::ForceDestroyPlayers() {
    for (const auto& view : Players) Engine::App::Guard([&] { view->Delete(); });
}

// Returns the first view that isn't the local player's, and throws if there is none.
const Ref<IPlayerView>& GameRunner::GetTarvelOpponent() const {
    for (const auto& view : Players)
        if (!isLocalPlayer(*view)) return view;
    throw std::runtime_error("Couldnt find an opponenet");
}

bool GameRunner::IsOpponentGhost() const {
    return std::any_of(Players.begin(), Players.end(), [](const auto& view) { return view->PlayerData->PlayerType == PlayerType::AI; });
}

// The checks go from general to special: a human opponent gives `User` whatever the bracket is,
// and an unfinished onboarding hides the bracket of a ghost match.
MatchmakingResult GameRunner::GetMatchmakingResult() const {
    if (!IsOpponentGhost()) return MatchmakingResult::User;
    if (!Saved<OnBoardingDataModel>()->IsOnBoardingComplete()) return MatchmakingResult::Ghost_First_Match;
    switch (GameModel.Settings->MatchmakingBracketType) {
    case MatchMakingBracketType::Assist: return MatchmakingResult::Ghost_Elastic_Matchmaking_Assist;
    case MatchMakingBracketType::Impede: return MatchmakingResult::Ghost_Elastic_Matchmaking_Impede;
    case MatchMakingBracketType::ManagedMatch: return MatchmakingResult::Ghost_Managed_Match;
    case MatchMakingBracketType::Assist_Streak: return MatchmakingResult::Ghost_Streak_Assist;
    case MatchMakingBracketType::Impede_Streak: return MatchmakingResult::Ghost_Streak_Impede;
    default: return MatchmakingResult::Ghost_No_Opponent;
    }
}

// A step that has failed also counts as ended, so a wait alone doesn't reveal the failure. Steps
// that aren't coroutines are skipped.
void GameRunner::throwIfBrokenOff(const Steps& steps) {
    for (const auto& step : steps)
        if (const auto* routine = dynamic_cast<const Coroutine*>(step.get())) routine->ThrowIfBrokenOff();
}

Ref<Barrier> GameRunner::waitForAll(const Steps& steps, const std::string& name) {
    const auto barrier = NewBarrier(name);
    for (const auto& step : steps)
        if (!step->IsDeleted()) barrier->AddBlocker(step);
    // If all steps have already ended, or there are none, no blocker is left whose end could
    // release the barrier. It is deleted here, so that callers don't wait forever.
    if (!barrier->IsBlocked()) barrier->Delete();
    return barrier;
}

Ref<Coroutine> GameRunner::LoadGame() {
    Logger->Info("GameRunner.LoadGame");
    return _loading = NewCoroutine(loadGame());
}

Routine GameRunner::loadGame() {
    Steps sides;
    // All sides load at the same time. Their results are checked only after the last one has
    // ended, so a failure on one side doesn't cut off the loading of the other.
    for (const auto& view : Players) sides.push_back(NewCoroutine(view->LoadGame(), false, "LoadCoroutine"));
    const auto all = waitForAll(sides);
    co_await EndOf(all);
    throwIfBrokenOff(sides);
}

Ref<Coroutine> GameRunner::RunGame() {
    Logger->Info("GameRunner.RunGame");
    _isRunning = true;
    Tech::Tell(GameStarted, false); // false: the match isn't a restarted one
    // false: starts later, so that the listener below also notices an exception in the first step
    const auto match = NewCoroutine(runGame(), false, "RunGameCoroutine");
    // Must be attached before the coroutine takes its first step. It also runs after a normal end
    // of the match, so the error line in the log doesn't by itself mean a failure.
    On(match->Deleted, [this] {
        Tech::Log::Error("GameRunner.RunGame => GameRunner.Delete");
        Delete();
    });
    return match;
}

// The views are paused before the runner and resumed after it, so they are never active while the
// runner is paused by these calls.
void GameRunner::Pause() {
    Tech::Log::Info("Pause runner");
    for (const auto& view : Players) view->Pause();
    Service::Pause();
}

void GameRunner::Resume() {
    Tech::Log::Info("Resume runner");
    Service::Resume();
    for (const auto& view : Players) view->Resume();
}

// `winningPlayer` is used only if `isGameFinished` is true. `GameFinished` must be told before
// `Delete`, while the runner still exists for its listeners.
void GameRunner::StopGameDueToDisconnect(bool isGameFinished, const Ref<PlayerData>& winningPlayer) {
    Tech::Log::Info("Game is disconnected - stopping game");
    for (const auto& view : Players)
        if (!view->IsDeleted()) {
            view->Pause();
            view->ValidateBallStates();
        }
    if (isGameFinished) Tech::Tell(GameFinished, EndOfGameData{winningPlayer});
    Tech::Log::Error("GameRunner.StopGameDueToDisconnect => GameRunner.Delete");
    Delete();
}

void GameRunner::log(const std::string& step, std::uint32_t number) const { Logger->Info("GameRunner." + step + ": " + std::to_string(number)); }

Routine GameRunner::runGame() {
    // `_loading` is empty if `LoadGame` was never called. Otherwise, a failed loading stops the
    // match here, before the wait for the opponent.
    if (_loading) _loading->ThrowIfBrokenOff();
    co_await WaitForGameToStart();
    co_await runOvers();
}

Routine GameRunner::runOvers() {
    for (bool isWon = false; !isWon;) {
        const auto over = GameModel.CurrentOver;
        log("runOvers => WaitForBowlerSelections", over);
        Tech::Log::Breadcrumb("bowler_select");
        co_await WaitForBowlerSelections();
        log("runOvers => WaitForBatSelections", over);
        Tech::Log::Breadcrumb("batter_select");
        co_await WaitForBatSelections();

        log("runOvers => Over Started", over);
        Tech::Log::Breadcrumb("over_started");
        Tech::Tell(OverStarted, StartOfOverData{over});
        log("runOvers => Run Over", over);
        co_await runOver();
        log("runOvers => Finish Run Over", over);

        // The results of the over are calculated and told before the win condition is read. The
        // following frame separates `OverFinished` from the next picks, or from `GameFinished`
        // after the last over.
        const auto data = GameModel.ScoreModel->CalculateEndOfOverResults();
        Tech::Log::Breadcrumb("over_finished");
        Tech::Tell(OverFinished, data);
        isWon = GameModel.ScoreModel->IsWinConditionMet();
        co_await Tech::NextFrame();
    }
    GameModel.FinishGame();
    const auto winner = PlayerStandingsUtility::GetPlayerInFirstPlace(*GameModel.ScoreModel->GameStandings());
    Logger->Info("Winner = " + winner->PlayerName);
    Tech::Tell(GameFinished, EndOfGameData{winner});
}

void GameRunner::startRound() { Tech::Tell(RoundStarted, StartOfRoundData{GameModel.CurrentTurn}); }

Routine GameRunner::runOver() {
    Logger->Info("GameRunner => CurrentTurn = " + std::to_string(GameModel.CurrentTurn));
    Logger->Info("GameRunner => NumberOfTurns = " + std::to_string(GameModel.Mode().NumberOfRounds));
    co_await StartOver(GameModel.CurrentOver);

    // The loop doesn't count by itself: `EndTurn` runs when the local player's score arrives. With
    // 6 balls, it ends at `CurrentTurn` 7. The log line after `runRound` therefore already shows
    // the next number.
    while (GameModel.CurrentTurn <= GameModel.Mode().NumberOfRounds) {
        while (isPaused()) co_await Tech::NextFrame(); // a ball can end during a pause, but the next ball must wait
        log("runOver => RoundStarted", GameModel.CurrentTurn);
        Tech::Log::Breadcrumb("round_started");
        startRound();
        log("runOver => Run Round", GameModel.CurrentTurn);
        co_await runRound();
        Tech::Log::Breadcrumb("round_finished");
        log("runOver => Finish Run Round", GameModel.CurrentTurn);
        Tech::Tell(RoundFinished, GameModel.ScoreModel->CalculateEndOfTurnResults());
    }

    co_await WaitForOverEndMessages(); // an error here must end the match, because the next wait would never end
    co_await WaitForGameContinueMessages();
    while (GameModel.ScoreModel->CheckForSuperOver()) co_await runSuperBall();
}

Routine GameRunner::runSuperBall() {
    co_await NewTimerInMilliSeconds(2000); // owned by the runner, so that the timer is paused with the match
    // Must come before `startRound` and `runRound`, which both read `CurrentTurn`: after a normal
    // over, it would otherwise still be `NumberOfRounds` + 1.
    GameModel.SetForSuperBall();
    for (const auto& view : Players) view->ResetRoundsToScores();
    Tech::Tell(SuperBall);
    Logger->Info("GameRunner.runOver => superBall!");
    Tech::Log::Breadcrumb("superball_started");
    startRound();
    co_await runRound();
    const auto data = GameModel.ScoreModel->CalculateEndOfTurnResults();
    Tech::Log::Breadcrumb("superball_finished");
    Tech::Tell(RoundFinished, data);
    // It is agreed that both waits begin together here, although `runOver` begins them one after the other.
    const auto ended = WaitForOverEndMessages(), goesOn = WaitForGameContinueMessages();
    co_await ended;
    co_await goesOn;
}

/// Starts a ball for both players. The returned barrier is deleted when the local player's ball has a score. The opponent's score is stored when it
/// arrives, even if the local player is already facing a later ball. It is ignored if the scores of the opponent's whole over have already arrived.
Ref<Barrier> GameRunner::runRound() {
    // Copied, because the listener below can run when the counters have already moved on to a
    // later ball or over.
    const auto turn = GameModel.CurrentTurn, over = GameModel.CurrentOver;
    Steps own;
    for (const auto& view : Players) {
        const bool isOwn = isLocalPlayer(*view);
        if (isOwn) view->StartRound(turn);
        const auto ball = AddDependant(view->RunRound(turn));
        On(ball->Arrived, [this, side = view.get(), isOwn, turn, over](const RoundScore& score) {
            Logger->Info(isOwn ? "Player score arrived" : "Opponent score arrived " + std::to_string(turn));
            if (!isOwn && side->HasBatted(over)) return;
            // The local player's score is stored before `EndTurn`, while `CurrentTurn` is still
            // the number of the ball that was played.
            setPlayerScore(*side->PlayerData, score);
            if (isOwn) GameModel.EndTurn();
        });
        // Only the local player's ball blocks the barrier, so a slow opponent doesn't delay the
        // next ball. His scores are awaited at the end of the over.
        if (isOwn) own.push_back(ball);
    }
    return waitForAll(own, "GameRunner.runRound");
}

void GameRunner::setPlayerScore(const PlayerData& player, const RoundScore& roundScore) {
    Logger->Info("Set player score: " + player.ToString() + ", " + roundScore.ToString());
    // Stored first, so that a listener of `PlayerRoundScoreReceived` that reads the score model
    // finds this ball included.
    GameModel.ScoreModel->AddScoreForPlayer(player, roundScore);
    Tech::Tell(PlayerRoundScoreReceived, player, roundScore);
}

}
