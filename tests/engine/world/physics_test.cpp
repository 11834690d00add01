/*
 * Tests the physics world directly, without scene objects. `CricketField` sets up a ground and
 * three nested rings, `AddBall` puts a ball into them, and `Run` advances the world in fixed steps
 * and turns the exits into a string of ring indexes. Tests that need other notices call
 * `World.Step` themselves, since each call returns the notices of that step.
 */
#include "engine/core/app.h"
#include "engine/world/physics_world.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

/// A ground with three nested volumes.
struct CricketField {
    CricketField() {
        PhysicsBody ground;
        ground.Shape = {PhysicsShape::Kind::Ground, {}};
        ground.Mass = 0;
        ground.Bounce = 1; // so that only the ball's own bounce counts
        ground.Kind = PhysicsBody::Group::Field;
        World.AddBody(ground);
        // The rings are added from the inside out, so that a ball flying outwards leaves them as
        // `012`.
        for (const float radius : {20.0f, 35.0f, 60.0f}) Rings.push_back(World.AddVolume({PhysicsShape::Kind::Cylinder, {radius, 40, 0}}, {}, {}));
    }
    PhysicsWorld::Id AddBall(Vector3 at) {
        PhysicsBody ball;
        ball.Shape = {PhysicsShape::Kind::Sphere, {0.036f, 0, 0}};
        ball.Mass = 0.16f;
        ball.Bounce = 0.5f;
        ball.Position = at;
        ball.Kind = PhysicsBody::Group::Ball;
        return World.AddBody(ball);
    }
    /// Returns the indexes of the rings that bodies have left, in order, such as "012".
    std::string Run(float seconds) {
        std::string left;
        for (float time = 0; time < seconds; time += App::FixedSeconds)
            for (const auto& notice : World.Step(App::FixedSeconds))
                if (notice.What == Touching::Exit && !notice.IsCollision)
                    left += std::to_string(std::find(Rings.begin(), Rings.end(), notice.Other) - Rings.begin());
        return left;
    }
    PhysicsWorld World;
    std::vector<PhysicsWorld::Id> Rings;
};

TEST(Physics, ABallStruckAtAnySpeedLeavesNestedVolumesInOrder) {
    // At 9000 m/s the ball needs less than a hundredth of a second for the 60 m to the outer ring.
    for (const float speed : {20.0f, 45.0f, 200.0f, 2000.0f, 9000.0f}) {
        CricketField field;
        const auto ball = field.AddBall({0, 1, 0});
        field.World.SetVelocity(ball, {speed, speed * 0.4f, speed * 0.1f});
        EXPECT_EQ(field.Run(12), "012") << speed;
    }
}

TEST(Physics, ABallBouncesLowerAndLower) {
    CricketField field;
    const auto ball = field.AddBall({0, 2, 0});
    std::vector<float> highest; // after each bounce
    for (int i = 0; i < 200; ++i) {
        // Each bounce starts a new entry at 0, which then grows to the greatest height reached
        // before the next bounce. The fall before the first bounce isn't recorded. A bounce of 0.5
        // halves the speed and so leaves about a quarter of the height: from 2 m to 0.5 m, then to
        // about 0.125 m.
        for (const auto& notice : field.World.Step(App::FixedSeconds))
            if (notice.IsCollision && notice.What == Touching::Enter) highest.push_back(0);
        if (!highest.empty()) highest.back() = std::max(highest.back(), field.World.Position(ball).Y);
    }
    ASSERT_GE(highest.size(), 2u);
    EXPECT_LT(highest[0], 1.2f);
    EXPECT_LT(highest[1], highest[0]);
    EXPECT_GT(highest[1], 0.1f);
}

TEST(Physics, EveryBounceIsReported) {
    for (float height = 1; height < 2; height += 0.02f) { // different heights, so that the bounce happens early or late within a physics step
        CricketField field;
        const auto ball = field.AddBall({0, height, 0});
        field.World.SetVelocity(ball, {40, -12, 0});
        bool isReported = false;
        // Ends as soon as the ball no longer falls, which means that it has bounced. The notices
        // of that very step have been read by then, so the bounce must be reported in the step in
        // which it happens, or earlier.
        for (int i = 0; i < 100 && field.World.Velocity(ball).Y < 0; ++i)
            for (const auto& notice : field.World.Step(App::FixedSeconds)) isReported |= notice.IsCollision && notice.What == Touching::Enter;
        EXPECT_TRUE(isReported) << height;
    }
}

TEST(Physics, ARestingBallStaysInPlaceUntilItIsStruck) {
    CricketField field;
    const auto ball = field.AddBall({0, 1, 0});
    field.World.SetVelocity(ball, {3, 0, 0});
    // Gives the ball time to roll to a stop. From then on, a step must return no notices at all,
    // and the position must stay exactly equal.
    field.Run(20);
    const auto position = field.World.Position(ball);
    for (int i = 0; i < 100; ++i) {
        EXPECT_TRUE(field.World.Step(App::FixedSeconds).empty()) << "a resting ball has reported its contact with the ground again";
    }
    EXPECT_EQ(field.World.Position(ball), position);
    // The push is an impulse: 9 / 0.16 is about 56 m/s, enough to pass the ring at 60 m within 3
    // seconds. It also shows that the resting ball wakes up.
    field.World.Push(ball, {9, 3, 0});
    EXPECT_EQ(field.Run(3), "012");
}

TEST(Physics, ABallRemovedOrPlacedByCodeRaisesNoExitEvent) {
    CricketField field;
    const auto ball = field.AddBall({0, 1, 0});
    EXPECT_EQ(field.Run(0.1f), "");
    field.World.Place(ball, {100, 1, 0}, {});
    EXPECT_EQ(field.Run(0.1f), "") << "a ball placed by code has raised an exit event";
    field.World.Place(ball, {0, 1, 0}, {});
    field.Run(0.1f);
    field.World.Remove(ball); // hiding the ball's object would do the same
    EXPECT_EQ(field.Run(0.2f), "");
    // A new ball that is struck must still raise its exits, so the volumes keep working after the
    // removal.
    field.World.SetVelocity(field.AddBall({0, 1, 0}), {90, 30, 0});
    EXPECT_EQ(field.Run(3), "012");
}

TEST(Physics, AVolumeDetectsAKinematicBodyThatCodeHasMovedIntoIt) {
    CricketField field;
    PhysicsBody player;
    player.Position = {100, 1, 0};
    player.Kinematic = true;
    const auto id = field.World.AddBody(player);
    field.Run(0.1f);
    // At 50 m the player is outside the rings of 20 and 35 and inside the one of 60, so that one
    // alone is entered. A single step must be enough to notice it.
    field.World.Place(id, {50, 1, 0}, {});
    std::vector<PhysicsWorld::Id> entered;
    for (const auto& notice : field.World.Step(App::FixedSeconds))
        if (notice.What == Touching::Enter && !notice.IsCollision) entered.push_back(notice.Other);
    EXPECT_EQ(entered, std::vector{field.Rings[2]});
}

TEST(Physics, BallsPassThroughEachOther) {
    CricketField field;
    const auto left = field.AddBall({-5, 0.5f, 0}), right = field.AddBall({5, 0.5f, 0});
    // Without gravity the balls stay at a height of 0.5 m and aren't slowed by the ground.
    for (const auto ball : {left, right}) field.World.SetGravity(ball, false);
    field.World.SetVelocity(left, {20, 0, 0});
    field.World.SetVelocity(right, {-20, 0, 0});
    // In half a second each ball flies 20 * 0.5 = 10 m, so the two change places. They meet in the
    // middle after 0.25 seconds, where a collision would have stopped or turned them.
    field.Run(0.5f);
    EXPECT_NEAR(field.World.Position(left).X, 5, 0.3f);
    EXPECT_NEAR(field.World.Position(right).X, -5, 0.3f);
}

TEST(Physics, AnExplosionThrowsAStumpThatIsNoLongerKinematic) {
    CricketField field;
    PhysicsBody stump;
    stump.Shape = {PhysicsShape::Kind::Cylinder, {0.019f, 0.355f, 0}};
    stump.Position = {0, 0.355f, 0};
    stump.Kinematic = true;
    const auto id = field.World.AddBody(stump);
    field.Run(0.5f);
    EXPECT_EQ(field.World.Position(id).Y, 0.355f) << "a kinematic stump has moved by itself";
    // The stump is released before the explosion, because a kinematic body isn't moved by forces.
    // The blast comes from -0.3 along Z, so the stump must fly towards positive Z.
    field.World.SetKinematic(id, false);
    field.World.Explode(id, 6, {0, 0.2f, -0.3f}, 2);
    field.Run(0.3f);
    EXPECT_GT(field.World.Position(id).Z, 0.5f);
}

}
