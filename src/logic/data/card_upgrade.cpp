#include "logic/data/card_upgrade.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/meta/meta_data.h"

namespace Logic::CardUpgrade {

bool HasNext(const InventoryCardData& card) {
    return card.CardLevel < MetaData::Instance->CardCharacterStatsData.At(card.CardID)->Entries.size() && Next(card).CardUpgrade != 0;
}

const CardCharacterUpgradeEntry& Next(const InventoryCardData& card) {
    const auto& levels = MetaData::Instance->CardCharacterUpgradesData.At(card.CardID)->Entries;
    const bool isAtTop = card.CardLevel >= MetaData::Instance->CardCharacterStatsData.At(card.CardID)->Entries.size();
    return levels.at(isAtTop ? card.CardLevel - 1 : card.CardLevel);
}

bool CanPay(const InventoryCardData& card) { return Globals::ConsumablesManager->GetSoftCurrencyAmount() >= Next(card).CardUpgradeCost; }

bool Buy(std::uint32_t cardID) {
    const auto cards = Saved<CardsDataModel>();
    const auto* card = cards->OwnedCards.Find(cardID);
    if (!card || !(*card)->CanCardLevelUp()) return false;
    const int cost = Next(**card).CardUpgradeCost;
    if (!Globals::ConsumablesManager->SubtractConsumable(ConsumableType::SoftCurrency, cost)) return false;
    cards->LevelUpCard(cardID); // saves
    AnalyticsUtility::LogSpendVirtualCurrency(ConsumableType::SoftCurrency, CurrencyBurnType::Card_Upgrade, cost);
    return true;
}

}
