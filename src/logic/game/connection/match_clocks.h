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
    /// An over, with the loading of its players. What else depends on it is counted from here; both devices of a match must agree on it.
    static constexpr float OverSeconds = 93.2f;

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

    /// From here on its clock counts, also while its players still load.
    void StartOver();
    /// The first ball may come. Late in the over the player is told when the connection is in trouble.
    void StartBalls();
    /// `isHeld`: it waits until the opponent's over has been shown.
    void StartSuperBall(bool isHeld);
    /// The over's clock may have run out in the middle of a ball, and nobody else notices when the opponent never ends his over.
    void WatchOpponentsOver(std::uint32_t over);
    /// Something has come from him: he is still there.
    void GiveLateOpponentTime();
    /// A person has waited long enough: what is still shown must not hold him up.
    bool MustGoOn() const;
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
    static bool isOverdue(const Tech::Timer& clock);
    void askConnection(std::function<void(bool)> answered);
    bool isAgainstPerson() const { return _server->ServerType() == ServerType::RoomService; }
    /// Whoever wins this over may have won the match.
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
    /// `Engine::Clock::Uptime`, which no player can set. The over's: since its clock has run out, 0 before.
    double _awaySince = 0, _overLateSince = 0;
};

}
