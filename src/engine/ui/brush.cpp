#include "engine/ui/brush.h"
#include <cmath>

namespace Engine {

namespace {

/// How far back a drawing looks for one of its kind that it may join.
constexpr std::size_t Reach = 12;

float lerp(float a, float b, float t) { return a + (b - a) * t; }

}

void Brush::Begin() {
    for (std::size_t i = 0; i < _used; ++i) {
        _sheets[i].Draw.Vertices.clear();
        _sheets[i].Draw.Indices.clear();
    }
    _used = 0;
    _masking = UiDraw::Mask::None;
    _depth = 0;
}

void Brush::HandTo(Painter& painter) const {
    for (std::size_t i = 0; i < _used; ++i)
        if (!_sheets[i].Draw.Indices.empty()) painter.Add(_sheets[i].Draw);
}

void Brush::Use(const Ref<const Texture>& picture, const Ref<const Material>& shading, Colour tint, bool isGlyphs) {
    if (_picture != picture) _picture = picture;
    if (_shading != shading) _shading = shading;
    _tint = tint;
    _isGlyphs = isGlyphs;
}

bool Brush::fits(const UiDraw& draw) const {
    const Vector2 size = Clip.Size();
    return draw.Picture == _picture && draw.IsGlyphs == _isGlyphs && draw.Shading == _shading &&
           draw.Clip == Vector4{Clip.Min.X, Clip.Min.Y, size.X, size.Y};
}

UiDraw& Brush::sheetFor(const Box& bounds) {
    for (std::size_t i = _used; i > 0 && _used - i < Reach; --i) {
        Sheet& sheet = _sheets[i - 1];
        if (sheet.Draw.Masking != _masking || sheet.Draw.MaskDepth != _depth) break;
        if (fits(sheet.Draw)) {
            sheet.Bounds = sheet.Bounds.Around(bounds);
            return sheet.Draw;
        }
        if (sheet.Bounds.Meets(bounds)) break;
    }
    if (_used == _sheets.size()) _sheets.emplace_back();
    Sheet& sheet = _sheets[_used++];
    const Vector2 size = Clip.Size();
    sheet.Draw.Picture = _picture;
    sheet.Draw.IsGlyphs = _isGlyphs;
    sheet.Draw.Shading = _shading;
    sheet.Draw.Clip = {Clip.Min.X, Clip.Min.Y, size.X, size.Y};
    sheet.Draw.Masking = _masking;
    sheet.Draw.MaskDepth = _depth;
    sheet.Bounds = bounds;
    return sheet.Draw;
}

void Brush::Quad(const Box& box, Vector2 uvMin, Vector2 uvMax) {
    const Box bounds = Around(Place, box);
    if (!bounds.Meets(Clip)) return;
    UiDraw& draw = sheetFor(bounds);
    const auto first = static_cast<std::uint32_t>(draw.Vertices.size());
    // Rows of a picture run down, the canvas up.
    corner(draw, Place(box.Min), {uvMin.X, uvMax.Y});
    corner(draw, Place({box.Max.X, box.Min.Y}), uvMax);
    corner(draw, Place(box.Max), {uvMax.X, uvMin.Y});
    corner(draw, Place({box.Min.X, box.Max.Y}), uvMin);
    for (const int i : {0, 1, 2, 0, 2, 3}) draw.Indices.push_back(first + i);
}

void Brush::Triangle(const Vector2 (&corners)[3], const Vector2 (&uvs)[3]) {
    Box bounds{corners[0], corners[0]};
    for (const Vector2 c : corners) bounds = bounds.Around({c, c});
    UiDraw& draw = sheetFor(bounds);
    for (int i = 0; i < 3; ++i) {
        draw.Indices.push_back(static_cast<std::uint32_t>(draw.Vertices.size()));
        corner(draw, corners[i], uvs[i]);
    }
}

void Brush::Sliced(const Sprite& sprite, const Box& box, const Box& part) {
    const Vector2 size = box.Size();
    const Vector4 border = sprite.Border;
    // A box smaller than its borders shrinks them.
    const float across = border.X + border.Z > 0 ? std::min(1.f, size.X / (border.X + border.Z)) : 0;
    const float along = border.Y + border.W > 0 ? std::min(1.f, size.Y / (border.Y + border.W)) : 0;
    const float x[] = {box.Min.X, box.Min.X + border.X * across, box.Max.X - border.Z * across, box.Max.X};
    const float y[] = {box.Min.Y, box.Min.Y + border.W * along, box.Max.Y - border.Y * along, box.Max.Y};
    const Vector2 uv = sprite.UvMax - sprite.UvMin, pixels{std::max(1.f, sprite.Size.X), std::max(1.f, sprite.Size.Y)};
    const float u[] = {sprite.UvMin.X, sprite.UvMin.X + uv.X * border.X / pixels.X, sprite.UvMax.X - uv.X * border.Z / pixels.X, sprite.UvMax.X};
    const float v[] = {sprite.UvMax.Y, sprite.UvMax.Y - uv.Y * border.W / pixels.Y, sprite.UvMin.Y + uv.Y * border.Y / pixels.Y, sprite.UvMin.Y};
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            const Box whole{{x[column], y[row]}, {x[column + 1], y[row + 1]}};
            if (whole.IsEmpty()) continue;
            const Box shown = whole.Common(part);
            if (shown.IsEmpty()) continue;
            const auto uAt = [&](float at) { return lerp(u[column], u[column + 1], (at - whole.Min.X) / whole.Size().X); };
            const auto vAt = [&](float at) { return lerp(v[row], v[row + 1], (at - whole.Min.Y) / whole.Size().Y); };
            Quad(shown, {uAt(shown.Min.X), vAt(shown.Max.Y)}, {uAt(shown.Max.X), vAt(shown.Min.Y)});
        }
}

void Brush::Round(const Sprite& sprite, const Box& box, float share) {
    const Vector2 half = box.Size() / 2, middle = box.Min + half;
    // Rays at the corners and at the end, each cut at the box's edge.
    constexpr float Full = 2 * std::numbers::pi_v<float>;
    const float corner = std::atan2(half.X, half.Y);
    const float stops[] = {0, corner, Full / 2 - corner, Full / 2 + corner, Full - corner, Full};
    const auto edge = [&](float angle) {
        const Vector2 ray{std::sin(angle), std::cos(angle)};
        const float reach = std::min(half.X / std::max(1e-6f, std::abs(ray.X)), half.Y / std::max(1e-6f, std::abs(ray.Y)));
        return middle + ray * reach;
    };
    const auto uv = [&](Vector2 p) {
        const Vector2 at = (p - box.Min) * Vector2{1 / box.Size().X, 1 / box.Size().Y};
        return Vector2{lerp(sprite.UvMin.X, sprite.UvMax.X, at.X), lerp(sprite.UvMax.Y, sprite.UvMin.Y, at.Y)};
    };
    if (box.IsEmpty()) return;
    const float end = share * Full;
    for (int i = 0; i < 5 && stops[i] < end; ++i) {
        const Vector2 from = edge(stops[i]), to = edge(std::min(end, stops[i + 1]));
        Triangle({Place(middle), Place(from), Place(to)}, {uv(middle), uv(from), uv(to)});
    }
}

void Brush::BeginMask() { _masking = UiDraw::Mask::Begin; }

void Brush::BeginHeld() {
    _masking = UiDraw::Mask::None;
    ++_depth;
}

void Brush::EndMask() { _masking = UiDraw::Mask::End; }

void Brush::EndedMask() {
    _masking = UiDraw::Mask::None;
    --_depth;
}

}
