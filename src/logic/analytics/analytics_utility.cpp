/*
 * Builds named analytics events from what happens in the game and hands them to the service in
 * `Globals::Analytics`. A public function usually lists its parameters and passes them to `send`,
 * which converts them and calls the service through `tell`. Some milestones also go to the
 * attribution or onboarding helpers, and user properties are written to the save as well. The
 * functions for the app's start share the launch time, the paused time and a step counter, so
 * `SetAppLaunchTimeToNow` has to run before the first `LogAppLoadStage`.
 */
#include "logic/analytics/analytics_utility.h"
#include "engine/core/clock.h"
#include "engine/core/text.h"
#include "framework/services/analytics_manager.h"
#include "logic/analytics/attribution_utility.h"
#include "logic/analytics/onboarding_analytics_utility.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/data/models/user_properties_data_model.h"
#include "logic/data/models/wallet_data_model.h"
#include "tech/general/tell.h"
#include <fmt/format.h>

namespace Logic::AnalyticsUtility {

using Parameters = std::vector<std::pair<std::string, OrvaneFramework::AnalyticsValue>>;

/// Calls the analytics service. Its exceptions are only reported, because many events are sent during a purchase or while a save is loaded, and these
/// must continue.
template <class F> static void tell(F what) {
    // Without a service `what` is never called, so work that must happen in any case, such as
    // storing a user property, belongs outside of it.
    if (Globals::Analytics) Tech::Tell([&] { what(*Globals::Analytics); }); // null in tests that don't start the game
}
// Keeps the order in which the caller wrote the parameters, because the list is a vector and not a
// sorted map.
static void send(const std::string& event, const Parameters& parameters) {
    OrvaneFramework::AnalyticsParameters ordered;
    for (const auto& [name, value] : parameters) ordered.Add(name, value);
    tell([&](auto& service) { service.LogEventWithParameters(event, ordered); });
}

/// Shortens texts of other programs, such as error messages. The services accept at most 100 characters.
static std::string shorten(const std::string& text) { return Engine::FirstCharacters(text, 100); }

/// Reads the wallet, because `ConsumablesManager` doesn't exist yet when a new player's first coins are logged.
static std::int64_t balanceOf(ConsumableType type) { return Saved<WalletDataModel>()->Consumables.At(type).Value; }

// The number gets at least two digits, so names sort like their levels up to 99: 7 gives "07_" and
// 12 gives "12_". With 100 the text grows to three digits and sorts before "11_".
std::string NumberedLevelName(int levelNumber, const std::string& levelName) {
    return fmt::format("{0:02}_{1}", levelNumber, levelName);
}

// The earlier balance is calculated back from the current one: if the wallet holds 150 after 50
// were earned, the event says 100 before and 150 after. Logged before the change, both numbers
// would be too low by 50.
void LogEarnVirtualCurrency(ConsumableType type, const std::string& itemName, std::int64_t value, const std::string& placement) {
    const auto balance = balanceOf(type);
    send("earn_virtual_currency", {{"virtual_currency_name", Engine::NameOf(type)},
                                   {"item_name", itemName},
                                   {"placement", placement},
                                   {"value", value},
                                   {"balance_pre_transaction", balance - value},
                                   {"balance_post_transaction", balance}});
}

void LogEarnVirtualCurrency(ConsumableType type, CurrencyEarnType earnType, std::int64_t amount, const std::string& placement) {
    LogEarnVirtualCurrency(type, Engine::NameOf(earnType), amount, placement);
}

// `value` is the positive amount that was spent, so it is added to get the earlier balance: a
// wallet with 70 after spending 30 gives 100 before and 70 after.
void LogSpendVirtualCurrency(ConsumableType type, const std::string& itemName, std::int64_t value) {
    const auto balance = balanceOf(type);
    send("spend_virtual_currency", {{"virtual_currency_name", Engine::NameOf(type)},
                                    {"item_name", itemName},
                                    {"value", value},
                                    {"balance_pre_transaction", balance + value},
                                    {"balance_post_transaction", balance}});
}

void LogSpendVirtualCurrency(ConsumableType type, CurrencyBurnType burnType, std::int64_t amount) {
    LogSpendVirtualCurrency(type, Engine::NameOf(burnType), amount);
}

// Cards share the event of the currencies and are told apart by the fixed name "Cards" and the
// card's id. The event has no balances, so it can be logged before or after the cards are added.
void LogEarnCards(std::int64_t cardID, const std::string& itemName, std::int64_t value, const std::string& placement) {
    send("earn_virtual_currency", {{"virtual_currency_name", std::string("Cards")},
                                   {"card_id", cardID},
                                   {"item_name", itemName},
                                   {"placement", placement},
                                   {"value", value}});
}

void LogEarnCards(std::int64_t cardID, CurrencyEarnType earnType, std::int64_t value) { LogEarnCards(cardID, Engine::NameOf(earnType), value, ""); }

void LogSpendCards(std::int64_t cardID, CurrencyBurnType burnType, std::int64_t value) {
    send("spend_virtual_currency",
         {{"virtual_currency_name", std::string("Cards")}, {"card_id", cardID}, {"item_name", Engine::NameOf(burnType)}, {"value", value}});
}

// The caller supplies both balances, as no wallet is read here. Nothing checks that they differ by
// `value`, so the caller has to keep the three numbers consistent.
void LogTimeSaved(float value, float preBalance, float postBalance, const std::string& placement) {
    send("earn_virtual_currency", {{"virtual_currency_name", std::string("Time")},
                                   {"placement", placement},
                                   {"value", value},
                                   {"balance_pre_transaction", preBalance},
                                   {"balance_post_transaction", postBalance}});
}

void LogOnboardingStage(const std::string& stageName) {
    send("onboarding_stage", {{"stage_name", stageName}});
}

void LogTutorialBegin() {
    tell([](auto& service) { service.LogEvent("tutorial_begin"); });
}

// The onboarding helper calls this when the second stadium is unlocked. The two services are
// called separately, so an exception from analytics, which `tell` only reports, doesn't keep the
// event from attribution.
void LogTutorialComplete() {
    tell([](auto& service) { service.LogEvent("tutorial_complete"); });
    AttributionUtility::LogTutorialComplete();
}

/// Returns the two parameters that describe a level, followed by `more`.
static Parameters level(int number, const std::string& name, Parameters more = {}) {
    Parameters all{{"level_name", NumberedLevelName(number, name)}, {"level", std::int64_t{number}}};
    all.insert(all.end(), more.begin(), more.end());
    return all;
}

void LogLevelStart(int levelNumber, const std::string& levelName) { send("level_start", level(levelNumber, levelName)); }
void LogLevelEnd(int levelNumber, const std::string& levelName) { send("level_end", level(levelNumber, levelName)); }

// For level 2 the onboarding helper calls back into this namespace, which sends "Stadium_2_Unlock"
// and "tutorial_complete" right after "level_up". That can't loop, because neither of these calls
// leads back to this function.
void LogLevelUnlocked(int levelNumber, const std::string& levelName) {
    send("level_up", level(levelNumber, levelName));
    OnboardingAnalyticsUtility::LogLevelUnlock(levelNumber);
    // No maximum is taken: the property gets the level of the latest call, even if a higher one
    // was reported before.
    SetUserProperty("highest_level_unlocked", NumberedLevelName(levelNumber, levelName));
    // The cast needs a level of 0 or more. A negative number would wrap around, and -1 would
    // become 4294967295.
    AttributionUtility::LogLevelUnlocked(static_cast<std::uint32_t>(levelNumber));
}

void LogCampaignRunsAdded(int eventID, int runsAdded, int totalCampaignRuns, const std::string& rewardUnlocked) {
    Parameters parameters{{"event_id", eventID}, {"runs_added", runsAdded}, {"total_runs", totalCampaignRuns}};
    if (!rewardUnlocked.empty()) parameters.emplace_back("reward_unlocked", rewardUnlocked);
    send("runchaser_runs_added", parameters);
}

void LogCampaignPlayNow(int eventID, int currentRuns) { send("runchaser_playnow_click", {{"event_id", eventID}, {"current_runs", currentRuns}}); }
void LogCampaignRewardOpen(int eventID, const std::string& rewardName) {
    send("runchaser_reward_open", {{"event_id", eventID}, {"reward_name", rewardName}});
}
void LogMainMenuBannerClick(int eventID, const std::string& bannerName) {
    send("mainmenu_banner_click", {{"event_id", eventID}, {"banner_name", bannerName}});
}

// ---- ads

void LogAdRequest(const std::string& placement) { send("ad_rewarded_request", {{"placement", placement}}); }
void LogAdRequestNoFill(const std::string& placement) { send("ad_rewarded_no_fill", {{"placement", placement}}); }
void LogAdImpression(const std::string& adSource, const std::string& adUnitName, const std::string& adFormat, double value,
                     const std::string& placement) {
    send("ad_impression", {{"ad_platform", std::string("AppLovin")},
                           {"ad_source", adSource},
                           {"ad_unit_name", adUnitName},
                           {"ad_format", adFormat},
                           {"value", value},
                           {"currency", std::string("USD")},
                           {"placement", placement}});
    // An impression with a value of 0 still logs the event above, but `LogAdRevenue` ignores it.
    AttributionUtility::LogAdRevenue(value);
}

// ---- matches

void LogMatchmakingStart(int levelNumber, const std::string& levelName) { send("matchmaking_start", level(levelNumber, levelName)); }

void LogMatchmakingFinish(int levelNumber, const std::string& levelName, MatchmakingResult result, std::int64_t timeElapsedSec,
                          std::optional<std::int64_t> opponentTrophyPercentage) {
    auto parameters = level(levelNumber, levelName, {{"result", Engine::NameOf(result)}, {"time_elapsed_sec", timeElapsedSec}});
    // A missing percentage is left out instead of sent as 0, because 0 would mean an equal
    // opponent. A player with 200 trophies against one with 250 gives 25.
    if (opponentTrophyPercentage) parameters.emplace_back("opponent_trophy_percentage", *opponentTrophyPercentage);
    send("matchmaking_finish", parameters);
    OnboardingAnalyticsUtility::LogMatchmakingFinish();
}

void LogMatchStart(int levelNumber, const std::string& levelName, MatchmakingResult opponentType) {
    send("match_start", level(levelNumber, levelName, {{"opponent_type", Engine::NameOf(opponentType)}}));
}

// Shares its event name with the overload below, so a "match_finish" event doesn't always contain
// the counts.
void LogMatchFinish(int levelNumber, const std::string& levelName, MatchmakingResult opponentType, MatchResult matchResult) {
    send("match_finish",
         level(levelNumber, levelName, {{"opponent_type", Engine::NameOf(opponentType)}, {"result", Engine::NameOf(matchResult)}}));
}

void LogMatchFinish(int levelNumber, const std::string& levelName, MatchmakingResult opponentType, MatchResult matchResult,
                    const StatsTrackingData& stats) {
    // An over is called a round in the events: `OversFaced` becomes "rounds_played_count". The
    // first four parameters are the same as in the overload without statistics.
    send("match_finish", level(levelNumber, levelName,
                               {{"opponent_type", Engine::NameOf(opponentType)},
                                {"result", Engine::NameOf(matchResult)},
                                {"rounds_played_count", stats.OversFaced},
                                {"rounds_won_count", stats.TotalRoundsWon},
                                {"score", stats.HighestMatchScore},
                                {"six_count", stats.TotalSixes},
                                {"four_count", stats.TotalFours},
                                {"three_count", stats.TotalThrees},
                                {"two_count", stats.TotalTwos},
                                {"one_count", stats.TotalOnes},
                                {"wicket_count", stats.TotalDismissals}}));
}

// The four properties go through `SetUserProperty`, so they reach the save even without a service.
// Properties are texts, so the numbers are converted.
void LogMatchFinishedAnalytics(std::uint32_t matchesPlayed, std::uint32_t winCount, std::uint32_t trophyCount, std::uint32_t winRatio) {
    OnboardingAnalyticsUtility::LogMatchFinish(matchesPlayed);
    SetUserProperty("matches_played", std::to_string(matchesPlayed));
    SetUserProperty("win_count", std::to_string(winCount));
    SetUserProperty("trophy_count", std::to_string(trophyCount));
    SetUserProperty("win_ratio", std::to_string(winRatio));
}

void LogLimitedAttemptMatchStart(std::uint32_t eventID, std::uint32_t bowlerID, std::uint32_t attemptNumber, const std::string& entryPlacement,
                                 bool hasPaid) {
    send("match_start_bigshot",
         {{"bowler_id", bowlerID}, {"attempt", attemptNumber}, {"event_id", eventID}, {"placement", entryPlacement}, {"is_paid", hasPaid}});
}

void LogLimitedAttemptMatchFinish(std::uint32_t eventID, std::uint32_t bowlerID, std::uint32_t attemptNumber, int score, int sixCount, bool hasPaid,
                                  std::uint32_t prizeCount) {
    send("match_finish_bigshot", {{"bowler_id", bowlerID},
                                  {"attempt", attemptNumber},
                                  {"score", score},
                                  {"six_count", sixCount},
                                  {"event_id", eventID},
                                  {"is_paid", hasPaid},
                                  {"prize_count", prizeCount}});
}

void LogGhostRoundScore(bool overFound, std::int64_t expectedScore, std::int64_t overScore, int levelNumber, const std::string& levelName) {
    // The level comes last here, so its two parameters are written out instead of taken from
    // `level`, which puts them first.
    send("ghost_round_score", {{"over_found", Engine::ToText(overFound)},
                               {"expected_score", expectedScore},
                               {"over_score", overScore},
                               {"level_name", NumberedLevelName(levelNumber, levelName)},
                               {"level", std::int64_t{levelNumber}}});
}

void LogCardRoundResult(const std::string& result, std::int64_t cardLevel) {
    send("card_round_result", {{"result", result}, {"card_level", cardLevel}});
}

// ---- the player and the services

void LogHelperTapped(const std::string& helperID) { send("helper_tapped", {{"helper_name", helperID}}); }
void LogRatingPromptStage(const std::string& stageName, std::int64_t promptShownCount, std::int64_t totalWins) {
    send("rating_prompt_stage", {{"stage_name", stageName}, {"prompt_shown_count", promptShownCount}, {"total_wins", totalWins}});
}
void LogSignUp(const std::string& method) { send("sign_up", {{"method", method}}); }
void LogLogin(const std::string& method) {
    send("login", {{"method", method}});
    // Keeps the stored property in step with the event. It stays true until `SetLoggedIn(false)`
    // is called.
    SetLoggedIn(true);
    AttributionUtility::LogLogin();
}
void LogConnectionError(const std::string& errorType, const std::string& errorLocation, const std::string& reason, int attemptNumber) {
    send("connection_error",
         {{"error_type", errorType}, {"error_location", errorLocation}, {"reason", shorten(reason)}, {"retry_number", attemptNumber}});
}
void LogRemoteConfigFetch(const std::string& provider) { send("remote_config_fetch", {{"provider", provider}}); }
void LogRemoteConfigFetchResult(const std::string& provider, const std::string& result, int timeElapsedSeconds) {
    send("remote_config_fetch_result", {{"provider", provider}, {"result", result}, {"time_elapsed_sec", timeElapsedSeconds}});
}
void LogInAppPurchaseStage(const std::string& productID, const std::string& transactionID, const std::string& stageName) {
    if (transactionID.empty()) return;
    // Transaction ids are cut to 100 characters, so two ids that differ only after that look the
    // same in the events.
    send("in_app_purchase_stage", {{"product_id", productID}, {"transaction_id", shorten(transactionID)}, {"stage_name", stageName}});
}
void LogInAppPurchaseFailed(const std::string& productID, const std::string& reason) {
    send("in_app_purchase_failed", {{"product_id", productID}, {"reason", reason}});
}
void LogPurchasingInit() { send("in_app_purchasing_init", {}); }
void LogPurchasingInitResult(const std::string& result, int timeElapsedSeconds) {
    send("in_app_purchasing_init_result", {{"result", result}, {"time_elapsed_sec", timeElapsedSeconds}});
}
void LogProfileStatsOnLaunch(int totalRuns, int totalCrowns, int totalWins, int totalSix, int totalBalls, int totalWickets, int totalMatches) {
    send("profile_stats", {{"total_runs", totalRuns},
                           {"total_crowns", totalCrowns},
                           {"total_wins", totalWins},
                           {"total_six_count", totalSix},
                           {"total_balls_faced", totalBalls},
                           {"total_wickets_lost", totalWickets},
                           {"total_matches_count", totalMatches}});
}

// ---- the start

static Engine::DateTime appLaunchTime;
static double appLaunchPausedMilliseconds = 0;
static int appLoadStageNumber = 0;

// Resets all three values together, so that neither an earlier pause nor an earlier stage number
// leaks into the new measurement.
void SetAppLaunchTimeToNow() {
    appLaunchTime = Engine::Clock::UtcNow();
    appLaunchPausedMilliseconds = 0;
    appLoadStageNumber = 0;
}
// Pauses add up: 1500 and then 500 give 2000. The caller has to report a pause before the next
// stage is logged, or that stage's time includes it.
void AddAppLaunchPauseTimeInMilliseconds(double milliseconds) { appLaunchPausedMilliseconds += milliseconds; }

void LogAppLoadStage(const std::string& stageName) {
    // Both times are brought to milliseconds before subtracting. A stage 4.2 seconds after the
    // launch with 1200 ms of pauses gives 4200 - 1200 = 3000.
    const double milliseconds = (Engine::Clock::UtcNow() - appLaunchTime).TotalSeconds() * 1000 - appLaunchPausedMilliseconds;
    // The counter rises before it is used, so the first stage starts with "01_". It rises even
    // without an analytics service, because the list is built before `tell` checks for one. The
    // cast drops the fraction: 3000.7 is sent as 3000.
    send("app_load_stage", {{"stage_name", fmt::format("{0:02}_{1}", ++appLoadStageNumber, stageName)},
                            {"time_since_launch_msec", static_cast<std::int64_t>(milliseconds)}});
}

// ---- properties

void SetLanguageType(const std::string& localeName) {
    // Searches for the language anywhere in the name and with exact case, so "English (India)"
    // gives "English". The first match ends the function, and the stored value is the short word
    // and not the locale's full name.
    for (const char* language : {"English", "Hindi"})
        if (localeName.find(language) != std::string::npos) return SetUserProperty("language", language);
}
void SetLoggedIn(bool isLoggedIn) { SetUserProperty("logged_in", Engine::ToText(isLoggedIn)); }
void SetPurchaser(bool isPurchaser) { SetUserProperty("purchaser", Engine::ToText(isPurchaser)); }
void SetDivisionNumber(int division) { SetUserProperty("division_number", std::to_string(division)); }
void SetBallRecordTimingAverage(float average) { SetUserProperty("ball_record_timing_avg", Engine::ToText(average)); }
void SetBallRecordHitPercent(float percent) { SetUserProperty("ball_record_hit_perc", Engine::ToText(percent)); }

void SetUserProperty(const std::string& key, const std::string& value) {
    // Stored first and outside of `tell`, so the save gets the property even if there is no
    // service or its call fails.
    Saved<UserPropertiesDataModel>()->AddUserProperty(key, value);
    tell([&](auto& service) { service.SetUserProperty(key, value); });
}

}
