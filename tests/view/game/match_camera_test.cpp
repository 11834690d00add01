#include "engine/world/effects.h"
#include "generated/assets/asset_map.h"
#include "logic/game/ball/stadium_targets.h"
#include "tests/view/view_fixture.h"
#include "view/game/cameras/game_camera_controller.h"
#include "view/game/game_physical.h"
#include "view/game/stadium/ground_sign.h"
#include "view/game/stadium/stadium.h"
#include "view/game/stadium/stadium_references.h"

using Engine::Vector2;
using Engine::Vector3;

struct MatchCameraTest : ViewTest, Engine::Listener {
    MatchCameraTest() : ViewTest(std::make_shared<Generated::AssetMap>()) {
        Engine::Scenes::Create(Engine::Assets::LoadNow<Engine::Template>("scenes/Levels/Level_1"));
        scope = Tech::New<Tech::Scope>(View::GameGlobals::AssetManager);
        physical = Tech::New<View::GameCameraPhysical>(*scope, true);
        load(*physical);
        camera = Tech::New<View::GameCameraController>(physical);
        camera->SetupCamera();
        ball = Engine::Scenes::Create("Ball");
    }

    /// Returns where the ball is after `seconds`. High balls are still high in the air above the rope, whatever their force; other balls stay on the
    /// grass.
    static Vector3 placeOfBall(Vector3 towards, float force, bool isHigh, float seconds) {
        constexpr float Drag = 0.25f;
        constexpr Vector3 Bat{0, 0, 18.6f};
        const float flown = (1 - std::exp(-Drag * seconds)) / Drag;
        const float across = isHigh ? 44 : force, up = isHigh ? 28 : 0; // speeds after the hit, in m/s
        const Vector3 way = (Vector3{towards.X, 0, towards.Z} - Bat).Normalised();
        const float height = 0.6f + (up + 9.81f / Drag) * flown - 9.81f / Drag * seconds;
        return Bat + way * (across * flown) + Vector3{0, std::max(height, 0.05f), 0};
    }

    Engine::Ref<Tech::Scope> scope;
    Engine::Ref<View::GameCameraPhysical> physical;
    Engine::Ref<View::GameCameraController> camera;
    Engine::SceneObject ball;
};

/// Players can't judge how far a ball will go if only sky is visible, or if the ball is tiny on the grass.
TEST_F(MatchCameraTest, TheCameraShowsABallAndTheGroundBelowItUntilItStops) {
    const auto drawn = Engine::Scenes::Create(Engine::Template::Read("Drawn\n  CricketBall\n", "test"), ball);
    const Vector2 size = Engine::Display().Size;
    const auto seen = [&](Vector3 place) {
        const auto at = physical->Camera()->ToScreen(place);
        return Vector2{at.X / size.X, at.Y / size.Y};
    };
    for (const auto zone : Engine::AllOf<Logic::BattingHitZone>()) {
        if (zone == Logic::BattingHitZone::None) continue;
        const Vector3 target = *Logic::StadiumTargetSelection::GetTargetForHittingZone(zone);
        for (const auto& [force, isHigh] :
             // force of the hit, which depends on the cards, and whether the ball is hit high
             {std::pair(12.f, false), {20.f, false}, {27.f, false}, {40.f, false}, {55.f, false}, {36.f, true}, {65.f, true}}) {
            camera->ResetCamera(false);
            ball.SetPosition(placeOfBall(target, force, isHigh, 0.5f));
            camera->SwapToStadiumCamera(ball, zone, force, true);
            for (float seconds = 0.5f; seconds < 4.5f; seconds += 0.1f) {
                ball.SetPosition(placeOfBall(target, force, isHigh, seconds));
                Engine::App::Step(0.1f);
                camera->DoCameraLateUpdate();
                const Vector3 eye = physical->SceneObject.Position(), way = ball.Position() - eye;
                const auto where = std::string(Engine::NameOf(zone)) + " with " + std::to_string(force) + " after " + std::to_string(seconds);
                EXPECT_NEAR(seen(ball.Position()).X, 0.5f, 0.05f) << where;
                EXPECT_GT(seen(ball.Position()).Y, 0.2f) << where;
                EXPECT_LT(seen(ball.Position()).Y, isHigh ? 0.8f : 0.45f) << where << ": the ball is too high on the screen";
                EXPECT_GT(seen(eye + Vector3{way.X, 0, way.Z} * 100).Y, 0.2f) << where << ": only the sky is visible";
                const float diameter = 0.14f * drawn.LocalScale().Y; // a ball is 0.14 m wide, but distant balls are drawn larger
                EXPECT_GT(seen(drawn.Position() + Vector3{0, diameter, 0}).Y - seen(drawn.Position()).Y, 0.025f)
                    << where << ": the ball is too small";
            }
        }
    }
}

/// Two objects show a ball's runs: one while the ball rolls, and the other after the ball has stopped. The change between the two must be invisible.
TEST_F(MatchCameraTest, TheSignWithTheRunsOfABallDoesntJumpWhenTheBallStops) {
    auto& stadium = *View::StadiumSceneReferences::Instance;
    for (const auto& [runs, ring, name] :
         {std::tuple(Logic::ScoreType::Two, "Two Detection", "Two"), {Logic::ScoreType::Three, "Three Detection", "Three"}}) {
        const auto rolling = stadium.Place()->Object().Child(ring).Child("Player"), lying = Engine::Scenes::Find("PlayerEffects").Child(name);
        EXPECT_FALSE(rolling.Active() || lying.Active()) << "a sign with runs is visible before the ball was hit";
        camera->ResetCamera(false);
        ball.SetPosition({20, 0.07f, -8});
        camera->SwapToStadiumCamera(ball, Logic::BattingHitZone::RH_Zone_2_OffDrive, 30, true);
        const auto turnSign = [&](const Engine::SceneObject& wave) { // returns the position and the height of the sign
            camera->DoCameraLateUpdate();
            View::GroundSign::TurnNewestSign(*physical->Camera(), View::MatchLayers::Player, ball.Position());
            const auto sign = wave.Child("Sign");
            float height = 0;
            for (const auto& corner : sign.Get<Engine::MeshRenderer>()->Shape->Vertices) height = std::max(height, corner.Position.Y);
            return std::pair(sign.Position(), height * sign.LocalScale().Y);
        };
        rolling.Get<View::GroundSign>()->Show(ball.Position(), 2);
        for (int i = 0; i < 20; ++i) {
            Engine::App::Step(1 / 60.f);
            ball.SetPosition(ball.Position() + Vector3{0.05f, 0, -0.05f});
            turnSign(rolling);
        }
        const auto [placeBefore, heightBefore] = turnSign(rolling);
        stadium.BallLies(runs, ball.Position(), true);
        const auto [placeAfter, heightAfter] = turnSign(lying); // in the same frame as the other sign
        EXPECT_FALSE(rolling.Child("Sign").Active()) << "the previous sign stays on the grass";
        EXPECT_GT(heightBefore, 1) << name;
        EXPECT_NEAR(heightAfter, heightBefore, 0.02f * heightBefore) << name;
        EXPECT_LT((placeAfter - placeBefore).Length(), 0.1f) << name;
        stadium.TurnStarted();
    }
}

/// After a ball has crossed the boundary, the camera may stop following it, so the ball can fly through any part of the image.
TEST_F(MatchCameraTest, TheSignOfASixStaysOnTheRightWhileTheBallFliesOnTheLeft) {
    camera->ResetCamera(false);
    const auto& eye = *physical->Camera();
    const auto wave = Engine::Scenes::Find("PlayerEffects").Child("Six");
    wave.Get<View::GroundSign>()->Show({0, 0, -40}, 2);
    const float wide = Engine::Display().Size.X, slope = std::tan(eye.FieldOfView() / 2 * Engine::DegreesToRadians) * Engine::Display().Shape();
    const Vector3 flying = eye.Object().Position() + eye.Object().Rotation() * (Vector3{-0.6f * slope, 0, 1} * 40);
    ASSERT_NEAR(eye.ToScreen(flying).X, 0.2f * wide, 0.01f * wide);
    for (int frame = 0; frame < 3; ++frame) {
        View::GroundSign::TurnNewestSign(eye, View::MatchLayers::Player, flying);
        EXPECT_GT(eye.ToScreen(wave.Child("Sign").Position()).X, 0.5f * wide) << frame;
    }
}

/// The camera cuts to another view if the opponent gives up just after a shot.
TEST_F(MatchCameraTest, ACutCancelsTheCameraMovementThatAShotHasStarted) {
    const auto& elsewhere = View::StadiumEnvironmentReferences::Instance->BowlerSelectCameraSetup;
    camera->ResetCamera(false);
    camera->BeginFollowBallObject(ball, Logic::BattingHitZone::RH_Zone_3_PullShot, 50, true);
    Engine::App::Step(0.1f);
    camera->SwapToCameraBehaviour(elsewhere, 300);
    for (int i = 0; i < 8; ++i) {
        Engine::App::Step(0.1f);
        camera->DoCameraLateUpdate();
        EXPECT_NEAR(physical->SceneObject.Position().Y, elsewhere->cameraRef->Object().Position().Y, 1e-4) << i;
    }
}

/// The batter would hide a straight drive along the ground for half a second.
TEST_F(MatchCameraTest, TheCameraFollowsABallEarlierIfTheBatterHidesIt) {
    const auto leavesAfter = [&](Vector3 place) {
        camera->ResetCamera(false);
        ball.SetPosition(place);
        camera->BeginFollowBallObject(ball, Logic::BattingHitZone::RH_Zone_1_StraightDrive, 40, false);
        float seconds = 0;
        for (; !camera->CameraFollowingBall() && seconds < 2; seconds += 0.02f) Engine::App::Step(0.02f);
        return seconds;
    };
    EXPECT_NEAR(leavesAfter({0, 0.5f, 15}), 0.1f, 0.03f);
    for (const Vector3 seen : {Vector3{-2, 0.5f, 17}, Vector3{3, 1, 18}, Vector3{0, 5, 15}}) EXPECT_NEAR(leavesAfter(seen), 0.5f, 0.03f);
}

/// If the last ball of an over is missed, both the miss and the end of the over turn the camera to the batter.
TEST_F(MatchCameraTest, ASecondRequestToTurnTheCameraToTheBatterDoesntRestartTheMovement) {
    camera->ResetCamera(false);
    const auto after = [&](int frames) {
        camera->TurnToBatter();
        for (int i = 0; i < frames; ++i) {
            Engine::App::Step(0.1f);
            camera->DoCameraLateUpdate();
        }
        return physical->SceneObject.Position().Z;
    };
    const float uninterrupted = after(30);
    camera->ResetCamera(false);
    after(20);
    EXPECT_NEAR(after(10), uninterrupted, 0.01f) << "a second request to turn to the batter has restarted the camera's movement";

    const auto seen = [&] { return physical->SceneObject.Position() + physical->SceneObject.Rotation() * Vector3{0, 0, 5}; };
    const Vector3 before = seen();
    camera->SwapToCameraBehaviour(View::StadiumEnvironmentReferences::Instance->roundEndCamera, 5);
    EXPECT_LT((seen() - before).Length(), 0.01f) << "the end of the over has moved a camera that already showed the batter";
}

/// When an over ends, its last ball may have been hit or have crossed the boundary less than a second ago.
TEST_F(MatchCameraTest, TheBallHasNoMoreEffectOnACameraThatHasTurnedToTheBatter) {
    const auto endOver = [&] {
        camera->TurnToBatter();
        for (int i = 0; i < 12; ++i) Engine::App::Step(0.1f);
    };
    camera->ResetCamera(false);
    camera->BeginFollowBallObject(ball, Logic::BattingHitZone::RH_Zone_3_PullShot, 50, true);
    endOver();
    EXPECT_FALSE(camera->CameraFollowingBall());

    camera->SwapToCameraBehaviour(Engine::Scenes::Find("AfterFour").Get<View::CameraBehaviourSetup>(), 5);
    camera->BoundaryHit();
    int ends = 0;
    On(camera->BallIsOver, [&ends] { ++ends; });
    endOver();
    EXPECT_EQ(ends, 1) << "the batter's reaction to a four has started twice";
}

/// After a ball has hit the batter's body, it still moves when the camera turns to him. The grass used to fly until the next ball.
TEST_F(MatchCameraTest, ARollingBallThrowsUpNoGrassAfterTheCameraHasTurnedToTheBatter) {
    const auto drawn = Engine::Scenes::Create(Engine::Template::Read(R"(Drawn
  CricketBall
    Clippings = Grass
  Trail
  + Grass
    Particles
      Burst = 0
      Rate = 70
)",
                                                                     "test"),
                                              ball);
    const auto isGrassFlyingAfter = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            ball.SetPosition(ball.Position() + Vector3{0, 0, 0.04f});
            Engine::App::Step(0.02f);
            camera->DoCameraLateUpdate();
        }
        return drawn.Child("Grass").Get<Engine::Particles>()->Draw().Shape != nullptr;
    };
    camera->ResetCamera(false);
    ball.SetPosition({0, 0.1f, 18});
    camera->ShowMiss(ball);
    EXPECT_TRUE(isGrassFlyingAfter(25));
    EXPECT_FALSE(isGrassFlyingAfter(125));
}

TEST_F(MatchCameraTest, ARotatingCameraShowsTheFaceOfALeftHandedBatterInEachFrame) {
    const auto face = Engine::Scenes::Create(Engine::Template::Read(R"(Face
  Camera
  CameraBehaviourSetup
    cameraRef =
    facesBatter = yes
    doAniRotate = yes
    cameraAniTime = 0.2
    cameraStartEul = 0 30 0
    cameraEndEul = 0 40 0
)",
                                                                    "test"));
    camera->UpdateCamera(Logic::BowlerHand::Right, Logic::BowlerHand::Left);
    camera->SwapToCameraBehaviour(face.Get<View::CameraBehaviourSetup>(), 5);
    for (const float degrees : {-30.f, -35.f, -40.f}) { // mirrored
        camera->DoCameraLateUpdate();
        EXPECT_NEAR(std::remainder(physical->SceneObject.Angles().Y, 360.f), degrees, 0.1f);
        Engine::App::Step(0.1f);
    }
}

TEST_F(MatchCameraTest, TheCameraImmediatelyStopsFollowingABallThatCrossesTheBoundary) {
    const auto eye = Engine::Scenes::Create(Engine::Template::Read(R"(Eye
  Camera
  CameraBehaviourSetup
    cameraRef =
    doLookAt = yes
    stopLookAtOnBoundary = yes
)",
                                                                   "test"));
    camera->ResetCamera(false);
    ball.SetPosition({0, 1, 0});
    camera->BeginFollowBallObject(ball, Logic::BattingHitZone::RH_Zone_1_StraightDrive, 40, false);
    camera->SwapToCameraBehaviour(eye.Get<View::CameraBehaviourSetup>(), 5);
    const auto turnsTo = [&](Vector3 place) {
        const auto before = physical->SceneObject.Angles();
        ball.SetPosition(place);
        Engine::App::Step(0.02f);
        camera->DoCameraLateUpdate();
        return (physical->SceneObject.Angles() - before).Length() > 1;
    };
    EXPECT_TRUE(turnsTo({20, 1, 10}));
    camera->BoundaryHit();
    Engine::App::Step(0.02f);
    EXPECT_FALSE(turnsTo({30, 1, 5}));
}
