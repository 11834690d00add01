// Tests the developer menus with a player's data, outside and in matches.
#include "devtools/dev_menus.h"
#include "devtools/front_end_dev_options_logic.h"
#include "engine/core/text.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/cards_data_model.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/player_lost_match_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/game/ball/batting_dev_tools.h"
#include "logic/game/client_game_runner.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/models/gacha_rewards_screen_model.h"
#include "logic/screens/models/game_screen_model.h"
#include "tests/journeys/game_fixture.h"

using namespace Engine;
using DevTools::FrontEndDevOptionsLogic;
using DevTools::GuiRect;
using Logic::Globals;

namespace {

// Operates the menus through simulated keys and touches, so that the path from the input to the
// action is tested too. The helpers are static because they work on the running game's global
// state and keep nothing themselves.
struct DevMenusTest : GameTest {
    static int trophies() { return Globals::ConsumablesManager->GetTrophiesAmount(); }
    /// Opens the developer menu, or closes it.
    static void toggleMenu() {
        // A key press takes effect in the next frame, so the menu has changed only after the wait.
        Input::Press(Key::DevMenu);
        Wait(0.1f);
    }
    // Touches the rectangle at half its height. `share` is the horizontal position in it, from 0
    // at the left edge to 1 at the right.
    static void press(const GuiRect& rect, float share = 0.5f) {
        // Menu rectangles count y from the top of the screen, touches from the bottom. On a screen
        // 1920 high, a rectangle with Y = 630 and Height = 240 is touched at 1920 - 630 - 120 =
        // 1170.
        const Vector2 at{rect.X + rect.Width * share, Display().Size.Y - rect.Y - rect.Height / 2};
        Input::TouchAt(at, TouchPhase::Began);
        // Frames must run between the two events, so that the menu sees the finger down before it
        // sees it lifted.
        Wait(0.05f);
        Input::TouchAt(at, TouchPhase::Ended);
        Wait(0.05f);
    }
    // Asks the menu itself for the area, so the tests stay correct when the grid's measures
    // change. The object "DevMenus" must exist, so the game must have been started.
    static GuiRect cell(int column, int row) { return Scenes::Find("DevMenus").Get<DevTools::DevFrontEndMenu>()->getRect(column, row); }
    /// The area of a button in the menu that is shown in matches and in the tutorial. `at`: index of the button from the top.
    static GuiRect button(int at) {
        // On a screen of 1080 x 1920, the first button starts at (54, 36) and is 270 x 96 in size.
        // The next ones follow at intervals of 112, so button 2 starts at y = 36 + 2 * 112 = 260.
        // These formulas must agree with the menu's layout, or `press` misses the buttons.
        const float width = Display().Size.X, height = Display().Size.Y;
        return {std::floor(width / 20), std::floor(width / 30) + std::floor(height / 17) * static_cast<float>(at), std::floor(width / 4),
                std::floor(height / 20)};
    }
    /// Presses the buttons that change how balls are hit and what is displayed. The first and the last one are switches, and are then switched off.
    static void pressBattingButtons() {
        // One press on each of the first five buttons sets the values checked below. The menu must
        // already be open.
        for (int at = 0; at < 5; ++at) press(button(at));
        EXPECT_TRUE(Logic::BattingDevTools::IsForcedScoreEnabled);
        EXPECT_EQ(Logic::BattingDevTools::ForcedDevScore, 99);
        EXPECT_TRUE(Logic::BattingDevTools::ShowGameTimers);
        // The flags are static and would otherwise keep affecting the match that continues after
        // this call.
        for (const int at : {0, 4}) press(button(at));
        EXPECT_FALSE(Logic::BattingDevTools::IsForcedScoreEnabled || Logic::BattingDevTools::ShowGameTimers);
    }
    /// Returns the lines of the file whose name begins with `beginning`.
    static std::vector<std::string> linesOf(const std::string& beginning) {
        // Uses the first match in the data folder. If there is none, the result is empty, and the
        // caller's check of the number of lines fails.
        for (const auto& name : Files::List(""))
            if (name.starts_with(beginning)) return Split(Files::ReadText(name), '\n');
        return {};
    }
};

}

TEST_F(DevMenusTest, TheButtonGridHasTheAgreedMeasuresInPortraitMode) {
    // The size must be set before `getRect` is called, as the grid depends on it: a button is a
    // fifth of the width, 1080 / 5 = 216, and an eighth of the height, 1920 / 8 = 240.
    Display().Size = {1080, 1920};
    const auto menu = Scenes::Create("Menu").Add<DevTools::DevFrontEndMenu>();
    const auto rect = menu->getRect(3, 2);
    EXPECT_FLOAT_EQ(rect.X, 820.8f);
    EXPECT_FLOAT_EQ(rect.Y, 630);
    EXPECT_EQ(rect.Width, 216);
    EXPECT_EQ(rect.Height, 240);
    Scenes::Clear();
}

TEST_F(DevMenusTest, TrophiesAreDistributedAmongTheStadiumsInOrder) {
    StartInMenu();
    const auto stadiums = Logic::Saved<Logic::StadiumsDataModel>();
    FrontEndDevOptionsLogic::ResetStadiums();
    // With 40 trophies more than the first stadium can take, the first must be full and the second
    // must get exactly the remaining 40.
    const int most = static_cast<int>(Logic::MetaData::Instance->AllStadiums[0]->MaxTrophies), more = most + 40;
    // "0" and invalid texts change nothing, and the wallet always contains the sum of all stadiums.
    const struct {
        std::string Text;
        int Wallet, First, Second; // trophies afterwards: in total, and at the first two stadiums
    } cases[] = {
        {"15", 15, 15, 0}, {std::to_string(more), more, most, 40}, {"0", more, most, 40}, {"a lot", more, most, 40}, {"99999999999", more, most, 40}};
    // The cases build on each other. The second one replaces the 15 trophies of the first instead
    // of adding to them, and the last three must leave its result as it is. 99999999999 is a
    // number, but too large for an `int`.
    for (const auto& one : cases) {
        FrontEndDevOptionsLogic::TrophiesString = one.Text;
        FrontEndDevOptionsLogic::AdjustTrophies();
        EXPECT_EQ(trophies(), one.Wallet) << one.Text;
        EXPECT_EQ(stadiums->GetTrophiesForStadium(1), one.First) << one.Text;
        EXPECT_EQ(stadiums->GetTrophiesForStadium(2), one.Second) << one.Text;
    }
    // The text is static and would otherwise still be there in the next test.
    FrontEndDevOptionsLogic::TrophiesString = "0";
}

TEST_F(DevMenusTest, UnlockingAStadiumAddsOnlyTheMissingTrophies) {
    StartInMenu();
    FrontEndDevOptionsLogic::ResetStadiums();
    FrontEndDevOptionsLogic::UnlockNextStadium();
    // The list counts from 0 and the stadiums from 1, so `AllStadiums[1]` is stadium 2. After the
    // reset the player has no trophies, so the missing number is the whole unlock value.
    EXPECT_EQ(trophies(), static_cast<int>(Logic::MetaData::Instance->AllStadiums[1]->TrophyUnlock));
    EXPECT_EQ(Logic::Saved<Logic::StadiumsDataModel>()->HighestStadiumOrderUnlocked, 2);
    FrontEndDevOptionsLogic::FillStadiums();
    const int all = trophies();
    FrontEndDevOptionsLogic::UnlockNextStadium();
    EXPECT_EQ(trophies(), all) << "unlocking a stadium has changed the number of trophies, although the player already had enough for it";
}

// Runs the simulation behind the button and compares the two files it writes with the player's
// data: one line for each match in the first, the totals in the second.
TEST_F(DevMenusTest, TheCardDataTestReportsAllCardsAndCoinsFromKitBags) {
    StartInMenu();
    FrontEndDevOptionsLogic::FillStadiums(); // bags of late stadiums contain many coins
    // Counts copies instead of different cards, because a bag can add to a card that the player
    // already owns. The difference before and after the simulation must equal the total in the
    // report.
    const auto copies = [] {
        std::int64_t sum = 0;
        for (const auto& [id, card] : Logic::Saved<Logic::CardsDataModel>()->OwnedCards) sum += card->CardsCollected;
        return sum;
    };
    const auto before = copies();
    // Keeps the store itself and not its contents, so the comparison below shows whether the same
    // object is in use again.
    const auto store = Globals::RemotePlayerData;
    toggleMenu();
    press(cell(1, 3)); // "Card Data Test"
    EXPECT_EQ(Globals::RemotePlayerData, store) << "the player's store wasn't restored after the simulated matches";
    EXPECT_EQ(Logic::Saved<Logic::StatsDataModel>()->TotalMatches, 2000);
    EXPECT_FALSE(Logic::Saved<Logic::PlayerLostMatchDataModel>()->HasLostMatchRecorded());

    const auto matches = linesOf("matches_"), snapshot = linesOf("snapshot_");
    ASSERT_EQ(matches.size(), 2002u); // the header, 2,000 matches, and the empty text after the last newline
    const auto columns = Split(matches[0], ',').size();
    // The header determines the number of columns. A value that contains a comma, or one that is
    // missing, would move the values after it into the wrong columns. The assertion ends the test
    // at the first bad line instead of reporting up to 2,000.
    for (std::size_t i = 1; i <= 2000; ++i) ASSERT_EQ(Split(matches[i], ',').size(), columns) << matches[i];
    // The label includes its commas, so what follows it is just the number. If the label is
    // missing, the result is empty, and both comparisons below fail.
    const auto total = [&snapshot](const std::string& label) {
        const auto line = std::ranges::find_if(snapshot, [&](const auto& one) { return one.starts_with(label); });
        return line == snapshot.end() ? std::nullopt : ParseInt(line->substr(label.size()));
    };
    EXPECT_EQ(total("Total Cards,,"), copies() - before);
    // A total above 4,294,967,295 doesn't fit into 32 bits, so a counter of that size could never
    // reach it.
    EXPECT_GT(total("Soft Currency Kit Bags,"), std::numeric_limits<std::uint32_t>::max()) << "the sum of the coins has wrapped around";
}

TEST_F(DevMenusTest, TheGameCanStillSaveAfterAllButtonsOfTheDeveloperMenuWerePressed) {
    // The second round starts with full stadiums, complete cards and 4,000,000,000 coins added, to
    // find actions that fail just with large values.
    for (const bool isRich : {false, true}) {
        SCOPED_TRACE(isRich ? "rich" : "new");
        StartInMenu();
        if (isRich) {
            FrontEndDevOptionsLogic::FillStadiums();
            FrontEndDevOptionsLogic::MaxAllCards();
            for (int i = 0; i < 2; ++i) // twice: a player can own more coins than an `int` can hold
                FrontEndDevOptionsLogic::AddConsumable(Logic::ConsumableType::SoftCurrency, 2'000'000'000);
        }
        toggleMenu();
        // Rows 0 to 4 have four buttons and row 5 has two, which makes 22 presses.
        for (int row = 0; row < 6; ++row)
            for (int column = 0; column < (row == 5 ? 2 : 4); ++column) press(cell(column, row), 0.75f); // 0.75: right of text fields
        // Matchmaking is a switch, so a single press has turned it off. The app is still paused at
        // this point. Both are static and are set back below, before saving and before the next
        // round.
        EXPECT_FALSE(FrontEndDevOptionsLogic::Matchmaking);
        EXPECT_TRUE(FrontEndDevOptionsLogic::IsAppPaused);
        press(cell(3, 0)); // "Matchmaking"
        press(cell(0, 5)); // "UnPause"
        EXPECT_TRUE(FrontEndDevOptionsLogic::Matchmaking);
        EXPECT_FALSE(FrontEndDevOptionsLogic::IsAppPaused);
        toggleMenu();
        const auto save = Globals::RemotePlayerData->SaveAsync();
        // Saving finishes in a later frame, so frames must run until the result is there.
        // `DidSucceed` has no meaning before that.
        EXPECT_TRUE(Ui::StepUntil([&] { return save->HasValueBeenSet; }));
        EXPECT_TRUE(save->Value.DidSucceed);
        // Ends this round's game so that the next round can start one of its own.
        End();
    }
}

TEST_F(DevMenusTest, DeveloperActionsThatHaveNoButtonCanBeCalledFromCode) {
    StartInMenu();
    using Options = FrontEndDevOptionsLogic;
    // The order matters for the checks below: `TestBundle` runs before `TestPromotionEnd`, whose
    // opening then also contains the rewards of the bundle.
    for (const auto action : {Options::AddToRandomCard, Options::AddStadiumTrophies, Options::SetNotification, Options::CanncelAllNotification,
                              Options::ClearAllNotifications, Options::ShowInterstitial, Options::ShowRewarded, Options::GotoPlayerProfile,
                              Options::TestBundle, Options::TestPromotionEnd}) {
        action();
        // Gives each action a second of frames for its consequences before the next one starts.
        Wait(1);
    }
    EXPECT_EQ(Logic::Saved<Logic::LeagueDataModel>()->LeagueID, 5u); // the league after `TestPromotionEnd`
    const auto screen = Globals::ScreenModels->GetDataModel<Logic::GachaRewardsScreenModel>();
    ASSERT_EQ(screen->GachaOpenings.size(), 1u);
    EXPECT_EQ(screen->GachaOpeningRewards.size(), 2u); // includes the rewards of `TestBundle`
    // Both screens must refer to the same box, so the league's reward isn't opened as a second
    // one.
    EXPECT_EQ(Globals::ScreenModels->GetDataModel<Logic::LeagueRewardScreenModel>()->GachaOpening.BoxID, screen->GachaOpenings[0].BoxID);
}

// One button that skips part of the tutorial, and what the player's data must contain afterwards.
struct SkipButton {
    int Index; // from the top of the menu
    Logic::OnBoardingStates State; // the player has reached at least this step of the tutorial afterwards
    int Matches, Wins;
};
struct SkippingTest : DevMenusTest, testing::WithParamInterface<SkipButton> {};
// `pressBattingButtons` uses the buttons 0 to 4, and these two follow below them. Button 5
// completes the tutorial with 4 matches, 2 of them won. Button 6 leads to the menu after 1 match
// without a win.
INSTANTIATE_TEST_SUITE_P(Buttons, SkippingTest,
                         testing::Values(SkipButton{5, Logic::OnBoardingStates::Tutorial_Complete, 4, 2},
                                         SkipButton{6, Logic::OnBoardingStates::Menu_Loading, 1, 0}));

TEST_P(SkippingTest, SkippingTheTutorialLeadsANewPlayerToTheMenu) {
    Start();
    ASSERT_TRUE(WaitFor(Logic::SectionType::Tutorial));
    toggleMenu();
    pressBattingButtons();
    press(button(GetParam().Index));
    ASSERT_TRUE(WaitFor(Logic::SectionType::FrontEnd));
    toggleMenu();
    // The state is compared with "at least" because the tutorial can advance further once the menu
    // is shown. The numbers of matches and wins must be exact.
    EXPECT_GE(Logic::Saved<Logic::OnBoardingDataModel>()->OnBoardingState, GetParam().State);
    EXPECT_EQ(Logic::Saved<Logic::StatsDataModel>()->TotalMatches, GetParam().Matches);
    EXPECT_EQ(Logic::Saved<Logic::StatsDataModel>()->TotalWins, GetParam().Wins);
}

TEST_F(DevMenusTest, AMatchContinuesAfterTheDeveloperMenusButtonsWerePressed) {
    StartInMenu();
    ASSERT_TRUE(GoTo(Logic::FrontEndScreenType::LevelSelect));
    Wait(1); // until the row of stadiums has stopped scrolling
    ASSERT_TRUE(Pressed(StadiumButton(1)));
    ASSERT_TRUE(WaitFor(Logic::SectionType::Game));
    const auto currentBall = [] {
        // There is no runner until the match has been set up. The result is then 0, so the waits
        // below simply continue.
        const auto& runner = Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner;
        return runner ? runner->GameModel.CurrentTurn : 0;
    };
    ASSERT_TRUE(Ui::StepUntil([&] { return currentBall() == 2; }, 90)); // the first ball was played
    toggleMenu();
    pressBattingButtons();
    toggleMenu();
    // Read after the menu was closed, so the next wait needs a turn that begins later and can't be
    // satisfied by one that was already counted.
    const auto before = currentBall();
    EXPECT_TRUE(Ui::StepUntil([&] { return currentBall() > before; }, 90));
}

TEST_F(DevMenusTest, StoreBuildsHaveNoDeveloperMenus) {
    // Must come before `Start`, because the edition decides whether the menus are created when the
    // game starts.
    Edition::Set(true, false);
    Start();
    EXPECT_FALSE(Scenes::Find("DevMenus"));
}
