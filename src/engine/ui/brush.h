#pragma once
#include "engine/render/painter.h"
#include "engine/render/picture_page.h"
#include "engine/ui/affine.h"

namespace Engine {

/// An image that can extend beyond its rect, such as a button with a shadow.
class WideSprite final : public Sprite {
public:
    Vector4 Beyond; // how far the image extends beyond the rect, in pixels of the image file: left, top, right, bottom
};

/// Collects the shapes drawn by the widgets of a canvas, and combines them into few draw calls. Reuses its lists in the next frame.
class Brush {
public:
    void Begin();
    void HandTo(Painter& painter) const;
    std::size_t Count() const { return _used; }
    const UiDraw& At(std::size_t index) const { return _sheets[index].Draw; }

    // Set by `Surface` before it draws a widget.
    Affine Place;     // from canvas units relative to the widget's pivot to pixels
    Box Clip;         // pixels
    Vector4 Fade; // x: upper edge; y: width of its fade; z: lower edge; w: width of its fade; in pixels
    float Scale = 1;  // pixels per canvas unit, without the scale of the widget and its ancestors
    float Alpha = 1;

    /// Selects the texture for the following shapes. The shapes must be inside `area`, in the units of `Place`.
    void Use(const Ref<const Texture>& picture, const Ref<const Material>& shading, Colour tint, const Box& area, bool isGlyphs = false);
    /// The area that an image covers when shown in `box`, including its shadow.
    static Box Reach(const Sprite& sprite, const Box& box);
    /// `above` and `below` multiply the tint at the upper and the lower edge.
    void Quad(const Box& box, Vector2 uvMin, Vector2 uvMax, Colour above = {}, Colour below = {});
    /// `corners` are in pixels.
    void Triangle(const Vector2 (&corners)[3], const Vector2 (&uvs)[3]);
    /// Draws a nine-slice image over `box` and shows only `part` of it (in the box's units). The borders keep their size, but shrink if the box is
    /// smaller than the image. If two opposite borders fill the whole image, they are scaled with the box, so that round ends stay round. `light`,
    /// 0..1: how much the right end is brightened.
    void Sliced(const Sprite& sprite, const Box& box, const Box& part, float light = 0);
    /// Draws an image over `box` and shows only `part` of it, with rounded corners and an antialiased edge.
    void Rounded(const Sprite& sprite, const Box& box, const Box& part, float radius);
    /// Draws a sector of the image, clockwise from the top; `share` is its share of the full circle, 0..1.
    void Sector(const Sprite& sprite, const Box& box, float share);

    /// Shapes drawn between `BeginMask` and `BeginHeld` form a mask. Shapes drawn until `EndMask` are visible only inside it. To remove the mask,
    /// draw the same shapes again between `EndMask` and `EndedMask`.
    void BeginMask();
    void BeginHeld();
    void EndMask();
    void EndedMask();

private:
    struct Sheet {
        UiDraw Draw;
        Box All;                // bounds of all parts
        std::vector<Box> Parts; // boxes of the shapes in this draw call; other draw calls may cover the space between them
        void Cover(const Box& part);
        bool Meets(const Box& box) const;
    };

    void corner(Vector2 pixel, Vector2 uv, Colour shade = {});

    std::vector<Sheet> _sheets;
    std::size_t _used = 0;
    UiDraw* _open = nullptr; // the draw call that receives the current shapes; null: these shapes are outside the clip rectangle
    Colour _tint;
    PicturePlace _from;
    UiDraw::Mask _masking = UiDraw::Mask::None;
    int _depth = 0;
};

}
