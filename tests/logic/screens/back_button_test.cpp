/*
 * Checks what the phone's back key does to pop-ups, screens and the app itself. The fixture
 * creates the handler and counts its event; a test then opens pop-ups or screens, simulates the
 * key and looks at what is left. The key goes to the front pop-up first, then to the previous
 * screen, and in the main menu it leads to the question whether to quit. While a token from
 * `SetEventOnly` is held, the key raises the event instead.
 */
#include "engine/core/input.h"
#include "engine/scene/scenes.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/screens/back_button_handler.h"
#include "logic/screens/screen_types.h"
#include "tests/logic/screens/screens_fixture.h"

using namespace Logic;
using enum PopUpScreenType;

namespace {

struct BackButton : ScreensTest {
    BackButton() {
        Handler = New<BackButtonHandler>();
        On(Handler->OnBackButtonPressed, [this] { ++Heard; });
    }
    // Several frames pass, so that a pop-up opened by the key has loaded before the test looks for
    // it.
    static void press() {
        Engine::Input::Press(Engine::Key::Back);
        step(3);
    }
    void finishOnboarding() { remote<OnBoardingDataModel>()->OnBoardingState = OnBoardingStates::Tutorial_Complete; }
    int screen() const { return Screens->ActiveScreen()->ScreenID(); }

    Ref<BackButtonHandler> Handler;
    int Heard = 0;
};

TEST_F(BackButton, WhileATokenExistsTheBackKeyRaisesAnEventAndClosesNothing) {
    Screens->TransitionToScreen(1, false);
    popUps().Show(OK);
    step(2);
    // The key stays reserved until both tokens are released, so the test drops them one at a time.
    auto first = Handler->SetEventOnly(), second = Handler->SetEventOnly();
    press();
    EXPECT_EQ(Heard, 1);
    first.reset();
    press();
    EXPECT_EQ(Heard, 2);
    EXPECT_TRUE(popUps().IsShowing(OK)) << "the back key has closed a pop-up, although one of two tokens still reserved the key";
    second.reset();
    press();
    EXPECT_FALSE(popUps().CurrentPopUp);
    EXPECT_EQ(screen(), 1) << "one press of the back key has closed the pop-up and also left the screen";
    press();
    EXPECT_EQ(screen(), 0);
    EXPECT_EQ(Heard, 2);
    Globals::PopUps = nullptr; // as during the game's start: a key press must not cause an error
    press();
}

TEST_F(BackButton, TheBackKeyClosesAPopUpOnlyIfThePlayerMayCloseIt) {
    const auto tryAgain = get<TryAgainPopUpPresenter>();
    int refused = 0;
    On(tryAgain->NoPressed, [&refused] { ++refused; });
    popUps().Show(tryAgain);
    press();
    EXPECT_FALSE(popUps().CurrentPopUp);
    // Closing this pop-up with the back key counts as the answer No, so its listener must hear it
    // once.
    EXPECT_EQ(refused, 1);

    popUps().Show(OK);
    step(2);
    get<WaitingPopUpPresenter>();
    popUps().ShowInFront(Waiting);
    press();
    EXPECT_TRUE(popUps().IsShowing(Waiting)) << "the back key has closed a pop-up that the player must not close";
    // Uncovers the OK pop-up, which the player may close, so the same key works again.
    popUps().DismissCurrentPopup();
    press();
    EXPECT_FALSE(popUps().CurrentPopUp);
}

TEST_F(BackButton, TheBackKeyInTheMainMenuAsksWhetherToQuit) {
    press();
    EXPECT_FALSE(popUps().CurrentPopUp) << "the question whether to quit appeared during the tutorial";
    finishOnboarding();
    press();
    EXPECT_TRUE(popUps().IsShowing(YesNo));
    EXPECT_EQ(view(YesNo).Title, "exit_game");
    // The question doesn't pause the menu behind it, unlike a pop-up opened with `Show`.
    EXPECT_TRUE(isScreenRunning());
    // A second press closes the question and doesn't count as a Yes.
    press();
    EXPECT_FALSE(popUps().CurrentPopUp);
    press();
    view(YesNo).Declined.Raise();
    EXPECT_FALSE(popUps().CurrentPopUp || Engine::App::IsQuitting());
    press();
    view(YesNo).Confirmed.Raise();
    EXPECT_TRUE(Engine::App::IsQuitting());
}

TEST_F(BackButton, TheBackKeyIsIgnoredWhileAnotherScreenOpens) {
    finishOnboarding();
    // Builds the object `ScreenLoader` inside `ScreenCanvas` inside `WendrockMain`. While it is
    // active, the key is ignored; hiding it is enough to make the key work again.
    const auto cover = Engine::Scenes::Create("ScreenLoader", Engine::Scenes::Create("ScreenCanvas", Engine::Scenes::Create("WendrockMain")));
    press();
    EXPECT_FALSE(popUps().CurrentPopUp);
    cover.SetActive(false);
    press();
    EXPECT_TRUE(popUps().IsShowing(YesNo));
    Engine::Scenes::Clear();
}

TEST_F(BackButton, DuringAMatchTheBackKeyWorksOnlyOnTheSummaryScreen) {
    const int summary = static_cast<int>(GameScreenType::MatchSummary);
    open(SectionType::Game, {0, 3, summary});
    // The order of the pairs matters: the first leaves screen 3 active, which makes it the screen
    // that the summary goes back to in the second.
    for (const auto& [from, to] : {std::pair(3, 3), std::pair(summary, 3)}) {
        Screens->TransitionToScreen(from, false);
        press();
        EXPECT_EQ(screen(), to);
    }
    open(SectionType::Game, {summary});
    press(); // there is no previous screen
    EXPECT_EQ(screen(), summary);
    // In the tutorial, even the summary screen ignores the key, although there is an earlier
    // screen.
    open(SectionType::Tutorial, {0, summary});
    Screens->TransitionToScreen(summary, false);
    press();
    EXPECT_EQ(screen(), summary);
}

}
