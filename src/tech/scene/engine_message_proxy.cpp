/*
 * Creates the object that relays engine callbacks as events, and sets the layer of a whole object
 * tree by recursion.
 */
#include "tech/scene/engine_message_proxy.h"

namespace Tech {

static const Engine::Components::Known<CollisionListener> knownCollisionListener("CollisionListener");

Engine::Handle<EngineMessageProxy> EngineMessageProxy::Create() {
    const auto object = Engine::Scenes::Create("EngineMessageProxy");
    // Without this, the proxy would not outlive a scene change.
    object.KeepAcrossScenes();
    return object.Add<EngineMessageProxy>();
}

void SceneObjectUtility::SetLayerRecursively(const Engine::SceneObject& sceneObject, int layer) {
    sceneObject.SetLayer(layer);
    for (const auto& child : sceneObject.Children()) SetLayerRecursively(child, layer);
}

}
