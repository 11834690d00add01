#pragma once
#include "logic/game/sides/player_data.h"

namespace Logic {

/// What is wrong with a record that another device sent, or nothing. A match may only use one without fault: its cards and levels are
/// looked up all through the game.
std::string FindFaultOfPeer(const PlayerData& peer, const std::string& ownSessionID);

/// The same for a deck or a card alone.
std::string FindFaultOfDeck(const PlayerCardDeck& deck);
std::string FindFaultOfCard(std::uint32_t id, std::uint32_t level);

}
