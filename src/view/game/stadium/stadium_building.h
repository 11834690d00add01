#pragma once
// For what builds a stadium's meshes.
#include "engine/render/mesh_builder.h"
#include <cstdint>

namespace View {

using Engine::DegreesToRadians;
using Engine::Matrix4;
using Engine::MeshBuilder;
using Engine::Quaternion;

/// The same place looks the same every time.
class Chance {
public:
    explicit Chance(std::uint32_t seed) : _state(seed * 747796405u + 1) {}
    float operator()(float low, float high) {
        _state = _state * 1664525u + 1013904223u;
        return low + (high - low) * static_cast<float>(_state >> 8) / 16777216.f;
    }

private:
    std::uint32_t _state;
};

inline Matrix4 Placed(Engine::Vector3 position, float turn = 0, Engine::Vector3 scale = {1, 1, 1}) {
    return Matrix4::Placed(position, Quaternion::FromAngles({0, turn, 0}), scale);
}

/// Alpha of the tint of leaves while a lit thing is built: the place's sun paints them then.
inline constexpr float Leaves = 0;
/// Of what hangs in the wind: light comes through it.
inline constexpr float Woven = 0.25f;
/// The same for gold and jewels, which gleam in a light of their own.
inline constexpr float Polished = 0.5f;
/// Of roofs: u and v count their tiles.
inline constexpr float Tiles = 0.75f;

inline Engine::Colour Shade(Engine::Colour tint, float light) { return {tint.R * light, tint.G * light, tint.B * light, tint.A}; }

}
