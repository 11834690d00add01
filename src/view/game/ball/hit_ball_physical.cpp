#include "view/game/ball/hit_ball_physical.h"
#include "view/game/stadium/stadium.h"

namespace View {

void HitBallPhysical::PostInstantiate() {
    _layout = SceneObject.Get<HitBallObjLayout>();
    On(CollisionListener->TriggerEntered, &HitBallPhysical::entered);
    On(CollisionListener->TriggerExited, &HitBallPhysical::left);
    On(CollisionListener->CollisionEntered, &HitBallPhysical::met);
}

void HitBallPhysical::entered(Engine::Collider& other) {
    const auto& tag = other.Object().Tag();
    if (tag == "Boundary Collider") BallHitBoundary.Raise();
    else if (tag == "Target Trigger") BallHitTarget.Raise();
}

void HitBallPhysical::left(Engine::Collider& other) {
    const auto& tag = other.Object().Tag();
    if (tag == "Three Detection") BallLeftThreeArea.Raise();
    else if (tag == "Two Detection") BallLeftTwoArea.Raise();
}

void HitBallPhysical::met(Engine::Collider& other) {
    const std::string tag = other.Object().Tag(); // a listener may take the thing away
    const bool isAmongSeats = other.Object().Name() == Stadium::Seats;
    if (tag == "Boundary Collider") BallHitBoundary.Raise();
    if (tag == "Boundary Collider" || tag == "Ground Collider") BallHitGround.Raise();
    if (isAmongSeats && SceneObject.Exists()) SceneObject.SetActive(false); // somebody has it
}

void HitBallPhysical::ResetBall(bool isPlayer, bool isVisibleBall) {
    if (!SceneObject.Exists() || !_layout) return;
    SceneObject.SetActive(false);
    SceneObject.SetLocalPosition({});
    SceneObject.SetLocalAngles({});
    StopBallMovement();
    const int layer = !isVisibleBall ? MatchLayers::Hidden : isPlayer ? MatchLayers::PlayerHitBall : MatchLayers::OpponentHitBall;
    Tech::SceneObjectUtility::SetLayerRecursively(SceneObject, layer);
}

void HitBallPhysical::StopBallMovement() {
    PhysicsObject()->SetVelocity({});
    PhysicsObject()->SetAngularVelocity({});
}

}
