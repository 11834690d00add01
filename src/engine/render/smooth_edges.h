#pragma once
#include "engine/render/gl.h"
#include <GLES2/gl2ext.h>

namespace Engine {

/// A texture on which is painted. Some phones spoil one that is attached now with several samples a pixel and now with one, so it has a framebuffer
/// for each.
struct PaintedTexture {
    GLuint Texture = 0;
    GLsizei Width = 0, Height = 0;
    GLuint Frame = 0; // one sample: for canvases, and to read it
    GLuint SmoothFrame = 0, Depth = 0; // several, in the chip: for meshes

    void FreeSmooth();
    /// Lets go of the texture, which else lives on in its framebuffers.
    void Free();
};

/// Lets meshes be painted with several samples a pixel, which end up as one in the texture. There are two ways:
/// - Nearly all phones can paint on the texture itself and keep the samples in their chip (GL_EXT_multisampled_render_to_texture).
/// - Elsewhere, and from when a driver refuses that, the samples have a buffer, which is copied into the texture. It is large, and written to memory
///   and read again in each frame.
class SmoothEdges {
public:
    SmoothEdges();
    /// From now on `painted` is this one. Binds its `Frame`.
    void Use(PaintedTexture& painted, GLuint texture, GLsizei width, GLsizei height) const;
    /// Clears everything. Until `End`, no other framebuffer may be bound.
    void Begin(PaintedTexture& texture);
    void End(const PaintedTexture& texture);
    /// The buffer, if there is one, shrinks to what is needed next.
    void Free();

private:
    bool paintOn(PaintedTexture& texture) const;
    void paintBeside(const PaintedTexture& texture);

    PFNGLFRAMEBUFFERTEXTURE2DMULTISAMPLEEXTPROC _attach = nullptr; // none: the second way
    PFNGLRENDERBUFFERSTORAGEMULTISAMPLEEXTPROC _store = nullptr;
    GLuint _frame = 0, _colour = 0, _depth = 0; // of the second way
    GLsizei _width = 0, _height = 0;
};

}
