#pragma once
#include "engine/render/gl_window.h"
#include "engine/render/mesh_drawer.h"
#include "engine/render/smooth_edges.h"
#include "engine/render/ui_drawer.h"

namespace Engine {

/// Draws each frame into a texture, and then the texture into the window.
class GlPainter final : public Painter {
public:
    GlPainter(const std::string& title, Vector2 size, bool isHidden);

    void Begin(Vector2 size) override;
    void Add(const CameraDraw& camera) override { _meshes.Add(camera); }
    void Add(MeshDraw mesh) override { _meshes.Add(std::move(mesh)); }
    void Add(const Light& light) override { _meshes.Add(light); }
    void Add(const UiDraw& ui) override;
    void End() override;
    void Sweep(float seconds) override { _sweepSeconds = seconds; }
    Ref<Texture> Capture() override;
    Work Painted() const override;
    /// Draws the last frame. Public only for benchmarks.
    void Paint();
    bool HasWindow() const override { return !_window.IsHidden(); }

    /// Number of textures and meshes in graphics memory.
    std::size_t Uploaded() const { return _uploads.Count(); }

private:
    void resize(Vector2 size);
    void paintLive(const Ref<const LivePicture>& picture);
    void keepLast();
    void dropLast();
    void drawLast();
    void cover() const;
    void show();

    GlWindow _window;
    Uploads _uploads;
    MeshDrawer _meshes;
    UiDrawer _ui;
    Vector2 _size;
    SmoothEdges _smooth;
    // `_picture`: render target of the frame. `_figure`: render target of live pictures; set up again for each of them if a frame shows several
    PaintedTexture _picture, _figure;
    std::weak_ptr<const LivePicture> _figureOf;
    GLuint _masks = 0; // the stencil buffer for the masks of canvases
    std::vector<Ref<const LivePicture>> _live; // live pictures shown by canvases in this frame
    std::optional<Gl::Program> _sweeping, _showing;
    GLuint _last = 0;                         // image of the previous screen during a transition; 0: no transition
    // in seconds. `_sweepSeconds`: requested transition; `_sweepingSeconds`: length of the current transition; `_sweptSeconds`: its elapsed time
    float _sweepSeconds = 0, _sweepingSeconds = 0, _sweptSeconds = 0;
    float _time = 0;
    bool _isPainted = true;
    /// Number of frames with a 3D scene that still call `Prepare`. Phones finish compiling a shader when it is first drawn, some only after a few
    /// frames.
    int _preparations = 10;
};

}
