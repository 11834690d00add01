/*
 * Chooses the next bowler: the card with the highest `BowlingEffectiveness` whose ID isn't among
 * the previous bowlers. The values of the whole deck are looked up first, so a card without stats
 * throws even if it has already bowled. The result is an index into `CharacterDeckCardIDs`, not a
 * card ID.
 */
#include "logic/game/ai_bowler_selection_algorithm.h"
#include "logic/meta/meta_data.h"
#include "tech/general/log.h"

namespace Logic {

using Tech::WendrockException;

static float bowlingEffectiveness(std::uint32_t id, std::uint32_t level) {
    const auto& data = *MetaData::Instance;
    if (!data.CardCharacterData.Has(id)) throw WendrockException("Failed to find bowler " + std::to_string(id));
    const auto* stats = data.CardCharacterStatsData.Find(id);
    if (!stats || (*stats)->Entries.empty()) throw WendrockException("Failed to find bowler stat data for id " + std::to_string(id));
    const auto& entries = (*stats)->Entries;
    // Levels start at 1. With 10 entries, level 0 uses the first entry and level 12 the last. The
    // check for empty entries must come before, because `std::clamp` is undefined if its upper
    // limit is below its lower one.
    return entries[std::clamp<std::size_t>(level, 1, entries.size()) - 1].BowlingEffectiveness;
}

std::size_t AIBowlerSelectionAlgorithm::GetSelectBowlerIndexForOver(bool, const PlayerCardDeck& cardDeck,
                                                                    const std::vector<std::uint32_t>& previousBowlerIDs, std::uint32_t opponentBatID,
                                                                    std::uint32_t, std::uint32_t, const PlayerScore*, std::uint32_t stadiumID, int) {
    Tech::Log::Info("Get index for player where card deck is " + Engine::ClassNameOf(cardDeck));
    const auto& ids = cardDeck.CharacterDeckCardIDs;
    std::vector<float> effectiveness;
    for (std::size_t i = 0; i < ids.size(); ++i) effectiveness.push_back(bowlingEffectiveness(ids[i], cardDeck.CharacterDeckLevels.at(i)));

    const auto& data = *MetaData::Instance;
    // The stadium and the batter are only checked for existence; they don't influence the choice.
    if (!data.StadiumData.Has(stadiumID)) throw WendrockException("Failed to find stadium ");
    if (!data.CardCharacterData.Has(opponentBatID)) throw WendrockException("Failed to find bat " + std::to_string(opponentBatID));
    if (!data.CardCharacterStatsData.Has(opponentBatID))
        throw WendrockException("Failed to find bat stat data for id " + std::to_string(opponentBatID));

    // Index 0 is also the result if the deck is empty or all its bowlers have already bowled.
    std::size_t choice = 0;
    float best = -1000;
    for (std::size_t i = 0; i < ids.size(); ++i) {
        const bool hasBowled = std::find(previousBowlerIDs.begin(), previousBowlerIDs.end(), ids[i]) != previousBowlerIDs.end();
        // With `<=`, the earlier card wins a tie: 5, 7, 7 gives index 1.
        if (hasBowled || effectiveness[i] <= best) continue;
        best = effectiveness[i];
        choice = i;
    }
    return choice;
}

}
