#pragma once
#include "engine/render/gl.h"
#include <GLES2/gl2ext.h>

namespace Engine {

/// A texture used as a render target. It has up to two framebuffers, with and without multisampling, because some phones render incorrectly if a
/// texture is attached to the same framebuffer in both ways.
struct PaintedTexture {
    GLuint Texture = 0;
    GLsizei Width = 0, Height = 0;
    GLuint Frame = 0; // without multisampling: for canvases and for reading
    GLuint SmoothFrame = 0, Depth = 0; // with multisampling in on-chip memory: for meshes

    void FreeSmooth();
    /// Deletes the framebuffers, which would keep the texture in memory.
    void Free();
};

/// Antialiasing: renders meshes with several samples per pixel and resolves them into the texture. There are two methods:
/// - Nearly all phones render directly into the texture and keep the samples in on-chip memory (GL_EXT_multisampled_render_to_texture).
/// - On other phones, or if the driver rejects this method, the samples are in a separate buffer, which is copied into the texture. This buffer is
/// large, and must be written and read in each frame.
class SmoothEdges {
public:
    SmoothEdges();
    /// Makes `painted` use this texture, and binds its `Frame`.
    void Use(PaintedTexture& painted, GLuint texture, GLsizei width, GLsizei height) const;
    /// Clears the texture and starts rendering into it. Don't bind another framebuffer before `End`.
    void Begin(PaintedTexture& texture);
    void End(const PaintedTexture& texture);
    /// Frees the separate buffer. The next `Begin` creates it in the size needed.
    void Free();

private:
    bool paintOn(PaintedTexture& texture) const;
    void paintBeside(const PaintedTexture& texture);

    // null: the driver lacks the extension or has rejected it, so the separate buffer is used
    PFNGLFRAMEBUFFERTEXTURE2DMULTISAMPLEEXTPROC _attach = nullptr;
    PFNGLRENDERBUFFERSTORAGEMULTISAMPLEEXTPROC _store = nullptr;
    GLuint _frame = 0, _colour = 0, _depth = 0; // the separate buffer
    GLsizei _width = 0, _height = 0;
};

}
