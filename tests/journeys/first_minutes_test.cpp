// A new player's way from the icon to his first kit bag.
//   FIRST_MINUTES=2 build/debug/test_journeys --gtest_filter='FirstMinutes*'    comes back after a kill in each of its steps; the web service
//                                                                               takes that many seconds
#include "engine/core/settings.h"
#include "engine/ui/button.h"
#include "engine/ui/scroll_area.h"
#include "logic/data/models/gacha_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/gacha/gacha_slot_data.h"
#include "logic/meta/records/boxes.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/models/game_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/journeys/kills.h"
#include "view/game/sides/human_player_view.h"

using namespace Engine;
using Logic::Globals;
using States = Logic::OnBoardingStates;

namespace {

States state() { return Globals::RemotePlayerData ? Logic::Saved<Logic::OnBoardingDataModel>()->OnBoardingState : States::GameStart; }
std::string name() { return Logic::Saved<Logic::PlayerDataModel>()->PlayerName; }

struct FirstMinutes : GameTest {
    ~FirstMinutes() override {
        for (const char* key : {"script.content.failing", "script.web_service", "script.web_service.seconds"}) Config::Set(key, "");
    }

    /// The lesson that is open; none while there is nothing to read.
    static SceneObject lesson() {
        for (const char* screen : {"TutorialGameScreen", "OnBoardingMenuScreen"})
            if (const auto all = Scenes::Find(screen); all.Exists())
                for (const auto& one : all.Children())
                    if (one.IsActiveInScene() && one.Child("StateButton").Exists()) return one;
        return {};
    }
    static void touch(Vector2 at) {
        Input::TouchAt(at, TouchPhase::Began);
        App::Step(1 / 60.f);
        Input::TouchAt(at, TouchPhase::Ended);
        App::Step(1 / 60.f);
    }
    /// Everywhere but on the button, which stays the way on, and on the sign-ins.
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
    /// Follows what the game says, and nothing else.
    bool playUntil(States last, float seconds, bool touchesBeside) {
        float read = 0;
        for (float passed = 0; passed < seconds; passed += 1 / 60.f) {
            App::Step(1 / 60.f);
            if (Seen.empty() || Seen.back() != state()) Seen.push_back(state());
            if (state() >= last && !lesson().Exists() && Scenes::Find("MainMenu").Exists() && Scenes::Find("MainMenu").IsActiveInScene()) return true;
            if (const auto open = lesson(); open.Exists()) {
                if ((read += 1 / 60.f) < 1) continue;
                read = 0;
                if (touchesBeside) touchBeside(open);
                const auto button = open.Child("StateButton").Get<Button>();
                const auto before = state();
                if (!Ui::Press(button->Object().Path())) continue;
                if (lesson().Exists() && state() == before && open.Exists() && open.IsActiveInScene()) button->Clicked.Raise(); // a second touch
            } else if (static int frame = 0; ++frame % 30 == 0) {
                if (!Ui::Press("ContinueButton")) Ui::Press("NextButton");
            }
        }
        return false;
    }

    /// In the menu, after the first match.
    void startAtFirstBag() {
        StartInMenu();
        Logic::Saved<Logic::OnBoardingDataModel>()->UpdateOnBoardingState(States::MainMenu_1_OpenGachaPopup, false, false);
        Globals::RemotePlayerData->SaveAsync();
        Wait(1);
        End();
        Start();
    }
    static void leave(double seconds) {
        App::Pause(true);
        Clock::Advance(seconds);
        App::Pause(false);
    }

    std::vector<States> Seen;
};

TEST_F(FirstMinutes, LeadToTheMenuByTouchesAloneAndAreKept) {
    const char* pace = std::getenv("FIRST_MINUTES");
    Config::Set("script.web_service.seconds", pace ? pace : "0");
    Start();
    std::map<States, Moment> moments;
    std::string known;
    const auto watch = App::During(Phase::End, [&](float) {
        if (!Globals::RemotePlayerData || moments.contains(state())) return;
        moments[state()] = {static_cast<int>(state()), Moment::Read(Files::DataFolder())};
        if (state() == States::Tutorial_Match_Complete) known = name();
    });
    EXPECT_TRUE(playUntil(States::Tutorial_Complete, 300, true)) << "it takes less than five minutes, and ended at " << NameOf(state()) << "\n"
                                                                 << Ui::Read();
    EXPECT_TRUE(std::ranges::is_sorted(Seen));
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp) << "nothing else is in the way";
    EXPECT_TRUE(known.starts_with("Guest")) << known;
    EXPECT_TRUE(Scenes::Find("PlayButton").IsActiveInScene()); // a touch would still mean the button that has just gone there
    End();

    std::vector<Moment> kills;
    for (const auto& [step, moment] : moments)
        if (pace || step == States::PracticeLeftHit || step == States::Tutorial_Match_Complete || step == States::MainMenu_1_Bag_Wait ||
            step == States::Gacha_Reveal)
            kills.push_back(moment);
    const auto look = [&](const Moment& moment) {
        const bool isPlayed = moment.Frame > static_cast<int>(States::Tutorial_Match_Complete); // the disk is that of the first frame
        if (!Ui::StepUntil([] { return Globals::IsInitialised && Logic::CurrentSectionType() != Logic::SectionType::None; }, 60)) return 1;
        if (!name().starts_with("Guest")) return 2;
        if (moment.Frame < static_cast<int>(States::Tutorial_Match_Complete))
            return Logic::CurrentSectionType() == Logic::SectionType::Tutorial ? 0 : 3;
        if (!isPlayed) return 0; // either way
        if (Logic::CurrentSectionType() != Logic::SectionType::FrontEnd || name() != known) return 4;
        Wait(3);
        const auto first = std::ranges::count_if(Logic::Saved<Logic::GachaDataModel>()->Slots, [](const auto& slot) {
            return slot->GachaData && slot->GachaData->Box().BoxType == Logic::BoxTypes::Starter;
        });
        return first > 1 || (first == 0 && state() < States::Gacha_Reveal) ? 5 : 0;
    };
    StartAgainAfter(kills, kills.size(), look,
                    "which is the step; 1: the game doesn't open, 2: no guest's name, 3: the practice doesn't begin anew, 4: not his menu, 5: not one first bag");
}

TEST_F(FirstMinutes, WaitForTheFirstStadium) {
    Config::Set("script.content.failing", "Levels/Level_1");
    Start();
    ASSERT_TRUE(Ui::StepUntil([] { return Scenes::Find("InternetConnectivityPopup").IsActiveInScene(); }, 30));
    Config::Set("script.content.failing", "");
    Wait(1);
    const auto retry = Ui::Press(Scenes::Find("InternetConnectivityPopup").FindBelow("RetryButton").Path());
    EXPECT_TRUE(retry) << retry.InTheWay;
    EXPECT_TRUE(Ui::StepUntil([] { return lesson().Exists(); }, 30)) << Ui::Read();
    EXPECT_TRUE(Scenes::Find("BowledBall_Tutorial").Exists());
    Faults.clear();
}

TEST_F(FirstMinutes, GoOnWhenTheServiceIsBack) {
    Config::Set("script.web_service", "down");
    Start();
    const auto popUp = [] { return Scenes::Find("ServerIssuesPopup"); };
    for (int i = 0; i < 60 && !(popUp().Exists() && popUp().IsActiveInScene()); ++i) playUntil(States::Tutorial_Complete, 5, false);
    ASSERT_TRUE(popUp().Exists() && popUp().IsActiveInScene()) << NameOf(state());
    EXPECT_EQ(state(), States::Tutorial_Match_Complete) << "all before needs no service";
    Wait(31); // it gets some rest
    Config::Set("script.web_service", "");
    const auto retry = Ui::Press(popUp().FindBelow("RetryButton").Path());
    EXPECT_TRUE(retry) << retry.InTheWay;
    EXPECT_TRUE(playUntil(States::Tutorial_Complete, 120, false)) << NameOf(state()) << "\n" << Ui::Read();
    EXPECT_TRUE(Logic::SavedHere<Logic::LocalPlayerDataModel>()->RemoteDataSuccessfullySaved);
    Faults.clear();
}

TEST_F(FirstMinutes, ShowTheBagAgainWhenItsPopUpWasClosed) {
    startAtFirstBag();
    for (int i = 0; i < 2; ++i) {
        ASSERT_TRUE(Ui::StepUntil([] { return lesson().Exists() && lesson().Name() == "UnlockGacha"; }, 30)) << Ui::Read();
        EXPECT_FALSE(Scenes::Find("WendrockMain/ScreenCanvas/LoadingScreen").IsActiveInScene()) << "the lesson lies above it";
        Wait(0.5f);
        ASSERT_TRUE(Ui::Press(lesson().Child("StateButton").Path()));
        ASSERT_TRUE(Ui::StepUntil([] { return lesson().Name() == "UnlockGachaPopup"; }, 5));
        Wait(0.5f);
        if (i == 0) PressBack();
        else EXPECT_TRUE(Ui::Press(Scenes::Find("KitBagContentsPopUp").FindBelow("CloseButton").Path()));
    }
    Globals::PopUps->Show(Logic::PopUpScreenType::Waiting); // came first, and the bag's is refused
    ASSERT_TRUE(Ui::StepUntil([] { return Globals::PopUps->IsShowingPopUp() && lesson().Name() == "UnlockGacha"; }, 5));
    lesson().Child("StateButton").Get<Button>()->Clicked.Raise();
    EXPECT_EQ(state(), States::MainMenu_1_OpenGachaPopup);
    Globals::PopUps->DismissCurrentPopup();
    EXPECT_TRUE(playUntil(States::Tutorial_Complete, 60, false)) << NameOf(state()) << "\n" << Ui::Read();
}

/// The last lesson speaks of new cards. It makes room for them when they come, and Cards opens where they are.
TEST_F(FirstMinutes, ShowTheFirstNewCards) {
    startAtFirstBag();
    for (const char* step : {"UnlockGacha", "UnlockGachaPopup", "ReadyForGacha"}) {
        ASSERT_TRUE(Ui::StepUntil([&] { return lesson().Exists() && lesson().Name() == step; }, 60)) << step << "\n" << Ui::Read();
        Wait(0.5f);
        ASSERT_TRUE(Ui::Press(lesson().Child("StateButton").Path())) << step;
    }
    const auto bubble = Scenes::Find("OnBoardingMenuScreen").Child("GachaReveal");
    const auto next = Scenes::Find("GachaRewardsScreen").Child("NextButton");
    ASSERT_TRUE(Ui::StepUntil([&] { return next.IsActiveInScene(); }));
    Wait(2);
    EXPECT_TRUE(bubble.IsActiveInScene());
    ASSERT_TRUE(Ui::Press(next.Path()));
    Wait(1);
    EXPECT_FALSE(bubble.IsActiveInScene()) << "it covers what is counted there";
    EXPECT_EQ(state(), States::Gacha_Reveal);

    EXPECT_TRUE(playUntil(States::Tutorial_Complete, 60, false)) << NameOf(state()) << "\n" << Ui::Read();
    Wait(1);
    if (Globals::PopUps->IsShowingPopUp()) PressBack(); // a cup runs
    Wait(1);
    const auto pressed = Ui::Press("CardsButton");
    ASSERT_TRUE(pressed) << pressed.InTheWay;
    Wait(1);
    EXPECT_LT(Scenes::Find("CardsScreen").Child("Cards").Get<ScrollArea>()->ScrollPosition().Y, 1) << "he sees nothing but the team";
}

TEST_F(FirstMinutes, GoOnForWhoWasCalledAway) {
    Start();
    ASSERT_TRUE(Ui::StepUntil([] { return lesson().Exists(); }, 30));
    for (const float until : {12.f, 26.f, 55.f}) { // a ball, a lobby, a pick
        playUntil(States::Tutorial_Complete, until - static_cast<float>(Seen.size()), false);
        leave(45);
    }
    EXPECT_TRUE(playUntil(States::Tutorial_Complete, 300, false)) << NameOf(state()) << "\n" << Ui::Read();
}

/// Nobody hurries a new player: his first match has all its balls, also when he is called away while it gets ready.
TEST_F(FirstMinutes, TakeNoBallsFromWhoWasCalledAway) {
    Start();
    const auto player = [] {
        const auto runner = Globals::ScreenModels ? Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner : nullptr;
        return runner ? std::dynamic_pointer_cast<View::HumanPlayerView>(runner->HumanPlayerView) : nullptr;
    };
    const auto getsReady = [&] {
        const auto clock = player() ? player()->TotalCharacterSelectionTimer : nullptr;
        return clock && !clock->IsDeleted() && clock->Name == "Wait for Over Start Timer"; // for 3 s
    };
    for (int i = 0; i < 100 && !getsReady(); ++i) playUntil(States::Tutorial_Complete, 2, false);
    ASSERT_TRUE(getsReady()) << NameOf(state());
    leave(50);
    playUntil(States::Tutorial_Complete, 5, false);
    EXPECT_LT(player()->TotalOverTimer->ElapsedTimeInSeconds(), 10);
}

}
