#pragma once
#include "logic/game/lobby/match_entry.h"

namespace View {

/// Prepares matches: creates their settings, connects to their servers and returns their game creators. Exists as long as the app runs, and owns the
/// only server connection.
class ServerManager final : public Tech::Service, public Logic::IMatchEntry {
public:
    ServerManager() { Instance = this; }
    ~ServerManager() override { Instance = nullptr; }

    Engine::Ref<Logic::GameSettings> CreateGameSettings(const Engine::Ref<Logic::Stadium>& stadium);
    Engine::Ref<Tech::Future<Logic::ConnectToServerResponse>> AttemptToConnectToServer(Logic::ServerType serverType,
                                                                                       Engine::Ref<Logic::GameSettings> gameSettings) override;
    Engine::Ref<Logic::IGameCreator> GetGameCreator(const Engine::Ref<Logic::GameSettings>& gameSettings) override;
    /// Disconnects from the match's server, if there is one.
    void Disconnect();
    /// Disconnects when `section` has been deleted, so that no object of the section reacts to the disconnection.
    void DisconnectAfter(Tech::Transient& section);

private:
    Tech::Routine connect(Logic::ServerType asked, Engine::Ref<Logic::GameSettings> gameSettings,
                          Engine::Ref<Tech::Future<Logic::ConnectToServerResponse>> result);
    Engine::Ref<Logic::IServer> createServer(Logic::ServerType kind, Tech::Future<Logic::ConnectToServerResponse>& result);
    void cleanUpServer();
};

}
