#include "tests/framework/screens/scripted_screens.h"

using namespace Scripted;

namespace {

struct SectionMoves : Test {
    /// Changes to the section, and runs frames until the transition has ended.
    void move(int id) {
        const auto way = Controller->TransitionToSection(id, "test");
        for (int i = 0; i < 100 && !way->IsDeleted(); ++i) step(0.1f);
        EXPECT_TRUE(way->IsDeleted());
    }
    /// Runs a frame in which a section or a screen can fail.
    static void stepWithFailures() {
        try {
            step(0.1f);
        } catch (const std::runtime_error&) { // expected
        }
    }
    std::string failure(int id) {
        try {
            Controller->TransitionToSection(id, "again");
        } catch (const std::exception& error) {
            return error.what();
        }
        return "";
    }
    int activeScreen() { return Controller->CurrentSection->ScreenController()->ActiveScreen()->ScreenID(); }
};

TEST_F(SectionMoves, SectionsChangeBehindTheLoadingScreen) {
    struct Ear : Tech::Transient {
        Ear(SectionController& controller, std::string& told) {
            On(controller.TransitionedToSection, [&controller, &told](ISection& section) {
                told += std::to_string(section.SectionID()) + (controller.IsTransitioning() ? "early" : "");
                told += std::to_string(section.ScreenController()->ActiveScreen()->ScreenID());
            });
        }
    };
    std::string told;
    New<Ear>(*Controller, told);
    Controller->GotoScreenOnLoad(2);
    const auto way = Controller->TransitionToSection(2, "start");
    EXPECT_TRUE(Loader->View->IsShown);
    EXPECT_TRUE(Controller->IsOnLoadingScreen());
    EXPECT_EQ(failure(1), "You are attempting to transition sections in the middle of another section transition. Current Section: NONE, "
                          "Next Section: 1, TransitionID: again, Last TranstionID: start");
    for (int i = 0; i < 100 && !way->IsDeleted(); ++i) step(0.1f);
    EXPECT_EQ(told, "22");
    EXPECT_FALSE(Loader->View->IsShown);
    EXPECT_EQ(failure(2), "You are attempting to move to the current section!");

    move(1);
    EXPECT_EQ(told, "2210") << "the screen requested for one section was also opened in the next section";
    EXPECT_TRUE(Loader->View->IsShown) << "the controller has hidden the loading screen of a section that hides it itself";
    Controller->DeleteCurrentSection();
    EXPECT_EQ(failure(1), "");
}

TEST_F(SectionMoves, DeletedSectionsLeaveNoObjectsInMemory) {
    move(1);
    const auto living = Tech::Transient::Count();
    for (int i = 0; i < 20; ++i) move(2 - i % 2);
    EXPECT_EQ(Tech::Transient::Count(), living);
    Controller->DeleteCurrentSection();
    EXPECT_EQ(Tech::Transient::Count(), 3u)
        << "objects of the deleted section still exist"; // the section controller, the loading screen and its view
}

TEST_F(SectionMoves, IfTheRequestedScreenFailsToOpenTheDefaultScreenOpens) {
    for (int* fault : {&FaultyToLoad, &FaultyToEnter}) {
        *fault = 2;
        Controller->GotoScreenOnLoad(2);
        const auto way = Controller->TransitionToSection(1, "test");
        for (int i = 0; i < 100 && !way->IsDeleted(); ++i) stepWithFailures();
        ASSERT_TRUE(Controller->CurrentSection);
        EXPECT_EQ(activeScreen(), 0);
        EXPECT_FALSE(Controller->CurrentSection->ScreenController()->CanGoBackAScreen());
        *fault = -1;
        Controller->DeleteCurrentSection();
    }
}

TEST_F(SectionMoves, AnExceptionDuringTheDeletionOfASectionDoesntBlockTheNextSection) {
    struct Ear : Tech::Transient {
        explicit Ear(Tech::Transient& section) {
            On(section.Deleted, [] { throw std::runtime_error("too late"); });
        }
    };
    move(1);
    const auto ear = New<Ear>(dynamic_cast<Tech::Transient&>(*Controller->CurrentSection));
    move(2);
    ASSERT_TRUE(Controller->CurrentSection);
    EXPECT_EQ(Controller->CurrentSection->SectionID(), 2);
    EXPECT_FALSE(Controller->IsTransitioning());
    ear->Delete();
    Controller->DeleteCurrentSection();
}

/// Section 3 always fails to load.
TEST_F(SectionMoves, IfASectionFailsToLoadAnotherSectionOpens) {
    struct Sure : SectionController {
        using SectionController::SectionController;
        int Instead = 1, WithoutAny = 0;

    private:
        int sectionInsteadOf(int) override { return Instead; }
        void showNoSectionError() override { ++WithoutAny; }
    };
    const auto sections = std::make_shared<Sections>();
    const auto controller = New<Sure>(Loader, sections);
    sections->Controller = controller;
    Controller = controller;
    const auto moveAnyway = [&](int id) {
        const auto way = Controller->TransitionToSection(id, "test");
        for (int i = 0; i < 100 && !way->IsDeleted(); ++i) {
            stepWithFailures();
            EXPECT_TRUE(way->IsDeleted() || Loader->View->IsShown || Controller->CurrentSection)
                << "neither a section nor the loading screen was visible during a transition";
        }
        EXPECT_TRUE(way->IsDeleted());
        EXPECT_FALSE(Controller->IsTransitioning());
    };
    moveAnyway(4); // section 4 can't even be created
    ASSERT_TRUE(Controller->CurrentSection);
    EXPECT_EQ(Controller->CurrentSection->SectionID(), 1);
    Controller->GotoScreenOnLoad(2);
    moveAnyway(3);
    ASSERT_TRUE(Controller->CurrentSection);
    EXPECT_EQ(Controller->CurrentSection->SectionID(), 1);
    EXPECT_EQ(activeScreen(), 0) << "the screen requested for the failed section opened in the section that replaced it";
    EXPECT_EQ(controller->WithoutAny, 0);
    controller->DeleteCurrentSection();
    FaultyToEnter = 0;
    moveAnyway(2);
    ASSERT_TRUE(Controller->CurrentSection);
    EXPECT_EQ(Controller->CurrentSection->SectionID(), 1) << "a section whose first screen failed to open wasn't replaced by another section";
    EXPECT_FALSE(Loader->View->IsShown) << "the loading screen is still open after the first screens of both sections have failed to open";
    FaultyToEnter = -1;

    controller->Instead = 3;
    moveAnyway(3);
    EXPECT_FALSE(Controller->CurrentSection);
    EXPECT_EQ(controller->WithoutAny, 1);
    EXPECT_FALSE(Loader->View->IsShown) << "the loading screen covers the error message";
    step(0.1f, 3);
    EXPECT_EQ(Tech::Transient::Count(), 4u)
        << "objects of a deleted section still exist; only the loading screen, its view and two section controllers should remain";
    move(1);
    EXPECT_EQ(activeScreen(), 0);
}
}
