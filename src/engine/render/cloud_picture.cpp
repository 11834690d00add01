#include "engine/render/cloud_picture.h"
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <random>
#include <vector>

namespace Engine {

namespace {

constexpr int Wide = 256, High = 128;
constexpr float Round = 180, Up = 45; // width and height of the texture in degrees; the sky's shader shows the texture smaller

struct Puff {
    float X, Y, Radius;
};
struct Heap {
    float X, Base, Width;
};

constexpr Heap Heaps[] = {{12, 17, 32}, {40, 8, 18}, {63, 23, 24}, {90, 9, 36}, {120, 21, 18}, {138, 6, 16}, {155, 15, 28}};

/// Returns the circles that form a cloud: a row from end to end, largest near the highest point, and a second row above the high part.
std::vector<Puff> puffsOf(const Heap& heap, std::minstd_rand& dice) {
    const auto chance = [&dice](float from, float to) { return std::lerp(from, to, static_cast<float>(dice() % 1000) / 1000); };
    std::vector<Puff> all;
    const float half = heap.Width / 2, top = chance(-0.35f, 0.35f); // position of the highest point: -1 is the left end of the cloud, 1 the right end
    for (float along = -1; along < 1;) {
        const float high = 1 - std::pow(std::abs(along - top) / (1 + std::abs(top)), 1.5f), radius = half * (0.1f + 0.2f * high) * chance(0.8f, 1.2f);
        all.push_back({heap.X + along * half, heap.Base + 0.6f * radius, radius});
        if (high > 0.45f)
            all.push_back({heap.X + (along + chance(-0.1f, 0.1f)) * half * 0.85f, heap.Base + half * 0.48f * high * chance(0.7f, 1),
                           radius * chance(0.85f, 1.15f)});
        along += radius / half * chance(0.8f, 1.2f);
    }
    return all;
}

}

GLuint NewClouds() {
    std::vector<std::uint8_t> pixels(std::size_t(2) * Wide * High);
    std::minstd_rand dice(11);
    // In degrees. `Reach`: half the width of a cloud's soft edge. `Across` and `Along`: width and height of a pixel.
    constexpr float Reach = 4, Across = Round / Wide, Along = Up / High;
    for (const Heap& heap : Heaps) {
        const auto puffs = puffsOf(heap, dice);
        const int left = static_cast<int>((heap.X - heap.Width * 0.7f - Reach) / Across),
                  right = static_cast<int>((heap.X + heap.Width * 0.7f + Reach) / Across),
                  low = std::max(0, static_cast<int>((heap.Base - Reach) / Along)),
                  high = std::min(High, static_cast<int>((heap.Base + heap.Width * 0.5f + Reach) / Along));
        for (int row = low; row < high; ++row)
            for (int column = left; column < right; ++column) {
                const float x = (static_cast<float>(column) + 0.5f) * Across, y = (static_cast<float>(row) + 0.5f) * Along;
                float outside = Reach, light = 0, all = 1e-6f;
                for (const Puff& puff : puffs) {
                    const float aside = x - puff.X, above = y - puff.Y, away = aside * aside + above * above,
                                bulge = puff.Radius * puff.Radius - away;
                    outside = std::min(outside, std::sqrt(away) - puff.Radius);
                    const float out = std::max(0.f, bulge + puff.Radius), cube = out * out * out;
                    const float seen = cube * cube; // a steep weight: the light depends mostly on the circle that bulges most
                    light += seen * (0.5f * above + 0.2f * aside) / puff.Radius;
                    all += seen;
                }
                const float end = (x - heap.X) / heap.Width;
                // makes the bottom of the cloud almost flat
                outside = std::max(outside, heap.Base + 0.2f * heap.Width * end * end - std::abs(std::sin(0.6f * x)) - y);
                auto* pixel = &pixels[std::size_t(2) * (row * Wide + (column + Wide) % Wide)];
                const auto inside = static_cast<std::uint8_t>(std::clamp(0.5f - outside / Reach / 2, 0.f, 1.f) * 255);
                if (inside <= pixel[0]) continue;
                pixel[0] = inside;
                pixel[1] = static_cast<std::uint8_t>(std::clamp(0.25f + light / all + 2 * (y - heap.Base) / heap.Width, 0.f, 1.f) * 255);
            }
    }
    GLuint id = 0;
    glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_2D, id);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RG8, Wide, High, 0, GL_RG, GL_UNSIGNED_BYTE, pixels.data());
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    return id;
}

}
