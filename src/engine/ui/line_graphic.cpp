/*
 * Draws a line of a given thickness through a list of points, optionally dashed, and finds
 * positions along a Bezier path by distance travelled. The line is a strip of quads, two triangles
 * each, whose neighbours share their corners so that the joints stay closed. The path keeps a
 * table of summed step lengths, which `At` rebuilds if the points have changed since it was
 * measured.
 */
#include "engine/ui/line_graphic.h"
#include "engine/scene/template.h"
#include "engine/ui/brush.h"
#include "engine/ui/theme.h"

namespace Engine {

static const Components::Known<LineGraphic> knownLineGraphic("LineGraphic");
static const Components::Known<BezierPath> pathKnown("BezierPath");

void LineGraphic::OnDraw(Rect&, Brush& brush) {
    const std::vector<Vector2>& points = _points;
    if (points.size() < 2) return;
    const Sprite& white = *Theme::White();
    Box area{points[0], points[0]};
    for (const Vector2 point : points) area = area.Around({point, point});
    const Vector2 half = Vector2{_thickness, _thickness} / 2;
    brush.Use(white.Picture, Shading(), Shown(), {area.Min - half, area.Max + half});
    const auto direction = [&](std::size_t from, std::size_t to) {
        const Vector2 way = points[to] - points[from];
        const float length = way.Length();
        // Coincident points give a zero vector instead of a division by zero.
        return length > 0 ? way / length : Vector2{};
    };
    // A mitre joint at each point, of limited length.
    const auto edge = [&](std::size_t i) {
        // At the first and last point both directions are those of the only adjoining segment, so
        // the line ends are cut square.
        const Vector2 in = direction(i > 0 ? i - 1 : 0, std::max<std::size_t>(i, 1)),
                      out = direction(std::min(i, points.size() - 2), std::min(i + 1, points.size() - 1));
        const Vector2 mean = in + out;
        const float length = mean.Length();
        // Straight on, the sum has length 2 and the offset is half the thickness; at a right angle
        // it is 1.41 and the offset grows to 0.71 of the thickness. The 0.8 limits it to 1.25. If
        // the line turns straight back, the sum is almost zero and has no usable direction.
        return length > 0.01f ? Vector2{-mean.Y, mean.X} * (_thickness / length / std::max(length, 0.8f)) : Vector2{-in.Y, in.X} * (_thickness / 2);
    };
    Vector2 side = edge(0);
    float passed = 0;
    for (std::size_t i = 0; i + 1 < points.size(); ++i) {
        const Vector2 next = edge(i + 1);
        // A segment is drawn or left out as a whole, depending on the distance at its start: with
        // a dash of 10, one starting at 12 is a gap and one at 20 is drawn. Even dashes therefore
        // need points closer together than the dash.
        const bool isGap = _dash > 0 && static_cast<int>(passed / _dash) % 2 == 1;
        passed += (points[i + 1] - points[i]).Length();
        if (isGap) {
            side = next;
            continue;
        }
        const Vector2 a = brush.Place(points[i] + side), b = brush.Place(points[i] - side);
        const Vector2 c = brush.Place(points[i + 1] - next), d = brush.Place(points[i + 1] + next);
        brush.Triangle({a, b, c}, {white.UvMin, white.UvMin, white.UvMin});
        brush.Triangle({a, c, d}, {white.UvMin, white.UvMin, white.UvMin});
        side = next;
    }
}

// ---- paths

static Vector2 curveAt(const Vector2* p, float t) {
    const float s = 1 - t;
    return p[0] * (s * s * s) + p[1] * (3 * s * s * t) + p[2] * (3 * s * t * t) + p[3] * (t * t * t);
}

constexpr int StepsOfAPiece = 24;

void BezierPath::measure() const {
    _measured = _points;
    _lengths.assign(1, 0);
    // Neighbouring pieces share an end point, so 7 points make 2 pieces and 49 lengths. Points
    // that don't complete a piece are ignored.
    for (std::size_t piece = 0; piece + 3 < _measured.size(); piece += 3)
        for (int i = 1; i <= StepsOfAPiece; ++i) {
            const Vector2 way = curveAt(&_measured[piece], static_cast<float>(i) / StepsOfAPiece) -
                                curveAt(&_measured[piece], static_cast<float>(i - 1) / StepsOfAPiece);
            _lengths.push_back(_lengths.back() + way.Length());
        }
}

Vector2 BezierPath::At(float share) const {
    if (_points->empty()) return {};
    if (_lengths.empty() || _measured != *_points) measure();
    const float wanted = std::clamp(share, 0.f, 1.f) * _lengths.back();
    // The first length is 0, so the step is at least 1. The length found is greater than the
    // wanted one and the length before it isn't, so the division below never gets a zero, even if
    // some steps have no length.
    const auto step = static_cast<std::size_t>(std::upper_bound(_lengths.begin(), _lengths.end(), wanted) - _lengths.begin());
    // Reached at the end of the path, where the last point of the last full piece is returned, or
    // with fewer than 4 points, where it is the first point.
    if (step >= _lengths.size()) return _lengths.size() > 1 ? _measured[(_lengths.size() - 1) / StepsOfAPiece * 3] : _measured[0];
    const float part = (wanted - _lengths[step - 1]) / (_lengths[step] - _lengths[step - 1]);
    const std::size_t piece = (step - 1) / StepsOfAPiece;
    // Step 30 with part 0.5 lies in piece 1, at t = 5.5 / 24.
    const float t = (static_cast<float>((step - 1) % StepsOfAPiece) + part) / StepsOfAPiece;
    return curveAt(&_measured[piece * 3], t);
}

}
