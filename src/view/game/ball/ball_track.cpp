/*
 * Draws a fading strip on the grass where a ball rolls. `OnLateFrame` drops expired points and
 * appends one for the ball's current place; `Draw` then rebuilds a single mesh from them. Both
 * rely on `_points` being oldest first and on the clock `_now`.
 */
#include "view/game/ball/ball_track.h"
#include "engine/core/app.h"
#include "engine/scene/template.h"
#include <algorithm>
#include <utility>

namespace View {

static const Engine::Components::Known<BallTrack> knownBallTrack("BallTrack");

using Engine::Vector3;

void BallTrack::OnLateFrame() {
    if (!Engine::Render::Current()) return; // only ever seen
    constexpr float Lies = 0.1f, Leaves = 0.3f; // metres above the ground
    _now += Engine::App::FrameSeconds();
    const Vector3 ball = _object.Parent().Position();
    // 1 up to 0.1 m and 0 from 0.3 m; at 0.2 m, 0.1 / 0.2 = 0.5.
    const float pressed = std::clamp((Leaves - ball.Y) / (Leaves - Lies), 0.f, 1.f);
    const double oldest = _now - _seconds;
    std::erase_if(_points, [oldest](const Point& point) { return point.Time < oldest; });
    _points.push_back({{ball.X, 0.035f, ball.Z}, _width / 2 * _object.ToWorld().Direction({1, 0, 0}).Length(), pressed, _now});
    if (const bool isRolling = pressed > 0; std::exchange(_isRolling, isRolling) != isRolling && _clippings.IsSet)
        isRolling ? _clippings->Play() : _clippings->Stop();
}

Engine::MeshDraw BallTrack::Draw() const {
    _mesh->Vertices.clear();
    _mesh->Indices.clear();
    ++_mesh->Change;
    Vector3 side;
    for (std::size_t i = 0; i < _points.size(); ++i) {
        const auto& point = _points[i];
        const Vector3 way = _points[std::min(i + 1, _points.size() - 1)].Place - _points[i > 0 ? i - 1 : 0].Place;
        // If the neighbouring points nearly coincide, the previous direction is kept, because a
        // tiny vector would give the strip an erratic side.
        if (way.Length() > 0.02f) side = Vector3{way.Z, 0, -way.X}.Normalised();
        const float seen = _tint->A * point.Pressed * (1 - static_cast<float>((_now - point.Time) / _seconds));
        const auto first = static_cast<std::uint32_t>(_mesh->Vertices.size());
        // The two outer vertices of each row are transparent, which softens the edges.
        for (const float across : {-1.f, -0.6f, 0.6f, 1.f})
            _mesh->Vertices.push_back(
                {point.Place + side * (across * point.Half), {0, 1, 0}, {}, _tint->WithAlpha(std::abs(across) < 1 ? seen : 0), 0});
        // Leaves a gap where both points were in the air. Their vertices are added anyway, so
        // `strip - 4` is always in the previous point's row.
        if (i == 0 || point.Pressed + _points[i - 1].Pressed <= 0) continue;
        for (std::uint32_t strip = first; strip < first + 3; ++strip)
            for (const auto corner : {strip - 4, strip, strip + 1, strip - 4, strip + 1, strip - 3}) _mesh->Indices.push_back(corner);
    }
    if (_mesh->Indices.empty()) return {};
    static const auto soft = [] {
        const auto material = std::make_shared<Engine::Material>();
        material->Look = "Soft";
        material->Set("_Farther", 20.f); // below the ball's light
        return material;
    }();
    Engine::MeshDraw draw;
    draw.Shape = _mesh;
    draw.Shading = soft;
    draw.Layer = _object.Layer();
    return draw;
}

}
