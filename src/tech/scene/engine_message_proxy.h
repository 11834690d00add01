#pragma once
#include "engine/scene/scenes.h"

namespace Tech {

/// Renames the engine's callbacks, because the derived class has events with the same names.
class EngineNotices : public Engine::Component {
protected:
    virtual void paused(bool on) = 0;
    virtual void focused(bool on) = 0;
    virtual void quitting() = 0;

private:
    void OnPause(bool on) final { paused(on); }
    void OnFocus(bool on) final { focused(on); }
    void OnQuit() final { quitting(); }
};

/// Provides the engine's callbacks as events for objects that aren't components. Survives scene changes.
class EngineMessageProxy final : public EngineNotices {
public:
    static Engine::Handle<EngineMessageProxy> Create();
    void Delete() { Object().Destroy(); }

    Engine::Event<> Updated, LateUpdated;
    /// `OnPause`: true when the app is paused, false when it resumes. `OnFocus`: true when the app gains the focus, false when it loses it.
    Engine::Event<bool> OnPause, OnFocus;
    Engine::Event<> OnQuit;

private:
    void OnFrame(float) override { Updated.Raise(); }
    void OnLateFrame() override { LateUpdated.Raise(); }
    void paused(bool on) override { OnPause.Raise(on); }
    void focused(bool on) override { OnFocus.Raise(on); }
    void quitting() override { OnQuit.Raise(); }
};

/// Provides the collisions of an object as events.
class CollisionListener final : public Engine::Component {
public:
    Engine::Event<Engine::Collider&> CollisionEntered, CollisionStaying, CollisionExited, TriggerEntered, TriggerStaying, TriggerExited;

private:
    void OnCollisionEnter(Engine::Collider& other) override { CollisionEntered.Raise(other); }
    void OnCollisionStay(Engine::Collider& other) override { CollisionStaying.Raise(other); }
    void OnCollisionExit(Engine::Collider& other) override { CollisionExited.Raise(other); }
    void OnTriggerEnter(Engine::Collider& other) override { TriggerEntered.Raise(other); }
    void OnTriggerStay(Engine::Collider& other) override { TriggerStaying.Raise(other); }
    void OnTriggerExit(Engine::Collider& other) override { TriggerExited.Raise(other); }
};

namespace SceneObjectUtility {
inline void SetSceneObjectPersistent(const Engine::SceneObject& sceneObject) { sceneObject.KeepAcrossScenes(); }
/// Sets the layer of the object and its descendants.
void SetLayerRecursively(const Engine::SceneObject& sceneObject, int layer);
}

}
