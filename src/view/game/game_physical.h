#pragma once
#include "engine/world/body.h"
#include "logic/game/ball/match_physicals.h"
#include "view/core/wendrock_scope.h"

namespace View {

using Engine::Vector3;

/// Each side of a match has its own layers, so that each camera shows only one side.
namespace MatchLayers {
inline constexpr int Hidden = 9, Player = 15, Opponent = 16, PlayerHitBall = 17, OpponentHitBall = 18;
constexpr int OfSide(bool isPlayer) { return isPlayer ? Player : Opponent; }
}

/// Base of the figures, balls and cameras of a match. By default, they are at the top level of the scene.
class GamePhysical : public WendrockPhysical, public virtual Logic::IPhysical {
public:
    static constexpr const char* DefaultGamePhysicalName = "GamePhysical";

    explicit GamePhysical(Tech::Scope& scope, std::string name = DefaultGamePhysicalName) : WendrockPhysical(scope, std::move(name)) {}

    void Instantiate() override { WendrockPhysical::Instantiate(); }
    void SetActive(bool active) override { WendrockPhysical::SetActive(active); }
    Vector3 WorldPosition() const override { return SceneObject.Position(); }
    void SetWorldPosition(Vector3 position) override { SceneObject.SetPosition(position); }
    Engine::SceneObject GetDefaultParent() const override { return {}; }

protected:
    /// Loads the figure's template from the downloads in `folder`, if the app itself doesn't contain it. If that fails, loads the default figure.
    Tech::Routine loadDownloadedTemplate(std::string folder);
};

/// An object that is moved by physics.
class GamePhysicsPhysical : public GamePhysical {
public:
    static constexpr const char* DefaultGamePhysicsPhysicalName = "GamePhysicsPhysical";

    explicit GamePhysicsPhysical(Tech::Scope& scope, std::string name = DefaultGamePhysicsPhysicalName) : GamePhysical(scope, std::move(name)) {}

    virtual Engine::Handle<Engine::RigidBody> PhysicsObject() const = 0;
    Vector3 Velocity() const { return PhysicsObject()->Velocity(); }
    void AddForce(Vector3 force, Engine::RigidBody::ForceMode mode) { PhysicsObject()->AddForce(force, mode); }
};

}
