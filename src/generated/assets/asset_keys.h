// Written by tools/make_asset_maps.py.
#pragma once
#include "engine/core/names.h"

namespace Generated::_Assets {
// Each enumerator gets its number from its position, starting at 0, so `ambient_large` is 0 and
// `ui_gift_received`, the 48th name, is 47. An inserted or removed name shifts the numbers of all
// names after it, and code that has kept a number instead of the name then points to another
// sound. The script named at the top writes this header, so a manual edit lasts only until its
// next run.
enum class Audio : std::int32_t {
    ambient_large, amb_crowd_start, bat_perfect_hit, bat_whoosh, crowd_cheer_aww, crowd_cheer_big, crowd_cheer_intro, crowd_cheer_med,
    crowd_cheer_small, cutscene_lose, cutscene_win, fol_ball_bounce, fol_ball_bowled, fol_ball_incoming, fol_footstep_05, fx_firework_big,
    // The names with the digits 2, 3, 4 and 6 have the numbers 18, 19, 20 and 21. Adding 16 to the
    // digit works for the first three, but 6 + 16 = 22 is `hit`, so choose these sounds by name.
    fx_firework_small, fx_firework_spray, fx_zone_2_hit, fx_zone_3_hit, fx_zone_4_hit, fx_zone_6_hit, hit, league_ended, league_moved,
    league_promote, league_relegate, score_6_shine, stump_hit, swipe, ui_button_back_01, ui_button_tick_01, ui_card_buy_01,
    ui_card_upgrade_01, ui_currency_received, ui_finding_match_lp, ui_generic_button_01, ui_kitbag_drop_01, ui_kitbag_open_small_01,
    ui_kitbag_reward_card_01, ui_kitbag_reward_card_special_01, ui_match_find, ui_player_found, ui_popup_open, ui_score_displayed_low,
    // `ui_gift_received` follows `ui_unlock_stadium`, so the list isn't alphabetical to its end. A
    // binary search by name could miss entries.
    ui_score_displayed_mid, ui_unlock_stadium, ui_gift_received,
};
}
// The preprocessor can't read the names out of an enum, so this call lists them again, in the same
// order as above. It stands at global scope, which is why the type is fully qualified and the
// namespace is closed and reopened around each enum. A name that is added, removed or renamed must
// change in both lists.
NAMES_OF(Generated::_Assets::Audio,
         ambient_large, amb_crowd_start, bat_perfect_hit, bat_whoosh, crowd_cheer_aww, crowd_cheer_big, crowd_cheer_intro,
         crowd_cheer_med, crowd_cheer_small, cutscene_lose, cutscene_win, fol_ball_bounce, fol_ball_bowled, fol_ball_incoming,
         fol_footstep_05, fx_firework_big, fx_firework_small, fx_firework_spray, fx_zone_2_hit, fx_zone_3_hit, fx_zone_4_hit,
         fx_zone_6_hit, hit, league_ended, league_moved, league_promote, league_relegate, score_6_shine, stump_hit, swipe,
         ui_button_back_01, ui_button_tick_01, ui_card_buy_01, ui_card_upgrade_01, ui_currency_received, ui_finding_match_lp,
         ui_generic_button_01, ui_kitbag_drop_01, ui_kitbag_open_small_01, ui_kitbag_reward_card_01, ui_kitbag_reward_card_special_01,
         ui_match_find, ui_player_found, ui_popup_open, ui_score_displayed_low, ui_score_displayed_mid, ui_unlock_stadium,
         ui_gift_received);

namespace Generated::_Assets {
// Not the same type as `_Menus::Game`, which has other assets under the same numbers: 0 is
// `Game_Camera` here, but `BallScorePanel` there.
enum class Game : std::int32_t {
    Game_Camera, Game_Camera_p2,
};
}
NAMES_OF(Generated::_Assets::Game,
         Game_Camera, Game_Camera_p2);

namespace Generated::_Assets {
enum class Menus : std::int32_t {
    BottomNavigationButtons, CreditsScreen, DisclaimerScreen, LeagueRevealScreen, LeagueRewardsScreen, LimitedAttemptMenuScreen,
    LoadingScreen, LoadingScreenBackground, MainMenu, MenuSceneBackground, MenuSceneBackground_backup, NetworkConnectionIssuesScreen,
    // `AttributionSDKObjectVariant` is 15, between `ShopScreen` (14) and `SlotPanel` (16), and not
    // at the start, where the alphabet would put it.
    ScreenLoader, SettingsScreen, ShopScreen, AttributionSDKObjectVariant, SlotPanel, TopConsumablesScreen,
};
}
NAMES_OF(Generated::_Assets::Menus,
         BottomNavigationButtons, CreditsScreen, DisclaimerScreen, LeagueRevealScreen, LeagueRewardsScreen, LimitedAttemptMenuScreen,
         LoadingScreen, LoadingScreenBackground, MainMenu, MenuSceneBackground, MenuSceneBackground_backup, NetworkConnectionIssuesScreen,
         ScreenLoader, SettingsScreen, ShopScreen, AttributionSDKObjectVariant, SlotPanel, TopConsumablesScreen);

namespace Generated::_Assets {
// The only name has the number 0, like the first name of every other enum in this header. A bare
// number therefore doesn't identify an asset; it needs the enum type with it. `enum class` helps
// to keep the two together, because it doesn't convert to or from an integer without a cast.
enum class Miscellaneous : std::int32_t {
    CampaignSpriteObject,
};
}
NAMES_OF(Generated::_Assets::Miscellaneous,
         CampaignSpriteObject);

namespace Generated::_Assets::_Game {
// The underscore keeps the namespace `_Game` apart from the enum `Game` in `_Assets`, because C++
// doesn't allow an enum and a namespace of the same name in one scope. `_Menus` and
// `_Miscellaneous` are paired with the enums `Menus` and `Miscellaneous` in the same way.
enum class Batter : std::int32_t {
    // The plain `HitBallObj` is 1, and its four variants follow as 2 to 5.
    BatTrail_Standard, HitBallObj, HitBallObj_Bot, HitBallObj_Gold, HitBallObj_Opponent, HitBallObj_Testing,
};
}
NAMES_OF(Generated::_Assets::_Game::Batter,
         BatTrail_Standard, HitBallObj, HitBallObj_Bot, HitBallObj_Gold, HitBallObj_Opponent, HitBallObj_Testing);

namespace Generated::_Assets::_Game {
// The first 30 names form a regular grid: five shots, each with LH before RH, and each hand with
// Elegant, Powerful, Standard. The number is 6 * shot position + 3 for RH + style position.
// Example: `CricketShot_104_cut_RH_Powerful` is the third shot, so 6 * 2 + 3 + 1 = 16. A new style
// or shot in the middle breaks this arithmetic, but not the use by name.
enum class BattingActions : std::int32_t {
    CricketShot_101_off_drive_LH_Elegant, CricketShot_101_off_drive_LH_Powerful, CricketShot_101_off_drive_LH_Standard,
    CricketShot_101_off_drive_RH_Elegant, CricketShot_101_off_drive_RH_Powerful, CricketShot_101_off_drive_RH_Standard,
    // Shot 103 directly follows 101, since 102 belongs to `Alternate_Shots`. The shot position
    // therefore can't be computed as the shot number minus 101: 103 starts at 6, not at 12.
    CricketShot_103_pull_LH_Elegant, CricketShot_103_pull_LH_Powerful, CricketShot_103_pull_LH_Standard, CricketShot_103_pull_RH_Elegant,
    CricketShot_103_pull_RH_Powerful, CricketShot_103_pull_RH_Standard, CricketShot_104_cut_LH_Elegant, CricketShot_104_cut_LH_Powerful,
    CricketShot_104_cut_LH_Standard, CricketShot_104_cut_RH_Elegant, CricketShot_104_cut_RH_Powerful, CricketShot_104_cut_RH_Standard,
    CricketShot_105_hook_LH_Elegant, CricketShot_105_hook_LH_Powerful, CricketShot_105_hook_LH_Standard, CricketShot_105_hook_RH_Elegant,
    CricketShot_105_hook_RH_Powerful, CricketShot_105_hook_RH_Standard, CricketShot_106_straight_drive_LH_Elegant,
    CricketShot_106_straight_drive_LH_Powerful, CricketShot_106_straight_drive_LH_Standard, CricketShot_106_straight_drive_RH_Elegant,
    // The two misses have no style and lie outside the grid: LH is 30 and RH is 31, so RH is one
    // step further here, not three.
    CricketShot_106_straight_drive_RH_Powerful, CricketShot_106_straight_drive_RH_Standard, Miss_Shot_LH, Miss_Shot_RH,
};
}
// The lines break at other names than in the enum, so compare the two lists name by name, not line
// by line.
NAMES_OF(Generated::_Assets::_Game::BattingActions,
         CricketShot_101_off_drive_LH_Elegant, CricketShot_101_off_drive_LH_Powerful, CricketShot_101_off_drive_LH_Standard,
         CricketShot_101_off_drive_RH_Elegant, CricketShot_101_off_drive_RH_Powerful, CricketShot_101_off_drive_RH_Standard,
         CricketShot_103_pull_LH_Elegant, CricketShot_103_pull_LH_Powerful, CricketShot_103_pull_LH_Standard,
         CricketShot_103_pull_RH_Elegant, CricketShot_103_pull_RH_Powerful, CricketShot_103_pull_RH_Standard,
         CricketShot_104_cut_LH_Elegant, CricketShot_104_cut_LH_Powerful, CricketShot_104_cut_LH_Standard, CricketShot_104_cut_RH_Elegant,
         CricketShot_104_cut_RH_Powerful, CricketShot_104_cut_RH_Standard, CricketShot_105_hook_LH_Elegant,
         CricketShot_105_hook_LH_Powerful, CricketShot_105_hook_LH_Standard, CricketShot_105_hook_RH_Elegant,
         CricketShot_105_hook_RH_Powerful, CricketShot_105_hook_RH_Standard, CricketShot_106_straight_drive_LH_Elegant,
         CricketShot_106_straight_drive_LH_Powerful, CricketShot_106_straight_drive_LH_Standard,
         CricketShot_106_straight_drive_RH_Elegant, CricketShot_106_straight_drive_RH_Powerful,
         CricketShot_106_straight_drive_RH_Standard, Miss_Shot_LH, Miss_Shot_RH);

namespace Generated::_Assets::_Game {
// Holds the variants of the ball; the bowlers themselves are in
// `_Game::_Bowler::BowlerCharacters`.
enum class Bowler : std::int32_t {
    BowledBall, BowledBall_Timing, BowledBall_Tutorial,
};
}
NAMES_OF(Generated::_Assets::_Game::Bowler,
         BowledBall, BowledBall_Timing, BowledBall_Tutorial);

namespace Generated::_Assets::_Game {
// The limited-attempt intro is 0 and the standard one 1. In `GameplayScreen`, `GameRewardsScreen`
// and `IntroScreen`, the limited-attempt entry is 1 instead, so a number can't be carried over
// from those enums.
enum class Cinematic : std::int32_t {
    IntroCinematicTemplate_LimitedAttempt, IntroCinematicTemplate_Standard, VictoryCinematicTemplate,
};
}
NAMES_OF(Generated::_Assets::_Game::Cinematic,
         IntroCinematicTemplate_LimitedAttempt, IntroCinematicTemplate_Standard, VictoryCinematicTemplate);

namespace Generated::_Assets::_Game::_BattingActions {
// Nine shots with two hands and two styles give 36 names. The number is 4 * shot position + 2 for
// RH + 1 for Standard, where shot 102 has position 0 and shots 201 to 208 have 1 to 8. Example:
// `CricketShot_205_frontfoot_cut_RH_Standard` is 4 * 5 + 2 + 1 = 23. The factors differ from those
// in `BattingActions`, so the two enums can't share one formula.
enum class Alternate_Shots : std::int32_t {
    // No shot in this enum has an Elegant version. Code that builds a name from shot, hand and
    // style must handle that case before it looks here.
    CricketShot_102_legside_slog_LH_Powerful, CricketShot_102_legside_slog_LH_Standard, CricketShot_102_legside_slog_RH_Powerful,
    CricketShot_102_legside_slog_RH_Standard, CricketShot_201_bouncer_ramp_LH_Powerful, CricketShot_201_bouncer_ramp_LH_Standard,
    CricketShot_201_bouncer_ramp_RH_Powerful, CricketShot_201_bouncer_ramp_RH_Standard, CricketShot_202_reverse_sweep_LH_Powerful,
    CricketShot_202_reverse_sweep_LH_Standard, CricketShot_202_reverse_sweep_RH_Powerful, CricketShot_202_reverse_sweep_RH_Standard,
    CricketShot_203_square_drive_LH_Powerful, CricketShot_203_square_drive_LH_Standard, CricketShot_203_square_drive_RH_Powerful,
    CricketShot_203_square_drive_RH_Standard, CricketShot_204_frontfoot_pull_LH_Powerful, CricketShot_204_frontfoot_pull_LH_Standard,
    CricketShot_204_frontfoot_pull_RH_Powerful, CricketShot_204_frontfoot_pull_RH_Standard, CricketShot_205_frontfoot_cut_LH_Powerful,
    CricketShot_205_frontfoot_cut_LH_Standard, CricketShot_205_frontfoot_cut_RH_Powerful, CricketShot_205_frontfoot_cut_RH_Standard,
    CricketShot_206_frontfoot_hook_LH_Powerful, CricketShot_206_frontfoot_hook_LH_Standard, CricketShot_206_frontfoot_hook_RH_Powerful,
    CricketShot_206_frontfoot_hook_RH_Standard, CricketShot_207_fine_hook_LH_Powerful, CricketShot_207_fine_hook_LH_Standard,
    CricketShot_207_fine_hook_RH_Powerful, CricketShot_207_fine_hook_RH_Standard, CricketShot_208_scoop_LH_Powerful,
    CricketShot_208_scoop_LH_Standard, CricketShot_208_scoop_RH_Powerful, CricketShot_208_scoop_RH_Standard,
};
}
NAMES_OF(Generated::_Assets::_Game::_BattingActions::Alternate_Shots,
         CricketShot_102_legside_slog_LH_Powerful, CricketShot_102_legside_slog_LH_Standard, CricketShot_102_legside_slog_RH_Powerful,
         CricketShot_102_legside_slog_RH_Standard, CricketShot_201_bouncer_ramp_LH_Powerful, CricketShot_201_bouncer_ramp_LH_Standard,
         CricketShot_201_bouncer_ramp_RH_Powerful, CricketShot_201_bouncer_ramp_RH_Standard, CricketShot_202_reverse_sweep_LH_Powerful,
         CricketShot_202_reverse_sweep_LH_Standard, CricketShot_202_reverse_sweep_RH_Powerful, CricketShot_202_reverse_sweep_RH_Standard,
         CricketShot_203_square_drive_LH_Powerful, CricketShot_203_square_drive_LH_Standard, CricketShot_203_square_drive_RH_Powerful,
         CricketShot_203_square_drive_RH_Standard, CricketShot_204_frontfoot_pull_LH_Powerful, CricketShot_204_frontfoot_pull_LH_Standard,
         CricketShot_204_frontfoot_pull_RH_Powerful, CricketShot_204_frontfoot_pull_RH_Standard,
         CricketShot_205_frontfoot_cut_LH_Powerful, CricketShot_205_frontfoot_cut_LH_Standard, CricketShot_205_frontfoot_cut_RH_Powerful,
         CricketShot_205_frontfoot_cut_RH_Standard, CricketShot_206_frontfoot_hook_LH_Powerful,
         CricketShot_206_frontfoot_hook_LH_Standard, CricketShot_206_frontfoot_hook_RH_Powerful,
         CricketShot_206_frontfoot_hook_RH_Standard, CricketShot_207_fine_hook_LH_Powerful, CricketShot_207_fine_hook_LH_Standard,
         CricketShot_207_fine_hook_RH_Powerful, CricketShot_207_fine_hook_RH_Standard, CricketShot_208_scoop_LH_Powerful,
         CricketShot_208_scoop_LH_Standard, CricketShot_208_scoop_RH_Powerful, CricketShot_208_scoop_RH_Standard);

namespace Generated::_Assets::_Menus {
enum class Campaign : std::int32_t {
    // The underscore at the end of `Lantern_Milestone_` and `Lantern_Progress_` is part of the
    // name; a text without it is a different name.
    Lantern_BreakoutBox, Lantern_CampaignScreen, Lantern_Milestone_, Lantern_Progress_, Monsoon_CampaignScreen,
};
}
NAMES_OF(Generated::_Assets::_Menus::Campaign,
         Lantern_BreakoutBox, Lantern_CampaignScreen, Lantern_Milestone_, Lantern_Progress_, Monsoon_CampaignScreen);

namespace Generated::_Assets::_Menus {
// `_Miscellaneous::_ShopUI` has another enum `CurrencyItems`. If a file opens both namespaces with
// using-directives, the plain name is ambiguous, so qualify it.
enum class CurrencyItems : std::int32_t {
    CoinObject,
};
}
NAMES_OF(Generated::_Assets::_Menus::CurrencyItems,
         CoinObject);

namespace Generated::_Assets::_Menus {
// The plain `GachaRewardsScreen` is 1, with its campaign and limited-attempt variants at 2 and 3.
// The hard and soft reward cards aren't neighbours: they are 4 and 6, with `SlotRewardItem`
// between them.
enum class Gacha : std::int32_t {
    CardGachaRewardCard, GachaRewardsScreen, GachaRewardsScreen_Campaign, GachaRewardsScreen_LimitedAttempt, HardGachaRewardCard,
    SlotRewardItem, SoftGachaRewardCard,
};
}
NAMES_OF(Generated::_Assets::_Menus::Gacha,
         CardGachaRewardCard, GachaRewardsScreen, GachaRewardsScreen_Campaign, GachaRewardsScreen_LimitedAttempt, HardGachaRewardCard,
         SlotRewardItem, SoftGachaRewardCard);

namespace Generated::_Assets::_Menus {
// Inside `_Menus` and its nested namespaces, plain `Game` means this enum, because it hides the
// one in `_Assets`. Code there must write `_Assets::Game` to reach the cameras.
enum class Game : std::int32_t {
    BallScorePanel, BallScorePanel_MatchSummary, PlayerPanel,
};
}
NAMES_OF(Generated::_Assets::_Menus::Game,
         BallScorePanel, BallScorePanel_MatchSummary, PlayerPanel);

namespace Generated::_Assets::_Menus {
// Panel and card swap their order: for the bat the panel is 0 and the card 1, but for the bowler
// the card is 2 and the panel 3. An offset that fits one pair is wrong for the other.
enum class GameTarvel : std::int32_t {
    BatSelectPanel, BatterSelectCard, BowlerSelectCard, BowlerSelectPanel, MatchSummaryOver, MatchSummaryRound, MatchSummaryScreen,
    OverInterstitialScreen,
};
}
NAMES_OF(Generated::_Assets::_Menus::GameTarvel,
         BatSelectPanel, BatterSelectCard, BowlerSelectCard, BowlerSelectPanel, MatchSummaryOver, MatchSummaryRound, MatchSummaryScreen,
         OverInterstitialScreen);

namespace Generated::_Assets::_Menus {
// A `Compare` name often directly follows its plain form, for example `CardDetail` (12) and
// `CardDetailCompare` (13), but not in every case: `CardBowler` is 1 and `CardBowlerCompare` is 4.
// Adding 1 to a number is therefore no way to get the comparison card.
enum class Inventory : std::int32_t {
    CardBatBuy, CardBowler, CardBowlerBig, CardBowlerBuy, CardBowlerCompare, CardBowlerDetail, CardBowlerDetailCompare,
    CardBowlerDetailUncollected, CardBowlerDetailUncollectedCompare, CardBowlerGacha, CardBowlerInGame, CardCharacterForSelection,
    CardDetail, CardDetailCompare, CardHardCurrency, CardKitBag, CardSoftCurrency, CardsScreen, InventoryCardGroup, UncollectedCardBowler,
    UncollectedCardBowlerCompare,
};
}
NAMES_OF(Generated::_Assets::_Menus::Inventory,
         CardBatBuy, CardBowler, CardBowlerBig, CardBowlerBuy, CardBowlerCompare, CardBowlerDetail, CardBowlerDetailCompare,
         CardBowlerDetailUncollected, CardBowlerDetailUncollectedCompare, CardBowlerGacha, CardBowlerInGame, CardCharacterForSelection,
         CardDetail, CardDetailCompare, CardHardCurrency, CardKitBag, CardSoftCurrency, CardsScreen, InventoryCardGroup,
         UncollectedCardBowler, UncollectedCardBowlerCompare);

namespace Generated::_Assets::_Menus {
// Not in alphabetical order: the two `Social` names come first, so `LeaderboardPlayerPanel` is 2.
enum class Leaderboards : std::int32_t {
    SocialFriendPanel, SocialLeaderboardScreen, LeaderboardPlayerPanel, LeagueLadderPopUp, LeaguePlayerPanel,
};
}
NAMES_OF(Generated::_Assets::_Menus::Leaderboards,
         SocialFriendPanel, SocialLeaderboardScreen, LeaderboardPlayerPanel, LeagueLadderPopUp, LeaguePlayerPanel);

namespace Generated::_Assets::_Menus {
// Even a single name gets its own type. A function that takes a `LevelSelect` can't be given
// `Lobby::LobbyScreen` by mistake, although both are 0.
enum class LevelSelect : std::int32_t {
    LevelSelectScreen,
};
}
NAMES_OF(Generated::_Assets::_Menus::LevelSelect,
         LevelSelectScreen);

namespace Generated::_Assets::_Menus {
enum class Lobby : std::int32_t {
    LobbyScreen,
};
}
NAMES_OF(Generated::_Assets::_Menus::Lobby,
         LobbyScreen);

namespace Generated::_Assets::_Menus {
// `FlagList` is easily confused with `FlagIcons` in `_PlayerProfile::Flags` and with `FlagPopUp`
// in `PopUps`; these are three keys of three types.
enum class PlayerProfile : std::int32_t {
    FlagList, PlayerProfileDisplayScreen,
};
}
NAMES_OF(Generated::_Assets::_Menus::PlayerProfile,
         FlagList, PlayerProfileDisplayScreen);

namespace Generated::_Assets::_Menus {
// The names end in `Popup`, `PopUp` or `PopUpScreen`, with no fixed rule: `NetworkWaitingPopup`
// stands beside `NetworkConnectionPopUp`. Copy the exact spelling, because C++ names are
// case-sensitive and an ending can't be derived from the rest of the name.
enum class PopUps : std::int32_t {
    BundlePopUpScreen, ConfirmSoftPurchasePopUpScreen, DataIssuesErrorPopup, DeleteInformationPopup, FeedbackFormPopup, FlagPopUp,
    ForceStorePopUpScreen, FreeRewardsStackPopUp, FriendStatsPopUpScreen, GameRetiredPopup, GoPopUpScreen, Lantern_IntroPopup,
    // `Lantern_IntroPopup`, which ends the line above, is 11, between `GoPopUpScreen` (10) and
    // `InternetConnectivityPopup` (12), so this list isn't strictly alphabetical either.
    InternetConnectivityPopup, KitBagContentsPopUp, MatchReconciliationPopup, NetworkConnectionBackgroundPopUp, NetworkConnectionPopUp,
    NetworkWaitingPopup, OKErrorPopUpScreen, OKPopUpScreen, PendingTransactionPopUp, ProfileSelectPopUpScreen, PurchaseConfirmationPopUp,
    ServerIssuesPopup, SoftUpdatePopUpScreen, TryAgainPopUpScreen, UserMigrationPopup, WaitingPopup, YesNoPopUpScreen,
};
}
NAMES_OF(Generated::_Assets::_Menus::PopUps,
         BundlePopUpScreen, ConfirmSoftPurchasePopUpScreen, DataIssuesErrorPopup, DeleteInformationPopup, FeedbackFormPopup, FlagPopUp,
         ForceStorePopUpScreen, FreeRewardsStackPopUp, FriendStatsPopUpScreen, GameRetiredPopup, GoPopUpScreen, Lantern_IntroPopup,
         InternetConnectivityPopup, KitBagContentsPopUp, MatchReconciliationPopup, NetworkConnectionBackgroundPopUp,
         NetworkConnectionPopUp, NetworkWaitingPopup, OKErrorPopUpScreen, OKPopUpScreen, PendingTransactionPopUp,
         ProfileSelectPopUpScreen, PurchaseConfirmationPopUp, ServerIssuesPopup, SoftUpdatePopUpScreen, TryAgainPopUpScreen,
         UserMigrationPopup, WaitingPopup, YesNoPopUpScreen);

namespace Generated::_Assets::_Menus {
// Has only the two screens; the ball variant `BowledBall_Tutorial` is a key of `_Game::Bowler`.
enum class Tutorial : std::int32_t {
    OnBoardingMenuScreen, TutorialGameScreen,
};
}
NAMES_OF(Generated::_Assets::_Menus::Tutorial,
         OnBoardingMenuScreen, TutorialGameScreen);

namespace Generated::_Assets::_Menus::_Game {
// This `_Game` is nested in `_Menus` and is separate from `_Assets::_Game`. Code inside `_Menus`
// that writes `_Game::Batter` searches the nested namespace and doesn't find the enum, so it has
// to write `_Assets::_Game::Batter`.
enum class GameplayScreen : std::int32_t {
    HeadToHeadGameplayScreen, LimitedAttemptGameplayScreen,
};
}
NAMES_OF(Generated::_Assets::_Menus::_Game::GameplayScreen,
         HeadToHeadGameplayScreen, LimitedAttemptGameplayScreen);

namespace Generated::_Assets::_Menus::_Game {
// The two names aren't built alike: the first contains `GameRewardsScreen`, the second only
// `RewardsScreen`. A name put together from a mode and the name of the enum would fail for the
// limited attempt.
enum class GameRewardsScreen : std::int32_t {
    HeadToHeadGameRewardsScreen, LimitedAttemptRewardsScreen,
};
}
NAMES_OF(Generated::_Assets::_Menus::_Game::GameRewardsScreen,
         HeadToHeadGameRewardsScreen, LimitedAttemptRewardsScreen);

namespace Generated::_Assets::_Menus::_Game {
// As in the two enums above, 0 is the head-to-head screen and 1 the limited-attempt screen. The
// three types are still not interchangeable without a cast, and the match lasts only while all
// three lists keep this order.
enum class IntroScreen : std::int32_t {
    HeadToHeadIntroScreen, LimitedAttemptIntroScreen,
};
}
NAMES_OF(Generated::_Assets::_Menus::_Game::IntroScreen,
         HeadToHeadIntroScreen, LimitedAttemptIntroScreen);

namespace Generated::_Assets::_Menus::_LevelSelect {
// There is one key here but ten in `Levels`, so this key alone doesn't tell which level is meant.
enum class StadiumBackgrounds : std::int32_t {
    LevelBackgroundObject,
};
}
NAMES_OF(Generated::_Assets::_Menus::_LevelSelect::StadiumBackgrounds,
         LevelBackgroundObject);

namespace Generated::_Assets::_Menus::_PlayerProfile {
enum class Flags : std::int32_t {
    FlagIcons,
};
}
NAMES_OF(Generated::_Assets::_Menus::_PlayerProfile::Flags,
         FlagIcons);

namespace Generated::_Assets::_Miscellaneous {
// The settings are 0 and come before the carousel (1) and its item (2), so a value-initialised
// `Carousel{}` means `LevelCarouselSettings`.
enum class Carousel : std::int32_t {
    LevelCarouselSettings, LevelSelectCarousel, LevelSelectCarouselItem,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::Carousel,
         LevelCarouselSettings, LevelSelectCarousel, LevelSelectCarouselItem);

namespace Generated::_Assets::_Miscellaneous {
// `BagsSpritesList` precedes `BagUIIconsObject`, which is alphabetical only if case is ignored. A
// plain comparison of ASCII codes puts the capital U before the small s.
enum class GachaSprites : std::int32_t {
    BagsSpritesList, BagUIIconsObject,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::GachaSprites,
         BagsSpritesList, BagUIIconsObject);

namespace Generated::_Assets::_Miscellaneous {
enum class LeagueSprites : std::int32_t {
    LeagueIconsObject,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::LeagueSprites,
         LeagueIconsObject);

namespace Generated::_Assets::_Miscellaneous {
// The enum has the plural name and its only key the singular one.
enum class LevelSelectIcons : std::int32_t {
    LevelSelectIcon,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::LevelSelectIcons,
         LevelSelectIcon);

namespace Generated::_Assets::_Miscellaneous {
// `ProfilePic_default` is 1, not 0. A value-initialised `Players{}` is therefore
// `Player_Identities_Data` and not the default picture.
enum class Players : std::int32_t {
    Player_Identities_Data, ProfilePic_default,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::Players,
         Player_Identities_Data, ProfilePic_default);

namespace Generated::_Assets::_Miscellaneous {
// Has only the settings of the player list; those of the level carousel are in `Carousel`.
enum class Settings : std::int32_t {
    PlayerListSettings,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::Settings,
         PlayerListSettings);

namespace Generated::_Assets::_Miscellaneous {
// The four bundle variants are 5 to 8: plain, campaign, large campaign, large. The step from
// normal to large size thus differs: 5 to 8 for the plain one, but 6 to 7 for the campaign. Pick
// the large version by name.
enum class ShopUI : std::int32_t {
    BundleCard, BundleHardCurrency, BundleKitBag, BundleSoftCurrency, CurrencyItemBox, CurrencyItemBundle, CurrencyItemBundle_Campaign,
    CurrencyItemBundle_Campaign_Large, CurrencyItemBundle_Large, CurrencyItemCard, CurrencyItemHard, CurrencyItemSoft,
    // The six `ShopScroller` names form one unbroken run from 13 to 18.
    FreeRewardStackItem, ShopScrollerBags, ShopScrollerBigShot, ShopScrollerBundles, ShopScrollerCards, ShopScrollerHard,
    ShopScrollerSoft,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::ShopUI,
         BundleCard, BundleHardCurrency, BundleKitBag, BundleSoftCurrency, CurrencyItemBox, CurrencyItemBundle,
         CurrencyItemBundle_Campaign, CurrencyItemBundle_Campaign_Large, CurrencyItemBundle_Large, CurrencyItemCard, CurrencyItemHard,
         CurrencyItemSoft, FreeRewardStackItem, ShopScrollerBags, ShopScrollerBigShot, ShopScrollerBundles, ShopScrollerCards,
         ShopScrollerHard, ShopScrollerSoft);

namespace Generated::_Assets::_Miscellaneous::_CardSprites {
// The digit in each name is its number plus 1: `card_border_game_3epic` is 2. Code that holds a
// rarity counted from 1 must subtract 1 before a cast.
enum class BordersGame : std::int32_t {
    card_border_game_1common, card_border_game_2rare, card_border_game_3epic, card_border_game_4hero,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::_CardSprites::BordersGame,
         card_border_game_1common, card_border_game_2rare, card_border_game_3epic, card_border_game_4hero);

namespace Generated::_Assets::_Miscellaneous::_CardSprites {
// Has the same four rarities in the same order as `BordersGame`, so `card_border_3epic` is 2 as
// well. Keep both orders equal if code maps one enum to the other by number.
enum class BordersStandard : std::int32_t {
    card_border_1common, card_border_2rare, card_border_3epic, card_border_4hero,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::_CardSprites::BordersStandard,
         card_border_1common, card_border_2rare, card_border_3epic, card_border_4hero);

namespace Generated::_Assets::_Miscellaneous::_CardSprites {
// The styles of batters and bowlers are mixed in one alphabetical list: elegant is 1, powerful 7
// and standard 9. These aren't the style positions 0, 1 and 2 in the grid of `BattingActions`, so
// convert between them by name.
enum class CardStyles : std::int32_t {
    card_style_creative, card_style_elegant, card_style_fast, card_style_fingerspin, card_style_inswing, card_style_medium,
    card_style_outswing, card_style_powerful, card_style_slow, card_style_standard, card_style_wristspin,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::_CardSprites::CardStyles,
         card_style_creative, card_style_elegant, card_style_fast, card_style_fingerspin, card_style_inswing, card_style_medium,
         card_style_outswing, card_style_powerful, card_style_slow, card_style_standard, card_style_wristspin);

namespace Generated::_Assets::_Miscellaneous::_CardSprites {
// For the cards 01 to 48, the number is the card number minus 1: `card_bat_17` is 16. The leading
// zeros make alphabetical and numerical order the same, unlike in `_Game::_Batter::Characters`,
// where `Batter_10` is 1 while `card_bat_10` is 9. A cast between the two enums would therefore
// pair a card with the wrong batter.
enum class CollectedCardVisual : std::int32_t {
    card_bat_01, card_bat_02, card_bat_03, card_bat_04, card_bat_05, card_bat_06, card_bat_07, card_bat_08, card_bat_09, card_bat_10,
    card_bat_11, card_bat_12, card_bat_13, card_bat_14, card_bat_15, card_bat_16, card_bat_17, card_bat_18, card_bat_19, card_bat_20,
    card_bat_21, card_bat_22, card_bat_23, card_bat_24, card_bat_25, card_bat_26, card_bat_27, card_bat_28, card_bat_29, card_bat_30,
    card_bat_31, card_bat_32, card_bat_33, card_bat_34, card_bat_35, card_bat_36, card_bat_37, card_bat_38, card_bat_39, card_bat_40,
    // `card_bat_99` breaks the rule: it directly follows `card_bat_48` (47) and is 48, not 98.
    // Code that computes the number from the card number must treat 99 separately.
    card_bat_41, card_bat_42, card_bat_43, card_bat_44, card_bat_45, card_bat_46, card_bat_47, card_bat_48, card_bat_99,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual,
         card_bat_01, card_bat_02, card_bat_03, card_bat_04, card_bat_05, card_bat_06, card_bat_07, card_bat_08, card_bat_09, card_bat_10,
         card_bat_11, card_bat_12, card_bat_13, card_bat_14, card_bat_15, card_bat_16, card_bat_17, card_bat_18, card_bat_19, card_bat_20,
         card_bat_21, card_bat_22, card_bat_23, card_bat_24, card_bat_25, card_bat_26, card_bat_27, card_bat_28, card_bat_29, card_bat_30,
         card_bat_31, card_bat_32, card_bat_33, card_bat_34, card_bat_35, card_bat_36, card_bat_37, card_bat_38, card_bat_39, card_bat_40,
         card_bat_41, card_bat_42, card_bat_43, card_bat_44, card_bat_45, card_bat_46, card_bat_47, card_bat_48, card_bat_99);

namespace Generated::_Assets::_Miscellaneous::_CardSprites {
// Background and bar fill are 0 and 1 for the big card, and 4 and 5 for the mini card.
// `MiniCardLevelBackground` (6) has no big counterpart: 6 - 4 = 2 is `CardLeftImage`.
enum class SpritesListForRarity : std::int32_t {
    BigCardBackground, BigCardBarFill, CardLeftImage, CardRightImage, MiniCardBackground, MiniCardBarFill, MiniCardLevelBackground,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::_CardSprites::SpritesListForRarity,
         BigCardBackground, BigCardBarFill, CardLeftImage, CardRightImage, MiniCardBackground, MiniCardBarFill, MiniCardLevelBackground);

namespace Generated::_Assets::_Miscellaneous::_ShopUI {
// The second `CurrencyItems`: 0 is `ShopUIIconsObject` here and `CoinObject` in `_Menus`. Only the
// namespace tells them apart.
enum class CurrencyItems : std::int32_t {
    ShopUIIconsObject,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::_ShopUI::CurrencyItems,
         ShopUIIconsObject);

namespace Generated::_Assets {
// The number is the level number minus 1: `Level07_Hallowgate` is 6 and `Level10_Crownhaven` is 9.
// The two digits keep level 10 behind level 9 in alphabetical order. The place is part of the key,
// so a renamed place changes the key but not its number.
enum class Levels : std::int32_t {
    Level01_Kesarpur, Level02_Willowmere, Level03_PortAmber, Level04_Highmoor, Level05_Chandravan, Level06_CoralSound, Level07_Hallowgate,
    Level08_Suryakot, Level09_SilverHarbour, Level10_Crownhaven,
};
}
NAMES_OF(Generated::_Assets::Levels,
         Level01_Kesarpur, Level02_Willowmere, Level03_PortAmber, Level04_Highmoor, Level05_Chandravan, Level06_CoralSound,
         Level07_Hallowgate, Level08_Suryakot, Level09_SilverHarbour, Level10_Crownhaven);

namespace Generated::_Assets::_Game::_Batter {
// The names have no leading zeros and are sorted as text, so the number doesn't follow from the
// batter number: `Batter_1` is 0, `Batter_10` is 1, `Batter_19` is 10, and only then comes
// `Batter_2` with 11. To get from a batter number to a key, build the name and look it up; a cast
// of 2 - 1 = 1 would give `Batter_10`.
enum class Characters : std::int32_t {
    Batter_1, Batter_10, Batter_11, Batter_12, Batter_13, Batter_14, Batter_15, Batter_16, Batter_17, Batter_18, Batter_19, Batter_2,
    Batter_20, Batter_21, Batter_22, Batter_23, Batter_24, Batter_25, Batter_26, Batter_27, Batter_28, Batter_29, Batter_3, Batter_30,
    Batter_31, Batter_32, Batter_33, Batter_34, Batter_35, Batter_36, Batter_37, Batter_38, Batter_39, Batter_4, Batter_40, Batter_41,
    // `Batter_48` is 42 and is followed by `Batter_5` (43) to `Batter_9` (47), the last of the
    // single digits.
    Batter_42, Batter_43, Batter_44, Batter_45, Batter_46, Batter_47, Batter_48, Batter_5, Batter_6, Batter_7, Batter_8, Batter_9,
    // `Batter_99` is 48, the same number as `card_bat_99` and `BowlerObj_99`. `Batter_1` is
    // another entry whose number agrees with these enums, but most others differ.
    Batter_99,
};
}
NAMES_OF(Generated::_Assets::_Game::_Batter::Characters,
         Batter_1, Batter_10, Batter_11, Batter_12, Batter_13, Batter_14, Batter_15, Batter_16, Batter_17, Batter_18, Batter_19, Batter_2,
         Batter_20, Batter_21, Batter_22, Batter_23, Batter_24, Batter_25, Batter_26, Batter_27, Batter_28, Batter_29, Batter_3,
         Batter_30, Batter_31, Batter_32, Batter_33, Batter_34, Batter_35, Batter_36, Batter_37, Batter_38, Batter_39, Batter_4,
         Batter_40, Batter_41, Batter_42, Batter_43, Batter_44, Batter_45, Batter_46, Batter_47, Batter_48, Batter_5, Batter_6, Batter_7,
         Batter_8, Batter_9, Batter_99);

namespace Generated::_Assets::_Game::_Bowler {
// Has leading zeros like `CollectedCardVisual`, so for 01 to 48 the number is the bowler number
// minus 1: `BowlerObj_10` is 9. The two enums agree number by number, while `Characters` above
// needs a lookup by name.
enum class BowlerCharacters : std::int32_t {
    BowlerObj_01, BowlerObj_02, BowlerObj_03, BowlerObj_04, BowlerObj_05, BowlerObj_06, BowlerObj_07, BowlerObj_08, BowlerObj_09,
    BowlerObj_10, BowlerObj_11, BowlerObj_12, BowlerObj_13, BowlerObj_14, BowlerObj_15, BowlerObj_16, BowlerObj_17, BowlerObj_18,
    BowlerObj_19, BowlerObj_20, BowlerObj_21, BowlerObj_22, BowlerObj_23, BowlerObj_24, BowlerObj_25, BowlerObj_26, BowlerObj_27,
    BowlerObj_28, BowlerObj_29, BowlerObj_30, BowlerObj_31, BowlerObj_32, BowlerObj_33, BowlerObj_34, BowlerObj_35, BowlerObj_36,
    BowlerObj_37, BowlerObj_38, BowlerObj_39, BowlerObj_40, BowlerObj_41, BowlerObj_42, BowlerObj_43, BowlerObj_44, BowlerObj_45,
    // After `BowlerObj_48` (47) the names jump to `BowlerObj_99`, which is 48. A loop over the
    // numbers 0 to 48 covers all 49 bowlers, but a loop over bowler numbers must skip 49 to 98.
    BowlerObj_46, BowlerObj_47, BowlerObj_48, BowlerObj_99,
};
}
NAMES_OF(Generated::_Assets::_Game::_Bowler::BowlerCharacters,
         BowlerObj_01, BowlerObj_02, BowlerObj_03, BowlerObj_04, BowlerObj_05, BowlerObj_06, BowlerObj_07, BowlerObj_08, BowlerObj_09,
         BowlerObj_10, BowlerObj_11, BowlerObj_12, BowlerObj_13, BowlerObj_14, BowlerObj_15, BowlerObj_16, BowlerObj_17, BowlerObj_18,
         BowlerObj_19, BowlerObj_20, BowlerObj_21, BowlerObj_22, BowlerObj_23, BowlerObj_24, BowlerObj_25, BowlerObj_26, BowlerObj_27,
         BowlerObj_28, BowlerObj_29, BowlerObj_30, BowlerObj_31, BowlerObj_32, BowlerObj_33, BowlerObj_34, BowlerObj_35, BowlerObj_36,
         BowlerObj_37, BowlerObj_38, BowlerObj_39, BowlerObj_40, BowlerObj_41, BowlerObj_42, BowlerObj_43, BowlerObj_44, BowlerObj_45,
         BowlerObj_46, BowlerObj_47, BowlerObj_48, BowlerObj_99);

