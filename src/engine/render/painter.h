#pragma once
// Everything to be drawn in a frame, as plain data. Cameras, meshes and canvases pass it to the painter in the draw phase. A run without drawing has
// no painter.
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
    Colour Tint; // in meshes with bones, alpha is the roughness: 0: shiny; 1: matt, like cloth
    int Bone = 0; // index into MeshDraw::Bones; in meshes without bones, 1: moves like a flag in the wind
    int OtherBone = 0;
    float OtherShare = 0; // weight of `OtherBone`, 0..1
};

/// Triangles, clockwise when seen from outside.
struct Mesh {
    std::vector<MeshVertex> Vertices;
    std::vector<std::uint32_t> Indices;
    std::uint64_t Change = 0; // increase it after changing vertices, so that they are uploaded again
};

/// Maximum number of joints per mesh.
inline constexpr int MostJoints = 60;

struct MeshDraw {
    Ref<const Mesh> Shape;
    Ref<const Material> Shading; // null: look "Lit" without a texture
    Matrix4 Place;
    std::vector<Matrix4> Bones; // transforms of the joints, at most `MostJoints`; empty: a mesh without joints
    int Layer = 0;
    Colour Tint;
    bool CastsShadow = false; // true: the mesh casts a shadow on the ground
    Ref<const Mesh> ShadowShape; // casts the shadow instead of `Shape`, whose thin parts would leave gaps
    /// Maximum width of the dark outline in pixels; 0: none. Cameras that cover a small part of the screen draw no outlines.
    float Outline = 0;
};

/// Sky and haze.
struct Air {
    Colour Above{0.35f, 0.6f, 0.95f}, Horizon{0.8f, 0.9f, 1};
    float Clouds = 0.5f; // visibility of clouds, 0..1
    float Haze = 900;    // in metres; an object is half hidden at 0.5 (in valleys) to 0.7 times this distance
    Vector3 LowSun{};    // direction to a visible sun or moon, which is also reflected in water; 0: none
    bool HasLamps = false; // floodlights: near figures have a second shadow on the other side
};

/// The light of a frame. If several are added, the last one counts. With the default values, a white surface in the sun appears white.
struct Light {
    Vector3 Direction{-0.5f, -1, 0.6f};
    Colour Sun{0.7f, 0.67f, 0.6f}, Sky{0.36f, 0.4f, 0.46f}, Ground{0.17f, 0.2f, 0.15f};
    float Shadow = 0.4f;        // darkness of shadows, 0..1
    float ShadowHeight = 0.03f; // in metres; shadows are drawn at this height, just above the ground and its painted areas
    std::optional<Air> Over;    // unset: each camera's own sky, without clouds and haze
};

struct CameraDraw {
    Matrix4 View, Projection;
    Vector4 Area{0, 0, 1, 1}; // part of the screen: x, y from the lower left corner, width, height
    std::uint32_t Layers = ~0u;
    Colour Above{0.35f, 0.6f, 0.95f}, Horizon{0.8f, 0.9f, 1}; // colours of the sky
    int Order = 0;
};

struct UiVertex {
    Vector2 Position; // in pixels, from the lower left corner
    Vector2 Uv;
    Colour Tint;
};

/// A draw call of a canvas: triangles with one texture. Draw calls keep their order.
struct UiDraw {
    Ref<const Texture> Picture;  // null: shows only the tint
    bool IsGlyphs = false;       // true: the texture's red channel contains the coverage of letters
    Ref<const Material> Shading; // null: the default look
    std::vector<UiVertex> Vertices;
    std::vector<std::uint32_t> Indices;
    /// Clip rectangle in pixels: x, y, width, height. Negative width: the whole screen.
    Vector4 Clip{0, 0, -1, -1};
    /// Fades out at two edges. x: upper edge; y: width of its fade; z: lower edge; w: width of its fade. In pixels; all 0: no fade.
    Vector4 Fade;
    /// The shape of a mask is drawn twice: `Begin` increments the stencil buffer inside it, `End` decrements it. Draw calls in between are visible
    /// where the stencil equals `MaskDepth`.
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
    /// Copies the data, so the caller can reuse its lists.
    virtual void Add(const UiDraw& ui) = 0;
    virtual void End() = 0;
    /// Starts a wipe transition from the last frame to the new ones. It takes `seconds`, and needs one additional draw call per frame.
    virtual void Sweep([[maybe_unused]] float seconds) {}
    /// Returns the last frame as an image. Also works without a window.
    virtual Ref<Texture> Capture() = 0;
    /// The work needed for the last frame.
    struct Work {
        int Draws = 0, Triangles = 0; // draw calls and triangles of the 3D scene and of live pictures
        int CanvasDraws = 0;
    };
    virtual Work Painted() const { return {}; }
    /// False: frames are visible only if they are captured.
    virtual bool HasWindow() const { return false; }
};

namespace Render {
/// Null in a run without drawing.
Painter* Current();
/// Sets the painter for the following frames; null ends drawing.
void Use(Ref<Painter> painter);
/// Creates a painter for OpenGL ES, with a window or, if `isHidden`, without a display. Throws if this isn't possible.
Ref<Painter> NewPainter(const std::string& title, Vector2 size, bool isHidden);
}

}
