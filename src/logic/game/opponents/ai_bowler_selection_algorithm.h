#pragma once
#include "logic/game/player_score.h"
#include "logic/game/sides/player_card_deck.h"

namespace Logic::AIBowlerSelectionAlgorithm {

/// The place in the deck of the best bowler who has not bowled yet; also what the over screen offers a player first.
std::size_t GetSelectBowlerIndexForOver(bool isPlayer, const PlayerCardDeck& cardDeck, const std::vector<std::uint32_t>& previousBowlerIDs,
                                        std::uint32_t opponentBatID, std::uint32_t opponentBatLevel, std::uint32_t currentOver,
                                        const PlayerScore* opponentScore, std::uint32_t stadiumID, int restingOvers);

}

namespace Logic::BatSelectionAlgorithm {

/// The place in the deck of the best batter who neither has batted yet nor bowls in this over: what the over screen offers a player first.
std::size_t GetSelectBatIndexForOver(const PlayerCardDeck& cardDeck, const std::vector<std::uint32_t>& previousBatIDs, std::uint32_t currentBowlerID);

}
