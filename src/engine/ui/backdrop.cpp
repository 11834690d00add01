#include "engine/ui/backdrop.h"
#include "engine/scene/template.h"
#include "engine/ui/brush.h"
#include "engine/ui/theme.h"

namespace Engine {

static const Components::Known<Backdrop> known("Backdrop");

void Backdrop::OnDraw(Rect& rect, Brush& brush) {
    const Box all = rect.Corners();
    const Vector2 size = all.Size();
    const float ground = all.Min.Y + size.Y * 0.21f, stand = size.Y * 0.14f;
    const auto put = [&](const char* name, const Box& box, Colour tint) {
        if (const auto sprite = Theme::Picture(name)) {
            brush.Use(sprite->Picture, Shading(), tint * Shown(), box);
            brush.Quad(box, sprite->UvMin, sprite->UvMax);
        }
    };
    put("Sky", all, {});
    const Colour light = Theme::ColourOf("mist").WithAlpha(0.34f), mast = Theme::ColourOf("dusk");
    for (const float side : {0.085f, 0.915f}) {
        const Vector2 lamps{all.Min.X + size.X * side, all.Max.Y - size.Y * 0.1f};
        put("Glow", {lamps - Vector2{900, 700}, lamps + Vector2{900, 700}}, light);
        put("White", {{lamps.X - 7, ground}, {lamps.X + 7, lamps.Y}}, mast);
        put("Lamps", {lamps - Vector2{100, 68}, lamps + Vector2{100, 68}}, {});
    }
    put("Crowd", {{all.Min.X, ground - 14}, {all.Max.X, ground + stand}}, {1, 1, 1, 0.85f});
    put("Ground", {all.Min, {all.Max.X, ground}}, {});
}

}
