#pragma once
#include "logic/game/opponents/base_client_game_creator.h"

namespace View {

/// Creates both sides of a match: the local player's side in the constructor, the opponent's side when the opponent is known.
class NetworkedPlayerViewFactory final : public Logic::IPlayerViewFactory {
public:
    NetworkedPlayerViewFactory(Engine::Ref<Logic::PlayerData> localPlayerData, Engine::Ref<Logic::IServer> server,
                               Engine::Ref<Logic::GameSettings> gameSettings);

    Engine::Ref<Logic::IPlayerView> Create(const Engine::Ref<Logic::PlayerData>& player) override;
    void ClearData() override;

private:
    const Engine::Ref<Logic::PlayerData> _localPlayerData;
    const Engine::Ref<Logic::IServer> _server;
    const Engine::Ref<Logic::GameSettings> _gameSettings;
    Engine::Ref<Logic::IPlayerView> _humanPlayerView;
};

}
