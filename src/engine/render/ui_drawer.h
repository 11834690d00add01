#pragma once
#include "engine/render/uploads.h"

namespace Engine {

/// Draws the canvases of a frame.
class UiDrawer {
public:
    explicit UiDrawer(Uploads& uploads);
    /// Adds an invisible greyed triangle, so that its shader is compiled early. Otherwise, greying the opponent's paused picture would delay a frame
    /// while a ball is in the air.
    void Prepare();
    void Begin();
    void Add(const UiDraw& draw);
    /// Draws into the current framebuffer, which needs a stencil buffer for masks.
    void Draw(Vector2 screen);
    /// Number of draw calls in the last frame.
    int Draws() const { return _draws; }

private:
    struct Look;
    struct Batch {
        Ref<const Texture> Picture;
        const Look* How;
        Vector4 Clip, Fade;
        UiDraw::Mask Masking;
        int MaskDepth;
        std::size_t First, Count;
    };
    struct Ready {
        Gl::Program Shaders;
        GLint Screen, Fade;
    };
    static const Look& lookFor(const UiDraw& draw);
    const Ready& programFor(const Look& look, bool isMask, bool fades);
    static void testMask(const Batch& batch);

    Uploads& _uploads;
    std::map<std::tuple<const Look*, bool, bool>, Ready> _programs;
    std::vector<UiVertex> _vertices;
    std::vector<std::uint32_t> _indices;
    std::vector<Batch> _batches;
    GLuint _array = 0, _vertexBuffer = 0, _indexBuffer = 0;
    int _draws = 0, _uncounted = 0;
};

}
