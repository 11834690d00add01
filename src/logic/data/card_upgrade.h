#pragma once
#include "logic/data/models/cards_data_model.h"
#include "logic/meta/records/cards.h"

/// Upgrades a card to its next level, for coins and copies of the card.
namespace Logic::CardUpgrade {

/// Returns the cost of the card's next level. At the highest level, returns the cost of that level.
const CardCharacterUpgradeEntry& Next(const InventoryCardData& card);
/// Copies needed for the level after `level`; 0 at the highest level, and for starter cards.
int CopiesForNext(std::uint32_t cardID, std::uint32_t level);
bool HasNext(const InventoryCardData& card);
bool CanPay(const InventoryCardData& card);
/// Takes the coins and copies, raises the level, and saves. Returns false and changes nothing if the card has no next level or the player can't pay.
bool Buy(std::uint32_t cardID);

}
