#pragma once
#include "engine/scene/assets.h"
#include "engine/scene/component.h"
#include <set>

namespace Engine {

/// Gives a view access to the objects of its template. Its fields define what a template must contain.
class Layout : public Component {
public:
    /// Binds the fields to an object whose template doesn't contain this layout.
    void Bind(SceneObject object);
};

namespace Layouts {
/// Paths of the templates registered with `For`, without extension, such as "Menus/MainMenu".
std::set<std::string>& Paths();

/// Registers a layout, in its .cpp file:  static const Layouts::For<MainMenuScreenLayout> menu("Menus/MainMenu");
template <class T> struct For {
    explicit For(const std::string& path) {
        Paths().insert(path);
        Components::Known<T> known(ShortClassName(typeid(T)));
    }
};
}

}
