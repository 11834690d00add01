#pragma once
#include "logic/game/client_game_runner.h"
#include "logic/networking/lobby_packets.h"

namespace Logic {

/// The one result of a creation: a runner, or what went wrong.
struct GameCreationResult {
    ServerError Error = ServerError::None;
    Engine::Ref<Logic::GameRunner> GameRunner;
};
using GameFuture = Engine::Ref<Tech::Future<GameCreationResult>>;

/// Makes each participant's side of a match.
struct IPlayerViewFactory {
    virtual ~IPlayerViewFactory() = default;
    virtual Engine::Ref<IPlayerView> Create(const Engine::Ref<PlayerData>& player) = 0;
    /// Drops the view that was prepared for this device's player.
    virtual void ClearData() = 0;
};

/// Turns the wish for a match into a runner that can be loaded: finds or makes the opponent and builds a view for each player. Which
/// opponent, a derived class knows. Runner and views aren't the creator's: deleting it afterwards leaves the match alone.
class BaseClientGameCreator : public Tech::Transient {
public:
    Engine::Event<const Logic::PlayerData&> PlayerJoinedLobby, PlayerLeftLobby;

    BaseClientGameCreator(Engine::Ref<IServer> server, Engine::Ref<Logic::PlayerData> playerData, Engine::Ref<Logic::GameSettings> gameSettings,
                          Engine::Ref<IPlayerViewFactory> playerViewFactory, std::int32_t playerTrophyCount);

    /// Before it could report, the view that was prepared for this device's player goes with it.
    void Delete() override;
    /// This device's player first, then the opponent.
    const Logic::Players& Players() const { return _players; }
    void AddPlayer(const Engine::Ref<Logic::PlayerData>& player);
    void RemovePlayer(const Logic::PlayerData& player);
    /// Once. Listen to the two events first: the first player joins inside the call.
    GameFuture CreateGame();
    /// From a complete description of the match.
    virtual Engine::Ref<GameRunner> CreateGameRunner(const GameData& gameData);

protected:
    /// Fills `Players`, tells `isConnected` whether there is an opponent, and ends in `OnAllPlayersDataReceived`.
    virtual Tech::Routine createOrJoinRoom(Engine::Ref<Tech::Future<bool>> isConnected) = 0;
    virtual void onConnectionResult(bool isConnected);
    virtual void onClientDisconnected();
    void OnAllPlayersDataReceived();
    /// Only the first result counts.
    void setCreateGameFutureIfPossible(GameCreationResult result);
    bool isCreating() const { return _createGameFuture && !_createGameFuture->IsDeleted(); }
    /// A record read afresh from the saved profile.
    static Engine::Ref<Logic::PlayerData> localPlayer();
    void addLocalPlayer() { AddPlayer(localPlayer()); }
    /// Whom this player looks for: at the match's stadium, as far around his trophies as his highest one says.
    MatchmakingData matchmakingData() const;
    /// Seconds until the opponent may be presented.
    static float remainingMatchupSeconds();

    const Engine::Ref<IServer> Server;
    const Engine::Ref<Logic::PlayerData> PlayerData;
    const Engine::Ref<Logic::GameSettings> GameSettings;
    const Engine::Ref<IPlayerViewFactory> PlayerViewFactory;
    const std::int32_t PlayerTrophyCount;

private:
    GameFuture _createGameFuture;
    Logic::Players _players;
};
using IGameCreator = BaseClientGameCreator;

}
