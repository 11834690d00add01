/*
 * Numbers the sections and their screens, and lists the names used when a value is written as
 * text. Sections and presenters pass screen ids as plain `int`, so an id only has a meaning
 * together with its section: 3 is `HeadToHeadLobby` in the front end but `OverInterstitial` in a
 * match.
 */
#pragma once
#include "engine/core/names.h"
#include <cstdint>

namespace Logic {

// Zero means no section here, but in the screen enumerations it is a real screen.
enum class SectionType : std::int32_t { None = 0, FrontEnd = 1, Game = 2, Tutorial = 3 };

enum class FrontEndScreenType : std::int32_t {
    MainMenu = 0,
    LevelSelect = 1,
    Shop = 2,
    HeadToHeadLobby = 3,
    PlayerProfileDisplay = 4,
    Settings = 5,
    CardInventory = 6,
    // This id and the two other `GachaReward` ids share one presenter class, which gets its id in
    // the constructor.
    GachaReward = 7,
    SocialLeaderboard = 8,
    LeagueReward = 9,
    LeagueReveal = 10,
    Campaign = 11,
    CampaignGachaReward = 12,
    LimitedAttempt = 13,
    LimitedAttemptGachaReward = 14
};

/// Bars and other elements that several screens of the front end share.
enum class CommonScreenType : std::int32_t { BottomNavigation = 0, TopConsumables = 1, NetworkConnectionIssue = 2, MenuBackground = 3 };

enum class GameScreenType : std::int32_t { Gameplay = 0, GameRewards = 1, Intro = 2, OverInterstitial = 3, MatchSummary = 4, Lobby = 5 };

/// The screens of the tutorial section: the same as in `GameScreenType`, and `OnBoardingGameplay`, which shows the lessons.
enum class TutorialScreenType : std::int32_t {
    Gameplay = 0,
    GameRewards = 1,
    Intro = 2,
    OverInterstitial = 3,
    MatchSummary = 4,
    Lobby = 5,
    // Continues after the values shared with `GameScreenType`, so a new value 6 there would break
    // the match.
    OnBoardingGameplay = 6
};

}

NAMES_OF(Logic::SectionType, None, FrontEnd, Game, Tutorial);
NAMES_OF(Logic::FrontEndScreenType, MainMenu, LevelSelect, Shop, HeadToHeadLobby, PlayerProfileDisplay, Settings, CardInventory,
         GachaReward, SocialLeaderboard, LeagueReward, LeagueReveal, Campaign, CampaignGachaReward, LimitedAttempt,
         LimitedAttemptGachaReward);
// `FrontEndSection` uses these values as indexes into arrays of 4 elements, so a new value needs
// larger arrays too.
NAMES_OF(Logic::CommonScreenType, BottomNavigation, TopConsumables, NetworkConnectionIssue, MenuBackground);
NAMES_OF(Logic::GameScreenType, Gameplay, GameRewards, Intro, OverInterstitial, MatchSummary, Lobby);
NAMES_OF(Logic::TutorialScreenType, Gameplay, GameRewards, Intro, OverInterstitial, MatchSummary, Lobby, OnBoardingGameplay);
