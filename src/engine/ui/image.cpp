/*
 * Draws a picture, or a plain rectangle, inside a widget's rect and can cut the widget's children
 * to the same shape. `OnArrange` decides whether cutting to the rect is enough. If not, `OnDraw`
 * paints the shape between `BeginMask` and `BeginHeld`, and `OnDrawn` paints it again between
 * `EndMask` and `EndedMask`. The visible image and both mask passes go through the same `paint`,
 * so their shapes agree.
 */
#include "engine/ui/image.h"
#include "engine/scene/template.h"
#include "engine/ui/brush.h"
#include "engine/ui/theme.h"
#include <cmath>

namespace Engine {

static const Components::Known<Image> knownImage("Image");

void Image::OnCreate() {
    if (!_picture.Get() && !_style->empty()) _picture = Theme::Picture(_style);
    if (!_back->empty()) _behind = Theme::Picture(_back);
}

void Image::paint(const Rect& rect, Brush& brush) const {
    const Sprite& sprite = _picture.Get() ? *_picture.Get() : *Theme::White();
    // An amount above 0 is mapped to `Begins`..1: with `Begins` 0.1, 0.5 becomes 0.55, while 0
    // stays 0.
    const float filled = Instead.value_or(_fill), fill = filled > 0 ? std::lerp(*_begins, 1.f, filled) : 0;
    Box box = rect.Corners();
    const Box shown = box;
    if (_isBust && sprite.Size.X > 0) {
        const Vector2 size = box.Size();
        // `Widest` must be at least 1, because std::clamp needs ordered bounds. Example: a 200x400
        // sprite in a 100x300 rect fills the height at width 150, but `Widest` 1.2 limits it to
        // 120x240.
        const float shape = sprite.Size.Y / sprite.Size.X, width = std::clamp(size.Y / shape, size.X, size.X * _widest), height = width * shape;
        if (!_hangs) box.Max.Y = std::min(box.Max.Y, box.Min.Y + height);
        box.Max.Y += height * _raised;
        box.Min.Y = box.Max.Y - height;
        box.Min.X -= (width - size.X) / 2;
        box.Max.X = box.Min.X + width;
    } else if (_keepsShape && sprite.Size.X > 0 && sprite.Size.Y > 0) {
        const Vector2 size = box.Size(), middle = box.Min + size / 2;
        const Vector2 half = sprite.Size * (std::min(size.X / sprite.Size.X, size.Y / sprite.Size.Y) / 2);
        box = {middle - half, middle + half};
    }
    box = Brush::Reach(sprite, box);
    brush.Use(sprite.Picture, Shading(), fill >= 1 && _fullTint.IsSet ? *_fullTint * faded() : Shown(), _isBust ? box.Common(shown) : box);
    if (_corners > 0) return brush.Rounded(sprite, box, _isBust ? box.Common(shown) : box, _corners);
    if (_fillKind == FillKind::Round && fill < 1) return brush.Sector(sprite, box, fill);
    Box part = box;
    const Vector2 size = box.Size() * fill;
    if (_fillKind == FillKind::Right) {
        part.Max.X = box.Min.X + size.X;
        // Keeps both ends of a bar round. Only if the bar is shorter than its two ends together, its right end is cut off.
        const float ends = box.Size().Y * (sprite.Border.X + sprite.Border.Z) / std::max(1.f, sprite.Size.Y);
        // With ends of 10 in a bar 200 long, a fill of 0.5 shortens the box to 100, while 0.02
        // gives a box of 10, of which 4 is visible.
        if (ends > 0) box.Max.X = std::min(box.Max.X, std::max(part.Max.X, box.Min.X + ends));
    }
    if (_fillKind == FillKind::Left) part.Min.X = box.Max.X - size.X;
    if (_fillKind == FillKind::Up) part.Max.Y = box.Min.Y + size.Y;
    if (_fillKind == FillKind::Down) part.Min.Y = box.Max.Y - size.Y;
    brush.Sliced(sprite, box, _isBust ? part.Common(shown) : part, _light);
}

void Image::OnArrange(Rect& rect) {
    if (!_isMask) return Widget::OnArrange(rect);
    rect.CutsChildren = true;
    // A full, upright rectangle without a picture is cut by the rect alone, which saves both mask
    // passes.
    rect.IsShaped = _picture.Get() || _fill < 1 || !rect.ToPixels().IsUpright();
}

void Image::OnDraw(Rect& rect, Brush& brush) {
    if (_behind) {
        const Box box = Brush::Reach(*_behind, rect.Corners());
        brush.Use(_behind->Picture, nullptr, _backTint->WithAlpha(_backTint->A * Shown().A), box);
        brush.Sliced(*_behind, box, box);
    }
    if (_isShown && Shown().A > 0) paint(rect, brush);
    if (!_isMask || !rect.IsShaped) return;
    brush.BeginMask();
    paint(rect, brush);
    brush.BeginHeld();
}

void Image::OnDrawn(Rect& rect, Brush& brush) {
    // Must match the condition in `OnDraw`, so that a mask is ended exactly when one was begun.
    if (!_isMask || !rect.IsShaped) return;
    brush.EndMask();
    paint(rect, brush);
    brush.EndedMask();
}

}
