/*
 * Fills a layout's fields by looking up objects below the bound one, and collects the paths of
 * registered templates.
 */
#include "engine/scene/layout.h"

namespace Engine {

void Layout::Bind(SceneObject object) {
    _object = object;
    Faults faults(ShortClassName(typeid(*this)));
    ReadFields(FieldReader(nullptr, object, faults));
    if (faults.Any()) throw std::runtime_error("A layout doesn't fit its object:" + faults.Text());
}

std::set<std::string>& Layouts::Paths() {
    // Built at the first call, so registrations during static initialisation find it ready.
    static std::set<std::string> paths;
    return paths;
}

}
