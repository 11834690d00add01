#pragma once
#include "logic/meta/record.h"

namespace Logic {

enum class CardRarity : std::int32_t { Common = 0, Rare = 1, Epic = 2, Starter = 3 };
enum class CardCharacterCategory : std::int32_t {
    None = 0,
    Powerful_Batters,
    Elegant_Batters,
    Creative_Batters,
    Batting_Allrounders,
    Bowling_Allrounders,
    Spin_Bowlers,
    Seam_Bowlers,
    Swing_Bowlers,
};
/// What a card on the screen displays: a cricketer, coins, gems or a kit bag.
enum class CardType : std::int32_t { CardCharacter = 0, Soft, Hard, KitBag, BigCardCharacter, CompareCardCharacter };
enum class CardStyle : std::int32_t { Creative = 0, Elegant, Fast, FingerSpin, InSwing, Medium, OutSwing, Powerful, Slow, Standard, WristSpin };
/// A cricketer's bowling arm or batting stance.
enum class BowlerHand : std::int32_t { Right = 0, Left = 1 };
enum class BowlerApproach : std::int32_t { Over = 0, Around = 1 };
enum class BowlerSpeed : std::int32_t { Slow = 0, Medium = 1, Quick = 2, Fast = 3, Express = 4 };

/// A cricketer's card. Players can't get cards with an id of 90 or higher from kit bags.
struct CardCharacter : IMetaData {
    using IMetaData::IMetaData;
    std::string _CardName;
    Logic::CardRarity CardRarity = Logic::CardRarity::Common;
    CardCharacterCategory CardCategory = CardCharacterCategory::None;
    std::string CategoryID;
    std::int32_t CardUnlockLevel = 0;
    BowlerHand BattingHand = BowlerHand::Right;
    std::string _BattingStyle;
    BowlerHand BowlingHand = BowlerHand::Right;
    std::string _BowlingStyle;
    /// Keys of the table of ball flights: eight deliveries to a right-handed batter, then the same eight to a left-handed one.
    std::vector<std::int32_t> DeliveryIDs = std::vector<std::int32_t>(16);
    std::string SpecialBall1Desc, SpecialBall2Desc, BowlerAnimationID, BatterObjString, BowlerObjString, CardVisualString, BowlingStyleString,
        BattingStyleString;
    std::int32_t CardStoreLimit = 0, CardStoreFirst = 0, CardStoreBase = 0;
    float CardStoreIncrease = 0;
    COLUMNS(_CardName, CardRarity, CardCategory, CategoryID, CardUnlockLevel, BattingHand, _BattingStyle, BowlingHand, _BowlingStyle, DeliveryIDs,
            SpecialBall1Desc, SpecialBall2Desc, BowlerAnimationID, BatterObjString, BowlerObjString, CardVisualString, BowlingStyleString,
            BattingStyleString, CardStoreLimit, CardStoreFirst, CardStoreBase, CardStoreIncrease)

    std::string CardName() const;
    std::string BattingStyle() const;
    std::string BowlingStyle() const;
    static constexpr int GetMinimumCardLevel() { return 1; }
};

struct CardCharacterCategoryData : IMetaData {
    using IMetaData::IMetaData;
    std::string _Name, _ShortName, _Description;
    std::uint32_t SortOrder = 0;
    std::string _TipText;
    COLUMNS(_Name, _ShortName, _Description, SortOrder, _TipText)

    std::string Name() const;
    std::string TipText() const;
};

struct CardCharacterStatsEntry {
    std::uint32_t CardCharacterID = 0, UpgradeLevel = 0;
    std::int32_t BattingPower = 0, BattingTiming = 0;
    float BattingEffectiveness = 0;
    std::int32_t BowlingSkill = 0, BowlingAccuracy = 0, BowlingVariation = 0;
    float BowlingEffectiveness = 0;
    COLUMNS(CardCharacterID, UpgradeLevel, BattingPower, BattingTiming, BattingEffectiveness, BowlingSkill, BowlingAccuracy, BowlingVariation,
            BowlingEffectiveness)
};

struct CardCharacterStats : IMetaData {
    using IMetaData::IMetaData;
    std::vector<CardCharacterStatsEntry> Entries;
    COLUMNS(Entries)

    /// Level 99 counts as level 1. Throws for any other level without an entry.
    const CardCharacterStatsEntry& GetCardStatForLevel(int level) const;
};

struct CardCharacterUpgradeEntry {
    std::uint32_t CardCharacterID = 0, Level = 0;
    /// `CardUpgrade`, `CardUpgradeCost`: copies and coins needed to reach this level. `CardProbability`: weight of a card with this level when a kit
    /// bag chooses random cards.
    std::int32_t CardUpgrade = 0, CardUpgradeCost = 0, CardProbability = 0;
    COLUMNS(CardCharacterID, Level, CardUpgrade, CardUpgradeCost, CardProbability)
};

struct CardCharacterUpgrade : IMetaData {
    using IMetaData::IMetaData;
    std::vector<CardCharacterUpgradeEntry> Entries;
    COLUMNS(Entries)

    const CardCharacterUpgradeEntry& GetCardUpgradeForLevel(int level) const;
};

}

NAMES_OF(Logic::CardRarity, Common, Rare, Epic, Starter);
NAMES_OF(Logic::CardCharacterCategory, None, Powerful_Batters, Elegant_Batters, Creative_Batters, Batting_Allrounders, Bowling_Allrounders,
         Spin_Bowlers, Seam_Bowlers, Swing_Bowlers);
NAMES_OF(Logic::BowlerHand, Right, Left);
NAMES_OF(Logic::BowlerApproach, Over, Around);
NAMES_OF(Logic::BowlerSpeed, Slow, Medium, Quick, Fast, Express);
