#pragma once
#include "logic/meta/record.h"

namespace Logic {

/// A venue on the ladder, and what a match there costs and brings.
struct Stadium : IMetaData {
    using IMetaData::IMetaData;

    std::uint32_t Order = 0;
    std::string _Name;
    bool StadiumActive = true;
    std::uint32_t TrophyUnlock = 0, BestOf = 0, CrownBag = 0, EntryFee = 0, Prize = 0, MaxTrophies = 0;
    std::int16_t TrophiesWin = 0, TrophiesLoss = 0;
    bool ShowHitAssistOnStadium = false;
    std::uint32_t SearchRangeAbove = 0, SearchRangeBelow = 0, BotFallbackMin = 0, BotFallbackMax = 0, NoOpponentMin = 0, NoOpponentMax = 0;
    std::uint32_t RewardedPrize = 0, WinRateMinPercentage = 0, WinRateMaxPercentage = 0, WinStreakBuster = 0, LossStreakBuster = 0;

    COLUMNS(Order, _Name, StadiumActive, TrophyUnlock, BestOf, CrownBag, EntryFee, Prize, MaxTrophies, TrophiesWin, TrophiesLoss,
            ShowHitAssistOnStadium, SearchRangeAbove, SearchRangeBelow, BotFallbackMin, BotFallbackMax, NoOpponentMin, NoOpponentMax,
            RewardedPrize, WinRateMinPercentage, WinRateMaxPercentage, WinStreakBuster, LossStreakBuster)

    std::string Name() const;
    std::string NameInEnglish() const;
};

}
