/*
 * Checks at the level of scene objects how bodies, volumes and the ground work together. Scenes
 * are built from text, `run` advances the app in frames of equal length, and the component `Ear`
 * on the ball writes down the tags of the volumes that it enters and leaves. The tests compare
 * this record, which is shared by all ears and therefore has to be cleared between scenes and
 * after setup phases.
 */
#include "engine/core/app.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "engine/world/body.h"
#include <gtest/gtest.h>

using namespace Engine;

namespace {

struct Ear final : Component {
    static inline std::string Heard;
    void OnTriggerEnter(Collider& other) override { Heard += "+" + other.Object().Tag(); }
    void OnTriggerExit(Collider& other) override { Heard += "-" + other.Object().Tag(); }
};
// Makes the component known under the name by which the templates below add it.
const Components::Known<Ear> ear("TestEar");

/// Destroys or hides the object that it touches.
struct Breaker final : Component {
    static inline bool IsDestroying = false;
    void OnTriggerEnter(Collider& other) override { IsDestroying ? other.Object().Destroy() : other.Object().SetActive(false); }
};
const Components::Known<Breaker> breaker("TestBreaker");

struct BodiesTest : testing::Test {
    BodiesTest() { Ear::Heard.clear(); }
    ~BodiesTest() override {
        Scenes::Clear();
        App::Reset();
    }
    static SceneObject make(const std::string& text) { return Scenes::Create(Template::Read(text, "test")); }
    // The number of frames is rounded down: 0.1 seconds at 144 frames per second are 14 frames.
    static void run(float seconds, int framesPerSecond) {
        for (int i = 0; i < static_cast<int>(seconds * static_cast<float>(framesPerSecond)); ++i)
            App::Step(1.f / static_cast<float>(framesPerSecond));
    }
    /// Creates two nested volumes, a boundary, a ground, and a ball in the middle.
    static SceneObject field() {
        // The ball has to start inside `Two` and `Three`. `Boundary` has the shape `Beyond`, which
        // works the other way round: the ball enters it by getting far enough from the middle.
        return make("Field\n"
                    "  + Ground\n    tag Ground\n    Collider\n      Shape = Ground\n"
                    "  + Two\n    tag Two\n    Collider\n      IsVolume = yes\n      Size = 20 6 20\n"
                    "  + Three\n    tag Three\n    Collider\n      IsVolume = yes\n      Size = 35 12 35\n"
                    "  + Boundary\n    tag Boundary\n    Collider\n      Shape = Beyond\n      IsVolume = yes\n      Size = 60 0 0\n"
                    "  + Ball\n    position 0 1 0\n    Collider\n      Shape = Sphere\n      Size = 0.04 0.04 0.04\n"
                    "    RigidBody\n      Group = Ball\n      Mass = 0.16\n    TestEar\n");
    }
};

TEST_F(BodiesTest, ABallLeavesNestedVolumesInOrderAtAnyFrameRateAndSpeed) {
    constexpr float mass = 0.16f; // of the ball, in kg
    // At 20 frames per second and 400 m/s the ball covers 20 m in a frame, the whole width of
    // `Two`. Several borders can thus be crossed within one frame, and their events must still
    // come in order.
    for (const int rate : {20, 60, 144})
        for (const float speed : {25.f, 60.f, 400.f}) {
            const auto field = BodiesTest::field();
            const auto ball = field.Child("Ball").Get<RigidBody>();
            // Lets the ball enter the volumes that it starts in, so that these events can be
            // cleared from the record before the strike.
            run(0.1f, rate);
            Ear::Heard.clear();
            // An impulse divided by the mass is the change in speed, so 25 * 0.16 = 4 gives the
            // ball 25 m/s.
            ball->AddForce(Vector3{0.2f, 0.5f, 0.9f}.Normalised() * (speed * mass), RigidBody::ForceMode::Impulse);
            run(12, rate);
            EXPECT_EQ(Ear::Heard, "-Two-Three+Boundary") << rate << " frames, " << speed << " m/s";
            // The old field is destroyed and a frame is run, so that the next round starts without
            // its bodies.
            field.Destroy();
            App::Step(0.01f);
        }
}

TEST_F(BodiesTest, ABallMovedOrHiddenByCodeRaisesNoExitEvent) {
    const auto field = BodiesTest::field();
    const auto ball = field.Child("Ball");
    run(0.1f, 60);
    EXPECT_EQ(Ear::Heard.find('-'), std::string::npos);
    Ear::Heard.clear();
    ball.SetPosition({0, 1, 200}); // far outside
    run(0.2f, 60);
    EXPECT_EQ(Ear::Heard, "+Boundary")
        << "a ball moved by code didn't report its entry into the new volume, or reported an exit from the old volumes";
    // Back in the middle, the ball is inside `Two` and `Three` again. Hiding it there must not
    // count as leaving them.
    ball.SetPosition({0, 1, 0});
    run(0.2f, 60);
    Ear::Heard.clear();
    ball.SetActive(false);
    run(0.2f, 60);
    EXPECT_EQ(Ear::Heard, "");
}

TEST_F(BodiesTest, ATriggerListenerCanDestroyOrHideTheOtherObject) {
    for (const bool isDestroying : {false, true}) {
        Breaker::IsDestroying = isDestroying;
        Ear::Heard.clear();
        // `TestBreaker` stands before `TestEar`, so it acts on the wall first. The ear must then
        // still hear of a hidden wall, but not of a destroyed one. Wall and ball share the same
        // position and touch from the start.
        const auto field = make("Field\n  + Wall\n    tag Wall\n    Collider\n      IsVolume = yes\n      Size = 2 2 2\n"
                                "  + Ball\n    Collider\n      Shape = Sphere\n    RigidBody\n      Group = Ball\n    TestBreaker\n    TestEar\n");
        run(0.1f, 60);
        EXPECT_EQ(Ear::Heard, isDestroying ? "" : "+Wall")
            << "the second listener was called for a destroyed wall, or wasn't called for a hidden wall";
        field.Destroy();
        App::Step(0.01f);
    }
}

/// The physics sleeps while nothing moves.
TEST_F(BodiesTest, SleepingPhysicsReactsWhenCodeMovesAVolumeABallOrTheGround) {
    const auto field = make("Field\n"
                            "  + Ground\n    Collider\n      Shape = Ground\n"
                            "  + Side\n    position 50 0 0\n"
                            "    + Gate\n      tag Gate\n      Collider\n        IsVolume = yes\n"
                            "  + Ball\n    position 0 0.1 0\n    Collider\n      Shape = Sphere\n      Size = 0.1 0.1 0.1\n"
                            "    RigidBody\n      Group = Ball\n    TestEar\n");
    const auto ball = field.Child("Ball");
    // Long enough for the ball to come to rest. The same holds for the longer runs below, so that
    // each change made by code meets a sleeping world.
    run(3, 60);
    // Moves the parent and not the gate itself, so a volume must also follow when an ancestor is
    // moved.
    field.Child("Side").SetPosition({});
    run(0.1f, 60);
    EXPECT_EQ(Ear::Heard, "+Gate");
    run(3, 60);
    ball.Get<RigidBody>()->SetVelocity({0, 0, 5});
    run(0.3f, 60);
    EXPECT_EQ(Ear::Heard, "+Gate-Gate");
    EXPECT_GT(ball.Position().Z, 0.8f);
    run(20, 60);
    field.SetPosition({0, 30, 0}); // moves the ground, too
    // Read after the move, so that it is the raised height. A ball without ground below it would
    // fall much further than 1 cm in a second.
    const float height = ball.Position().Y;
    run(1, 60);
    EXPECT_NEAR(ball.Position().Y, height, 0.01f) << "the ball has fallen through the ground that was moved with it";
}

TEST_F(BodiesTest, ARestingBallEntersAVolumeThatIsRotatedOntoIt) {
    const auto field = make("Field\n"
                            "  + Ground\n    Collider\n      Shape = Ground\n"
                            "  + Bar\n    tag Bar\n    position 0 0 5\n    Collider\n      IsVolume = yes\n      Size = 20 2 2\n"
                            "  + Ball\n    position 0 0.1 0\n    Collider\n      Shape = Sphere\n      Size = 0.1 0.1 0.1\n"
                            "    RigidBody\n      Group = Ball\n    TestEar\n");
    run(3, 60);
    EXPECT_EQ(Ear::Heard, "");
    // Before the turn the bar reaches from 4 to 6 along Z and misses the ball at 0. Turned by 90
    // degrees, its length of 20 lies along Z, from -5 to 15, and covers the ball.
    field.Child("Bar").SetRotation(Quaternion::FromAngles({0, 90, 0}));
    run(0.1f, 60);
    EXPECT_EQ(Ear::Heard, "+Bar");
}

TEST_F(BodiesTest, ABallWithConstantSpeedMovesByTheSameDistanceInEachFrame) {
    const auto field = BodiesTest::field();
    const auto ball = field.Child("Ball");
    ball.Get<RigidBody>()->SetGravity(false);
    run(0.1f, 60);
    ball.Get<RigidBody>()->SetVelocity({0, 0, 30});
    run(0.1f, 60);
    for (int i = 0; i < 60; ++i) {
        const float before = ball.Position().Z;
        App::Step(1 / 60.f);
        // 30 m/s at 60 frames per second are 0.5 m per frame. Gravity is off, so that the ball
        // doesn't touch the ground and lose speed.
        EXPECT_NEAR(ball.Position().Z - before, 0.5f, 0.02f);
    }
}

TEST_F(BodiesTest, ABallJumpsToAPositionSetByCode) {
    const auto field = BodiesTest::field();
    const auto ball = field.Child("Ball");
    ball.SetPosition({0, 1, 30});
    run(0.1f, 60);
    ball.SetPosition({0, 1, 0});
    // The impulse gives 1 / 0.16 = 6.25 m/s, about 0.1 m in this frame. The limit of 1 m allows
    // for that, but not for a ball still on its way from 30.
    ball.Get<RigidBody>()->AddForce({0, 0, 1}, RigidBody::ForceMode::Impulse);
    App::Step(1 / 60.f);
    EXPECT_LT(std::abs(ball.Position().Z), 1) << "the ball moved gradually instead of jumping";
}

}
