#pragma once
#include "engine/core/ordered_map.h"
#include "logic/data/stored_model.h"

namespace Logic {

struct CardCharacter;
enum class CardType : std::int32_t;

/// A card that the player owns.
struct InventoryCardData {
    std::uint32_t CardID = 0;
    bool IsInDeck = false;
    /// Slot in the deck, 0 to 7; -1: not in the deck.
    int DeckIndex = -1;
    std::uint32_t CardLevel = MinimumLevel;
    /// Number of copies that the player has collected and not yet spent on a level-up, including the first copy.
    std::uint32_t CardsCollected = 1;
    /// True: a new card that the player hasn't looked at yet.
    bool IsNewCard = false;
    /// Updated only because it is part of the save format. The game doesn't use it.
    std::vector<int> LevelAnalyticsSent;

    static constexpr std::uint32_t MinimumLevel = 1;

    InventoryCardData() = default;
    explicit InventoryCardData(std::uint32_t cardID) : CardID(cardID) {}
    void Fields(StoredFields& fields);

    const CardCharacter& CardData() const;
    void AddCards(int count);
    /// Call it only if `CanCardLevelUp()`. The caller must take the coins.
    void LevelUp();
    bool CanCardLevelUp() const;
    bool IsAtHighestLevel() const { return IsHighestLevel(CardID, CardLevel); }
    static bool IsHighestLevel(std::uint32_t cardID, std::uint32_t level);
    /// True if the last call of `AddCards` has made a level-up possible.
    bool DidLevelUpBecomePossible() const { return _localLevelUpCheck; }
    static int GetMaxNumberOfCardsCanCollect(std::uint32_t cardID);
    /// Returns how many more copies the player needs to reach the highest level.
    int CopiesNeeded() const;
    static Ref<InventoryCardData> CreateExampleData(std::uint32_t cardID, bool isInDeck, int deckIndex, std::uint32_t level,
                                                    std::uint32_t copies, std::vector<int> levels, bool isNew);

private:
    void noteReachableLevels();
    bool _localLevelUpCheck = false;
};

/// All cards that the player owns, in the order in which he got them. Eight of these cards form his deck.
class CardsDataModel : public StoredModel {
public:
    static constexpr int DeckSize = 8;
    /// Id of the card that is the batter in all events. Players can't own this card.
    static constexpr std::uint32_t EventBatter = 99;

    Engine::OrderedMap<std::uint32_t, Ref<InventoryCardData>> OwnedCards;
    /// Only kept because it is part of the save format.
    bool HasNewCard = false;

    CardsDataModel();
    int Version() const override { return 2; }
    std::string DataModelName() const override { return "cards"; }
    void Deserialise(IDeserialiser& deserialiser) override;

    /// Doesn't save.
    void AddCards(std::uint32_t cardID, int count);
    void NewCardSeen(std::uint32_t cardID);
    void LevelUpCard(std::uint32_t cardID);
    void PutCardInDeck(CardType cardType, std::uint32_t cardGoingIn, std::uint32_t cardGoingOut);

    /// Returns the cards of the deck, sorted by slot.
    std::vector<Ref<InventoryCardData>> GetCharacterCardDeck() const;
    /// Returns the ids in the order of `OwnedCards`, not by slot.
    std::vector<std::uint32_t> GetDeckCardIDs() const;
    std::vector<Ref<InventoryCardData>> GetCollectedCardsNotInDeck() const;
    /// Returns 1 if the player doesn't own the card.
    int GetCardLevel(std::uint32_t cardID) const;
    int GetNumberOfCardsThatAreNew() const;
    int GetNumberOfCardsThatCanBeUpgradedOrNew() const;
    int GetNumberOfCardsThatCanBeUpgraded() const;
    int GetCardUpgradeNumber(const InventoryCardData& card) const;

private:
    void Fields(StoredFields& fields) override;
    static std::uint32_t starterCard(int slot) { return static_cast<std::uint32_t>(6 * slot + 1); }
    void runCardDeckValidation();
    bool fillSlot(const std::vector<Ref<InventoryCardData>>& deck, int slot);
};

}
