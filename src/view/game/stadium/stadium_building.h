#pragma once
// Helpers for building the meshes of a stadium.
#include "engine/render/mesh_builder.h"
#include <cstdint>

namespace View {

using Engine::DegreesToRadians;
using Engine::Matrix4;
using Engine::MeshBuilder;
using Engine::Quaternion;

/// A deterministic random generator, so that a stadium always looks the same.
/// Draw only one number per statement, or several in braces or declarations. Otherwise, compilers may draw them in different orders.
class Chance {
public:
    explicit Chance(std::uint32_t seed) : _state(seed * 747796405u + 1) {}
    float operator()(float low, float high) {
        _state = _state * 1664525u + 1013904223u;
        return low + (high - low) * static_cast<float>(_state >> 8) / 16777216.f;
    }
    /// Returns one of the list's entries.
    template <class T, std::size_t Size> const T& Of(const T (&list)[Size]) { return list[static_cast<std::size_t>((*this)(0, Size - 0.01f))]; }

private:
    std::uint32_t _state;
};

inline Matrix4 Placed(Engine::Vector3 position, float turn = 0, Engine::Vector3 scale = {1, 1, 1}) {
    return Matrix4::Placed(position, Quaternion::FromAngles({0, turn, 0}), scale);
}

/// While a lit object is built, the alpha of its tint is the type of surface. This value marks leaves, which are later painted brighter at the top.
inline constexpr float Leaves = 0;
/// Alpha of cloth. Light shines through it, so its shaded side is nearly as bright.
inline constexpr float Woven = 0.25f;
/// Alpha of gold, jewels and other polished surfaces, which have their own lighting.
inline constexpr float Polished = 0.5f;
/// Alpha of roofs and walls. Their texture coordinates count tiles or stones.
inline constexpr float Tiles = 0.75f;

inline Engine::Colour Shade(Engine::Colour tint, float light) { return {tint.R * light, tint.G * light, tint.B * light, tint.A}; }

}
