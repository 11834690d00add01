#include "logic/game/connection/match_clocks.h"
#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "logic/core/globals.h"
#include "logic/game/client_game_runner.h"
#include "logic/game/connection/game_disconnection_handler.h"
#include "logic/game/connection/over_verdict.h"
#include "logic/game/pick_steps.h"
#include "logic/screens/popups/pop_ups.h"

namespace Logic {

namespace Log = Tech::Log;

namespace {

/// `SuperBallSeconds`: time limit of a super ball. `HeldSuperBallSeconds`: time limit of the wait before a super ball, until the opponent's over has
/// been replayed.
constexpr float SuperBallSeconds = 23.2f, HeldSuperBallSeconds = 10;
/// A device waits this long for a late pick after it has checked the connection. Then it claims the win. `ReconnectSeconds`: after time in the
/// background, and at the end of an over without a connection.
constexpr float ExtraPickSeconds = 2, ReconnectSeconds = 5;
/// A device that was away sends its pick this long before the opponent would claim the win, but the player gets at least `ShortestPick` seconds.
constexpr float PickReserve = 1.5f, ShortestPick = 0.5f;
/// Within these seconds after an absence, this device receives all packets that were sent meanwhile.
constexpr double SecondsToCatchUp = 2;
/// On a bad network, packets can arrive this many seconds after a reconnect. 3 s were too short.
constexpr double LongestDelivery = 12;
/// Seconds without data after which the room's client reports a lost connection.
constexpr double UnnoticedSilence = 2;
/// A longer frame, in seconds, is an absence. Must be longer than `LongestMeasuredFrame`, the most that timers count for one frame.
constexpr float LongestFrame = 0.25f;
/// Recorded as the duration of a pick that never arrived.
constexpr float NeverPicked = 99;
/// A lost connection is shown only in these last seconds of the time limit of an over or a super ball.
constexpr float LastOverSeconds = 30, LastSuperBallSeconds = 13;
/// If the over's timer has already elapsed when the local player's over ends, the opponent has this many seconds left for his over.
constexpr float LateOpponentSeconds = 30;
/// An over that takes too long is judged this long after its connection check. If the verdict is still open, it is judged again after the same time.
constexpr float JudgeSeconds = 2;
/// Additional time for an opponent who is late, or for a player who may still reconnect.
constexpr float AdditionalPacketReceiveBonusTime = 15;
/// Seconds for which the replay of the opponent's balls may continue after the over's timer has elapsed.
constexpr double LongestReplay = 10;

bool hasPicked(const ClientGameRunner& match, bool isBowler) {
    const auto& player = *match.HumanPlayerView;
    return (isBowler ? player.GetPreviousBowlerIDs() : player.GetPreviousBatIDs()).size() >= match.GameModel.CurrentOver;
}

bool hasOpponentPicked(const ClientGameRunner& match, bool isBowler) {
    const auto& player = *match.HumanPlayerView;
    return (isBowler ? player.GetPreviousOpponentBowlerIDs() : player.GetPreviousOpponentBatIDs()).size() >= match.GameModel.CurrentOver;
}

bool runs(const Engine::Ref<Tech::Timer>& clock) { return clock && !clock->IsDeleted(); }

}

MatchClocks::Clock MatchClocks::start(float seconds, const std::string& name, std::function<void(Tech::Timer&)> elapsed) {
    const auto clock = NewTimerInSeconds(seconds, name);
    On(clock->Elapsed, std::move(elapsed));
    return clock;
}

/// True if the timer elapsed while the app was in the background. Otherwise, it exceeds its duration by at most one frame.
bool MatchClocks::isOverdue(const Tech::Timer& clock) {
    if (clock.ElapsedTimeInSeconds() <= clock.DurationInSecnods() + LongestFrame) return false;
    Log::Info("OverTime timer passed with " + Engine::ToText(clock.ElapsedTimeInSeconds()));
    return true;
}

void MatchClocks::askConnection(std::function<void(bool)> answered) {
    const auto test = AddDependant(handler().CheckIfGameHasValidConnection());
    _pendingConnectionTest = test;
    On(test->Arrived, [this, answered = std::move(answered)](bool isValid) {
        if (!handler().GameEnded()) answered(isValid);
    });
}

void MatchClocks::EndChecks() {
    EndClock(_extraCheck);
    if (_pendingConnectionTest) _pendingConnectionTest->Delete();
}

void MatchClocks::EndAll() {
    EndOver();
    if (_connectionWatch) _connectionWatch->Delete();
}

// ---- time in which this device received nothing

/// Records the device's last absence, and adds the time of a frozen frame to the clock of a pick.
void MatchClocks::Update() {
    Service::Update();
    const double now = Engine::Clock::Uptime(), last = std::exchange(_lastFrame, now);
    const double missed = Engine::App::MissedSeconds(), frozen = missed - std::exchange(_missed, missed);
    if (!isAgainstPerson()) return;
    if (const auto& clock = _side.TotalCharacterSelectionTimer; frozen > 0 && runs(clock)) {
        // The clock must not elapse in this frame, because the screen first has to pick a card.
        const float end = clock->DurationInMilliSeconds() - LongestFrame * 1000, elapsed = clock->ElapsedTimeInMilliSeconds();
        clock->UpdateTimer(std::max(elapsed, std::min(elapsed + static_cast<float>(frozen * 1000), end)));
    }
    const bool isConnected = _server->IsConnected();
    if (isConnected && std::exchange(_isOpponentHeld, false)) _opponentFreeSince = now;
    if (isConnected && now - last <= LongestFrame) return;
    if (last - _absentUntil > SecondsToCatchUp) _absentSince = isConnected ? last : last - UnnoticedSilence;
    _absentUntil = now;
}

void MatchClocks::LetOpponentContinue() {
    _opponentFreeSince = Engine::Clock::Uptime();
    _isOpponentHeld = !_server->IsConnected();
}

float MatchClocks::SecondsBehind() const {
    const double now = Engine::Clock::Uptime();
    if (!isAgainstPerson() || now - _absentUntil > SecondsToCatchUp) return 0;
    return static_cast<float>(now - std::max(_absentSince, _opponentFreeSince));
}

// ---- late picks

float MatchClocks::BeginPause(float seconds, float shortest) {
    const double now = Engine::Clock::Uptime();
    _pickBegins = now + seconds;
    _pickDue = _pickBegins - SecondsBehind() + PickSteps::SecondsUntilAsked + ExtraPickSeconds - PickReserve;
    return std::clamp(static_cast<float>(_pickDue - now) - PickSteps::SecondsForPick, shortest, seconds);
}

float MatchClocks::SecondsLeftForPick() const {
    if (!isAgainstPerson()) return PickSteps::SecondsForPick;
    return std::clamp(static_cast<float>(_pickDue - Engine::Clock::Uptime()), ShortestPick, PickSteps::SecondsForPick);
}

/// If the pause was shortened, the clock runs longer, because the opponent may have continued only now, and then begins his pick later.
void MatchClocks::StartPick(bool isBowler) {
    const auto early = static_cast<float>(std::max(_pickBegins - Engine::Clock::Uptime(), 0.0));
    _side.TotalCharacterSelectionTimer = start(PickSteps::SecondsUntilAsked + early, isBowler ? "Bowler Selection Timer" : "Batter Selection Timer",
                                               [this, isBowler](Tech::Timer& clock) {
                                                   if (HasTimeLimits()) checkPick(clock, isBowler);
                                               });
}

void MatchClocks::EndPick() {
    EndClock(_side.TotalCharacterSelectionTimer);
    EndChecks();
}

void MatchClocks::checkPick(const Tech::Timer& clock, bool isBowler) {
    if (handler().GameEnded()) return;
    Log::Error("HumanPlayerView.checkConnectivityFromSelectionTimer => Connectivity timer reached");
    // A player who has picked only waits, so he may leave the app. Afterwards, his device may need some seconds to reconnect.
    const bool wasAway = isOverdue(clock);
    if (wasAway && !hasPicked(runner(), isBowler)) return handler().DisconnectFromTimeout("Selection Timer + too long");
    if (!isAgainstPerson() && hasPicked(runner(), isBowler)) return; // bots always pick, so the player can't lose, even without a connection
    askConnection([this, isBowler, wasAway](bool isValid) {
        if (!isValid && !isAgainstPerson()) return handler().DisconnectFromTimeout("Selection Timer + No Valid Connection");
        if (isValid && handler().IsPlayerOnlyOneLeftInGame()) {
            (isBowler ? _side.OpponentBowlerSelectionTimings : _side.OpponentBatterSelectionTimings).push_back(NeverPicked);
            return handler().DisconnectAndGiveWin("Selection Timer + Only Player Remaining");
        }
        _extraCheck =
            start(wasAway ? ReconnectSeconds : ExtraPickSeconds, isBowler ? "Extra wait bowler select check" : "Extra wait bat select check",
                  [this, isBowler](Tech::Timer&) { judgePick(isBowler); });
    });
}

/// In an online match, first checks the connection again, because it may be back after a short interruption. Without a connection, this device can't
/// know whether the opponent has picked a card, so this player loses.
void MatchClocks::judgePick(bool isBowler) {
    if (!isAgainstPerson()) return comparePicks(isBowler);
    askConnection([this, isBowler](bool isValid) {
        if (isValid) comparePicks(isBowler);
        else handler().DisconnectFromTimeout("Selection Timer + No Valid Connection");
    });
}

/// A bot's pick may be late, because a bot doesn't think while the app is in the background. But bots always pick, so there is nothing to claim.
void MatchClocks::comparePicks(bool isBowler) {
    if (!hasPicked(runner(), isBowler))
        return handler().DisconnectFromTimeout(isBowler ? "Selection Timer + No Bowler Selected" : "Selection Timer + No Batter Selected");
    if (!isAgainstPerson() || hasOpponentPicked(runner(), isBowler)) return;
    if (isBowler) {
        _side.NoteMissingBowler();
        _side.OpponentBowlerSelectionTimings.push_back(NeverPicked);
    }
    _side.OpponentBatterSelectionTimings.push_back(NeverPicked); // without a bowler, the opponent can't pick a batter either
    handler().DisconnectAndGiveWin(isBowler ? "Selection Timer + Bowler Selected" : "Selection Timer + Batter Selected");
}

/// Checks the connection every 3 s. Shows the waiting pop-up if the connection is lost, and closes the pop-up when the connection is back.
void MatchClocks::WatchPicks() {
    if (!HasTimeLimits() || runs(_connectivityCheck)) return;
    _connectivityCheck = start(3, "Connectivity Check Timer", [this](Tech::Timer&) {
        const bool isOn = GameRunning && runner().IsRunning();
        if (!isOn || _server->IsConnected()) Globals::PopUps->Dismiss(PopUpScreenType::NetworkWaiting);
        else if (!Globals::PopUps->IsShowingPopUp()) Globals::PopUps->Show(PopUpScreenType::NetworkWaiting);
        EndClock(_connectivityCheck);
        if (isOn) WatchPicks();
    });
}

void MatchClocks::StopWatchingPicks() {
    EndClock(_connectivityCheck);
    Globals::PopUps->Dismiss(PopUpScreenType::NetworkWaiting);
}

// ---- late overs

void MatchClocks::startOverClock(float seconds) {
    EndClock(_side.TotalOverTimer);
    _hasWaitedForReturn = _hasWaitedForReady = _hasAskedAgain = false;
    _overLateSince = 0;
    _side.TotalOverTimer = start(seconds, "Total Over Timer", [this](Tech::Timer& clock) {
        if (HasTimeLimits()) checkOver(clock, runner().GameModel.CurrentOver);
    });
}

void MatchClocks::StartOver() {
    _side.OverSince = Engine::Clock::Uptime();
    _side.BallsSince.reset();
    startOverClock(OverSeconds);
}

void MatchClocks::StartBalls() {
    _side.BallsSince = Engine::Clock::Uptime();
    _connectionWatch = NewCoroutine(watchConnection());
}

void MatchClocks::StartSuperBall(bool isHeld) { startOverClock(isHeld ? HeldSuperBallSeconds : SuperBallSeconds); }

void MatchClocks::EndOver() {
    EndClock(_side.TotalOverTimer);
    EndChecks();
}

bool MatchClocks::MustGoOn() const { return isAgainstPerson() && _overLateSince > 0 && Engine::Clock::Uptime() - _overLateSince > LongestReplay; }

bool MatchClocks::isDecisive() const {
    const auto& game = runner().GameModel;
    const auto players = game.ScoreModel->GetScoresForAllPlayers();
    return std::any_of(players.begin(), players.end(),
                       [&](const auto& score) { return game.IsWonBy(PlayerGameStandings::getTotalRoundsWon(*score) + 1); });
}

void MatchClocks::checkOver(const Tech::Timer& clock, std::uint32_t over) {
    if (handler().GameEnded()) return;
    Log::Error("HumanPlayerView.checkConnectivityTimer => Connectivity timer reached with timer at " + Engine::ToText(clock.ElapsedTimeInSeconds()));
    _side.DoingEarlyRoundEnds = true;
    if (!_side.BallsSince) return; // the cricketers are still loading, so neither player loses; each ball will end as soon as it begins
    if (_overLateSince == 0) _overLateSince = Engine::Clock::Uptime() + clock.RemainingTimeInSeconds(); // earlier if the app was in the background
    const bool isTooLong = isOverdue(clock);
    // If the player has batted, his absence hasn't delayed the over. The connection may need some seconds to return.
    const bool hasBatted = runner().HumanPlayerView->HasBatted(over);
    if ((isTooLong || _side.DidDoBackgroundDisconnect) && hasBatted) return waitAndJudgeOver(over, ReconnectSeconds);
    if (isTooLong) return handler().DisconnectFromTimeout("Round Timer + too long");
    askConnection([this, over, hasBatted](bool isValid) {
        if (!isValid && mayReturn()) return waitForReturn(over);
        if (!isValid && hasBatted && isAgainstPerson()) return waitAndJudgeOver(over, ReconnectSeconds);
        if (!isValid) return loseWithoutConnection();
        if (handler().IsPlayerOnlyOneLeftInGame()) return handler().DisconnectAndGiveWin("Round TImer + Only Player Remaining");
        const auto& game = runner().GameModel;
        if (!game.InSuperBall && !_side.HasScore(game.CurrentTurn) && game.CurrentTurn <= game.Mode().NumberOfRounds)
            return _side.EndRoundEarly(game.CurrentTurn);
        waitAndJudgeOver(over, JudgeSeconds);
    });
}

void MatchClocks::waitAndJudgeOver(std::uint32_t over, float seconds) {
    _extraCheck = start(seconds, "Extra wait end of over timer", [=, this](Tech::Timer&) { judgeOver(over); });
}

/// True if a disconnected player still has time to reconnect. In online matches, both devices wait for him once in each over that can decide the
/// match, and in each super ball, because its time limit is short. If he reconnects, the scores decide.
bool MatchClocks::mayReturn() const { return isAgainstPerson() && (runner().GameModel.InSuperBall || isDecisive()) && !_hasWaitedForReturn; }

void MatchClocks::waitForReturn(std::uint32_t over) {
    _hasWaitedForReturn = true;
    waitAndJudgeOver(over, AdditionalPacketReceiveBonusTime);
}

void MatchClocks::loseWithoutConnection() { handler().DisconnectFromTimeout("Round Timer + No Valid Connection"); }

/// In an online match, first checks the connection again: without a connection, this device can't know whether the opponent has finished his over.
void MatchClocks::judgeOver(std::uint32_t over) {
    if (!isAgainstPerson()) return compareOvers(over);
    askConnection([this, over](bool isValid) {
        if (isValid) compareOvers(over);
        else if (mayReturn()) waitForReturn(over);
        else loseWithoutConnection();
    });
}

void MatchClocks::compareOvers(std::uint32_t over) {
    using enum OverStage;
    // `GameIsReadyToContinue` may still be true from the previous over, if the opponent has left before his first ball.
    const auto stageOf = [over](const IPlayerView& side) { return !side.HasBatted(over) ? Batting : side.GameIsReadyToContinue ? Ready : Batted; };
    const auto own = stageOf(*runner().HumanPlayerView), opponent = stageOf(*runner().GetTarvelOpponent());
    const bool isWatching = _side.IsWatchingOpponent();
    const auto verdict = Judge({own, opponent, isAgainstPerson(), isWatching, mayReturn(), _hasWaitedForReady, _hasAskedAgain});
    switch (verdict) {
    case OverVerdict::GoOn: return;
    case OverVerdict::AskAgain: _hasAskedAgain |= !isWatching; return waitAndJudgeOver(over, JudgeSeconds);
    case OverVerdict::WaitForOpponent:
        if (opponent == Batting) return waitForReturn(over);
        _hasWaitedForReady = true;
        return waitAndJudgeOver(over, AdditionalPacketReceiveBonusTime);
    default: break;
    }
    // After a reconnect, the opponent's packets may still be on their way. If this device claimed the win now, both players could win.
    const bool mayMissPackets = _server->HasBeenAway() && Engine::Clock::Uptime() - _absentUntil < LongestDelivery;
    if (verdict == OverVerdict::Win && mayMissPackets) return waitAndJudgeOver(over, JudgeSeconds);
    const auto missing = own == Ready || (own == Batted && opponent != Batting) ? Ready : Batted; // a stage that a player hasn't reached
    const std::string step = missing == Ready ? "continue = " : "over = ";
    Log::Error("Stuck during connectivity where player " + step + Engine::ToText(own >= missing) + " and opponent " + step +
               Engine::ToText(opponent >= missing));
    if (verdict == OverVerdict::Win) handler().DisconnectAndGiveWin("Round Timer + no opponent over complete");
    else handler().DisconnectFromTimeout(own == Batted ? "Round Timer + player continue incomplete" : "Round Timer + player round incomplete");
}

void MatchClocks::WatchOpponentsOver(std::uint32_t over) {
    if (!HasTimeLimits() || runs(_side.TotalOverTimer) || runs(_extraCheck) || _pendingConnectionTest) return;
    _extraCheck = start(LateOpponentSeconds, "Extra wait end of over timer", [this, over](Tech::Timer& clock) { checkOver(clock, over); });
}

bool MatchClocks::IsNearLimit() const {
    const float last = runner().GameModel.InSuperBall ? LastSuperBallSeconds : LastOverSeconds;
    return runs(_side.TotalOverTimer) && _side.TotalOverTimer->RemainingTimeInSeconds() <= last;
}

Tech::Routine MatchClocks::watchConnection() {
    while (true) {
        const auto test = AddDependant(handler().CheckIfGameHasValidConnection());
        co_await EndOf(test);
        if (test->HasValueBeenSet && IsNearLimit()) _side.PlayerConnectivityIssues.Raise(!test->Value);
        co_await Tech::Milliseconds(5000);
    }
}

/// Extends the over's time only once per match.
void MatchClocks::GiveLateOpponentTime() {
    if (!GameRunning || _doneExtraBonusTime) return;
    if (!runner().HumanPlayerView->HasBatted(runner().GameModel.CurrentOver)) return;
    const auto& clock = _side.TotalOverTimer;
    if (!runs(clock) || clock->RemainingTimeInSeconds() > 10) return;
    clock->UpdateTimer(clock->DurationInMilliSeconds() - AdditionalPacketReceiveBonusTime * 1000);
    _doneExtraBonusTime = true;
}

// ---- time in the background

/// True if the opponent can't continue without this player. False if the player himself waits for the opponent's pick, his over or his "ready to
/// continue", or if the opponent has all scores of a decided match.
static bool isAwaited(const ClientGameRunner& runner) {
    for (const bool isBowler : {true, false})
        if (hasPicked(runner, isBowler) && !hasOpponentPicked(runner, isBowler)) return false;
    const auto over = runner.GameModel.CurrentOver;
    const auto &own = *runner.HumanPlayerView, &opponent = *runner.GetTarvelOpponent();
    if (!own.HasBatted(over)) return true;
    const bool isOpponentBehind = !opponent.HasBatted(over) || (own.GameIsReadyToContinue && !opponent.GameIsReadyToContinue);
    return !isOpponentBehind && !runner.IsDecided();
}

void MatchClocks::OnApplicationPause(bool paused) {
    if (!_match->GameRunner || !HasTimeLimits() || !_side.GameDisconnectionManager) return;
    if (paused) {
        _awaySince = Engine::Clock::Uptime();
        return handler().NoteLeaving();
    }
    const auto seconds = static_cast<float>(Engine::Clock::Uptime() - _awaySince);
    _side.DidDoBackgroundDisconnect = true;
    if (handler().CompleteDecidedGame()) return EndAll();
    for (const auto& clock : {_side.TotalOverTimer, _side.TotalCharacterSelectionTimer})
        if (runs(clock)) clock->UpdateTimer(clock->ElapsedTimeInMilliSeconds() + seconds * 1000);
    handler().UpdateBackgroundTime(seconds, isAwaited(runner())); // last, because this call may end the match
}

}
