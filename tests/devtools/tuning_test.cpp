// Developers change how the game plays, and what they save is what they saw.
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

std::vector<const Logic::BowlingAction*> all() {
    std::vector<const Logic::BowlingAction*> actions;
    for (const auto& [key, action] : Logic::FlightEdits::BowlingFlights()) actions.push_back(&action);
    return actions;
}

std::string compiledTable() { return ToString(Files::Read(BowlingActionsCodeGenerator::generatedCodeFilePath())); }

struct TuningTest : GameTest {
    /// Flights are the whole program's: later tests must find them as they were built.
    ~TuningTest() override {
        Config::Set("debug.DisableTutorial", "");
        for (auto& [key, action] : Logic::FlightEdits::BowlingFlights()) action = BowlingActionsCodeGenerator::AsBuilt(action);
    }
    template <class T> Handle<T> open(const char* show, const char* object) {
        Config::Set("debug.DisableTutorial", "true");
        Start();
        Host::Show::Start(show);
        return Scenes::Find(object).Get<T>();
    }
};

}

TEST(BowlingActionsCodeGenerator, WritesTheTableThatIsThereWhileNothingIsEdited) { EXPECT_EQ(BowlingActionsCodeGenerator::Write(all()), compiledTable()); }

TEST_F(TuningTest, AnEditedDeliveryFliesBesideItsOldSelfAndIsSavedAlone) {
    const auto guide = open<BowlingDevGuide>("bowling", "Bowling");
    ASSERT_TRUE(Ui::StepUntil([&] { return guide->BowledBalls().size() == 3; }, 60));
    Wait(0.2f);
    guide->DoBallBowling();
    Wait(0.5f);
    EXPECT_EQ(guide->BowledBalls().size(), 3u);

    auto& shown = guide->testBowlingActions.front();
    auto& key = shown.BallYCurve.Keys.front();
    key.InWeight = 0.25f;
    key.OutWeight = 0.5f;
    key.Mode = WeightedMode::Both;
    shown.CanHitRight = !shown.CanHitRight;
    EXPECT_EQ(BowlingActionsCodeGenerator::Write(all()), compiledTable()) << "what wasn't bowled is written";

    guide->DoBallBowling();
    Wait(0.5f);
    EXPECT_EQ(guide->BowledBalls().size(), 4u);
    const auto before = Split(compiledTable(), '\n'), after = Split(BowlingActionsCodeGenerator::Write(all()), '\n');
    std::vector<std::string> curves, rows; // the others' rows may count their curves anew
    for (const auto& line : after) {
        if (line.find(", true") != std::string::npos) rows.push_back(Trim(line));
        if (line.starts_with("\t\t{{") && std::ranges::find(before, line) == before.end()) curves.push_back(Trim(line));
    }
    ASSERT_EQ(curves.size(), 1u); // its height; it flies sideways as before
    EXPECT_NE(curves[0].find(", 0.25f, 0.5f, Engine::WeightedMode::Both}"), std::string::npos) << curves[0];
    ASSERT_EQ(rows.size(), 1u);
    EXPECT_TRUE(rows[0].ends_with(", true, {-1, -1, -1, -1, -1, -1, -1, -1, " + std::to_string(shown.CanHitRight) + ", -1, -1}},")) << rows[0];
}

TEST_F(TuningTest, VolleysAddUpUntilTheyAreCleared) {
    const auto guide = open<BattingDevGuide>("batting", "Batting");
    const auto count = static_cast<std::size_t>(guide->ballCount.Get());
    ASSERT_TRUE(Ui::StepUntil([&] { return guide->HitBalls().size() == count; }, 60));
    Wait(0.2f);
    guide->minTimingRange = 0.f;
    guide->maxTimingRange = 0.f;
    guide->LaunchBalls();
    ASSERT_TRUE(Ui::StepUntil([&] { return guide->HitBalls().size() == 2 * count; }));
    Wait(0.2f);
    const auto notes = Scenes::Find("Batting").GetAllBelow<BattingDevDataScript>();
    ASSERT_EQ(notes.size(), 2 * count);
    for (std::size_t i = count; i < notes.size(); ++i) EXPECT_EQ(notes[i]->launchData.hitForce, notes[count]->launchData.hitForce);
    guide->ClearOldBalls();
    EXPECT_TRUE(guide->HitBalls().empty());
    guide->nextSceneToLoadIndex = 3;
    guide->SwapScene();
    ASSERT_TRUE(Ui::StepUntil([] { return Scenes::Active().Name.ends_with("Level_3"); }, 30));
    Wait(0.2f);
    guide->LaunchBalls();
    EXPECT_TRUE(Ui::StepUntil([&] { return guide->HitBalls().size() == count; }));
}

TEST_F(TuningTest, TheJumpKeyPlaysTheTimelineWhichLightsTheFireworks) {
    const auto events = open<CutsceneEventsTester>("cutscene", "Cutscene");
    Wait(3);
    EXPECT_FALSE(events->fireworksObject->Active());
    Input::Press(Key::Jump);
    Wait(1);
    EXPECT_FALSE(events->fireworksObject->Active());
    Wait(1.5f);
    EXPECT_TRUE(events->fireworksObject->Active());
}

TEST_F(TuningTest, EachCameraOfAStadiumRuns) {
    const auto tool = open<CameraTestTool>("camera", "CameraTest");
    ASSERT_TRUE(Ui::StepUntil([] { return Scenes::Find("CameraControls").Exists(); }, 60));
    for (const char* name : {"AboveBall", "RoundEnd", "BowlerSelect"}) {
        tool->setupToRun = name;
        tool->RunSetup();
        Wait(0.5f);
    }
}
