// No server decides a match: each device notices by itself that the exchange has stalled, and who is to blame.
#include "engine/core/clock.h"
#include "logic/core/globals.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/popups/pop_ups.h"
#include "view/game/sides/game_disconnection_handler.h"
#include "view/game/sides/human_player_view.h"

namespace View {

using Logic::Globals;
using Logic::PopUpScreenType;
using Tech::Routine;
namespace Log = Tech::Log;

namespace {

/// A clock that ran past its end by more was pushed there by time away.
constexpr float DeletionReturnTime = 0.25f;
// These are seconds. 30 is both the end phase in which connection trouble is reported and the wait
// for an opponent's over when no clock runs. 15 is both the last chance in `judgeOver` and the
// time that `giveLateOpponentTime` leaves.
constexpr float AdditionalOverTime = 30, AdditionalSuperBallTime = 13, AdditionalPacketReceiveBonusTime = 15;
/// Stands for a pick that never came.
constexpr float NeverPicked = 99;

const char* text(bool value) { return value ? "True" : "False"; }

}

/// False: the app was away when the clock ran out.
bool HumanPlayerView::isOverdue(const Clock& clock) const {
    // Up to 0.25 s past the end still counts as on time. A clock of 30 s gives false at 30.1 and
    // true at 42, which it can reach when `onApplicationPause` adds the time away. Without a clock
    // the answer is true.
    if (clock && clock->ElapsedTimeInSeconds() <= clock->DurationInSecnods() + DeletionReturnTime) return false;
    if (clock) Log::Info("OverTime timer passed with " + Engine::ToText(clock->ElapsedTimeInSeconds()));
    return true;
}

void HumanPlayerView::askConnection(std::function<void(bool)> answered) {
    const auto test = AddDependant(GameDisconnectionManager->CheckIfGameHasValidConnection());
    _pendingConnectionTest = test;
    // The answer comes later, so the match may have ended in the meantime. It is then dropped, and
    // `answered` needn't test for that again.
    On(test->Arrived, [this, answered = std::move(answered)](bool isValid) {
        if (!GameDisconnectionManager->GameEnded()) answered(isValid);
    });
}

// ---- a pick that takes too long

void HumanPlayerView::checkPick(bool isBowler) {
    // The checks go from this player's faults to the opponent's: time away first, then his own
    // connection. Only with a valid one can the opponent's absence count as a win.
    if (GameDisconnectionManager->GameEnded()) return;
    Log::Error("HumanPlayerView.checkConnectivityFromSelectionTimer => Connectivity timer reached");
    if (isOverdue(TotalCharacterSelectionTimer)) return GameDisconnectionManager->DisconnectFromTimeout("Selection Timer + too long");
    askConnection([this, isBowler](bool isValid) {
        if (!isValid) return GameDisconnectionManager->DisconnectFromTimeout("Selection Timer + No Valid Connection");
        if (GameDisconnectionManager->IsPlayerOnlyOneLeftInGame()) {
            (isBowler ? OpponentBowlerSelectionTimings : OpponentBatterSelectionTimings).push_back(NeverPicked);
            return GameDisconnectionManager->DisconnectAndGiveWin("Selection Timer + Only Player Remaining");
        }
        // A pick may still be on its way, so two more seconds pass before the lists are compared.
        _extraCheck = start(2, isBowler ? "Extra wait bowler select check" : "Extra wait bat select check", [this, isBowler](Tech::Timer&) { judgePick(isBowler); });
    });
}

// The size of each list is compared with the over number. In over 2, a single own pick is this
// player's timeout, even if the opponent is late too. Two own picks against one give the win, and
// two on both sides mean that the late pick has arrived.
void HumanPlayerView::judgePick(bool isBowler) {
    const std::size_t over = runner().GameModel.CurrentOver;
    const auto& mine = isBowler ? PreviousBowlerIDs : PreviousBatIDs;
    auto& theirs = isBowler ? PreviousOpponentBowlerIDs : PreviousOpponentBatIDs;
    if (mine.size() != over) return GameDisconnectionManager->DisconnectFromTimeout(isBowler ? "Selection Timer + No Bowler Selected" : "Selection Timer + No Batter Selected");
    if (theirs.size() >= over) return;
    if (isBowler) {
        theirs.push_back(0);
        OpponentBowlerSelectionTimings.push_back(NeverPicked);
    }
    OpponentBatterSelectionTimings.push_back(NeverPicked);
    GameDisconnectionManager->DisconnectAndGiveWin(isBowler ? "Selection Timer + Bowler Selected" : "Selection Timer + Batter Selected");
}

/// Tells the player that the other side is waited for, and takes it back.
void HumanPlayerView::watchPicks() {
    // A live check means that the chain already runs, and a second call must not start another
    // beside it.
    if (_connectivityCheck && !_connectivityCheck->IsDeleted()) return;
    _connectivityCheck = start(3, "Connectivity Check Timer", [this](Tech::Timer&) {
        const bool isWaitingShown = Globals::PopUps->IsShowing(PopUpScreenType::NetworkWaiting);
        const bool isOn = _gameRunning && runner().IsRunning();
        if (isWaitingShown && (!isOn || Server->IsConnected())) Globals::PopUps->DismissCurrentPopup();
        if (isOn && !Server->IsConnected() && !Globals::PopUps->CurrentPopUp) Globals::PopUps->Show(PopUpScreenType::NetworkWaiting);
        // The old timer must be stopped before `watchPicks` is called, because the guard there
        // returns while `_connectivityCheck` is alive, and the chain of three-second checks would
        // end.
        stop(_connectivityCheck);
        if (isOn) watchPicks();
    });
}

// ---- an over that takes too long

void HumanPlayerView::checkOver(const Tech::Timer& clock, std::uint32_t over) {
    if (GameDisconnectionManager->GameEnded()) return;
    Log::Error("HumanPlayerView.checkConnectivityTimer => Connectivity timer reached with timer at " + Engine::ToText(clock.ElapsedTimeInSeconds()));
    DoingEarlyRoundEnds = true;
    if (isOverdue(TotalOverTimer)) return GameDisconnectionManager->DisconnectFromTimeout("Round Timer + too long");
    askConnection([this, over](bool isValid) {
        if (!isValid) return GameDisconnectionManager->DisconnectFromTimeout("Round Timer + No Valid Connection");
        if (GameDisconnectionManager->IsPlayerOnlyOneLeftInGame()) return GameDisconnectionManager->DisconnectAndGiveWin("Round TImer + Only Player Remaining");
        const auto& game = runner().GameModel;
        // The current ball has no score yet, so only that ball is ended and nobody is judged. With
        // 6 rounds and turn 4 unscored, `EndRoundEarly(4)` runs; at turn 7, or in a super ball,
        // the over itself is judged.
        if (!game.InSuperBall && !RoundsToScores.contains(game.CurrentTurn) && game.CurrentTurn <= game.Mode().NumberOfRounds) return EndRoundEarly(game.CurrentTurn);
        waitAndJudgeOver(over);
    });
}

void HumanPlayerView::waitAndJudgeOver(std::uint32_t over, bool isLast) {
    _extraCheck = start(isLast ? AdditionalPacketReceiveBonusTime : 2, "Extra wait end of over timer", [=, this](Tech::Timer&) { judgeOver(over, isLast); });
}

void HumanPlayerView::judgeOver(std::uint32_t over, bool isLast) {
    const auto& opponent = *runner().GetTarvelOpponent();
    const auto has = [over](const auto& overs) { return std::find(overs.begin(), overs.end(), over) != overs.end(); };
    const bool isDone = has(OversCompleted), isOpponentDone = has(opponent.OversCompleted), isReady = GameIsReadyToContinue, isOpponentReady = opponent.GameIsReadyToContinue;
    if (isReady && isOpponentReady) return;
    // Who has batted may still watch the other's last balls. Of the opponent nobody sees it: he has his time once.
    if (!isReady && isDone && isOpponentDone && SplitScreenSequence->SequenceIsRunning()) return waitAndJudgeOver(over);
    // The opponent has finished but isn't known to be ready, so he gets 15 s more. The next call
    // then has `isLast` set, which closes this branch and leads to the win.
    if (isReady && isOpponentDone && !isLast) return waitAndJudgeOver(over, true);
    if (isReady || (isDone && isOpponentDone))
        Log::Error(std::string("Stuck during connectivity where player continue = ") + text(isReady) + " and opponent continue = " + text(isOpponentReady));
    else
        Log::Error(std::string("Stuck during connectivity where player over = ") + text(isDone) + " and opponent over = " + text(isOpponentDone));
    // A ready player has done his part, and so has one who finished while the opponent didn't. If
    // this side hasn't finished, or both have and it never became ready, the fault is taken to lie
    // here.
    if (isReady || (isDone && !isOpponentDone)) return GameDisconnectionManager->DisconnectAndGiveWin("Round Timer + no opponent over complete");
    GameDisconnectionManager->DisconnectFromTimeout(isDone ? "Round Timer + player continue incomplete" : "Round Timer + player round incomplete");
}

/// The over's clock may have run out in the middle of a ball, and nobody else notices when the opponent never ends his over.
void HumanPlayerView::watchOpponentsOver(std::uint32_t over) {
    const auto runs = [](const Clock& clock) { return clock && !clock->IsDeleted(); };
    // An over clock, an extra wait or a connection test can bring a verdict by itself, so this
    // wait starts only when none of them is active.
    if (!hasTimeLimits() || runs(TotalOverTimer) || runs(_extraCheck) || _pendingConnectionTest) return;
    _extraCheck = start(AdditionalOverTime, "Extra wait end of over timer", [this, over](Tech::Timer& clock) { checkOver(clock, over); });
}

Routine HumanPlayerView::watchConnection() {
    while (true) {
        const auto test = AddDependant(GameDisconnectionManager->CheckIfGameHasValidConnection());
        if (!test->IsDeleted()) co_yield test;
        const float late = runner().GameModel.InSuperBall ? AdditionalSuperBallTime : AdditionalOverTime;
        // A test without an answer says nothing. With 30 s or less left, or 13 in a super ball,
        // both results are raised: an invalid connection as true, a valid one as false.
        if (test->HasValueBeenSet && TotalOverTimer && !TotalOverTimer->IsDeleted() && TotalOverTimer->RemainingTimeInSeconds() <= late)
            PlayerConnectivityIssues.Raise(!test->Value);
        co_yield Tech::Milliseconds(5000);
    }
}

/// Something has come from the opponent: he is still there. Once a match.
void HumanPlayerView::giveLateOpponentTime() {
    if (!_gameRunning || _doneExtraBonusTime) return;
    if (std::find(OversCompleted.begin(), OversCompleted.end(), runner().GameModel.CurrentOver) == OversCompleted.end()) return;
    if (!TotalOverTimer || TotalOverTimer->IsDeleted() || TotalOverTimer->RemainingTimeInSeconds() > 10) return;
    // The elapsed time is set, not the remaining: a 60 s clock goes to 45 s and has 15 left. At
    // most 10 were left before, so this can't shorten the wait.
    TotalOverTimer->UpdateTimer(TotalOverTimer->DurationInMilliSeconds() - AdditionalPacketReceiveBonusTime * 1000);
    _doneExtraBonusTime = true;
}

// ---- time away

void HumanPlayerView::onApplicationPause(bool paused) {
    if (!GameModel->GameRunner || !hasTimeLimits() || !GameDisconnectionManager) return;
    if (paused) {
        _awaySince = Engine::Clock::Uptime();
        return;
    }
    const auto seconds = static_cast<float>(Engine::Clock::Uptime() - _awaySince);
    DidDoBackgroundDisconnect = true;
    // The time away counts as elapsed. At 20 of 30 s, 12 s away give 32, which `isOverdue` can
    // tell from a normal end.
    for (const auto& clock : {TotalOverTimer, TotalCharacterSelectionTimer})
        if (clock && !clock->IsDeleted()) clock->UpdateTimer(clock->ElapsedTimeInMilliSeconds() + seconds * 1000);
    GameDisconnectionManager->UpdateBackgroundTime(seconds); // last: it may end the match
}

}
