#pragma once
#include "logic/game/opponents/base_client_game_creator.h"
#include "logic/networking/match_packets.h"

namespace Logic {

/// Connects to the server of a match, and provides the objects that create matches.
struct IMatchEntry {
    /// The only instance, which exists as long as the app runs.
    static inline IMatchEntry* Instance = nullptr;

    virtual ~IMatchEntry() = default;
    /// The server of the current match or search; null if there is none. The server may still be connecting.
    Engine::Ref<IServer> Server;
    bool IsConnectedToServer() const { return Server != nullptr; }

    /// Some modes in `gameSettings` override `serverType`. To cancel the attempt, delete the future.
    virtual Engine::Ref<Tech::Future<ConnectToServerResponse>> AttemptToConnectToServer(Logic::ServerType serverType,
                                                                                        Engine::Ref<GameSettings> gameSettings) = 0;
    /// Returns a new game creator for the current server. Throws if there is no server.
    virtual Engine::Ref<BaseClientGameCreator> GetGameCreator(const Engine::Ref<GameSettings>& gameSettings) = 0;
};

}
