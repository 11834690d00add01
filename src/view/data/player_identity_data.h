#pragma once
#include "engine/scene/fields.h"

namespace View {

/// The colours of a player in a match.
struct PlayerIdentityData : Engine::Record {
    Engine::Field<Engine::Colour> uiDisplayColour{this, "uiDisplayColour"};
    Engine::Field<Engine::Gradient> ballTrailGradient{this, "ballTrailGradient"};
};

struct AllPlayerIdentitiesData : Engine::Record {
    /// Must not be empty.
    Engine::Field<std::vector<PlayerIdentityData>> AllPlayerIdentities{this, "AllPlayerIdentities"};

    /// If there are more players than entries, the colours repeat.
    const PlayerIdentityData& GetPlayerIdentityForIndex(int playerIndex) const {
        return *AllPlayerIdentities->at(static_cast<std::size_t>(playerIndex) % AllPlayerIdentities->size());
    }
};

struct PlayerIdentitiesObject : Engine::DataAsset {
    const Engine::Ref<AllPlayerIdentitiesData>& GetData() const { return _data; }

private:
    Engine::Field<AllPlayerIdentitiesData> _data{this, "Identities"};
};

}
