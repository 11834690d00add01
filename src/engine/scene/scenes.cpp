#include "engine/scene/scenes.h"
#include "engine/core/text.h"
#include "engine/scene/assets.h"
#include "engine/scene/stage.h"

namespace Engine::Scenes {

void (*Placed)(const SceneObject&) = nullptr;

namespace {

struct Filling {
    std::shared_ptr<Component> One;
    const FieldValue* Value;
};

std::shared_ptr<Node> build(const Template::Node& from, std::vector<Filling>& toFill, Faults& faults) {
    auto& stage = Stage::Current();
    auto node = stage.NewNode(from.Name);
    node->Active = from.Active;
    if (!from.Tag.empty()) node->Tag = from.Tag;
    node->Layer = from.Layer;
    node->Position = from.Position;
    node->Rotation = Quaternion::FromAngles(from.Angles);
    node->Scale = from.Scale;
    for (const auto& part : from.Components) {
        auto component = Components::Make(part.Type.Name);
        if (!component) {
            faults.Add(part.Type.Line, "there is no component \"" + part.Type.Name + "\"");
            continue;
        }
        stage.Attach(*node, component);
        toFill.push_back({std::move(component), &part.Type});
    }
    for (const auto& child : from.Children) {
        auto made = build(child, toFill, faults);
        made->Parent = node.get();
        node->Children.push_back(std::move(made));
    }
    return node;
}

/// Fields are filled when the whole tree is there, also of hidden objects.
std::shared_ptr<Node> make(const Template::Node& from, const std::string& file) {
    const Stage::Making making;
    Faults faults(file);
    std::vector<Filling> toFill;
    auto node = build(from, toFill, faults);
    for (const auto& [one, value] : toFill) one->ReadFields(FieldReader(value, one->Object(), faults));
    faults.Tell();
    return node;
}

}

SceneObject Create(const std::string& name, SceneObject parent) {
    auto& stage = Stage::Current();
    const auto node = stage.NewNode(name);
    stage.Place(node, parent.Lock() ? &*parent : nullptr);
    return SceneObject(node);
}

SceneObject Create(const Ref<Template>& source, SceneObject parent) {
    if (!source) throw std::invalid_argument("There is no template to make an object from");
    const auto node = make(source->Root, source->File);
    Stage::Current().Place(node, parent.Lock() ? &*parent : nullptr);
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
    static const std::map<std::string, int> names{{"Default", 0}, {"UI", 5}, {"HiddenBall", 9}, {"Player", 15}, {"Opponent", 16}, {"HitBall_p1", 17}, {"HitBall_p2", 18}};
    const auto place = names.find(name);
    if (place == names.end()) throw std::invalid_argument("there is no layer \"" + name + "\"");
    return place->second;
}

Task<Scene> Load(const std::string& key) {
    const Task<Scene> task("Load " + key);
    Assets::Enqueue([task, key] {
        const auto source = Assets::LoadNow<Template>("scenes/" + key);
        if (!source) return task.Fail({"InvalidKey", "There is no scene " + key});
        auto& stage = Stage::Current();
        const Scene scene{stage.Loaded.back().Index + 1, key};
        stage.Loaded.push_back(scene);
        const int active = std::exchange(stage.ActiveScene, scene.Index);
        for (const auto& child : source->Root.Children) stage.Place(make(child, source->File), nullptr);
        stage.ActiveScene = active;
        task.Finish(scene);
    });
    return task;
}

Task<> Unload(const Scene& scene) {
    const Task<> task("Unload " + scene.Name);
    Assets::Enqueue([task, scene] {
        auto& stage = Stage::Current();
        for (const auto& node : std::vector(stage.Top))
            if (node->Scene == scene.Index && !node->Keeps) stage.Destroy(*node);
        std::erase(stage.Loaded, scene);
        if (stage.Loaded.empty()) stage.Loaded.push_back({0, "First"});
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
