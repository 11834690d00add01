/*
 * Checks another player's data and returns the first fault as text, or an empty string if no check
 * fails.
 */
#include "logic/game/peer_check.h"
#include "logic/meta/meta_data.h"

namespace Logic {

std::string FindFaultOfPeer(const PlayerData& peer, const std::string& ownSessionID) {
    if (peer.PlayerType != PlayerType::Human) return "not a human player";
    if (peer.PlayerSessionID == ownSessionID) return "our own session id";
    const auto& ids = peer.CardDeck.CharacterDeckCardIDs;
    const auto& levels = peer.CardDeck.CharacterDeckLevels;
    // The loop below uses one index for both lists, so their sizes must be equal.
    if (ids.size() != PlayerCardDeck::NumberOfCharacterSlots || levels.size() != ids.size()) return "a deck of another size";
    for (std::size_t i = 0; i < ids.size(); ++i) {
        const auto* stats = MetaData::Instance->CardCharacterStatsData.Find(ids[i]);
        if (!stats || !MetaData::Instance->CardCharacterData.Has(ids[i])) return "an unknown card";
        // Levels count from 1: with 10 entries, 1 and 10 pass, 0 and 11 don't.
        if (levels[i] < 1 || levels[i] > (*stats)->Entries.size()) return "a card level out of range";
    }
    return "";
}

}
