#include "engine/world/world.h"
#include "engine/core/app.h"
#include "engine/scene/node.h"

namespace Engine {

World& World::Current() {
    static World world;
    return world;
}

World::World() {
    _hook = App::During(Phase::Physics, [this](float seconds) { step(seconds); });
}

PhysicsWorld::Id World::Add(Collider& collider, const PhysicsShape& shape) {
    const auto place = collider.Object().Position();
    const auto turn = collider.Object().Rotation();
    PhysicsWorld::Id id;
    if (collider.IsVolume()) {
        id = Physics.AddVolume(shape, place, turn);
    } else {
        PhysicsBody fixed;
        fixed.Shape = shape;
        fixed.Position = place;
        fixed.Rotation = turn;
        fixed.Mass = 0;
        fixed.Bounce = collider._bounce;
        fixed.Kind = PhysicsBody::Group::Field;
        id = Physics.AddBody(fixed);
    }
    const Node& node = *collider.Object();
    _entries[id] = {&collider, nullptr, &node, node.LastMove(), place, turn};
    return id;
}

PhysicsWorld::Id World::Add(RigidBody& body, Collider& collider, const PhysicsBody& data) {
    const auto id = Physics.AddBody(data);
    const Node& node = *body.Object();
    _entries[id] = {&collider, &body, &node, node.LastMove(), {}, {}};
    return id;
}

void World::Remove(PhysicsWorld::Id id) {
    Physics.Remove(id);
    _entries.erase(id);
}

void World::Follow(RigidBody& body) {
    const auto place = body.Object().Position();
    const auto turn = body.Object().Rotation();
    const int layer = body.Object().Layer();
    if (place == body._placed && turn == body._turned && layer == body._layer) return;
    body._placed = place;
    body._turned = turn;
    body._layer = layer;
    body._from = place; // no interpolation, because code has moved the body
    body._turnedFrom = turn;
    Physics.Place(body._id, place, turn);
}

/// Informs physics about objects that code has moved. Skips all other objects quickly, because most are static.
void World::followAll() {
    for (auto& [id, entry] : _entries) {
        const auto move = entry.At->LastMove();
        if (std::exchange(entry.LastMove, move) == move && (!entry.Body || entry.At->Layer == entry.Body->_layer)) continue;
        if (entry.Body) {
            Follow(*entry.Body);
        } else if (const auto object = entry.Shape->Object(); object.Position() != entry.Placed || object.Rotation() != entry.Turned) {
            entry.Placed = object.Position();
            entry.Turned = object.Rotation();
            Physics.Place(id, entry.Placed, entry.Turned);
        }
    }
}

/// Stores the position and rotation of each non-kinematic body before the step.
void World::begin() {
    for (const auto& [id, entry] : _entries) {
        if (!entry.Body || entry.Body->_kinematic) continue;
        entry.Body->_from = Physics.Position(id);
        entry.Body->_turnedFrom = Physics.Rotation(id);
    }
}

void World::step(float seconds) {
    for (_left += seconds; _left >= App::FixedSeconds - 1e-6f; _left -= App::FixedSeconds) {
        followAll();
        const bool wasAtRest = std::exchange(_isAtRest, Physics.IsAtRest()), isShown = wasAtRest && _isAtRest;
        if (!isShown) begin();
        const auto notices = Physics.Step(App::FixedSeconds);
        if (!isShown) show(1); // listeners must find each body where this step has moved it
        for (const auto& notice : notices) tell(notice);
    }
    if (!_isAtRest) show(std::clamp(_left / App::FixedSeconds, 0.0f, 1.0f));
}

/// Shows each non-kinematic body at a position within its last step; `part` is 0..1 of the step. Without this interpolation, a ball would stand still
/// in every sixth frame: there are 60 frames but only 50 steps per second.
void World::show(float part) {
    for (const auto& [id, entry] : _entries) {
        if (!entry.Body || entry.Body->_kinematic) continue;
        auto& body = *entry.Body;
        auto object = body.Object();
        if (object.Position() != body._placed || object.Rotation() != body._turned) continue; // code has moved the object since then
        object.SetPosition(body._from + (Physics.Position(id) - body._from) * part);
        object.SetRotation(Quaternion::Between(body._turnedFrom, Physics.Rotation(id), part));
        body._placed = object.Position(); // read from the object, because it may have rounded the position
        body._turned = object.Rotation();
    }
}

/// Calls the contact callbacks. Looks up both colliders each time, because a callback can remove any object.
void World::tell(const PhysicsWorld::Notice& notice) {
    using Callback = void (Component::*)(Collider&);
    static constexpr Callback callbacks[2][3] = {{&Component::OnTriggerEnter, &Component::OnTriggerStay, &Component::OnTriggerExit},
                                                 {&Component::OnCollisionEnter, &Component::OnCollisionStay, &Component::OnCollisionExit}};
    const Callback callback = callbacks[notice.IsCollision][static_cast<int>(notice.What)];
    for (const auto& [to, about] : {std::pair(notice.Body, notice.Other), std::pair(notice.Other, notice.Body)}) {
        const auto receiver = _entries.find(to), other = _entries.find(about);
        if (receiver == _entries.end() || other == _entries.end()) return;
        auto& met = *other->second.Shape;
        const auto held = met.shared_from_this(); // keeps the collider alive, because a callback may remove it
        const auto components = (*receiver->second.Shape->Object()).Components; // a copy: callbacks can add or remove components
        for (const auto& component : components)
            if (!component->IsDestroyed() && component->Enabled()) App::Guard([&] { ((*component).*callback)(met); });
    }
}

}
