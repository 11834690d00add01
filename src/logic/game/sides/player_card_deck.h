#pragma once
#include "engine/core/event.h"
#include "engine/core/files.h"
#include <cstdint>
#include <vector>

namespace Logic {

struct InventoryCardData;

/// The cards a player brings to a match, one for each category, and their levels. The two lists run side by side.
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
    /// The default deck: there is no chance in it.
    static PlayerCardDeck CreateRandomPlayerDeck() { return CreateDefaultPlayerDeck(); }

    Engine::Bytes ToBytes() const;
    static PlayerCardDeck FromBytes(const Engine::Bytes& bytes);

    bool operator==(const PlayerCardDeck&) const = default;
};

}
