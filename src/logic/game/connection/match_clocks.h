#pragma once
#include "logic/core/end_clock.h"
#include "logic/game/connection/local_side.h"
#include "logic/game/game_mode.h"
#include "logic/networking/base_server.h"
#include "logic/screens/models/game_screen_model.h"

namespace Logic {

/// The time limits for picks and overs. No server supervises a match: each device detects by itself that the match has stalled, and decides which
/// player has caused it. The result goes to the `GameDisconnectionHandler`. There is one for each match, owned by the local player's view.
class MatchClocks final : public Tech::Service {
public:
    /// Time limit of an over, including the loading of its players. Other limits are derived from it. It must be the same on both devices of a match.
    static constexpr float OverSeconds = 93.2f;

    /// True from the moment when the player is ready until the celebration at the end.
    bool GameRunning = false;

    MatchClocks(LocalSide& side, Engine::Ref<GameScreenModel> match, Engine::Ref<IServer> server, ModeType mode)
        : Service("Match Clocks"), _side(side), _match(std::move(match)), _server(std::move(server)), _mode(mode) {}

    /// False in a new player's first match.
    bool HasTimeLimits() const { return _mode != ModeType::FirstMatchMode; }

    // From the first pick until the start of the over, a pop-up is shown while the connection is lost.
    void WatchPicks();
    void StopWatchingPicks() { EndClock(_connectivityCheck); }
    void StartPick(bool isBowler);
    void EndPick();

    /// Starts the over's timer, which also runs while the over's players are loaded.
    void StartOver();
    /// Call it before the first ball. Starts to check the connection, for `LocalSide::PlayerConnectivityIssues`.
    void StartBalls();
    /// `isHeld`: the super ball must wait until the opponent's over has been replayed.
    void StartSuperBall(bool isHeld);
    /// Call it when the player's own over has ended. If the over's timer has already run out, this limits the wait for the end of the opponent's
    /// over.
    void WatchOpponentsOver(std::uint32_t over);
    /// Call it when a packet from the opponent shows that he is still playing. Extends the over's time if it has almost run out.
    void GiveLateOpponentTime();
    /// True if a human opponent has waited long enough, so that this device must continue even if it still replays his balls.
    bool MustGoOn() const;
    void EndOver();
    /// Cancels the current check of a pick or an over, if there is one.
    void EndChecks();
    void EndAll();

    /// Adds the time in the background to the timers.
    void OnApplicationPause(bool paused);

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
    void loseWithoutConnection(std::uint32_t over);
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
    /// `Engine::Clock::Uptime`, which the player can't change. `_overLateSince`: when the over's timer ran out; 0 before.
    double _awaySince = 0, _overLateSince = 0;
};

}
