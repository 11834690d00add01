#pragma once
#include "logic/data/models/cards_data_model.h"
#include "logic/meta/records/cards.h"

/// Coins and copies for a level more.
namespace Logic::CardUpgrade {

/// What the next level takes; at the highest level, what that took.
const CardCharacterUpgradeEntry& Next(const InventoryCardData& card);
bool HasNext(const InventoryCardData& card);
bool CanPay(const InventoryCardData& card);
/// Both change in the same save. False: nothing has changed.
bool Buy(std::uint32_t cardID);

}
