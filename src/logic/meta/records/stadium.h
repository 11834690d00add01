#pragma once
#include "logic/meta/record.h"

namespace Logic {

/// A stadium, with the costs and rewards of a match there.
struct Stadium : IMetaData {
    using IMetaData::IMetaData;

    std::uint32_t Order = 0; // position in the sequence of stadiums, from 1
    std::string _Name;
    bool StadiumActive = true; // false: can't be played yet
    std::uint32_t TrophyUnlock = 0; // trophies that the player needs to unlock this stadium
    std::uint32_t BestOf = 0; // overs of a match: 3 or 5
    std::uint32_t CrownBag = 0; // overs to win for a Crown Bag if this was the player's highest stadium when he opened the last one
    std::uint32_t EntryFee = 0, Prize = 0; // coins: paid by each player, and given to the winner
    std::uint32_t MaxTrophies = 0; // the most trophies that a player can earn here; a player who has all of them doesn't lose any
    std::int16_t TrophiesWin = 0, TrophiesLoss = 0; // trophies gained by a win, and lost by a defeat
    bool ShowHitAssistOnStadium = false; // true: shows the timing aid to all players, not only to beginners
    std::uint32_t SearchRangeAbove = 0, SearchRangeBelow = 0; // percent by which an opponent may have more (Above) or fewer (Below) trophies
    // Seconds. The search for an opponent is limited to a random time between BotFallbackMin and NoOpponentMax. If no opponent is found in this time,
    // the player gets a bot if the time limit was at most BotFallbackMax, otherwise the search fails.
    std::uint32_t BotFallbackMin = 0, BotFallbackMax = 0;
    std::uint32_t NoOpponentMin = 0, NoOpponentMax = 0; // NoOpponentMin isn't used
    std::uint32_t RewardedPrize = 0; // coins for watching a video ad while this is the player's highest stadium
    std::uint32_t WinRateMinPercentage = 0, WinRateMaxPercentage = 0; // win rate in percent; players outside this range play against bots
    std::uint32_t WinStreakBuster = 0, LossStreakBuster = 0; // consecutive wins or losses after which the opponent is a bot; 9999: never

    COLUMNS(Order, _Name, StadiumActive, TrophyUnlock, BestOf, CrownBag, EntryFee, Prize, MaxTrophies, TrophiesWin, TrophiesLoss,
            ShowHitAssistOnStadium, SearchRangeAbove, SearchRangeBelow, BotFallbackMin, BotFallbackMax, NoOpponentMin, NoOpponentMax,
            RewardedPrize, WinRateMinPercentage, WinRateMaxPercentage, WinStreakBuster, LossStreakBuster)

    std::string Name() const;
    std::string NameInEnglish() const;
};

}
