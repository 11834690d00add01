// Tests a new player's first minutes, from the start of the app to his first kit bag.
//   FIRST_MINUTES=2 build/debug/test_journeys --gtest_filter='FirstMinutes*'    kills the app in every step; the web service responds after 2 s
#include "engine/ui/button.h"
#include "engine/ui/scroll_area.h"
#include "logic/data/models/gacha_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/gacha/gacha_slot_data.h"
#include "logic/leagues/leagues_manager.h"
#include "logic/meta/records/boxes.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/journeys/kills.h"
#include "tests/journeys/match_fixture.h"

using namespace Engine;
using Logic::Globals;
using States = Logic::OnBoardingStates;

namespace {

States state() { return Globals::RemotePlayerData ? Logic::Saved<Logic::OnBoardingDataModel>()->OnBoardingState : States::GameStart; }
std::string name() { return Logic::Saved<Logic::PlayerDataModel>()->PlayerName; }

struct FirstMinutes : MatchFixture {
    /// Returns the open lesson, or an empty object.
    static SceneObject lesson() {
        for (const char* screen : {"TutorialGameScreen", "OnBoardingMenuScreen"})
            if (const auto all = Scenes::Find(screen); all.Exists())
                for (const auto& one : all.Children())
                    if (one.IsActiveInScene() && one.Child("StateButton").Exists()) return one;
        return {};
    }
    static bool isLessonOpen(const std::string& name) {
        const auto open = lesson();
        return open.Exists() && open.Name() == name;
    }
    static void touch(Vector2 at) {
        Input::TouchAt(at, TouchPhase::Began);
        App::Step(1 / 60.f);
        Input::TouchAt(at, TouchPhase::Ended);
        App::Step(1 / 60.f);
    }
    /// Taps all over the screen, except on the lesson's button and the sign-in panel. None of these taps may continue the lesson.
    static void touchBeside(const SceneObject& lesson) {
        const auto before = state();
        const auto button = lesson.Child("StateButton");
        const auto size = Display().Size;
        for (const float x : {0.06f, 0.3f, 0.5f, 0.7f, 0.94f})
            for (const float y : {0.08f, 0.5f, 0.92f}) {
                const Vector2 at{x * size.X, y * size.Y};
                const auto hit = Ui::At(at);
                if (hit.Exists() && (hit.Path().starts_with(button.Path()) || hit.Path().find("LoginPanel") != std::string::npos)) continue;
                touch(at);
                ASSERT_EQ(state(), before) << x << " " << y;
            }
        ASSERT_TRUE(button.IsActiveInScene()) << NameOf(before);
    }
    /// Presses the buttons of lessons and results, until the tutorial is complete and the main menu is open. Returns false if that takes longer than
    /// `seconds`. A lesson's button is pressed only after 1 s, so `seconds` must be longer. `touchesBeside`: also taps beside each button.
    bool play(float seconds, bool touchesBeside = false) {
        float read = 0; // how long lessons have been shown since the last press, in seconds
        int frame = 0;
        for (float passed = 0; passed < seconds; passed += 1 / 60.f) {
            App::Step(1 / 60.f);
            if (Seen.empty() || Seen.back() != state()) Seen.push_back(state());
            if (state() >= States::Tutorial_Complete && !lesson().Exists() && IsShown("MainMenu")) return true;
            if (const auto open = lesson(); open.Exists()) {
                if ((read += 1 / 60.f) < 1) continue;
                read = 0;
                if (touchesBeside) touchBeside(open);
                const auto button = open.Child("StateButton").Get<Button>();
                const auto before = state();
                if (!Ui::Press(button->Object().Path())) continue;
                // a double tap mustn't stop the tutorial
                if (state() == before && open.Exists() && open.IsActiveInScene()) button->Clicked.Raise();
            } else if (++frame % 30 == 0) {
                if (!Ui::Press("ContinueButton")) Ui::Press("NextButton");
            }
        }
        return false;
    }

    /// Starts in the menu, at this step of the tutorial.
    void startAt(States step) {
        StartInMenu();
        Logic::Saved<Logic::OnBoardingDataModel>()->UpdateOnBoardingState(step, false, false);
        Globals::RemotePlayerData->SaveAsync();
        Wait(1);
        End();
        Start();
    }

    std::vector<States> Seen;
};

TEST_F(FirstMinutes, ANewPlayerReachesTheMenuByTapsAndKeepsHisProgressIfTheAppIsKilled) {
    const char* pace = std::getenv("FIRST_MINUTES");
    Script("web_service.seconds", pace ? pace : "0");
    Start();
    std::map<States, Moment> moments;
    std::string known;
    const auto watch = App::During(Phase::End, [&](float) {
        if (!Globals::RemotePlayerData || moments.contains(state())) return;
        // instead of the frame, the moment contains the step, which `look` needs
        moments[state()] = {static_cast<int>(state()), Moment::Read(Files::DataFolder())};
        if (state() == States::Tutorial_Match_Complete) known = name();
    });
    EXPECT_TRUE(play(300, true)) << "the first kit bag wasn't opened within five minutes; last step: " << NameOf(state()) << "\n" << Ui::Read();
    EXPECT_TRUE(std::ranges::is_sorted(Seen)) << "the tutorial has returned to an earlier step";
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp) << "a pop-up covers the menu after the tutorial";
    EXPECT_TRUE(known.starts_with("Guest")) << known;
    // The test doesn't press this button: after a pressed button has disappeared, taps at its place are ignored for 0.25 s.
    EXPECT_TRUE(Scenes::Find("PlayButton").IsActiveInScene());
    End();

    // to save time, the usual test kills the app only in a lesson, at the end of the first match, and before and after the first bag is opened
    const std::set usual{States::PracticeLeftHit, States::Tutorial_Match_Complete, States::MainMenu_1_Bag_Wait, States::Gacha_Reveal};
    std::vector<Moment> kills;
    for (const auto& [step, moment] : moments)
        if (pace || usual.contains(step)) kills.push_back(moment);
    const auto look = [&](const Moment& moment) {
        const auto step = static_cast<States>(moment.Frame);
        if (!Ui::StepUntil(HasStarted, 60)) return 1;
        if (!name().starts_with("Guest")) return 2;
        if (step < States::Tutorial_Match_Complete) return Logic::CurrentSectionType() == Logic::SectionType::Tutorial ? 0 : 3;
        if (step == States::Tutorial_Match_Complete) return 0; // this step may not be saved yet, so the lessons or the menu may open
        if (Logic::CurrentSectionType() != Logic::SectionType::FrontEnd || name() != known) return 4;
        Wait(3);
        const auto first = std::ranges::count_if(Logic::Saved<Logic::GachaDataModel>()->Slots, [](const auto& slot) {
            return slot->GachaData && slot->GachaData->Box().BoxType == Logic::BoxTypes::Starter;
        });
        return first > 1 || (first == 0 && state() < States::Gacha_Reveal) ? 5 : 0;
    };
    StartAgainAfter(kills, kills.size(), look,
                    "here, the frame is the number of the tutorial's step; 1: the game doesn't start, 2: the player has no guest name, "
                    "3: the lessons don't start again, 4: the menu isn't open, or the name has changed, 5: not exactly one first bag");
}

/// A player who signs in during the first lesson is in a league before his first match.
TEST_F(FirstMinutes, TheLeaderboardContainsTheFirstMatchOfAPlayerWhoHasSignedInBefore) {
    Start();
    ASSERT_TRUE(Ui::StepUntil([] { return lesson().Exists(); }, 30));
    Wait(1);
    PressButton("GamesServiceLoginButton");
    const auto& leagues = *Logic::LeaguesManager::Get();
    ASSERT_TRUE(Ui::StepUntil([&] { return !leagues.LeaguePlayerData.empty(); }, 30));
    ASSERT_TRUE(play(300)) << NameOf(state()) << "\n" << Ui::Read();
    Wait(2);
    const auto own = std::ranges::find_if(leagues.LeaguePlayerData, [](const auto& row) { return row->IsPlayer; });
    ASSERT_NE(own, leagues.LeaguePlayerData.end());
    EXPECT_EQ((*own)->CurrentMatchesPlayed, 1);
}

TEST_F(FirstMinutes, AFailedDownloadOfTheFirstStadiumCanBeRetried) {
    Script("content.failing", "Levels/Level_1");
    Start();
    ASSERT_TRUE(Ui::StepUntil([] { return Scenes::Find("InternetConnectivityPopup").IsActiveInScene(); }, 30));
    Script("content.failing", "");
    Wait(1);
    PressButton(Scenes::Find("InternetConnectivityPopup").FindBelow("RetryButton").Path());
    EXPECT_TRUE(Ui::StepUntil([] { return lesson().Exists(); }, 30)) << Ui::Read();
    Faults.clear();
}

TEST_F(FirstMinutes, TheLessonsUseTheirOwnBallTemplate) {
    Start();
    ASSERT_TRUE(Ui::StepUntil([] { return lesson().Exists(); }, 30));
    EXPECT_TRUE(Scenes::Find("BowledBall_Tutorial").Exists());
}

TEST_F(FirstMinutes, TheTutorialContinuesWhenTheWebServiceIsAvailableAgain) {
    Script("web_service", "down");
    Start();
    for (int i = 0; i < 60 && !IsShown("ServerIssuesPopup"); ++i) play(5);
    ASSERT_TRUE(IsShown("ServerIssuesPopup")) << NameOf(state());
    EXPECT_EQ(state(), States::Tutorial_Match_Complete)
        << "the unavailable web service has stopped the tutorial at another step than the end of the first match";
    Wait(31); // the button is locked for 30 s
    Script("web_service", "");
    PressButton(Scenes::Find("ServerIssuesPopup").FindBelow("RetryButton").Path());
    EXPECT_TRUE(play(120)) << NameOf(state()) << "\n" << Ui::Read();
    EXPECT_TRUE(Logic::SavedHere<Logic::LocalPlayerDataModel>()->RemoteDataSuccessfullySaved);
    Faults.clear();
}

TEST_F(FirstMinutes, TheTutorialPointsToTheFirstBagAgainIfTheBagsPopUpWasClosed) {
    startAt(States::MainMenu_1_OpenGachaPopup);
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(Ui::StepUntil([] { return isLessonOpen("UnlockGacha"); }, 30)) << Ui::Read();
        EXPECT_FALSE(Scenes::Find("WendrockMain/ScreenCanvas/LoadingScreen").IsActiveInScene())
            << "the loading screen is still open behind the lesson";
        Wait(0.5f);
        ASSERT_TRUE(Pressed(lesson().Child("StateButton").Path()));
        ASSERT_TRUE(Ui::StepUntil([] { return isLessonOpen("UnlockGachaPopup"); }, 5));
        Wait(0.5f);
        if (i == 0) PressBack();
        else PressButton(Scenes::Find("KitBagContentsPopUp").FindBelow("CloseButton").Path());
    }
    Globals::PopUps->Show(Logic::PopUpScreenType::Waiting); // while this pop-up is open, the bag's pop-up can't open
    ASSERT_TRUE(Ui::StepUntil([] { return Globals::PopUps->IsShowingPopUp() && isLessonOpen("UnlockGacha"); }, 5));
    lesson().Child("StateButton").Get<Button>()->Clicked.Raise();
    EXPECT_EQ(state(), States::MainMenu_1_OpenGachaPopup);
    Globals::PopUps->DismissCurrentPopup();
    EXPECT_TRUE(play(60)) << NameOf(state()) << "\n" << Ui::Read();
}

/// The player was offline during his first match. When he gets his id, his save is sent and then reloaded.
TEST_F(FirstMinutes, TheLessonsAboutTheFirstBagContinueIfThePlayerGetsHisIdMeanwhile) {
    const auto hasId = [] { return Logic::SavedHere<Logic::LocalPlayerDataModel>()->HasPlayerID(); };
    Script("web_service", "down");
    Set("debug.DisableTutorial", "true");
    Start();
    ASSERT_TRUE(Ui::StepUntil([] { return Scenes::Find("ServerIssuesPopup").IsActiveInScene(); }, 60));
    Set("debug.DisableTutorial", "");
    Logic::Saved<Logic::OnBoardingDataModel>()->UpdateOnBoardingState(States::MainMenu_1_OpenGachaPopup, false, false);
    Globals::RemotePlayerData->SaveAsync();
    End();

    Script("web_service", "");
    Script("web_service.seconds", "2");
    Start();
    ASSERT_TRUE(Ui::StepUntil([&] { return lesson().Exists() && hasId(); }, 60)) << Ui::Read();
    Wait(0.5f); // until the save is being sent
    ASSERT_TRUE(Pressed(lesson().Child("StateButton").Path()));
    Wait(6); // until the save has been reloaded
    EXPECT_TRUE(isLessonOpen("UnlockGachaPopup")) << Ui::Read();
    EXPECT_TRUE(play(60)) << NameOf(state()) << "\n" << Ui::Read();
}

/// The last lesson explains new cards. It must disappear when the cards are revealed, and the card screen must open scrolled to them.
TEST_F(FirstMinutes, TheTutorialDoesntCoverTheFirstNewCardsAndTheCardListIsScrolledToThem) {
    startAt(States::MainMenu_1_OpenGachaPopup);
    for (const char* step : {"UnlockGacha", "UnlockGachaPopup", "ReadyForGacha"}) {
        ASSERT_TRUE(Ui::StepUntil([&] { return isLessonOpen(step); }, 60)) << step << "\n" << Ui::Read();
        Wait(0.5f);
        ASSERT_TRUE(Pressed(lesson().Child("StateButton").Path())) << step;
    }
    const auto bubble = Scenes::Find("OnBoardingMenuScreen").Child("GachaReveal");
    const auto next = Scenes::Find("GachaRewardsScreen").Child("NextButton");
    ASSERT_TRUE(Ui::StepUntil([&] { return next.IsActiveInScene(); }));
    Wait(2);
    EXPECT_TRUE(bubble.IsActiveInScene());
    ASSERT_TRUE(Pressed(next.Path()));
    Wait(1);
    EXPECT_FALSE(bubble.IsActiveInScene()) << "the tutorial's text covers the contents of the first kit bag";
    EXPECT_EQ(state(), States::Gacha_Reveal);

    EXPECT_TRUE(play(60)) << NameOf(state()) << "\n" << Ui::Read();
    Wait(1);
    if (Globals::PopUps->IsShowingPopUp()) PressBack(); // a cup may be announced
    Wait(1);
    PressButton("CardsButton");
    Wait(1);
    EXPECT_LT(Scenes::Find("CardsScreen").Child("Cards").Get<ScrollArea>()->ScrollPosition().Y, 1)
        << "the list of cards isn't scrolled to the new cards when it opens";
}

TEST_F(FirstMinutes, TheLoadingScreenIsntCoveredByALessonIfTheAppWasClosedWhileTheFirstBagWasOpen) {
    startAt(States::Gacha_Reveal);
    EXPECT_FALSE(Ui::StepUntil([] { return IsShown("OnBoardingMenuScreen/GachaReveal"); }, 5));
    EXPECT_EQ(state(), States::Tutorial_Complete);
}

TEST_F(FirstMinutes, TheTutorialContinuesAfterTheAppWasInTheBackground) {
    Start();
    ASSERT_TRUE(Ui::StepUntil([] { return lesson().Exists(); }, 30));
    // he leaves the app during a ball, in the lobby, and after he has picked a bowler
    for (const auto step : {States::PracticeRightHit, States::Tutorial_Match_Start, States::OverInterstitialBowlerWait}) {
        for (int i = 0; i < 100 && state() < step; ++i) play(1.5f);
        ASSERT_EQ(state(), step) << NameOf(state());
        BeAway(45);
    }
    EXPECT_TRUE(play(300)) << NameOf(state()) << "\n" << Ui::Read();
}

/// The player leaves the app while the first over of his first match is being prepared.
TEST_F(FirstMinutes, NoBallOfTheFirstMatchIsMissedWhileTheAppIsInTheBackground) {
    Start();
    ASSERT_TRUE(Ui::StepUntil(HasStarted, 30));
    const auto getsReady = [] {
        const auto clock = Player() ? Player()->TotalCharacterSelectionTimer : nullptr;
        return clock && !clock->IsDeleted() && clock->Name == "Wait for Over Start Timer"; // this timer runs for 3 s
    };
    for (int i = 0; i < 100 && !getsReady(); ++i) play(2);
    ASSERT_TRUE(getsReady()) << NameOf(state());
    BeAway(50);
    play(5);
    EXPECT_LT(Player()->TotalOverTimer->ElapsedTimeInSeconds(), 10) << "the over has begun while the player was away";
}

}
