/*
 * Plain records, three of which add visual fields to `Logic::IMetaData` and inherit its
 * constructors, so their own fields keep the defaults written here until somebody fills them.
 */
#pragma once
#include "engine/core/maths.h"
#include "view/data/meta_game_data.h"

namespace View {

// Records for the appearance of objects. No table contains them yet.

struct Card_Game : Logic::IMetaData {
    using IMetaData::IMetaData;
    Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual CardVisualCollected{};
};

struct Bowler_Game : Logic::IMetaData {
    using IMetaData::IMetaData;
    std::string BowlerAnimationID;
    // Both colours start as opaque white, with all four channels at 1.
    Engine::Colour BowlerGlowColour{1, 1, 1, 1}, BowlerTextColour{1, 1, 1, 1};
    Generated::_Assets::_Game::_Bowler::BowlerCharacters Character{};
};

struct Bat_Game : Logic::IMetaData {
    using IMetaData::IMetaData;
    Generated::_Assets::_Game::_Batter::Characters BatterCharacter{};
    Generated::_Assets::_Game::_BattingActions::Alternate_Shots SpecialBattingAction{};
};

struct CampaignBoxData : Combined<Logic::CampaignBox, Box_Game> {};

}
