#pragma once
#include "engine/core/event.h"
#include "engine/core/files.h"
#include <cstdint>
#include <vector>

namespace Logic {

struct InventoryCardData;

/// The cards that a player uses in a match, one of each category, and their levels in the same order.
struct PlayerCardDeck {
    static constexpr std::size_t NumberOfCharacterSlots = 8;

    std::vector<std::uint32_t> CharacterDeckCardIDs;
    std::vector<std::uint32_t> CharacterDeckLevels;

    PlayerCardDeck() = default;
    PlayerCardDeck(std::vector<std::uint32_t> ids, std::vector<std::uint32_t> levels)
        : CharacterDeckCardIDs(std::move(ids)), CharacterDeckLevels(std::move(levels)) {}
    explicit PlayerCardDeck(const std::vector<Engine::Ref<InventoryCardData>>& cards);

    /// The eight starter cards at level 1.
    static PlayerCardDeck CreateDefaultPlayerDeck();
    static PlayerCardDeck CreateTestBotDeck();
    /// Returns the default deck, although the name says "random".
    static PlayerCardDeck CreateRandomPlayerDeck() { return CreateDefaultPlayerDeck(); }

    Engine::Bytes ToBytes() const;
    static PlayerCardDeck FromBytes(const Engine::Bytes& bytes);

    bool operator==(const PlayerCardDeck&) const = default;
};

}
