#include "engine/ui/brush.h"
#include <array>
#include <cmath>

namespace Engine {

namespace {

/// Number of previous draw calls that a new shape can join. Earlier draw calls aren't checked.
constexpr std::size_t LookBack = 24;

/// A line that cuts a nine-slice image: its position in the box (`At`) and in the texture (`Uv`).
struct Cut {
    float At, Uv;
};
using Lines = std::array<Cut, 4>;

/// Clamps the lines to the visible part.
Lines cut(const Lines& whole, float low, float high) {
    if (low <= whole[0].At && high >= whole[3].At) return whole;
    Lines shown = whole;
    for (auto& [at, uv] : shown) {
        at = std::clamp(at, low, high);
        std::size_t piece = 0;
        while (piece < 2 && at > whole[piece + 1].At) ++piece;
        const Cut &from = whole[piece], &to = whole[piece + 1];
        uv = to.At > from.At ? std::lerp(from.Uv, to.Uv, (at - from.At) / (to.At - from.At)) : from.Uv;
    }
    return shown;
}

/// The scale of a nine-slice image's borders if the image is drawn in a box of this size.
float borderScale(Vector2 picture, Vector4 border, Vector2 box) {
    const Vector2 borders{border.X + border.Z, border.Y + border.W};
    float scale = std::min({1.f, box.X / picture.X, box.Y / picture.Y});
    if (borders.Y >= picture.Y) scale = box.Y / picture.Y;
    else if (borders.X >= picture.X) scale = box.X / picture.X;
    return std::min({scale, box.X / std::max(1.f, borders.X), box.Y / std::max(1.f, borders.Y)});
}

/// The texture coordinates at a point of the box in which the whole image is drawn.
Vector2 uvAt(const Sprite& sprite, const Box& box, Vector2 point) {
    const Vector2 size = box.Size();
    // Texture rows run downwards, canvas coordinates upwards.
    return {std::lerp(sprite.UvMin.X, sprite.UvMax.X, (point.X - box.Min.X) / size.X),
            std::lerp(sprite.UvMax.Y, sprite.UvMin.Y, (point.Y - box.Min.Y) / size.Y)};
}

}

void Brush::Sheet::Cover(const Box& part) {
    All = Parts.empty() ? part : All.Around(part);
    Parts.push_back(part);
}

bool Brush::Sheet::Meets(const Box& box) const {
    return All.Meets(box) && std::any_of(Parts.begin(), Parts.end(), [&](const Box& part) { return part.Meets(box); });
}

void Brush::Begin() {
    for (std::size_t i = 0; i < _used; ++i) {
        _sheets[i].Parts.clear();
        _sheets[i].Draw.Vertices.clear();
        _sheets[i].Draw.Indices.clear();
        _sheets[i].Draw.Picture.reset();
        _sheets[i].Draw.Shading.reset();
    }
    _from = {};
    _used = 0;
    _masking = UiDraw::Mask::None;
    _depth = 0;
}

void Brush::HandTo(Painter& painter) const {
    for (std::size_t i = 0; i < _used; ++i)
        if (!_sheets[i].Draw.Indices.empty()) painter.Add(_sheets[i].Draw);
}

void Brush::Use(const Ref<const Texture>& picture, const Ref<const Material>& shading, Colour tint, const Box& area, bool isGlyphs) {
    // The shape of a mask doesn't fade, because the painter ignores shapes with an alpha below 0.5.
    _tint = _masking == UiDraw::Mask::None ? tint.WithAlpha(tint.A * Alpha) : tint;
    _open = nullptr;
    const Box bounds = Around(Place, area);
    if (!bounds.Meets(Clip)) return;
    _from = PicturePlace::Of(picture);
    // Shapes that lie completely inside the clip rectangle need no clipping, so they can share a draw call.
    const Vector2 size = Clip.Size();
    const Vector4 clip = Clip.Common(bounds) == bounds ? UiDraw{}.Clip : Vector4{Clip.Min.X, Clip.Min.Y, size.X, size.Y};
    const bool isNearEdge = _masking == UiDraw::Mask::None && (bounds.Max.Y > Fade.X - Fade.Y || bounds.Min.Y < Fade.Z + Fade.W);
    const Vector4 fade = isNearEdge ? Fade : Vector4{};
    // Joins the earliest draw call with the same settings, unless a draw call in between overlaps this shape. The earliest is best, because then
    // later shapes on top of this shape can join early draw calls, too.
    Sheet* joined = nullptr;
    for (std::size_t i = _used; i > 0 && _used - i < LookBack; --i) {
        Sheet& sheet = _sheets[i - 1];
        const UiDraw& draw = sheet.Draw;
        if (draw.Masking != _masking || draw.MaskDepth != _depth) break;
        if (draw.Picture == _from.Picture && draw.IsGlyphs == isGlyphs && draw.Shading == shading && draw.Clip == clip && draw.Fade == fade)
            joined = &sheet;
        if (sheet.Meets(bounds)) break;
    }
    if (joined) {
        joined->Cover(bounds);
        _open = &joined->Draw;
        return;
    }
    if (_used == _sheets.size()) _sheets.emplace_back();
    Sheet& sheet = _sheets[_used++];
    UiDraw& draw = sheet.Draw;
    draw.Picture = _from.Picture;
    draw.IsGlyphs = isGlyphs;
    draw.Shading = shading;
    draw.Clip = clip;
    draw.Fade = fade;
    draw.Masking = _masking;
    draw.MaskDepth = _depth;
    sheet.Cover(bounds);
    _open = &draw;
}

Box Brush::Reach(const Sprite& sprite, const Box& box) {
    const auto* wide = dynamic_cast<const WideSprite*>(&sprite);
    if (!wide || wide->Beyond == Vector4{}) return box;
    const Vector4 beyond = wide->Beyond;
    const Vector2 size = sprite.Size - Vector2{beyond.X + beyond.Z, beyond.Y + beyond.W};
    const Vector4 border = sprite.Border;
    const float scale = borderScale(size, {border.X - beyond.X, border.Y - beyond.Y, border.Z - beyond.Z, border.W - beyond.W}, box.Size());
    return {box.Min - Vector2{beyond.X, beyond.W} * scale, box.Max + Vector2{beyond.Z, beyond.Y} * scale};
}

void Brush::corner(Vector2 pixel, Vector2 uv, Colour shade) { _open->Vertices.push_back({pixel, _from.UvMin + uv * _from.UvSize, _tint * shade}); }

void Brush::Quad(const Box& box, Vector2 uvMin, Vector2 uvMax, Colour above, Colour below) {
    if (!_open) return;
    const auto first = static_cast<std::uint32_t>(_open->Vertices.size());
    // Texture rows run downwards, canvas coordinates upwards.
    corner(Place(box.Min), {uvMin.X, uvMax.Y}, below);
    corner(Place({box.Max.X, box.Min.Y}), uvMax, below);
    corner(Place(box.Max), {uvMax.X, uvMin.Y}, above);
    corner(Place({box.Min.X, box.Max.Y}), uvMin, above);
    _open->Indices.insert(_open->Indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
}

void Brush::Triangle(const Vector2 (&corners)[3], const Vector2 (&uvs)[3]) {
    if (!_open) return;
    for (int i = 0; i < 3; ++i) {
        _open->Indices.push_back(static_cast<std::uint32_t>(_open->Vertices.size()));
        corner(corners[i], uvs[i]);
    }
}

void Brush::Sliced(const Sprite& sprite, const Box& box, const Box& part, float light) {
    if (!_open || part.IsEmpty()) return;
    const Vector4 border = sprite.Border;
    if (border == Vector4{}) { // no borders: a single quad
        const Vector2 low = uvAt(sprite, box, part.Min), high = uvAt(sprite, box, part.Max);
        return Quad(part, {low.X, high.Y}, {high.X, low.Y});
    }
    // Four cutting lines in each direction, with their texture coordinates.
    const float scale = borderScale(sprite.Size, border, box.Size());
    const Vector4 edge{border.X * scale, border.Y * scale, border.Z * scale, border.W * scale};
    const Vector2 uv = (sprite.UvMax - sprite.UvMin) * Vector2{1 / sprite.Size.X, 1 / sprite.Size.Y};
    const Lines columns = cut({{{box.Min.X, sprite.UvMin.X},
                                {box.Min.X + edge.X, sprite.UvMin.X + uv.X * border.X},
                                {box.Max.X - edge.Z, sprite.UvMax.X - uv.X * border.Z},
                                {box.Max.X, sprite.UvMax.X}}}, part.Min.X, part.Max.X);
    const Lines rows = cut({{{box.Min.Y, sprite.UvMax.Y},
                             {box.Min.Y + edge.W, sprite.UvMax.Y - uv.Y * border.W},
                             {box.Max.Y - edge.Y, sprite.UvMin.Y + uv.Y * border.Y},
                             {box.Max.Y, sprite.UvMin.Y}}}, part.Min.Y, part.Max.Y);
    const auto first = static_cast<std::uint32_t>(_open->Vertices.size());
    for (const auto& row : rows)
        for (const auto& column : columns) corner(Place({column.At, row.At}), {column.Uv, row.Uv});
    constexpr float Lit[] = {0, 0, 0.4f, 1}; // how much each column of corners is brightened, relative to `light`
    for (std::uint32_t i = 0; light > 0 && i < 16; ++i) {
        Colour& tint = _open->Vertices[first + i].Tint;
        tint = Colour::Mix(tint, {1, 1, 1, tint.A}, light * Lit[i % 4]);
    }
    for (std::uint32_t row = 0; row < 3; ++row)
        for (std::uint32_t column = 0; column < 3; ++column) {
            if (rows[row].At >= rows[row + 1].At || columns[column].At >= columns[column + 1].At) continue;
            const std::uint32_t lowerLeft = first + row * 4 + column;
            _open->Indices.insert(_open->Indices.end(), {lowerLeft, lowerLeft + 1, lowerLeft + 5, lowerLeft, lowerLeft + 5, lowerLeft + 4});
        }
}

void Brush::Rounded(const Sprite& sprite, const Box& box, const Box& part, float radius) {
    if (!_open || part.IsEmpty()) return;
    constexpr int Steps = 6; // segments per corner
    const Vector2 size = part.Size();
    radius = std::min({radius, size.X / 2, size.Y / 2});
    const auto first = static_cast<std::uint32_t>(_open->Vertices.size());
    const auto add = [&](Vector2 at, float alpha) { // the transparent edge lies half a pixel outside the box
        const Vector2 inside{std::clamp(at.X, box.Min.X, box.Max.X), std::clamp(at.Y, box.Min.Y, box.Max.Y)};
        corner(Place(at), uvAt(sprite, box, inside), {1, 1, 1, alpha});
    };
    add(part.Min + size / 2, 1);
    const float half = 0.5f / Scale; // half a pixel
    for (int corner = 0; corner < 4; ++corner)
        for (int step = 0; step <= Steps; ++step) {
            const float angle = (static_cast<float>(corner) + static_cast<float>(step) / Steps) * std::numbers::pi_v<float> / 2;
            const Vector2 centre{corner == 0 || corner == 3 ? part.Max.X - radius : part.Min.X + radius,
                                 corner < 2 ? part.Max.Y - radius : part.Min.Y + radius};
            const Vector2 way{std::cos(angle), std::sin(angle)};
            add(centre + way * (radius - half), 1);
            add(centre + way * (radius + half), 0);
        }
    constexpr std::uint32_t Count = 8 * (Steps + 1);
    for (std::uint32_t i = 0; i < Count; i += 2) {
        const std::uint32_t in = first + 1 + i, next = first + 1 + (i + 2) % Count;
        _open->Indices.insert(_open->Indices.end(), {first, in, next, in, in + 1, next + 1, in, next + 1, next});
    }
}

void Brush::Sector(const Sprite& sprite, const Box& box, float share) {
    if (box.IsEmpty()) return;
    const Vector2 half = box.Size() / 2, middle = box.Min + half;
    // Draws the sector as triangles that meet in the middle. A new triangle begins at each corner of the box; the last one ends at the sector's end.
    constexpr float Full = 2 * std::numbers::pi_v<float>;
    const float corner = std::atan2(half.X, half.Y);
    const float stops[] = {0, corner, Full / 2 - corner, Full / 2 + corner, Full - corner, Full};
    const auto edge = [&](float angle) {
        const Vector2 ray{std::sin(angle), std::cos(angle)};
        const float reach = std::min(half.X / std::max(1e-6f, std::abs(ray.X)), half.Y / std::max(1e-6f, std::abs(ray.Y)));
        return middle + ray * reach;
    };
    const auto uv = [&](Vector2 point) { return uvAt(sprite, box, point); };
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
