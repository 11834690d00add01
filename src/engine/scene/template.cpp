#include "engine/scene/template.h"
#include "engine/core/text.h"
#include "engine/scene/assets.h"
#include "engine/scene/stage.h"

namespace Engine {

namespace {

struct Registry {
    std::unordered_map<std::string, Components::Maker> ByName;
    std::unordered_map<std::type_index, Components::Maker> ByType;
};
Registry& registry() {
    static Registry known;
    return known;
}

void readNode(Template::Node& node, const std::vector<FieldValue>& lines, Faults& faults) {
    for (const auto& line : lines) {
        const auto blank = line.Name.find(' ');
        const std::string word = line.Name.substr(0, blank), rest = blank == std::string::npos ? "" : Trim(line.Name.substr(blank));
        try {
            if (word == "+") {
                auto& child = node.Children.emplace_back();
                child.Name = rest;
                child.Line = line.Line;
                readNode(child, line.Lines, faults);
            } else if (word == "like") {
                const auto source = Assets::LoadNow<Template>(rest);
                if (!source) throw std::runtime_error("there is no template " + rest);
                node.Components = source->Root.Components;
                node.Children = source->Root.Children;
            } else if (word == "hidden") {
                node.Active = false;
            } else if (word == "tag") {
                node.Tag = rest;
            } else if (word == "layer") {
                const auto number = ParseInt(rest);
                node.Layer = number ? static_cast<int>(*number) : Scenes::LayerNamed(rest);
            } else if (word == "position" || word == "angles" || word == "scale") {
                const auto n = Detail::ReadNumbers(rest, 3, 3);
                (word == "position" ? node.Position : word == "angles" ? node.Angles : node.Scale) = {n[0], n[1], n[2]};
            } else if (registry().ByName.contains(line.Name)) {
                node.Components.push_back({line, faults.File()});
            } else {
                faults.Add(line.Line, "\"" + line.Name + "\" is neither a component nor a word about an object");
            }
        } catch (const std::exception& error) {
            faults.Add(line.Line, word + ": " + error.what());
        }
    }
}

}

Ref<Template> Template::Read(const std::string& text, const std::string& fileName) {
    Faults faults(fileName);
    auto result = std::make_shared<Template>();
    result->File = fileName;
    const auto lines = ReadIndented(text, faults);
    if (lines.empty()) {
        faults.Add(1, "the file describes no object");
    } else {
        result->Root.Name = lines[0].Name;
        result->Root.Line = lines[0].Line;
        readNode(result->Root, lines[0].Lines, faults);
        if (lines.size() > 1) faults.Add(lines[1].Line, "a file describes one object");
    }
    if (faults.Any()) {
        Stage::Current().Destroy(*Stage::Make(result->Root, faults)); // for the faults of its fields
        result->IsChecked = true;
        faults.Tell();
    }
    return result;
}

namespace Components {
void Add(const std::string& name, Maker maker) { registry().ByName[name] = maker; }
void AddType(std::type_index type, Maker maker) { registry().ByType[type] = maker; }
std::shared_ptr<Component> Make(const std::string& name) {
    const auto place = registry().ByName.find(name);
    return place == registry().ByName.end() ? nullptr : place->second();
}
std::shared_ptr<Component> MakeAgain(const Component& like) {
    const auto place = registry().ByType.find(typeid(like));
    return place == registry().ByType.end() ? nullptr : place->second();
}
}

}
