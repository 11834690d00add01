#pragma once
#include "engine/core/app.h"
#include "logic/game/ball/cricket_gameplay_ball_mover.h"
#include "view/game/ball/bowled_ball_physical.h"
#include "view/game/cameras/game_camera_physical.h"
#include "view/game/stadium/stadium_references.h"
#include <optional>

/// Determines when the shadow of a bowled ball is on the white line, which is the moment to tap. Uses the image of the match's camera, which is what
/// the player sees. A stadium must be loaded.
class ShadowWatcher {
public:
    explicit ShadowWatcher(Tech::Scope& scope)
        : _camera(Tech::New<View::GameCameraPhysical>(scope, true)), _ball(Tech::New<View::BowledBallPhysical>(scope, false, true)),
          _mover(Tech::New<Logic::CricketGameplayBallMover>(_ball)) {
        for (const Engine::Ref<Tech::Physical>& thing : {Engine::Ref<Tech::Physical>(_camera), Engine::Ref<Tech::Physical>(_ball)}) {
            thing->NewCoroutine(thing->LoadAsync());
            while (thing->State() != Tech::Physical::PhysicalState::Loaded) Engine::App::Step(0.02f);
            thing->Instantiate();
        }
    }

    /// Returns when the shadow is on the line, in seconds after the ball's release; nullopt if the shadow passes beside the line.
    std::optional<float> WhenOnLine(const Logic::BowlingAction& delivery) const {
        _camera->PositionCameraForBowler(delivery.BallHand, delivery.BatterHand);
        _camera->ResetCamera();
        const auto timing = View::StadiumSceneReferences::Instance->Object().GetBelow<View::GameHitTimingIndicatorReferences>();
        timing->SetHitTimingActive(true);
        timing->SetHitTimingBar(delivery);
        const auto line = timing->Object().FindBelow(delivery.BatterHand == Logic::BowlerHand::Right ? "CentreLine_R" : "CentreLine_L");
        const auto [from, to] =
            std::ranges::minmax(line.Get<Engine::MeshRenderer>()->Shape->Vertices, {}, [](const auto& v) { return v.Position.X; });
        const auto one = seen(line.ToWorld().Point({from.Position.X, 0, 0})), other = seen(line.ToWorld().Point({to.Position.X, 0, 0}));

        const auto flight = _mover->BowlBall(delivery);
        const auto shadow = _ball->SceneObject.FindBelow("ShadowFollowObject");
        float before = 0, after = flight->DurationInMilliSeconds(), share = 0; // binary search, because the shadow always moves towards the batter
        while (after - before > 1) {
            const float middle = (before + after) / 2;
            flight->UpdateTimer(middle);
            flight->Tick.Raise();
            const auto at = seen(shadow.Position());
            share = (at.X - one.X) / (other.X - one.X);
            (at.Y > one.Y + (other.Y - one.Y) * share ? before : after) = middle;
        }
        return share >= 0 && share <= 1 ? std::optional(after / 1000) : std::nullopt;
    }

private:
    Engine::Vector3 seen(Engine::Vector3 place) const { return _camera->Camera()->ToScreen(place); }

    const Engine::Ref<View::GameCameraPhysical> _camera;
    const Engine::Ref<View::BowledBallPhysical> _ball;
    const Engine::Ref<Logic::CricketGameplayBallMover> _mover;
};
