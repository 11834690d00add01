#pragma once
#include "logic/game/opponents/base_client_game_creator.h"
#include "logic/networking/match_packets.h"

namespace Logic {

/// Connects to a match server and provides game creators. There is one instance.
struct IMatchEntry {
    /// Set while the game runs.
    static inline IMatchEntry* Instance = nullptr;

    virtual ~IMatchEntry() = default;
    /// Set as soon as it is created, even if it isn't connected yet. Its own `IsConnected` returns the state of the connection.
    Engine::Ref<IServer> Server;
    bool IsConnectedToServer() const { return Server != nullptr; }

    /// The mode in `gameSettings` can override `serverType`. To cancel the attempt, delete the future.
    virtual Engine::Ref<Tech::Future<ConnectToServerResponse>> AttemptToConnectToServer(Logic::ServerType serverType,
                                                                                        Engine::Ref<GameSettings> gameSettings) = 0;
    /// Returns a new game creator for the current server. Throws if there is no server.
    virtual Engine::Ref<BaseClientGameCreator> GetGameCreator(const Engine::Ref<GameSettings>& gameSettings) = 0;
};

}
