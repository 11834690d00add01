#pragma once
#include "engine/render/gl_window.h"
#include "engine/render/mesh_drawer.h"
#include "engine/render/smooth_edges.h"
#include "engine/render/ui_drawer.h"

namespace Engine {

/// Paints each frame into a picture of its own, which then goes to the window.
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
    /// The last frame again, whether or not somebody will look: for what measures it.
    void Paint();
    bool HasWindow() const override { return !_window.IsHidden(); }

    /// Pictures and meshes in the graphics memory.
    std::size_t Uploaded() const { return _uploads.Count(); }

private:
    void resize(Vector2 size);
    void paint(const Ref<const LivePicture>& picture);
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
    PaintedTexture _picture, _figure; // the frame, and a live picture: a second one in the same frame would make each anew
    std::weak_ptr<const LivePicture> _figureOf;
    GLuint _masks = 0; // the stencil that canvases need
    std::vector<Ref<const LivePicture>> _live; // that canvases show in this frame
    std::optional<Gl::Program> _sweeping, _showing;
    GLuint _last = 0;                         // what is swept away; none: 0
    float _sweepSeconds = 0, _sweepingSeconds = 0, _sweptSeconds = 0; // asked for, its length, and so far
    float _time = 0;
    bool _isPainted = true;
    /// In the first frames that show a place: phones compile part of a look when it is drawn, and some do with what they have for a few frames.
    int _preparations = 10;
};

}
