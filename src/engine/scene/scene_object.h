#pragma once
// An object in the scene: a name, a position, children and components. `SceneObject` is a weak reference and can outlive the object. `Exists()` is
// false as soon as `Destroy()` was called. Using a destroyed object throws an error.
#include "engine/core/maths.h"
#include "engine/core/names.h"
#include <memory>
#include <string>
#include <vector>

namespace Engine {

class Component;
class Node; // the object's data, used only inside the engine

[[noreturn]] void ThrowGone(const std::type_info& type);

/// A weak reference to a component.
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
    /// Throws an error with the type's name if the component was destroyed or never set.
    T* operator->() const { return &**this; }
    T& operator*() const {
        const auto target = _target.lock();
        if (!target || target->IsDestroyed()) ThrowGone(typeid(T));
        return *target; // safe: the engine frees destroyed components only at the end of the frame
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
    /// Destroys the object with all descendants, and removes it from its parent immediately. Can be called twice.
    void Destroy() const;
    /// A deep copy with components. References within the tree point into the copy. Event handlers aren't copied.
    SceneObject Clone(SceneObject parent) const;

    const std::string& Name() const;
    void SetName(std::string name) const;
    const std::string& Tag() const;
    /// The layer of this object. Its descendants have their own layers.
    int Layer() const;
    void SetLayer(int layer) const;

    /// The object's own flag, regardless of its parents. Objects that aren't active in the scene aren't updated, drawn, touched or simulated.
    bool Active() const;
    void SetActive(bool active) const;
    bool IsActiveInScene() const;

    SceneObject Parent() const;
    /// Later children are drawn on top and receive touches first.
    std::vector<SceneObject> Children() const;
    /// An empty `parent` means the top level of the active scene. `keepWorld`: true keeps position, rotation and scale in the world, false those
    /// relative to the parent.
    void SetParent(SceneObject parent, bool keepWorld = true) const;
    int SiblingIndex() const;
    /// If the index is past the end, the object becomes the last child.
    void SetSiblingIndex(int index) const;
    /// Finds an object by a relative path such as "Bar/Fill" or "../Bar", even if it is hidden. "" is the object itself. The result is empty if there
    /// is no such object.
    SceneObject Child(const std::string& path) const;
    /// The object itself if it has this name, or else the first descendant with this name.
    SceneObject FindBelow(const std::string& name) const;
    /// The names of all ancestors and of this object, such as "WendrockMain/ScreenCanvas/Screens".
    std::string Path() const;

    // Position, rotation and scale.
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
    /// Negative values mirror the object.
    Vector3 LocalScale() const;
    void SetLocalScale(Vector3 scale) const;
    /// Rotates +z towards `point`, with +y as close to the world's up as possible.
    void LookAt(Vector3 point) const;
    void RotateAround(Vector3 point, Vector3 axis, float degrees) const;
    Matrix4 ToWorld() const;

    /// Keeps a top-level object and its descendants when the scene changes.
    void KeepAcrossScenes() const;

    template <class T> Handle<T> Add() const {
        static const bool isKnown = (knowHowToCopy(typeid(T), []() -> std::shared_ptr<Component> { return std::make_shared<T>(); }), true);
        static_cast<void>(isKnown);
        return Handle<T>(std::static_pointer_cast<T>(add(std::make_shared<T>())));
    }
    /// Empty if the object has no such component.
    template <class T> Handle<T> Get() const { return Handle<T>(std::static_pointer_cast<T>(Find(As<T>, false))); }
    /// Searches this object, then its descendants, including hidden ones.
    template <class T> Handle<T> GetBelow() const { return Handle<T>(std::static_pointer_cast<T>(Find(As<T>, true))); }
    /// All components of this type on this object, not on its descendants.
    template <class T> std::vector<Handle<T>> GetAll() const { return handles<T>(FindAll(As<T>, false)); }
    template <class T> std::vector<Handle<T>> GetAllBelow() const { return handles<T>(FindAll(As<T>, true)); }

    /// A function that casts a component to a type; it returns null if the component has another type. With this function as an argument, all types
    /// share one compiled search function.
    using Type = void* (*)(Component&);
    template <class T> static void* As(Component& one) { return dynamic_cast<T*>(&one); }
    std::shared_ptr<void> Find(Type type, bool below) const;
    std::vector<std::shared_ptr<void>> FindAll(Type type, bool below) const;

    /// Throws if the object was destroyed or never set.
    Node& operator*() const;
    std::shared_ptr<Node> Lock() const { return _node.lock(); }
    /// Null if never set; throws if the object was destroyed.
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
