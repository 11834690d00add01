#pragma once
// Simulates rigid bodies, and volumes that they pass through, in fixed steps. Independent of scene objects: `World` transfers the positions.
//
// Volumes are tested along the whole path of a step, so that a fast ball skips no volume, and enters and leaves nested volumes in the right order. If
// code moves or removes a body or a volume, no exit is reported.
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
    /// Box: half the length of each edge. Sphere: X is the radius. Cylinder, upright: X is the radius, Y half the height. Ground: an infinite plane,
    /// y is up. Beyond (volumes only): everything farther than X from the vertical axis, for a field's boundary.
    Vector3 Size{0.5f, 0.5f, 0.5f};
};

struct PhysicsBody {
    PhysicsShape Shape;
    Vector3 Position;
    Quaternion Rotation;
    float Mass = 1; // in kg; 0: static
    float Bounce = 0.4f, Friction = 0.6f, Drag = 0, AngularDrag = 0.1f;
    bool Gravity = true;
    bool Kinematic = false; // true: only code moves the body; volumes still detect it
    /// Balls and loose objects collide only with the field.
    enum class Group { Field, Ball, Loose } Kind = Group::Loose;
};

enum class Touching { Enter, Stay, Exit };

class PhysicsWorld {
public:
    using Id = std::uint32_t;
    struct Notice {
        Touching What;
        bool IsCollision; // false: the body entered, left or is in a volume
        Id Body, Other;
    };

    PhysicsWorld();
    ~PhysicsWorld();
    PhysicsWorld(const PhysicsWorld&) = delete;

    Id AddBody(const PhysicsBody& body);
    /// Adds a volume that bodies pass through.
    Id AddVolume(const PhysicsShape& shape, Vector3 position, Quaternion rotation);
    void Remove(Id id);

    Vector3 Position(Id id) const;
    Quaternion Rotation(Id id) const;
    /// Moves a body or volume. Reports no exit from volumes.
    void Place(Id id, Vector3 position, Quaternion rotation);
    Vector3 Velocity(Id id) const;
    void SetVelocity(Id id, Vector3 velocity);
    void SetAngularVelocity(Id id, Vector3 velocity);
    void SetGravity(Id id, bool on);
    void SetKinematic(Id id, bool on);
    /// Applies an impulse (mass times speed), like the hit of a bat.
    void Push(Id id, Vector3 impulse);
    /// Pushes the body away from the point `from`. The push gets weaker with distance, and ends at `radius`.
    void Explode(Id id, float force, Vector3 from, float radius);

    /// Simulates `seconds` and returns all contacts in chronological order. For a body at rest, `Stay` may not be reported.
    std::vector<Notice> Step(float seconds);
    /// True if nothing will move in the next step.
    bool IsAtRest() const;

private:
    struct State;
    std::unique_ptr<State> _state;
};

}

NAMES_OF(Engine::PhysicsShape::Kind, Box, Sphere, Cylinder, Ground, Beyond);
NAMES_OF(Engine::PhysicsBody::Group, Field, Ball, Loose);
