#pragma once
#include "engine/scene/fields.h"

namespace View {

/// The look of one player slot.
struct PlayerIdentityData : Engine::Record {
    Engine::Field<Engine::Colour> uiDisplayColour{this, "uiDisplayColour"};
    Engine::Field<Engine::Gradient> ballTrailGradient{this, "ballTrailGradient"};
};

struct AllPlayerIdentitiesData : Engine::Record {
    /// At least two.
    Engine::Field<std::vector<PlayerIdentityData>> AllPlayerIdentities{this, "AllPlayerIdentities"};

    /// Further slots begin anew with the first look.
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
