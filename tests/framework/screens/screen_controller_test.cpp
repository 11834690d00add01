/*
 * Runs a `ScreenController` frame by frame with scripted screens and checks its stack of open
 * screens, its loading overlay and the futures it returns. A future is deleted when its transition
 * is over, and `HasValueBeenSet` tells whether the screen was opened. Tests read the outcome from
 * `Story`, from `stack()` and from the flags of the views. A transition to a loaded screen
 * completes within the call, so tests that begin with `loadAll` can open several screens without a
 * step in between.
 */
#include "engine/scene/scenes.h"
#include "tests/framework/screens/scripted_screens.h"

using namespace Scripted;
namespace Scenes = Engine::Scenes;

namespace {

// The controller and the screens from the factory are dependants of `Owner`, so deleting `Owner`
// removes them like the parts of a real section.
struct Screens : Test, Engine::Listener {
    Screens() {
        Owner = New<Tech::Transient>("Owner");
        Stack = Owner->AddDependant(New<ScreenController>(*Controller, std::vector{0, 1, 2}, std::make_shared<Factory>(*Owner)));
        // The inner calls run first, so `ScreenLoader` is created last, and it is the object kept
        // in `Overlay`. The tests don't hand it to the controller; they only watch whether it gets
        // switched on and off.
        Overlay = Scenes::Create("ScreenLoader", Scenes::Create("ScreenCanvas", Scenes::Create("WendrockMain")));
        Overlay.SetActive(false);
    }
    // Scene objects aren't owned by the fixture, so without this they would still be there in the
    // next test.
    ~Screens() override { Scenes::Clear(); }

    // Asks the controller on each call, because a deleted or failed screen is replaced by a new
    // presenter. Don't keep the reference across such a change. A presenter of another type throws
    // `std::bad_cast`.
    Screen& screen(int id) { return dynamic_cast<Screen&>(*Stack->GetScreenPresenterOfType(id)); }
    void loadAll() {
        const auto loading = Stack->LoadAllScreens();
        // Gives up after 100 steps, which is about ten seconds, so that loading that never ends
        // can't hang the test.
        for (int i = 0; i < 100 && !loading->IsDeleted(); ++i) step(0.1f);
    }
    /// The ids of the opened screens, the active one last.
    std::string stack() const {
        std::string text;
        for (const auto& one : Stack->Screens()) text += std::to_string(one->ScreenID());
        return text;
    }

    Ref<Tech::Transient> Owner; // stands for the section
    Ref<ScreenController> Stack;
    Engine::SceneObject Overlay;
};

TEST_F(Screens, AScreenOpensOnceItHasLoadedButAtTheEarliestAfterHalfASecond) {
    // A load of 0.1 s is stretched to the minimum of 0.5 s, while a load of 1 s already exceeds it
    // and isn't prolonged.
    for (const auto& [id, load, needed] : {std::tuple{0, 0.1f, 0.5f}, {1, 1.0f, 1.0f}}) {
        screen(id).View->LoadSeconds = load;
        const auto before = Stack->ActiveScreen();
        const auto opened = Stack->TransitionToScreen(id, false);
        float waited = 0;
        // 0.03125 is 1/32, which a float holds exactly, so the sum of the waiting time has no
        // rounding error.
        for (; !opened->IsDeleted() && waited < 3; waited += 0.03125f) {
            EXPECT_TRUE(Overlay.Active());
            EXPECT_EQ(Stack->ActiveScreen(), before);
            step();
        }
        EXPECT_GE(waited, needed);
        EXPECT_LT(waited, needed + 0.2f);
        EXPECT_FALSE(Overlay.Active());
        EXPECT_EQ(opened->Value, Stack->ActiveScreen());
        const auto again = Stack->TransitionToScreen(id, false);
        EXPECT_TRUE(again->HasValueBeenSet) << "a transition to a screen that is already open didn't end immediately";
    }
    // The repeated transitions have left no trace: each screen was entered once.
    EXPECT_EQ(Story, "+0-0+1");
}

TEST_F(Screens, ATransitionWaitsForAScreenThatIsAlreadyLoading) {
    screen(0).View->LoadSeconds = 0.6f;
    Stack->LoadAllScreens();
    const auto opened = Stack->TransitionToScreen(0, false);
    // After 0.9 s, the screen has been loaded since 0.6 s, but the checks come at 0.5 s and 1 s.
    // The five steps further below go past the second one.
    step(0.1f, 9);
    EXPECT_TRUE(screen(0).HasLoaded());
    EXPECT_FALSE(opened->HasValueBeenSet) << "the controller didn't wait for its next check; a check every half second is agreed";
    step(0.1f, 5);
    EXPECT_TRUE(opened->HasValueBeenSet);
    EXPECT_FALSE(Overlay.Active());
}

TEST_F(Screens, AScreenThatFailsToLoadIsntOpened) {
    Stack->TransitionToScreen(0, false);
    step(0.1f, 9);
    screen(1).View->Fails = true;
    // Two callers wait for the same screen, and both futures have to end when it fails.
    const auto opened = Stack->TransitionToScreen(1, false), other = Stack->TransitionToScreen(1, false);
    EXPECT_THROW(step(0.1f, 9), std::runtime_error);
    // The exception can cut the previous call short, so more frames are needed for the controller
    // to end the transitions.
    step(0.1f, 9);
    EXPECT_TRUE(opened->IsDeleted() && other->IsDeleted()) << "callers still wait for a screen that has failed to load";
    EXPECT_FALSE(opened->HasValueBeenSet || other->HasValueBeenSet);
    EXPECT_EQ(stack(), "0");
    EXPECT_FALSE(Overlay.Active());
    Stack->TransitionToScreen(1, false); // creates the screen again, this time without a fault
    step(0.1f, 9);
    EXPECT_EQ(stack(), "01") << "a screen that once failed to load can't be opened later";
}

TEST_F(Screens, ATransitionEndsEvenIfEnteringTheScreenFails) {
    screen(0).View->FailsToEnter = true;
    const auto opened = Stack->TransitionToScreen(0, false);
    // Unlike a failure to load, an exception from `EnteredScreen` mustn't come out of `step`, as
    // it would fail the test here.
    step(0.1f, 9);
    EXPECT_TRUE(opened->IsDeleted());
    EXPECT_FALSE(opened->HasValueBeenSet);
    EXPECT_FALSE(Overlay.Active());
}

TEST_F(Screens, ScreensOpenOnTopOfEachOtherAndCloseInReverseOrder) {
    loadAll();
    int forward = 0, back = 0;
    On(Stack->TransitionedToNewScreen, [&] { ++forward; });
    On(Stack->TransitionedBackAScreen, [&] { ++back; });
    const auto open = [this](std::initializer_list<int> ids) {
        for (const int id : ids) Stack->TransitionToScreen(id, false);
    };
    EXPECT_FALSE(Stack->CanGoBackAScreen());
    // The second 2 asks for the active screen, so there are only three transitions to count.
    open({0, 1, 2, 2});
    EXPECT_EQ(Story, "+0-0+1-1+2") << "a transition to the active screen has entered this screen again";
    EXPECT_EQ(forward, 3);
    screen(1).BackEnabled = false;
    // Screens 0, 1 and 2 are open. As screen 1 allows no return, one call closes both 2 and 1, yet
    // sends the signal once. After that, nothing lies below screen 0, and the next call throws.
    Stack->TransitionBackAScreen();
    EXPECT_EQ(stack(), "0") << "going back didn't skip a screen that doesn't allow a return";
    EXPECT_EQ(back, 1);
    EXPECT_THROW(Stack->TransitionBackAScreen(), std::logic_error);

    screen(1).BackEnabled = true;
    // Screen 0 is already at the bottom and is opened a second time, which gives "010". Going back
    // removes only the upper one.
    open({1, 0});
    EXPECT_TRUE(Stack->CanGoBackAScreen());
    Stack->TransitionBackAScreen();
    EXPECT_EQ(stack(), "01");
    screen(0).BackEnabled = false;
    EXPECT_FALSE(Stack->CanGoBackAScreen()) << "going back is possible, although no screen below allows it";
    EXPECT_THROW(Stack->TransitionBackAScreen(), std::logic_error);
    EXPECT_EQ(stack(), "01") << "a failed attempt to go back has changed the open screens";
}

TEST_F(Screens, ATransitionCanCloseAllOtherScreensWhichStayLoaded) {
    loadAll();
    for (const int id : {0, 1}) Stack->TransitionToScreen(id, false);
    // `true` empties the stack below the new screen. The closed screens are paused and hidden but
    // not deleted, so they can open again without loading.
    Stack->TransitionToScreen(2, true);
    EXPECT_EQ(stack(), "2");
    EXPECT_TRUE(screen(0).HasLoaded());
    EXPECT_EQ(screen(0).ServiceState(), Tech::Service::State::Paused);
    EXPECT_FALSE(screen(0).View->IsShown);
}

// The exception comes from the call itself, not through the future.
TEST_F(Screens, ATransitionToAnUnknownScreenThrows) { EXPECT_THROW(Stack->TransitionToScreen(7, false), std::out_of_range); }

TEST_F(Screens, ALoadedScreenHandlesInputUnlessItIsPaused) {
    // No loading has been requested yet, so these frames mustn't reach the view.
    step(0.1f, 2);
    EXPECT_EQ(screen(0).View->Inputs, 0) << "a screen that isn't loaded yet has handled input";
    loadAll();
    Stack->TransitionToScreen(0, false);
    const int before = screen(0).View->Inputs;
    step();
    EXPECT_EQ(screen(0).View->Inputs, before + 1);
    screen(0).Pause(); // as if a pop-up had opened above the screen
    // Leaves screen 0 and enters it again. The resumption on entry may only undo the pause from
    // leaving, not the one set by the test.
    Stack->TransitionToScreen(1, false);
    Stack->TransitionToScreen(0, false);
    step();
    EXPECT_EQ(screen(0).View->Inputs, before + 1) << "entering a screen has ended its pause, although the pop-up is still open";
    EXPECT_TRUE(screen(0).View->IsShown);
    screen(0).Resume();
    step();
    EXPECT_EQ(screen(0).View->Inputs, before + 2);
}

TEST_F(Screens, AnExceptionInOneScreenDoesntStopTheOtherScreens) {
    loadAll();
    FaultyAfterLoading = 0;
    // Screen 1 is loaded but was never opened, and it still handles input in each frame.
    const int before = screen(1).View->Inputs;
    // `step` still reports the exception of screen 0, but only after screen 1 has had its turn.
    for (int frame = 0; frame < 3; ++frame) EXPECT_ANY_THROW(step());
    EXPECT_EQ(screen(1).View->Inputs, before + 3);
}

TEST_F(Screens, TheDeletedPresenterOfAScreenIsCreatedAgainBehindTheLoadingScreen) {
    loadAll();
    screen(1).Delete();
    const auto opened = Stack->TransitionToScreen(1, false);
    // A deleted presenter brings up the loading screen of the section controller instead of
    // `Overlay`.
    EXPECT_TRUE(Loader->View->IsShown);
    EXPECT_TRUE(Controller->IsOnLoadingScreen());
    step(0.1f, 4);
    EXPECT_FALSE(Loader->View->IsShown);
    EXPECT_TRUE(opened->HasValueBeenSet);
    EXPECT_FALSE(screen(1).IsDeleted());
    EXPECT_EQ(stack(), "1");
}

TEST_F(Screens, DeletingASectionCancelsTheLoadingOfItsScreen) {
    const auto opened = Stack->TransitionToScreen(0, false);
    // After 0.2 s, the minimum of half a second isn't over, so the transition is still pending.
    step(0.1f, 2);
    EXPECT_TRUE(Overlay.Active());
    // No step follows, so the future has to end and the overlay has to disappear within this call.
    Owner->Delete();
    EXPECT_TRUE(opened->IsDeleted()) << "callers still wait for a screen whose loading was cancelled";
    EXPECT_FALSE(opened->HasValueBeenSet);
    EXPECT_FALSE(Overlay.Active());
    EXPECT_EQ(Story, "");
    // the section controller, the loading screen and its view
    EXPECT_EQ(Tech::Transient::Count(), 3u) << "objects of the deleted section still exist";
}

}
