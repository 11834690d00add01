/*
 * Creates objects by name or from templates, finds them from the top level, and loads and unloads
 * scenes. The state lives in `Stage`: its top-level objects, its list of loaded scenes and the
 * index of the active one. New objects are built detached and then placed, which starts their
 * components. `Load` and `Unload` only queue their work with `Assets` and return a task that ends
 * when it is done.
 */
#include "engine/scene/scenes.h"
#include "engine/core/text.h"
#include "engine/scene/assets.h"
#include "engine/scene/stage.h"

namespace Engine::Scenes {

void (*Placed)(const SceneObject&) = nullptr;

namespace {

std::shared_ptr<Node> make(const Template& source, Node* above = nullptr) {
    Faults faults(source.File);
    auto node = Stage::Make(source.Root, faults, above);
    if (!std::exchange(source.IsChecked, true)) faults.Tell(); // logs the template's errors only once, even if fifty objects are created from it
    return node;
}

}

SceneObject Create(const std::string& name, SceneObject parent) {
    auto& stage = Stage::Current();
    // Resolved before the node is made: a destroyed parent throws here, and no node is counted in
    // `Objects` that would never be placed.
    Node* above = parent.NodeOrNone();
    const auto node = stage.NewNode(name);
    stage.Place(node, above);
    return SceneObject(node);
}

SceneObject Create(const Ref<Template>& source, SceneObject parent) {
    if (!source) throw std::invalid_argument("There is no template to make an object from");
    Node* above = parent.NodeOrNone();
    // `above` is passed already now, because fields may refer to ancestors, but the object joins
    // its parent only in `Place`.
    const auto node = make(*source, above);
    Stage::Current().Place(node, above);
    return SceneObject(node);
}

std::vector<SceneObject> TopLevel() {
    std::vector<SceneObject> all;
    for (const auto& node : Stage::Current().Top) all.emplace_back(node);
    return all;
}

SceneObject Find(const std::string& pathOrName) {
    const auto slash = pathOrName.find('/');
    for (const auto& object : TopLevel()) {
        // With a slash, the first name must be a top-level object: "Main/Bar/Fill" looks for
        // "Bar/Fill" below "Main". If that fails, the search goes on with the next top-level
        // object of the same name.
        if (slash != std::string::npos) {
            if (object.Name() != pathOrName.substr(0, slash)) continue;
            if (const auto found = object.Child(pathOrName.substr(slash + 1))) return found;
        } else if (const auto found = object.FindBelow(pathOrName)) {
            return found;
        }
    }
    return {};
}

int LayerNamed(const std::string& name) {
    static const std::map<std::string, int> names{{"Default", 0},   {"UI", 5},          {"HiddenBall", 9}, {"Player", 15},
                                                  {"Opponent", 16}, {"HitBall_p1", 17}, {"HitBall_p2", 18}};
    const auto place = names.find(name);
    if (place == names.end()) throw std::invalid_argument("there is no layer \"" + name + "\"");
    return place->second;
}

Task<Scene> Load(const std::string& key) {
    const Task<Scene> task("Load " + key);
    Assets::Enqueue(task.State(), [task, key] {
        const auto source = Assets::LoadNow<Template>("scenes/" + key);
        if (!source) return task.Fail({"InvalidKey", "There is no scene " + key});
        // Created as one tree, so that its objects can refer to each other. The file's root only groups them, and is dropped.
        const auto all = make(*source);
        auto& stage = Stage::Current();
        // The dropped root was counted by `NewNode` but never goes through `Destroy`, so it is
        // subtracted here.
        --stage.Objects;
        // One more than the last scene in the list, which `Unload` never leaves empty.
        const Scene scene{stage.Loaded.back().Index + 1, key};
        stage.Loaded.push_back(scene);
        // The new scene is active only while its objects are placed. They get its index, and so do
        // top-level objects that their `OnCreate` creates. Afterwards the previous scene is active
        // again.
        const int active = std::exchange(stage.ActiveScene, scene.Index);
        stage.PlaceOnTop(std::move(all->Children));
        stage.ActiveScene = active;
        task.Finish(scene);
    });
    return task;
}

Task<> Unload(const Scene& scene) {
    const Task<> task("Unload " + scene.Name);
    Assets::Enqueue(task.State(), [task, scene] {
        auto& stage = Stage::Current();
        // Iterates over a copy, because `Destroy` removes objects from `Top`. Looking at the top
        // level is enough, since descendants are destroyed with their ancestors.
        for (const auto& node : std::vector(stage.Top))
            if (node->Scene == scene.Index && !node->Keeps) stage.Destroy(*node);
        std::erase(stage.Loaded, scene);
        // Keeps the list filled: the next line reads `front()`, and `Load` reads `back()`.
        if (stage.Loaded.empty()) stage.Loaded.push_back(Stage::First());
        if (stage.ActiveScene == scene.Index) stage.ActiveScene = stage.Loaded.front().Index;
        task.Finish();
    });
    return task;
}

Scene Active() {
    for (const auto& scene : Stage::Current().Loaded)
        if (scene.Index == Stage::Current().ActiveScene) return scene;
    return {};
}
void SetActive(const Scene& scene) { Stage::Current().ActiveScene = scene.Index; }
void Clear() { Stage::Current().Clear(); }
std::size_t ObjectCount() { return Stage::Current().Objects; }

}
