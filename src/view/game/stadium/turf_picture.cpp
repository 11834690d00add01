#include "view/game/stadium/turf_picture.h"
#include "view/game/stadium/stadium_building.h"
#include <algorithm>
#include <array>
#include <cmath>

namespace View {

namespace {

constexpr int TurfSide = 512; // pixels

struct TurfPainter {
    Engine::Bytes Pixels = Engine::Bytes(std::size_t(4) * TurfSide * TurfSide, 128);

    std::uint8_t& At(int x, int y, int part) { return Pixels[std::size_t(4) * ((y & (TurfSide - 1)) * TurfSide + (x & (TurfSide - 1))) + part]; }

    /// From a thick foot to a pointed tip.
    void Blade(float x, float y, float way, float length, float thick, int part, float light) {
        const float alongX = std::sin(way), alongY = std::cos(way);
        for (float at = 0; at < length; at += 0.7f)
            for (float aside = -thick * (1 - at / length); aside <= thick * (1 - at / length); aside += 0.7f)
                At(static_cast<int>(x + at * alongX + aside * alongY), static_cast<int>(y + at * alongY - aside * alongX), part) =
                    static_cast<std::uint8_t>(std::clamp(light, 0.f, 1.f) * 255);
    }
};

/// Clods with cracks between them.
void paintClay(TurfPainter& painter, Chance& chance) {
    constexpr int Clods = 13; // in a row
    std::array<Engine::Vector2, std::size_t(Clods * Clods)> middles;
    std::array<float, std::size_t(Clods * Clods)> lights, gapes; // cracks gape here and there
    for (auto& middle : middles) middle = {chance(0.1f, 0.9f), chance(0.1f, 0.9f)};
    for (float& light : lights) light = chance(0.46f, 0.54f);
    for (float& gape : gapes) gape = chance(-0.08f, 0.07f);
    for (int y = 0; y < TurfSide; ++y)
        for (int x = 0; x < TurfSide; ++x) {
            const float u = static_cast<float>(x * Clods) / TurfSide, v = static_cast<float>(y * Clods) / TurfSide;
            float nearest = 9, second = 9, light = 0, gape = 0;
            for (int row = static_cast<int>(v) - 1; row <= static_cast<int>(v) + 1; ++row)
                for (int column = static_cast<int>(u) - 1; column <= static_cast<int>(u) + 1; ++column) {
                    const auto one = static_cast<std::size_t>((row + Clods) % Clods * Clods + (column + Clods) % Clods);
                    const float across = static_cast<float>(column) + middles[one].X - u, along = static_cast<float>(row) + middles[one].Y - v,
                                distance = across * across + along * along;
                    if (distance < nearest) light = lights[one], gape = gapes[one];
                    second = std::min(second, std::max(nearest, distance));
                    nearest = std::min(nearest, distance);
                }
            const float crack = std::sqrt(second) - std::sqrt(nearest);
            painter.At(x, y, 1) = static_cast<std::uint8_t>(255 * (crack < gape ? 0.32f : crack < 2 * gape ? light + 0.05f : light));
        }
    for (int i = 0; i < 900; ++i)
        painter.Blade(chance(0, TurfSide), chance(0, TurfSide), chance(0, 6), chance(1, 4), chance(0.6f, 1.4f), 1, chance(0.36f, 0.64f));
}

}

Engine::Ref<Engine::Texture> PictureOfTurf() {
    TurfPainter painter;
    Chance chance(11);
    for (int i = 0; i < 8000; ++i)
        painter.Blade(chance(0, TurfSide), chance(0, TurfSide), chance(-0.7f, 0.7f), chance(7, 15), 1.6f, 0, chance(0.25f, 0.75f));
    for (int i = 0; i < 2000; ++i)
        painter.Blade(chance(0, TurfSide), chance(0, TurfSide), (i % 2 ? 1.57f : 4.71f) + chance(-0.6f, 0.6f), chance(14, 40), chance(2, 5), 2,
                      chance(0, 1));
    paintClay(painter, chance);
    for (std::size_t i = 3; i < painter.Pixels.size(); i += 4) painter.Pixels[i] = 255;
    return std::make_shared<Engine::Texture>(TurfSide, TurfSide, std::move(painter.Pixels));
}

}
