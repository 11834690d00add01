#pragma once
#include "logic/game/sides/player_data.h"

namespace Logic {

/// Returns what is wrong with a player's data from another device; empty if it is valid. Don't use invalid data in a match, because its cards and
/// levels are looked up without further checks.
std::string FindFaultOfPeer(const PlayerData& peer, const std::string& ownSessionID);

/// Checks only a deck or a card.
std::string FindFaultOfDeck(const PlayerCardDeck& deck);
std::string FindFaultOfCard(std::uint32_t id, std::uint32_t level);

}
