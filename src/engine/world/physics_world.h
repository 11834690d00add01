#pragma once
// Bodies that fall, bounce and roll, and the volumes they pass through, in fixed steps. Knows nothing of scene objects: the components
// `RigidBody` and `Collider` put their places in and take them out.
//
// Volumes are tested along each body's whole way through a step, so that a fast ball misses none and leaves nested ones in the right order.
// What is moved by hand, hidden or changed leaves a volume without a word.
#include "engine/core/event.h"
#include "engine/core/maths.h"
#include "engine/core/names.h"
#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

namespace Engine {

struct PhysicsShape {
    enum class Kind { Box, Sphere, Cylinder, Ground, Beyond };
    PhysicsShape::Kind Type = Kind::Box;
    /// Box: half of each edge. Sphere: radius in X. Cylinder, standing: radius in X, half its height in Y. Ground: endless, up is y.
    /// Beyond, a volume only: all that lies farther from a standing axis than X, as a field's boundary.
    Vector3 Size{0.5f, 0.5f, 0.5f};
};

struct PhysicsBody {
    PhysicsShape Shape;
    Vector3 Position;
    Quaternion Rotation;
    float Mass = 1; // 0: never moves
    float Bounce = 0.4f, Friction = 0.6f, Drag = 0, AngularDrag = 0.1f;
    bool Gravity = true;
    bool Kinematic = false; // placed by code, still meets volumes
    /// Balls and players pass through each other; balls and loose things meet the field.
    enum class Group { Field, Ball, Loose, Player } Kind = Group::Loose;
};

enum class Touching { Enter, Stay, Exit };

class PhysicsWorld {
public:
    using Id = std::uint32_t;
    struct Notice {
        Touching What;
        bool IsCollision; // else a volume
        Id Body, Other;
    };

    PhysicsWorld();
    ~PhysicsWorld();
    PhysicsWorld(const PhysicsWorld&) = delete;

    Id AddBody(const PhysicsBody& body);
    /// A volume that things pass through.
    Id AddVolume(const PhysicsShape& shape, Vector3 position, Quaternion rotation);
    void Remove(Id id);

    Vector3 Position(Id id) const;
    Quaternion Rotation(Id id) const;
    /// By hand: no volume notices that it was left.
    void Place(Id id, Vector3 position, Quaternion rotation);
    Vector3 Velocity(Id id) const;
    void SetVelocity(Id id, Vector3 velocity);
    void SetAngularVelocity(Id id, Vector3 velocity);
    void SetGravity(Id id, bool on);
    void SetKinematic(Id id, bool on);
    /// One push, as a bat gives it: mass times speed.
    void Push(Id id, Vector3 impulse);
    /// Throws away from a point, less with distance.
    void Explode(Id id, float force, Vector3 from, float radius);

    /// Moves everything on and tells what touched what, in the order in which it happened. That something stays is told while it moves.
    std::vector<Notice> Step(float seconds);
    /// Nothing moves in the next step.
    bool IsAtRest() const;

private:
    struct State;
    std::unique_ptr<State> _state;
};

}

NAMES_OF(Engine::PhysicsShape::Kind, Box, Sphere, Cylinder, Ground, Beyond);
NAMES_OF(Engine::PhysicsBody::Group, Field, Ball, Loose, Player);
