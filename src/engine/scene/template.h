#pragma once
#include "engine/scene/field_reader.h"
#include "engine/scene/fields.h"

namespace Engine {

class Component;

/// A scene object with its components and children, described by a file in content/templates or content/scenes:
///
///     MainMenu
///       hidden
///       Image
///         Tint = #102030
///       + PlayButton
///         Button
///
/// The lines below an object contain its properties (hidden, tag NAME, layer NUMBER or NAME, position, angles, scale), its components with their
/// fields, and its children, marked by "+". "like Menus/ScreenLoader" inherits the components and children of another template. The lines that follow
/// change inherited parts by name or add new ones; "without NAME" removes a part, "shown" cancels an inherited "hidden".
class Template : public Asset {
public:
    struct Node {
        std::string Name;
        bool Active = true;
        std::string Tag;
        int Layer = 0;
        Vector3 Position, Angles, Scale{1, 1, 1};
        std::vector<FieldValue> Components; // `Name` is the component's type; `Lines` are its fields
        std::vector<Node> Children;
    };

    /// Uses all valid lines. All errors are logged as one message: by this function if a line is invalid, otherwise when the first object is created.
    static Ref<Template> Read(const std::string& text, const std::string& fileName);
    Node Root;
    std::string File;
    mutable bool IsChecked = false; // true: the errors in the components' fields have been logged
};

/// Registry of component types: by name for files, by type for copies.
namespace Components {
using Maker = std::shared_ptr<Component> (*)();
void Add(const std::string& name, Maker maker);
std::shared_ptr<Component> Make(const std::string& name); // null: unknown name
std::shared_ptr<Component> MakeAgain(const Component& like);
void AddType(std::type_index type, Maker maker);

/// Registers a component, in its .cpp file:  static const Components::Known<Button> known("Button");
template <class T> struct Known {
    explicit Known(const std::string& name) {
        const Maker maker = []() -> std::shared_ptr<Component> { return std::make_shared<T>(); };
        Add(name, maker);
        AddType(typeid(T), maker);
    }
};
}

}
