#pragma once
#include "engine/core/task.h"
#include "engine/scene/component.h"
#include "engine/scene/template.h"

namespace Engine {

struct Scene {
    int Index = -1; // 0: the first scene of the program
    std::string Name;
    bool operator==(const Scene&) const = default;
};

/// The objects that there are, and the scenes that they came with.
namespace Scenes {

/// Without a parent: at the top level of the active scene, and gone with it.
SceneObject Create(const std::string& name, SceneObject parent = {});
SceneObject Create(const Ref<Template>& source, SceneObject parent = {});
/// A path starts at a top-level object; a bare name is looked for everywhere. Hidden ones are found too; none when missing.
SceneObject Find(const std::string& pathOrName);
std::vector<SceneObject> TopLevel();
int LayerNamed(const std::string& name);

/// On top of what is loaded. Its components are created before the task is done.
Task<Scene> Load(const std::string& key);
Task<> Unload(const Scene& scene);
Scene Active();
void SetActive(const Scene& scene);

/// Everything goes, without a word: the end of a program or of a test.
void Clear();
std::size_t ObjectCount();

/// For the room that arranges canvases: told of each object that got a new parent.
/// A plain pointer, so that a static of that room can set it before anything runs.
extern void (*Placed)(const SceneObject&);

}

}
