#pragma once
// The object behind a SceneObject. Only this room looks inside.
#include "engine/scene/component.h"

namespace Engine {

class Node : public std::enable_shared_from_this<Node> {
public:
    std::string Name, Tag = "Untagged";
    int Layer = 0;
    int Scene = 0;
    bool Active = true;         // its own flag
    bool ActiveInScene = false; // with all above it
    bool Destroyed = false;
    bool Keeps = false; // across scenes
    Node* Parent = nullptr;
    std::vector<std::shared_ptr<Node>> Children;
    std::vector<std::shared_ptr<Component>> Components;

    Vector3 Position, Scale{1, 1, 1};
    Quaternion Rotation;
    std::uint64_t Moved = 0; // when any of these was last changed from outside, counted in such changes
    static inline std::uint64_t Moves = 0;
    Component* Rect = nullptr; // kept here for the room with the canvases, which asks often
    Vector2 Size;              // of that rect, as of the last change of any rect that it may hang on
    std::uint64_t Measured = 0, Settled = 0;
    static inline std::uint64_t SizeChanges = 1;
    bool Stirred = true; // its canvas has to look at something here or below again

    Matrix4 ToWorld() const;
    /// Something here was moved, shown or added.
    void Stir() {
        for (Node* at = this; at; at = at->Parent) at->Stirred = true;
    }
    /// Of this one and all above it. While it stays the same, so does its place in the world.
    std::uint64_t LastMove() const { return Parent ? std::max(Moved, Parent->LastMove()) : Moved; }
    Quaternion WorldRotation() const { return Parent ? Parent->WorldRotation() * Rotation : Rotation; }
    SceneObject Self() { return SceneObject(shared_from_this()); }
};

}
