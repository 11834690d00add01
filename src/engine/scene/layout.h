#pragma once
#include "engine/scene/assets.h"
#include "engine/scene/component.h"

namespace Engine {

/// Through which a view reads its template. Its fields are the contract between code and content: a template that nobody has drawn yet is made
/// from them.
class Layout : public Component {
public:
    /// From code, on an object that carries no layout of its own.
    void Bind(SceneObject object);
};

namespace Layouts {
using Maker = std::shared_ptr<Layout> (*)();
/// Which layout a template belongs to; `path` as in the asset maps, without extension.
void Add(const std::string& path, const std::string& name, Maker maker);
/// A fresh one to look at; none when no layout belongs there.
std::shared_ptr<Layout> ForTemplate(const std::string& path);
std::vector<std::string> Paths();
/// Makes the template that nobody has drawn, in the house style; the room with the widgets fills it in.
extern Template::Node (*Draw)(const std::string& name, const Layout* layout);

/// At the layout's .cpp:  static const Layouts::For<MainMenuScreenLayout> menu("Menus/MainMenu");
template <class T> struct For {
    explicit For(const std::string& path) {
        Add(path, ShortClassName(typeid(T)), []() -> std::shared_ptr<Layout> { return std::make_shared<T>(); });
        Components::Known<T> known(ShortClassName(typeid(T)));
    }
};
}

}
