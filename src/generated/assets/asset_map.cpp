// Written by tools/make_asset_maps.py.
#include "generated/assets/asset_map.h"
#include "generated/assets/asset_keys.h"

namespace Generated {

namespace {

/// The folder of an enumeration. Its files have the names of the enumeration's members.
struct Folder {
    std::string_view Path, Extension;
    std::string (*NameOf)(std::int32_t member);
};

template <class E> std::string nameOf(std::int32_t member) {
    const auto value = static_cast<E>(member);
    return Engine::IsKnown(value) ? Engine::NameOf(value) : std::string();
}

using Folders = std::unordered_map<std::type_index, Folder>;

std::vector<Tech::AssetKey> keysOf(const Folders& folders) {
    std::vector<Tech::AssetKey> keys;
    for (const auto& [type, folder] : folders)
        for (Tech::AssetKey key(type, 0); !folder.NameOf(key.Member).empty(); ++key.Member) keys.push_back(key);
    return keys;
}

std::string find(const Folders& folders, const Tech::AssetKey& key) {
    const auto place = folders.find(key.Type);
    if (place == folders.end()) return "";
    const auto name = place->second.NameOf(key.Member);
    if (name.empty()) return "";
    // The only asset whose extension differs from its folder's.
    const std::string_view extension = name == "ProfilePic_default" ? "png" : place->second.Extension;
    return std::string(place->second.Path) + "/" + name + "." + std::string(extension);
}

const Folders& inAssetMap() {
    static const Folders folders{
        {typeid(Generated::_Assets::Audio), {"Audio", "wav", nameOf<Generated::_Assets::Audio>}},
        {typeid(Generated::_Assets::Game), {"Game", "txt", nameOf<Generated::_Assets::Game>}},
        {typeid(Generated::_Assets::Menus), {"Menus", "txt", nameOf<Generated::_Assets::Menus>}},
        {typeid(Generated::_Assets::Miscellaneous), {"Miscellaneous", "txt", nameOf<Generated::_Assets::Miscellaneous>}},
        {typeid(Generated::_Assets::_Game::Batter), {"Game/Batter", "txt", nameOf<Generated::_Assets::_Game::Batter>}},
        {typeid(Generated::_Assets::_Game::BattingActions), {"Game/BattingActions", "txt", nameOf<Generated::_Assets::_Game::BattingActions>}},
        {typeid(Generated::_Assets::_Game::Bowler), {"Game/Bowler", "txt", nameOf<Generated::_Assets::_Game::Bowler>}},
        {typeid(Generated::_Assets::_Game::Cinematic), {"Game/Cinematic", "txt", nameOf<Generated::_Assets::_Game::Cinematic>}},
        {typeid(Generated::_Assets::_Game::_BattingActions::Alternate_Shots), {"Game/BattingActions/Alternate_Shots", "txt", nameOf<Generated::_Assets::_Game::_BattingActions::Alternate_Shots>}},
        {typeid(Generated::_Assets::_Menus::Campaign), {"Menus/Campaign", "txt", nameOf<Generated::_Assets::_Menus::Campaign>}},
        {typeid(Generated::_Assets::_Menus::CurrencyItems), {"Menus/CurrencyItems", "txt", nameOf<Generated::_Assets::_Menus::CurrencyItems>}},
        {typeid(Generated::_Assets::_Menus::Gacha), {"Menus/Gacha", "txt", nameOf<Generated::_Assets::_Menus::Gacha>}},
        {typeid(Generated::_Assets::_Menus::Game), {"Menus/Game", "txt", nameOf<Generated::_Assets::_Menus::Game>}},
        {typeid(Generated::_Assets::_Menus::GameTarvel), {"Menus/GameTarvel", "txt", nameOf<Generated::_Assets::_Menus::GameTarvel>}},
        {typeid(Generated::_Assets::_Menus::Inventory), {"Menus/Inventory", "txt", nameOf<Generated::_Assets::_Menus::Inventory>}},
        {typeid(Generated::_Assets::_Menus::Leaderboards), {"Menus/Leaderboards", "txt", nameOf<Generated::_Assets::_Menus::Leaderboards>}},
        {typeid(Generated::_Assets::_Menus::LevelSelect), {"Menus/LevelSelect", "txt", nameOf<Generated::_Assets::_Menus::LevelSelect>}},
        {typeid(Generated::_Assets::_Menus::Lobby), {"Menus/Lobby", "txt", nameOf<Generated::_Assets::_Menus::Lobby>}},
        {typeid(Generated::_Assets::_Menus::PlayerProfile), {"Menus/PlayerProfile", "txt", nameOf<Generated::_Assets::_Menus::PlayerProfile>}},
        {typeid(Generated::_Assets::_Menus::PopUps), {"Menus/PopUps", "txt", nameOf<Generated::_Assets::_Menus::PopUps>}},
        {typeid(Generated::_Assets::_Menus::Tutorial), {"Menus/Tutorial", "txt", nameOf<Generated::_Assets::_Menus::Tutorial>}},
        {typeid(Generated::_Assets::_Menus::_Game::GameplayScreen), {"Menus/Game/GameplayScreen", "txt", nameOf<Generated::_Assets::_Menus::_Game::GameplayScreen>}},
        {typeid(Generated::_Assets::_Menus::_Game::GameRewardsScreen), {"Menus/Game/GameRewardsScreen", "txt", nameOf<Generated::_Assets::_Menus::_Game::GameRewardsScreen>}},
        {typeid(Generated::_Assets::_Menus::_Game::IntroScreen), {"Menus/Game/IntroScreen", "txt", nameOf<Generated::_Assets::_Menus::_Game::IntroScreen>}},
        {typeid(Generated::_Assets::_Menus::_LevelSelect::StadiumBackgrounds), {"Menus/LevelSelect/StadiumBackgrounds", "txt", nameOf<Generated::_Assets::_Menus::_LevelSelect::StadiumBackgrounds>}},
        {typeid(Generated::_Assets::_Menus::_PlayerProfile::Flags), {"Menus/PlayerProfile/Flags", "txt", nameOf<Generated::_Assets::_Menus::_PlayerProfile::Flags>}},
        {typeid(Generated::_Assets::_Miscellaneous::Carousel), {"Miscellaneous/Carousel", "txt", nameOf<Generated::_Assets::_Miscellaneous::Carousel>}},
        {typeid(Generated::_Assets::_Miscellaneous::GachaSprites), {"Miscellaneous/GachaSprites", "txt", nameOf<Generated::_Assets::_Miscellaneous::GachaSprites>}},
        {typeid(Generated::_Assets::_Miscellaneous::LeagueSprites), {"Miscellaneous/LeagueSprites", "txt", nameOf<Generated::_Assets::_Miscellaneous::LeagueSprites>}},
        {typeid(Generated::_Assets::_Miscellaneous::LevelSelectIcons), {"Miscellaneous/LevelSelectIcons", "txt", nameOf<Generated::_Assets::_Miscellaneous::LevelSelectIcons>}},
        {typeid(Generated::_Assets::_Miscellaneous::Players), {"Miscellaneous/Players", "txt", nameOf<Generated::_Assets::_Miscellaneous::Players>}},
        {typeid(Generated::_Assets::_Miscellaneous::Settings), {"Miscellaneous/Settings", "txt", nameOf<Generated::_Assets::_Miscellaneous::Settings>}},
        {typeid(Generated::_Assets::_Miscellaneous::ShopUI), {"Miscellaneous/ShopUI", "txt", nameOf<Generated::_Assets::_Miscellaneous::ShopUI>}},
        {typeid(Generated::_Assets::_Miscellaneous::_CardSprites::BordersGame), {"Miscellaneous/CardSprites/BordersGame", "txt", nameOf<Generated::_Assets::_Miscellaneous::_CardSprites::BordersGame>}},
        {typeid(Generated::_Assets::_Miscellaneous::_CardSprites::BordersStandard), {"Miscellaneous/CardSprites/BordersStandard", "txt", nameOf<Generated::_Assets::_Miscellaneous::_CardSprites::BordersStandard>}},
        {typeid(Generated::_Assets::_Miscellaneous::_CardSprites::CardStyles), {"Miscellaneous/CardSprites/CardStyles", "txt", nameOf<Generated::_Assets::_Miscellaneous::_CardSprites::CardStyles>}},
        {typeid(Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual), {"Miscellaneous/CardSprites/CollectedCardVisual", "txt", nameOf<Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual>}},
        {typeid(Generated::_Assets::_Miscellaneous::_CardSprites::SpritesListForRarity), {"Miscellaneous/CardSprites/SpritesListForRarity", "txt", nameOf<Generated::_Assets::_Miscellaneous::_CardSprites::SpritesListForRarity>}},
        {typeid(Generated::_Assets::_Miscellaneous::_ShopUI::CurrencyItems), {"Miscellaneous/ShopUI/CurrencyItems", "txt", nameOf<Generated::_Assets::_Miscellaneous::_ShopUI::CurrencyItems>}},
    };
    return folders;
}

const Folders& inManagedAssetMap() {
    static const Folders folders{
        {typeid(Generated::_Assets::Levels), {"Levels", "txt", nameOf<Generated::_Assets::Levels>}},
        {typeid(Generated::_Assets::_Game::_Batter::Characters), {"Game/Batter/Characters", "txt", nameOf<Generated::_Assets::_Game::_Batter::Characters>}},
        {typeid(Generated::_Assets::_Game::_Bowler::BowlerCharacters), {"Game/Bowler/BowlerCharacters", "txt", nameOf<Generated::_Assets::_Game::_Bowler::BowlerCharacters>}},
    };
    return folders;
}

}

std::string AssetMap::GetAssetPathFromKey(const Tech::AssetKey& assetKey) const { return find(inAssetMap(), assetKey); }
std::vector<Tech::AssetKey> AssetMap::Keys() const { return keysOf(inAssetMap()); }

std::string ManagedAssetMap::GetAssetPathFromKey(const Tech::AssetKey& assetKey) const { return find(inManagedAssetMap(), assetKey); }
std::vector<Tech::AssetKey> ManagedAssetMap::Keys() const { return keysOf(inManagedAssetMap()); }

}
