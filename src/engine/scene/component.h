#pragma once
#include "engine/core/routine.h"
#include "engine/scene/fields.h"
#include "engine/scene/scene_object.h"

namespace Engine {

class Collider;

/// A part of a scene object that does something. Components bind their buttons and signals themselves in `OnCreate`.
/// What a callback throws is written to the console and ends only that callback.
class Component : public Listener, public Fields, public std::enable_shared_from_this<Component> {
public:
    using IsSceneComponent = void; // a field of this type is a reference, not a part

    SceneObject Object() const { return _object; }
    bool IsDestroyed() const { return _destroyed; }
    /// False stops its steps.
    bool Enabled() const { return _enabled; }
    virtual void SetEnabled(bool enabled) { _enabled = enabled; }

    /// Once, when first active, inside the call that makes or shows it; all children can be found.
    virtual void OnCreate() {}
    /// Before the first `OnFrame`.
    virtual void OnStart() {}
    /// Each time it becomes visible in the scene, or stops being so.
    virtual void OnShow() {}
    virtual void OnHide() {}
    virtual void OnFrame(float) { _hasFrames = false; }
    /// After all `OnFrame`s.
    virtual void OnLateFrame() { _hasLateFrames = false; }
    virtual void OnDestroy() {}

    /// To all active components. `OnPause(true)` ends before the system suspends the app.
    virtual void OnPause(bool) {}
    virtual void OnFocus(bool) {}
    virtual void OnQuit() {}

    // Both the components of a body's root object and of the other collider are told.
    virtual void OnTriggerEnter(Collider&) {}
    virtual void OnTriggerStay(Collider&) {}
    virtual void OnTriggerExit(Collider&) {}
    virtual void OnCollisionEnter(Collider&) {}
    virtual void OnCollisionStay(Collider&) {}
    virtual void OnCollisionExit(Collider&) {}

    /// After a copy took the fields: for what a component keeps beside them.
    virtual void OnCopied(const Component&) {}
    /// The main component's `OnFrame` comes after all others.
    virtual bool IsMain() const { return false; }

    /// The first step runs at once. A routine ends when its object is hidden or destroyed.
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
    bool _created = false, _ready = false, _started = false, _shown = false; // created from the call of OnCreate, ready from its end
    bool _hasFrames = true, _hasLateFrames = true; // until the first one shows that nothing is done in them
};

}
