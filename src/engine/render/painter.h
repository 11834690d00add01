#pragma once
// What a frame asks the screen to draw, as plain data. The scene's cameras, meshes and canvases hand it over in the draw phase; a painter
// turns it into a picture. A run without drawing has no painter, and nobody collects anything.
#include "engine/core/event.h"
#include "engine/core/maths.h"
#include "engine/core/picture.h"
#include "engine/render/material.h"
#include <cstdint>
#include <optional>
#include <vector>

namespace Engine {

struct MeshVertex {
    Vector3 Position, Normal;
    Vector2 Uv;
    Colour Tint; // a jointed mesh is never clear: there its alpha tells how rough a point is, from what mirrors a lamp to cloth
    int Bone = 0; // index into MeshDraw::Bones
    int OtherBone = 0;
    float OtherShare = 0; // 0..1: how far the vertex goes with the other one
};

/// Triangles, made once and drawn often. Clockwise seen from outside.
struct Mesh {
    std::vector<MeshVertex> Vertices;
    std::vector<std::uint32_t> Indices;
    std::uint64_t Change = 0; // raise it after changing the vertices, as trails do each frame
};

struct MeshDraw {
    Ref<const Mesh> Shape;
    Ref<const Material> Shading; // none: plain lit
    Matrix4 Place;
    std::vector<Matrix4> Bones; // at most 60; empty: one piece
    int Layer = 0;
    Colour Tint;
    bool CastsShadow = false; // on the ground
    Ref<const Mesh> ShadowShape; // casts it instead of `Shape`: what is thin would leave slits
    /// A dark line round it, in pixels, where a camera has room for such; none: 0.
    float Outline = 0;
};

/// What lies over a place and before all that is far.
struct Air {
    Colour Above{0.35f, 0.6f, 0.95f}, Horizon{0.8f, 0.9f, 1};
    float Clouds = 0.5f; // how well they are seen, 0..1
    float Haze = 900;    // metres; half of a thing is lost after 0.5 (in valleys) to 0.7 of them
    Vector3 LowSun{};    // the way to a sun that is seen, with a path of glitter in the water; none: 0
    bool HasLamps = false; // what is jointed and near has a second shadow, to the other side
};

/// One a frame: the last one handed over counts. What is white stands white where sun and sky meet it.
struct Light {
    Vector3 Direction{-0.5f, -1, 0.6f};
    Colour Sun{0.7f, 0.67f, 0.6f}, Sky{0.36f, 0.4f, 0.46f}, Ground{0.17f, 0.2f, 0.15f};
    float Shadow = 0.4f;        // how dark, 0..1
    float ShadowHeight = 0.03f; // of the ground that they fall on, with all that is painted on it
    std::optional<Air> Over;    // none: each camera's own sky, without clouds and haze
};

struct CameraDraw {
    Matrix4 View, Projection;
    Vector4 Area{0, 0, 1, 1}; // of the screen: x, y from the lower left, width, height
    std::uint32_t Layers = ~0u;
    Colour Above{0.35f, 0.6f, 0.95f}, Horizon{0.8f, 0.9f, 1}; // the sky behind everything
    int Order = 0;
};

struct UiVertex {
    Vector2 Position; // pixels from the lower left
    Vector2 Uv;
    Colour Tint;
};

/// Triangles of one picture, drawn in the order handed over.
struct UiDraw {
    Ref<const Texture> Picture;  // none: plain
    bool IsGlyphs = false;       // the picture's red is the letters' cover
    Ref<const Material> Shading; // none: the normal look
    std::vector<UiVertex> Vertices;
    std::vector<std::uint32_t> Indices;
    /// Cut to this part of the screen in pixels: x, y, width, height. Negative width: whole screen.
    Vector4 Clip{0, 0, -1, -1};
    /// It fades away towards an upper edge, over so many pixels, and towards a lower one. None: 0.
    Vector4 Fade;
    /// A mask's own shape raises the stencil inside it; what it holds is drawn where the stencil has that depth; the shape again ends it.
    enum class Mask { None, Begin, End } Masking = Mask::None;
    int MaskDepth = 0;
};

class Painter {
public:
    virtual ~Painter() = default;
    virtual void Begin(Vector2 size) = 0;
    virtual void Add(const CameraDraw& camera) = 0;
    virtual void Add(MeshDraw mesh) = 0;
    virtual void Add(const Light& light) = 0;
    /// Read at once: the caller keeps the lists and fills them again next frame.
    virtual void Add(const UiDraw& ui) = 0;
    virtual void End() = 0;
    /// A slanting edge of light sweeps the last frame off what comes from now on. It takes one draw, however much lay there.
    virtual void Sweep([[maybe_unused]] float seconds) {}
    /// The last finished frame, with a window or without.
    virtual Ref<Texture> Capture() = 0;
    /// What it took to paint the last frame.
    struct Work {
        int Draws = 0, Triangles = 0; // of what the cameras see
        int CanvasDraws = 0;
    };
    virtual Work Painted() const { return {}; }
    /// False when nobody sees the frames unless they are captured.
    virtual bool HasWindow() const { return false; }
};

namespace Render {
/// None in a run without drawing.
Painter* Current();
/// From now on each frame begins and ends with it; none ends the drawing.
void Use(Ref<Painter> painter);
/// Draws with OpenGL ES, in a window or, hidden, without any display. Throws when there is no way to draw. The host makes it.
Ref<Painter> NewPainter(const std::string& title, Vector2 size, bool isHidden);
}

}
