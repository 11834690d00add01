#pragma once
#include "logic/core/end_clock.h"
#include "logic/game/connection/local_side.h"
#include "logic/game/game_mode.h"
#include "logic/networking/base_server.h"
#include "logic/screens/models/game_screen_model.h"

namespace Logic {

/// The clocks of the picks and of the over. No server decides a match: each device notices by itself that the exchange has stalled, and
/// judges who is to blame. The verdict goes to the `GameDisconnectionHandler`. One for each match, owned by the local player's side.
class MatchClocks final : public Tech::Service {
public:
    /// From the player's word that he is ready to the celebration.
    bool GameRunning = false;

    MatchClocks(LocalSide& side, Engine::Ref<GameScreenModel> match, Engine::Ref<IServer> server, ModeType mode)
        : Service("Match Clocks"), _side(side), _match(std::move(match)), _server(std::move(server)), _mode(mode) {}

    /// In a new player's first match nobody hurries him.
    bool HasTimeLimits() const { return _mode != ModeType::FirstMatchMode; }

    // From the first pick of an over to its start the player is told when the connection is gone.
    void WatchPicks();
    void StopWatchingPicks() { EndClock(_connectivityCheck); }
    void StartPick(bool isBowler);
    void EndPick();

    void StartOver();
    /// `isHeld`: it waits until the opponent's over has been shown.
    void StartSuperBall(bool isHeld);
    /// Late in an over the player is told when the connection is in trouble.
    void WatchConnection();
    /// The over's clock may have run out in the middle of a ball, and nobody else notices when the opponent never ends his over.
    void WatchOpponentsOver(std::uint32_t over);
    /// Something has come from him: he is still there.
    void GiveLateOpponentTime();
    void EndOver();
    /// The judgement that is under way, if any.
    void EndChecks();
    void EndAll();

    /// Time away counts.
    void OnApplicationPause(bool paused);

private:
    using Clock = Engine::Ref<Tech::Timer>;
    Clock start(float seconds, const std::string& name, std::function<void(Tech::Timer&)> elapsed);
    void startOverClock(float seconds);
    bool isOverdue(const Clock& clock) const;
    void askConnection(std::function<void(bool)> answered);

    void checkPick(bool isBowler);
    void judgePick(bool isBowler);
    void checkOver(const Tech::Timer& clock, std::uint32_t over);
    void waitAndJudgeOver(std::uint32_t over, bool isLast = false);
    void judgeOver(std::uint32_t over, bool isLast);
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
    bool _doneExtraBonusTime = false;
    /// `Engine::Clock::Uptime`, which no player can set.
    double _awaySince = 0;
};

}
