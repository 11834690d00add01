/*
 * Drives the whole game through its screens, pop-ups and sections, and checks what is visible
 * after each step and what stays allocated at the end. The tests share `Shell`, whose helpers send
 * a request to the global controllers and then step the engine until the change has taken place.
 * Each test calls `StartInMenu` first, and `open` takes its number as a screen of the section that
 * is current at that moment, so `move` has to come before it when the section changes.
 */
#include "framework/screens/screen_controller.h"
#include "logic/screens/popups/message_pop_ups.h"
#include "logic/screens/popups/pop_ups.h"
#include "tests/journeys/game_fixture.h"
#include <malloc.h>

/// Exists only in builds with AddressSanitizer, whose memory `mallinfo2` doesn't count.
extern "C" std::size_t __sanitizer_get_current_allocated_bytes() __attribute__((weak));

using Engine::Scenes::Find;
using Engine::Ui::Press;
using Engine::Ui::StepUntil;
using Logic::FrontEndScreenType;
using Logic::Globals;
using Logic::PopUpScreenType;
using Logic::SectionType;

namespace {

// The weak declaration leaves the function's address null when no sanitizer is linked, so testing
// the address picks the counter that works in this build.
std::size_t allocated() { return __sanitizer_get_current_allocated_bytes ? __sanitizer_get_current_allocated_bytes() : mallinfo2().uordblks; }

/// Counts all `Transient` objects, except the timer that reloads the league until there is a leaderboard.
std::size_t living() {
    const auto all = Tech::Transient::IterateOverTransients<Tech::Transient>();
    // The timer is recognised by its name alone, so this text has to match the name that the timer
    // is created with.
    return static_cast<std::size_t>(std::ranges::count_if(all, [](const auto& one) { return one->Name != "League Data Model Refresh Timer"; }));
}

/// Helpers to open the screens, pop-ups and sections of the whole game.
struct Shell : GameTest {
    static OrvaneFramework::IScreenController& screens() { return *Globals::CurrentScreenController(); }
    static int active() { return screens().ActiveScreen()->ScreenID(); }
    static void open(int screen) {
        // A failed `ASSERT` leaves only this helper, not the test that called it, so later
        // failures in the same test can follow from the first one.
        const auto opened = Globals::SectionController->CurrentSection->TransitionToScreen(screen, false);
        ASSERT_TRUE(StepUntil([&] { return opened->IsDeleted(); })) << screen;
        ASSERT_EQ(active(), screen);
    }
    static Engine::SceneObject layer(const std::string& name) { return Find("WendrockMain/ScreenCanvas/" + name); }
    static int shown(const std::string& layerName) {
        int count = 0;
        // Adds 1 for each active direct child. Deeper descendants don't count, so a screen with
        // many parts is still one.
        for (const auto& child : layer(layerName).Children()) count += child.Active();
        return count;
    }
    void move(SectionType section) {
        Globals::SectionController->TransitionToSection(section, "Shell");
        // Checked without a step in between, so the loading screen has to appear together with the
        // request and not a frame later.
        EXPECT_TRUE(layer("LoadingScreen").IsActiveInScene())
            << "the loading screen isn't visible while the game changes between the menu, the match and the tutorial";
        ASSERT_TRUE(WaitFor(section));
    }
};

TEST_F(Shell, TheGameStartsInTheMenuAfterTheTutorial) {
    StartInMenu();
    End();
    // The second run uses `Start` and not `StartInMenu`, so it reaches the menu only through what
    // the first run has left behind.
    Start();
    EXPECT_TRUE(WaitFor(SectionType::FrontEnd)) << "the tutorial has started again, although the player has completed it";
}

TEST_F(Shell, EveryScreenOpensAndCanBeLeft) {
    StartInMenu();
    for (const auto type : Engine::AllOf<FrontEndScreenType>()) {
        SCOPED_TRACE(Engine::NameOf(type));
        if (type == FrontEndScreenType::MainMenu) continue;
        const double before = Engine::Clock::Uptime();
        // Must be read before `open`, which loads the screen. The minimum time below applies only
        // to screens that had to load; the others may open at once.
        const bool mustLoad = !screens().GetScreenPresenterOfType(static_cast<int>(type))->HasLoaded();
        open(static_cast<int>(type));
        if (mustLoad) {
            EXPECT_GE(Engine::Clock::Uptime() - before, 0.5) << "the loading overlay was visible for less than 0.5 s";
        }
        EXPECT_EQ(shown("Screens/Default"), 1);
        if (!screens().CanGoBackAScreen()) {
            // A screen without a way back is left explicitly, so that the next one is again opened
            // from the main menu.
            open(static_cast<int>(FrontEndScreenType::MainMenu));
            continue;
        }
        PressBack();
        EXPECT_EQ(active(), static_cast<int>(FrontEndScreenType::MainMenu));
    }
    for (const auto& [section, count] : {std::pair(SectionType::Game, Engine::AllOf<Logic::GameScreenType>().size()),
                                         {SectionType::Tutorial, Engine::AllOf<Logic::TutorialScreenType>().size()}}) {
        move(section);
        // Screens are numbered from 0 to `count - 1`, which requires that the values of both
        // enumerations have no gaps.
        for (std::size_t screen = 0; screen < count; ++screen) {
            open(static_cast<int>(screen));
            EXPECT_LE(shown("Screens/Default"), 1); // 0 if the screen shows nothing without a match
        }
    }
    move(SectionType::FrontEnd);
}

TEST_F(Shell, ScreensLoadInTheBackgroundWhileTheMenuIsOpen) {
    StartInMenu();
    Wait(3);
    for (const char* button : {"PlayButton", "CardsButton", "StoreButton", "ProfileButton", "HomeButton"}) {
        PressButton(button);
        EXPECT_FALSE(layer("ScreenLoader").Active()) << button;
    }
}

TEST_F(Shell, EveryPopUpOpensAndCloses) {
    StartInMenu();
    for (const auto type : Engine::AllOf<PopUpScreenType>()) {
        SCOPED_TRACE(Engine::NameOf(type));
        Globals::PopUps->Show(type);
        ASSERT_TRUE(WaitFor(type));
        Wait(0.5f);
        EXPECT_EQ(shown("PopUp"), 2) << "the pop-up and the shade behind it aren't the only two visible objects";
        if (const auto close = InPopUp("CloseButton"); Find(close)) {
            PressButton(close);
        } else {
            Globals::PopUps->DismissCurrentPopup(); // this pop-up has no close button
        }
        // The shade has to disappear too. If it stayed, the count for the next type would be 3
        // instead of 2.
        EXPECT_EQ(shown("PopUp"), 0);
    }
}

TEST_F(Shell, APopUpBlocksTapsOnTheScreenBehindIt) {
    StartInMenu();
    const auto popUp = Globals::PopUps->GetPopup<Logic::OkPopUpPresenter>();
    // The pop-up may still be loading, so `Value` is used only after `HasValueBeenSet` is true.
    ASSERT_TRUE(StepUntil([&] { return popUp->HasValueBeenSet; }));
    popUp->Value->SetUI("stadium_ready", "stadium_ready_description", "OK");
    Globals::PopUps->Show(popUp->Value);
    Wait(0.5f);
    const auto hit = Engine::Ui::At({20, 20});
    EXPECT_NE(hit.Path().find("/PopUp/"), std::string::npos) << hit.Path();
    const auto button = layer("PopUp").FindBelow("OKButton");
    Globals::PopUps->ShowInFront(PopUpScreenType::Waiting);
    // The button still exists behind the second pop-up, but a press must not reach it. Once the
    // front pop-up is dismissed, the same path works again and closes the first one.
    EXPECT_FALSE(Press(button.Path()));
    Globals::PopUps->DismissCurrentPopup();
    PressButton(button.Path());
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp);
}

TEST_F(Shell, TheBackKeyAsksBeforeItQuitsTheGame) {
    StartInMenu();
    PressBack();
    ASSERT_TRUE(WaitFor(PopUpScreenType::YesNo));
    const auto question = layer("PopUp").FindBelow("YesButton").Parent().Path();
    PressButton(question + "/NoButton");
    EXPECT_FALSE(Globals::PopUps->CurrentPopUp || Engine::App::IsQuitting());
    PressBack();
    // There is no `WaitFor` this time, so the question has to open at once when it is asked again.
    PressButton(question + "/YesButton");
    EXPECT_TRUE(Engine::App::IsQuitting());
}

TEST_F(Shell, AChangeOfSectionClosesAllPopUps) {
    StartInMenu();
    Globals::PopUps->Show(PopUpScreenType::OK);
    ASSERT_TRUE(WaitFor(PopUpScreenType::OK));
    move(SectionType::Game);
    EXPECT_EQ(shown("PopUp"), 0);
    Globals::PopUps->Show(PopUpScreenType::Go);
    EXPECT_TRUE(WaitFor(PopUpScreenType::Go)) << "no pop-up opens after a change of section";
}

TEST_F(Shell, AHundredChangesOfSectionLeakNoObjectsAndNoMemory) {
    StartInMenu();
    const auto around = [this] {
        move(SectionType::Game);
        // The section changes without waiting for this pop-up, so each round also covers a pop-up
        // that is interrupted while it opens.
        Globals::PopUps->Show(PopUpScreenType::OK);
        move(SectionType::Tutorial);
        move(SectionType::FrontEnd);
        open(static_cast<int>(FrontEndScreenType::Settings));
    };
    // Two rounds before the measurement load what is loaded once and then kept, which would
    // otherwise look like a leak.
    around();
    around();
    Wait(2); // until all requests are answered
    const auto before = living(), objects = Engine::Scenes::ObjectCount();
    const auto memory = allocated();
    constexpr std::size_t changes = 99;
    for (std::size_t done = 0; done < changes; done += 3) around(); // changes the section three times
    Wait(2);
    EXPECT_EQ(living(), before);
    EXPECT_EQ(Engine::Scenes::ObjectCount(), objects);
    // 99 changes may add up to 396,000 bytes, whereas the two counts above must match exactly.
    EXPECT_LT(allocated(), memory + changes * 4000) << "more than 4 KB were leaked by each change of section";
}

}
