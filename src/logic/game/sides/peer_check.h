#pragma once
#include "logic/game/sides/player_data.h"

namespace Logic {

/// Checks a player's data from another device. Returns a description of the first error; empty if the data is valid. Don't use invalid data in a
/// match, because a match looks up cards and levels without further checks.
std::string FindFaultOfPeer(const PlayerData& peer, const std::string& ownSessionID);

/// Check only a deck or a card. Return a description of the first error; empty if the data is valid.
std::string FindFaultOfDeck(const PlayerCardDeck& deck);
std::string FindFaultOfCard(std::uint32_t id, std::uint32_t level);

}
