#pragma once
// How stadiums, kit bags and cards look, joined with what the rules know of them.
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
    /// Empty: chosen by the type.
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

/// One row of the rules and the look that goes with it.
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

    /// Reads the looks.
    void LoadData();
    /// After the rules' tables have loaded; a row without a look is an error.
    void CombineData();

    Table<View::StadiumData> StadiumData; // in the order of the ladder
    Table<View::BoxData> BoxesData;       // the campaigns' bags among them
    Table<View::CardCharacterData> CardCharacterData;

private:
    Table<Stadium_Game> _stadiumGameData;
    Table<Box_Game> _boxGameData;
    Table<CardCharacter_Game> _cardCharacterGameData;
};

}
