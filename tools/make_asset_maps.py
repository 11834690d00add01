#!/usr/bin/env python3
"""Writes src/generated/assets: an enumeration of keys for each folder of assets, and the maps from key to path.

    tools/make_asset_maps.py

Tables contain the numbers of these keys, so add new ones only at the end of a folder.
"""
import pathlib

import usage
from tables import balance, words

OUT = pathlib.Path(__file__).resolve().parent.parent / "src/generated/assets"


def shots(codes, styles):
    return [f"CricketShot_{code}_{shot}_{hand}_{style}" for code, shot in codes for hand in ("LH", "RH") for style in styles]


def by_card(name, digits=1, order=list):
    """The first cards and the batter of events, then all cards that were added later."""
    first = [*range(1, words.FIRST_NEW_CARD), words.EVENT_BATTER]
    new = range(words.FIRST_NEW_CARD, words.FIRST_NEW_CARD + len(words.NEW_CARDS))
    return order(f"{name}{card:0{digits}}" for card in first) + [f"{name}{card:0{digits}}" for card in new]


PLACES = [name.replace(" ", "") for name, _ in words.STADIUMS[:balance.ACTIVE_STADIUMS]]

# Assets of the class AssetMap: folder, file extension, names. `MANAGED` lists those of ManagedAssetMap in the same way.
FOLDERS = [
    ("Audio", "wav", """ambient_large amb_crowd_start bat_perfect_hit bat_whoosh crowd_cheer_aww crowd_cheer_big crowd_cheer_intro crowd_cheer_med
        crowd_cheer_small cutscene_lose cutscene_win fol_ball_bounce fol_ball_bowled fol_ball_incoming fol_footstep_05 fx_firework_big fx_firework_small
        fx_firework_spray fx_zone_2_hit fx_zone_3_hit fx_zone_4_hit fx_zone_6_hit hit league_ended league_moved league_promote league_relegate score_6_shine
        stump_hit swipe ui_button_back_01 ui_button_tick_01 ui_card_buy_01 ui_card_upgrade_01 ui_currency_received ui_finding_match_lp ui_generic_button_01
        ui_kitbag_drop_01 ui_kitbag_open_small_01 ui_kitbag_reward_card_01 ui_kitbag_reward_card_special_01 ui_match_find ui_player_found ui_popup_open
        ui_score_displayed_low ui_score_displayed_mid ui_unlock_stadium ui_gift_received"""),
    ("Game", "txt", "Game_Camera Game_Camera_p2"),
    ("Menus", "txt", """BottomNavigationButtons CreditsScreen DisclaimerScreen LeagueRevealScreen LeagueRewardsScreen LimitedAttemptMenuScreen LoadingScreen
        LoadingScreenBackground MainMenu MenuSceneBackground MenuSceneBackground_backup NetworkConnectionIssuesScreen ScreenLoader SettingsScreen ShopScreen
        AttributionSDKObjectVariant SlotPanel TopConsumablesScreen"""),
    ("Miscellaneous", "txt", "CampaignSpriteObject"),
    ("Game/Batter", "txt", "BatTrail_Standard HitBallObj HitBallObj_Bot HitBallObj_Gold HitBallObj_Opponent HitBallObj_Testing"),
    ("Game/BattingActions", "txt", shots([(101, "off_drive"), (103, "pull"), (104, "cut"), (105, "hook"), (106, "straight_drive")],
                                         ("Elegant", "Powerful", "Standard")) + ["Miss_Shot_LH", "Miss_Shot_RH"]),
    ("Game/Bowler", "txt", "BowledBall BowledBall_Timing BowledBall_Tutorial"),
    ("Game/Cinematic", "txt", "IntroCinematicTemplate_LimitedAttempt IntroCinematicTemplate_Standard VictoryCinematicTemplate"),
    ("Game/BattingActions/Alternate_Shots", "txt",
     shots([(102, "legside_slog"), (201, "bouncer_ramp"), (202, "reverse_sweep"), (203, "square_drive"), (204, "frontfoot_pull"), (205, "frontfoot_cut"),
            (206, "frontfoot_hook"), (207, "fine_hook"), (208, "scoop")], ("Powerful", "Standard"))),
    ("Menus/Campaign", "txt", "Lantern_BreakoutBox Lantern_CampaignScreen Lantern_Milestone_ Lantern_Progress_ Monsoon_CampaignScreen"),
    ("Menus/CurrencyItems", "txt", "CoinObject"),
    ("Menus/Gacha", "txt", """CardGachaRewardCard GachaRewardsScreen GachaRewardsScreen_Campaign GachaRewardsScreen_LimitedAttempt HardGachaRewardCard
        SlotRewardItem SoftGachaRewardCard"""),
    ("Menus/Game", "txt", "BallScorePanel BallScorePanel_MatchSummary PlayerPanel"),
    ("Menus/GameTarvel", "txt", "BatSelectPanel BatterSelectCard BowlerSelectCard BowlerSelectPanel MatchSummaryOver MatchSummaryRound MatchSummaryScreen OverInterstitialScreen"),
    ("Menus/Inventory", "txt", """CardBatBuy CardBowler CardBowlerBig CardBowlerBuy CardBowlerCompare CardBowlerDetail CardBowlerDetailCompare
        CardBowlerDetailUncollected CardBowlerDetailUncollectedCompare CardBowlerGacha CardBowlerInGame CardCharacterForSelection CardDetail CardDetailCompare
        CardHardCurrency CardKitBag CardSoftCurrency CardsScreen InventoryCardGroup UncollectedCardBowler UncollectedCardBowlerCompare"""),
    ("Menus/Leaderboards", "txt", "SocialFriendPanel SocialLeaderboardScreen LeaderboardPlayerPanel LeagueLadderPopUp LeaguePlayerPanel"),
    ("Menus/LevelSelect", "txt", "LevelSelectScreen"),
    ("Menus/Lobby", "txt", "LobbyScreen"),
    ("Menus/PlayerProfile", "txt", "FlagList PlayerProfileDisplayScreen"),
    ("Menus/PopUps", "txt", """BundlePopUpScreen ConfirmSoftPurchasePopUpScreen DataIssuesErrorPopup DeleteInformationPopup FeedbackFormPopup FlagPopUp
        ForceStorePopUpScreen FreeRewardsStackPopUp FriendStatsPopUpScreen GameRetiredPopup GoPopUpScreen Lantern_IntroPopup InternetConnectivityPopup
        KitBagContentsPopUp MatchReconciliationPopup NetworkConnectionBackgroundPopUp NetworkConnectionPopUp NetworkWaitingPopup OKErrorPopUpScreen OKPopUpScreen
        PendingTransactionPopUp ProfileSelectPopUpScreen PurchaseConfirmationPopUp ServerIssuesPopup SoftUpdatePopUpScreen TryAgainPopUpScreen UserMigrationPopup
        WaitingPopup YesNoPopUpScreen"""),
    ("Menus/Tutorial", "txt", "OnBoardingMenuScreen TutorialGameScreen"),
    ("Menus/Game/GameplayScreen", "txt", "HeadToHeadGameplayScreen LimitedAttemptGameplayScreen"),
    ("Menus/Game/GameRewardsScreen", "txt", "HeadToHeadGameRewardsScreen LimitedAttemptRewardsScreen"),
    ("Menus/Game/IntroScreen", "txt", "HeadToHeadIntroScreen LimitedAttemptIntroScreen"),
    ("Menus/LevelSelect/StadiumBackgrounds", "txt", "LevelBackgroundObject"),
    ("Menus/PlayerProfile/Flags", "txt", "FlagIcons"),
    ("Miscellaneous/Carousel", "txt", "LevelCarouselSettings LevelSelectCarousel LevelSelectCarouselItem"),
    ("Miscellaneous/GachaSprites", "txt", "BagsSpritesList BagUIIconsObject"),
    ("Miscellaneous/LeagueSprites", "txt", "LeagueIconsObject"),
    ("Miscellaneous/LevelSelectIcons", "txt", "LevelSelectIcon"),
    ("Miscellaneous/Players", "txt", "Player_Identities_Data ProfilePic_default.png"),
    ("Miscellaneous/Settings", "txt", "PlayerListSettings"),
    ("Miscellaneous/ShopUI", "txt", """BundleCard BundleHardCurrency BundleKitBag BundleSoftCurrency CurrencyItemBox CurrencyItemBundle CurrencyItemBundle_Campaign
        CurrencyItemBundle_Campaign_Large CurrencyItemBundle_Large CurrencyItemCard CurrencyItemHard CurrencyItemSoft FreeRewardStackItem ShopScrollerBags
        ShopScrollerBigShot ShopScrollerBundles ShopScrollerCards ShopScrollerHard ShopScrollerSoft"""),
    ("Miscellaneous/CardSprites/BordersGame", "txt", "card_border_game_1common card_border_game_2rare card_border_game_3epic card_border_game_4hero"),
    ("Miscellaneous/CardSprites/BordersStandard", "txt", "card_border_1common card_border_2rare card_border_3epic card_border_4hero"),
    ("Miscellaneous/CardSprites/CardStyles", "txt", """card_style_creative card_style_elegant card_style_fast card_style_fingerspin card_style_inswing
        card_style_medium card_style_outswing card_style_powerful card_style_slow card_style_standard card_style_wristspin"""),
    ("Miscellaneous/CardSprites/CollectedCardVisual", "txt", by_card("card_bat_", 2)),
    ("Miscellaneous/CardSprites/SpritesListForRarity", "txt", """BigCardBackground BigCardBarFill CardLeftImage CardRightImage MiniCardBackground MiniCardBarFill
        MiniCardLevelBackground"""),
    ("Miscellaneous/ShopUI/CurrencyItems", "txt", "ShopUIIconsObject"),
]
MANAGED = [
    ("Levels", "txt", [f"Level{i:02}_{place}" for i, place in enumerate(PLACES, 1)]),
    ("Game/Batter/Characters", "txt", by_card("Batter_", order=sorted)),  # sorted as text, because published tables contain these numbers
    ("Game/Bowler/BowlerCharacters", "txt", by_card("BowlerObj_", 2)),
]


def names_in(folder):
    """The names of a folder's assets, in the order of their numbers in the tables."""
    return [name for path, _, listed in FOLDERS + MANAGED if path == folder for name, _ in members(listed)]


def members(listed):
    """Yields (name, extension); the extension is empty if the asset has its folder's extension."""
    for item in listed.split() if isinstance(listed, str) else listed:
        name, _, extension = item.partition(".")
        yield name, extension


def enumeration_of(folder):
    """Returns the C++ namespace and the name of a folder's enumeration."""
    parts = folder.split("/")
    return "::".join(["Generated", "_Assets", *("_" + part for part in parts[:-1])]), parts[-1]


def write(name, text):
    text = "// Written by tools/make_asset_maps.py.\n" + text
    if not (OUT / name).exists() or (OUT / name).read_text() != text:  # an unchanged file isn't written, because half the game would be recompiled
        (OUT / name).write_text(text)


def wrap(items, indent):
    lines, line = [], indent
    for item in items:
        if len(line) + len(item) > 138:
            lines.append(line.rstrip())
            line = indent
        line += item + " "
    return "\n".join([*lines, line.rstrip()])


MAP_HEADER = """#pragma once
#include "tech/scene/asset_manager.h"

namespace Generated {

/// Paths of sounds, screens, pop-ups and all other assets that aren't in `ManagedAssetMap`.
class AssetMap final : public Tech::IAssetMap {
public:
    std::string GetAssetPathFromKey(const Tech::AssetKey& assetKey) const override;
    /// All keys of this map.
    std::vector<Tech::AssetKey> Keys() const;
};

/// Paths of the characters. The stadiums have keys here, too, but their scenes are loaded by `ContentSystem`.
class ManagedAssetMap final : public Tech::IAssetMap {
public:
    std::string GetAssetPathFromKey(const Tech::AssetKey& assetKey) const override;
    /// All keys of this map.
    std::vector<Tech::AssetKey> Keys() const;
};

}
"""

# The beginning of asset_map.cpp. EXCEPTION stands for the beginning of a C++ condition.
MAP_SOURCE = """#include "generated/assets/asset_map.h"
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
    const std::string_view extension = EXCEPTION : place->second.Extension;
    return std::string(place->second.Path) + "/" + name + "." + std::string(extension);
}
"""


def keys_header():
    """An enumeration for each folder, and the names of its members."""
    text = "#pragma once\n#include \"engine/core/names.h\"\n\n"
    for folder, _, listed in FOLDERS + MANAGED:
        namespace, enumeration = enumeration_of(folder)
        names = [name for name, _ in members(listed)]
        text += f"namespace {namespace} {{\nenum class {enumeration} : std::int32_t {{\n{wrap([name + ',' for name in names], '    ')}\n}};\n}}\n"
        text += f"NAMES_OF({namespace}::{enumeration},\n" + wrap([name + "," for name in names[:-1]] + [names[-1] + ");"], "         ") + "\n\n"
    return text


def map_source():
    # Fails unless exactly one asset has an extension of its own.
    (name, extension), = ((name, extension) for _, _, listed in FOLDERS + MANAGED for name, extension in members(listed) if extension)
    text = MAP_SOURCE.replace("EXCEPTION", f'name == "{name}" ? "{extension}"')
    for kind, folders in (("AssetMap", FOLDERS), ("ManagedAssetMap", MANAGED)):
        text += f"\nconst Folders& in{kind}() {{\n    static const Folders folders{{\n"
        for folder, extension, _ in folders:
            enumeration = "::".join(enumeration_of(folder))
            text += f"        {{typeid({enumeration}), {{\"{folder}\", \"{extension}\", nameOf<{enumeration}>}}}},\n"
        text += "    };\n    return folders;\n}\n"
    text += "\n}\n"
    for kind in ("AssetMap", "ManagedAssetMap"):
        text += f"\nstd::string {kind}::GetAssetPathFromKey(const Tech::AssetKey& assetKey) const {{ return find(in{kind}(), assetKey); }}\n"
        text += f"std::vector<Tech::AssetKey> {kind}::Keys() const {{ return keysOf(in{kind}()); }}\n"
    return text + "\n}\n"


def main():
    write("asset_keys.h", keys_header())
    write("asset_map.h", MAP_HEADER)
    write("asset_map.cpp", map_source())


if __name__ == "__main__":
    usage.arguments(__doc__).parse_args()
    main()
