/*
 * Checks that `MetaGameData` joins the game's tables with the assets that show their rows, and
 * that the two players get different colours. The fixture loads `Logic::MetaData` before each test
 * and clears it afterwards.
 */
#include "view/data/meta_game_data.h"
#include "generated/assets/asset_map.h"
#include "tests/view/view_fixture.h"
#include "view/core/wendrock_scope.h"
#include "view/data/player_identity_finder.h"

using namespace View;

struct ViewDataTest : ViewTest {
    ViewDataTest() : ViewTest(std::make_shared<Generated::AssetMap>()) {
        Logic::MetaData::Initialise(false);
        Logic::MetaData::Instance->LoadData();
    }
    ~ViewDataTest() override { Logic::MetaData::Clear(); }
};

TEST_F(ViewDataTest, EachTableRowIsCombinedWithItsAppearance) {
    MetaGameData data;
    data.LoadData();
    data.CombineData();
    // Combining twice must not change the result: the orders and the number of cards below have to
    // be right all the same.
    data.CombineData();
    std::uint32_t order = 1;
    // The orders must be 1, 2, 3 and so on in the sequence of the map, without a gap or a repeat.
    for (const auto& [id, stadium] : data.StadiumData) EXPECT_EQ(stadium->Data->Order, order++);
    EXPECT_EQ(data.StadiumData.At(1)->GameData->ID, 1u);
    EXPECT_EQ(data.BoxesData.At(1)->GameData->AnimationSkinName, "");
    const auto& campaignBag = *data.BoxesData.At(10520);
    EXPECT_EQ(campaignBag.GameData->AnimationSkinName, campaignBag.Data->BoxSkin);
    EXPECT_EQ(data.CardCharacterData.size(), Logic::MetaData::Instance->AllCardCharacterData.size());
    // Comparing the names of the loaded assets with the table also reveals a row that was given
    // another row's asset.
    for (const auto& [id, card] : data.CardCharacterData) {
        EXPECT_EQ(Engine::NameOf(card->GameData->BatterCharacter), card->Data->BatterObjString);
        EXPECT_EQ(Engine::NameOf(card->GameData->BowlerCharacter), card->Data->BowlerObjString);
        EXPECT_EQ(Engine::NameOf(card->GameData->CardVisualCollected), card->Data->CardVisualString);
        EXPECT_EQ(Engine::NameOf(card->GameData->BowlingStyle), card->Data->BowlingStyleString);
        EXPECT_EQ(Engine::NameOf(card->GameData->BattingStyle), card->Data->BattingStyleString);
    }
}

TEST_F(ViewDataTest, ThePlayerAndHisOpponentHaveDifferentColours) {
    const auto scope = Tech::New<WendrockScope>();
    const auto finder = Tech::New<PlayerIdentityFinder>(*scope);
    Tech::New<Tech::Coroutine>(finder->LoadAsync());
    // The coroutine has five frames, 0.5 s in all, to load the identities.
    for (int frame = 0; frame < 5; ++frame) Engine::App::Step(0.1f);
    const auto colour = [&](int slot) { return finder->GetPlayerIdentityForID(slot).uiDisplayColour.Get(); };
    EXPECT_NE(colour(0), colour(1));
    EXPECT_EQ(colour(3), colour(1));
}
