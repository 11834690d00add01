#pragma once
#include "engine/scene/component.h"
#include "engine/world/physics_world.h"

namespace Engine {

/// A solid object or a volume at its object's position. On an object with a `RigidBody`, the collider is the body's shape.
class Collider final : public Component {
public:
    /// True: bodies pass through, and the trigger callbacks are called.
    bool IsVolume() const { return _isVolume; }
    PhysicsShape Shape() const;

private:
    void OnShow() override;
    void OnHide() override;

    Field<PhysicsShape::Kind> _shape{this, "Shape", PhysicsShape::Kind::Box};
    Field<Vector3> _size{this, "Size", Vector3{0.5f, 0.5f, 0.5f}}; // box: half the length of each edge; sphere: X is the radius
    Field<bool> _isVolume{this, "IsVolume", false};
    Field<float> _bounce{this, "Bounce", 0.5f};
    PhysicsWorld::Id _id = 0;
    friend class World;
};

/// A body that falls, bounces and rolls. While hidden it neither moves nor collides. If code moves the body out of a volume, `OnTriggerExit` isn't
/// called.
class RigidBody final : public Component {
public:
    Vector3 Velocity() const;
    void SetVelocity(Vector3 velocity);
    void SetAngularVelocity(Vector3 velocity);
    void SetGravity(bool on);
    /// True: only code moves the body. Volumes still detect it.
    bool Kinematic() const { return _kinematic; }
    void SetKinematic(bool on);

    enum class ForceMode { Force, Impulse };
    /// An impulse is mass times speed, like the hit of a bat. A force acts for one physics step.
    void AddForce(Vector3 force, ForceMode mode);
    /// Pushes the body away from the point `from`. The push gets weaker with distance, and ends at `radius`.
    void Explode(float force, Vector3 from, float radius);

private:
    void OnShow() override;
    void OnHide() override;

    Field<PhysicsBody::Group> _group{this, "Group", PhysicsBody::Group::Loose};
    Field<float> _mass{this, "Mass", 1.f}, _drag{this, "Drag", 0.f}, _angularDrag{this, "AngularDrag", 0.1f};
    Field<float> _bounce{this, "Bounce", 0.4f}, _friction{this, "Friction", 0.6f};
    Field<bool> _gravity{this, "Gravity", true}, _kinematic{this, "Kinematic", false};
    PhysicsWorld::Id _id = 0;
    Vector3 _placed; // position where physics last found or put the object. If the object is elsewhere, code has moved it
    Quaternion _turned;
    Vector3 _from; // position before the last physics step
    Quaternion _turnedFrom;
    int _layer = 0;
    friend class World;
};

}
