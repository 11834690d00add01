#pragma once
#include "logic/analytics/analytics_types.h"
#include <optional>
#include <string>

namespace Logic {

enum class ConsumableType : std::int32_t;
struct StatsTrackingData;

/// Defines the names and parameters of all analytics events. Change a balance before logging the change, because the events contain the current
/// balance.
namespace AnalyticsUtility {
/// Returns a text such as "03_Harbour".
std::string NumberedLevelName(int levelNumber, const std::string& levelName);

void LogEarnVirtualCurrency(ConsumableType type, const std::string& itemName, std::int64_t value, const std::string& placement);
void LogEarnVirtualCurrency(ConsumableType type, CurrencyEarnType earnType, std::int64_t amount, const std::string& placement = "");
void LogSpendVirtualCurrency(ConsumableType type, const std::string& itemName, std::int64_t value);
void LogSpendVirtualCurrency(ConsumableType type, CurrencyBurnType burnType, std::int64_t amount);
void LogEarnCards(std::int64_t cardID, const std::string& itemName, std::int64_t value, const std::string& placement);
void LogEarnCards(std::int64_t cardID, CurrencyEarnType earnType, std::int64_t value);
void LogSpendCards(std::int64_t cardID, CurrencyBurnType burnType, std::int64_t value);
/// All times are in minutes.
void LogTimeSaved(float value, float preBalance, float postBalance, const std::string& placement);
void LogOnboardingStage(const std::string& stageName);
void LogTutorialBegin();
void LogTutorialComplete();
void LogLevelStart(int levelNumber, const std::string& levelName);
void LogLevelUnlocked(int levelNumber, const std::string& levelName);
void LogLevelEnd(int levelNumber, const std::string& levelName);
/// `rewardUnlocked`: empty if no reward was unlocked. The event then lacks this parameter.
void LogCampaignRunsAdded(int eventID, int runsAdded, int totalCampaignRuns, const std::string& rewardUnlocked);
void LogCampaignPlayNow(int eventID, int currentRuns);
void LogCampaignRewardOpen(int eventID, const std::string& rewardName);
void LogMainMenuBannerClick(int eventID, const std::string& bannerName);

void LogAdRequest(const std::string& placement);
void LogAdRequestNoFill(const std::string& placement);
/// `value`: in US dollars.
void LogAdImpression(const std::string& adSource, const std::string& adUnitName, const std::string& adFormat, double value,
                     const std::string& placement);

void LogMatchmakingStart(int levelNumber, const std::string& levelName);
/// `opponentTrophyPercentage`: how many more trophies the opponent has, in per cent of the player's; nullopt if the player has none or no opponent
/// was found.
void LogMatchmakingFinish(int levelNumber, const std::string& levelName, MatchmakingResult result, std::int64_t timeElapsedSec,
                          std::optional<std::int64_t> opponentTrophyPercentage);
void LogMatchStart(int levelNumber, const std::string& levelName, MatchmakingResult opponentType);
void LogMatchFinish(int levelNumber, const std::string& levelName, MatchmakingResult opponentType, MatchResult matchResult);
void LogMatchFinish(int levelNumber, const std::string& levelName, MatchmakingResult opponentType, MatchResult matchResult,
                    const StatsTrackingData& stats);
/// Called after a match. Updates the player's analytics properties, and logs the match as a step of a new player.
void LogMatchFinishedAnalytics(std::uint32_t matchesPlayed, std::uint32_t winCount, std::uint32_t trophyCount, std::uint32_t winRatio);
void LogLimitedAttemptMatchStart(std::uint32_t eventID, std::uint32_t bowlerID, std::uint32_t attemptNumber, const std::string& entryPlacement,
                                 bool hasPaid);
void LogLimitedAttemptMatchFinish(std::uint32_t eventID, std::uint32_t bowlerID, std::uint32_t attemptNumber, int score, int sixCount, bool hasPaid,
                                  std::uint32_t prizeCount);
void LogGhostRoundScore(bool overFound, std::int64_t expectedScore, std::int64_t overScore, int levelNumber, const std::string& levelName);
void LogCardRoundResult(const std::string& result, std::int64_t cardLevel);

void LogHelperTapped(const std::string& helperID);
void LogRatingPromptStage(const std::string& stageName, std::int64_t promptShownCount, std::int64_t totalWins);
void LogSignUp(const std::string& method);
void LogLogin(const std::string& method);
void LogConnectionError(const std::string& errorType, const std::string& errorLocation, const std::string& reason, int attemptNumber);
void LogRemoteConfigFetch(const std::string& provider);
void LogRemoteConfigFetchResult(const std::string& provider, const std::string& result, int timeElapsedSeconds);
/// Sends nothing if `transactionID` is empty.
void LogInAppPurchaseStage(const std::string& productID, const std::string& transactionID, const std::string& stageName);
void LogInAppPurchaseFailed(const std::string& productID, const std::string& reason);
void LogPurchasingInit();
void LogPurchasingInitResult(const std::string& result, int timeElapsedSeconds);
void LogProfileStatsOnLaunch(int totalRuns, int totalCrowns, int totalWins, int totalSix, int totalBalls, int totalWickets, int totalMatches);

/// Logs a step of the app's start, with the number of the step and the time since the launch. Time in the background doesn't count.
void LogAppLoadStage(const std::string& stageName);
void SetAppLaunchTimeToNow();
void AddAppLaunchPauseTimeInMilliseconds(double milliseconds);

/// Stores the property in the player's save, and sends it to the services.
void SetUserProperty(const std::string& key, const std::string& value);
/// `localeName`: must contain "English" or "Hindi". Other names are ignored.
void SetLanguageType(const std::string& localeName);
void SetLoggedIn(bool isLoggedIn);
void SetPurchaser(bool isPurchaser);
void SetDivisionNumber(int division);
void SetBallRecordTimingAverage(float average);
void SetBallRecordHitPercent(float percent);
}

}
