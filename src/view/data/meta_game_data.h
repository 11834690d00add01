#pragma once
// Tables for the appearance of stadiums, kit bags and cards, combined with the tables of the rules.
#include "generated/assets/asset_keys.h"
#include "logic/meta/meta_data.h"

namespace View {

struct Stadium_Game : Logic::IMetaData {
    using IMetaData::IMetaData;
    Generated::_Assets::Levels Level{};
    COLUMNS(Level)
};

struct Box_Game : Logic::IMetaData {
    using IMetaData::IMetaData;
    /// The skin of the bag's animation. Empty: the skin depends on `boxVisualType`.
    std::string AnimationSkinName;
    Logic::BoxTypes boxVisualType = Logic::BoxTypes::Bag1;
    COLUMNS(AnimationSkinName, boxVisualType)
};

struct CardCharacter_Game : Logic::IMetaData {
    using IMetaData::IMetaData;
    using CardStyles = Generated::_Assets::_Miscellaneous::_CardSprites::CardStyles;
    Generated::_Assets::_Game::_Bowler::BowlerCharacters BowlerCharacter{};
    Generated::_Assets::_Game::_Batter::Characters BatterCharacter{};
    Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual CardVisualCollected{};
    CardStyles BowlingStyle{}, BattingStyle{};
    COLUMNS(BowlerCharacter, BatterCharacter, CardVisualCollected, BowlingStyle, BattingStyle)
};

struct BotSkill_Game : Logic::IMetaData {
    using IMetaData::IMetaData;
};

/// Combines a row of a table of the rules with the row that describes its appearance.
template <class TData, class TGameData> struct Combined {
    Engine::Ref<TData> Data;
    Engine::Ref<TGameData> GameData;
    std::uint32_t ID() const { return Data->ID; }
};

struct StadiumData : Combined<Logic::Stadium, Stadium_Game> {
    static constexpr std::uint32_t FriendVsFriendStadiumID = 10;
};
struct BoxData : Combined<Logic::Box, Box_Game> {};
struct CardCharacterData : Combined<Logic::CardCharacter, CardCharacter_Game> {};
struct BotSkillLevelData : Combined<Logic::BotSkillLevel, BotSkill_Game> {};
struct BotSkillLevelDataDot : Combined<Logic::BotSkillLevelDot, BotSkill_Game> {};
struct BotSkillLevelDataWicket : Combined<Logic::BotSkillLevelWicket, BotSkill_Game> {};

class MetaGameData {
public:
    template <class T> using Table = Logic::MetaData::Table<T>;

    /// Reads the tables for the appearance.
    void LoadData();
    /// Joins the tables of the rules, which must be loaded, with the tables for the appearance. Throws if a row of the rules has no row for its
    /// appearance.
    void CombineData();

    Table<View::StadiumData> StadiumData; // from the first stadium to the last
    Table<View::BoxData> BoxesData;       // includes the campaigns' bags
    Table<View::CardCharacterData> CardCharacterData;

private:
    Table<Stadium_Game> _stadiumGameData;
    Table<Box_Game> _boxGameData;
    Table<CardCharacter_Game> _cardCharacterGameData;
};

}
