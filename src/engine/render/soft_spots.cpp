/*
 * Blends hashed values at grid corners into four layers of noise, from coarse to fine, and uploads
 * their weighted sum as a one-channel texture with mipmaps. The grids wrap around, so opposite
 * borders match.
 */
#include "engine/render/soft_spots.h"
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <vector>

namespace Engine {

namespace {

constexpr int Side = 128;

/// Returns a deterministic random value 0..1 for a grid point.
float cornerOf(int x, int y, int cells) {
    // The remainders make the grid repeat: with 5 cells, column 5 gets the value of column 0.
    auto mixed = static_cast<std::uint32_t>((y % cells * cells + x % cells) * 7919 + cells) * 2654435761u;
    mixed = (mixed ^ mixed >> 15) * 2246822519u;
    return static_cast<float>((mixed ^ mixed >> 13) & 0xFFFF) / 65535.f;
}

float spotsAt(int x, int y, int cells) {
    // The slope is 0 at both ends, so no creases show along the grid lines.
    const auto smooth = [](float t) { return t * t * (3 - 2 * t); };
    const float u = static_cast<float>(x * cells) / Side, v = static_cast<float>(y * cells) / Side;
    const int column = static_cast<int>(u), row = static_cast<int>(v);
    const float right = smooth(u - static_cast<float>(column)), down = smooth(v - static_cast<float>(row));
    return std::lerp(std::lerp(cornerOf(column, row, cells), cornerOf(column + 1, row, cells), right),
                     std::lerp(cornerOf(column, row + 1, cells), cornerOf(column + 1, row + 1, cells), right), down);
}

}

GLuint NewSoftSpots() {
    std::vector<std::uint8_t> pixels;
    pixels.reserve(Side * Side);
    for (int y = 0; y < Side; ++y)
        for (int x = 0; x < Side; ++x) {
            const float sum = 0.42f * spotsAt(x, y, 5) + 0.28f * spotsAt(x, y, 11) + 0.18f * spotsAt(x, y, 23) + 0.12f * spotsAt(x, y, 47);
            // The weights add up to 1. The higher contrast turns sums below about 0.21 into 0 and
            // above about 0.79 into 255.
            pixels.push_back(static_cast<std::uint8_t>(std::clamp((sum - 0.5f) * 1.7f + 0.5f, 0.f, 1.f) * 255));
        }
    GLuint id = 0;
    glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_2D, id);
    // Rows of 128 bytes fit OpenGL's default alignment of 4, so they need no padding.
    glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, Side, Side, 0, GL_RED, GL_UNSIGNED_BYTE, pixels.data());
    glGenerateMipmap(GL_TEXTURE_2D);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_NEAREST);
    return id;
}

}
