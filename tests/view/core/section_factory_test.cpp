/*
 * Changes between the front end, game and tutorial sections many times and checks that the numbers
 * of transients and scene objects stay the same. `move` waits until a transition has ended before
 * the next can start.
 */
#include "view/core/section_factory.h"
#include "generated/assets/asset_map.h"
#include "tests/framework/screens/scripted_screens.h"
#include "tests/view/view_fixture.h"

using Logic::Globals;
using Logic::SectionType;
using Tech::New;

namespace {

struct RealSections : ViewTest {
    RealSections() : ViewTest(std::make_shared<Generated::AssetMap>()) {
        const auto loader = New<Scripted::Screen>(New<Scripted::ScriptedView>(9, 0.0f), *Globals::ScreenModels);
        Globals::SectionController = New<Logic::WendrockSectionController>(loader, std::make_shared<View::SectionFactory>());
    }
    static void move(SectionType type) {
        const auto way = Globals::SectionController->TransitionToSection(type, "test");
        // A failed `ASSERT` leaves only `move`; the calling test continues with its next change.
        ASSERT_TRUE(Engine::Ui::StepUntil([&] { return way->IsDeleted(); }));
        ASSERT_TRUE(Globals::SectionController->CurrentSection);
        Engine::App::Step(0.1f);
    }
};

TEST_F(RealSections, AfterAHundredChangesNothingHasGrown) {
    // Each section is visited once before counting, so that what a first visit creates isn't taken
    // for growth.
    move(SectionType::FrontEnd);
    move(SectionType::Game);
    move(SectionType::Tutorial);
    move(SectionType::FrontEnd);
    const auto living = Tech::Transient::Count();
    const auto objects = Engine::Scenes::ObjectCount();
    // 33 rounds of three changes make 99, and each ends in the front end, where the counts were
    // taken.
    for (int i = 0; i < 33; ++i)
        for (const auto type : {SectionType::Game, SectionType::Tutorial, SectionType::FrontEnd}) move(type);
    EXPECT_EQ(Tech::Transient::Count(), living);
    EXPECT_EQ(Engine::Scenes::ObjectCount(), objects);
}

}
