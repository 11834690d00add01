#pragma once
#include "engine/world/body.h"
#include <unordered_map>

namespace Engine {

/// Simulates physics in fixed steps before the components' updates, and calls their contact callbacks.
class World {
public:
    static World& Current();

    PhysicsWorld Physics;
    PhysicsWorld::Id Add(Collider& collider, const PhysicsShape& shape);
    PhysicsWorld::Id Add(RigidBody& body, Collider& collider, const PhysicsBody& data);
    void Remove(PhysicsWorld::Id id);
    /// Transfers the body's position to physics if code has moved it, or changed its layer, since the last step.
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
        std::uint64_t LastMove = 0; // the object's `Node::LastMove` when `followAll` last checked it
        Vector3 Placed;             // position and rotation that physics last received; only for colliders without a body
        Quaternion Turned;
    };
    std::unordered_map<PhysicsWorld::Id, Entry> _entries;
    float _left = 0;
    bool _isAtRest = false; // true: all bodies are at rest, and their objects are at the final positions
    Ref<void> _hook;
};

}
