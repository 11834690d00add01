#include "view/game/stadium/outfield_crest.h"
#include "view/game/stadium/stadium.h"
#include "view/game/stadium/stadium_building.h"
#include "view/game/stadium/stadium_references.h"

namespace View {

namespace {

constexpr float Low = 0.012f, Layer = 0.006f; // in metres: height above the grass, and distance between the layers of the drawing

/// Draws on an imaginary vertical plane in front of the camera behind the batter, and projects the drawing onto the ground. A unit is half the
/// crest's height.
struct CrestPainter {
    Engine::MeshBuilder& Builder;
    float Side; // -1: left crest in the camera's image; 1: right crest
    float Height = Low;

    /// Adds a quad. Because of the texture coordinate u = 2, the look "Ground" shows it only from behind the batter. From above, the crest would look
    /// like long spikes.
    void Face(Vector3 a, Vector3 b, Vector3 c, Vector3 d) const { Builder.Face(a, b, c, d, {2, 2}, {2, 2}); }
    Vector3 At(Vector2 point) const {
        // relative to the distance from the camera; `Lies`: how much narrower the upper part is
        constexpr float Aside = 0.295f, Below = 0.154f, Tall = 0.05f, Wide = 0.066f, Lies = 0.16f;
        constexpr Vector3 eye = StadiumSceneReferences::BattingEye;
        const float away = eye.Y / (Below - Tall * point.Y);
        return {-(Side * Aside + Wide * point.X * (1 - Lies * point.Y)) * away, Height, eye.Z - away - Stadium::Middle};
    }
    void Fill(const std::vector<Vector2>& outline, Vector2 middle) const { // clockwise
        for (std::size_t i = 0; i < outline.size(); ++i) {
            const Vector3 next = At(outline[(i + 1) % outline.size()]);
            Face(At(middle), At(outline[i]), next, next);
        }
    }
    void Bar(float left, float right, float low, float high) const {
        Face(At({left, low}), At({left, high}), At({right, high}), At({right, low}));
    }
    /// A leaf, pointed at both ends.
    void Leaf(Vector2 foot, float turn, float length, float wide) const {
        const Vector2 along{std::sin(turn), std::cos(turn)}, aside{along.Y, -along.X};
        const auto at = [&](float up, float out) { return foot + along * (up * length) + aside * (out * wide); };
        Fill({at(0, 0), at(0.3f, -0.8f), at(0.55f, -1), at(0.8f, -0.6f), at(1, 0), at(0.8f, 0.6f), at(0.55f, 1), at(0.3f, 0.8f)}, at(0.5f, 0));
    }
};

std::vector<Vector2> shield(float size) {
    std::vector<Vector2> outline;
    const std::vector<Vector2> right{{0, 1},          {0.4f, 0.9f},   {0.84f, 0.92f}, {0.84f, 0.1f},
                                     {0.74f, -0.32f}, {0.5f, -0.68f}, {0.24f, -0.9f}, {0, -1.04f}};
    for (const Vector2 point : right) outline.push_back(point * size);
    for (std::size_t i = right.size() - 2; i > 0; --i) outline.push_back(Vector2{-right[i].X, right[i].Y} * size);
    return outline;
}

}

void MowCrests(Engine::MeshBuilder& b) {
    constexpr Colour Light{0.63f, 0.6f, 0.9f, 0.85f}, Dark{0.28f, 0.33f, 0.30f, 0.85f}; // factors for the grass's colour; 0.5 leaves it unchanged
    b.Place = {};
    for (const float side : {-1.f, 1.f}) {
        CrestPainter painter{b, side};
        b.Tint = Light;
        painter.Fill(shield(1), {});
        for (const float branch : {-1.f, 1.f})
            for (int i = 0; i < 6; ++i) { // leaves around the shield, from bottom to top
                const float turn = (162 - 22 * static_cast<float>(i)) * DegreesToRadians;
                const Vector2 foot{branch * 1.34f * std::sin(turn), 1.06f * std::cos(turn) + 0.06f};
                painter.Leaf(foot, branch * (turn - 1.9f), 0.46f, 0.11f);
                painter.Leaf(foot, branch * (turn - 0.9f), 0.42f, 0.1f);
            }
        painter.Height += Layer;
        b.Tint = Dark;
        painter.Fill(shield(0.86f), {});
        painter.Height += Layer;
        b.Tint = Light;
        for (const float stump : {-0.34f, 0.f, 0.34f}) painter.Bar(stump - 0.09f, stump + 0.09f, -0.46f, 0.42f);
        for (const float bail : {-0.43f, 0.03f}) painter.Bar(bail, bail + 0.4f, 0.47f, 0.6f);
    }
}

}
