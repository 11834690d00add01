#pragma once
#include "engine/core/maths.h"
#include "engine/core/picture.h"
#include <map>
#include <string_view>
#include <variant>

namespace Engine {

/// How a surface looks: the name of a look (a shader with its settings), a texture, and values that the look reads.
///
/// On meshes, all looks but "Board" read `_Tint`. Transparent meshes are sorted by the distance of their centre plus `_Farther` metres; with
/// `_Through` 1, they are visible through other meshes. `_Nearer` n tests a mesh's depth as if it were 1 + n times closer. Jointed lit meshes always
/// get the lighting of cricketers. The looks on meshes:
///
/// - "Lit": lit by sun and sky. `_Zing` 1: glows and flickers.
/// - "Ground": lit, with moving shadows of clouds, weakest on the pitch. `_Rough` 0..1: their strength; with 0, clouds still change the light around
///   the pitch and outside the boundary.
///   - `_Middle` (x, z, radius of the boundary in metres) is the bright centre. `_Far` is the light at the boundary; its alpha is 1 at night, when
///     floodlights light mainly the pitch, and 0 by day. Light is calculated per vertex, so a lawn needs vertices every few metres.
///   - Vertex alpha 0: lawn, mown in the colours `_Grass` and `_Mown`, with a pitch in the vertex colour. Alpha 0.5: painted lawn. Alpha 1: no lawn.
///     If u is 2, the vertex colour makes the lawn lighter (above 0.5) or darker (below), visible only from a low camera behind the batter.
///   - `_Pitch`: half the pitch's width and length. `Picture` contains blades of grass (red), clay (green), and the roughness of the edges of pitch
///     and lanes (blue). `Map` is a square of 144 metres with the mown lanes (red) and the density of grass (green).
/// - "Water": lit, with waves, foam, glints and a reflection of the sky. u: angle around the field in radians. v: distance from the shore in metres.
/// - "Unlit": shows its own colours.
/// - "Afloat": unlit, and sways by 1.6 metres: kites, lanterns. Vertex alpha: phase 0..1, the same for all parts of an object.
/// - "Cutout": lit; pixels with alpha below 0.5 are left out.
/// - "Soft": unlit and transparent: trails, shadows, marks on the ground.
/// - "Pieces": transparent particles, such as confetti and sparks. u selects how they are drawn (see `effects.cpp`): as light, as powder, or in their
///   own colour. They ignore `Picture`, and disappear close to the camera.
/// - "Additive": adds its colour as light: floodlights and their beams. Also on canvases.
/// - "Greyed": lit, without colour. Also on canvases.
/// - "Rope": lit, and glows in the colour `_Tint`; `_Brightness` is the strength of the glow.
/// - "Crowd": cut out. Spectators hop by `_Amplitude` metres at the speed `_FlipbookSpeed`; `_Celebrate` raises their arms. Vertex alpha: phase of a
///   spectator, 0..0.5, or 0.5..1 in the upper rows. The lower half of `Picture` contains two frames side by side (sitting, cheering), the upper half
///   objects that spectators hold up (v -1..0). The vertex colour replaces pure blue and, in the upper rows, also white. Other colours only get the
///   brightness of the vertex colour. Spectators around the x and z of `_RingPos` cheer; y is how strongly.
/// - "Board": an LED board in `_Colour`. It shows row `_Tile` of the five rows of `Picture` in `_TextColour`: its red channel contains the letters,
///   its green channel lighter areas behind them. `_TimeTest` 0..0.25: the words appear one after the other, those with the least red in the vertex
///   colour first. Until then, lights move there. Row 0 is always complete. `_Flames`: the lights keep moving behind the text. `_WideDisplay`:
///   doubles the text's width.
/// - "Ring": dust that spreads from `_RingPos` over a disc. `_TimeInput`: progress 0..1. `_Radius`: final radius in metres.
///
/// Only on canvases:
///
/// - "BlueAsRed": replaces blue by red.
/// - "Silhouette": a darker shade of the tint, with light along the upper edge.
/// - "Shape": only the shape of the image, filled with the tint, with a rim of constant width.
/// - "Glass": shows what is behind it, as through coloured glass.
class Material : public Asset {
public:
    using Value = std::variant<float, int, Colour, Vector4>;

    void Set(std::string_view name, Value value) {
        if (const auto place = _values.find(name); place != _values.end()) place->second = value;
        else _values.emplace(name, value);
    }
    template <class T> T Get(std::string_view name, T absent = {}) const {
        const Value* value = find(name);
        const T* fit = value ? std::get_if<T>(value) : nullptr;
        return fit ? *fit : absent;
    }
    /// Returns a float or an int as float.
    float Number(std::string_view name, float absent = 0) const {
        const Value* value = find(name);
        if (!value) return absent;
        if (const int* whole = std::get_if<int>(value)) return static_cast<float>(*whole);
        const float* number = std::get_if<float>(value);
        return number ? *number : 0;
    }

    std::string Look = "Lit";
    Ref<Texture> Picture; // on meshes, the texture repeats at its edges
    Ref<Texture> Map; // for "Ground"; clamped at its edges
    Vector2 TextureScale{1, 1}, TextureOffset;

private:
    const Value* find(std::string_view name) const {
        const auto place = _values.find(name);
        return place == _values.end() ? nullptr : &place->second;
    }

    std::map<std::string, Value, std::less<>> _values; // `std::less<>` allows lookups without creating a string, for each mesh in each frame
};

}
