/*
 * Moves a `SectionController` between scripted sections and checks the loading screen, the first
 * screen of a section, and what remains in memory. `TransitionToSection` returns an object that is
 * deleted when the transition is over, and the helpers step frames until then. `move` lets
 * exceptions fail the test, while `tryToMove` swallows runtime errors and checks after each frame
 * that something is visible. The tests at the end use a controller that names a replacement for a
 * section that can't be opened.
 */
#include "tests/framework/screens/scripted_screens.h"

using namespace Scripted;

namespace {

struct SectionMoves : Test, Engine::Listener {
    /// Runs frames until the transition has ended.
    static void finish(const Ref<Tech::Transient>& transition) {
        // Allows 100 steps of 0.1 s, about ten seconds. An exception from a frame isn't caught and
        // fails the test.
        for (int i = 0; i < 100 && !transition->IsDeleted(); ++i) step(0.1f);
        EXPECT_TRUE(transition->IsDeleted());
    }
    void move(int id) { finish(Controller->TransitionToSection(id, "test")); }
    /// Like `move`, but sections and screens can fail.
    void tryToMove(int id) {
        const auto transition = Controller->TransitionToSection(id, "test");
        // After an exception, the loop goes on with the next frame, because the controller has to
        // recover by itself. Exceptions other than runtime errors still fail the test.
        for (int i = 0; i < 100 && !transition->IsDeleted(); ++i) {
            try {
                step(0.1f);
            } catch (const std::runtime_error&) { // expected
            }
            EXPECT_TRUE(transition->IsDeleted() || Loader->View->IsShown || Controller->CurrentSection)
                << "neither a section nor the loading screen was visible during a transition";
        }
        EXPECT_TRUE(transition->IsDeleted());
        EXPECT_FALSE(Controller->IsTransitioning());
    }
    // Returns only the message of an exception thrown by the call itself. If the result is "", a
    // transition has begun and is still running.
    std::string failure(int id) {
        try {
            Controller->TransitionToSection(id, "again");
        } catch (const std::exception& error) {
            return error.what();
        }
        return "";
    }
    // Requires a current section with an open screen.
    int activeScreen() { return Controller->CurrentSection->ScreenController()->ActiveScreen()->ScreenID(); }
};

TEST_F(SectionMoves, SectionsChangeBehindTheLoadingScreen) {
    std::string told; // for each new section, its id and the id of its screen
    On(Controller->TransitionedToSection, [&](ISection& section) {
        // Adds "early" if the signal comes while the controller still reports a transition, since
        // listeners may want to start the next one.
        told += std::to_string(section.SectionID()) + (Controller->IsTransitioning() ? "early" : "");
        told += std::to_string(section.ScreenController()->ActiveScreen()->ScreenID());
    });
    // The request holds for the next section only. `told` becomes "22" for section 2 with screen
    // 2, and then "10" for section 1 with its default screen 0.
    Controller->GotoScreenOnLoad(2);
    const auto transition = Controller->TransitionToSection(2, "start");
    EXPECT_TRUE(Loader->View->IsShown);
    EXPECT_TRUE(Controller->IsOnLoadingScreen());
    // The first transition hasn't had a frame yet, so the second is refused at once, and the
    // message names no current section.
    EXPECT_EQ(failure(1), "You are attempting to transition sections in the middle of another section transition. Current Section: NONE, "
                          "Next Section: 1, TransitionID: again, Last TranstionID: start");
    finish(transition);
    EXPECT_EQ(told, "22");
    EXPECT_FALSE(Loader->View->IsShown);
    EXPECT_EQ(failure(2), "You are attempting to move to the current section!");

    move(1);
    EXPECT_EQ(told, "2210") << "the screen requested for one section was also opened in the next section";
    EXPECT_TRUE(Loader->View->IsShown) << "the controller has hidden the loading screen of a section that hides it itself";
    Controller->DeleteCurrentSection();
    EXPECT_EQ(failure(1), "") << "a section can't be opened again after its deletion";
}

TEST_F(SectionMoves, DeletedSectionsLeaveNoObjectsInMemory) {
    move(1);
    const auto living = Tech::Transient::Count();
    // Alternates between sections 2 and 1 and ends with 1, the section in which `living` was
    // counted, so that the numbers can be compared.
    for (int i = 0; i < 20; ++i) move(2 - i % 2);
    EXPECT_EQ(Tech::Transient::Count(), living);
    Controller->DeleteCurrentSection();
    // the section controller, the loading screen and its view
    EXPECT_EQ(Tech::Transient::Count(), 3u) << "objects of the deleted section still exist";
}

TEST_F(SectionMoves, IfTheRequestedScreenFailsToOpenTheDefaultScreenOpens) {
    // The first fault stops screen 2 from loading, although its section still loads. With the
    // second, the screen loads but throws when it is entered.
    for (int* fault : {&FaultyToLoad, &FaultyAfterLoading}) {
        *fault = 2;
        Controller->GotoScreenOnLoad(2);
        tryToMove(1);
        ASSERT_TRUE(Controller->CurrentSection);
        EXPECT_EQ(activeScreen(), 0);
        // The failed screen mustn't remain on the stack below the default screen.
        EXPECT_FALSE(Controller->CurrentSection->ScreenController()->CanGoBackAScreen());
        *fault = -1;
        // Section 1 has to go, because a transition to the current section is refused in the
        // second round.
        Controller->DeleteCurrentSection();
    }
}

TEST_F(SectionMoves, AnExceptionDuringTheDeletionOfASectionDoesntBlockTheNextSection) {
    move(1);
    // The handler throws while the controller deletes section 1 on its way to section 2. `move`
    // catches nothing, so the controller has to deal with the exception.
    On(dynamic_cast<Tech::Transient&>(*Controller->CurrentSection).Deleted, [] { throw std::runtime_error("too late"); });
    move(2);
    ASSERT_TRUE(Controller->CurrentSection);
    EXPECT_EQ(Controller->CurrentSection->SectionID(), 2);
    EXPECT_FALSE(Controller->IsTransitioning());
}

/// If a section can't be opened, the controller opens the section `Instead`.
struct ReplacingController : SectionController {
    using SectionController::SectionController;
    int Instead = 1;
    int ErrorsShown = 0; // how often neither the section nor its replacement could be opened

private:
    // Gives the same answer for any section, even for the replacement itself. The controller
    // therefore has to stop after one replacement.
    int sectionInsteadOf(int) override { return Instead; }
    void showNoSectionError() override { ++ErrorsShown; }
};

struct FailingSections : SectionMoves {
    FailingSections() {
        const auto sections = std::make_shared<Sections>();
        // Takes the place of the controller from `Test` but uses the same loading screen. The new
        // factory is needed because its sections must link to this controller. The earlier
        // controller isn't deleted and still counts as an object.
        Controller = Replacing = New<ReplacingController>(Loader, sections);
        sections->Controller = Controller;
    }
    Ref<ReplacingController> Replacing;
};

TEST_F(FailingSections, AnotherSectionReplacesASectionThatFailsToLoad) {
    for (const int id : {3, 4}) { // section 3 fails to load; section 4 can't even be created
        SCOPED_TRACE(id);
        // Screen 2 is meant for the section that fails, so the request has to be dropped with it.
        Controller->GotoScreenOnLoad(2);
        tryToMove(id);
        ASSERT_TRUE(Controller->CurrentSection);
        EXPECT_EQ(Controller->CurrentSection->SectionID(), 1);
        EXPECT_EQ(activeScreen(), 0) << "the screen requested for the failed section opened in the section that replaced it";
        Controller->DeleteCurrentSection();
    }
    EXPECT_EQ(Replacing->ErrorsShown, 0);
}

TEST_F(FailingSections, AnotherSectionReplacesASectionWhoseFirstScreenFails) {
    // The default screen now fails in section 2 and also in its replacement. The replacement stays
    // current all the same, without an open screen.
    FaultyAfterLoading = 0;
    tryToMove(2);
    ASSERT_TRUE(Controller->CurrentSection);
    EXPECT_EQ(Controller->CurrentSection->SectionID(), 1);
    // Section 1 normally leaves the loading screen open, but here no screen of its own could hide
    // it.
    EXPECT_FALSE(Loader->View->IsShown) << "the loading screen is still open after the first screens of both sections have failed to open";
    FaultyAfterLoading = -1; // otherwise, the deletion of the section would also fail
}

TEST_F(FailingSections, AnErrorIsShownIfTheReplacementAlsoFails) {
    // The replacement is the failing section itself, so the second attempt fails like the first,
    // and the error must be shown once.
    Replacing->Instead = 3;
    tryToMove(3);
    EXPECT_FALSE(Controller->CurrentSection);
    EXPECT_EQ(Replacing->ErrorsShown, 1);
    EXPECT_FALSE(Loader->View->IsShown) << "the loading screen covers the error message";
    step(0.1f, 3);
    // the loading screen, its view, and the section controllers of this test and of its base class
    EXPECT_EQ(Tech::Transient::Count(), 4u) << "objects of a deleted section still exist";
    // The controller must still be usable after the error.
    move(1);
    EXPECT_EQ(activeScreen(), 0);
}

}
