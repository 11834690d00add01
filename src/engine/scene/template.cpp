/*
 * Turns the indented text of an object file into a tree of nodes, and keeps the two tables from
 * which components are created by name or by type. `Read` takes the root's name from the first
 * line and lets `readNode` apply the lines below it in order, calling itself for children. Order
 * matters, because later lines change what "like" brought in. Faulty lines are collected in one
 * `Faults` while the remaining lines still count. A component must be registered before a file
 * that uses it is read, as `readNode` recognizes components by looking them up.
 */
#include "engine/scene/template.h"
#include "engine/core/text.h"
#include "engine/scene/assets.h"
#include "engine/scene/stage.h"
#include <algorithm>
#include <map>

namespace Engine {

namespace {

struct Registry {
    std::unordered_map<std::string, Components::Maker> ByName;
    std::unordered_map<std::type_index, Components::Maker> ByType;
};
Registry& registry() {
    // Created at the first call, so that static `Known` objects in other .cpp files can register
    // themselves whatever the order in which these files are initialized.
    static Registry known;
    return known;
}

/// Finds the inherited part that a line changes, or adds a new one. If several inherited parts share a name, the second line with this name changes
/// the second part.
template <class T> T& named(std::vector<T>& all, const std::string& name, int& listed) {
    // The number of earlier lines with this name is the number of matches to skip. With two
    // inherited `Image` parts, the second `Image` line skips one and gets the second part; a third
    // line skips both and adds a part.
    int before = listed++;
    for (T& one : all)
        if (one.Name == name && before-- == 0) return one;
    all.emplace_back().Name = name;
    return all.back();
}

void change(FieldValue& component, FieldValue&& lines) {
    if (component.Line == 0) { // the component is new, not inherited
        component = std::move(lines);
        return;
    }
    for (auto& line : lines.Lines) {
        // A field with the same name is replaced as a whole, including its own sub-lines;
        // inherited fields that aren't mentioned keep their values.
        const auto same = std::ranges::find(component.Lines, line.Name, &FieldValue::Name);
        same != component.Lines.end() ? *same = std::move(line) : component.Lines.emplace_back(std::move(line));
    }
}

void readNode(Template::Node& node, std::vector<FieldValue> lines, Faults& faults) {
    std::map<std::string, int> listed; // number of lines read so far for each name
    for (auto& line : lines) {
        const auto blank = line.Name.find(' ');
        const std::string word = line.Name.substr(0, blank), rest = blank == std::string::npos ? "" : Trim(line.Name.substr(blank));
        try {
            if (word == "+") {
                // The "+" in the key counts children apart from components, so a child and a
                // component may both be called `Image`.
                auto& child = named(node.Children, rest, listed["+" + rest]);
                readNode(child, std::move(line.Lines), faults);
            } else if (word == "like") {
                // The two assignments below replace whole lists and would drop parts that earlier
                // lines added. Only components and children are copied: the tag, layer, position
                // and visibility of the source's root are not.
                if (!listed.empty()) throw std::runtime_error("must come before all lines that change the inherited parts");
                const auto source = Assets::LoadNow<Template>(rest);
                if (!source) throw std::runtime_error("there is no template " + rest);
                node.Components = source->Root.Components;
                node.Children = source->Root.Children;
            } else if (word == "without") {
                const auto isMeant = [&rest](const auto& one) { return one.Name == rest; };
                // Removes all components and all children with this name; it is an error only if
                // neither list had one.
                if (std::erase_if(node.Components, isMeant) + std::erase_if(node.Children, isMeant) == 0)
                    throw std::runtime_error("there is no " + rest);
            } else if (word == "hidden" || word == "shown") {
                node.Active = word == "shown";
            } else if (word == "tag") {
                node.Tag = rest;
            } else if (word == "layer") {
                const auto number = ParseInt(rest);
                node.Layer = number ? static_cast<int>(*number) : Scenes::LayerNamed(rest);
            } else if (word == "position" || word == "angles" || word == "scale") {
                const auto n = Detail::ReadNumbers(rest, 3, 3);
                (word == "position" ? node.Position : word == "angles" ? node.Angles : node.Scale) = Vector3{n[0], n[1], n[2]};
            } else if (registry().ByName.contains(line.Name)) {
                // `std::move` is only a cast here. Nothing is moved before `change` runs, so
                // `line.Name` is still intact for the other arguments.
                change(named(node.Components, line.Name, listed[line.Name]), std::move(line));
            } else {
                faults.Add(line.Line, "\"" + line.Name + "\" is neither a component nor a property of an object");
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
    auto lines = ReadIndented(text, faults);
    if (lines.empty()) {
        faults.Add(1, "the file describes no object");
    } else {
        result->Root.Name = lines[0].Name;
        readNode(result->Root, std::move(lines[0].Lines), faults);
        if (lines.size() > 1) faults.Add(lines[1].Line, "a file describes one object");
    }
    // Without a faulty line, `IsChecked` stays false and the fields are checked when the first
    // object is created.
    if (faults.Any()) {
        Stage::Current().Destroy(*Stage::Make(result->Root, faults)); // creates the objects only to find errors in their fields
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
    // `typeid` of a reference gives the object's real class, not `Component`. The result is a new
    // object; no field values are copied here.
    const auto place = registry().ByType.find(typeid(like));
    return place == registry().ByType.end() ? nullptr : place->second();
}
}

}
