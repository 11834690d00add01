#include "view/game/ball/hit_ball_physical.h"
#include "view/game/ball/cricket_ball.h"
#include "view/game/stadium/stadium_references.h"

namespace View {

void HitBallPhysical::PostInstantiate() {
    _layout = SceneObject.Get<HitBallObjLayout>();
    On(CollisionListener->TriggerEntered, &HitBallPhysical::entered);
    On(CollisionListener->TriggerExited, &HitBallPhysical::left);
    On(CollisionListener->CollisionEntered, &HitBallPhysical::met);
    if (const auto stadium = StadiumSceneReferences::Place(); stadium.Exists()) stadium->PaintForSky(SceneObject);
}

void HitBallPhysical::entered(Engine::Collider& other) {
    const auto& tag = other.Object().Tag();
    constexpr float Flies = 2; // metres; the effect starts only if the ball crosses the boundary above this height
    if (tag == "Boundary Collider" && isPlayers() && SceneObject.Position().Y > Flies && _layout->Blaze.IsSet) _layout->Blaze->SetActive(true);
    if (tag == "Boundary Collider") BallHitBoundary.Raise();
    else if (tag == "Target Trigger") BallHitTarget.Raise();
}

void HitBallPhysical::left(Engine::Collider& other) {
    const auto& tag = other.Object().Tag();
    if (tag == "Three Detection") BallLeftThreeArea.Raise();
    else if (tag == "Two Detection") BallLeftTwoArea.Raise();
}

void HitBallPhysical::met(Engine::Collider& other) {
    if (PhysicsObject()->Kinematic()) return; // the ball has already landed behind the boards
    const std::string tag = other.Object().Tag(); // copied, because a listener may destroy the object
    const bool isStopped = other.Object().Name() == Stadium::Boards;
    if (tag == "Boundary Collider") BallHitBoundary.Raise();
    if (tag == "Boundary Collider" || tag == "Ground Collider") BallHitGround.Raise();
    if (!SceneObject.Exists() || !SceneObject.Active()) return;
    const auto play = [this](const auto& all) {
        for (const auto& one : all) one->Play();
    };
    if (isStopped && isPlayers()) play(_layout->Splash.Get());
    constexpr float Bounces = 1; // minimum upward speed in metres per second; slower balls are rolling
    if (tag == "Ground Collider" && PhysicsObject()->Velocity().Y > Bounces) play(_layout->Bounce.Get());
    constexpr float Behind = Stadium::BoardsDistance + 0.2f; // from the boundary; there, spectators catch the ball
    const auto stadium = StadiumSceneReferences::Place();
    const Vector3 place = SceneObject.Position() - Vector3{0, 0, Stadium::Middle};
    if (tag != "Ground Collider" || !stadium.Exists() || std::hypot(place.X, place.Z) < stadium->Description()->Boundary + Behind) return;
    StopBallMovement();
    PhysicsObject()->SetKinematic(true);
    SceneObject.SetAngles({}); // the ball is drawn at a distance from this object, so a rotated object would move the ball
    SceneObject.GetBelow<CricketBall>()->Catch();
    if (isPlayers()) play(_layout->Landing.Get());
}

void HitBallPhysical::ResetBall(bool isPlayer, bool isVisibleBall) {
    if (!SceneObject.Exists() || !_layout) return;
    SceneObject.SetActive(false);
    SceneObject.SetLocalPosition({});
    SceneObject.SetLocalAngles({});
    PhysicsObject()->SetKinematic(false);
    StopBallMovement();
    if (_layout->Blaze.IsSet) _layout->Blaze->SetActive(false);
    const int layer = !isVisibleBall ? MatchLayers::Hidden : isPlayer ? MatchLayers::PlayerHitBall : MatchLayers::OpponentHitBall;
    Tech::SceneObjectUtility::SetLayerRecursively(SceneObject, layer);
}

void HitBallPhysical::StopBallMovement() {
    PhysicsObject()->SetVelocity({});
    PhysicsObject()->SetAngularVelocity({});
}

}
