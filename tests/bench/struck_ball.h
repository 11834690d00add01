/*
 * Lets a hit ball fly in the engine's physics without a match. `StruckBall` carries out the
 * logic's calls on a scene object, and `Touches` on the same object turns its contacts into the
 * ball's events. `Instantiate` has to come first, because the other calls need the object.
 * `Targets` provides the points to aim at.
 */
#pragma once
#include "engine/core/app.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "engine/world/body.h"
#include "logic/game/cricket_gameplay_hit_ball.h"
#include "logic/game/stadium_targets.h"

using Engine::Vector3;

/// Tells what the ball passes.
struct Touches final : Engine::Component {
    Logic::ICricketGameplayHitBall* Ball = nullptr;
    void OnTriggerEnter(Engine::Collider& other) override {
        if (other.Object().Tag() == "Boundary Collider") Ball->BallHitBoundary.Raise();
    }
    void OnTriggerExit(Engine::Collider& other) override {
        if (other.Object().Tag() == "Two Detection") Ball->BallLeftTwoArea.Raise();
        if (other.Object().Tag() == "Three Detection") Ball->BallLeftThreeArea.Raise();
    }
    void OnCollisionEnter(Engine::Collider& other) override {
        if (other.Object().Tag() == "Ground Collider") Ball->BallHitGround.Raise();
    }
};

struct StruckBall final : Logic::ICricketGameplayHitBall {
    Engine::SceneObject Object;
    void Instantiate() override {
        Object = Engine::Scenes::Create(Engine::Assets::LoadNow<Engine::Template>("Game/Batter/HitBallObj"));
        // The component keeps a plain pointer, so this ball must stay at its address as long as
        // the object can touch something.
        Object.Add<Touches>()->Ball = this;
    }
    void SetActive(bool active) override { Object.SetActive(active); }
    Vector3 WorldPosition() const override { return Object.Position(); }
    void SetWorldPosition(Vector3 position) override { Object.SetPosition(position); }
    // Ignores both flags. The ball stays inactive where it is until `SetActive(true)`, and without
    // its old velocity, which would otherwise add to the next impulse.
    void ResetBall(bool, bool) override {
        Object.SetActive(false);
        StopBallMovement();
    }
    void StopBallMovement() override { Object.Get<Engine::RigidBody>()->SetVelocity({}); }
    void UpdateTrailGradient(const Engine::Gradient&) override {}
    /// As long as a match waits for its runs.
    static void FlyAll() {
        for (float time = 0; time < 5; time += Engine::App::FixedSeconds) Engine::App::Step(Engine::App::FixedSeconds);
    }
    void Push(Vector3 impulse) override { Object.Get<Engine::RigidBody>()->AddForce(impulse, Engine::RigidBody::ForceMode::Impulse); }
};

/// Until stadiums have targets of their own.
struct Targets final : Logic::IStadiumTargets {
    Targets() { Instance = this; }
    // Zones count from 1; a lower value would give a negative index. The points lie on a circle of
    // radius 50 around z = 20, and zones 7 to 12 mirror 1 to 6 at x = -0.23. Zone 1 has 176
    // degrees, so about (3.5, 0, -29.9), and zone 7 about (-3.9, 0, -29.9).
    std::optional<Vector3> GetTargetForHittingZone(Logic::BattingHitZone zone) const override {
        static constexpr float angles[] = {176, -156, 109, -84, 66, 18};
        const int number = static_cast<int>(zone) - 1;
        const float turn = angles[number % 6] * Engine::DegreesToRadians, side = number < 6 ? 1 : -1;
        return Vector3{(number < 6 ? 0 : -0.46f) + side * 50 * std::sin(turn), 0, 20 + 50 * std::cos(turn)};
    }
};
