/*
 * Registers colliders and bodies with the current `World` while their objects are shown, and
 * passes calls on to its physics. Showing stores the id that `World` returns, and hiding removes
 * it; an id of 0 means not registered. An object with both components is registered once, by its
 * `RigidBody`, which takes the shape from the `Collider`.
 */
#include "engine/world/body.h"
#include "engine/core/app.h"
#include "engine/scene/template.h"
#include "engine/world/world.h"

namespace Engine {

static const Components::Known<Collider> collider("Collider");
static const Components::Known<RigidBody> rigidBody("RigidBody");

PhysicsShape Collider::Shape() const { return {_shape, _size}; }

/// If the object has a `RigidBody`, the body adds and removes the collider.
void Collider::OnShow() {
    if (_object.Get<RigidBody>()) return;
    _id = World::Current().Add(*this, Shape());
}
void Collider::OnHide() {
    // `exchange` clears the id, so a second call, or one for a collider that its body registered,
    // removes nothing.
    if (_id) World::Current().Remove(std::exchange(_id, 0));
}

// ---- bodies

void RigidBody::OnShow() {
    const auto shape = _object.Get<Collider>();
    if (!shape) throw std::logic_error(_object.Name() + " has a RigidBody without a Collider");
    PhysicsBody body;
    body.Shape = shape->Shape();
    body.Position = _placed = _from = _object.Position();
    body.Rotation = _turned = _turnedFrom = _object.Rotation();
    body.Mass = _mass;
    body.Bounce = _bounce;
    body.Friction = _friction;
    body.Drag = _drag;
    body.AngularDrag = _angularDrag;
    body.Gravity = _gravity;
    body.Kinematic = _kinematic;
    body.Kind = _group;
    _id = World::Current().Add(*this, *shape, body);
}
void RigidBody::OnHide() {
    if (_id) World::Current().Remove(std::exchange(_id, 0));
}

Vector3 RigidBody::Velocity() const { return _id ? World::Current().Physics.Velocity(_id) : Vector3{}; }
void RigidBody::SetVelocity(Vector3 velocity) {
    if (_id) World::Current().Physics.SetVelocity(_id, velocity);
}
void RigidBody::SetAngularVelocity(Vector3 velocity) {
    if (_id) World::Current().Physics.SetAngularVelocity(_id, velocity);
}
void RigidBody::SetGravity(bool on) {
    // Stored even while the body is hidden, because `OnShow` builds the new physics body from the
    // fields.
    _gravity = on;
    if (_id) World::Current().Physics.SetGravity(_id, on);
}
void RigidBody::SetKinematic(bool on) {
    _kinematic = on;
    if (!_id) return;
    auto& physics = World::Current().Physics;
    physics.SetKinematic(_id, on);
    _from = physics.Position(_id);
    _turnedFrom = physics.Rotation(_id);
}
void RigidBody::AddForce(Vector3 force, ForceMode mode) {
    if (!_id) return;
    World::Current().Follow(*this);
    // `Push` gets an impulse, so a force is multiplied by the length of a step: with steps of 0.02
    // s, a force of 10 becomes an impulse of 0.2.
    World::Current().Physics.Push(_id, mode == ForceMode::Impulse ? force : force * App::FixedSeconds);
}
void RigidBody::Explode(float force, Vector3 from, float radius) {
    if (!_id) return;
    World::Current().Follow(*this);
    World::Current().Physics.Explode(_id, force, from, radius);
}

}
