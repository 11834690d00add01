#pragma once
#include "logic/game/client_game_runner.h"
#include "logic/networking/lobby_packets.h"

namespace Logic {

/// The result of `CreateGame`: a runner or an error.
struct GameCreationResult {
    ServerError Error = ServerError::None;
    Engine::Ref<Logic::GameRunner> GameRunner;
};
using GameFuture = Engine::Ref<Tech::Future<GameCreationResult>>;

/// Creates the view of each player in a match.
struct IPlayerViewFactory {
    virtual ~IPlayerViewFactory() = default;
    virtual Engine::Ref<IPlayerView> Create(const Engine::Ref<PlayerData>& player) = 0;
    /// Deletes the view that was created for the local player.
    virtual void ClearData() = 0;
};

/// Base of all classes that create a match: they find an opponent or create a bot, and then create a view for each player and the match's runner. The
/// creator doesn't own these objects, so the match continues if the creator is deleted.
class BaseClientGameCreator : public Tech::Transient {
public:
    Engine::Event<const Logic::PlayerData&> PlayerJoinedLobby, PlayerLeftLobby;

    BaseClientGameCreator(Engine::Ref<IServer> server, Engine::Ref<Logic::PlayerData> playerData, Engine::Ref<Logic::GameSettings> gameSettings,
                          Engine::Ref<IPlayerViewFactory> playerViewFactory, std::int32_t playerTrophyCount);

    /// If `CreateGame` has no result yet, also deletes the view that was created for the local player.
    void Delete() override;
    /// The local player first, then the opponent.
    const Logic::Players& Players() const { return _players; }
    void AddPlayer(const Engine::Ref<Logic::PlayerData>& player);
    void RemovePlayer(const Logic::PlayerData& player);
    /// Call it only once. First subscribe to `PlayerJoinedLobby` and `PlayerLeftLobby`, because a player may already join during this call.
    GameFuture CreateGame();
    /// Creates the runner from the complete data of a match.
    virtual Engine::Ref<GameRunner> CreateGameRunner(const GameData& gameData);

protected:
    /// Finds the opponent, and adds both players to `Players`. Sets `isConnected` to false if there is no opponent. `OnAllPlayersDataReceived`
    /// creates the match; most derived classes call it at the end of this coroutine.
    virtual Tech::Routine createOrJoinRoom(Engine::Ref<Tech::Future<bool>> isConnected) = 0;
    virtual void onConnectionResult(bool isConnected);
    virtual void onClientDisconnected();
    void OnAllPlayersDataReceived();
    /// Sets the result of `CreateGame`. Later results are ignored.
    void setCreateGameFutureIfPossible(GameCreationResult result);
    bool isCreating() const { return _createGameFuture && !_createGameFuture->IsDeleted(); }
    /// Returns a new record with the current data of the saved profile.
    static Engine::Ref<Logic::PlayerData> localPlayer();
    void addLocalPlayer() { AddPlayer(localPlayer()); }
    /// Returns the criteria for an opponent: he must play at the same stadium, and have a similar number of trophies. The player's highest stadium
    /// determines the allowed difference.
    MatchmakingData matchmakingData() const;
    /// Returns the seconds until the bot may be shown as the opponent; 0 or less: immediately.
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
