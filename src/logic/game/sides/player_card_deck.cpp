/*
 * Builds decks from inventory cards or fixed lists, and converts them to bytes and back. Cards and
 * levels are two parallel arrays: index 2 in both describes the same slot, so they must be filled
 * and written together.
 */
#include "logic/game/sides/player_card_deck.h"
#include "logic/data/models/cards_data_model.h"
#include "tech/networking/payload.h"

namespace Logic {

PlayerCardDeck::PlayerCardDeck(const std::vector<Engine::Ref<InventoryCardData>>& cards) {
    for (const auto& card : cards) {
        CharacterDeckCardIDs.push_back(card->CardID);
        CharacterDeckLevels.push_back(card->CardLevel);
    }
}

PlayerCardDeck PlayerCardDeck::CreateDefaultPlayerDeck() {
    return {{1, 7, 13, 19, 25, 31, 37, 43}, std::vector<std::uint32_t>(NumberOfCharacterSlots, 1)};
}

PlayerCardDeck PlayerCardDeck::CreateTestBotDeck() {
    return {std::vector<std::uint32_t>(NumberOfCharacterSlots, 24), std::vector<std::uint32_t>(NumberOfCharacterSlots, 5)};
}

Engine::Bytes PlayerCardDeck::ToBytes() const {
    Tech::Networking::PayloadWriter writer;
    writer.PutArray(CharacterDeckCardIDs);
    writer.PutArray(CharacterDeckLevels);
    return writer.GetPayload();
}

PlayerCardDeck PlayerCardDeck::FromBytes(const Engine::Bytes& bytes) {
    Tech::Networking::PayloadReader reader(bytes);
    // The ids come first, because `ToBytes` writes them before the levels. Swapping the two reads
    // would turn levels into card ids.
    auto ids = reader.GetUIntArray();
    return {std::move(ids), reader.GetUIntArray()};
}

}
