#pragma once
#include "logic/game/opponents/base_client_game_creator.h"
#include "logic/networking/match_packets.h"

namespace Logic {

/// The way into a match, as the search for an opponent needs it. The game has one.
struct IMatchEntry {
    /// Set as long as the game runs.
    static inline IMatchEntry* Instance = nullptr;

    virtual ~IMatchEntry() = default;
    /// Held from the moment it is made, also while it connects. Ask `IsConnected` of it for the transport's state.
    Engine::Ref<IServer> Server;
    bool IsConnectedToServer() const { return Server != nullptr; }

    /// The mode may override the kind. Deleting the future gives the attempt up.
    virtual Engine::Ref<Tech::Future<ConnectToServerResponse>> AttemptToConnectToServer(Logic::ServerType serverType,
                                                                                        Engine::Ref<GameSettings> gameSettings) = 0;
    /// A new one, not started, for the server that is connected; an error without one.
    virtual Engine::Ref<BaseClientGameCreator> GetGameCreator(const Engine::Ref<GameSettings>& gameSettings) = 0;
};

}
