// Tests cups (campaigns): runs, kit bags, and announcements.
//   CAMPAIGN_KILLS=1000 build/debug/test_journeys --gtest_filter='Campaign.*Killed'    kills the app after each frame that has changed a file
#include "engine/ui/text.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/journeys/kills.h"

using Engine::Scenes::Find;
using Engine::Ui::Press;
using Engine::Ui::StepUntil;
using Logic::FrontEndScreenType;
using Logic::Globals;
using Logic::PopUpScreenType;

namespace {

// The helpers ask for the saved campaign model again on each call, so a test sees the current
// state even after the campaign has changed. A failed ASSERT in a helper leaves only that helper,
// not the test that called it, so the test goes on and later checks may fail as well.
struct Campaign : GameTest {
    using Levels = std::vector<std::uint32_t>;

    static Logic::CampaignDataModel& cup() { return *Logic::Saved<Logic::CampaignDataModel>(); }
    // Levels are counted from 1 but the list from 0, so target(3) reads element 2. Level 0 would
    // wrap around to a huge index, for which `at` throws.
    static std::uint32_t target(std::size_t level) { return cup().GetCurrentCampaignLevelsData().at(level - 1)->Target; }
    // Hands the model the result of a match that wasn't played. The runs are added to the
    // campaign's total: score(20) and then score(30) make 50.
    static void score(std::uint32_t runs) {
        Logic::StatsTrackingData match;
        match.HighestMatchScore = static_cast<int>(runs);
        cup().HandleData(match);
    }
    /// Leaves the main menu and returns, because the menu opens the campaign's bags when the player arrives.
    static void comeToMenu() {
        // The detour makes the menu a new arrival even if the player is already there. The menu
        // itself is only requested, and the callers wait for whatever it opens.
        ASSERT_TRUE(GoTo(FrontEndScreenType::Settings));
        Logic::GotoFrontEndScreen(FrontEndScreenType::MainMenu);
    }
    /// Waits for the reward screen of the next bag, opens the bag and leaves the screen.
    static void openBag() {
        ASSERT_TRUE(WaitFor(FrontEndScreenType::CampaignGachaReward, 5))
            << "the next bag didn't open within 5 s; the map's animation before it takes 2.5 s";
        // The comma discards the result of the press, so a step in which the button can't be
        // pressed does no harm. Only leaving the screen ends the loop early.
        ASSERT_TRUE(StepUntil([] { return Press("NextButton"), !IsAt(FrontEndScreenType::CampaignGachaReward); }, 60));
    }
    static Engine::SceneObject map(const std::string& part) { return Find("Lantern_CampaignScreen").Child(part); }
    static bool shows(const std::string& part) { return map("Map/View/Content/" + part).IsActiveInScene(); }
    /// Closes the announcement of a campaign, which opens its map.
    static void closeAnnouncement() {
        Wait(0.5f);
        ASSERT_TRUE(Pressed("ConfirmationButton"));
        ASSERT_TRUE(WaitFor(FrontEndScreenType::Campaign));
    }
    // The default matches the 10 s within which the menu announces a campaign by itself. Tests
    // pass 2 where a tap must bring the announcement, and 12 where they leave the menu some
    // margin.
    static bool announcementOpens(float seconds = 10) { return WaitFor(PopUpScreenType::Campaign, seconds); }
    /// Presses the button of the first stadium, on the screen where the player chooses one.
    static void playAtFirstStadium() {
        Wait(1); // until the row of stadiums has stopped scrolling
        PressButton(StadiumButton(1));
    }
    /// Advances the clock to the next campaign.
    static void beginNext() { Engine::Clock::Advance(TimeLeftOfCup().TotalSeconds() + 60); }
};

}

TEST_F(Campaign, RunsOfAMatchStartedFromTheCampaignMapCountTowardsTheNextBag) {
    StartInMenu();
    // The total is one run short of the first bag. If the target were 100, the match would start
    // at 99, and a single run would earn the bag.
    cup().CurrentTotalRuns = static_cast<int>(target(1)) - 1;
    ASSERT_TRUE(StepUntil([] { return bool(Press("CampaignButton")); }));
    ASSERT_TRUE(WaitFor(FrontEndScreenType::Campaign));
    Wait(1);
    EXPECT_TRUE(shows("Here1"));
    // The full path selects the map's button, because the main menu has a `PlayButton` too.
    ASSERT_TRUE(Pressed(map("PlayButton").Path()));
    ASSERT_TRUE(WaitFor(FrontEndScreenType::LevelSelect));

    Host::Robot robot(30, 0);
    ASSERT_TRUE(PlayUntil(robot, [] { return IsAt(FrontEndScreenType::CampaignGachaReward); })) << Engine::Ui::Read();
    EXPECT_EQ(cup().LevelRewardIDsReceived, Levels{1});
    openBag();
    ASSERT_TRUE(WaitFor(FrontEndScreenType::Campaign));
    Wait(1);
    EXPECT_FALSE(shows("Here1"));
    // The robot's score isn't known in advance, so the text is compared with the saved total
    // instead of a fixed number.
    EXPECT_EQ(map("Map/View/Content/Here2/RunsValueText").Get<Engine::Text>()->Value(), std::to_string(cup().CurrentTotalRuns));
}

TEST_F(Campaign, ATapOnAMilestoneShowsItsBagInsteadOfTheTabsUntilTheNextTap) {
    StartInMenu();
    ASSERT_TRUE(GoTo(FrontEndScreenType::Campaign));
    Wait(1);
    PressButton(map("Map/View/Content/Level1/Body/campaignLevelButton").Path());
    EXPECT_TRUE(map("breakoutBoxLayout").IsActiveInScene());
    EXPECT_FALSE(Find("BottomNavigationButtons").IsActiveInScene());
    PressButton(map("breakoutBoxLayout/Shade").Path());
    EXPECT_FALSE(map("breakoutBoxLayout").IsActiveInScene());
    EXPECT_TRUE(Find("BottomNavigationButtons").IsActiveInScene());
}

TEST_F(Campaign, BagsWonInTheSameMatchAreOpenedOnceAndInOrder) {
    StartInMenu();
    // Targets are totals since the start of the campaign, so this single result passes the targets
    // of levels 1, 2 and 3 together.
    score(target(3));
    comeToMenu();
    for (std::uint32_t i = 1; i <= 3; ++i) {
        // After each bag the player returns to the map, which opens the next one without a tap.
        openBag();
        EXPECT_EQ(cup().LevelRewardIDsReceived.size(), i);
        ASSERT_TRUE(WaitFor(FrontEndScreenType::Campaign));
    }
    // This is longer than the 2.5 s animation before a bag, so a bag that is opened again would
    // have left the map by now.
    Wait(4);
    EXPECT_TRUE(IsAt(FrontEndScreenType::Campaign));
    EXPECT_EQ(cup().LevelRewardIDsReceived, (Levels{1, 2, 3}));
}

TEST_F(Campaign, ThePlayerCanContinueFromTheMapAfterTheLastBag) {
    StartInMenu();
    const auto levels = cup().GetCurrentCampaignLevelsData();
    score(levels.back()->Target);
    // Marks all bags but the last as received, without their reward screens. With 5 levels, the
    // loop runs from 1 to 4, and only bag 5 is left for the menu to open.
    for (std::uint32_t level = 1; level < levels.size(); ++level) cup().UnlockNextCampaignReward(level);
    comeToMenu();
    openBag();
    ASSERT_TRUE(WaitFor(FrontEndScreenType::Campaign));
    Wait(4);
    EXPECT_TRUE(IsAt(FrontEndScreenType::Campaign));
    EXPECT_EQ(cup().LevelRewardIDsReceived.size(), levels.size());
    EXPECT_TRUE(shows("Level" + std::to_string(levels.size()) + "/Body/AchievedObject"));
    PressButton(map("PlayButton").Path());
    EXPECT_TRUE(WaitFor(FrontEndScreenType::LevelSelect));
}

/// Runs that are scored after a campaign's end, but before its last bag is opened, count neither for this campaign nor for the next one.
TEST_F(Campaign, TheBagsOfAnEndedCampaignAreOpenedBeforeTheNextCampaignBegins) {
    StartInMenu();
    ASSERT_TRUE(Pressed("CampaignButton"));
    ASSERT_TRUE(WaitFor(FrontEndScreenType::Campaign));
    const auto old = cup().ActiveCampaignID;
    // The runs must be scored before the clock moves on. They make two bags due, which are still
    // closed when the campaign ends.
    score(target(2));
    beginNext();
    Wait(1);
    EXPECT_FALSE(map("Top/Time").IsActiveInScene()) << "the map shows the time left of a campaign that has ended";
    // These runs fall between the campaign's end and its last bag. The old campaign stays active
    // with its total unchanged, so they are dropped.
    score(50);
    EXPECT_EQ(cup().ActiveCampaignID, old);
    EXPECT_EQ(cup().CurrentTotalRuns, static_cast<int>(target(2)));
    EXPECT_FALSE(cup().HasPlayerSeenCampaign()) << "the match's result shows runs that don't count for the new campaign";
    // Returning to the menu opens the two bags that are due. After the second one the player is in
    // the menu, not on the map of the ended campaign, and only then does the next campaign begin
    // with 0 runs and no received bags.
    PressButton("HomeButton");
    openBag();
    openBag();
    ASSERT_TRUE(WaitFor(FrontEndScreenType::MainMenu));
    ASSERT_TRUE(announcementOpens());
    EXPECT_NE(cup().ActiveCampaignID, old);
    EXPECT_EQ(cup().CurrentTotalRuns, 0);
    EXPECT_EQ(cup().LevelRewardIDsReceived, Levels{});
    closeAnnouncement();
}

/// Runs count only after the announcement, and the menu announces a campaign up to 10 s after its start.
TEST_F(Campaign, ANewCampaignIsAnnouncedBeforeThePlayersNextMatch) {
    StartInPlayersMenu();
    for (const auto* button : {"PlayButton", "CampaignButton"}) {
        // Makes the running campaign count as unannounced, which spares the test a jump to another
        // campaign for each button.
        cup().HasShownInitialCampaignLaunch = false;
        const int before = cup().CurrentTotalRuns;
        if (!Find(button).IsActiveInScene()) Press("rightButton"); // the bar shows the event
        PressButton(button);
        // The menu alone may take up to 10 s, so a wait of 2 s passes reliably only if the press
        // itself brings the announcement.
        ASSERT_TRUE(announcementOpens(2)) << button;
        closeAnnouncement();
        score(20);
        // The total is compared with its value before the press because it is kept between the two
        // passes, so the second pass adds its 20 runs to those of the first.
        EXPECT_EQ(cup().CurrentTotalRuns, before + 20) << button;
        Wait(1);
        ASSERT_TRUE(Pressed("HomeButton"));
        ASSERT_TRUE(WaitFor(FrontEndScreenType::MainMenu));
    }
}

/// For example, a traveller sets the time by hand instead of the time zone.
TEST_F(Campaign, ANewCampaignKeepsItsRunsIfThePhonesClockIsSetBackBeforeItsStart) {
    StartInPlayersMenu();
    beginNext();
    ASSERT_TRUE(announcementOpens(12));
    closeAnnouncement();
    score(20);
    const auto id = cup().ActiveCampaignID;
    // `beginNext` stopped 60 s after the start of the campaign, so an hour back is about 59
    // minutes before it. The visit to the menu and the 30 runs that follow must neither bring back
    // the old campaign nor reset the total: 20 + 30 = 50.
    Engine::Clock::Jump(-3600);
    Logic::GotoFrontEndScreen(FrontEndScreenType::MainMenu);
    Wait(1);
    score(30);
    Engine::Clock::Jump(3600);
    comeToMenu();
    Wait(1);
    EXPECT_EQ(cup().ActiveCampaignID, id);
    EXPECT_EQ(cup().CurrentTotalRuns, 50);
}

TEST_F(Campaign, ACampaignThatBeginsWhileThePlayerChoosesAStadiumIsAnnouncedBeforeTheMatch) {
    StartInPlayersMenu();
    ASSERT_TRUE(Pressed("PlayButton"));
    ASSERT_TRUE(WaitFor(FrontEndScreenType::LevelSelect));
    // The menu and its Play button are already behind the player, so the press on a stadium is the
    // last chance to announce the campaign before the match.
    beginNext();
    playAtFirstStadium();
    ASSERT_TRUE(announcementOpens(2));
    closeAnnouncement();
    Wait(1);
    // The announcement leads to the map instead of the match, so the player has to choose the
    // stadium again.
    ASSERT_TRUE(Pressed(map("PlayButton").Path()));
    ASSERT_TRUE(WaitFor(FrontEndScreenType::LevelSelect));
    playAtFirstStadium();
    ASSERT_TRUE(WaitFor(Logic::SectionType::Game));
    score(20);
    EXPECT_EQ(cup().CurrentTotalRuns, 20);
}

TEST_F(Campaign, ThePlayerCanPlayIfTheAnnouncementOfACampaignCantBeLoaded) {
    StartInPlayersMenu();
    cup().HasShownInitialCampaignLaunch = false;
    Engine::Assets::ReleaseUnused(); // so that the announcement's file must be read again
    // Only reads of the announcement's file fail; all other files load as usual, so the stadiums
    // and the match can still open.
    Engine::Files::OnStep([](std::string_view step, const std::string& path) {
        if (step == "read" && path.find("Lantern_IntroPopup") != std::string::npos) throw Engine::FileError("Too many open files");
    });
    PressButton("PlayButton");
    EXPECT_TRUE(WaitFor(FrontEndScreenType::LevelSelect));
    playAtFirstStadium();
    EXPECT_TRUE(WaitFor(Logic::SectionType::Game));
    Engine::Files::OnStep({});
    // The failed read must have been recorded as a fault. It is expected here, so it is cleared
    // afterwards.
    EXPECT_NE(Faults, "");
    Faults.clear();
}

TEST_F(Campaign, TheLastCampaignsBagIsOpenedBeforeTheFirstMatchOfTheNextCampaign) {
    StartInPlayersMenu();
    score(target(1));
    beginNext();
    // The tap on Play must first open the bag of the ended campaign and then announce the next
    // one, before any stadium can be chosen.
    ASSERT_TRUE(Pressed("PlayButton"));
    openBag();
    EXPECT_TRUE(announcementOpens());
}

TEST_F(Campaign, AnAnnouncementThatIsStillLoadingDoesntAppearOnAnotherScreen) {
    StartInPlayersMenu();
    // Each entry is a way to make the announcement load. The empty one relies on the open menu,
    // which announces a campaign by itself within 10 s; hence the limit of 12 below.
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"when the menu opens", comeToMenu},
        {"in the open menu", [] {}},
        {"after a tap on Play", [] { PressButton("PlayButton"); }},
        {"on the map", [] { Logic::GotoFrontEndScreen(FrontEndScreenType::Campaign); }},
    };
    for (const auto& [moment, request] : ways) {
        Globals::PopUps->ClearPopups(); // the announcement must load again
        cup().HasShownInitialCampaignLaunch = false;
        request();
        // Stops in the first frame in which the announcement is loading, so that the player leaves
        // for the shop before it can appear.
        ASSERT_TRUE(StepUntil([] { return Globals::PopUps->GetPopUp(PopUpScreenType::Campaign)->IsLoading(); }, 12)) << moment;
        ASSERT_TRUE(GoTo(FrontEndScreenType::Shop));
        Wait(1);
        EXPECT_FALSE(Globals::PopUps->IsShowing(PopUpScreenType::Campaign)) << moment;
        // Otherwise the return to the menu would announce the campaign before the next case has
        // cleared the pop-ups.
        cup().HasShownInitialCampaignLaunch = true;
        Logic::GotoFrontEndScreen(FrontEndScreenType::MainMenu);
        Wait(1);
    }
}

/// For example during a reload of the save, after which the player would lose the bag or get it again.
TEST_F(Campaign, UnderTheLoadingScreenNoBagIsOpenedAndNoCampaignAnnounced) {
    StartInPlayersMenu();
    score(target(1));
    comeToMenu();
    ASSERT_TRUE(WaitFor(FrontEndScreenType::Campaign));
    // The map is now in the 2.5 s animation before the bag, so the loading screen appears while
    // the bag is about to open. The 5 s below would be enough for the bag to open if nothing held
    // it back.
    Wait(0.5f);
    Globals::LoadingScreenPresenter->SetActive(true);
    Wait(5);
    EXPECT_EQ(cup().LevelRewardIDsReceived, Levels{});
    Globals::LoadingScreenPresenter->SetActive(false);
    openBag();
    EXPECT_EQ(cup().LevelRewardIDsReceived, Levels{1});

    Logic::GotoFrontEndScreen(FrontEndScreenType::MainMenu);
    Wait(1);
    cup().HasShownInitialCampaignLaunch = false;
    Globals::LoadingScreenPresenter->SetActive(true);
    // Waits longer than the 10 s that the menu needs at most, so the announcement is held back
    // rather than merely late.
    EXPECT_FALSE(announcementOpens(12));
    Globals::LoadingScreenPresenter->SetActive(false);
    EXPECT_TRUE(announcementOpens(12));
}

TEST_F(Campaign, TheMenusCampaignBarCountsUpOnlyWhenNoPopUpCoversIt) {
    StartInMenu();
    score(40);
    comeToMenu();
    const auto bar = [] { return Find("CampaignRunsProgressText").Get<Engine::Text>()->Value(); };
    const auto all = "40 / " + std::to_string(target(1));
    // The bar begins to count up the last match's runs at this moment, and the pop-up must cover
    // it before the count ends.
    ASSERT_TRUE(StepUntil([&] { return Find("LastMatchRunsSceneObject").Active(); }));
    Globals::PopUps->Show(PopUpScreenType::FreeRewards);
    ASSERT_TRUE(StepUntil([] { return Globals::PopUps->IsShowingPopUp(); }));
    const auto before = bar();
    // If the bar had already reached its final text, the comparison after the wait would prove
    // nothing.
    EXPECT_NE(before, all);
    Wait(3);
    EXPECT_EQ(bar(), before);
    Globals::PopUps->DismissCurrentPopup();
    Wait(1.5f);
    EXPECT_EQ(bar(), all);
}

TEST_F(Campaign, AnErrorWhileABagIsOpenedDoesntBlockTheCampaignMap) {
    StartInMenu();
    score(target(1));
    cup().GetCurrentCampaignLevelsData().front()->RewardBoxSkin = "nobody's"; // no bag has this skin, so opening the bag throws an exception
    comeToMenu();
    ASSERT_TRUE(WaitFor(FrontEndScreenType::Campaign));
    Wait(4);
    EXPECT_NE(Faults, "");
    Faults.clear();
    EXPECT_EQ(cup().LevelRewardIDsReceived, Levels{}) << "a bag that couldn't be opened counts as received";
    PressButton(map("Map/View/Content/Level2/Body/campaignLevelButton").Path());
    EXPECT_TRUE(map("breakoutBoxLayout").IsActiveInScene()) << "the milestones can't be pressed any more";
    PressButton(map("breakoutBoxLayout/Shade").Path());
    PressButton(map("PlayButton").Path());
    EXPECT_TRUE(WaitFor(FrontEndScreenType::LevelSelect));
}

TEST_F(Campaign, ABagThatWasOpenedOnAnotherPhoneIsntOpenedAgain) {
    StartInMenu();
    const auto coins = Globals::ConsumablesManager->GetSoftCurrencyAmount();
    score(target(1));
    comeToMenu();
    ASSERT_TRUE(WaitFor(FrontEndScreenType::Campaign));
    // This records bag 1 as received without giving its coins, while the map is still preparing to
    // open it. The map must notice that no bag is due any more and return to the menu.
    cup().UnlockNextCampaignReward(1); // as if a save from another phone had been loaded
    EXPECT_TRUE(WaitFor(FrontEndScreenType::MainMenu, 5));
    EXPECT_EQ(Globals::ConsumablesManager->GetSoftCurrencyAmount(), coins);
    EXPECT_EQ(cup().LevelRewardIDsReceived, Levels{1});
}

/// Two bags are due. The app is killed at several moments from the return to the menu until both bags are open.
TEST_F(Campaign, EachBagIsGivenExactlyOnceNoMatterWhenTheAppIsKilled) {
    StartInMenu();
    const auto coins = [] { return Globals::ConsumablesManager->GetSoftCurrencyAmount(); };
    score(target(2));
    // Saves the runs before any moment is recorded. Otherwise an app killed early would restart
    // without the two bags that are due.
    const auto save = Globals::RemotePlayerData->SaveAsync();
    ASSERT_TRUE(StepUntil([&] { return save->IsDeleted(); }));
    std::vector after{coins()}; // coins after 0, 1 and 2 bags
    Moments moments;
    comeToMenu();
    for (int bag = 1; bag <= 2; ++bag) {
        openBag();
        after.push_back(coins());
        // Each bag must add coins, because the check after a restart tells from the coins how many
        // bags were paid out.
        ASSERT_GT(after[bag], after[bag - 1]);
        ASSERT_TRUE(WaitFor(FrontEndScreenType::Campaign));
    }
    Wait(1);
    End();
    // Runs after each restart. It returns 0 if all is well, or the number of the failure in the
    // list below.
    const auto look = [&](const Moment&) {
        if (!StepUntil([] { return Globals::IsInitialised; }, 60)) return 1;
        const auto bags = cup().LevelRewardIDsReceived.size();
        // If one bag counts as received, the coins must be exactly after[1]. With after[0] its
        // coins would be lost, and with after[2] the second bag would be paid out but opened
        // again. The test for more than 2 bags comes first because it guards the index.
        if (bags > 2 || coins() != after[bags]) return 2;
        if (!StepUntil([] { return Press("NextButton"), cup().LevelRewardIDsReceived.size() == 2; }, 60)) return 3;
        Wait(5);
        // The coins must have risen after the restart if 0 or 1 bags had been received, and must
        // be unchanged if both had been. The 5 s before this give a surplus bag the time to open.
        return cup().LevelRewardIDsReceived == Levels{1, 2} && (coins() > after[bags]) == (bags < 2) ? 0 : 4;
    };
    StartAgainAfter(moments.Take(), KillsWanted("CAMPAIGN_KILLS", 4), look,
                    "1: the game doesn't start, 2: the coins don't match the number of opened bags, 3: a bag is lost, "
                    "4: after the last bag, the received bags or the coins are wrong");
}
