/*
 * Checks which events and user properties the analytics helpers send, by comparing whole lines of
 * text. The fixture installs a recorder as the global analytics service, the helpers' calls reach
 * it and become lines, and `logged()` takes these lines out again. Because taking them empties the
 * list, a comparison sees just what came after the previous one. Some tests also read or change
 * the player's save, which the helpers use too.
 */
#include "logic/analytics/analytics_utility.h"
#include "logic/analytics/onboarding_analytics_utility.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/user_properties_data_model.h"
#include "tests/logic/player_fixture.h"

using namespace Logic;
using OrvaneFramework::AnalyticsParameters;

namespace {

/// Records each event as a line, such as "level_up level_name=t:03_Harbour level=l:3". The letter is the value's type, which the services receive
/// too.
struct Written : OrvaneFramework::IAnalyticsManager {
    std::vector<std::string> Lines;
    OrvaneFramework::AnalyticManagerType AnalyticManagerID() const override { return OrvaneFramework::AnalyticManagerType::Dummy; }
    void Initialise() override {}
    void FirstRunInitialisation() override {}
    void LogEvent(const std::string& eventName) override { keep(eventName); }
    void LogEventWithParameters(const std::string& eventName, const AnalyticsParameters& parameters) override {
        std::string line = eventName;
        // The variant's index picks the letter, so the letters must stay in the order of the
        // variant's alternatives: index 0 gives "t" for a text, index 3 gives "u" for an unsigned
        // number.
        for (const auto& [name, value] : parameters) line += " " + name + "=" + "tilubfd"[value.index()] + ":" + OrvaneFramework::ToText(value);
        keep(line);
    }
    // Events sent this way leave no line, so a test can't see them in `logged()`.
    void LogEventWithData(const OrvaneFramework::IAnalyticsEventData&) override {}
    // The brackets tell a property from an event, as both go into the same list in the order of
    // the calls.
    void SetUserProperty(const std::string& name, const std::string& property) override { keep("(" + name + " " + property + ")"); }
    void RegisterIDs() override {}
    // Makes the recorder throw on each event and property instead of storing it.
    bool IsBroken = false;

private:
    void keep(const std::string& line) {
        if (IsBroken) throw std::runtime_error("Out of order");
        Lines.push_back(line);
    }
};

struct AnalyticsTest : PlayerTest {
    AnalyticsTest() { Globals::Analytics = written; }
    /// Returns what was logged since the last call.
    std::vector<std::string> logged() { return std::exchange(written->Lines, {}); }
    // Members are initialised before the constructor's body runs, so the recorder already exists
    // when it is installed. The pointer is const, but the recorder's lines can still be changed.
    const Ref<Written> written = std::make_shared<Written>();
};
using Lines = std::vector<std::string>;

// The expected order is that of the event, not of the arguments: the event id 4 is passed first
// but written fifth. Level 7 becomes "07_Harbour" in the name and stays 7 as a number.
TEST_F(AnalyticsTest, EventParametersKeepTheirOrderAndTypes) {
    AnalyticsUtility::LogLimitedAttemptMatchFinish(4, 12, 2, 31, 3, true, 1);
    AnalyticsUtility::LogMatchFinish(7, "Harbour", MatchmakingResult::User, MatchResult::Win);
    // This call logs two events, a matchmaking event and an onboarding stage, so the six calls
    // give seven lines.
    AnalyticsUtility::LogMatchmakingFinish(12, "Harbour", MatchmakingResult::Ghost_No_Opponent, 8, {});
    AnalyticsUtility::LogCampaignRunsAdded(1, 20, 120, "");
    AnalyticsUtility::LogTimeSaved(120, 240, 120, "speedupkitbag");
    AnalyticsUtility::LogEarnCards(35, CurrencyEarnType::Store_Card, 1);
    EXPECT_EQ(logged(),
              (Lines{"match_finish_bigshot bowler_id=u:12 attempt=u:2 score=i:31 six_count=i:3 event_id=u:4 is_paid=b:True prize_count=u:1",
                     "match_finish level_name=t:07_Harbour level=l:7 opponent_type=t:User result=t:Win",
                     "matchmaking_finish level_name=t:12_Harbour level=l:12 result=t:Ghost_No_Opponent time_elapsed_sec=l:8",
                     "onboarding_stage stage_name=t:Match_1_Matchmaking_Finish", "runchaser_runs_added event_id=i:1 runs_added=i:20 total_runs=i:120",
                     "earn_virtual_currency virtual_currency_name=t:Time placement=t:speedupkitbag value=f:120 balance_pre_transaction=f:240 "
                     "balance_post_transaction=f:120",
                     "earn_virtual_currency virtual_currency_name=t:Cards card_id=l:35 item_name=t:Store_Card placement=t: value=l:1"}));
}

TEST_F(AnalyticsTest, CurrencyEventsContainTheBalanceBeforeAndAfterTheChange) {
    const auto wallet = Globals::ConsumablesManager;
    const auto balance = wallet->GetConsumableAmount(ConsumableType::SoftCurrency);
    // The helper only logs, after the coins have been spent. With a balance of 500, the event must
    // show 550 before and 500 after.
    AnalyticsUtility::LogSpendVirtualCurrency(ConsumableType::SoftCurrency, CurrencyBurnType::Card_Upgrade, 50);
    const auto before = std::to_string(balance + 50), after = std::to_string(balance);
    EXPECT_EQ(logged(),
              (Lines{"spend_virtual_currency virtual_currency_name=t:SoftCurrency item_name=t:Card_Upgrade value=l:50 balance_pre_transaction=l:" +
                     before + " balance_post_transaction=l:" + after}));
    Globals::ConsumablesManager.reset(); // a new player's first coins are logged before the manager exists
    AnalyticsUtility::LogEarnVirtualCurrency(ConsumableType::SoftCurrency, CurrencyEarnType::Preset_Balance, 100);
    // The balance must still be found without the manager. It already contains the 100 earned
    // coins, so 500 is logged as 400 before and 500 after.
    EXPECT_EQ(logged(), (Lines{"earn_virtual_currency virtual_currency_name=t:SoftCurrency item_name=t:Preset_Balance placement=t: value=l:100 "
                               "balance_pre_transaction=l:" +
                               std::to_string(balance - 100) + " balance_post_transaction=l:" + after}));
}

TEST_F(AnalyticsTest, LongTextsAreTruncatedAtACharacterBoundary) {
    std::string reason;
    // This letter takes three bytes in UTF-8, so the text has 450 bytes, and the 300 bytes
    // expected below are exactly 100 whole letters.
    for (int i = 0; i < 150; ++i) reason += "क";
    AnalyticsUtility::LogConnectionError("Server_Issue", "AppLaunch", reason, 3);
    EXPECT_EQ(logged(), (Lines{"connection_error error_type=t:Server_Issue error_location=t:AppLaunch reason=t:" + reason.substr(0, 300) +
                               " retry_number=i:3"}));
    AnalyticsUtility::LogInAppPurchaseStage("gems", "", "Started");
    EXPECT_EQ(logged(), Lines{}) << "a purchase stage without a transaction id was logged";
}

TEST_F(AnalyticsTest, UnlockingTheSecondStadiumCompletesTheTutorial) {
    OnboardingAnalyticsUtility::LogForState(OnBoardingStates::Loading);
    OnboardingAnalyticsUtility::LogForState(OnBoardingStates::WendrockIntro);
    EXPECT_EQ(logged(), (Lines{"onboarding_stage stage_name=t:Tutorial_Start", "tutorial_begin"}));
    AnalyticsUtility::LogLevelUnlocked(2, "Harbour");
    EXPECT_EQ(logged(), (Lines{"level_up level_name=t:02_Harbour level=l:2", "onboarding_stage stage_name=t:Stadium_2_Unlock", "tutorial_complete",
                               "(highest_level_unlocked 02_Harbour)"}));
    AnalyticsUtility::LogLevelUnlocked(3, "Hill");
    // The second stadium gave four lines. Later ones give two, without the onboarding stage and
    // the end of the tutorial.
    EXPECT_EQ(logged().size(), 2u);
    remote<OnBoardingDataModel>()->OnBoardingState = OnBoardingStates::Tutorial_Complete;
    OnboardingAnalyticsUtility::LogMatchBall(6);
    EXPECT_EQ(logged(), Lines{}) << "a ball after the tutorial was logged as a ball of the first match";
}

TEST_F(AnalyticsTest, UserPropertiesAreSavedButAnUnknownLanguageIsIgnored) {
    AnalyticsUtility::SetLanguageType("Hindi (hi)");
    AnalyticsUtility::SetLanguageType("Klingon");
    EXPECT_EQ(logged(), Lines{"(language Hindi)"});
    // Read after both calls, so this also shows that the unknown language hasn't replaced the
    // saved one.
    EXPECT_EQ(remote<UserPropertiesDataModel>()->UserProperties.At("language"), "Hindi");
}

TEST_F(AnalyticsTest, AnErrorInAnAnalyticsServiceDoesntReachTheCaller) {
    written->IsBroken = true;
    EXPECT_NO_THROW(AnalyticsUtility::SetPurchaser(true));
    EXPECT_NO_THROW(AnalyticsUtility::LogTutorialBegin());
    EXPECT_NO_THROW(AnalyticsUtility::LogTutorialComplete());
    EXPECT_NO_THROW(AnalyticsUtility::LogMatchmakingStart(1, "Harbour"));
    // The property must be saved even though the service threw while receiving it.
    EXPECT_EQ(remote<UserPropertiesDataModel>()->UserProperties.At("purchaser"), "True");
}

}
