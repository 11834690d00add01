#pragma once
#include "engine/scene/scenes.h"

namespace Tech {

/// Gives the engine's callbacks other names, so that events can have theirs.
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

/// Hands the engine's notices on to objects that are no components. Survives scene loads.
class EngineMessageProxy final : public EngineNotices {
public:
    static Engine::Handle<EngineMessageProxy> Create();
    void Delete() { Object().Destroy(); }

    Engine::Event<> Updated, LateUpdated;
    /// With true on pause and when the app gains focus.
    Engine::Event<bool> OnPause, OnFocus;
    Engine::Event<> OnQuit;

private:
    void OnFrame(float) override { Updated.Raise(); }
    void OnLateFrame() override { LateUpdated.Raise(); }
    void paused(bool on) override { OnPause.Raise(on); }
    void focused(bool on) override { OnFocus.Raise(on); }
    void quitting() override { OnQuit.Raise(); }
};

/// What touches one object, as events.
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
/// The object and everything below it.
void SetLayerRecursively(const Engine::SceneObject& sceneObject, int layer);
}

}
