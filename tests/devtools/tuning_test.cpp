// Tests the scenes in which developers adjust deliveries and shots and check cutscenes and cameras.
#include "devtools/batting_dev_guide.h"
#include "devtools/bowling_actions_code_generator.h"
#include "devtools/bowling_dev_guide.h"
#include "devtools/test_tools.h"
#include "host/shows/show.h"
#include "logic/game/ball/cricket_gameplay_ball_mover.h"
#include "logic/game/ball/cricket_gameplay_hit_ball.h"
#include "logic/game/ball/flight_edits.h"
#include "tests/journeys/game_fixture.h"
#include "view/game/ball/hit_ball_physical.h"

using namespace Engine;
using namespace DevTools;

namespace {

// Starts the game with one of the developers' shows and gives each test deliveries without edits.
struct TuningTest : GameTest {
    /// Removes the developers' saved edits of deliveries. The destructor restores them, because all tests share the deliveries.
    TuningTest() {
        // Changes the shared map in place. This doesn't lose the edits, because `_flights` is
        // initialized before the constructor's body runs and already holds a copy.
        for (auto& [key, action] : Logic::FlightEdits::BowlingFlights()) action = Logic::FlightEdits::Unedited(key);
    }
    ~TuningTest() override { Logic::FlightEdits::BowlingFlights() = _flights; }
    // The tutorial is switched off before the start, so that it can't take the place of the show.
    // `object` is the name of the scene object that has the component `T`.
    template <class T> Handle<T> open(const char* show, const char* object) {
        Set("debug.DisableTutorial", "true");
        Start();
        Host::Show::Start(show);
        return Scenes::Find(object).Get<T>();
    }

private:
    const Engine::OrderedMap<std::int32_t, Logic::BowlingAction> _flights = Logic::FlightEdits::BowlingFlights();
};

}

// Compares the generator's output with the file in the source tree, character by character. The
// test therefore also fails if that file is edited by hand in another format, or if the generator
// changes and the file isn't written again.
TEST(BowlingActionsCodeGenerator, WritingTheSavedBowlingActionsReproducesTheirSourceFile) {
    std::vector<const Logic::BowlingAction*> edited;
    for (const auto& [key, action] : Logic::AllBowlingActions::BowlingActions) edited.push_back(&action);
    EXPECT_EQ(BowlingActionsCodeGenerator::Write(edited), Files::ReadText(BowlingActionsCodeGenerator::generatedCodeFilePath()));
}

TEST_F(TuningTest, OnlyEditedDeliveriesAreSavedAndShownBesideTheirOriginalFlight) {
    const auto guide = open<BowlingDevGuide>("bowling", "Bowling");
    ASSERT_TRUE(Ui::StepUntil([&] { return guide->BowledBalls().size() == 3; }, 60));
    Wait(0.2f);
    const auto saved = [&] { return BowlingActionsCodeGenerator::Write(guide->EditedActions()); };
    // The text for an empty list is the reference for "nothing was edited", both here and after
    // `DropEdits`.
    const auto before = BowlingActionsCodeGenerator::Write({});
    // `shown` and `key` are references into the guide's own list, so the assignments below edit
    // the delivery that it bowls next.
    auto& shown = guide->testBowlingActions.front();
    auto& key = shown.BallYCurve.Keys.front();
    key = {0, 1, 0.5f, 1.25f, 0.25f, 0.75f, WeightedMode::Both};
    shown.CanHitRight = !shown.CanHitRight;
    EXPECT_EQ(saved(), before) << "a delivery counts as edited, although it hasn't been bowled since the change";

    for (int i = 0; i < 2; ++i) { // the second call must remove the balls of the first
        guide->DoBallBowling();
        Wait(0.5f);
        // The edited delivery is bowled a second time with its original flight, which makes 3 + 1
        // = 4 balls. If the earlier balls stayed, the second pass would find 8.
        EXPECT_EQ(guide->BowledBalls().size(), 4u);
    }
    const auto after = saved();
    // Counts complete lines without their indentation. A count of exactly 1 shows that the edited
    // delivery was written once and that none of the unedited ones was written with it.
    const auto count = [&](const std::string& words) {
        return std::ranges::count(Split(after, '\n'), words, [](const auto& line) { return Trim(line); });
    };
    EXPECT_EQ(count(".BowlingActionID = \"" + shown.BowlingActionID + "\","), 1) << after;
    EXPECT_EQ(count("{0.0f, 1.0f, 0.5f, 1.25f, 0.25f, 0.75f, WeightedMode::Both},"), 1) << after;
    EXPECT_EQ(count(std::string(".CanHitRight = ") + (shown.CanHitRight ? "true," : "false,")), 1) << after;
    guide->DropEdits();
    EXPECT_EQ(saved(), before);
}

TEST_F(TuningTest, SavingIncludesEditedDeliveriesThatWerentBowledAndReportsErrors) {
    const auto guide = open<BowlingDevGuide>("bowling", "Bowling");
    ASSERT_TRUE(Ui::StepUntil([&] { return !guide->BowledBalls().empty(); }, 60));
    auto& shown = guide->testBowlingActions.front();
    shown.CanHitRight = !shown.CanHitRight;
    const auto file = BowlingActionsCodeGenerator::generatedCodeFilePath();
    std::string written;
    // Saving first writes to a file with the ending ".unfinished" and then renames it. The
    // callback reads that file just before the renaming and then throws, so the test sees the full
    // text while the source file stays unchanged.
    Files::OnStep([&](std::string_view step, const std::string& path) {
        if (step != "rename" || path != file) return;
        written = Files::ReadText(file + ".unfinished");
        throw FileError("The disk is full"); // prevents a change of the source file
    });
    guide->SaveUpdatedBowlingActions();
    // Must be removed before the test ends, because the callback refers to the local variables
    // `file` and `written`.
    Files::OnStep({});
    EXPECT_EQ(guide->Message(), "Not saved. The disk is full");
    EXPECT_NE(written.find("\"" + shown.BowlingActionID + "\""), std::string::npos) << written;
}

TEST_F(TuningTest, BallsOfSeveralLaunchesStayVisibleUntilTheyAreCleared) {
    const auto guide = open<BattingDevGuide>("batting", "Batting");
    const auto count = static_cast<std::size_t>(guide->ballCount.Get());
    ASSERT_TRUE(Ui::StepUntil([&] { return guide->HitBalls().size() == count; }, 60));
    Wait(0.2f);
    // With equal limits the range has a single value, so all balls of the next launch must be hit
    // with the same force.
    guide->minTimingRange = 0.f;
    guide->maxTimingRange = 0.f;
    guide->LaunchBalls();
    ASSERT_TRUE(Ui::StepUntil([&] { return guide->HitBalls().size() == 2 * count; }));
    Wait(0.2f);
    const auto notes = guide->Object().GetAllBelow<BattingDevDataScript>();
    ASSERT_EQ(notes.size(), 2 * count);
    // Starts at `count` because the first half belongs to the launch before the range was changed,
    // whose forces may differ.
    for (std::size_t i = count; i < notes.size(); ++i) EXPECT_EQ(notes[i]->launchData.hitForce, notes[count]->launchData.hitForce);
    // Without this, the last check would also count the balls of the first two launches.
    guide->ClearOldBalls();
    EXPECT_TRUE(guide->HitBalls().empty());
    guide->nextSceneToLoadIndex = 3;
    guide->SwapScene();
    ASSERT_TRUE(Ui::StepUntil([] { return Scenes::Active().Name.ends_with("Level_3"); }, 30));
    Wait(0.2f);
    EXPECT_TRUE(Scenes::Find("BattingControls").Exists()) << "the batting controls were destroyed when another stadium was loaded";
    guide->minTimingRange = 1.f; // higher than `maxTimingRange`: the sliders allow this
    guide->LaunchBalls();
    EXPECT_TRUE(Ui::StepUntil([&] { return guide->HitBalls().size() == count; }));
}

TEST_F(TuningTest, TheJumpKeyStartsTheCutsceneWithTheFireworks) {
    const auto events = open<CutsceneEventsTester>("cutscene", "Cutscene");
    Wait(3);
    // Nothing may start by itself, so the scene first runs for three seconds without input.
    EXPECT_FALSE(events->fireworksObject->Active());
    Input::Press(Key::Jump);
    Wait(1);
    // The fireworks belong to a later moment of the cutscene: they are still off 1 second after
    // the key and on after 1 + 1.5 = 2.5 seconds.
    EXPECT_FALSE(events->fireworksObject->Active());
    Wait(1.5f);
    EXPECT_TRUE(events->fireworksObject->Active());
}

TEST_F(TuningTest, EachCameraOfAStadiumCanBeShown) {
    const auto tool = open<CameraTestTool>("camera", "CameraTest");
    ASSERT_TRUE(Ui::StepUntil([] { return Scenes::Find("CameraControls").Exists(); }, 60));
    for (const char* name : {"AboveBall", "RoundEnd", "BowlerSelect"}) {
        // `RunSetup` has no parameters and takes the name from this field, so it must be set
        // first. The wait then lets frames run with that camera before the next one is chosen.
        tool->setupToRun = name;
        tool->RunSetup();
        Wait(0.5f);
    }
}
