/*
 * Checks the two generated tables that map asset keys to file paths. A key has its path in one
 * table, and the other returns an empty string for it, as it does for an empty key.
 */
#include "generated/assets/asset_keys.h"
#include "generated/assets/asset_map.h"
#include <gtest/gtest.h>

using namespace Generated::_Assets;

TEST(AssetMap, EachKeyHasAPathInExactlyOneOfTheTwoMaps) {
    const Generated::AssetMap map;
    const Generated::ManagedAssetMap managed;
    EXPECT_EQ(map.GetAssetPathFromKey(Audio::ambient_large), "Audio/ambient_large.wav");
    EXPECT_EQ(map.GetAssetPathFromKey(Menus::BottomNavigationButtons), "Menus/BottomNavigationButtons.txt")
        << "the key has the path of another folder";
    EXPECT_EQ(map.GetAssetPathFromKey(_Miscellaneous::Players::ProfilePic_default), "Miscellaneous/Players/ProfilePic_default.png");
    EXPECT_EQ(map.GetAssetPathFromKey(_Game::_Batter::Characters::Batter_1), "");
    EXPECT_EQ(managed.GetAssetPathFromKey(_Game::_Batter::Characters::Batter_1), "Game/Batter/Characters/Batter_1.txt");
    EXPECT_EQ(managed.GetAssetPathFromKey(Audio::hit), "");
    EXPECT_EQ(map.GetAssetPathFromKey({}), "");
    // Lower bounds, so new assets don't break the test, but a table that lost entries does.
    EXPECT_GE(map.Keys().size(), 347u);
    EXPECT_GE(managed.Keys().size(), 108u);
    // One direction is enough: a key in both tables would also be among the keys of this one.
    for (const auto& key : map.Keys()) EXPECT_EQ(managed.GetAssetPathFromKey(key), "") << "an asset key has a path in both maps";
    // Tables can contain the numeric values of asset keys, so the values must not change.
    EXPECT_EQ(static_cast<int>(_Game::_Batter::Characters::Batter_2), 11);
    // The value doesn't follow from the number in the name: `Batter_99` is 48.
    EXPECT_EQ(static_cast<int>(_Game::_Batter::Characters::Batter_99), 48);
    EXPECT_EQ(static_cast<int>(_Game::_BattingActions::Alternate_Shots::CricketShot_208_scoop_RH_Standard), 35);
    EXPECT_EQ(static_cast<int>(_Game::BattingActions::CricketShot_106_straight_drive_RH_Standard), 29);
    EXPECT_EQ(static_cast<int>(_Menus::PopUps::Lantern_IntroPopup), 11);
}
