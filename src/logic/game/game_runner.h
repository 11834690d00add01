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

/// Runs one match on this device, and deletes itself at the end of the match. In an online match, each device has its own runner. Both runners stay
/// synchronised, because they wait for each other's packets. Derived classes define these packets.
class GameRunner : public Tech::Service {
public:
    // Listed in the order in which a match raises them.
    Engine::Event<bool> GameStarted;
    /// Raised when both players have picked their cards. The score model is the first listener, so the score of the over has already begun when other
    /// listeners are called.
    Engine::Event<const StartOfOverData&> OverStarted;
    Engine::Event<const StartOfRoundData&> RoundStarted;
    /// Raised when the score of a single ball arrives, for both players' balls. Not raised for a ball of the opponent if the scores of his whole over
    /// have arrived first.
    Engine::Event<const PlayerData&, const RoundScore&> PlayerRoundScoreReceived;
    /// Raised after the local player's ball. The opponent's ball may not have ended yet.
    Engine::Event<const EndOfRoundData&> RoundFinished;
    Engine::Event<> SuperBall;
    Engine::Event<const EndOfOverData&> OverFinished;
    Engine::Event<const EndOfGameData&> GameFinished;

    const std::string GameID;
    const Engine::Ref<Tech::ILogger> Logger;
    /// The views of both players. Deleted with the runner, unless `TakeOwnershipOfPlayers` gives them another owner. They can then be deleted
    /// earlier: check `IsDeleted` before you use them.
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

    /// Loads the views of both players. If that fails, `RunGame` ends immediately, without a winner.
    Engine::Ref<Tech::Coroutine> LoadGame();
    Engine::Ref<Tech::Coroutine> RunGame();
    void Pause() override;
    void Resume() override;
    void StopGameDueToDisconnect(bool isGameFinished, const Engine::Ref<PlayerData>& winningPlayer);

protected:
    GameRunner(Engine::Ref<GameSettings> gameSettings, GameRunnerSettings gameRunnerSettings, std::string name);
    void Start() override;

    // Each function starts a step of the match. The returned coroutine ends when the step is complete. The steps have no timeouts: `OpponentSearch`
    // limits the wait for the start, and `MatchClocks` detects later delays.
    virtual Engine::Ref<Tech::Coroutine> WaitForGameToStart() = 0;
    virtual Engine::Ref<Tech::Coroutine> WaitForBowlerSelections() = 0;
    virtual Engine::Ref<Tech::Coroutine> WaitForBatSelections() = 0;
    virtual Engine::Ref<Tech::Coroutine> StartOver(std::uint32_t currentOver) = 0;
    virtual Engine::Ref<Tech::Coroutine> WaitForOverEndMessages() = 0;
    virtual Engine::Ref<Tech::Coroutine> WaitForGameContinueMessages() = 0;

    using Steps = std::vector<Engine::Ref<Transient>>;
    /// The returned barrier is deleted as soon as all `steps` are deleted. This may already be the case when the function returns.
    Engine::Ref<Tech::Barrier> waitForAll(const Steps& steps, const std::string& name = "Barrier");
    /// Throws if a step was ended by an exception. Call it after `waitForAll`, which doesn't report failed steps.
    static void throwIfBrokenOff(const Steps& steps);
    bool isLocalPlayer(const IPlayerView& view) const { return view.PlayerData->PlayerSessionID == HumanPlayerView->PlayerData->PlayerSessionID; }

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
