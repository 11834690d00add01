/*
 * Checks stadiums by opening real levels, triggering events of a match and letting simulated time
 * pass. Some tests send balls through the physics and look at the areas and boundaries they meet;
 * others call StadiumSceneReferences directly and read the result from scene objects, such as the
 * stumps, the crowd's shading or the boards. Levels must be opened first, because they provide the
 * instances and named objects that the tests look up. Times and order matter: several effects are
 * examined before and after the moment at which they should change.
 */
#include "view/game/stadium/stadium.h"
#include "engine/world/body.h"
#include "generated/assets/asset_map.h"
#include "logic/game/ball/cricket_gameplay_hit_ball.h"
#include "tests/view/view_fixture.h"
#include "view/core/content_system.h"
#include "view/core/vibration_manager.h"
#include "view/game/ball/hit_ball_physical.h"
#include "view/game/cricketers/batter_physical.h"
#include "view/game/stadium/stadium_references.h"

using Engine::SceneObject;
using Engine::Vector3;

// The vibration manager is set globally before a level is opened, so that it already exists when
// the stadium reacts to hits and wickets.
struct StadiumTest : ViewTest, Engine::Listener {
    StadiumTest() : ViewTest(std::make_shared<Generated::AssetMap>()) {
        View::GameGlobals::VibrationManager = std::make_shared<View::VibrationManager>();
    }

    static SceneObject open(int level) {
        return Engine::Scenes::Create(Engine::Assets::LoadNow<Engine::Template>("scenes/Levels/Level_" + std::to_string(level)));
    }
    // Runs the engine in steps of 0.01 s. The number of steps is rounded, because a product such
    // as 0.01f * 100 may be slightly below 1 and would otherwise lose a step.
    static void run(float seconds) {
        for (int i = 0; i < static_cast<int>(seconds * 100 + 0.5f); ++i) Engine::App::Step(0.01f);
    }
};

/// Left-handers play mirrored animations, so their balls must also fly to the other side.
TEST_F(StadiumTest, TheTargetsOfLeftHandedBattersAreMirrored) {
    open(1);
    // Counts from the first zone of each hand, which needs six consecutive enumerators per hand in
    // the same order of shots.
    for (int zone = 0; zone < 6; ++zone) {
        const auto target = [&](Logic::BattingHitZone first) {
            return *View::StadiumTargetReferences::Instance->GetTargetForHittingZone(
                static_cast<Logic::BattingHitZone>(static_cast<int>(first) + zone));
        };
        const Vector3 right = target(Logic::BattingHitZone::RH_Zone_1_StraightDrive), left = target(Logic::BattingHitZone::LH_Zone_1_StraightDrive);
        // Mirrors the distance from the batter, not the coordinate. If the left-hander stood at X
        // = 1, a right-hander's target at X = 30 would need a counterpart at X = -29, which is 30
        // to the other side of him.
        EXPECT_NEAR(left.X, View::BatterPhysical::BatterSpawnPos_Left.X - right.X, 0.01f) << zone; // right-handers stand at X = 0
        EXPECT_NEAR(left.Z, right.Z, 0.01f) << zone;
    }
}

/// Records which detection areas the ball has left, and that it has reached the boundary.
struct Scorer final : Engine::Component {
    // Grows in the order of the events, so one comparison of texts covers which areas were met, in
    // which order and how often.
    std::string Heard;
    void OnTriggerEnter(Engine::Collider& other) override {
        if (other.Object().Tag() == "Boundary Collider") Heard += "boundary";
    }
    void OnTriggerExit(Engine::Collider& other) override { Heard += other.Object().Tag() + ","; }
};

/// Hits balls from the batter's position in five directions.
TEST_F(StadiumTest, EveryStadiumDetectsTheRunsOfAHitBall) {
    for (int level = 1; level <= View::ContentSystem::StadiumCount(); ++level) {
        auto stadium = open(level);
        std::vector<Engine::Handle<Scorer>> balls;
        for (int direction = 0; direction < 5; ++direction) {
            const auto ball = Engine::Scenes::Create(Engine::Template::Read(R"(Ball
  position 0 0.8 18.62
  Collider
    Shape = Sphere
    Size = 0.04 0.04 0.04
  RigidBody
    Group = Ball
    Mass = 0.16
)",
                                                                            "test"),
                                                     stadium);
            balls.push_back(ball.Add<Scorer>());
            // Steps of 72 degrees spread the five balls over the full circle. The impulse of 5 on
            // a mass of 0.16 gives each ball about 31 m/s along the ground and half of that
            // upwards.
            const Vector3 way = Engine::Quaternion::FromAngles({0, static_cast<float>(direction) * 72, 0}) * Vector3{0, 0.5f, 1};
            ball.Get<Engine::RigidBody>()->AddForce(way * 5, Engine::RigidBody::ForceMode::Impulse);
        }
        run(6);
        // The text must match exactly: an area that is missed, left twice or left after the
        // boundary was reached changes it.
        for (const auto& ball : balls) EXPECT_EQ(ball->Heard, "Two Detection,Three Detection,boundary") << level;
        stadium.Destroy();
        run(0.01f);
    }
}

/// The map of a cup is an image of a landscape without a stadium.
TEST_F(StadiumTest, ALandscapeWithoutAStadiumCanBeBuilt) {
    const auto land =
        Engine::Scenes::Create(Engine::Template::Read("Land\n  Stadium\n    Description = Miscellaneous/CupMap\n    IsPlayedAt = no\n", "test"));
    // The template contains nothing but the Stadium component, so a child with this name proves
    // that the component has built the landscape.
    EXPECT_TRUE(land.Child("Around").Get<Engine::MeshRenderer>().Exists());
}

TEST_F(StadiumTest, TheCrowdCelebratesGoodShotsOnly) {
    open(1);
    const auto crowd = Engine::Scenes::Find("Crowd").Get<Engine::MeshRenderer>();
    // Takes the best possible force of a shot and the force that was reached. The effects are
    // reset first, because a celebration of the previous shot would otherwise be counted for this
    // one.
    const auto cheersAt = [&](float best, float force) {
        auto shot = std::make_shared<Logic::BattingAction>();
        shot->HitForce = best;
        View::StadiumSceneReferences::Instance->ResetEffects();
        View::StadiumSceneReferences::Instance->BallHit(shot, force, true);
        return crowd->Shading()->Number("_Celebrate") == 1;
    };
    EXPECT_TRUE(cheersAt(50, 45) && cheersAt(50, 30));
    EXPECT_FALSE(cheersAt(50, 20) || cheersAt(50, 0));
    // Needs its own check, because a limit relative to the best force is also met by no force at
    // all: 0 >= 0.5 * 0 is true.
    EXPECT_FALSE(cheersAt(0, 0)) << "the crowd celebrates although no shot was played";
}

TEST_F(StadiumTest, FallenStumpsAreOnTheGroundUntilTheNextBall) {
    open(1);
    auto& stadium = *View::StadiumSceneReferences::Instance;
    const auto stump = Engine::Scenes::Find("PlayerStumps").Children().front();
    const auto stands = stump.Position();
    const auto sign = Engine::Scenes::Find("PlayerEffects").Child("Out");
    // The second round shows that the start of a turn puts fallen stumps back exactly where they
    // stood, and that they can fall again.
    for (int ball = 0; ball < 2; ++ball) {
        stadium.TurnStarted();
        run(1);
        EXPECT_EQ(stump.Position(), stands);
        EXPECT_FALSE(sign.Active());
        stadium.BatterDismissal(0, true);
        run(1.5f);
        for (const auto& piece : Engine::Scenes::Find("PlayerStumps").Children()) EXPECT_LT(piece.Position().Y, 0.06f) << piece.Name();
        EXPECT_TRUE(sign.Active()) << "the sign for a wicket is missing beside the fallen stumps";
        EXPECT_LT((stump.Position() - stands).Length(), 3) << "the stump has flown too far";
    }

    const auto opponents = Engine::Scenes::Find("OpponentStumps").Children().front();
    const auto standing = opponents.Position();
    // The player's turn starts before the engine has made a step, so the opponent's wicket is
    // still to come and must survive that start.
    stadium.BatterDismissal(0.1f, false);
    stadium.TurnStarted();
    run(1);
    EXPECT_NE(opponents.Position(), standing) << "the player's next ball cancels the opponent's wicket";
    stadium.TurnStarted();
    EXPECT_NE(opponents.Position(), standing) << "the opponent's stumps stand up while his last ball is still shown";
    // Each side's stumps wait for the start of that side's own turn.
    stadium.OpponentTurnStarted();
    EXPECT_EQ(opponents.Position(), standing);
}

TEST_F(StadiumTest, TheCelebrationOfASixLastsUntilItsLastFireworkHasExploded) {
    open(1);
    const auto text = [board = Engine::Scenes::Find("Boards").Get<Engine::MeshRenderer>()] { return board->Shading()->Number("_Tile"); };
    const float usual = text();
    View::StadiumSceneReferences::Instance->BallResult(6);
    run(2.4f); // the last firework explodes after 2.2 s
    EXPECT_NE(text(), usual);
    // Reaches 2.8 s after the six, so the boards must return to their usual text between 2.4 s and
    // 2.8 s.
    run(0.4f);
    EXPECT_EQ(text(), usual);
}

TEST_F(StadiumTest, OnlyTheFirstLandingOfASixMakesAWaveOnTheGround) {
    open(1);
    auto& stadium = *View::StadiumSceneReferences::Instance;
    const auto wave = Engine::Scenes::Find("PlayerEffects").Child("SixBounce");
    // Hides the wave before the landing, so a visible wave can only come from this landing and not
    // from an earlier one.
    const auto landsWithWave = [&] {
        wave.SetActive(false);
        stadium.GroundHitPlayer({0, 0, -70});
        return wave.Active();
    };
    // A six permits one wave, and the first landing uses it up. The four further down must not
    // permit another.
    stadium.BoundaryHitPlayer(Logic::ScoreType::Six, {0, 5, -62});
    EXPECT_TRUE(landsWithWave());
    EXPECT_FALSE(landsWithWave());
    stadium.BoundaryHitPlayer(Logic::ScoreType::Four, {0, 0, -62});
    EXPECT_FALSE(landsWithWave());
}

/// Behind the rope, a ball's runs no longer change, but the ball is still visible.
TEST_F(StadiumTest, BoardsStopARollingBallAndStandsCatchAFlyingBall) {
    open(1);
    const auto scope = Tech::New<Tech::Scope>(View::GameGlobals::AssetManager);
    const auto struck = Tech::New<View::HitBallPhysical>(*scope);
    load(*struck);
    const auto ball = Tech::New<Logic::CricketGameplayHitBall>(struck);
    ball->Setup();
    int landings = 0;
    On(ball->groundTriggered, [&](Vector3) { ++landings; });
    // Plays one ball from launch to rest and returns its runs. The 250 steps of 0.02 s give it
    // five seconds, and hitAngle takes a direction, not degrees.
    const auto play = [&](Vector3 from, Vector3 way, float force) {
        ball->ResetBall(true, true);
        Logic::HitBallLaunchData launch;
        launch.launchFromPos = from;
        launch.hitAngle = way;
        launch.hitForce = force;
        ball->LaunchBall(launch);
        for (int i = 0; i < 250; ++i) Engine::App::Step(0.02f);
        return ball->GetTriggerHitValues();
    };
    const Vector3 middle{0, 0, View::Stadium::Middle};
    const float rope = Engine::Scenes::Find("Stadium").Get<View::Stadium>()->Description()->Boundary;
    EXPECT_EQ(play({0, 0.3f, 18.6f}, {0.9f, 0, -0.44f}, 60), Logic::ScoreType::Four);
    EXPECT_TRUE(struck->SceneObject.Active());
    // The ball may pass the rope but not the boards behind it; 0.1 m allows for the ball's size
    // and the physics.
    EXPECT_LT((struck->SceneObject.Position() - middle).Length(), rope + View::Stadium::BoardsDistance + 0.1f);

    // The first ball may have touched the ground too, so the count starts again for the ball that
    // drops into the stand.
    landings = 0;
    EXPECT_EQ(play(middle + Vector3{rope + 11.4f, 6, 0}, {0, -1, 0}, 5), Logic::ScoreType::Six); // above the first stand's third row
    EXPECT_EQ(struck->Velocity(), Vector3{});
    EXPECT_GT(struck->SceneObject.Position().Y, 2) << "a ball that landed in a stand has fallen out of it";
    EXPECT_EQ(landings, 1) << "the landing of a ball in a stand wasn't reported exactly once";
}
