#pragma once
// One thing in the scene: a name, a place, parts below it, and components. A `SceneObject` is a weak value and may outlive its object:
// `Exists()` is false from the call of `Destroy()` on, and using a gone one is an error that names it.
#include "engine/core/maths.h"
#include "engine/core/names.h"
#include <memory>
#include <string>
#include <vector>

namespace Engine {

class Component;
class Node; // the object itself; only this room looks inside

[[noreturn]] void ThrowGone(const std::type_info& type);

/// A component that may be gone, like `SceneObject`.
template <class T> class Handle {
public:
    Handle() = default;
    Handle(std::nullptr_t) {}
    explicit Handle(const std::shared_ptr<T>& target) : _target(target) {}
    template <class U>
        requires std::convertible_to<U*, T*>
    Handle(const Handle<U>& other) : _target(other.Lock()) {}

    bool Exists() const {
        const auto target = _target.lock();
        return target && !target->IsDestroyed();
    }
    explicit operator bool() const { return Exists(); }
    /// Throws when gone or never set, naming the type.
    T* operator->() const { return &**this; }
    T& operator*() const {
        const auto target = _target.lock();
        if (!target || target->IsDestroyed()) ThrowGone(typeid(T));
        return *target; // the engine keeps it until the frame has ended
    }
    std::shared_ptr<T> Lock() const { return _target.lock(); }
    bool operator==(const Handle& other) const { return _target.lock() == other._target.lock(); }

private:
    std::weak_ptr<T> _target;
};

class SceneObject {
public:
    SceneObject() = default;
    explicit SceneObject(const std::shared_ptr<Node>& node) : _node(node) {}

    bool Exists() const;
    explicit operator bool() const { return Exists(); }
    bool operator==(const SceneObject& other) const;
    /// With everything below it, which stops counting as children at once. Twice is harmless.
    void Destroy() const;
    /// A deep copy with components. References inside the tree point into the copy; handlers added at run time are not copied.
    SceneObject Clone(SceneObject parent) const;

    const std::string& Name() const;
    void SetName(std::string name) const;
    const std::string& Tag() const;
    /// Of this object alone.
    int Layer() const;
    void SetLayer(int layer) const;

    /// Its own flag; hiding a parent keeps it. What is not active in the scene is not stepped, drawn, touched or simulated.
    bool Active() const;
    void SetActive(bool active) const;
    bool IsActiveInScene() const;

    SceneObject Parent() const;
    /// In order: later ones are drawn above and touched first.
    std::vector<SceneObject> Children() const;
    /// None as parent: the top level of the active scene. `keepWorld` false keeps the local placement.
    void SetParent(SceneObject parent, bool keepWorld = true) const;
    int SiblingIndex() const;
    /// Past the end means last.
    void SetSiblingIndex(int index) const;
    /// By a path split at "/", hidden ones included; "" is the object itself; none when missing.
    SceneObject Child(const std::string& path) const;
    /// The first of that name in the subtree.
    SceneObject FindBelow(const std::string& name) const;
    /// "WendrockMain/ScreenCanvas/Screens"
    std::string Path() const;

    // An object is its own transform.
    Vector3 Position() const;
    void SetPosition(Vector3 position) const;
    Quaternion Rotation() const;
    void SetRotation(Quaternion rotation) const;
    Vector3 Angles() const;
    void SetAngles(Vector3 degrees) const;
    Vector3 LocalPosition() const;
    void SetLocalPosition(Vector3 position) const;
    void SetLocalRotation(Quaternion rotation) const;
    Vector3 LocalAngles() const;
    void SetLocalAngles(Vector3 degrees) const;
    /// Negative mirrors.
    Vector3 LocalScale() const;
    void SetLocalScale(Vector3 scale) const;
    /// Keeps the world's up.
    void LookAt(Vector3 point) const;
    void RotateAround(Vector3 point, Vector3 axis, float degrees) const;
    Matrix4 ToWorld() const;

    /// With everything below it.
    void KeepAcrossScenes() const;

    template <class T> Handle<T> Add() const {
        static const bool isKnown = (knowHowToCopy(typeid(T), []() -> std::shared_ptr<Component> { return std::make_shared<T>(); }), true);
        static_cast<void>(isKnown);
        return Handle<T>(std::static_pointer_cast<T>(add(std::make_shared<T>())));
    }
    /// None when missing.
    template <class T> Handle<T> Get() const { return Handle<T>(std::static_pointer_cast<T>(Find(As<T>, false))); }
    /// This object first, then below, hidden ones included.
    template <class T> Handle<T> GetBelow() const { return Handle<T>(std::static_pointer_cast<T>(Find(As<T>, true))); }
    /// Of this object alone.
    template <class T> std::vector<Handle<T>> GetAll() const { return handles<T>(FindAll(As<T>, false)); }
    template <class T> std::vector<Handle<T>> GetAllBelow() const { return handles<T>(FindAll(As<T>, true)); }

    /// A component as one of its types, or none. So that searches are compiled once, and not for each type.
    using Type = void* (*)(Component&);
    template <class T> static void* As(Component& one) { return dynamic_cast<T*>(&one); }
    std::shared_ptr<void> Find(Type type, bool below) const;
    std::vector<std::shared_ptr<void>> FindAll(Type type, bool below) const;

    /// Throws when gone.
    Node& operator*() const;
    std::shared_ptr<Node> Lock() const { return _node.lock(); }
    /// None when it was never set; throws when gone.
    Node* NodeOrNone() const;

private:
    static void knowHowToCopy(const std::type_info& type, std::shared_ptr<Component> (*make)());
    std::shared_ptr<Component> add(std::shared_ptr<Component> component) const;
    template <class T> static std::vector<Handle<T>> handles(const std::vector<std::shared_ptr<void>>& found) {
        std::vector<Handle<T>> all;
        for (const auto& one : found) all.push_back(Handle<T>(std::static_pointer_cast<T>(one)));
        return all;
    }

    std::weak_ptr<Node> _node;
};

}
