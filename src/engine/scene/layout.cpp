#include "engine/scene/layout.h"
#include "engine/core/ordered_map.h"

namespace Engine {

void Layout::Bind(SceneObject object) {
    _object = object;
    Faults faults(ShortClassName(typeid(*this)));
    ReadFields(FieldReader(nullptr, object, faults));
    if (faults.Any()) throw std::runtime_error("A layout doesn't fit its object:" + faults.Text());
}

namespace Layouts {

Template::Node (*Draw)(const std::string&, const Layout*) = nullptr;

static OrderedMap<std::string, std::pair<std::string, Maker>>& all() {
    static OrderedMap<std::string, std::pair<std::string, Maker>> layouts;
    return layouts;
}

void Add(const std::string& path, const std::string& name, Maker maker) { all().Set(path, {name, maker}); }

std::shared_ptr<Layout> ForTemplate(const std::string& path) {
    const auto* entry = all().Find(path);
    return entry ? entry->second() : nullptr;
}

std::vector<std::string> Paths() {
    std::vector<std::string> paths;
    for (const auto& [path, entry] : all()) paths.push_back(path);
    return paths;
}

}

}
