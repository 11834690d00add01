#pragma once
#include "view/game/stadium/stadium.h"
#include "view/game/stadium/stadium_building.h"
#include <map>

/// Objects around a stadium. Each object has a function that builds its shape, and a line that registers it and describes how it is placed. Files in
/// content/data/Stadiums refer to objects by name.
///
///     static void haystack(MeshBuilder& b, const Matrix4& at, Colour hay, Colour, Chance& chance) { ... }
///     static const Thing knownHaystack("haystack", haystack, {.Wide = 2.2f, .High = 3});
namespace View::Around {

/// How an object is placed. The values here are the defaults.
struct Standing {
    float Turns = 18; // largest random deviation from facing the field, in degrees
    float Aside = 0; // constant deviation from facing the field, in degrees
    bool IsInRow = false; // true: all objects have equal distances and sizes, and aren't moved behind the stands
    bool ClosesView = false; // true: shown even on weak phones, and even if a building is very near
    bool Shines = false; // true: emits light, so the sun has no effect on the object
    bool IsAfloat = false; // true: floats in the air
    float Wide = 0, High = 0; // radius and height in metres, for the distance to other objects and for the soft shadow; 0: no shadow
    float Walls = 0; // radius in metres of the area that is kept free of most other objects; 0: none
    // builds the lights for the evening, with the same random values as `Make`
    void (*Light)(MeshBuilder& b, const Matrix4& at, Colour second, Chance chance) = nullptr;
    float Glow = 0; // radius in metres of the light around the object at night; 0: none
};

struct Thing : Standing {
    /// Builds the object, in metres. +z points to the field; seen from the field, +x is on the left. The alpha of a tint is the type of surface (see
    /// stadium_building.h), but floating objects must keep the alpha that was passed. For objects in the stadium's file, both colours come from this
    /// file, and the builder's initial tint is the land's colour.
    using Maker = void (*)(MeshBuilder& b, const Matrix4& at, Colour tint, Colour second, Chance& chance);

    Thing(const std::string& name, Maker make, const Standing& stands = {});
    static const Thing& Named(const std::string& name);

    Maker Make;
};

void Box(MeshBuilder& b, const Matrix4& at, Vector3 middle, Vector3 size, Colour tint);
/// Adds a triangle that is visible from both sides.
void Triangle(MeshBuilder& b, Vector3 foot, Vector3 top, Vector3 other, Colour tint);
}
