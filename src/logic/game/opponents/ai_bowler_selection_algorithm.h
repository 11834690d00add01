#pragma once
#include "logic/game/player_score.h"
#include "logic/game/sides/player_card_deck.h"

namespace Logic::AIBowlerSelectionAlgorithm {

/// Returns the deck index of the best bowler who isn't in `previousBowlerIDs`; 0 if there is none. Used by bots, and to preselect a card for the
/// player. Only `cardDeck` and `previousBowlerIDs` influence the choice. Throws if the stadium or the opponent's batter is unknown.
std::size_t GetSelectBowlerIndexForOver(bool isPlayer, const PlayerCardDeck& cardDeck, const std::vector<std::uint32_t>& previousBowlerIDs,
                                        std::uint32_t opponentBatID, std::uint32_t opponentBatLevel, std::uint32_t currentOver,
                                        const PlayerScore* opponentScore, std::uint32_t stadiumID, int restingOvers);

}

namespace Logic::BatSelectionAlgorithm {

/// Returns the deck index of the best batter who isn't in `previousBatIDs` and doesn't bowl in this over; 0 if there is none. Preselects a card for
/// the player.
std::size_t GetSelectBatIndexForOver(const PlayerCardDeck& cardDeck, const std::vector<std::uint32_t>& previousBatIDs, std::uint32_t currentBowlerID);

}
