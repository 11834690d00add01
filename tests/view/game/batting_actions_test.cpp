/*
 * Loads the batting actions and asks for a shot for each combination of bowling flight and batting
 * style. Each shot must suit the batter's hand, have force and be found again by its ID; the IDs
 * are collected to count how many different shots were chosen.
 */
#include "view/game/cricketers/batting_actions.h"
#include "generated/assets/asset_map.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/ball/batting_action_helper.h"
#include "tech/general/random.h"
#include "tests/view/view_fixture.h"
#include <set>

using namespace Logic;

struct BattingActionsTest : ViewTest {
    BattingActionsTest() : ViewTest(std::make_shared<Generated::AssetMap>()) {}
};

TEST_F(BattingActionsTest, EveryBattingStyleHasAShotForEveryDelivery) {
    const auto model = std::make_shared<GameScreenModel>();
    Tech::New<Tech::Coroutine>(View::LoadBattingActions(model, View::GameGlobals::AssetManager));
    // `MissAction` serves as the sign that loading is done. The loop gives up after ten frames.
    for (int i = 0; i < 10 && !model->MissAction; ++i) Engine::App::Step(0.02f);
    ASSERT_TRUE(model->MissAction);

    // A fixed seed repeats the same random choices in each run, on which the exact count at the
    // end depends.
    Tech::Random::Seed(1);
    CardCharacter batter(1);
    std::set<std::int32_t> played;
    for (const auto& [key, ball] : AllBowlingFlights::BowlingFlights())
        for (const char* style : {"ELEGANT", "POWERFUL", "STANDARD", "CREATIVE"}) {
            SCOPED_TRACE(ball.BowlingActionID + " " + style);
            batter.BattingHand = ball.BatterHand;
            batter._BattingStyle = style;
            const auto shot = BattingActionHelper::GetBattingAction(*model, batter, ball.BattingStrikeZone, ball.BallType);
            played.insert(shot->BatActionID);
            EXPECT_EQ(BattingActionHelper::GetBattingActionForID(*model, shot->BatActionID), shot);
            EXPECT_EQ(shot->BatActionHandedness, ball.BatterHand);
            // Relies on the order of the enum: the left-hander's zones start at
            // `LH_Zone_1_StraightDrive`, after those of the right-hander.
            EXPECT_EQ(shot->HittingZone >= BattingHitZone::LH_Zone_1_StraightDrive, ball.BatterHand == BowlerHand::Left);
            for (float timing = -1; timing <= 1; timing += 0.1f)
                EXPECT_GT(shot->HitForce * shot->HitForceTimingCurve.At(timing), 0) << "a shot has no force";
            const auto other = BattingActionHelper::GetMissBattingAction(*model, ball.BatterHand, ball.BattingStrikeZone);
            // A missed shot may lack force only if the ball is in the top zone.
            EXPECT_TRUE(other->HitForce > 0 || ball.BattingStrikeZone.verticalZone == BattingStrikeVerticalZone::Top);
        }
    // The set holds each ID once, so 48 different shots must have been chosen.
    EXPECT_EQ(played.size(), 30u + 18u) << "the number of shots that were played is wrong; expected 30 shots and 18 alternate shots";
    const auto miss = BattingActionHelper::GetBattingAction(model->AllBatActions, BowlerHand::Left, {});
    EXPECT_TRUE(miss->BatActionID == 0 && miss->HitForce == 0 && miss->BatActionHandedness == BowlerHand::Left);
}
