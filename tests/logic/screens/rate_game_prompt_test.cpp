// Tests after how many won matches the game asks for a rating.
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/screens/popups/rate_game_prompt_handler.h"
#include "tests/logic/player_fixture.h"

using namespace Logic;

// `isDue` replaces the rows of a table in the global `MetaData`, so the flag is set for each test
// of this fixture.
struct RatingPrompt : PlayerTest {
    RatingPrompt() { ChangesTables = true; }
    /// `rows`: store, version, and the numbers of wins after which the game asks.
    static bool isDue(int wins, int shown, const std::vector<std::tuple<std::string, std::string, std::vector<std::uint32_t>>>& rows) {
        // The reference leads to the table that the handler itself reads. It is emptied first, so
        // that rows of an earlier call can't decide the result.
        auto& table = MetaData::Instance->AllRateGamePromptData;
        table.clear();
        for (const auto& [store, version, thresholds] : rows) {
            table.push_back(std::make_shared<RateGamePromptData>(1));
            table.back()->StoreID = store;
            table.back()->VersionID = version;
            table.back()->TotalWinsBeforeShowing = thresholds;
        }
        remote<OnBoardingDataModel>()->OnBoardingState = OnBoardingStates::Tutorial_Complete;
        remote<OnBoardingDataModel>()->NumberOfTimesRatingPromptShown = shown;
        remote<StatsDataModel>()->TotalWins = wins;
        return RateGamePromptHandler(*Tech::New<Tech::Transient>()).CheckPopupConditions();
    }
};

TEST_F(RatingPrompt, TheNumberOfWinsBeforeThePromptDependsOnTheAppVersion) {
    const std::string own = Engine::App::Version();
    EXPECT_TRUE(isDue(2, 0, {{"default", "0.0.0", {2, 4, 6}}}));
    // The number of earlier prompts selects the threshold: after one prompt it is the second, 4,
    // and 3 wins don't reach it.
    EXPECT_FALSE(isDue(3, 1, {{"default", "0.0.0", {2, 4, 6}}}));
    // All three thresholds are used up, so even 7 wins bring no fourth prompt.
    EXPECT_FALSE(isDue(7, 3, {{"default", "0.0.0", {2, 4, 6}}}));
    // A row for the app's own version takes precedence over the default row: 5 wins are needed,
    // not 2.
    EXPECT_FALSE(isDue(2, 0, {{"default", "0.0.0", {2}}, {"google", own, {5}}}));
    // The appended digit makes it a different version, so the default row with 2 wins applies.
    EXPECT_TRUE(isDue(2, 0, {{"default", "0.0.0", {2}}, {"google", own + "1", {5}}}));
    EXPECT_FALSE(isDue(9, 0, {}));
    // With neither a default row nor one for this version, the game doesn't ask, however many wins
    // there are.
    EXPECT_FALSE(isDue(9, 0, {{"google", own + "1", {1}}}));
}
