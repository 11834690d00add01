#pragma once
#include "engine/render/gl.h"

namespace Engine {

/// A texture on which is painted.
struct PaintedTexture {
    GLuint Texture = 0;
    GLsizei Width = 0, Height = 0;
    GLuint Frame = 0;

    /// From now on it is this one. Binds `Frame`.
    void Use(GLuint texture, GLsizei width, GLsizei height);
};

/// Lets meshes be painted with several samples a pixel, in a buffer of their own, which end up as one in the texture.
class SmoothEdges {
public:
    /// Clears everything. Until `End`, no other framebuffer may be bound.
    void Begin(const PaintedTexture& texture);
    void End(const PaintedTexture& texture);
    /// The buffer shrinks to what is needed next.
    void Free();

private:
    GLuint _frame = 0, _colour = 0, _depth = 0;
    GLsizei _width = 0, _height = 0;
};

}
