#pragma once
#include "engine/core/task.h"
#include "engine/scene/component.h"
#include "engine/scene/template.h"

namespace Engine {

struct Scene {
    int Index = -1; // 0: the first scene of the program; -1: none
    std::string Name;
    bool operator==(const Scene&) const = default;
};

/// All scene objects, and the scenes that they belong to.
namespace Scenes {

/// Without a parent, the object is created at the top level of the active scene, and destroyed with this scene.
SceneObject Create(const std::string& name, SceneObject parent = {});
SceneObject Create(const Ref<Template>& source, SceneObject parent = {});
/// Finds an object by its path from the top level, or by its name anywhere. Includes hidden objects. The result is empty if there is no such object.
SceneObject Find(const std::string& pathOrName);
std::vector<SceneObject> TopLevel();
int LayerNamed(const std::string& name);

/// Loads a scene in addition to the scenes that are already loaded. Its components exist when the task ends.
Task<Scene> Load(const std::string& key);
Task<> Unload(const Scene& scene);
Scene Active();
void SetActive(const Scene& scene);

/// Destroys all objects and scenes, at the end of the program or of a test.
void Clear();
std::size_t ObjectCount();

/// Called when an object, with all its descendants, is added to the scene or gets a new parent. `engine/ui` uses this call to give objects on a
/// canvas their rects. A plain pointer, so that it can be set during static initialisation.
extern void (*Placed)(const SceneObject&);

}

}
