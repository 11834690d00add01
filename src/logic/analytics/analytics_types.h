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

enum class CurrencyBurnType : std::int32_t {
    Match_Wager_Opponent,
    Match_Wager_Ghost,
    Store_Hard_To_Soft,
    Bag_Fast_Track,
    Card_Upgrade,
    Store_Card
};

enum class MatchResult : std::int32_t { Lose, Lose_Disconnect, Lose_Reconciled, Win, Win_Disconnect };

}

NAMES_OF(Logic::MatchmakingResult, {Logic::MatchmakingResult::None, "None"},
         {Logic::MatchmakingResult::Connection_Failure, "Connection_Failure"},
         {Logic::MatchmakingResult::Ghost_First_Match, "Ghost_First_Match"},
         {Logic::MatchmakingResult::Ghost_Managed_Match, "Ghost_Managed_Match"},
         {Logic::MatchmakingResult::Ghost_Elastic_Matchmaking_Assist, "Ghost_Elastic_Matchmaking_Assist"},
         {Logic::MatchmakingResult::Ghost_Elastic_Matchmaking_Impede, "Ghost_Elastic_Matchmaking_Impede"},
         {Logic::MatchmakingResult::Ghost_No_Opponent, "Ghost_No_Opponent"}, {Logic::MatchmakingResult::User, "User"},
         {Logic::MatchmakingResult::User_Left, "User_Left"},
         {Logic::MatchmakingResult::Planned_No_Opponent_Found, "Planned_No_Opponent_Found"},
         {Logic::MatchmakingResult::Unknown_Reconciled, "Unknown_Reconciled"},
         {Logic::MatchmakingResult::Ghost_Streak_Assist, "Ghost_Streak_Assist"},
         {Logic::MatchmakingResult::Ghost_Streak_Impede, "Ghost_Streak_Impede"});
NAMES_OF(Logic::CurrencyEarnType, {Logic::CurrencyEarnType::Preset_Balance, "Preset_Balance"},
         {Logic::CurrencyEarnType::Bag_Free, "Bag_Free"}, {Logic::CurrencyEarnType::Bag_Crowns, "Bag_Crowns"},
         {Logic::CurrencyEarnType::Rewarded_Video, "Rewarded_Video"},
         {Logic::CurrencyEarnType::Match_Prize_Opponent, "Match_Prize_Opponent"},
         {Logic::CurrencyEarnType::Match_Prize_Ghost, "Match_Prize_Ghost"},
         {Logic::CurrencyEarnType::Store_HardCurrency, "Store_HardCurrency"},
         {Logic::CurrencyEarnType::Store_Hard_To_Soft, "Store_Hard_To_Soft"}, {Logic::CurrencyEarnType::Store_Card, "Store_Card"},
         {Logic::CurrencyEarnType::Free_Rewards, "Free_Rewards"});
NAMES_OF(Logic::CurrencyBurnType, {Logic::CurrencyBurnType::Match_Wager_Opponent, "Match_Wager_Opponent"},
         {Logic::CurrencyBurnType::Match_Wager_Ghost, "Match_Wager_Ghost"},
         {Logic::CurrencyBurnType::Store_Hard_To_Soft, "Store_Hard_To_Soft"}, {Logic::CurrencyBurnType::Bag_Fast_Track, "Bag_Fast_Track"},
         {Logic::CurrencyBurnType::Card_Upgrade, "Card_Upgrade"}, {Logic::CurrencyBurnType::Store_Card, "Store_Card"});
NAMES_OF(Logic::MatchResult, {Logic::MatchResult::Lose, "Lose"}, {Logic::MatchResult::Lose_Disconnect, "Lose_Disconnect"},
         {Logic::MatchResult::Lose_Reconciled, "Lose_Reconciled"}, {Logic::MatchResult::Win, "Win"},
         {Logic::MatchResult::Win_Disconnect, "Win_Disconnect"});
