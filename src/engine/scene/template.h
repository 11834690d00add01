#pragma once
#include "engine/scene/fields.h"
#include "engine/scene/field_reader.h"

namespace Engine {

class Component;

/// An object with its parts and components, as a file under content/templates describes it:
///
///     MainMenu
///       hidden
///       Image
///         Tint = #102030
///       + PlayButton
///         Button
///
/// Below an object stand words about itself (hidden, tag NAME, layer NUMBER or NAME, position, angles, scale), its components with their
/// fields, and behind "+" its children. "like Menus/ScreenLoader" takes over the components and children of another template. What stands
/// below changes them, found by their names, or is added; "without NAME" drops one, "shown" ends a taken over "hidden".
class Template : public Asset {
public:
    struct Node {
        std::string Name;
        bool Active = true;
        std::string Tag;
        int Layer = 0;
        Vector3 Position, Angles, Scale{1, 1, 1};
        std::vector<FieldValue> Components; // each with its fields as lines
        std::vector<Node> Children;
    };

    /// What can be used is used. All faults are told in one go: here when its lines are faulty, else when it is first made into an object.
    static Ref<Template> Read(const std::string& text, const std::string& fileName);
    Node Root;
    std::string File;
    mutable bool IsChecked = false; // its faults have been told
};

/// Components that files can name.
namespace Components {
using Maker = std::shared_ptr<Component> (*)();
void Add(const std::string& name, Maker maker);
std::shared_ptr<Component> Make(const std::string& name); // none when unknown
std::shared_ptr<Component> MakeAgain(const Component& like);
void AddType(std::type_index type, Maker maker);

/// At the component's .cpp:  static const Components::Known<Button> known("Button");
template <class T> struct Known {
    explicit Known(const std::string& name) {
        const Maker maker = []() -> std::shared_ptr<Component> { return std::make_shared<T>(); };
        Add(name, maker);
        AddType(typeid(T), maker);
    }
};
}

}
