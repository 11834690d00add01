#pragma once
#include "engine/render/painter.h"
#include "engine/render/picture_page.h"
#include "engine/ui/affine.h"

namespace Engine {

/// A picture that reaches beyond the rect in which it is shown, such as a button with its shadow.
class WideSprite final : public Sprite {
public:
    Vector4 Beyond; // pixels: left, top, right, bottom
};

/// Collects what the widgets of one canvas draw, in as few drawings as their overlaps allow. Keeps its lists from frame to frame.
class Brush {
public:
    void Begin();
    void HandTo(Painter& painter) const;
    std::size_t Count() const { return _used; }
    const UiDraw& At(std::size_t index) const { return _sheets[index].Draw; }

    // Set by the canvas for each widget.
    Affine Place;     // canvas units of the widget, seen from its pivot, to pixels
    Box Clip;         // pixels
    Vector4 Fade; // as in `UiDraw`
    float Scale = 1;  // pixels of a canvas unit, without the widget's own scaling
    float Alpha = 1;

    /// What follows is drawn with this picture and stays within `area`, in the units of `Place`.
    void Use(const Ref<const Texture>& picture, const Ref<const Material>& shading, Colour tint, const Box& area, bool isGlyphs = false);
    /// Where a picture is drawn that is shown in `box`: its shadow lies beyond.
    static Box Reach(const Sprite& sprite, const Box& box);
    /// From one shade of its tint above to another below.
    void Quad(const Box& box, Vector2 uvMin, Vector2 uvMax, Colour above = {}, Colour below = {});
    /// Corners in pixels.
    void Triangle(const Vector2 (&corners)[3], const Vector2 (&uvs)[3]);
    /// A whole picture over `box`: its borders keep their size, `part` of it (in the box's units) is shown. All of it shrinks to fit a smaller
    /// box, and a picture whose borders meet in one direction grows with the box in that direction, so that round ends stay round.
    /// Its right end is lighter by `light`, 0..1.
    void Sliced(const Sprite& sprite, const Box& box, const Box& part, float light = 0);
    /// The `part` that is shown of a picture over `box`, without its corners, which are cut off round. Its edge is soft, a pixel wide.
    void Rounded(const Sprite& sprite, const Box& box, const Box& part, float radius);
    /// A slice of the box around its middle, clockwise from above; `share` 0..1.
    void Round(const Sprite& sprite, const Box& box, float share);

    /// What is drawn until `BeginHeld` is the shape of a mask; then, until `EndMask`, only what lies inside is shown. `EndMask` draws the
    /// shape once more.
    void BeginMask();
    void BeginHeld();
    void EndMask();
    void EndedMask();

private:
    struct Sheet {
        UiDraw Draw;
        Box All;                // around the parts
        std::vector<Box> Parts; // what was drawn on it: between them there is room for others
        void Cover(const Box& part);
        bool Meets(const Box& box) const;
    };

    void corner(Vector2 pixel, Vector2 uv, Colour shade = {});

    std::vector<Sheet> _sheets;
    std::size_t _used = 0;
    UiDraw* _open = nullptr; // none: out of sight
    Colour _tint;
    PicturePlace _from;
    UiDraw::Mask _masking = UiDraw::Mask::None;
    int _depth = 0;
};

}
