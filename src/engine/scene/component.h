#pragma once
#include "engine/core/routine.h"
#include "engine/scene/fields.h"
#include "engine/scene/scene_object.h"

namespace Engine {

class Collider;

/// A part of a scene object with its own behaviour. It subscribes to its buttons and events in `OnCreate`. An exception in a callback is written to
/// the console and ends only this callback.
class Component : public Listener, public Fields, public std::enable_shared_from_this<Component> {
public:
    using IsSceneComponent = void; // checked by `FieldKind`: fields of this type refer to a component

    SceneObject Object() const { return _object; }
    bool IsDestroyed() const { return _destroyed; }
    /// False: `OnFrame` and `OnLateFrame` aren't called. A disabled widget isn't arranged, drawn or touched either.
    bool Enabled() const { return _enabled; }
    virtual void SetEnabled(bool enabled) { _enabled = enabled; }

    /// Called once, when the component is added to an active object or its object first becomes active, inside the call that causes this. At this
    /// time, all objects of the same template already exist.
    virtual void OnCreate() {}
    /// Called before the first `OnFrame`.
    virtual void OnStart() {}
    /// Called each time the object becomes active or inactive in the scene.
    virtual void OnShow() {}
    virtual void OnHide() {}
    virtual void OnFrame(float) { _hasFrames = false; }
    /// Called after the `OnFrame` of all components.
    virtual void OnLateFrame() { _hasLateFrames = false; }
    virtual void OnDestroy() {}

    /// Called for all active components. The app is suspended only after `OnPause(true)` has returned.
    virtual void OnPause(bool) {}
    virtual void OnFocus(bool) {}
    virtual void OnQuit() {}

    // Contacts between two colliders. Called for the enabled components on both objects, with the other object's collider.
    virtual void OnTriggerEnter(Collider&) {}
    virtual void OnTriggerStay(Collider&) {}
    virtual void OnTriggerExit(Collider&) {}
    virtual void OnCollisionEnter(Collider&) {}
    virtual void OnCollisionStay(Collider&) {}
    virtual void OnCollisionExit(Collider&) {}

    /// Called on a copy after its fields were copied, to copy members that aren't fields. The argument is the original.
    virtual void OnCopied(const Component&) {}
    /// True: `OnFrame` of this component is called after the `OnFrame` of all other components. At most one active component may return true.
    virtual bool IsMain() const { return false; }

    /// Starts a coroutine and runs its first step immediately. The coroutine is stopped when the object is hidden or destroyed.
    void Run(Routine routine);
    void StopRoutines();

    template <class T> Handle<T> Self(T*) { return Handle<T>(std::static_pointer_cast<T>(shared_from_this())); }

protected:
    SceneObject _object;
    bool _enabled = true;
    bool _destroyed = false;

private:
    friend class Node;
    friend class Stage;
    bool _created = false, _ready = false, _started = false, _shown = false; // `_created` is set before the call of `OnCreate`, `_ready` after it
    bool _hasFrames = true, _hasLateFrames = true; // false: `OnFrame` or `OnLateFrame` isn't overridden, so it is no longer called
};

}
