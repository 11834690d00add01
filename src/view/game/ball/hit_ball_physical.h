/*
 * Puts the hit ball under physics and turns its contacts with tagged colliders into events for the
 * boundary, the ground, the target and the run areas. `ResetBall` leaves the object inactive and
 * at rest. A landing behind the boards makes the ball kinematic until the next `ResetBall`.
 */
#pragma once
#include "generated/assets/asset_keys.h"
#include "view/game/game_physical.h"
#include "view/game/match_layouts.h"

namespace View {

/// The hit ball, moved by physics. Trigger volumes of the stadium determine the ball's runs.
class HitBallPhysical final : public GamePhysicsPhysical, public Logic::ICricketGameplayHitBall {
public:
    using Key = Generated::_Assets::_Game::Batter;

    explicit HitBallPhysical(Tech::Scope& scope, Key key = Key::HitBallObj) : GamePhysicsPhysical(scope), _key(key) {}

    void ResetBall(bool isPlayer, bool isVisibleBall) override;
    void StopBallMovement() override;
    void UpdateTrailGradient(const Engine::Gradient& trailGradient) override { _layout->_cricketballTrailrenderer->SetTint(trailGradient); }
    void Push(Vector3 impulse) override { AddForce(impulse, Engine::RigidBody::ForceMode::Impulse); }
    Engine::Handle<Engine::RigidBody> PhysicsObject() const override { return _layout->_hitballobjRigidbody; }

private:
    Tech::AssetKey TemplateKey() const override { return _key; }
    bool ListenForCollisions() const override { return true; }
    void PostInstantiate() override;
    void entered(Engine::Collider& other);
    void left(Engine::Collider& other);
    void met(Engine::Collider& other);
    // `ResetBall` stores the side in the layer, so a hidden ball doesn't count as the player's.
    bool isPlayers() const { return SceneObject.Layer() == MatchLayers::PlayerHitBall; }

    const Key _key;
    // Set in `PostInstantiate`; `PhysicsObject` and `UpdateTrailGradient` need it.
    Engine::Handle<HitBallObjLayout> _layout;
};

}
