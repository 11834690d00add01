// Tests the images that are found by name or number, and the choice of the player's flag.
#include "logic/data/models/player_data_model.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/player_profile_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/journeys/game_fixture.h"
#include "view/core/game_globals.h"
#include "view/ui/card_sprite_manager.h"
#include "view/ui/country_flag_finder.h"
#include "view/ui/league_sprite_manager.h"

using Logic::Globals;
using View::GameGlobals;

namespace {

// Both tests run the whole game from the menu. The first compares loaded sprites with each other
// and with the card data, so it needs no drawing. The second picks flags in the pop-up, then
// checks that the choice survives a minute in the background and a restart.
struct Flags : GameTest {};

TEST_F(Flags, ImagesOfCardsFlagsAndLeaguesAreLoadedAtTheStart) {
    StartInMenu();
    const auto& cards = *GameGlobals::CardSpriteManager;
    const auto count = Logic::MetaData::Instance->AllCardCharacterData.size();
    EXPECT_EQ(cards.CollectedCardVisuals.size(), count);
    EXPECT_EQ(cards.CollectedCardVisualsBig.size(), count);
    for (const auto rarity : Engine::AllOf<Logic::CardRarity>())
        EXPECT_NE(cards.CollectedCardBorders.At(rarity), cards.GameCardBorders.At(rarity));
    // The set drops duplicates, so two styles that share one sprite would make it smaller than 11.
    std::set<Engine::Ref<Engine::Sprite>> styles;
    for (const auto& [style, sprite] : cards.GameCardStyles) styles.insert(sprite);
    EXPECT_EQ(styles.size(), 11u) << "the 11 styles of cards don't have 11 different images";

    const auto& flags = *GameGlobals::CountryFlagFinder;
    EXPECT_EQ(flags.GetFlagForCountryCode("IN")->Name, "IN");
    // A code without a flag, even an empty one, gives the image "ZZ" instead of null.
    EXPECT_EQ(flags.GetFlagForCountryCode("QQ")->Name, "ZZ");
    EXPECT_EQ(flags.GetFlagForCountryCode("")->Name, "ZZ");

    const auto& leagues = *GameGlobals::LeagueSpriteManager;
    EXPECT_EQ(leagues.GetLeagueSprite(0), leagues.GetLeagueSprite(1));
    EXPECT_NE(leagues.GetLeagueSprite(12), leagues.GetLeagueSprite(13));
    // Numbers outside the range use the nearest image: 0 gives that of league 1, and 99 that of
    // league 13.
    EXPECT_EQ(leagues.GetLeagueSprite(99), leagues.GetLeagueSprite(13));
}

TEST_F(Flags, AChosenFlagIsSaved) {
    StartInMenu();
    const auto player = Logic::Saved<Logic::PlayerDataModel>();
    int changes = 0;
    On(Globals::ScreenModels->GetDataModel<Logic::PlayerProfileScreenModel>()->FlagChanged, [&] { ++changes; });
    const auto list = [] { return Engine::Scenes::Find("WendrockMain/ScreenCanvas").FindBelow("FlagList"); };
    // "IN" comes last, so the checks after the loop expect it.
    for (const std::string code : {"NZ", "IN"}) {
        Globals::PopUps->Show(Logic::PopUpScreenType::Flag);
        ASSERT_TRUE(Engine::Ui::StepUntil([&] { return list() && list().IsActiveInScene(); }));
        Wait(0.5f);
        PressButton(list().FindBelow(code).Path());
        EXPECT_EQ(player->CountryCode, code);
        EXPECT_FALSE(Globals::PopUps->CurrentPopUp) << "the pop-up is still open after the player has chosen a flag";
    }
    EXPECT_EQ(changes, 2);

    // Fetches the model at each call, because `player` dates from before the reload and the
    // restart.
    const auto flag = [] { return Logic::Saved<Logic::PlayerDataModel>()->CountryCode; };
    BeAway(60);
    // `BeAway` only moves the clock and runs no frames; the reload needs these 5 s of frames.
    Wait(5);
    EXPECT_EQ(flag(), "IN") << "the chosen flag was lost when the save was reloaded after a minute in the background";
    // `End` keeps the data folder, so the next start finds the same save.
    End();
    Start();
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd));
    EXPECT_EQ(flag(), "IN");
}

}
