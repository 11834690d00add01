#pragma once
#include "engine/render/gl_window.h"
#include "engine/render/mesh_drawer.h"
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
    struct Target {
        GLuint Frame = 0, Colour = 0, Depth = 0;
    };
    void resize(Vector2 size);
    void beginSmooth(GLsizei width, GLsizei height);
    void endSmooth(GLuint into, GLsizei width, GLsizei height);
    void paint(const Ref<const LivePicture>& picture);
    void keepLast();
    void dropLast();
    void drawLast();
    static void makeTarget(Target& target, GLsizei width, GLsizei height, GLsizei samples);

    GlWindow _window;
    Uploads _uploads;
    MeshDrawer _meshes;
    UiDrawer _ui;
    Vector2 _size;
    Target _picture, _smooth; // meshes are painted into `_smooth`, with several samples a pixel
    GLsizei _smoothWidth = 0, _smoothHeight = 0; // as large as has been needed
    std::vector<Ref<const LivePicture>> _live; // that canvases show in this frame
    GLuint _liveFrame = 0;
    std::optional<Gl::Program> _sweeping;
    GLuint _last = 0;                         // what is swept away; none: 0
    float _sweepSeconds = 0, _sweepingSeconds = 0, _sweptSeconds = 0; // asked for, its length, and so far
    float _time = 0;
    bool _isPainted = true;
};

}
