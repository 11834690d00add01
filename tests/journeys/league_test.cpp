// Tests the weekly leagues: the leaderboards, the result at the end of a week, and its kit bag.
//   LEAGUE_KILLS=1000 build/debug/test_journeys --gtest_filter='League.*Killed'    kills the app after each frame that has changed a file
#include "engine/core/http.h"
#include "engine/ui/text.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/remote/remote_save_player_data.h"
#include "logic/leagues/leagues_manager.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/models/gacha_rewards_screen_model.h"
#include "logic/screens/popups/league_pop_ups.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/journeys/fault.h"
#include "tests/journeys/kills.h"

using Engine::Scenes::Find;
using Engine::Ui::Press;
using Engine::Ui::StepUntil;
using Logic::FrontEndScreenType;
using Logic::Globals;
using Logic::LeaguesManager;
using Logic::PopUpScreenType;

namespace {

/// The tests begin on a Friday, and the league's week ends on Monday.
struct League : GameTest {
    static Logic::LeagueDataModel& week() { return *Logic::Saved<Logic::LeagueDataModel>(); }
    /// Records a match of this week and `coins` as the week's winnings, and loads the league's data from the web service.
    static void havePlayed(std::uint32_t coins) {
        week().CurrentMatchesPlayed = 1;
        week().CurrentWeeklyEarnings = coins;
        // The save must end before the league is loaded again. Otherwise the request could
        // overtake it, and the league would come back without these winnings.
        const auto save = Globals::RemotePlayerData->SaveAsync();
        ASSERT_TRUE(StepUntil([&] { return save->IsDeleted(); }));
        Logic::LeagueDataModel::Reset();
        ASSERT_TRUE(StepUntil([] { return !Logic::LeagueDataModel::IsResetting() && LeaguesManager::Get()->IsActive(); }));
    }
    static void open() {
        // Without this mark, the button would lead to the introduction instead of the leaderboard.
        Logic::SavedHere<Logic::LocalPlayerDataModel>()->HasSeenLeagueReveal = true;
        ASSERT_TRUE(Pressed("SocialButton"));
        ASSERT_TRUE(WaitFor(FrontEndScreenType::SocialLeaderboard));
    }
    // Tells whether a part of the league's tab is visible. `panel` is a path below `LeagueLayout`,
    // so it can name a nested part such as `ActivePanel/LadderLayout`.
    static bool shows(const char* panel) { return Find("SocialLeaderboardScreen").Child("LeagueLayout").Child(panel).IsActiveInScene(); }
    static bool showsLadder() { return shows("ActivePanel/LadderLayout"); }
    static std::size_t rows() {
        // Counts the active children that have a profile button, so hidden rows and other objects
        // in the list don't change the result.
        const auto content = Find("SocialLeaderboardScreen").Child("LeagueLayout/ActivePanel/LadderLayout/Content").Children();
        return static_cast<std::size_t>(
            std::ranges::count_if(content, [](const auto& row) { return row.IsActiveInScene() && row.Child("OpenProfileButton"); }));
    }
    /// Presses the buttons of the result's pages, up to the won kit bag.
    static void leaveResult() {
        // The order is that of the pages. The second button belongs to the page about a promotion,
        // so a test that calls this must have won enough coins to be promoted.
        for (const char* button : {"ResultNextButton", "PromotedNextButton", "LadderNextButton"}) {
            Wait(1);
            ASSERT_TRUE(Pressed(button));
        }
        ASSERT_TRUE(WaitFor(FrontEndScreenType::GachaReward));
    }
    /// Presses "Next" until all rewards of the kit bag were shown and this screen opens.
    static void leaveBagTo(FrontEndScreenType screen) {
        // The comma discards the result of `Press`: a step in which the button can't be pressed is
        // no failure, and the loop ends when the screen is open.
        ASSERT_TRUE(StepUntil([&] { return Press("NextButton"), IsAt(screen); }, 60));
    }
    /// The player has already seen that he is at this place of the league.
    static void haveSeenPlace(int place) {
        LeaguesManager::Get()->SetCurrentPlace(); // also records for which week the place counts
        // Comes after `SetCurrentPlace`, so that the place given here is the one that remains.
        Logic::SavedHere<Logic::LocalPlayerDataModel>()->PreviousPlace = place;
    }
    /// Opens the pop-up that shows the player's new place.
    static void openPlacePopUp() {
        const auto popUp = Globals::PopUps->GetPopup<Logic::LeagueLadderPlaceChangePopupPresenter>();
        // `Value` is used only after this wait has succeeded, and the pop-up is set up before it
        // is shown.
        ASSERT_TRUE(StepUntil([&] { return popUp->IsDeleted(); }));
        popUp->Value->Setup();
        Globals::PopUps->Show(popUp->Value);
        ASSERT_TRUE(StepUntil([] { return Find("LeagueLadderPopUp").Child("Board/LadderLayout").IsActiveInScene(); }));
    }
    /// Gives the player a better place in the league than the one that he has seen last, and opens the pop-up that shows the new place.
    static void showNewPlace() {
        // With 5000 coins, the player must be placed better than 40th. The winnings are loaded
        // first, because the place seen last is recorded for the week that is loaded at that time.
        havePlayed(5000);
        haveSeenPlace(40);
        openPlacePopUp();
    }
    /// Leaves the app for so long that the return reloads the save.
    static void reload() {
        Wait(1); // while a screen is still loading, the save would be reloaded only in the background
        BeAway(31);
    }
    // Goes one second past the end, so that the week is surely over: with 2 days and 10 hours
    // left, the clock jumps by 208,801 s.
    static void endWeek() { Engine::Clock::Jump((week().LeagueEndDate - Engine::Clock::UtcNow()).TotalSeconds() + 1); }
};

}

TEST_F(League, AnIntroductionPrecedesTheLeaderboard) {
    StartInMenu();
    havePlayed(500);
    ASSERT_TRUE(Pressed("SocialButton"));
    ASSERT_TRUE(WaitFor(FrontEndScreenType::LeagueReveal));
    for (int i = 0; i < 3; ++i) {
        Wait(0.5f);
        // Uses the full path, because the screen that shows a kit bag's rewards has a `NextButton`
        // too.
        ASSERT_TRUE(Pressed(Find("LeagueRevealScreen").Child("NextButton").Path()));
    }
    ASSERT_TRUE(WaitFor(FrontEndScreenType::SocialLeaderboard));
    // Waits for the number of rows as well, because the ladder can be visible before all 50 rows
    // are there.
    EXPECT_TRUE(StepUntil([] { return showsLadder() && rows() == 50; })) << rows();
}

TEST_F(League, TheIntroductionDoesntReplaceAResultThatIsStillLoading) {
    StartInMenu();
    // Makes last week's result count as not collected, so that the leaderboard has to lead on to
    // it.
    week().HasCollectedReward = false;
    ASSERT_TRUE(GoTo(FrontEndScreenType::SocialLeaderboard)); // as from the choice of a stadium, whose button skips the introduction
    ASSERT_TRUE(WaitFor(FrontEndScreenType::LeagueReward));
    // Leaves time for an introduction that opens late. Checking at once would miss that it
    // replaces the result.
    Wait(1);
    EXPECT_TRUE(IsAt(FrontEndScreenType::LeagueReward));
}

TEST_F(League, ARowOfTheLeaderboardOpensAProfile) {
    StartInMenu();
    havePlayed(500);
    open();
    ASSERT_TRUE(StepUntil([] { return showsLadder(); }));
    Wait(2); // until the images of the rows have loaded
    // Makes the requests countable by time: one takes 2 s, two in a row take 4 s. The wait for the
    // waiting pop-up and the one for the profile allow 3.5 s together, so a second request makes
    // the test fail.
    Script("web_service.seconds", "2");
    const auto middle = Engine::Display().Size * 0.5f;
    // The rows have no fixed names that the test could use, so it presses whatever lies in the
    // middle of the screen. This check stops the test if nothing is there.
    ASSERT_TRUE(Engine::Ui::At(middle));
    ASSERT_TRUE(Pressed(Engine::Ui::At(middle).Path()));
    ASSERT_TRUE(WaitFor(PopUpScreenType::Waiting, 1));
    ASSERT_TRUE(WaitFor(PopUpScreenType::FriendsStats, 2.5f))
        << "the profile took more than one request of 2 s, so it didn't reuse the image of the leaderboard's row";
    Wait(0.5f);
    ASSERT_TRUE(Pressed("CloseButton"));
    // The pop-up must be gone before the second part, which presses the same point of the screen
    // again.
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp);

    Script("web_service", "down");
    ASSERT_TRUE(Pressed(Engine::Ui::At(middle).Path()));
    ASSERT_TRUE(WaitFor(PopUpScreenType::OKError)) << "the player isn't told that the profile can't be opened";
    Wait(0.5f);
    ASSERT_TRUE(Pressed("OKButton"));
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp);
}

TEST_F(League, TheIntroductionScrollsToThePlayersLeague) {
    StartInMenu();
    for (const std::uint32_t league : {1, 6, 13}) {
        // The league is set before the screen opens, because the test expects the scroll position
        // to fit right after the pages were turned.
        week().LeagueID = league;
        ASSERT_TRUE(GoTo(FrontEndScreenType::LeagueReveal));
        // Two presses lead to the page with the ladder of leagues. A third one would leave the
        // introduction.
        for (int i = 0; i < 2; ++i) {
            Wait(0.5f);
            ASSERT_TRUE(Pressed(Find("LeagueRevealScreen").Child("NextButton").Path()));
        }
        const auto boxOf = [](const Engine::SceneObject& object) { return Engine::Rect::Of(object).OnScreen(); };
        const auto view = Find("LeagueRevealScreen").Child("LadderScreen/View");
        const auto own = boxOf(view.Child("Rungs/League" + std::to_string(league))), seen = boxOf(view);
        // The player's rung must lie completely inside the visible part. If that reaches from 100
        // to 900, a rung from 850 to 950 passes this check but fails the next one.
        EXPECT_GE(own.Min.Y, seen.Min.Y) << league;
        EXPECT_LE(own.Max.Y, seen.Max.Y) << league;
        // Leaves the introduction, so that the next league starts again from its first page.
        ASSERT_TRUE(GoTo(FrontEndScreenType::MainMenu));
    }
}

TEST_F(League, TheLeagueScreenShowsWhetherThePlayerWouldBePromotedOrRelegated) {
    constexpr auto Up = "Info/JoinerBit/Going/GoesUp", Down = "Info/JoinerBit/Going/GoesDown";
    StartInMenu();
    week().LeagueID = 4; // a league from which players can be relegated
    open();
    EXPECT_TRUE(StepUntil([] { return shows("LeagueUnplayedPanel/LeagueUnplayedPanel_Standard"); }));
    // A single coin puts the player at the bottom of the league, and the 400 million below put him
    // at the top. That amount still fits into the 32 bits of `coins`.
    havePlayed(1);
    // The screen stays open while the league is loaded again, so the arrow has to change without
    // the screen being reopened.
    EXPECT_TRUE(StepUntil([&] { return shows(Down); }));
    EXPECT_FALSE(shows(Up));
    havePlayed(400'000'000);
    EXPECT_TRUE(StepUntil([&] { return shows(Up); }));
    EXPECT_FALSE(shows(Down));
}

TEST_F(League, TheLeaderboardsShowThePlayersCurrentNameEvenIfTheServiceSendsHisOldName) {
    StartInMenu();
    havePlayed(500);
    const auto me = Logic::Saved<Logic::PlayerDataModel>();
    // Returns the name in the player's own row of a leaderboard, or an empty text while no row is
    // marked. The caller can therefore repeat it until the rows are there.
    const auto nameIn = [](const char* list) {
        const auto rows = Find("SocialLeaderboardScreen").Child(list).Children();
        // the player's row has a mark, whose name differs between the two leaderboards
        const auto own = std::ranges::find_if(rows, [](const auto& row) {
            const auto mark = row.FindBelow("PlayerPanelObject") ? row.FindBelow("PlayerPanelObject") : row.FindBelow("PlayerPanel");
            // It isn't enough that the row has a mark: the mark must also be visible.
            return mark && mark.IsActiveInScene();
        });
        return own == rows.end() ? "" : own->FindBelow("NameText").template Get<Engine::Text>()->Value();
    };
    for (const char* name : {"Ravi", "Asha"}) {
        // Changes the name in the game without saving it here, so the web service may still send
        // the previous one. The second name also shows that the leaderboards don't keep the name
        // from the first round.
        me->PlayerName = name;
        open();
        ASSERT_TRUE(StepUntil([] { return showsLadder(); }));
        EXPECT_EQ(nameIn("LeagueLayout/ActivePanel/LadderLayout/Content"), name);
        ASSERT_TRUE(Pressed("GlobalButton"));
        const auto world = "GlobalLayout/LeaderboardListPanel/Content";
        EXPECT_TRUE(StepUntil([&] { return nameIn(world) == name; }, 5)) << nameIn(world);
        ASSERT_TRUE(Pressed("HomeButton"));
        ASSERT_TRUE(WaitFor(FrontEndScreenType::MainMenu));
    }
}

TEST_F(League, ARowOfTheGlobalLeaderboardOpensAProfile) {
    StartInMenu();
    open();
    ASSERT_TRUE(Pressed("GlobalButton"));
    const auto middle = Engine::Display().Size * 0.5f;
    // Waits for the list of the global leaderboard, because until then another object could be in
    // the middle of the screen.
    ASSERT_TRUE(StepUntil([] { return Find("LeaderboardListPanel").IsActiveInScene(); }));
    Wait(0.5f);
    ASSERT_TRUE(Pressed(Engine::Ui::At(middle).Path()));
    EXPECT_TRUE(WaitFor(PopUpScreenType::FriendsStats));
}

TEST_F(League, ALeaderboardThatFailedToLoadCanBeRetried) {
    StartInMenu();
    havePlayed(500);
    Script("web_service", "refuses");
    // `havePlayed` has already loaded the league. It must be requested again, or the refusal would
    // have no effect on the screen.
    LeaguesManager::Get()->RefreshData();
    open();
    ASSERT_TRUE(StepUntil([] { return shows("LeagueErrorPanel"); }));
    Wait(0.5f);
    ASSERT_TRUE(Pressed("ErrorRetryButton"));
    // The loading panel must be seen in between. Otherwise the next check would already be met by
    // the panel of the first error.
    ASSERT_TRUE(StepUntil([] { return shows("LoadingPanel"); }, 1));
    ASSERT_TRUE(StepUntil([] { return shows("LeagueErrorPanel"); })) << "no error is shown after loading the leaderboard has failed a second time";
    Script("web_service", "");
    Wait(0.5f);
    ASSERT_TRUE(Pressed("ErrorRetryButton"));
    EXPECT_TRUE(StepUntil([] { return showsLadder(); }));
}

TEST_F(League, TheLadderIsBuiltAgainAfterAnException) {
    if (!Fault::CanHappen) GTEST_SKIP() << "needs a debug build";
    StartInMenu();
    havePlayed(500);
    open();
    ASSERT_TRUE(StepUntil([] { return showsLadder(); }));
    // The fault is set up after the ladder has been shown once, so it hits the rebuilding that the
    // refresh below causes and not the first building.
    const Fault fault("setupPanels league_ladder_view.cpp", 2);
    LeaguesManager::Get()->RefreshData();
    // Without this wait, the next check could be met by the old ladder, before the exception has
    // happened.
    ASSERT_TRUE(StepUntil([&] { return fault.HasHappened(); }));
    EXPECT_TRUE(StepUntil([] { return showsLadder(); })) << "the league's screen stays empty after an exception";
    Faults.clear();
}

TEST_F(League, TheResultOpensIfTheWeekEndsWhileTheLeaderboardIsOpen) {
    StartInMenu();
    havePlayed(50000);
    open();
    ASSERT_TRUE(StepUntil([] { return showsLadder(); }));
    endWeek();
    ASSERT_TRUE(StepUntil([] { return shows("WaitingPanel"); }, 1));
    EXPECT_FALSE(shows("Info/LeagueTimerParent")) << "beside the countdown to the result, the ended week still has 1 s left";
    // The result doesn't arrive at once after the end of the week: the screen shows a countdown
    // first, which the 70 s have to cover.
    ASSERT_TRUE(WaitFor(FrontEndScreenType::LeagueReward, 70));
    Wait(1);
    // The first page still names the league of the ended week. The next page names the one into
    // which the player was promoted.
    EXPECT_EQ(TextOf("LeagueRewardsScreen/LeagueText"), "Beginner");
    ASSERT_TRUE(Pressed("ResultNextButton"));
    Wait(1);
    EXPECT_EQ(TextOf("LeagueRewardsScreen/LeagueText"), "Rookie");
    ASSERT_TRUE(Pressed("PromotedNextButton"));
    Wait(2);
    ASSERT_TRUE(Pressed("LadderNextButton"));
    ASSERT_TRUE(WaitFor(FrontEndScreenType::GachaReward));
    // After the bag, the leaderboard opens for the new week. The player has no match in it yet, so
    // the panel for an unplayed league is expected.
    leaveBagTo(FrontEndScreenType::SocialLeaderboard);
    EXPECT_TRUE(shows("LeagueUnplayedPanel/LeagueUnplayedPanel_Beginner"))
        << "Rookie, a league without relegation, doesn't have the same panel as the first league";
}

TEST_F(League, ANewLeaguePlaceCountsAsSeenOnlyIfAPopUpHasShownIt) {
    StartInMenu();
    // An `ASSERT` inside a helper function ends just that function. This macro also ends the test,
    // which would otherwise go on without the pop-up.
    ASSERT_NO_FATAL_FAILURE(showNewPlace());
    Wait(1.5f);
    EXPECT_LT(LeaguesManager::Get()->GetPreviousPlace(), 40) << "the new league place doesn't count as seen, although the pop-up has shown it";

    Globals::PopUps->DismissCurrentPopup();
    // Uses 41 instead of 40, so that this value can't be mistaken for the one which `showNewPlace`
    // has recorded.
    haveSeenPlace(41);
    // The new data arrives while the pop-up is closed. The place seen last must stay the same,
    // because the player wasn't shown the new one.
    LeaguesManager::Get()->RefreshData();
    Wait(5);
    EXPECT_EQ(LeaguesManager::Get()->GetPreviousPlace(), 41) << "a new league place counts as seen, although its pop-up was closed";
}

TEST_F(League, TheNewPlaceOfTheLastPlayerCountsAsSeenIfTheLadderHasBecomeShorter) {
    StartInMenu();
    havePlayed(5000);
    auto& players = LeaguesManager::Get()->LeaguePlayerData;
    const auto own = std::ranges::find_if(players, [](const auto& player) { return player->IsPlayer; });
    // The iterator must be valid, because `own + 1` is used below. At the end of the list, this
    // would be undefined behaviour.
    ASSERT_NE(own, players.end());
    // Removes everyone below the player, so that he is the last. If he is 23rd, 23 players remain,
    // and the place seen last becomes 24, which this ladder no longer has.
    players.erase(own + 1, players.end());
    haveSeenPlace(static_cast<int>(players.size()) + 1);
    // Checks the starting point: the pop-up must be due before it is shown, or the final check
    // would prove nothing.
    ASSERT_TRUE(LeaguesManager::Get()->ShowLadderPopUp());
    ASSERT_NO_FATAL_FAILURE(openPlacePopUp());
    EXPECT_FALSE(LeaguesManager::Get()->ShowLadderPopUp()) << "the pop-up about the same place would open again after the next match";
}

TEST_F(League, ThePopUpAboutANewLeaguePlaceClosesWhenTheWeekEnds) {
    StartInMenu();
    ASSERT_NO_FATAL_FAILURE(showNewPlace());
    // The clock jumps while the pop-up is open. It then has one second to notice this and close
    // itself.
    endWeek();
    EXPECT_TRUE(StepUntil([] { return !Globals::PopUps->CurrentPopUp; }, 1));
}

TEST_F(League, AFailedRefreshKeepsTheRowsOfThePopUpAboutANewLeaguePlace) {
    StartInMenu();
    ASSERT_NO_FATAL_FAILURE(showNewPlace());
    // Keeps the row that was found before the refresh. The last check therefore asks for this very
    // object, not for a new one with the same name.
    const auto row = Find("LeagueLadderPopUp").FindBelow("Place 1");
    ASSERT_TRUE(row.Exists());
    Script("web_service", "refuses");
    LeaguesManager::Get()->RefreshData();
    // The refused request must have ended first, because the rows could be lost only when the
    // failure is handled.
    ASSERT_TRUE(StepUntil([] { return !LeaguesManager::Get()->IsFetching(); }));
    Wait(0.1f);
    EXPECT_TRUE(row.Exists());
}

TEST_F(League, ANewLeaguePlaceDoesntCountAsSeenIfAnotherPopUpHasOpenedFirst) {
    StartInMenu();
    havePlayed(5000);
    haveSeenPlace(40);
    // The pop-up about a new place opens by itself on the way back from a match, so the test plays
    // this way instead of calling `openPlacePopUp`.
    OpenMatch();
    Globals::SectionController->TransitionToSection(Logic::SectionType::FrontEnd, "Test");
    // Catches the time when the pop-up is already requested but still loading. The other pop-up
    // has to get in front just then.
    ASSERT_TRUE(StepUntil([] { return Globals::PopUps->GetPopUp(PopUpScreenType::LeaguesLadderPlaceChange)->IsLoading(); }, 30));
    Globals::PopUps->ShowInFront(PopUpScreenType::Waiting);
    Wait(2);
    EXPECT_TRUE(Globals::PopUps->IsShowing(PopUpScreenType::Waiting));
    EXPECT_EQ(LeaguesManager::Get()->GetPreviousPlace(), 40);
}

/// The reload opens the menu, which then shows the result.
TEST_F(League, TheResultStaysOpenIfItArrivesWhileTheSaveIsReloaded) {
    StartInMenu();
    havePlayed(50000);
    endWeek();
    // Waits until the result has arrived and no backup file of the save is left, so that the
    // reload below starts from a finished save.
    ASSERT_TRUE(StepUntil([] { return week().HasRewardToCollect() && !Globals::RemotePlayerData->HasBackUpFile(); }, 70));
    week().HasCollectedReward = true; // as if the result hadn't arrived yet
    open();
    Wait(1);
    ASSERT_TRUE(IsAt(FrontEndScreenType::SocialLeaderboard));
    // Slows the reload down, so that one second after its start the loading screen still covers
    // the game. The result can then arrive in the middle of the reload.
    Script("web_service.seconds", "2");
    reload();
    Wait(1);
    week().HasCollectedReward = false;
    const auto isCovered = [] { return Globals::LoadingScreenPresenter->IsActive(); };
    // Proves that the timing has worked: if the reload were already over, the test would check the
    // wrong case.
    ASSERT_TRUE(isCovered());
    ASSERT_TRUE(StepUntil([&] { return IsAt(FrontEndScreenType::LeagueReward) && !isCovered(); })) << Engine::Ui::Read();
    // The menu that the reload opens could still replace the result a little later, so the screen
    // is checked again after 3 s.
    Wait(3);
    EXPECT_TRUE(IsAt(FrontEndScreenType::LeagueReward));
}

namespace {

/// Replaces the web service's reply that contains the league's players.
struct StrangeLeague : League {
    using Reply = Engine::HttpReply;
    // Is called for each request, so a test can change the reply while the game runs. It must be
    // set before the first request, because calling an empty `std::function` throws an exception.
    std::function<Reply()> Answer;

    StrangeLeague() {
        AnswerAt("/api/tarvel/leaderboards/league/get", [this](const auto&) { return Answer(); });
    }
    // Returns a successful reply with this body, which arrives after `seconds`.
    static Reply text(const std::string& body, float seconds = 0) { return {Engine::HttpOutcome::Ok, 200, Engine::ToBytes(body), seconds}; }
    /// Returns a reply with `rows` players. The test's own player is in the middle.
    static std::string ladder(int rows) {
        std::string list;
        for (int place = 1; place <= rows; ++place) {
            // The middle is (rows + 1) / 2: place 25 of 50, 60 of 120 and 1 of 1. With 0 rows the
            // loop doesn't run, and the list stays empty. The player's ID is read from the save,
            // so the game must have a player by then.
            const auto id = place == (rows + 1) / 2 ? Logic::SavedHere<Logic::LocalPlayerDataModel>()->PlayerID : "P" + std::to_string(place);
            // The winnings fall with the place, so that they agree with the rank: with 50 rows,
            // the first player has 4900 coins and the last has 0.
            list += (place > 1 ? "," : "") + std::string(R"({"PlayerId":")") + id +
                    R"(","PlayerName":"Asha","CountryCode":"IN","CurrentWeeklyEarnings":)" + std::to_string(100 * (rows - place)) + R"(,"Rank":)" +
                    std::to_string(place) + R"(,"AvatarURI":"","CurrentMatchesPlayed":1,"Trophies":5})";
        }
        return R"({"Result":"Success","Data":{"League":[)" + list + "]}}";
    }
};

}

/// The late reply arrives while the rows for the newer one are created, which takes some frames.
TEST_F(StrangeLeague, ALateReplyDoesntReplaceANewerGlobalLeaderboard) {
    // Builds a reply in which all players have the same number of trophies. This number shows
    // which of the two replies is on the screen.
    const auto world = [](int trophies) {
        std::string rows;
        for (int rank = 1; rank <= 51; ++rank)
            rows += (rank > 1 ? "," : "") + std::string(R"({"PlayerId":"P)") + std::to_string(rank) + R"(","PlayerName":"Asha","CountryCode":"IN","Rank":)" +
                    std::to_string(rank) + R"(,"AvatarURI":"","Trophies":)" + std::to_string(trophies) + "}";
        return R"({"Result":"Success","Data":{"Top10":[)" + rows + R"(],"User":[)" + rows + "]}}";
    };
    Answer = [] { return text(ladder(50)); };
    int requests = 0;
    // The first reply arrives 2.05 s after its request. The second request follows about 1 s later
    // and takes 1 s, so its reply arrives at about 2 s, just before the older one.
    AnswerAt("/api/tarvel/leaderboards/globalnew/get",
             [&](const auto&) { return ++requests == 1 ? text(world(1), 2.05f) : text(world(2), 1); });
    StartInMenu();
    open();
    ASSERT_TRUE(Pressed("GlobalButton"));
    Wait(1);
    Globals::RemotePlayerData->Updated.Raise(); // requests the leaderboard again
    ASSERT_TRUE(StepUntil([] { return Find("LeaderboardListPanel").IsActiveInScene(); }));
    EXPECT_EQ(Find("LeaderboardListPanel").FindBelow("TrophiesText").Get<Engine::Text>()->Value(), "2");
    // Confirms that there were two requests. With just one, the test wouldn't have had a late
    // reply.
    EXPECT_EQ(requests, 2);
}

/// Both the first reply and later replies may be unusual. The screen must always show a ladder, or an error with a retry button. After an error, the
/// game also retries by itself.
TEST_F(StrangeLeague, AnUnusualReplyOfTheWebServiceNeverLeadsToAnEmptyLeagueScreen) {
    struct Case {
        const char* Name;
        std::function<Reply()> Answer;
        std::size_t Rows; // expected rows on the screen; 0: an error is shown instead
    };
    // Makes a function that builds the ladder at the time of the request, not here, where no game
    // has started yet and the player's ID isn't known.
    const auto send = [](int rows, float seconds = 0) { return [=] { return text(ladder(rows), seconds); }; };
    // The reply of "too late" doesn't arrive within the time of the test. The one of "cut off"
    // ends in the middle of the sixth player, so it isn't valid JSON.
    const Case cases[]{{"late", send(50, 6), 50}, {"too late", send(50, 1000), 0}, {"empty", send(0), 0}, {"failed", [] { return Reply{}; }, 0},
                       {"cut off", [] { return text(ladder(50).substr(0, 900)); }, 0}, {"one row", send(1), 1}, {"120 rows", send(120), 120}};
    // Doesn't use `havePlayed`, which waits until the league is active. With an unusual first
    // reply, this might not happen.
    const auto begin = [&] {
        StartInMenu();
        week().CurrentMatchesPlayed = 1;
        const auto save = Globals::RemotePlayerData->SaveAsync();
        ASSERT_TRUE(StepUntil([&] { return save->IsDeleted(); }));
        open();
    };
    const auto check = [&](const Case& one) {
        // Compares the exact number of rows, so a ladder that is only partly built doesn't pass.
        EXPECT_TRUE(StepUntil([&] { return one.Rows > 0 ? showsLadder() && rows() == one.Rows : shows("LeagueErrorPanel"); }, 45)) << rows();
        Wait(1);
        // Looks again after a second, so that an error which replaces the ladder late, or a ladder
        // which replaces the error, is noticed.
        EXPECT_EQ(shows("LeagueErrorPanel"), one.Rows == 0);
        Answer = send(50);
        // After a ladder, the test has to request the next one. After an error it does nothing,
        // because the game must retry by itself, for which the next line allows 90 s.
        if (one.Rows > 0) LeaguesManager::Get()->RefreshData();
        EXPECT_TRUE(StepUntil([] { return showsLadder() && rows() == 50; }, 90));
    };
    // First, the unusual reply is the first one of a newly started game, so nothing older can be
    // shown in its place.
    for (const auto& one : cases) {
        SCOPED_TRACE(std::string(one.Name) + " at first");
        Answer = one.Answer;
        begin();
        check(one);
        End();
    }
    // Now one game runs through all cases. It starts with a normal ladder of 50 rows, because the
    // last `check` has left that reply in `Answer`.
    begin();
    for (const auto& one : cases) {
        SCOPED_TRACE(std::string(one.Name) + " later");
        Answer = one.Answer;
        LeaguesManager::Get()->RefreshData();
        check(one);
    }
}

TEST_F(League, AReloadDoesntCloseTheResultAndItsBagOpensOnlyOnce) {
    StartInMenu();
    havePlayed(50000);
    open();
    endWeek();
    ASSERT_TRUE(WaitFor(FrontEndScreenType::LeagueReward, 70));
    // Reloads the save while the result is open and its bag not yet opened. This could close the
    // result or add the bag a second time.
    reload();
    Wait(1);
    leaveResult();
    // A reference to the list itself, so the check at the end sees its later state too.
    const auto& waiting = Globals::ScreenModels->GetDataModel<Logic::GachaRewardsScreenModel>()->GachaOpenings;
    EXPECT_EQ(waiting.size(), 1u);
    leaveBagTo(FrontEndScreenType::SocialLeaderboard);
    // A bag that is still waiting would open in the menu, so the test goes there and gives it 3 s.
    Logic::GotoFrontEndScreen(FrontEndScreenType::MainMenu);
    Wait(3);
    EXPECT_TRUE(IsAt(FrontEndScreenType::MainMenu)) << "the kit bag won in the league opens a second time";
    EXPECT_TRUE(waiting.empty());
}

/// The menu must not show both rewards at the same time.
TEST_F(League, AWonBagOpensInTheMenuBeforeTheResultOfAPurchase) {
    StartInMenu();
    havePlayed(50000);
    open();
    endWeek();
    ASSERT_TRUE(WaitFor(FrontEndScreenType::LeagueReward, 70));
    const auto bought = std::make_shared<Logic::PendingPurchaseData>("com.orvane.wendrocktarvel.hard1", 1, "FromStore");
    bought->UpdatePendingPurchaseDataHardCurrency(80);
    // The purchase is already authorised when it is added to the save, so its result and the bag
    // are both waiting when the menu opens.
    bought->UpdateState(Logic::PendingPurchaseDataState::Authorised);
    Logic::Saved<Logic::ShopDataModel>()->AddPendingPurchase(bought);
    Globals::RemotePlayerData->SaveAsync();
    Logic::GotoFrontEndScreen(FrontEndScreenType::MainMenu); // the result is closed before the bag was opened
    ASSERT_TRUE(WaitFor(FrontEndScreenType::GachaReward, 60)) << Engine::Ui::Read();
    // While the bag is shown, the result of the purchase must wait. It has to follow after the
    // bag, which the last check makes sure of.
    EXPECT_FALSE(Globals::PopUps->IsShowingPopUp());
    leaveBagTo(FrontEndScreenType::MainMenu);
    EXPECT_TRUE(WaitFor(PopUpScreenType::PurchaseConfirmation, 10)) << "the purchase has no result";
}

/// Kills the app at any moment from the end of the week until the bag is open.
TEST_F(League, TheLeaguePrizeIsGivenExactlyOnceNoMatterWhenTheAppIsKilled) {
    StartInMenu();
    havePlayed(50000);
    open();
    const auto coins = [] { return Globals::ConsumablesManager->GetSoftCurrencyAmount(); };
    const auto before = coins();
    // Starts before the week ends, so that the recorded moments include files from before the
    // result has arrived.
    Moments moments;
    endWeek();
    ASSERT_TRUE(WaitFor(FrontEndScreenType::LeagueReward, 70));
    leaveResult();
    Wait(3);
    const auto after = coins();
    ASSERT_GT(after, before);
    End();
    const auto look = [&](const Moment&) {
        if (!StepUntil(HasStarted, 60)) return 1;
        // Read before the wait below, so it tells whether the prize was already in the save when
        // the app was killed.
        const bool hasPrize = coins() == after;
        if (!hasPrize && coins() != before) return 2;
        // An early kill can come before the result has arrived, so the restarted game gets 70 s to
        // fetch it and to move the player from league 1 to 2.
        if (!StepUntil([] { return week().LeagueID == 2; }, 70)) return 3;
        // Exactly one of the two must be true. Coins received and a reward still to collect would
        // give the prize twice, neither of them would mean that it is lost.
        return week().HasRewardToCollect() == hasPrize ? 4 : 0;
    };
    // With the usual 4 kills, 42 moments give a step of 10, so the game restarts from the 10th,
    // 20th, 30th and 40th moment.
    StartAgainAfter(moments.Take(), KillsWanted("LEAGUE_KILLS", 4), look,
                    "1: the game doesn't start, 2: the number of coins is wrong, 3: the player is still in the old league, "
                    "4: the prize is given twice or never");
}
