/*
 * Keeps the objects in a map by name, from which `Thing::Named` returns them.
 */
#include "view/game/stadium/around/thing.h"

namespace View::Around {

// The map is created on first use, so objects in other source files can register themselves in any
// order at program start.
static std::map<std::string, Thing>& things() {
    static std::map<std::string, Thing> all;
    return all;
}

// Stores a copy. If a name is registered twice, the first object stays.
Thing::Thing(const std::string& name, Maker make, const Standing& stands) : Standing(stands), Make(make) { things().emplace(name, *this); }

const Thing& Thing::Named(const std::string& name) {
    const auto known = things().find(name);
    if (known == things().end()) throw std::runtime_error("There is no object \"" + name + "\" for the surroundings of a stadium");
    return known->second;
}

void Box(MeshBuilder& b, const Matrix4& at, Vector3 middle, Vector3 size, Colour tint) {
    b.Tint = tint;
    b.Place = at * Placed(middle);
    b.Box(size);
}

void Triangle(MeshBuilder& b, Vector3 foot, Vector3 top, Vector3 other, Colour tint) {
    b.Tint = tint;
    b.Face(foot, top, other, other);
    b.Face(foot, other, top, top);
}

}
