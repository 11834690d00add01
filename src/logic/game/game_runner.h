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

/// The loop of one match on one device. Each device runs its own; they stay in step because both wait for the same messages. Which, a
/// derived class knows. Deletes itself when the match is over.
class GameRunner : public Tech::Service {
public:
    // In the order in which they come in a match.
    Engine::Event<bool> GameStarted;
    /// Both sides have picked. The score model hears of it first.
    Engine::Event<const StartOfOverData&> OverStarted;
    Engine::Event<const StartOfRoundData&> RoundStarted;
    /// Either side's ball, when its score is known.
    Engine::Event<const PlayerData&, const RoundScore&> PlayerRoundScoreReceived;
    /// The local player's ball; the other side's may still be under way.
    Engine::Event<const EndOfRoundData&> RoundFinished;
    Engine::Event<> SuperBall;
    Engine::Event<const EndOfOverData&> OverFinished;
    Engine::Event<const EndOfGameData&> GameFinished;

    const std::string GameID;
    const Engine::Ref<Tech::ILogger> Logger;
    /// They end with the runner until another owner takes them. Ask whether one still exists before using it afterwards.
    const std::vector<Engine::Ref<IPlayerView>> Players;
    const Engine::Ref<IPlayerView> HumanPlayerView;
    Logic::GameModel GameModel;

    bool IsRunning() const { return _isRunning; }
    Logic::Players GetPlayerData() const;
    std::vector<Engine::Ref<Transient>> TakeOwnershipOfPlayers(Transient& newParent);
    void ForceDestroyPlayers();
    /// The first view of another player; an error without one.
    const Engine::Ref<IPlayerView>& GetTarvelOpponent() const;
    bool IsOpponentGhost() const;
    /// What analytics and the match record call this kind of opponent.
    MatchmakingResult GetMatchmakingResult() const;

    /// Breaks off when a view could not load; `RunGame` ends at once then, without a winner.
    Engine::Ref<Tech::Coroutine> LoadGame();
    Engine::Ref<Tech::Coroutine> RunGame();
    void Pause() override;
    void Resume() override;
    void StopGameDueToDisconnect(bool isGameFinished, const Engine::Ref<PlayerData>& winningPlayer);

protected:
    GameRunner(Engine::Ref<GameSettings> gameSettings, GameRunnerSettings gameRunnerSettings, std::string name);
    void Start() override;

    // Each is deleted when its step is done. None has a time-out of its own.
    virtual Engine::Ref<Tech::Coroutine> WaitForGameToStart() = 0;
    virtual Engine::Ref<Tech::Coroutine> WaitForBowlerSelections() = 0;
    virtual Engine::Ref<Tech::Coroutine> WaitForBatSelections() = 0;
    virtual Engine::Ref<Tech::Coroutine> StartOver(std::uint32_t currentOver) = 0;
    virtual Engine::Ref<Tech::Coroutine> WaitForOverEndMessages() = 0;
    virtual Engine::Ref<Tech::Coroutine> WaitForGameContinueMessages() = 0;

    using Steps = std::vector<Engine::Ref<Transient>>;
    /// Deleted when all of them are, at once when that is the case already.
    Engine::Ref<Tech::Barrier> waitForAll(const Steps& steps, const std::string& name = "Barrier");
    /// After the wait, which an error ends too: what a side did by half has no result, so the match ends with it.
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
