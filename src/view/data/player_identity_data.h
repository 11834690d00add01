#pragma once
#include "engine/core/maths.h"
#include <vector>

namespace View {

/// The look of one player slot.
struct PlayerIdentityData {
    Engine::Colour uiDisplayColour;
    Engine::Gradient ballTrailGradient;
};

struct AllPlayerIdentitiesData {
    /// At least two.
    std::vector<PlayerIdentityData> AllPlayerIdentities;

    /// Further slots begin anew with the first look.
    const PlayerIdentityData& GetPlayerIdentityForIndex(int playerIndex) const {
        return AllPlayerIdentities.at(static_cast<std::size_t>(playerIndex) % AllPlayerIdentities.size());
    }
};

}
