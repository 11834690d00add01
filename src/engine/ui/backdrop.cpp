/*
 * Draws a full-screen image and fades out its predecessor, or composes a cricket ground from theme
 * images if there is none. `SetPicture` with a path records the old image and the time; `OnDraw`
 * derives the fade from the uptime and drops the old image when it ends.
 */
#include "engine/ui/backdrop.h"
#include "engine/core/clock.h"
#include "engine/scene/assets.h"
#include "engine/scene/template.h"
#include "engine/ui/brush.h"
#include "engine/ui/theme.h"

namespace Engine {

static const Components::Known<Backdrop> knownBackdrop("Backdrop");

void Backdrop::OnCreate() {
    // Keeps an image that was set before creation.
    if (!_shown) SetPicture(_picture);
}

void Backdrop::SetPicture(const std::string& path) {
    _last = std::exchange(_shown, Assets::LoadNow<Sprite>(path));
    _since = Clock::Uptime();
}

/// Fills the box with the middle part of an image, without stretching the image.
static void cover(Brush& brush, const Sprite& picture, const Box& box) {
    const Vector2 size = box.Size(), whole = picture.UvMax - picture.UvMin;
    // The larger ratio fills both directions. A 100 x 100 image in a 200 x 100 box gets scale 2
    // and share (1, 0.5), so only the middle half of its rows is visible.
    const float scale = std::max(size.X / picture.Size.X, size.Y / picture.Size.Y);
    const Vector2 share{size.X / (picture.Size.X * scale), size.Y / (picture.Size.Y * scale)};
    const Vector2 middle = (picture.UvMin + picture.UvMax) / 2, half = whole * share / 2;
    brush.Quad(box, middle - half, middle + half);
}

void Backdrop::OnDraw(Rect& rect, Brush& brush) {
    const Box all = rect.Corners();
    const auto put = [&](const char* name, const Box& box, Colour tint) {
        if (const auto sprite = Theme::Picture(name)) {
            brush.Use(sprite->Picture, Shading(), tint * Shown(), box);
            brush.Quad(box, sprite->UvMin, sprite->UvMax);
        }
    };
    if (_shown) {
        brush.Use(_shown->Picture, Shading(), _tint * Shown(), all);
        cover(brush, *_shown, all);
        constexpr float Melts = 0.25f;
        const float gone = static_cast<float>(Clock::Uptime() - _since) / Melts;
        // Releases the old image after a quarter of a second, or at once if the same image was set
        // again.
        if (gone >= 1 || _last == _shown) _last = nullptr;
        if (!_last) return;
        // The old image lies on top and loses opacity: after 0.1 seconds `gone` is 0.4, which
        // leaves 60 % of the alpha.
        brush.Use(_last->Picture, Shading(), (_tint * Shown()).WithAlpha(Shown().A * (1 - gone)), all);
        cover(brush, *_last, all);
    } else {
        const Vector2 size = all.Size();
        // Y grows upwards. At a height of 1000, the ground ends at 210 and the crowd at 350 above
        // the lower edge.
        const float ground = all.Min.Y + size.Y * 0.21f, stand = size.Y * 0.14f;
        put("Sky", all, {});
        for (const float side : {0.085f, 0.915f}) {
            const Vector2 lamps{all.Min.X + size.X * side, all.Max.Y - size.Y * 0.1f};
            put("Glow", {lamps - Vector2{700, 500}, lamps + Vector2{700, 500}}, Theme::ColourOf("willow").WithAlpha(0.3f));
            put("White", {{lamps.X - 7, ground}, {lamps.X + 7, lamps.Y}}, Theme::ColourOf("dusk").WithAlpha(0.6f));
            put("Lamps", {lamps - Vector2{100, 68}, lamps + Vector2{100, 68}}, {});
        }
        put("Crowd", {{all.Min.X, ground - 14}, {all.Max.X, ground + stand}}, {});
        // Drawn last, so that it covers the lowest 14 units of the crowd and leaves no gap between
        // them.
        put("Ground", {all.Min, {all.Max.X, ground}}, {});
    }
}

}
