#pragma once
#include "tech/scene/scope.h"
#include "view/data/player_identity_data.h"

namespace View {

/// Provides the colours that distinguish the players on a screen. Call `LoadAsync` while the screen's content is loaded.
class PlayerIdentityFinder final : public Tech::Transient {
public:
    explicit PlayerIdentityFinder(Tech::Scope& scope) : Transient("PlayerIdentityFinder"), _scope(scope) {}
    Tech::Routine LoadAsync();
    const PlayerIdentityData& GetPlayerIdentityForID(int index) const { return _identities->GetPlayerIdentityForIndex(index); }

private:
    Tech::Link<Tech::Scope> _scope;
    Engine::Ref<AllPlayerIdentitiesData> _identities;
};

}
