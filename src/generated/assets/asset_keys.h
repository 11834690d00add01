// Written by tools/make_asset_maps.py.
#pragma once
#include "engine/core/names.h"

namespace Generated::_Assets {
enum class Audio : std::int32_t {
    ambient_large, amb_crowd_start, bat_perfect_hit, bat_whoosh, crowd_cheer_aww, crowd_cheer_big, crowd_cheer_intro, crowd_cheer_med,
    crowd_cheer_small, cutscene_lose, cutscene_win, fol_ball_bounce, fol_ball_bowled, fol_ball_incoming, fol_footstep_05, fx_firework_big,
    fx_firework_small, fx_firework_spray, fx_zone_2_hit, fx_zone_3_hit, fx_zone_4_hit, fx_zone_6_hit, hit, league_ended, league_moved,
    league_promote, league_relegate, score_6_shine, stump_hit, swipe, ui_button_back_01, ui_button_tick_01, ui_card_buy_01,
    ui_card_upgrade_01, ui_currency_received, ui_finding_match_lp, ui_generic_button_01, ui_kitbag_drop_01, ui_kitbag_open_small_01,
    ui_kitbag_reward_card_01, ui_kitbag_reward_card_special_01, ui_match_find, ui_player_found, ui_popup_open, ui_score_displayed_low,
    ui_score_displayed_mid, ui_unlock_stadium,
};
}
NAMES_OF(Generated::_Assets::Audio,
         {Generated::_Assets::Audio::ambient_large, "ambient_large"}, {Generated::_Assets::Audio::amb_crowd_start, "amb_crowd_start"},
         {Generated::_Assets::Audio::bat_perfect_hit, "bat_perfect_hit"}, {Generated::_Assets::Audio::bat_whoosh, "bat_whoosh"},
         {Generated::_Assets::Audio::crowd_cheer_aww, "crowd_cheer_aww"}, {Generated::_Assets::Audio::crowd_cheer_big, "crowd_cheer_big"},
         {Generated::_Assets::Audio::crowd_cheer_intro, "crowd_cheer_intro"},
         {Generated::_Assets::Audio::crowd_cheer_med, "crowd_cheer_med"},
         {Generated::_Assets::Audio::crowd_cheer_small, "crowd_cheer_small"}, {Generated::_Assets::Audio::cutscene_lose, "cutscene_lose"},
         {Generated::_Assets::Audio::cutscene_win, "cutscene_win"}, {Generated::_Assets::Audio::fol_ball_bounce, "fol_ball_bounce"},
         {Generated::_Assets::Audio::fol_ball_bowled, "fol_ball_bowled"},
         {Generated::_Assets::Audio::fol_ball_incoming, "fol_ball_incoming"},
         {Generated::_Assets::Audio::fol_footstep_05, "fol_footstep_05"}, {Generated::_Assets::Audio::fx_firework_big, "fx_firework_big"},
         {Generated::_Assets::Audio::fx_firework_small, "fx_firework_small"},
         {Generated::_Assets::Audio::fx_firework_spray, "fx_firework_spray"}, {Generated::_Assets::Audio::fx_zone_2_hit, "fx_zone_2_hit"},
         {Generated::_Assets::Audio::fx_zone_3_hit, "fx_zone_3_hit"}, {Generated::_Assets::Audio::fx_zone_4_hit, "fx_zone_4_hit"},
         {Generated::_Assets::Audio::fx_zone_6_hit, "fx_zone_6_hit"}, {Generated::_Assets::Audio::hit, "hit"},
         {Generated::_Assets::Audio::league_ended, "league_ended"}, {Generated::_Assets::Audio::league_moved, "league_moved"},
         {Generated::_Assets::Audio::league_promote, "league_promote"}, {Generated::_Assets::Audio::league_relegate, "league_relegate"},
         {Generated::_Assets::Audio::score_6_shine, "score_6_shine"}, {Generated::_Assets::Audio::stump_hit, "stump_hit"},
         {Generated::_Assets::Audio::swipe, "swipe"}, {Generated::_Assets::Audio::ui_button_back_01, "ui_button_back_01"},
         {Generated::_Assets::Audio::ui_button_tick_01, "ui_button_tick_01"},
         {Generated::_Assets::Audio::ui_card_buy_01, "ui_card_buy_01"},
         {Generated::_Assets::Audio::ui_card_upgrade_01, "ui_card_upgrade_01"},
         {Generated::_Assets::Audio::ui_currency_received, "ui_currency_received"},
         {Generated::_Assets::Audio::ui_finding_match_lp, "ui_finding_match_lp"},
         {Generated::_Assets::Audio::ui_generic_button_01, "ui_generic_button_01"},
         {Generated::_Assets::Audio::ui_kitbag_drop_01, "ui_kitbag_drop_01"},
         {Generated::_Assets::Audio::ui_kitbag_open_small_01, "ui_kitbag_open_small_01"},
         {Generated::_Assets::Audio::ui_kitbag_reward_card_01, "ui_kitbag_reward_card_01"},
         {Generated::_Assets::Audio::ui_kitbag_reward_card_special_01, "ui_kitbag_reward_card_special_01"},
         {Generated::_Assets::Audio::ui_match_find, "ui_match_find"}, {Generated::_Assets::Audio::ui_player_found, "ui_player_found"},
         {Generated::_Assets::Audio::ui_popup_open, "ui_popup_open"},
         {Generated::_Assets::Audio::ui_score_displayed_low, "ui_score_displayed_low"},
         {Generated::_Assets::Audio::ui_score_displayed_mid, "ui_score_displayed_mid"},
         {Generated::_Assets::Audio::ui_unlock_stadium, "ui_unlock_stadium"});

namespace Generated::_Assets {
enum class Game : std::int32_t {
    Game_Camera, Game_Camera_p2,
};
}
NAMES_OF(Generated::_Assets::Game,
         {Generated::_Assets::Game::Game_Camera, "Game_Camera"}, {Generated::_Assets::Game::Game_Camera_p2, "Game_Camera_p2"});

namespace Generated::_Assets {
enum class Menus : std::int32_t {
    BottomNavigationButtons, CreditsScreen, DisclaimerScreen, LeagueRevealScreen, LeagueRewardsScreen, LimitedAttemptMenuScreen,
    LoadingScreen, LoadingScreenBackground, MainMenu, MenuSceneBackground, MenuSceneBackground_backup, NetworkConnectionIssuesScreen,
    ScreenLoader, SettingsScreen, ShopScreen, AttributionSDKObjectVariant, SlotPanel, TopConsumablesScreen,
};
}
NAMES_OF(Generated::_Assets::Menus,
         {Generated::_Assets::Menus::BottomNavigationButtons, "BottomNavigationButtons"},
         {Generated::_Assets::Menus::CreditsScreen, "CreditsScreen"}, {Generated::_Assets::Menus::DisclaimerScreen, "DisclaimerScreen"},
         {Generated::_Assets::Menus::LeagueRevealScreen, "LeagueRevealScreen"},
         {Generated::_Assets::Menus::LeagueRewardsScreen, "LeagueRewardsScreen"},
         {Generated::_Assets::Menus::LimitedAttemptMenuScreen, "LimitedAttemptMenuScreen"},
         {Generated::_Assets::Menus::LoadingScreen, "LoadingScreen"},
         {Generated::_Assets::Menus::LoadingScreenBackground, "LoadingScreenBackground"},
         {Generated::_Assets::Menus::MainMenu, "MainMenu"}, {Generated::_Assets::Menus::MenuSceneBackground, "MenuSceneBackground"},
         {Generated::_Assets::Menus::MenuSceneBackground_backup, "MenuSceneBackground_backup"},
         {Generated::_Assets::Menus::NetworkConnectionIssuesScreen, "NetworkConnectionIssuesScreen"},
         {Generated::_Assets::Menus::ScreenLoader, "ScreenLoader"}, {Generated::_Assets::Menus::SettingsScreen, "SettingsScreen"},
         {Generated::_Assets::Menus::ShopScreen, "ShopScreen"},
         {Generated::_Assets::Menus::AttributionSDKObjectVariant, "AttributionSDKObjectVariant"},
         {Generated::_Assets::Menus::SlotPanel, "SlotPanel"}, {Generated::_Assets::Menus::TopConsumablesScreen, "TopConsumablesScreen"});

namespace Generated::_Assets {
enum class Miscellaneous : std::int32_t {
    CampaignSpriteObject,
};
}
NAMES_OF(Generated::_Assets::Miscellaneous,
         {Generated::_Assets::Miscellaneous::CampaignSpriteObject, "CampaignSpriteObject"});

namespace Generated::_Assets::_Game {
enum class Batter : std::int32_t {
    BatTrail_Standard, HitBallObj, HitBallObj_Bot, HitBallObj_Gold, HitBallObj_Opponent, HitBallObj_Testing,
};
}
NAMES_OF(Generated::_Assets::_Game::Batter,
         {Generated::_Assets::_Game::Batter::BatTrail_Standard, "BatTrail_Standard"},
         {Generated::_Assets::_Game::Batter::HitBallObj, "HitBallObj"},
         {Generated::_Assets::_Game::Batter::HitBallObj_Bot, "HitBallObj_Bot"},
         {Generated::_Assets::_Game::Batter::HitBallObj_Gold, "HitBallObj_Gold"},
         {Generated::_Assets::_Game::Batter::HitBallObj_Opponent, "HitBallObj_Opponent"},
         {Generated::_Assets::_Game::Batter::HitBallObj_Testing, "HitBallObj_Testing"});

namespace Generated::_Assets::_Game {
enum class BattingActions : std::int32_t {
    CricketShot_101_off_drive_LH_Elegant, CricketShot_101_off_drive_LH_Powerful, CricketShot_101_off_drive_LH_Standard,
    CricketShot_101_off_drive_RH_Elegant, CricketShot_101_off_drive_RH_Powerful, CricketShot_101_off_drive_RH_Standard,
    CricketShot_103_pull_LH_Elegant, CricketShot_103_pull_LH_Powerful, CricketShot_103_pull_LH_Standard, CricketShot_103_pull_RH_Elegant,
    CricketShot_103_pull_RH_Powerful, CricketShot_103_pull_RH_Standard, CricketShot_104_cut_LH_Elegant, CricketShot_104_cut_LH_Powerful,
    CricketShot_104_cut_LH_Standard, CricketShot_104_cut_RH_Elegant, CricketShot_104_cut_RH_Powerful, CricketShot_104_cut_RH_Standard,
    CricketShot_105_hook_LH_Elegant, CricketShot_105_hook_LH_Powerful, CricketShot_105_hook_LH_Standard, CricketShot_105_hook_RH_Elegant,
    CricketShot_105_hook_RH_Powerful, CricketShot_105_hook_RH_Standard, CricketShot_106_straight_drive_LH_Elegant,
    CricketShot_106_straight_drive_LH_Powerful, CricketShot_106_straight_drive_LH_Standard, CricketShot_106_straight_drive_RH_Elegant,
    CricketShot_106_straight_drive_RH_Powerful, CricketShot_106_straight_drive_RH_Standard, Miss_Shot_LH, Miss_Shot_RH,
};
}
NAMES_OF(Generated::_Assets::_Game::BattingActions,
         {Generated::_Assets::_Game::BattingActions::CricketShot_101_off_drive_LH_Elegant, "CricketShot_101_off_drive_LH_Elegant"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_101_off_drive_LH_Powerful, "CricketShot_101_off_drive_LH_Powerful"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_101_off_drive_LH_Standard, "CricketShot_101_off_drive_LH_Standard"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_101_off_drive_RH_Elegant, "CricketShot_101_off_drive_RH_Elegant"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_101_off_drive_RH_Powerful, "CricketShot_101_off_drive_RH_Powerful"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_101_off_drive_RH_Standard, "CricketShot_101_off_drive_RH_Standard"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_103_pull_LH_Elegant, "CricketShot_103_pull_LH_Elegant"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_103_pull_LH_Powerful, "CricketShot_103_pull_LH_Powerful"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_103_pull_LH_Standard, "CricketShot_103_pull_LH_Standard"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_103_pull_RH_Elegant, "CricketShot_103_pull_RH_Elegant"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_103_pull_RH_Powerful, "CricketShot_103_pull_RH_Powerful"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_103_pull_RH_Standard, "CricketShot_103_pull_RH_Standard"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_104_cut_LH_Elegant, "CricketShot_104_cut_LH_Elegant"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_104_cut_LH_Powerful, "CricketShot_104_cut_LH_Powerful"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_104_cut_LH_Standard, "CricketShot_104_cut_LH_Standard"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_104_cut_RH_Elegant, "CricketShot_104_cut_RH_Elegant"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_104_cut_RH_Powerful, "CricketShot_104_cut_RH_Powerful"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_104_cut_RH_Standard, "CricketShot_104_cut_RH_Standard"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_105_hook_LH_Elegant, "CricketShot_105_hook_LH_Elegant"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_105_hook_LH_Powerful, "CricketShot_105_hook_LH_Powerful"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_105_hook_LH_Standard, "CricketShot_105_hook_LH_Standard"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_105_hook_RH_Elegant, "CricketShot_105_hook_RH_Elegant"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_105_hook_RH_Powerful, "CricketShot_105_hook_RH_Powerful"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_105_hook_RH_Standard, "CricketShot_105_hook_RH_Standard"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_106_straight_drive_LH_Elegant, "CricketShot_106_straight_drive_LH_Elegant"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_106_straight_drive_LH_Powerful, "CricketShot_106_straight_drive_LH_Powerful"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_106_straight_drive_LH_Standard, "CricketShot_106_straight_drive_LH_Standard"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_106_straight_drive_RH_Elegant, "CricketShot_106_straight_drive_RH_Elegant"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_106_straight_drive_RH_Powerful, "CricketShot_106_straight_drive_RH_Powerful"},
         {Generated::_Assets::_Game::BattingActions::CricketShot_106_straight_drive_RH_Standard, "CricketShot_106_straight_drive_RH_Standard"},
         {Generated::_Assets::_Game::BattingActions::Miss_Shot_LH, "Miss_Shot_LH"},
         {Generated::_Assets::_Game::BattingActions::Miss_Shot_RH, "Miss_Shot_RH"});

namespace Generated::_Assets::_Game {
enum class Bowler : std::int32_t {
    BowledBall, BowledBall_Timing, BowledBall_Tutorial,
};
}
NAMES_OF(Generated::_Assets::_Game::Bowler,
         {Generated::_Assets::_Game::Bowler::BowledBall, "BowledBall"},
         {Generated::_Assets::_Game::Bowler::BowledBall_Timing, "BowledBall_Timing"},
         {Generated::_Assets::_Game::Bowler::BowledBall_Tutorial, "BowledBall_Tutorial"});

namespace Generated::_Assets::_Game {
enum class Cinematic : std::int32_t {
    IntroCinematicTemplate_LimitedAttempt, IntroCinematicTemplate_Standard, VictoryCinematicTemplate,
};
}
NAMES_OF(Generated::_Assets::_Game::Cinematic,
         {Generated::_Assets::_Game::Cinematic::IntroCinematicTemplate_LimitedAttempt, "IntroCinematicTemplate_LimitedAttempt"},
         {Generated::_Assets::_Game::Cinematic::IntroCinematicTemplate_Standard, "IntroCinematicTemplate_Standard"},
         {Generated::_Assets::_Game::Cinematic::VictoryCinematicTemplate, "VictoryCinematicTemplate"});

namespace Generated::_Assets::_Game::_BattingActions {
enum class Alternate_Shots : std::int32_t {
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

         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_102_legside_slog_LH_Powerful, "CricketShot_102_legside_slog_LH_Powerful"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_102_legside_slog_LH_Standard, "CricketShot_102_legside_slog_LH_Standard"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_102_legside_slog_RH_Powerful, "CricketShot_102_legside_slog_RH_Powerful"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_102_legside_slog_RH_Standard, "CricketShot_102_legside_slog_RH_Standard"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_201_bouncer_ramp_LH_Powerful, "CricketShot_201_bouncer_ramp_LH_Powerful"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_201_bouncer_ramp_LH_Standard, "CricketShot_201_bouncer_ramp_LH_Standard"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_201_bouncer_ramp_RH_Powerful, "CricketShot_201_bouncer_ramp_RH_Powerful"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_201_bouncer_ramp_RH_Standard, "CricketShot_201_bouncer_ramp_RH_Standard"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_202_reverse_sweep_LH_Powerful, "CricketShot_202_reverse_sweep_LH_Powerful"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_202_reverse_sweep_LH_Standard, "CricketShot_202_reverse_sweep_LH_Standard"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_202_reverse_sweep_RH_Powerful, "CricketShot_202_reverse_sweep_RH_Powerful"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_202_reverse_sweep_RH_Standard, "CricketShot_202_reverse_sweep_RH_Standard"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_203_square_drive_LH_Powerful, "CricketShot_203_square_drive_LH_Powerful"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_203_square_drive_LH_Standard, "CricketShot_203_square_drive_LH_Standard"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_203_square_drive_RH_Powerful, "CricketShot_203_square_drive_RH_Powerful"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_203_square_drive_RH_Standard, "CricketShot_203_square_drive_RH_Standard"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_204_frontfoot_pull_LH_Powerful, "CricketShot_204_frontfoot_pull_LH_Powerful"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_204_frontfoot_pull_LH_Standard, "CricketShot_204_frontfoot_pull_LH_Standard"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_204_frontfoot_pull_RH_Powerful, "CricketShot_204_frontfoot_pull_RH_Powerful"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_204_frontfoot_pull_RH_Standard, "CricketShot_204_frontfoot_pull_RH_Standard"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_205_frontfoot_cut_LH_Powerful, "CricketShot_205_frontfoot_cut_LH_Powerful"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_205_frontfoot_cut_LH_Standard, "CricketShot_205_frontfoot_cut_LH_Standard"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_205_frontfoot_cut_RH_Powerful, "CricketShot_205_frontfoot_cut_RH_Powerful"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_205_frontfoot_cut_RH_Standard, "CricketShot_205_frontfoot_cut_RH_Standard"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_206_frontfoot_hook_LH_Powerful, "CricketShot_206_frontfoot_hook_LH_Powerful"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_206_frontfoot_hook_LH_Standard, "CricketShot_206_frontfoot_hook_LH_Standard"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_206_frontfoot_hook_RH_Powerful, "CricketShot_206_frontfoot_hook_RH_Powerful"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_206_frontfoot_hook_RH_Standard, "CricketShot_206_frontfoot_hook_RH_Standard"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_207_fine_hook_LH_Powerful, "CricketShot_207_fine_hook_LH_Powerful"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_207_fine_hook_LH_Standard, "CricketShot_207_fine_hook_LH_Standard"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_207_fine_hook_RH_Powerful, "CricketShot_207_fine_hook_RH_Powerful"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_207_fine_hook_RH_Standard, "CricketShot_207_fine_hook_RH_Standard"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_208_scoop_LH_Powerful, "CricketShot_208_scoop_LH_Powerful"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_208_scoop_LH_Standard, "CricketShot_208_scoop_LH_Standard"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_208_scoop_RH_Powerful, "CricketShot_208_scoop_RH_Powerful"},
         {Generated::_Assets::_Game::_BattingActions::Alternate_Shots::CricketShot_208_scoop_RH_Standard, "CricketShot_208_scoop_RH_Standard"});

namespace Generated::_Assets::_Menus {
enum class Campaign : std::int32_t {
    Lantern_BreakoutBox, Lantern_CampaignScreen, Lantern_Milestone_, Lantern_Progress_, Monsoon_CampaignScreen,
};
}
NAMES_OF(Generated::_Assets::_Menus::Campaign,
         {Generated::_Assets::_Menus::Campaign::Lantern_BreakoutBox, "Lantern_BreakoutBox"},
         {Generated::_Assets::_Menus::Campaign::Lantern_CampaignScreen, "Lantern_CampaignScreen"},
         {Generated::_Assets::_Menus::Campaign::Lantern_Milestone_, "Lantern_Milestone_"},
         {Generated::_Assets::_Menus::Campaign::Lantern_Progress_, "Lantern_Progress_"},
         {Generated::_Assets::_Menus::Campaign::Monsoon_CampaignScreen, "Monsoon_CampaignScreen"});

namespace Generated::_Assets::_Menus {
enum class CurrencyItems : std::int32_t {
    CoinObject,
};
}
NAMES_OF(Generated::_Assets::_Menus::CurrencyItems,
         {Generated::_Assets::_Menus::CurrencyItems::CoinObject, "CoinObject"});

namespace Generated::_Assets::_Menus {
enum class Gacha : std::int32_t {
    CardGachaRewardCard, GachaRewardsScreen, GachaRewardsScreen_Campaign, GachaRewardsScreen_LimitedAttempt, HardGachaRewardCard,
    SlotRewardItem, SoftGachaRewardCard,
};
}
NAMES_OF(Generated::_Assets::_Menus::Gacha,
         {Generated::_Assets::_Menus::Gacha::CardGachaRewardCard, "CardGachaRewardCard"},
         {Generated::_Assets::_Menus::Gacha::GachaRewardsScreen, "GachaRewardsScreen"},
         {Generated::_Assets::_Menus::Gacha::GachaRewardsScreen_Campaign, "GachaRewardsScreen_Campaign"},
         {Generated::_Assets::_Menus::Gacha::GachaRewardsScreen_LimitedAttempt, "GachaRewardsScreen_LimitedAttempt"},
         {Generated::_Assets::_Menus::Gacha::HardGachaRewardCard, "HardGachaRewardCard"},
         {Generated::_Assets::_Menus::Gacha::SlotRewardItem, "SlotRewardItem"},
         {Generated::_Assets::_Menus::Gacha::SoftGachaRewardCard, "SoftGachaRewardCard"});

namespace Generated::_Assets::_Menus {
enum class Game : std::int32_t {
    BallScorePanel, BallScorePanel_MatchSummary, PlayerPanel,
};
}
NAMES_OF(Generated::_Assets::_Menus::Game,
         {Generated::_Assets::_Menus::Game::BallScorePanel, "BallScorePanel"},
         {Generated::_Assets::_Menus::Game::BallScorePanel_MatchSummary, "BallScorePanel_MatchSummary"},
         {Generated::_Assets::_Menus::Game::PlayerPanel, "PlayerPanel"});

namespace Generated::_Assets::_Menus {
enum class GameTarvel : std::int32_t {
    BatSelectPanel, BatterSelectCard, BowlerSelectCard, BowlerSelectPanel, MatchSummaryOver, MatchSummaryRound, MatchSummaryScreen,
    OverInterstitialScreen,
};
}
NAMES_OF(Generated::_Assets::_Menus::GameTarvel,
         {Generated::_Assets::_Menus::GameTarvel::BatSelectPanel, "BatSelectPanel"},
         {Generated::_Assets::_Menus::GameTarvel::BatterSelectCard, "BatterSelectCard"},
         {Generated::_Assets::_Menus::GameTarvel::BowlerSelectCard, "BowlerSelectCard"},
         {Generated::_Assets::_Menus::GameTarvel::BowlerSelectPanel, "BowlerSelectPanel"},
         {Generated::_Assets::_Menus::GameTarvel::MatchSummaryOver, "MatchSummaryOver"},
         {Generated::_Assets::_Menus::GameTarvel::MatchSummaryRound, "MatchSummaryRound"},
         {Generated::_Assets::_Menus::GameTarvel::MatchSummaryScreen, "MatchSummaryScreen"},
         {Generated::_Assets::_Menus::GameTarvel::OverInterstitialScreen, "OverInterstitialScreen"});

namespace Generated::_Assets::_Menus {
enum class Inventory : std::int32_t {
    CardBatBuy, CardBowler, CardBowlerBig, CardBowlerBuy, CardBowlerCompare, CardBowlerDetail, CardBowlerDetailCompare,
    CardBowlerDetailUncollected, CardBowlerDetailUncollectedCompare, CardBowlerGacha, CardBowlerInGame, CardCharacterForSelection,
    CardDetail, CardDetailCompare, CardHardCurrency, CardKitBag, CardSoftCurrency, CardsScreen, InventoryCardGroup, UncollectedCardBowler,
    UncollectedCardBowlerCompare,
};
}
NAMES_OF(Generated::_Assets::_Menus::Inventory,
         {Generated::_Assets::_Menus::Inventory::CardBatBuy, "CardBatBuy"},
         {Generated::_Assets::_Menus::Inventory::CardBowler, "CardBowler"},
         {Generated::_Assets::_Menus::Inventory::CardBowlerBig, "CardBowlerBig"},
         {Generated::_Assets::_Menus::Inventory::CardBowlerBuy, "CardBowlerBuy"},
         {Generated::_Assets::_Menus::Inventory::CardBowlerCompare, "CardBowlerCompare"},
         {Generated::_Assets::_Menus::Inventory::CardBowlerDetail, "CardBowlerDetail"},
         {Generated::_Assets::_Menus::Inventory::CardBowlerDetailCompare, "CardBowlerDetailCompare"},
         {Generated::_Assets::_Menus::Inventory::CardBowlerDetailUncollected, "CardBowlerDetailUncollected"},
         {Generated::_Assets::_Menus::Inventory::CardBowlerDetailUncollectedCompare, "CardBowlerDetailUncollectedCompare"},
         {Generated::_Assets::_Menus::Inventory::CardBowlerGacha, "CardBowlerGacha"},
         {Generated::_Assets::_Menus::Inventory::CardBowlerInGame, "CardBowlerInGame"},
         {Generated::_Assets::_Menus::Inventory::CardCharacterForSelection, "CardCharacterForSelection"},
         {Generated::_Assets::_Menus::Inventory::CardDetail, "CardDetail"},
         {Generated::_Assets::_Menus::Inventory::CardDetailCompare, "CardDetailCompare"},
         {Generated::_Assets::_Menus::Inventory::CardHardCurrency, "CardHardCurrency"},
         {Generated::_Assets::_Menus::Inventory::CardKitBag, "CardKitBag"},
         {Generated::_Assets::_Menus::Inventory::CardSoftCurrency, "CardSoftCurrency"},
         {Generated::_Assets::_Menus::Inventory::CardsScreen, "CardsScreen"},
         {Generated::_Assets::_Menus::Inventory::InventoryCardGroup, "InventoryCardGroup"},
         {Generated::_Assets::_Menus::Inventory::UncollectedCardBowler, "UncollectedCardBowler"},
         {Generated::_Assets::_Menus::Inventory::UncollectedCardBowlerCompare, "UncollectedCardBowlerCompare"});

namespace Generated::_Assets::_Menus {
enum class Leaderboards : std::int32_t {
    SocialFriendPanel, SocialLeaderboardScreen, LeaderboardPlayerPanel, LeagueLadderPopUp, LeaguePlayerPanel,
};
}
NAMES_OF(Generated::_Assets::_Menus::Leaderboards,
         {Generated::_Assets::_Menus::Leaderboards::SocialFriendPanel, "SocialFriendPanel"},
         {Generated::_Assets::_Menus::Leaderboards::SocialLeaderboardScreen, "SocialLeaderboardScreen"},
         {Generated::_Assets::_Menus::Leaderboards::LeaderboardPlayerPanel, "LeaderboardPlayerPanel"},
         {Generated::_Assets::_Menus::Leaderboards::LeagueLadderPopUp, "LeagueLadderPopUp"},
         {Generated::_Assets::_Menus::Leaderboards::LeaguePlayerPanel, "LeaguePlayerPanel"});

namespace Generated::_Assets::_Menus {
enum class LevelSelect : std::int32_t {
    LevelSelectScreen,
};
}
NAMES_OF(Generated::_Assets::_Menus::LevelSelect,
         {Generated::_Assets::_Menus::LevelSelect::LevelSelectScreen, "LevelSelectScreen"});

namespace Generated::_Assets::_Menus {
enum class Lobby : std::int32_t {
    LobbyScreen,
};
}
NAMES_OF(Generated::_Assets::_Menus::Lobby,
         {Generated::_Assets::_Menus::Lobby::LobbyScreen, "LobbyScreen"});

namespace Generated::_Assets::_Menus {
enum class PlayerProfile : std::int32_t {
    FlagList, PlayerProfileDisplayScreen,
};
}
NAMES_OF(Generated::_Assets::_Menus::PlayerProfile,
         {Generated::_Assets::_Menus::PlayerProfile::FlagList, "FlagList"},
         {Generated::_Assets::_Menus::PlayerProfile::PlayerProfileDisplayScreen, "PlayerProfileDisplayScreen"});

namespace Generated::_Assets::_Menus {
enum class PopUps : std::int32_t {
    BundlePopUpScreen, ConfirmSoftPurchasePopUpScreen, DataIssuesErrorPopup, DeleteInformationPopup, FeedbackFormPopup, FlagPopUp,
    ForceStorePopUpScreen, FreeRewardsStackPopUp, FriendStatsPopUpScreen, GameRetiredPopup, GoPopUpScreen, Lantern_IntroPopup,
    InternetConnectivityPopup, KitBagContentsPopUp, MatchReconciliationPopup, NetworkConnectionBackgroundPopUp, NetworkConnectionPopUp,
    NetworkWaitingPopup, OKErrorPopUpScreen, OKPopUpScreen, PendingTransactionPopUp, ProfileSelectPopUpScreen, PurchaseConfirmationPopUp,
    ServerIssuesPopup, SoftUpdatePopUpScreen, TryAgainPopUpScreen, UserMigrationPopup, WaitingPopup, YesNoPopUpScreen,
};
}
NAMES_OF(Generated::_Assets::_Menus::PopUps,
         {Generated::_Assets::_Menus::PopUps::BundlePopUpScreen, "BundlePopUpScreen"},
         {Generated::_Assets::_Menus::PopUps::ConfirmSoftPurchasePopUpScreen, "ConfirmSoftPurchasePopUpScreen"},
         {Generated::_Assets::_Menus::PopUps::DataIssuesErrorPopup, "DataIssuesErrorPopup"},
         {Generated::_Assets::_Menus::PopUps::DeleteInformationPopup, "DeleteInformationPopup"},
         {Generated::_Assets::_Menus::PopUps::FeedbackFormPopup, "FeedbackFormPopup"},
         {Generated::_Assets::_Menus::PopUps::FlagPopUp, "FlagPopUp"},
         {Generated::_Assets::_Menus::PopUps::ForceStorePopUpScreen, "ForceStorePopUpScreen"},
         {Generated::_Assets::_Menus::PopUps::FreeRewardsStackPopUp, "FreeRewardsStackPopUp"},
         {Generated::_Assets::_Menus::PopUps::FriendStatsPopUpScreen, "FriendStatsPopUpScreen"},
         {Generated::_Assets::_Menus::PopUps::GameRetiredPopup, "GameRetiredPopup"},
         {Generated::_Assets::_Menus::PopUps::GoPopUpScreen, "GoPopUpScreen"},
         {Generated::_Assets::_Menus::PopUps::Lantern_IntroPopup, "Lantern_IntroPopup"},
         {Generated::_Assets::_Menus::PopUps::InternetConnectivityPopup, "InternetConnectivityPopup"},
         {Generated::_Assets::_Menus::PopUps::KitBagContentsPopUp, "KitBagContentsPopUp"},
         {Generated::_Assets::_Menus::PopUps::MatchReconciliationPopup, "MatchReconciliationPopup"},
         {Generated::_Assets::_Menus::PopUps::NetworkConnectionBackgroundPopUp, "NetworkConnectionBackgroundPopUp"},
         {Generated::_Assets::_Menus::PopUps::NetworkConnectionPopUp, "NetworkConnectionPopUp"},
         {Generated::_Assets::_Menus::PopUps::NetworkWaitingPopup, "NetworkWaitingPopup"},
         {Generated::_Assets::_Menus::PopUps::OKErrorPopUpScreen, "OKErrorPopUpScreen"},
         {Generated::_Assets::_Menus::PopUps::OKPopUpScreen, "OKPopUpScreen"},
         {Generated::_Assets::_Menus::PopUps::PendingTransactionPopUp, "PendingTransactionPopUp"},
         {Generated::_Assets::_Menus::PopUps::ProfileSelectPopUpScreen, "ProfileSelectPopUpScreen"},
         {Generated::_Assets::_Menus::PopUps::PurchaseConfirmationPopUp, "PurchaseConfirmationPopUp"},
         {Generated::_Assets::_Menus::PopUps::ServerIssuesPopup, "ServerIssuesPopup"},
         {Generated::_Assets::_Menus::PopUps::SoftUpdatePopUpScreen, "SoftUpdatePopUpScreen"},
         {Generated::_Assets::_Menus::PopUps::TryAgainPopUpScreen, "TryAgainPopUpScreen"},
         {Generated::_Assets::_Menus::PopUps::UserMigrationPopup, "UserMigrationPopup"},
         {Generated::_Assets::_Menus::PopUps::WaitingPopup, "WaitingPopup"},
         {Generated::_Assets::_Menus::PopUps::YesNoPopUpScreen, "YesNoPopUpScreen"});

namespace Generated::_Assets::_Menus {
enum class Tutorial : std::int32_t {
    OnBoardingMenuScreen, TutorialGameScreen,
};
}
NAMES_OF(Generated::_Assets::_Menus::Tutorial,
         {Generated::_Assets::_Menus::Tutorial::OnBoardingMenuScreen, "OnBoardingMenuScreen"},
         {Generated::_Assets::_Menus::Tutorial::TutorialGameScreen, "TutorialGameScreen"});

namespace Generated::_Assets::_Menus::_Game {
enum class GameplayScreen : std::int32_t {
    HeadToHeadGameplayScreen, LimitedAttemptGameplayScreen,
};
}
NAMES_OF(Generated::_Assets::_Menus::_Game::GameplayScreen,
         {Generated::_Assets::_Menus::_Game::GameplayScreen::HeadToHeadGameplayScreen, "HeadToHeadGameplayScreen"},
         {Generated::_Assets::_Menus::_Game::GameplayScreen::LimitedAttemptGameplayScreen, "LimitedAttemptGameplayScreen"});

namespace Generated::_Assets::_Menus::_Game {
enum class GameRewardsScreen : std::int32_t {
    HeadToHeadGameRewardsScreen, LimitedAttemptRewardsScreen,
};
}
NAMES_OF(Generated::_Assets::_Menus::_Game::GameRewardsScreen,
         {Generated::_Assets::_Menus::_Game::GameRewardsScreen::HeadToHeadGameRewardsScreen, "HeadToHeadGameRewardsScreen"},
         {Generated::_Assets::_Menus::_Game::GameRewardsScreen::LimitedAttemptRewardsScreen, "LimitedAttemptRewardsScreen"});

namespace Generated::_Assets::_Menus::_Game {
enum class IntroScreen : std::int32_t {
    HeadToHeadIntroScreen, LimitedAttemptIntroScreen,
};
}
NAMES_OF(Generated::_Assets::_Menus::_Game::IntroScreen,
         {Generated::_Assets::_Menus::_Game::IntroScreen::HeadToHeadIntroScreen, "HeadToHeadIntroScreen"},
         {Generated::_Assets::_Menus::_Game::IntroScreen::LimitedAttemptIntroScreen, "LimitedAttemptIntroScreen"});

namespace Generated::_Assets::_Menus::_LevelSelect {
enum class StadiumBackgrounds : std::int32_t {
    LevelBackgroundObject,
};
}
NAMES_OF(Generated::_Assets::_Menus::_LevelSelect::StadiumBackgrounds,
         {Generated::_Assets::_Menus::_LevelSelect::StadiumBackgrounds::LevelBackgroundObject, "LevelBackgroundObject"});

namespace Generated::_Assets::_Menus::_PlayerProfile {
enum class Flags : std::int32_t {
    FlagIcons,
};
}
NAMES_OF(Generated::_Assets::_Menus::_PlayerProfile::Flags,
         {Generated::_Assets::_Menus::_PlayerProfile::Flags::FlagIcons, "FlagIcons"});

namespace Generated::_Assets::_Miscellaneous {
enum class Carousel : std::int32_t {
    LevelCarouselSettings, LevelSelectCarousel, LevelSelectCarouselItem,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::Carousel,
         {Generated::_Assets::_Miscellaneous::Carousel::LevelCarouselSettings, "LevelCarouselSettings"},
         {Generated::_Assets::_Miscellaneous::Carousel::LevelSelectCarousel, "LevelSelectCarousel"},
         {Generated::_Assets::_Miscellaneous::Carousel::LevelSelectCarouselItem, "LevelSelectCarouselItem"});

namespace Generated::_Assets::_Miscellaneous {
enum class GachaSprites : std::int32_t {
    BagsSpritesList, BagUIIconsObject,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::GachaSprites,
         {Generated::_Assets::_Miscellaneous::GachaSprites::BagsSpritesList, "BagsSpritesList"},
         {Generated::_Assets::_Miscellaneous::GachaSprites::BagUIIconsObject, "BagUIIconsObject"});

namespace Generated::_Assets::_Miscellaneous {
enum class LeagueSprites : std::int32_t {
    LeagueIconsObject,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::LeagueSprites,
         {Generated::_Assets::_Miscellaneous::LeagueSprites::LeagueIconsObject, "LeagueIconsObject"});

namespace Generated::_Assets::_Miscellaneous {
enum class LevelSelectIcons : std::int32_t {
    LevelSelectIcon,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::LevelSelectIcons,
         {Generated::_Assets::_Miscellaneous::LevelSelectIcons::LevelSelectIcon, "LevelSelectIcon"});

namespace Generated::_Assets::_Miscellaneous {
enum class Players : std::int32_t {
    Player_Identities_Data, ProfilePic_default,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::Players,
         {Generated::_Assets::_Miscellaneous::Players::Player_Identities_Data, "Player_Identities_Data"},
         {Generated::_Assets::_Miscellaneous::Players::ProfilePic_default, "ProfilePic_default"});

namespace Generated::_Assets::_Miscellaneous {
enum class Settings : std::int32_t {
    PlayerListSettings,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::Settings,
         {Generated::_Assets::_Miscellaneous::Settings::PlayerListSettings, "PlayerListSettings"});

namespace Generated::_Assets::_Miscellaneous {
enum class ShopUI : std::int32_t {
    BundleCard, BundleHardCurrency, BundleKitBag, BundleSoftCurrency, CurrencyItemBox, CurrencyItemBundle, CurrencyItemBundle_Campaign,
    CurrencyItemBundle_Campaign_Large, CurrencyItemBundle_Large, CurrencyItemCard, CurrencyItemHard, CurrencyItemSoft,
    FreeRewardStackItem, ShopScrollerBags, ShopScrollerBigShot, ShopScrollerBundles, ShopScrollerCards, ShopScrollerHard,
    ShopScrollerSoft,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::ShopUI,
         {Generated::_Assets::_Miscellaneous::ShopUI::BundleCard, "BundleCard"},
         {Generated::_Assets::_Miscellaneous::ShopUI::BundleHardCurrency, "BundleHardCurrency"},
         {Generated::_Assets::_Miscellaneous::ShopUI::BundleKitBag, "BundleKitBag"},
         {Generated::_Assets::_Miscellaneous::ShopUI::BundleSoftCurrency, "BundleSoftCurrency"},
         {Generated::_Assets::_Miscellaneous::ShopUI::CurrencyItemBox, "CurrencyItemBox"},
         {Generated::_Assets::_Miscellaneous::ShopUI::CurrencyItemBundle, "CurrencyItemBundle"},
         {Generated::_Assets::_Miscellaneous::ShopUI::CurrencyItemBundle_Campaign, "CurrencyItemBundle_Campaign"},
         {Generated::_Assets::_Miscellaneous::ShopUI::CurrencyItemBundle_Campaign_Large, "CurrencyItemBundle_Campaign_Large"},
         {Generated::_Assets::_Miscellaneous::ShopUI::CurrencyItemBundle_Large, "CurrencyItemBundle_Large"},
         {Generated::_Assets::_Miscellaneous::ShopUI::CurrencyItemCard, "CurrencyItemCard"},
         {Generated::_Assets::_Miscellaneous::ShopUI::CurrencyItemHard, "CurrencyItemHard"},
         {Generated::_Assets::_Miscellaneous::ShopUI::CurrencyItemSoft, "CurrencyItemSoft"},
         {Generated::_Assets::_Miscellaneous::ShopUI::FreeRewardStackItem, "FreeRewardStackItem"},
         {Generated::_Assets::_Miscellaneous::ShopUI::ShopScrollerBags, "ShopScrollerBags"},
         {Generated::_Assets::_Miscellaneous::ShopUI::ShopScrollerBigShot, "ShopScrollerBigShot"},
         {Generated::_Assets::_Miscellaneous::ShopUI::ShopScrollerBundles, "ShopScrollerBundles"},
         {Generated::_Assets::_Miscellaneous::ShopUI::ShopScrollerCards, "ShopScrollerCards"},
         {Generated::_Assets::_Miscellaneous::ShopUI::ShopScrollerHard, "ShopScrollerHard"},
         {Generated::_Assets::_Miscellaneous::ShopUI::ShopScrollerSoft, "ShopScrollerSoft"});

namespace Generated::_Assets::_Miscellaneous::_CardSprites {
enum class BordersGame : std::int32_t {
    card_border_game_1common, card_border_game_2rare, card_border_game_3epic, card_border_game_4hero,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::_CardSprites::BordersGame,
         {Generated::_Assets::_Miscellaneous::_CardSprites::BordersGame::card_border_game_1common, "card_border_game_1common"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::BordersGame::card_border_game_2rare, "card_border_game_2rare"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::BordersGame::card_border_game_3epic, "card_border_game_3epic"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::BordersGame::card_border_game_4hero, "card_border_game_4hero"});

namespace Generated::_Assets::_Miscellaneous::_CardSprites {
enum class BordersStandard : std::int32_t {
    card_border_1common, card_border_2rare, card_border_3epic, card_border_4hero,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::_CardSprites::BordersStandard,
         {Generated::_Assets::_Miscellaneous::_CardSprites::BordersStandard::card_border_1common, "card_border_1common"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::BordersStandard::card_border_2rare, "card_border_2rare"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::BordersStandard::card_border_3epic, "card_border_3epic"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::BordersStandard::card_border_4hero, "card_border_4hero"});

namespace Generated::_Assets::_Miscellaneous::_CardSprites {
enum class CardStyles : std::int32_t {
    card_style_creative, card_style_elegant, card_style_fast, card_style_fingerspin, card_style_inswing, card_style_medium,
    card_style_outswing, card_style_powerful, card_style_slow, card_style_standard, card_style_wristspin,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::_CardSprites::CardStyles,
         {Generated::_Assets::_Miscellaneous::_CardSprites::CardStyles::card_style_creative, "card_style_creative"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CardStyles::card_style_elegant, "card_style_elegant"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CardStyles::card_style_fast, "card_style_fast"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CardStyles::card_style_fingerspin, "card_style_fingerspin"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CardStyles::card_style_inswing, "card_style_inswing"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CardStyles::card_style_medium, "card_style_medium"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CardStyles::card_style_outswing, "card_style_outswing"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CardStyles::card_style_powerful, "card_style_powerful"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CardStyles::card_style_slow, "card_style_slow"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CardStyles::card_style_standard, "card_style_standard"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CardStyles::card_style_wristspin, "card_style_wristspin"});

namespace Generated::_Assets::_Miscellaneous::_CardSprites {
enum class CollectedCardVisual : std::int32_t {
    card_bat_01, card_bat_02, card_bat_03, card_bat_04, card_bat_05, card_bat_06, card_bat_07, card_bat_08, card_bat_09, card_bat_10,
    card_bat_11, card_bat_12, card_bat_13, card_bat_14, card_bat_15, card_bat_16, card_bat_17, card_bat_18, card_bat_19, card_bat_20,
    card_bat_21, card_bat_22, card_bat_23, card_bat_24, card_bat_25, card_bat_26, card_bat_27, card_bat_28, card_bat_29, card_bat_30,
    card_bat_31, card_bat_32, card_bat_33, card_bat_34, card_bat_35, card_bat_36, card_bat_37, card_bat_38, card_bat_39, card_bat_40,
    card_bat_41, card_bat_42, card_bat_43, card_bat_44, card_bat_45, card_bat_46, card_bat_47, card_bat_48, card_bat_99,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual,
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_01, "card_bat_01"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_02, "card_bat_02"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_03, "card_bat_03"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_04, "card_bat_04"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_05, "card_bat_05"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_06, "card_bat_06"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_07, "card_bat_07"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_08, "card_bat_08"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_09, "card_bat_09"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_10, "card_bat_10"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_11, "card_bat_11"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_12, "card_bat_12"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_13, "card_bat_13"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_14, "card_bat_14"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_15, "card_bat_15"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_16, "card_bat_16"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_17, "card_bat_17"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_18, "card_bat_18"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_19, "card_bat_19"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_20, "card_bat_20"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_21, "card_bat_21"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_22, "card_bat_22"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_23, "card_bat_23"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_24, "card_bat_24"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_25, "card_bat_25"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_26, "card_bat_26"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_27, "card_bat_27"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_28, "card_bat_28"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_29, "card_bat_29"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_30, "card_bat_30"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_31, "card_bat_31"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_32, "card_bat_32"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_33, "card_bat_33"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_34, "card_bat_34"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_35, "card_bat_35"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_36, "card_bat_36"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_37, "card_bat_37"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_38, "card_bat_38"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_39, "card_bat_39"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_40, "card_bat_40"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_41, "card_bat_41"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_42, "card_bat_42"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_43, "card_bat_43"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_44, "card_bat_44"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_45, "card_bat_45"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_46, "card_bat_46"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_47, "card_bat_47"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_48, "card_bat_48"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual::card_bat_99, "card_bat_99"});

namespace Generated::_Assets::_Miscellaneous::_CardSprites {
enum class SpritesListForRarity : std::int32_t {
    BigCardBackground, BigCardBarFill, CardLeftImage, CardRightImage, MiniCardBackground, MiniCardBarFill, MiniCardLevelBackground,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::_CardSprites::SpritesListForRarity,
         {Generated::_Assets::_Miscellaneous::_CardSprites::SpritesListForRarity::BigCardBackground, "BigCardBackground"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::SpritesListForRarity::BigCardBarFill, "BigCardBarFill"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::SpritesListForRarity::CardLeftImage, "CardLeftImage"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::SpritesListForRarity::CardRightImage, "CardRightImage"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::SpritesListForRarity::MiniCardBackground, "MiniCardBackground"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::SpritesListForRarity::MiniCardBarFill, "MiniCardBarFill"},
         {Generated::_Assets::_Miscellaneous::_CardSprites::SpritesListForRarity::MiniCardLevelBackground, "MiniCardLevelBackground"});

namespace Generated::_Assets::_Miscellaneous::_ShopUI {
enum class CurrencyItems : std::int32_t {
    ShopUIIconsObject,
};
}
NAMES_OF(Generated::_Assets::_Miscellaneous::_ShopUI::CurrencyItems,
         {Generated::_Assets::_Miscellaneous::_ShopUI::CurrencyItems::ShopUIIconsObject, "ShopUIIconsObject"});

namespace Generated::_Assets {
enum class Levels : std::int32_t {
    Level01_Kesarpur, Level02_Willowmere, Level03_PortAmber, Level04_Highmoor, Level05_Chandravan, Level06_CoralSound, Level07_Hallowgate,
    Level08_Suryakot, Level09_SilverHarbour, Level10_Crownhaven,
};
}
NAMES_OF(Generated::_Assets::Levels,
         {Generated::_Assets::Levels::Level01_Kesarpur, "Level01_Kesarpur"},
         {Generated::_Assets::Levels::Level02_Willowmere, "Level02_Willowmere"},
         {Generated::_Assets::Levels::Level03_PortAmber, "Level03_PortAmber"},
         {Generated::_Assets::Levels::Level04_Highmoor, "Level04_Highmoor"},
         {Generated::_Assets::Levels::Level05_Chandravan, "Level05_Chandravan"},
         {Generated::_Assets::Levels::Level06_CoralSound, "Level06_CoralSound"},
         {Generated::_Assets::Levels::Level07_Hallowgate, "Level07_Hallowgate"},
         {Generated::_Assets::Levels::Level08_Suryakot, "Level08_Suryakot"},
         {Generated::_Assets::Levels::Level09_SilverHarbour, "Level09_SilverHarbour"},
         {Generated::_Assets::Levels::Level10_Crownhaven, "Level10_Crownhaven"});

namespace Generated::_Assets::_Game::_Batter {
enum class Characters : std::int32_t {
    Batter_1, Batter_10, Batter_11, Batter_12, Batter_13, Batter_14, Batter_15, Batter_16, Batter_17, Batter_18, Batter_19, Batter_2,
    Batter_20, Batter_21, Batter_22, Batter_23, Batter_24, Batter_25, Batter_26, Batter_27, Batter_28, Batter_29, Batter_3, Batter_30,
    Batter_31, Batter_32, Batter_33, Batter_34, Batter_35, Batter_36, Batter_37, Batter_38, Batter_39, Batter_4, Batter_40, Batter_41,
    Batter_42, Batter_43, Batter_44, Batter_45, Batter_46, Batter_47, Batter_48, Batter_5, Batter_6, Batter_7, Batter_8, Batter_9,
    Batter_99,
};
}
NAMES_OF(Generated::_Assets::_Game::_Batter::Characters,
         {Generated::_Assets::_Game::_Batter::Characters::Batter_1, "Batter_1"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_10, "Batter_10"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_11, "Batter_11"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_12, "Batter_12"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_13, "Batter_13"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_14, "Batter_14"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_15, "Batter_15"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_16, "Batter_16"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_17, "Batter_17"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_18, "Batter_18"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_19, "Batter_19"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_2, "Batter_2"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_20, "Batter_20"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_21, "Batter_21"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_22, "Batter_22"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_23, "Batter_23"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_24, "Batter_24"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_25, "Batter_25"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_26, "Batter_26"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_27, "Batter_27"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_28, "Batter_28"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_29, "Batter_29"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_3, "Batter_3"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_30, "Batter_30"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_31, "Batter_31"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_32, "Batter_32"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_33, "Batter_33"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_34, "Batter_34"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_35, "Batter_35"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_36, "Batter_36"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_37, "Batter_37"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_38, "Batter_38"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_39, "Batter_39"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_4, "Batter_4"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_40, "Batter_40"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_41, "Batter_41"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_42, "Batter_42"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_43, "Batter_43"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_44, "Batter_44"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_45, "Batter_45"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_46, "Batter_46"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_47, "Batter_47"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_48, "Batter_48"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_5, "Batter_5"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_6, "Batter_6"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_7, "Batter_7"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_8, "Batter_8"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_9, "Batter_9"},
         {Generated::_Assets::_Game::_Batter::Characters::Batter_99, "Batter_99"});

namespace Generated::_Assets::_Game::_Bowler {
enum class BowlerCharacters : std::int32_t {
    BowlerObj_01, BowlerObj_02, BowlerObj_03, BowlerObj_04, BowlerObj_05, BowlerObj_06, BowlerObj_07, BowlerObj_08, BowlerObj_09,
    BowlerObj_10, BowlerObj_11, BowlerObj_12, BowlerObj_13, BowlerObj_14, BowlerObj_15, BowlerObj_16, BowlerObj_17, BowlerObj_18,
    BowlerObj_19, BowlerObj_20, BowlerObj_21, BowlerObj_22, BowlerObj_23, BowlerObj_24, BowlerObj_25, BowlerObj_26, BowlerObj_27,
    BowlerObj_28, BowlerObj_29, BowlerObj_30, BowlerObj_31, BowlerObj_32, BowlerObj_33, BowlerObj_34, BowlerObj_35, BowlerObj_36,
    BowlerObj_37, BowlerObj_38, BowlerObj_39, BowlerObj_40, BowlerObj_41, BowlerObj_42, BowlerObj_43, BowlerObj_44, BowlerObj_45,
    BowlerObj_46, BowlerObj_47, BowlerObj_48, BowlerObj_99,
};
}
NAMES_OF(Generated::_Assets::_Game::_Bowler::BowlerCharacters,
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_01, "BowlerObj_01"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_02, "BowlerObj_02"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_03, "BowlerObj_03"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_04, "BowlerObj_04"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_05, "BowlerObj_05"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_06, "BowlerObj_06"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_07, "BowlerObj_07"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_08, "BowlerObj_08"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_09, "BowlerObj_09"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_10, "BowlerObj_10"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_11, "BowlerObj_11"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_12, "BowlerObj_12"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_13, "BowlerObj_13"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_14, "BowlerObj_14"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_15, "BowlerObj_15"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_16, "BowlerObj_16"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_17, "BowlerObj_17"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_18, "BowlerObj_18"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_19, "BowlerObj_19"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_20, "BowlerObj_20"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_21, "BowlerObj_21"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_22, "BowlerObj_22"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_23, "BowlerObj_23"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_24, "BowlerObj_24"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_25, "BowlerObj_25"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_26, "BowlerObj_26"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_27, "BowlerObj_27"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_28, "BowlerObj_28"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_29, "BowlerObj_29"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_30, "BowlerObj_30"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_31, "BowlerObj_31"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_32, "BowlerObj_32"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_33, "BowlerObj_33"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_34, "BowlerObj_34"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_35, "BowlerObj_35"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_36, "BowlerObj_36"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_37, "BowlerObj_37"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_38, "BowlerObj_38"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_39, "BowlerObj_39"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_40, "BowlerObj_40"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_41, "BowlerObj_41"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_42, "BowlerObj_42"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_43, "BowlerObj_43"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_44, "BowlerObj_44"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_45, "BowlerObj_45"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_46, "BowlerObj_46"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_47, "BowlerObj_47"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_48, "BowlerObj_48"},
         {Generated::_Assets::_Game::_Bowler::BowlerCharacters::BowlerObj_99, "BowlerObj_99"});

