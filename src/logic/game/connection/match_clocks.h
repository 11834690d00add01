#pragma once
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "logic/core/end_clock.h"
#include "logic/game/connection/local_side.h"
#include "logic/game/game_mode.h"
#include "logic/networking/base_server.h"
#include "logic/screens/models/game_screen_model.h"

namespace Logic {

/// The time limits for picks and overs. No server supervises a match, so each device detects by itself that a match has stalled, and decides which
/// player has caused it. `GameDisconnectionHandler` then ends the match. Each match has its own object, owned by the local player's view.
class MatchClocks final : public Tech::Service {
public:
    /// Time limit of an over in seconds, including the time to load the cricketers. Must be the same on both devices of a match. Other code derives
    /// its limits from this value.
    static constexpr float OverSeconds = 93.2f;

    /// True from the moment when the player is ready for the match until the celebration after the match.
    bool GameRunning = false;

    MatchClocks(LocalSide& side, Engine::Ref<GameScreenModel> match, Engine::Ref<IServer> server, ModeType mode)
        : Service("Match Clocks"), _side(side), _match(std::move(match)), _server(std::move(server)), _mode(mode) {}

    /// False in a new player's first match.
    bool HasTimeLimits() const { return _mode != ModeType::FirstMatchMode; }

    // Between `WatchPicks` and `StopWatchingPicks`, a waiting pop-up is shown while the connection is lost.
    void WatchPicks();
    void StopWatchingPicks();
    /// Call it after sending the packet for which the opponent's device waits before its next pick.
    void LetOpponentContinue();
    /// Seconds for which the opponent may already have continued with the next pick, because this device was away until just now. 0 against a bot.
    float SecondsBehind() const;
    /// Call it when the match continues with the next pick. Returns the length of the pause before the pick: `seconds`, or less if the opponent may
    /// have continued earlier, but at least `shortest`.
    float BeginPause(float seconds, float shortest);
    /// The player's time for a pick that begins now, in seconds. Shorter than usual if the opponent would otherwise claim the win.
    float SecondsLeftForPick() const;
    void StartPick(bool isBowler);
    void EndPick();

    /// Starts the over's timer. Call it before the cricketers are loaded, because the time limit of the over includes the loading.
    void StartOver();
    /// Call it before the first ball. Starts to check the connection every few seconds, and raises `LocalSide::PlayerConnectivityIssues`.
    void StartBalls();
    /// `isHeld` true: the super ball must first wait until the opponent's over has been replayed. Call this function again after the wait.
    void StartSuperBall(bool isHeld);
    /// Call it when the local player's over has ended. If the over's timer has already elapsed, starts another timer that limits the wait for the
    /// opponent's over.
    void WatchOpponentsOver(std::uint32_t over);
    /// Call it when the opponent's shot or the score of his ball has arrived. If the local player has batted and the over's time limit is near,
    /// extends it, so that the opponent can finish his over.
    void GiveLateOpponentTime();
    /// True if so little time of the over is left that a lost connection must be shown.
    bool IsNearLimit() const;
    /// True if a human opponent has waited long enough. This device must then continue, even if it is still replaying his balls.
    bool MustGoOn() const;
    void EndOver();
    /// Cancels the running connection check that a late pick or over has started.
    void EndChecks();
    void EndAll();

    /// Adds the time that the app was in the background to the timers.
    void OnApplicationPause(bool paused);
    void Update() override;

private:
    using Clock = Engine::Ref<Tech::Timer>;
    Clock start(float seconds, const std::string& name, std::function<void(Tech::Timer&)> elapsed);
    void startOverClock(float seconds);
    static bool isOverdue(const Tech::Timer& clock);
    void askConnection(std::function<void(bool)> answered);
    bool isAgainstPerson() const { return _server->ServerType() == ServerType::RoomService; }
    /// True if a player could win the match with this over.
    bool isDecisive() const;

    void checkPick(const Tech::Timer& clock, bool isBowler);
    void judgePick(bool isBowler);
    void comparePicks(bool isBowler);
    void checkOver(const Tech::Timer& clock, std::uint32_t over);
    void waitAndJudgeOver(std::uint32_t over, float seconds);
    bool mayReturn() const;
    void waitForReturn(std::uint32_t over);
    void loseWithoutConnection();
    void judgeOver(std::uint32_t over);
    void compareOvers(std::uint32_t over);
    Tech::Routine watchConnection();

    ClientGameRunner& runner() const { return *_match->GameRunner; }
    GameDisconnectionHandler& handler() const { return *_side.GameDisconnectionManager; }

    LocalSide& _side;
    const Engine::Ref<GameScreenModel> _match;
    const Engine::Ref<IServer> _server;
    const ModeType _mode;
    Clock _extraCheck, _connectivityCheck;
    Tech::Link<Tech::Future<bool>> _pendingConnectionTest;
    Engine::Ref<Tech::Coroutine> _connectionWatch;
    bool _doneExtraBonusTime = false, _hasWaitedForReturn = false, _hasWaitedForReady = false, _hasAskedAgain = false;
    /// `_awaySince`: when the app went to the background. `_overLateSince`: when the over's timer elapsed; 0 before. Both are times of
    /// `Engine::Clock::Uptime`, which the player can't change.
    double _awaySince = 0, _overLateSince = 0;
    /// The last time in which this device received no packets, because it was suspended, frozen or disconnected. `_absentUntil` -100: never.
    double _absentSince = 0, _absentUntil = -100;
    double _lastFrame = Engine::Clock::Uptime(), _missed = Engine::App::MissedSeconds();
    /// `_opponentFreeSince`: the earliest time at which the opponent can have continued with the next pick. `_pickBegins`: when the next pick
    /// normally begins. `_pickDue`: when this device must have sent it.
    double _opponentFreeSince = 0, _pickBegins = 0, _pickDue = 0;
    /// True: the packet for which the opponent waits was sent offline, so it leaves this device only after a reconnect.
    bool _isOpponentHeld = false;
};

}
