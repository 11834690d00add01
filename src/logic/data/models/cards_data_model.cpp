/*
 * Keeps the cards that the player owns and the deck of eight slots formed from them. Copies of a
 * card add up in `CardsCollected`, and `LevelUp` spends them at the prices in `MetaData`.
 * `IsInDeck` and `DeckIndex` must change together; `runCardDeckValidation` checks them after
 * loading and after a swap, and fills an empty slot with a starter card. `AddCards` leaves saving
 * to its caller, whereas the functions that mark a card as seen, level it up or swap it start a
 * save themselves.
 */
#include "logic/data/models/cards_data_model.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/card_upgrade.h"
#include "logic/data/foreign_save.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/bottom_navigation_screen_model.h"
#include "tech/general/log.h"

namespace Logic {

using Tech::WendrockException;

void InventoryCardData::Fields(StoredFields& fields) {
    fields("CardID", CardID)("IsInDeck", IsInDeck)("DeckIndex", DeckIndex)("CardLevel", CardLevel)("CardsCollected", CardsCollected);
    fields("LevelAnalyticsSent", LevelAnalyticsSent)("IsNewCard", IsNewCard);
    CardLevel = std::max(CardLevel, MinimumLevel); // level 0 of a damaged save would be an invalid index
}

const CardCharacter& InventoryCardData::CardData() const {
    return *MetaData::Instance->CardCharacterData.At(CardID);
}

void InventoryCardData::AddCards(int count) {
    // The old state is needed because the flag is set only if this call made the difference. If
    // the next level costs 10 copies, going from 8 to 11 sets it, and one more copy clears it.
    const bool couldLevelUp = CanCardLevelUp();
    CardsCollected += static_cast<std::uint32_t>(count);
    _localLevelUpCheck = !couldLevelUp && CanCardLevelUp();
    noteReachableLevels();
}

/// Adds all levels to `LevelAnalyticsSent` for which the player has enough copies. It is agreed that levels which are already in the list need no
/// copies.
void InventoryCardData::noteReachableLevels() {
    const auto& entries = MetaData::Instance->CardCharacterUpgradesData.At(CardID)->Entries;
    auto copies = static_cast<std::int64_t>(CardsCollected);
    // Entry 0 belongs to level 1. Example: at level 1 with 4 copies, an empty list and costs of 1,
    // 2 and 4, levels 1 and 2 are added; the 1 copy left is too little for level 3. `copies` is
    // signed so that a shortfall becomes negative.
    for (auto level = static_cast<int>(CardLevel);; ++level) {
        if (std::ranges::find(LevelAnalyticsSent, level) != LevelAnalyticsSent.end()) continue;
        if (level > static_cast<int>(entries.size())) return;
        copies -= entries[static_cast<std::size_t>(level - 1)].CardUpgrade;
        if (copies < 0) return;
        LevelAnalyticsSent.push_back(level);
    }
}

void InventoryCardData::LevelUp() {
    // Entries count from 0, so the index `CardLevel` gives the row of the next level. With a cost
    // of 20, a card at level 3 with 25 copies reaches level 4 and keeps 5. The exception comes
    // before any change.
    const auto& next = MetaData::Instance->CardCharacterUpgradesData.At(CardID)->Entries.at(CardLevel);
    if (std::cmp_less(CardsCollected, next.CardUpgrade)) throw WendrockException("InventoryCardData.LevelUp => Too few copies of the card");
    ++CardLevel;
    CardsCollected -= static_cast<std::uint32_t>(next.CardUpgrade);
    AnalyticsUtility::LogSpendCards(CardID, CurrencyBurnType::Card_Upgrade, next.CardUpgrade);
}

bool InventoryCardData::IsHighestLevel(std::uint32_t cardID, std::uint32_t level) {
    return level >= MetaData::Instance->CardCharacterStatsData.At(cardID)->Entries.size();
}

bool InventoryCardData::CanCardLevelUp() const {
    // The level is checked first, because at the highest level there is no next price to look up.
    if (IsAtHighestLevel() || CardData().CardRarity == CardRarity::Starter) return false;
    return std::cmp_greater_equal(CardsCollected, CardUpgrade::CopiesForNext(CardID, CardLevel));
}

int InventoryCardData::GetMaxNumberOfCardsCanCollect(std::uint32_t cardID) {
    int sum = 0;
    for (const auto& entry : MetaData::Instance->CardCharacterUpgradesData.At(cardID)->Entries) sum += entry.CardUpgrade;
    return sum;
}

int InventoryCardData::CopiesNeeded() const {
    // Example: with 5 copies and costs of 4 and 10 for the two levels left, the result is 14 - 5 =
    // 9. Without the cast to int, the subtraction would be unsigned and wrap instead of going
    // below 0.
    int sum = 0;
    for (auto level = CardLevel; !IsHighestLevel(CardID, level); ++level) sum += CardUpgrade::CopiesForNext(CardID, level);
    return std::max(0, sum - static_cast<int>(CardsCollected));
}

Ref<InventoryCardData> InventoryCardData::CreateExampleData(std::uint32_t cardID, bool isInDeck, int deckIndex, std::uint32_t level,
                                                            std::uint32_t copies, std::vector<int> levels, bool isNew) {
    auto card = std::make_shared<InventoryCardData>(cardID);
    card->IsInDeck = isInDeck;
    card->DeckIndex = deckIndex;
    card->CardLevel = level;
    card->CardsCollected = copies;
    card->LevelAnalyticsSent = std::move(levels);
    card->IsNewCard = isNew;
    return card;
}

CardsDataModel::CardsDataModel() {
    // The deck is full from the start: slots 0 to 7 get the cards 1, 7, 13 and so on up to 43.
    for (int slot = 0; slot < DeckSize; ++slot) {
        auto card = std::make_shared<InventoryCardData>(starterCard(slot));
        card->IsInDeck = true;
        card->DeckIndex = slot;
        OwnedCards.Add(card->CardID, card);
    }
}

void CardsDataModel::Fields(StoredFields& fields) { fields("HasNewCard", HasNewCard)("OwnedCardIDs", OwnedCards, &InventoryCardData::CardID); }

void CardsDataModel::Deserialise(IDeserialiser& deserialiser) {
    StoredModel::Deserialise(deserialiser);
    runCardDeckValidation();
}

void CardsDataModel::AddCards(std::uint32_t cardID, int count) {
    if (count < 1) return;
    if (const auto* owned = OwnedCards.Find(cardID)) {
        (*owned)->AddCards(count);
        return;
    }
    auto card = std::make_shared<InventoryCardData>(cardID);
    card->IsNewCard = true;
    OwnedCards.Add(cardID, card);
    // The new card already counts as one copy, so 5 copies are 1 + 4. With a count of 1, the call
    // adds no copy but still updates `LevelAnalyticsSent`.
    card->AddCards(count - 1);
    Globals::ScreenModels->GetDataModel<BottomNavigationScreenModel>()->NewCardTextShown = false;
}

void CardsDataModel::NewCardSeen(std::uint32_t cardID) {
    if (const auto* card = OwnedCards.Find(cardID)) (*card)->IsNewCard = false;
    Globals::RemotePlayerData->SaveAsync();
}

void CardsDataModel::LevelUpCard(std::uint32_t cardID) {
    if (const auto* card = OwnedCards.Find(cardID)) (*card)->LevelUp();
    Globals::RemotePlayerData->SaveAsync();
}

void CardsDataModel::PutCardInDeck(CardType, std::uint32_t cardGoingIn, std::uint32_t cardGoingOut) {
    auto& in = *OwnedCards.At(cardGoingIn);
    auto& out = *OwnedCards.At(cardGoingOut);
    if (in.IsInDeck) {
        runCardDeckValidation();
        throw WendrockException("Attempting to put a card in deck that is already in the deck");
    }
    in.IsInDeck = true;
    // `in` takes over the slot, and `out` gets -1. `cardGoingOut` must be in the deck: otherwise
    // `in` would get -1, and the validation below would take it out again.
    in.DeckIndex = std::exchange(out.DeckIndex, -1);
    out.IsInDeck = false;
    Globals::RemotePlayerData->SaveAsync();
    runCardDeckValidation();
}

std::vector<Ref<InventoryCardData>> CardsDataModel::GetCharacterCardDeck() const {
    std::vector<Ref<InventoryCardData>> deck;
    for (const auto& [id, card] : OwnedCards)
        if (card->IsInDeck) deck.push_back(card);
    // The sort is stable so that cards with the same slot stay in the order of `OwnedCards`.
    // `fillSlot` then keeps the one that the player got first.
    std::ranges::stable_sort(deck, {}, [](const auto& card) { return card->DeckIndex; });
    return deck;
}

std::vector<std::uint32_t> CardsDataModel::GetDeckCardIDs() const {
    std::vector<std::uint32_t> ids;
    for (const auto& [id, card] : OwnedCards)
        if (card->IsInDeck) ids.push_back(id);
    return ids;
}

std::vector<Ref<InventoryCardData>> CardsDataModel::GetCollectedCardsNotInDeck() const {
    std::vector<Ref<InventoryCardData>> cards;
    for (const auto& [id, card] : OwnedCards)
        if (!card->IsInDeck) cards.push_back(card);
    return cards;
}

int CardsDataModel::GetCardLevel(std::uint32_t cardID) const {
    const auto* card = OwnedCards.Find(cardID);
    return static_cast<int>(card ? (*card)->CardLevel : InventoryCardData::MinimumLevel);
}

int CardsDataModel::GetNumberOfCardsThatAreNew() const {
    return static_cast<int>(std::ranges::count_if(OwnedCards, [](const auto& entry) { return entry.second->IsNewCard; }));
}

int CardsDataModel::GetNumberOfCardsThatCanBeUpgradedOrNew() const {
    // A card that is both new and ready for a level-up counts once, so this can be less than the
    // sum of the two separate counts.
    return static_cast<int>(
        std::ranges::count_if(OwnedCards, [](const auto& entry) { return entry.second->IsNewCard || entry.second->CanCardLevelUp(); }));
}

int CardsDataModel::GetNumberOfCardsThatCanBeUpgraded() const {
    return static_cast<int>(std::ranges::count_if(OwnedCards, [](const auto& entry) { return entry.second->CanCardLevelUp(); }));
}

int CardsDataModel::GetCardUpgradeNumber(const InventoryCardData& card) const {
    const auto& stats = *MetaData::Instance->CardCharacterStatsData.At(card.CardID);
    return static_cast<int>(stats.GetCardStatForLevel(card.CardLevel).UpgradeLevel);
}

void CardsDataModel::runCardDeckValidation() {
    const auto deck = GetCharacterCardDeck();
    bool changed = false;
    for (const auto& card : deck) {
        if (card->DeckIndex != -1) continue;
        card->IsInDeck = false;
        changed = true;
        Tech::Log::Error("CardsDataModel.runCardDeckValidation => Card found in deck with index -1 : " + std::to_string(card->CardID));
    }
    // `|=` calls `fillSlot` for every slot, even if `changed` is already true. With `||`, the
    // repairs would stop after the first one.
    for (int slot = 0; slot < DeckSize; ++slot) changed |= fillSlot(deck, slot);
    if (changed && !ForeignSave::IsBeingRead()) Globals::RemotePlayerData->SaveAsync();
}

/// Makes sure that there is exactly one card in the slot. Returns true if the deck had to be repaired.
bool CardsDataModel::fillSlot(const std::vector<Ref<InventoryCardData>>& deck, int slot) {
    int found = 0;
    for (const auto& card : deck) {
        // `found` grows only for cards in this slot, because `||` skips the increment for others.
        // The first card stays, and later ones are taken out.
        if (card->DeckIndex != slot || ++found == 1) continue;
        card->IsInDeck = false;
        card->DeckIndex = -1;
        Tech::Log::Error("CardsDataModel.runCardDeckValidation => Extra cards found in index " + std::to_string(slot));
    }
    if (found > 0) return found > 1;
    // An empty slot 5 gets card 6 * 5 + 1 = 31. If the player doesn't own it, he gets it with one
    // copy.
    const auto id = starterCard(slot);
    if (!OwnedCards.Has(id)) OwnedCards.Add(id, std::make_shared<InventoryCardData>(id));
    auto& starter = *OwnedCards.At(id);
    starter.IsInDeck = true;
    starter.DeckIndex = slot;
    Tech::Log::Error("CardsDataModel.runCardDeckValidation => Too few cards found in index " + std::to_string(slot));
    return true;
}

}
