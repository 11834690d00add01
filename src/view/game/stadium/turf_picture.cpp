#include "view/game/stadium/turf_picture.h"
#include "logic/game/ball/pitch.h"
#include "view/game/stadium/stadium_building.h"
#include <algorithm>
#include <cmath>

namespace View {

namespace {

constexpr int TurfSide = 512; // width and height of the texture in pixels

struct TurfPainter {
    Engine::Bytes Pixels = Engine::Bytes(std::size_t(4) * TurfSide * TurfSide, 128);

    std::uint8_t& At(int x, int y, int part) { return Pixels[std::size_t(4) * ((y & (TurfSide - 1)) * TurfSide + (x & (TurfSide - 1))) + part]; }

    /// A blade of grass, thick at the bottom and pointed at the top. `Way`: its direction in radians; `Light`: its brightness, 0..1. The members are
    /// set in this order, which decides about the random numbers.
    struct Blade {
        float Light, Thick, Length, Way, Y, X;
    };
    void Draw(const Blade& blade, int part) {
        const auto [light, thick, length, way, y, x] = blade;
        const float alongX = std::sin(way), alongY = std::cos(way);
        for (float at = 0; at < length; at += 0.7f)
            for (float aside = -thick * (1 - at / length); aside <= thick * (1 - at / length); aside += 0.7f)
                At(static_cast<int>(x + at * alongX + aside * alongY), static_cast<int>(y + at * alongY - aside * alongX), part) =
                    static_cast<std::uint8_t>(std::clamp(light, 0.f, 1.f) * 255);
    }
};

/// Draws rolled clay: broad and fine lines along the pitch, and crumbs.
void paintClay(TurfPainter& painter, Chance& chance) {
    const auto place = [&] { return chance(0, TurfSide); };
    for (int i = 0; i < 60; ++i) painter.Draw({chance(0.47f, 0.53f), chance(3, 9), chance(200, 500), chance(-0.01f, 0.01f), place(), place()}, 1);
    for (int i = 0; i < 500; ++i) painter.Draw({chance(0.43f, 0.57f), 0.8f, chance(60, 260), chance(-0.02f, 0.02f), place(), place()}, 1);
    for (int i = 0; i < 700; ++i) painter.Draw({chance(0.38f, 0.62f), chance(0.6f, 1.2f), chance(1, 3), chance(0, 6), place(), place()}, 1);
}

}

Engine::Ref<Engine::Texture> PictureOfTurf() {
    TurfPainter painter;
    Chance chance(11);
    const auto place = [&] { return chance(0, TurfSide); };
    for (int i = 0; i < 8000; ++i) painter.Draw({chance(0.25f, 0.75f), 1.6f, chance(7, 15), chance(-0.7f, 0.7f), place(), place()}, 0);
    for (int i = 0; i < 90; ++i) { // tufts of dark and bright blades
        const float x = place(), y = place(), thick = chance(1.4f, 2.2f);
        for (int blade = -3; blade <= 3; ++blade)
            painter.Draw({blade % 2 ? chance(0.8f, 1) : 0.2f, thick, chance(10, 24), 0.3f * static_cast<float>(blade) + chance(-0.1f, 0.1f), y, x}, 0);
    }
    for (int i = 0; i < 2000; ++i)
        painter.Draw({chance(0, 1), chance(2, 5), chance(14, 40), (i % 2 ? 1.57f : 4.71f) + chance(-0.6f, 0.6f), place(), place()}, 2);
    paintClay(painter, chance);
    for (std::size_t i = 3; i < painter.Pixels.size(); i += 4) painter.Pixels[i] = 255;
    return std::make_shared<Engine::Texture>(TurfSide, TurfSide, std::move(painter.Pixels));
}

Engine::Ref<Engine::Texture> MapOfGround(const std::string& lanes, float boundary) {
    constexpr int Side = 256; // width and height of the map in pixels
    constexpr float Wide = 144, TwoLanes = 9.6f; // in metres; `Wide` must equal the value in ground.h
    // steepness of the edges between lanes; with softer edges, the 256 brightness steps would be visible close to the camera
    constexpr float Steep = 4;
    Engine::Bytes pixels;
    const auto add = [&pixels](float value) { pixels.push_back(static_cast<std::uint8_t>(std::lround(std::clamp(value, 0.f, 1.f) * 255))); };
    const auto metres = [](int pixel) { return ((static_cast<float>(pixel) + 0.5f) / Side - 0.5f) * Wide; };
    for (int row = 0; row < Side; ++row)
        for (int column = 0; column < Side; ++column) {
            const float x = metres(column), z = metres(row), aside = std::abs(x) - Logic::Pitch::HalfWidth, along = std::abs(z) - HalfPitch;
            const float out = std::hypot(std::max(aside, 0.f), std::max(along, 0.f)), beyond = std::hypot(x, z) - boundary;
            const float way = lanes == "along" ? x : lanes == "across" ? z : boundary * out / (out - beyond);
            add(0.5f + Steep * (std::abs(2 * (way / TwoLanes - std::floor(way / TwoLanes)) - 1) - 0.5f));
            add(1.3f * std::sin(0.9f * x + 2 * std::sin(0.37f * z)) * std::sin(0.7f * z + 2 * std::sin(0.43f * x)));
            add(0);
            add(1);
        }
    return std::make_shared<Engine::Texture>(Side, Side, std::move(pixels));
}

}
