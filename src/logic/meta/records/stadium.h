#pragma once
#include "logic/meta/record.h"

namespace Logic {

/// A venue on the ladder, and what a match there costs and brings.
struct Stadium : IMetaData {
    using IMetaData::IMetaData;

    std::uint32_t Order = 0; // on the ladder, from 1
    std::string _Name;
    bool StadiumActive = true; // false: still to come
    std::uint32_t TrophyUnlock = 0; // trophies in the wallet that open it
    std::uint32_t BestOf = 0; // rounds of a match: 3 or 5
    std::uint32_t CrownBag = 0; // rounds to win for a Crown Bag while no later stadium is open
    std::uint32_t EntryFee = 0, Prize = 0; // coins, from each player and for the winner
    std::uint32_t MaxTrophies = 0; // that can be earned here; who has them all loses none any more
    std::int16_t TrophiesWin = 0, TrophiesLoss = 0; // trophies that a match brings or costs
    bool ShowHitAssistOnStadium = false; // the help with the timing
    std::uint32_t SearchRangeAbove = 0, SearchRangeBelow = 0; // percent that an opponent's trophies may differ
    // Seconds. The search ends at a moment between BotFallbackMin and NoOpponentMax: up to BotFallbackMax with a bot, later with nobody.
    std::uint32_t BotFallbackMin = 0, BotFallbackMax = 0;
    std::uint32_t NoOpponentMin = 0, NoOpponentMax = 0; // the first is not used
    std::uint32_t RewardedPrize = 0; // coins for watching a video
    std::uint32_t WinRateMinPercentage = 0, WinRateMaxPercentage = 0; // who wins less or more often meets bots
    std::uint32_t WinStreakBuster = 0, LossStreakBuster = 0; // wins or losses in a row that bring a bot; 9999: never

    COLUMNS(Order, _Name, StadiumActive, TrophyUnlock, BestOf, CrownBag, EntryFee, Prize, MaxTrophies, TrophiesWin, TrophiesLoss,
            ShowHitAssistOnStadium, SearchRangeAbove, SearchRangeBelow, BotFallbackMin, BotFallbackMax, NoOpponentMin, NoOpponentMax,
            RewardedPrize, WinRateMinPercentage, WinRateMaxPercentage, WinStreakBuster, LossStreakBuster)

    std::string Name() const;
    std::string NameInEnglish() const;
};

}
