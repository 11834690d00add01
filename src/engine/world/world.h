#pragma once
#include "engine/world/body.h"
#include <unordered_map>

namespace Engine {

/// Steps all bodies in fixed steps before the components of each frame, and tells who touched whom.
class World {
public:
    static World& Current();

    PhysicsWorld Physics;
    PhysicsWorld::Id Add(Collider& collider, const PhysicsShape& shape);
    PhysicsWorld::Id Add(RigidBody& body, Collider& collider, const PhysicsBody& data);
    void Remove(PhysicsWorld::Id id);
    /// Hands over what code has moved since the last step.
    void Follow(RigidBody& body);

private:
    World();
    void step(float seconds);
    void show(float part);
    void tell(const PhysicsWorld::Notice& notice);
    static bool standsStill(RigidBody& body);

    struct Entry {
        Collider* Shape = nullptr;
        RigidBody* Body = nullptr;
    };
    std::unordered_map<PhysicsWorld::Id, Entry> _entries;
    float _left = 0;
    Ref<void> _hook;
};

}
