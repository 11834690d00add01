#pragma once
// The data behind a `SceneObject`. Used only inside the engine.
#include "engine/scene/component.h"

namespace Engine {

class Node : public std::enable_shared_from_this<Node> {
public:
    std::string Name, Tag = "Untagged";
    int Layer = 0;
    int Scene = 0;
    bool Active = true;         // the object's own flag, regardless of its parents
    bool ActiveInScene = false; // true: this object and all its ancestors are active
    bool Destroyed = false;
    bool Keeps = false; // true: the object isn't destroyed when the scene changes
    Node* Parent = nullptr;
    std::vector<std::shared_ptr<Node>> Children;
    std::vector<std::shared_ptr<Component>> Components;

    Vector3 Position, Scale{1, 1, 1};
    Quaternion Rotation;
    std::uint64_t Moved = 0; // value of `Moves` at the last change of position, rotation, scale or parent; moves by the layout don't count
    static inline std::uint64_t Moves = 0;
    Component* Rect = nullptr; // the object's `Engine::Rect`, cached because `engine/ui` often needs it
    // `Size`: cached size of that rect, valid while `Measured` equals `SizeChanges`. `Settled`: value of `SizeChanges` when the rect last placed the
    // object
    Vector2 Size;
    std::uint64_t Measured = 0, Settled = 0;
    static inline std::uint64_t SizeChanges = 1;
    bool Stirred = true; // the canvas must update this object or one of its descendants

    Matrix4 ToWorld() const;
    /// Marks this object and its ancestors as changed: moved, shown, hidden or added.
    void Stir() {
        for (Node* at = this; at; at = at->Parent) at->Stirred = true;
    }
    /// The latest `Moved` of this object and its ancestors. While this number stays the same, the object's position in the world stays the same, too,
    /// except on a canvas.
    std::uint64_t LastMove() const { return Parent ? std::max(Moved, Parent->LastMove()) : Moved; }
    Quaternion WorldRotation() const { return Parent ? Parent->WorldRotation() * Rotation : Rotation; }
    SceneObject Self() { return SceneObject(shared_from_this()); }
};

}
