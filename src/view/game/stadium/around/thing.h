#pragma once
#include "view/game/stadium/stadium.h"
#include "view/game/stadium/stadium_building.h"
#include <map>

/// What may stand around a ground: shapes, each with the row that says how it stands, under the name that files in content/data/Stadiums call it by.
///
///     static void haystack(MeshBuilder& b, const Matrix4& at, Colour hay, Colour, Chance& chance) { ... }
///     static const Thing knownHaystack("haystack", haystack, {.Wide = 2.2f, .High = 3});
namespace View::Around {

/// What its row doesn't say holds as here.
struct Standing {
    float Turns = 18; // at most so many degrees from looking at the field
    float Aside = 0; // looks past it by so many
    bool IsInRow = false; // at even distances, all of one size, and in front of stands too
    bool ClosesView = false; // stands on weak phones too, and gives way to nothing
    bool Shines = false; // by itself, so that no sun is seen on it
    bool IsAfloat = false; // in the air
    float Wide = 0, High = 0; // metres, from its middle and from the ground; throws a soft shadow
    float Walls = 0; // metres from its middle: nothing grows through them
    void (*Light)(MeshBuilder& b, const Matrix4& at, Colour second, Chance chance) = nullptr; // in the evening; gets the same chance
    float Glow = 0; // metres of light that lie around it at night
};

struct Thing : Standing {
    /// Builds one in metres at a place from where it looks along z at the field, where x is left. Both colours stand in the ground's file. The alpha
    /// of a tint says what a surface is (stadium_building.h); of what is afloat all tints keep the alpha that came. The builder's tint is the land's.
    using Maker = void (*)(MeshBuilder& b, const Matrix4& at, Colour tint, Colour second, Chance& chance);

    Thing(const std::string& name, Maker make, const Standing& stands = {});
    static const Thing& Named(const std::string& name);

    Maker Make;
};

void Box(MeshBuilder& b, const Matrix4& at, Vector3 middle, Vector3 size, Colour tint);
/// Seen from both sides.
void Triangle(MeshBuilder& b, Vector3 foot, Vector3 top, Vector3 other, Colour tint);
}
