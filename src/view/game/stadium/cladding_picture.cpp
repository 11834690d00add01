#include "view/game/stadium/cladding_picture.h"
#include <algorithm>
#include <cmath>
#include <numbers>

namespace View::Cladding {

namespace {

// Positions and sizes in pixels, chosen so that the nearest objects are sharp on a high-resolution display. The texture repeats vertically. From left
// to right, it contains tiles, a plain strip, stones of a wall, and leaves. The strip of leaves is a little wider than a tree's circumference.
constexpr int Tile = 8, Plain = 120, Stones = 128, Stone = 32, Leaves = 256, Edge = 16, Round = 224, Wide = 512, High = 128;
constexpr float HighInMetres = 10;

float fraction(float x) { return x - std::floor(x); }
/// A deterministic random value -0.5..0.5 for a tile.
float chance(int column, int row) {
    const std::uint32_t mixed = (column + 64 * row) * 2654435761u, more = (mixed ^ mixed >> 15) * 2246822519u;
    return static_cast<float>((more ^ more >> 13) & 0xFFFF) / 65536 - 0.5f;
}

/// Brightness of a tile: bright at its lower edge, dark where the next row overlaps it, slightly different for each tile.
float tileAt(float across, float down, float gap) {
    const int row = static_cast<int>(down);
    const float along = across + 0.5f * static_cast<float>(row % 2);
    return 0.825f + 0.36f * fraction(down) + 0.16f * chance(static_cast<int>(along), row) - (fraction(along) < gap ? 0.15f : 0);
}

/// Brightness of leaves in tufts: bright at the top, shaded below. All waves are periodic, so the texture has no seams.
float leafAt(float around, float up) {
    const auto wave = [](float turns) { return std::sin(2 * std::numbers::pi_v<float> * turns); };
    const float x = around + 0.025f * wave(2 * up), y = up + 0.04f * wave(3 * around);
    const float wide = std::abs(wave(5 * x + 2 * y)) + std::abs(wave(4 * x - 2 * y + 0.3f)), thin = wave(27 * x - 13 * y),
                other = wave(23 * x + 11 * y);
    const float tuft = fraction(8 * y - 0.5f * wide + 0.13f * (thin + other));
    return 0.79f + 0.45f * tuft * std::min(1.f, 6 * (1 - tuft)) + 0.1f * thin * other;
}

float lightAt(float x, float y) {
    if (x < Plain) return tileAt(x / Tile, y / Tile, 0.25f);
    if (x < Stones) return 1;
    if (x < Leaves) return tileAt((x - Stones) / Stone, y / Stone, 0.1f);
    return leafAt((x - Leaves - Edge) / Round, y / High);
}

Engine::Vector2 at(float x, float y) { return {x / Wide, y / High}; }

}

Engine::Ref<Engine::Texture> Picture() {
    Engine::Bytes pixels;
    pixels.reserve(std::size_t(4) * Wide * High);
    for (int y = 0; y < High; ++y)
        for (int x = 0; x < Wide; ++x) {
            const float light = lightAt(static_cast<float>(x) + 0.5f, static_cast<float>(y) + 0.5f);
            const auto grey = static_cast<std::uint8_t>(std::lround(255 * std::min(1.f, Even * light)));
            pixels.insert(pixels.end(), {grey, grey, grey, 255});
        }
    return std::make_shared<Engine::Texture>(Wide, High, std::move(pixels));
}

/// The coordinates stay one pixel inside the first and the last row of tiles. Otherwise, texture filtering would show parts of the next row at the
/// edges.
Engine::Vector2 OfTiles(Engine::Vector2 uv) { return at((1 + uv.X) * Tile, uv.Y * Tile + (uv.Y > 0 ? -1.f : 1.f)); }
Engine::Vector2 OfStones(Engine::Vector2 uv) {
    return at(Stones + (uv.X > 0 ? -1.f : 1.f) + uv.X * Stone, uv.Y * Stone + (uv.Y > 0 ? -1.f : 1.f));
}
Engine::Vector2 OfLeaves(float around, float height) { return at(Leaves + Edge + around * Round, height / HighInMetres * High); }
Engine::Vector2 OfPlain() { return at((Plain + Stones) / 2.f, 0.5f * High); }
}
