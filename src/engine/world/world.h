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
    void followAll();
    void begin();
    void show(float part);
    void tell(const PhysicsWorld::Notice& notice);

    struct Entry {
        Collider* Shape = nullptr;
        RigidBody* Body = nullptr;
        const Node* At = nullptr;
        std::uint64_t LastMove = 0; // of its object
        Vector3 Placed;             // for what has no body
    };
    std::unordered_map<PhysicsWorld::Id, Entry> _entries;
    float _left = 0;
    bool _isAtRest = false; // all bodies lie where they are shown
    Ref<void> _hook;
};

}
