/*
 * Picks the deck slot with the highest bowling or batting effectiveness. Both public functions run
 * the same linear scan, which looks up each card's stats by ID and level in the loaded `MetaData`.
 * They keep no state between overs, so the caller has to pass the IDs of the cards already used.
 * The result is a position in the deck, not a card ID.
 */
#include "logic/game/opponents/ai_bowler_selection_algorithm.h"
#include "logic/meta/meta_data.h"
#include "tech/general/log.h"

namespace Logic {

using Tech::WendrockException;

static const CardCharacterStatsEntry& statsOf(std::uint32_t id, std::uint32_t level) {
    const auto& data = *MetaData::Instance;
    if (!data.CardCharacterData.Has(id)) throw WendrockException("Failed to find bowler " + std::to_string(id));
    const auto* stats = data.CardCharacterStatsData.Find(id);
    if (!stats || (*stats)->Entries.empty()) throw WendrockException("Failed to find bowler stat data for id " + std::to_string(id));
    const auto& entries = (*stats)->Entries;
    // Levels count from 1 and entries from 0. With 10 entries, level 3 reads entry 2, level 0
    // reads entry 0, and level 12 reads entry 9. The check for an empty list must come first,
    // because the clamp needs an upper bound of at least 1.
    return entries[std::clamp<std::size_t>(level, 1, entries.size()) - 1];
}

/// Returns the index of the strongest card that isn't excluded; 0 if all cards are excluded.
static std::size_t strongest(const PlayerCardDeck& deck, float CardCharacterStatsEntry::* effectiveness, const std::vector<std::uint32_t>& excluded) {
    Tech::Log::Info("Get index for player where card deck is " + Engine::ClassNameOf(deck));
    std::size_t choice = 0;
    float best = -1000;
    for (std::size_t i = 0; i < deck.CharacterDeckCardIDs.size(); ++i) {
        const auto id = deck.CharacterDeckCardIDs[i];
        // The stats are read before the exclusion is tested, so a card without stats throws even
        // if it is excluded.
        const float strength = statsOf(id, deck.CharacterDeckLevels.at(i)).*effectiveness;
        // With `<=`, the first of several equal cards wins: strengths 5, 8, 8 give index 1.
        // Exclusion goes by ID, not by slot.
        if (strength <= best || std::find(excluded.begin(), excluded.end(), id) != excluded.end()) continue;
        best = strength;
        choice = i;
    }
    return choice;
}

std::size_t AIBowlerSelectionAlgorithm::GetSelectBowlerIndexForOver(bool, const PlayerCardDeck& cardDeck,
                                                                    const std::vector<std::uint32_t>& previousBowlerIDs, std::uint32_t opponentBatID,
                                                                    std::uint32_t, std::uint32_t, const PlayerScore*, std::uint32_t stadiumID, int) {
    const auto& data = *MetaData::Instance;
    if (!data.StadiumData.Has(stadiumID)) throw WendrockException("Failed to find stadium ");
    if (!data.CardCharacterData.Has(opponentBatID)) throw WendrockException("Failed to find bat " + std::to_string(opponentBatID));
    if (!data.CardCharacterStatsData.Has(opponentBatID))
        throw WendrockException("Failed to find bat stat data for id " + std::to_string(opponentBatID));
    return strongest(cardDeck, &CardCharacterStatsEntry::BowlingEffectiveness, previousBowlerIDs);
}

std::size_t BatSelectionAlgorithm::GetSelectBatIndexForOver(const PlayerCardDeck& cardDeck, const std::vector<std::uint32_t>& previousBatIDs,
                                                            std::uint32_t currentBowlerID) {
    auto excluded = previousBatIDs;
    // The bowler is added to a copy, so the caller's list of used batters stays unchanged.
    excluded.push_back(currentBowlerID);
    return strongest(cardDeck, &CardCharacterStatsEntry::BattingEffectiveness, excluded);
}
}
