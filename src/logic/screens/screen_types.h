#pragma once
#include "engine/core/names.h"
#include <cstdint>

namespace Logic {

enum class SectionType : std::int32_t { None = 0, FrontEnd = 1, Game = 2, Tutorial = 3 };

/// The screens of the front end.
enum class FrontEndScreenType : std::int32_t {
    MainMenu = 0,
    LevelSelect = 1,
    Shop = 2,
    HeadToHeadLobby = 3,
    PlayerProfileDisplay = 4,
    Settings = 5,
    CardInventory = 6,
    GachaReward = 7,
    SocialLeaderboard = 8,
    LeagueReward = 9,
    LeagueReveal = 10,
    Campaign = 11,
    CampaignGachaReward = 12,
    LimitedAttempt = 13,
    LimitedAttemptGachaReward = 14
};

/// What stays up across the front end's screens.
enum class CommonScreenType : std::int32_t { BottomNavigation = 0, TopConsumables = 1, NetworkConnectionIssue = 2, MenuBackground = 3 };

enum class GameScreenType : std::int32_t { Gameplay = 0, GameRewards = 1, Intro = 2, OverInterstitial = 3, MatchSummary = 4, Lobby = 5 };

/// A match's screens, and the one of the first match.
enum class TutorialScreenType : std::int32_t {
    Gameplay = 0,
    GameRewards = 1,
    Intro = 2,
    OverInterstitial = 3,
    MatchSummary = 4,
    Lobby = 5,
    OnBoardingGameplay = 6
};

}

NAMES_OF(Logic::SectionType, {Logic::SectionType::None, "None"}, {Logic::SectionType::FrontEnd, "FrontEnd"},
         {Logic::SectionType::Game, "Game"}, {Logic::SectionType::Tutorial, "Tutorial"});
NAMES_OF(Logic::FrontEndScreenType, {Logic::FrontEndScreenType::MainMenu, "MainMenu"},
         {Logic::FrontEndScreenType::LevelSelect, "LevelSelect"}, {Logic::FrontEndScreenType::Shop, "Shop"},
         {Logic::FrontEndScreenType::HeadToHeadLobby, "HeadToHeadLobby"},
         {Logic::FrontEndScreenType::PlayerProfileDisplay, "PlayerProfileDisplay"}, {Logic::FrontEndScreenType::Settings, "Settings"},
         {Logic::FrontEndScreenType::CardInventory, "CardInventory"}, {Logic::FrontEndScreenType::GachaReward, "GachaReward"},
         {Logic::FrontEndScreenType::SocialLeaderboard, "SocialLeaderboard"}, {Logic::FrontEndScreenType::LeagueReward, "LeagueReward"},
         {Logic::FrontEndScreenType::LeagueReveal, "LeagueReveal"}, {Logic::FrontEndScreenType::Campaign, "Campaign"},
         {Logic::FrontEndScreenType::CampaignGachaReward, "CampaignGachaReward"},
         {Logic::FrontEndScreenType::LimitedAttempt, "LimitedAttempt"},
         {Logic::FrontEndScreenType::LimitedAttemptGachaReward, "LimitedAttemptGachaReward"});
NAMES_OF(Logic::CommonScreenType, {Logic::CommonScreenType::BottomNavigation, "BottomNavigation"},
         {Logic::CommonScreenType::TopConsumables, "TopConsumables"},
         {Logic::CommonScreenType::NetworkConnectionIssue, "NetworkConnectionIssue"},
         {Logic::CommonScreenType::MenuBackground, "MenuBackground"});
NAMES_OF(Logic::GameScreenType, {Logic::GameScreenType::Gameplay, "Gameplay"}, {Logic::GameScreenType::GameRewards, "GameRewards"},
         {Logic::GameScreenType::Intro, "Intro"}, {Logic::GameScreenType::OverInterstitial, "OverInterstitial"},
         {Logic::GameScreenType::MatchSummary, "MatchSummary"}, {Logic::GameScreenType::Lobby, "Lobby"});
NAMES_OF(Logic::TutorialScreenType, {Logic::TutorialScreenType::Gameplay, "Gameplay"},
         {Logic::TutorialScreenType::GameRewards, "GameRewards"}, {Logic::TutorialScreenType::Intro, "Intro"},
         {Logic::TutorialScreenType::OverInterstitial, "OverInterstitial"}, {Logic::TutorialScreenType::MatchSummary, "MatchSummary"},
         {Logic::TutorialScreenType::Lobby, "Lobby"}, {Logic::TutorialScreenType::OnBoardingGameplay, "OnBoardingGameplay"});
