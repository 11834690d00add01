/*
 * Reads the costs of card levels from the upgrade table and carries out an upgrade. Row `n`,
 * counted from 0, holds the cost of reaching level `n + 1`: a card at level 3 needs row 3 to reach
 * level 4.
 */
#include "logic/data/card_upgrade.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/meta/meta_data.h"

namespace Logic::CardUpgrade {

int CopiesForNext(std::uint32_t cardID, std::uint32_t level) {
    if (InventoryCardData::IsHighestLevel(cardID, level)) return 0;
    return MetaData::Instance->CardCharacterUpgradesData.At(cardID)->Entries.at(level).CardUpgrade;
}

bool HasNext(const InventoryCardData& card) { return CopiesForNext(card.CardID, card.CardLevel) != 0; }

const CardCharacterUpgradeEntry& Next(const InventoryCardData& card) {
    const auto& levels = MetaData::Instance->CardCharacterUpgradesData.At(card.CardID)->Entries;
    // A card whose highest level is 10 gets row 9 here, the one that led to its level.
    return levels.at(card.IsAtHighestLevel() ? card.CardLevel - 1 : card.CardLevel);
}

bool CanPay(const InventoryCardData& card) { return Globals::ConsumablesManager->GetSoftCurrencyAmount() >= Next(card).CardUpgradeCost; }

bool Buy(std::uint32_t cardID) {
    const auto cards = Saved<CardsDataModel>();
    const auto* card = cards->OwnedCards.Find(cardID);
    if (!card || !(*card)->CanCardLevelUp()) return false;
    // Read before `LevelUpCard`, because `Next` depends on the card's level.
    const int cost = Next(**card).CardUpgradeCost;
    // The coins are taken first, so that the save in `LevelUpCard` contains both changes.
    if (!Globals::ConsumablesManager->SubtractConsumable(ConsumableType::SoftCurrency, cost)) return false;
    cards->LevelUpCard(cardID); // also saves
    AnalyticsUtility::LogSpendVirtualCurrency(ConsumableType::SoftCurrency, CurrencyBurnType::Card_Upgrade, cost);
    return true;
}

}
