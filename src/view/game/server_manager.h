#pragma once
#include "logic/game/opponents/base_client_game_creator.h"
#include "logic/networking/match_packets.h"

namespace View {

/// The way into every match: its settings, its server and who makes the opponent. Lives as long as the game, and holds the one server.
class ServerManager final : public Tech::Service {
public:
    /// Held from the moment it is made, also while it connects. Ask `IsConnected` of it for the transport's state.
    Engine::Ref<Logic::IServer> Server;
    bool IsConnectedToServer() const { return Server != nullptr; }

    Engine::Ref<Logic::GameSettings> CreateGameSettings(const Engine::Ref<Logic::Stadium>& stadium);
    /// The mode may override the kind. Deleting the future gives the attempt up.
    Engine::Ref<Tech::Future<Logic::ConnectToServerResponse>> AttemptToConnectToServer(Logic::ServerType serverType, Engine::Ref<Logic::GameSettings> gameSettings);
    /// A new one, not started, for the server that is connected; an error without one.
    Engine::Ref<Logic::IGameCreator> GetGameCreator(const Engine::Ref<Logic::GameSettings>& gameSettings);
    /// When that has ended, with all that could still mind.
    void DisconnectAfter(Tech::Transient& section);

private:
    static constexpr std::uint32_t ClientVersion = 14;

    Tech::Routine connect(Logic::ServerType asked, Engine::Ref<Logic::GameSettings> gameSettings, Engine::Ref<Tech::Future<Logic::ConnectToServerResponse>> result);
    void cleanUpServer();
};

}
