#pragma once
#include "logic/game/sides/player_data.h"
#include "view/core/wendrock_scope.h"
#include "view/screens/game/lobby_layouts.h"

namespace View {

/// A player in the lobby, or a placeholder during the search.
class LobbyPlayerItemView final : public WendrockPhysical {
public:
    LobbyPlayerItemView(Tech::Scope& scope, const Engine::SceneObject& place) : WendrockPhysical(scope, place, true) {}

    /// Null if no player is shown.
    Engine::Ref<Logic::PlayerData> PlayerData;
    void SetPlayer(const Engine::Ref<Logic::PlayerData>& player);
    void RemovePlayer();
    void SetPot(const std::string& entryFee);

private:
    Tech::AssetKey TemplateKey() const override { return {}; }
    LobbyPlayerItemLayout& parts() const;
};

}
