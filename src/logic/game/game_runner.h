#pragma once
#include "logic/analytics/analytics_types.h"
#include "logic/game/game_model.h"
#include "logic/game/sides/base_player_view.h"

namespace Logic {

struct StartOfOverData {
    std::uint32_t OverNumber = 0;
};
struct StartOfRoundData {
    std::uint32_t RoundNumber = 0;
};
struct EndOfGameData {
    Engine::Ref<PlayerData> Winner;
};

struct GameRunnerSettings {
    std::string GameID;
    std::vector<Engine::Ref<IPlayerView>> PlayerViews;
    Engine::Ref<IPlayerView> HumanPlayerView;
    Engine::Ref<Tech::ILogger> Logger;
};

/// Runs one match on this device. In an online match, both devices do this, and stay in step because they wait for the same packets. Derived classes
/// define which packets. Deletes itself at the end of the match.
class GameRunner : public Tech::Service {
public:
    // Listed in the order in which a match raises them.
    Engine::Event<bool> GameStarted;
    /// Raised when both players have picked their cards. The score model is the first listener.
    Engine::Event<const StartOfOverData&> OverStarted;
    Engine::Event<const StartOfRoundData&> RoundStarted;
    /// Raised for either player's ball once its score is known.
    Engine::Event<const PlayerData&, const RoundScore&> PlayerRoundScoreReceived;
    /// Raised after the local player's ball. The opponent may still be playing his.
    Engine::Event<const EndOfRoundData&> RoundFinished;
    Engine::Event<> SuperBall;
    Engine::Event<const EndOfOverData&> OverFinished;
    Engine::Event<const EndOfGameData&> GameFinished;

    const std::string GameID;
    const Engine::Ref<Tech::ILogger> Logger;
    /// Deleted with the runner, unless `TakeOwnershipOfPlayers` gives them another owner. After that, check that a view isn't deleted before you use
    /// it.
    const std::vector<Engine::Ref<IPlayerView>> Players;
    const Engine::Ref<IPlayerView> HumanPlayerView;
    Logic::GameModel GameModel;

    bool IsRunning() const { return _isRunning; }
    Logic::Players GetPlayerData() const;
    std::vector<Engine::Ref<Transient>> TakeOwnershipOfPlayers(Transient& newParent);
    void ForceDestroyPlayers();
    /// Returns the opponent's view. Throws if there is none.
    const Engine::Ref<IPlayerView>& GetTarvelOpponent() const;
    bool IsOpponentGhost() const;
    /// The kind of opponent, for analytics and match records.
    MatchmakingResult GetMatchmakingResult() const;

    /// Fails if a view can't be loaded. `RunGame` then ends immediately, without a winner.
    Engine::Ref<Tech::Coroutine> LoadGame();
    Engine::Ref<Tech::Coroutine> RunGame();
    void Pause() override;
    void Resume() override;
    void StopGameDueToDisconnect(bool isGameFinished, const Engine::Ref<PlayerData>& winningPlayer);

protected:
    GameRunner(Engine::Ref<GameSettings> gameSettings, GameRunnerSettings gameRunnerSettings, std::string name);
    void Start() override;

    // Each returned coroutine ends with its step of the match. The steps have no timeouts; `MatchClocks` ends a match that has stalled.
    virtual Engine::Ref<Tech::Coroutine> WaitForGameToStart() = 0;
    virtual Engine::Ref<Tech::Coroutine> WaitForBowlerSelections() = 0;
    virtual Engine::Ref<Tech::Coroutine> WaitForBatSelections() = 0;
    virtual Engine::Ref<Tech::Coroutine> StartOver(std::uint32_t currentOver) = 0;
    virtual Engine::Ref<Tech::Coroutine> WaitForOverEndMessages() = 0;
    virtual Engine::Ref<Tech::Coroutine> WaitForGameContinueMessages() = 0;

    using Steps = std::vector<Engine::Ref<Transient>>;
    /// The returned barrier is deleted when all `steps` are. If they already are, it is returned deleted.
    Engine::Ref<Tech::Barrier> waitForAll(const Steps& steps, const std::string& name = "Barrier");
    /// Throws the exception that has ended one of the `steps`. Call it after `waitForAll`, which also ends if a step has failed.
    static void throwIfBrokenOff(const Steps& steps);
    bool isHuman(const IPlayerView& view) const { return view.PlayerData->PlayerSessionID == HumanPlayerView->PlayerData->PlayerSessionID; }

private:
    Tech::Routine loadGame();
    Tech::Routine runGame();
    Tech::Routine runOvers();
    Tech::Routine runOver();
    Tech::Routine runSuperBall();
    Engine::Ref<Tech::Barrier> runRound();
    void startRound();
    void setPlayerScore(const PlayerData& player, const RoundScore& roundScore);
    void log(const std::string& step, std::uint32_t number) const;

    bool isPaused() const { return ServiceState() == State::Paused; }

    bool _isRunning = false;
    Engine::Ref<Tech::Coroutine> _loading;
};
using IGameRunner = GameRunner;

}
