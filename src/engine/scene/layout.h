#pragma once
#include "engine/scene/assets.h"
#include "engine/scene/component.h"
#include <set>

namespace Engine {

/// Through which a view reads its template. Its fields are the contract between code and content.
class Layout : public Component {
public:
    /// From code, on an object that carries no layout of its own.
    void Bind(SceneObject object);
};

namespace Layouts {
/// The templates that have a layout; as in the asset maps, without extension.
std::set<std::string>& Paths();

/// At the layout's .cpp:  static const Layouts::For<MainMenuScreenLayout> menu("Menus/MainMenu");
template <class T> struct For {
    explicit For(const std::string& path) {
        Paths().insert(path);
        Components::Known<T> known(ShortClassName(typeid(T)));
    }
};
}

}
