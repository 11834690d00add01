/*
 * Looks for the first fault in an opponent's data, from the player's own fields down to the deck
 * and its cards. The result describes the fault, and an empty string means that none was found.
 */
#include "logic/game/sides/peer_check.h"
#include "logic/meta/meta_data.h"

namespace Logic {

std::string FindFaultOfCard(std::uint32_t id, std::uint32_t level) {
    const auto* stats = MetaData::Instance->CardCharacterStatsData.Find(id);
    if (!stats || !MetaData::Instance->CardCharacterData.Has(id)) return "an unknown card";
    // Levels count from 1: with 10 entries, 1 to 10 pass, while 0 and 11 are out of range.
    return level < 1 || level > (*stats)->Entries.size() ? "a card level out of range" : "";
}

std::string FindFaultOfDeck(const PlayerCardDeck& deck) {
    const auto& ids = deck.CharacterDeckCardIDs;
    const auto& levels = deck.CharacterDeckLevels;
    // The sizes must be equal because the loop reads `levels` with the indexes of `ids`.
    if (ids.size() != PlayerCardDeck::NumberOfCharacterSlots || levels.size() != ids.size()) return "a deck of another size";
    for (std::size_t i = 0; i < ids.size(); ++i)
        if (auto fault = FindFaultOfCard(ids[i], levels[i]); !fault.empty()) return fault;
    return "";
}

std::string FindFaultOfPeer(const PlayerData& peer, const std::string& ownSessionID) {
    if (peer.PlayerType != PlayerType::Human) return "not a human player";
    if (peer.PlayerSessionID.empty()) return "no session id";
    if (peer.PlayerSessionID == ownSessionID) return "our own session id";
    if (peer.PlayerTrophiesCount < 0) return "fewer trophies than none";
    return FindFaultOfDeck(peer.CardDeck);
}

}
