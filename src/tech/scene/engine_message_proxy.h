#pragma once
#include "engine/scene/scenes.h"

namespace Tech {

/// Hands the engine's notices on to objects that are no components. Survives scene loads.
class EngineMessageProxy final : public Engine::Component {
public:
    static Engine::Handle<EngineMessageProxy> Create();
    void Delete() { Object().Destroy(); }

    Engine::Event<> Updated, LateUpdated;
    Engine::Event<bool> PauseChanged, FocusChanged;
    Engine::Event<> Quit;

private:
    void OnFrame(float) override { Updated.Raise(); }
    void OnLateFrame() override { LateUpdated.Raise(); }
    void OnPause(bool paused) override { PauseChanged.Raise(paused); }
    void OnFocus(bool hasFocus) override { FocusChanged.Raise(hasFocus); }
    void OnQuit() override { Quit.Raise(); }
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
