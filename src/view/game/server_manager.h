#pragma once
#include "logic/game/lobby/match_entry.h"

namespace View {

/// The way into every match: its settings, its server and who makes the opponent. Lives as long as the game, and holds the one server.
class ServerManager final : public Tech::Service, public Logic::IMatchEntry {
public:
    ServerManager() { Instance = this; }
    ~ServerManager() override { Instance = nullptr; }

    Engine::Ref<Logic::GameSettings> CreateGameSettings(const Engine::Ref<Logic::Stadium>& stadium);
    Engine::Ref<Tech::Future<Logic::ConnectToServerResponse>> AttemptToConnectToServer(Logic::ServerType serverType,
                                                                                       Engine::Ref<Logic::GameSettings> gameSettings) override;
    Engine::Ref<Logic::IGameCreator> GetGameCreator(const Engine::Ref<Logic::GameSettings>& gameSettings) override;
    /// From the match's server, if there is one.
    void Disconnect();
    /// When that has ended, with all that could still mind.
    void DisconnectAfter(Tech::Transient& section);

private:
    static constexpr std::uint32_t ClientVersion = 14;

    Tech::Routine connect(Logic::ServerType asked, Engine::Ref<Logic::GameSettings> gameSettings,
                          Engine::Ref<Tech::Future<Logic::ConnectToServerResponse>> result);
    void cleanUpServer();
};

}
