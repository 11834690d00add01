/*
 * Defines how a match was found and how it ended, and how currency was earned and spent, each with
 * a list of its value names. Nothing ties a list to its enum, so a new value must be added to both
 * by hand.
 */
#pragma once
#include "engine/core/names.h"
#include <cstdint>

namespace Logic {

/// How the opponent of a match was found.
enum class MatchmakingResult : std::uint32_t {
    None = 0,
    Connection_Failure = 1,
    Ghost_First_Match = 2,
    Ghost_Managed_Match = 3,
    Ghost_Elastic_Matchmaking_Assist = 4,
    Ghost_Elastic_Matchmaking_Impede = 5,
    Ghost_No_Opponent = 6,
    User = 7,
    User_Left = 8,
    Planned_No_Opponent_Found = 9,
    Unknown_Reconciled = 10,
    Ghost_Streak_Assist = 11,
    Ghost_Streak_Impede = 12
};

// Numbers follow from the order: `Rewarded_Video` is 3, and a value inserted before it would make
// it 4.
enum class CurrencyEarnType : std::int32_t {
    Preset_Balance,
    Bag_Free,
    Bag_Crowns,
    Rewarded_Video,
    Match_Prize_Opponent,
    Match_Prize_Ghost,
    Store_HardCurrency,
    Store_Hard_To_Soft,
    Store_Card,
    Free_Rewards
};

// Shares two names with `CurrencyEarnType`, but not their numbers: `Store_Hard_To_Soft` is 2 here
// and 7 there.
enum class CurrencyBurnType : std::int32_t {
    Match_Wager_Opponent,
    Match_Wager_Ghost,
    Store_Hard_To_Soft,
    Bag_Fast_Track,
    Card_Upgrade,
    Store_Card
};

// There is no neutral value: a zero-initialized result reads as `Lose`.
enum class MatchResult : std::int32_t { Lose, Lose_Disconnect, Lose_Reconciled, Win, Win_Disconnect };

}

// Stands outside the namespace, so the enum's name is qualified.
NAMES_OF(Logic::MatchmakingResult, None, Connection_Failure, Ghost_First_Match, Ghost_Managed_Match, Ghost_Elastic_Matchmaking_Assist,
         Ghost_Elastic_Matchmaking_Impede, Ghost_No_Opponent, User, User_Left, Planned_No_Opponent_Found, Unknown_Reconciled,
         Ghost_Streak_Assist, Ghost_Streak_Impede);
NAMES_OF(Logic::CurrencyEarnType, Preset_Balance, Bag_Free, Bag_Crowns, Rewarded_Video, Match_Prize_Opponent, Match_Prize_Ghost,
         Store_HardCurrency, Store_Hard_To_Soft, Store_Card, Free_Rewards);
NAMES_OF(Logic::CurrencyBurnType, Match_Wager_Opponent, Match_Wager_Ghost, Store_Hard_To_Soft, Bag_Fast_Track, Card_Upgrade, Store_Card);
NAMES_OF(Logic::MatchResult, Lose, Lose_Disconnect, Lose_Reconciled, Win, Win_Disconnect);
