#pragma once
#include "engine/core/maths.h"
#include "engine/core/picture.h"
#include <map>
#include <string_view>
#include <variant>

namespace Engine {

/// How a surface looks: the name of a look, a picture, and values that the look reads. On meshes all but "Board" read `_Tint`. What is seen
/// through is drawn by the distance of its middle, to which `_Farther` adds metres: for what lies below others. With `_Through` 1 nothing before
/// it hides it; with `_Nearer` n it is hidden as if it were 1 + n times nearer. What is jointed and lit is lit as a cricketer, whatever its look.
///
/// | look       |                                                                                                               |
/// |------------|---------------------------------------------------------------------------------------------------------------|
/// | "Lit"      | by sun and sky; `_Zing` 1 makes it glow                                                                         |
/// | "Ground"   | lit, with drifting shadows, `_Rough` 0..1 strong, that spare the pitch; lighter towards `_Middle`: x, z, boundary in |
/// |            | metres, from the light `_Far` on, whose alpha tells how much comes from lamps over the pitch. Corners tell the light: |
/// |            | a lawn needs some every few metres. What is clear is lawn, mown in `_Grass` and `_Mown`, with a pitch in its        |
/// |            | vertices' tint; what is half clear is paint on it, and with u 2 mown lighter or darker than half its tint for who   |
/// |            | looks from behind the batter. `_Pitch`: half its width and length. The picture holds blades, clay, and how far grass   |
/// |            | overgrows it; `Map`, 144 metres round the middle, lanes, and how thick grass grows                                  |
/// | "Water"    | lit, with waves, foam, glints and the sky in it; u is the angle round the field in radians, v the way from the shore in metres |
/// | "Unlit"    | as it is                                                                                                        |
/// | "Afloat"   | as it is, and sways by 1.6 metres: kites, lanterns. The vertex alpha is the thing's own moment, 0..1, the same for   |
/// |            | all its parts                                                                                                   |
/// | "Cutout"   | lit; what is half clear is left out: nets, leaves                                                               |
/// | "Soft"     | as it is, blended over what lies behind: dust, trails                                                           |
/// | "Pieces"   | as "Soft", but what comes near the camera vanishes: confetti, sparks                                             |
/// | "Additive" | as light: sparks, beams                                                                                         |
/// | "Greyed"   | lit, without colour; also on a canvas, where "Additive" works too                                               |
/// | "BlueAsRed" | only on a canvas: what is blue shows as red                                                                    |
/// | "Silhouette" | only on a canvas: in a darker shade of its tint, with light along its upper edge                              |
/// | "Shape"    | only on a canvas: nothing of the picture but its shape, in its tint, with an even rim                           |
/// | "Glass"    | only on a canvas: what lies behind is seen through it, as through coloured glass                                |
/// | "Rope"     | lit; `_Brightness` times `_Tint` shines on top                                                                  |
/// | "Crowd"    | cut out; hops by `_Amplitude` metres at `_FlipbookSpeed`, arms up with `_Celebrate`. The vertex alpha is the      |
/// |            | spectator's own moment, 0..0.5, or 0.5..1 for who sits far up; the picture holds two frames side by side, sitting  |
/// |            | and cheering, below things that are held up, with v -1..0. What is only blue in it takes the vertex' tint, all else  |
/// |            | but its light, and far up what is white does too. Round `_RingPos` they are beside themselves, as much as its y says |
/// | "Board"    | light diodes: `_Colour`, and on it in `_TextColour` the row `_Tile` of five in the picture, whose red are letters and  |
/// |            | whose green is lighter. They are written over running lights while `_TimeTest` goes to 1, first where the tint has  |
/// |            | the least red; with `_Flames` lights run behind them on and on, `_WideDisplay` doubles the width                     |
/// | "Ring"     | dust that rolls over a disc from `_RingPos`, its middle; `_TimeInput` 0..1, `_Radius` metres wide at its end       |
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
    /// Whole numbers and others alike.
    float Number(std::string_view name, float absent = 0) const {
        const Value* value = find(name);
        if (!value) return absent;
        if (const int* whole = std::get_if<int>(value)) return static_cast<float>(*whole);
        const float* number = std::get_if<float>(value);
        return number ? *number : 0;
    }

    std::string Look = "Lit";
    Ref<Texture> Picture; // repeats on meshes
    Ref<Texture> Map; // of "Ground", held at its edge
    Vector2 TextureScale{1, 1}, TextureOffset;

private:
    const Value* find(std::string_view name) const {
        const auto place = _values.find(name);
        return place == _values.end() ? nullptr : &place->second;
    }

    std::map<std::string, Value, std::less<>> _values; // looked up for each mesh in each frame
};

}
