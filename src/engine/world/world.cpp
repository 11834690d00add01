#include "engine/world/world.h"
#include "engine/core/app.h"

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
    _entries[id] = {&collider, nullptr};
    return id;
}

PhysicsWorld::Id World::Add(RigidBody& body, Collider& collider, const PhysicsBody& data) {
    const auto id = Physics.AddBody(data);
    _entries[id] = {&collider, &body};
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
    Physics.Place(body._id, place, turn);
}

void World::step(float seconds) {
    for (_left += seconds; _left >= App::FixedSeconds - 1e-6f; _left -= App::FixedSeconds) {
        for (const auto& [id, entry] : _entries)
            if (entry.Body) Follow(*entry.Body);
        const auto notices = Physics.Step(App::FixedSeconds);
        for (const auto& [id, entry] : _entries) {
            if (!entry.Body || entry.Body->_kinematic) continue;
            auto& body = *entry.Body;
            body.Object().SetPosition(Physics.Position(id));
            body.Object().SetRotation(Physics.Rotation(id));
            body._placed = body.Object().Position(); // as the object keeps it
            body._turned = body.Object().Rotation();
        }
        for (const auto& notice : notices) tell(notice);
    }
}

/// A handler may take anything out of the world, so each side is looked up again.
void World::tell(const PhysicsWorld::Notice& notice) {
    using Callback = void (Component::*)(Collider&);
    static constexpr Callback callbacks[2][3] = {{&Component::OnTriggerEnter, &Component::OnTriggerStay, &Component::OnTriggerExit},
                                                 {&Component::OnCollisionEnter, &Component::OnCollisionStay, &Component::OnCollisionExit}};
    const Callback callback = callbacks[notice.IsCollision][static_cast<int>(notice.What)];
    for (const auto& [to, about] : {std::pair(notice.Body, notice.Other), std::pair(notice.Other, notice.Body)}) {
        const auto receiver = _entries.find(to), other = _entries.find(about);
        if (receiver == _entries.end() || other == _entries.end()) return;
        const auto held = other->second.Shape->shared_from_this();
        for (const auto& component : receiver->second.Shape->Object().GetAll<Component>())
            App::Guard([&] {
                if (component && component->Enabled()) ((*component).*callback)(*other->second.Shape);
            });
    }
}

}
