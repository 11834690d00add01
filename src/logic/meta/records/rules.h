#pragma once
#include "logic/meta/record.h"

namespace Logic {

struct AdvertisingConstant : IMetaData {
    using IMetaData::IMetaData;
    std::uint32_t InterstitialAdTimer = 0;
    bool InterstitialDuringMenus = false, InterstitialAfterMatch = false, InterstitialBackgroundReset = false;
    std::uint32_t RewardedVideoTimeOutTimeInSeconds = 0;
    bool PurchaseDisablesAds = false, PurchaseDisablesAdsText = false;
    std::uint32_t ExtraDailyBonusLimit = 0, ExtraDailyBonusAmount = 0;
    bool CanSpeedUpKitBag = false;
    std::uint32_t SpeedUpTimeInMinutes = 0, SpeedUpTimeLimit = 0;
    bool ShowDailyBonus = false, ShowStack = false;
    COLUMNS(InterstitialAdTimer, InterstitialDuringMenus, InterstitialAfterMatch, InterstitialBackgroundReset, RewardedVideoTimeOutTimeInSeconds,
            PurchaseDisablesAds, PurchaseDisablesAdsText, ExtraDailyBonusLimit, ExtraDailyBonusAmount, CanSpeedUpKitBag, SpeedUpTimeInMinutes,
            SpeedUpTimeLimit, ShowDailyBonus, ShowStack)
};

struct GachaConstant : IMetaData {
    using IMetaData::IMetaData;
    std::uint32_t FreeRefreshTimeInMinutes = 0, MaxRoundsGachasCanCollect = 0;
    COLUMNS(FreeRefreshTimeInMinutes, MaxRoundsGachasCanCollect)
};

/// A constant as text. `ParsedConstant` converts it to its type.
struct Constant : IMetaData {
    using IMetaData::IMetaData;
    std::string Name, Data;
    COLUMNS(Name, Data)
};

/// The free reward and the stack of rewards for watching ads, for players whose highest stadium is `LevelNumber`.
struct FreeRewardsData : IMetaData {
    using IMetaData::IMetaData;
    std::uint32_t LevelNumber = 0;
    std::string FreeRewardType;
    std::int32_t FreeRewardValue = 0;
    std::uint32_t FreeRewardCooldown = 0, StackReset = 0;
    std::string Stack1Type, Stack1Value, Stack2Type, Stack2Value, Stack3Type, Stack3Value, Stack4Type, Stack4Value;
    COLUMNS(LevelNumber, FreeRewardType, FreeRewardValue, FreeRewardCooldown, StackReset, Stack1Type, Stack1Value, Stack2Type, Stack2Value,
            Stack3Type, Stack3Value, Stack4Type, Stack4Value)
};

/// A weekly league. A higher id is a better league.
struct LeagueData : IMetaData {
    using IMetaData::IMetaData;
    std::string _Name;
    double Bonus = 0; // share of additional cards in kit bags; 0.1: 10 % more cards
    std::uint32_t Promotion = 0, Relegation = 0; // maximum number of players promoted each week, and minimum number relegated (0: none)
    // Ids of boxes. `PrizeFour` is for places 4 to 10. Places 2 to 15 get `PrizeSixteenToTwenty` if their own prize is 0. If both are 0, there is no
    // prize.
    std::uint32_t PrizeOne = 0, PrizeTwo = 0, PrizeThree = 0, PrizeFour = 0, PrizeElevenToFifteen = 0, PrizeSixteenToTwenty = 0;
    COLUMNS(_Name, Bonus, Promotion, Relegation, PrizeOne, PrizeTwo, PrizeThree, PrizeFour, PrizeElevenToFifteen, PrizeSixteenToTwenty)

    std::string Name() const;
};

/// Numbers of won matches after which the game asks the player to rate it in the app store.
struct RateGamePromptData : IMetaData {
    using IMetaData::IMetaData;
    std::string StoreID, VersionID;
    bool IsActive = false;
    std::vector<std::uint32_t> TotalWinsBeforeShowing;
    COLUMNS(StoreID, VersionID, IsActive, TotalWinsBeforeShowing)
};

/// The rows of the table `localNotifications`. Not used: the game uses `Reminder` instead.
enum class LocalNotificationType : std::int32_t {
    FreeKitBagReady, KitReadyToOpen, ForgotToStartKitUnlock, PreventChurn, LeagueComplete, LeagueAlmostComplete, LeagueAlmostComplete2,
    CampaignFirstNotification, CampaignSecondNotification, CampaignRewardsReady, BackgroundedGame, FreeRewardsCollect, FreeStackRewardsRefresh,
};

struct LocalNotificationData : IMetaData {
    using IMetaData::IMetaData;
    std::string _Title, _Description;
    std::uint32_t Delay = 0; // minutes
    bool CancelOnReturn = false;
    COLUMNS(_Title, _Description, Delay, CancelOnReturn)

    std::string Title() const;
    std::string Description() const;
};

/// A tip on the loading screen, for players whose highest stadium is between `MinLevel` and `MaxLevel`.
struct TipData : IMetaData {
    using IMetaData::IMetaData;
    std::string _TipText;
    std::uint32_t MinLevel = 0, MaxLevel = 0;
    COLUMNS(_TipText, MinLevel, MaxLevel)

    std::string TipText() const;
};

/// The effect of the difference `Diff` between a batter's and a bowler's card. `TimingValue`: length of the timing window in seconds. `ForceValue`:
/// factor for the force of a hit.
struct DifferentialData : IMetaData {
    using IMetaData::IMetaData;
    std::int32_t Diff = 0;
    float TimingValue = 0;
    std::uint32_t TimingPerc = 0;
    float ForceValue = 0;
    std::uint32_t ForcePerc = 0;
    COLUMNS(Diff, TimingValue, TimingPerc, ForceValue, ForcePerc)
};

}
