#pragma once
#include "logic/data/models/cards_data_model.h"
#include "logic/meta/records/cards.h"

/// Coins and copies for a level more.
namespace Logic::CardUpgrade {

/// What the next level takes; at the highest level, what that took.
const CardCharacterUpgradeEntry& Next(const InventoryCardData& card);
/// Copies for the level after this one; 0 when there is none, and for beginners.
int CopiesForNext(std::uint32_t cardID, std::uint32_t level);
bool HasNext(const InventoryCardData& card);
bool CanPay(const InventoryCardData& card);
/// Both change in the same save. False: nothing has changed.
bool Buy(std::uint32_t cardID);

}
