#include "engine/render/smooth_edges.h"
#include <SDL.h>
#include <algorithm>
#include <stdexcept>

namespace Engine {

namespace {

constexpr GLsizei Samples = 4; // supported by all OpenGL ES 3 devices
// Attachments that aren't read again, so phones needn't write them from on-chip memory to main memory.
constexpr GLenum Done[] = {GL_DEPTH_STENCIL_ATTACHMENT, GL_COLOR_ATTACHMENT0};

/// Attaches a new buffer to the current framebuffer.
GLuint newBuffer(PFNGLRENDERBUFFERSTORAGEMULTISAMPLEEXTPROC store, GLenum format, GLenum attachment, GLsizei width, GLsizei height) {
    GLuint buffer = 0;
    glGenRenderbuffers(1, &buffer);
    glBindRenderbuffer(GL_RENDERBUFFER, buffer);
    store(GL_RENDERBUFFER, Samples, format, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, buffer);
    return buffer;
}
bool isComplete() { return glCheckFramebufferStatus(GL_FRAMEBUFFER) == GL_FRAMEBUFFER_COMPLETE; }

}

void PaintedTexture::FreeSmooth() {
    if (!SmoothFrame) return;
    glDeleteFramebuffers(1, &SmoothFrame);
    glDeleteRenderbuffers(1, &Depth);
    SmoothFrame = Depth = 0;
}

void PaintedTexture::Free() {
    FreeSmooth();
    glDeleteFramebuffers(1, &Frame); // OpenGL ignores the id 0
    Frame = Texture = 0;
}

SmoothEdges::SmoothEdges() {
    // checked first, because drivers can return addresses even of unsupported functions
    if (!SDL_GL_ExtensionSupported("GL_EXT_multisampled_render_to_texture")) return;
    _store = reinterpret_cast<decltype(_store)>(SDL_GL_GetProcAddress("glRenderbufferStorageMultisampleEXT"));
    if (_store) _attach = reinterpret_cast<decltype(_attach)>(SDL_GL_GetProcAddress("glFramebufferTexture2DMultisampleEXT"));
}

void SmoothEdges::Use(PaintedTexture& painted, GLuint texture, GLsizei width, GLsizei height) const {
    painted.FreeSmooth();
    painted.Texture = texture, painted.Width = width, painted.Height = height;
    if (_attach) { // attached with multisampling first, because some drivers limit a texture to the number of samples of its first attachment
        glGenFramebuffers(1, &painted.SmoothFrame);
        glBindFramebuffer(GL_FRAMEBUFFER, painted.SmoothFrame);
        _attach(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0, Samples);
    }
    if (!painted.Frame) glGenFramebuffers(1, &painted.Frame);
    glBindFramebuffer(GL_FRAMEBUFFER, painted.Frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
}

void SmoothEdges::Begin(PaintedTexture& texture) {
    if (_attach && !paintOn(texture)) {
        _attach = nullptr; // doesn't try this method again
        texture.FreeSmooth();
    }
    if (!_attach) paintBeside(texture);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT); // clears everything, so that phones needn't load the old content
}

/// Renders directly into the texture. Returns false if the driver rejects this method, although it has the extension.
bool SmoothEdges::paintOn(PaintedTexture& texture) const {
    glBindFramebuffer(GL_FRAMEBUFFER, texture.SmoothFrame);
    if (texture.Depth) return true;
    texture.Depth = newBuffer(_store, GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT, texture.Width, texture.Height);
    return isComplete();
}

/// Renders into the separate buffer, which all textures share. The buffer is as large as the largest texture.
void SmoothEdges::paintBeside(const PaintedTexture& texture) {
    if (texture.Width > _width || texture.Height > _height) {
        const GLsizei width = std::max(texture.Width, _width), height = std::max(texture.Height, _height);
        Free();
        _width = width, _height = height;
        glGenFramebuffers(1, &_frame);
        glBindFramebuffer(GL_FRAMEBUFFER, _frame);
        _colour = newBuffer(glRenderbufferStorageMultisample, GL_RGBA8, GL_COLOR_ATTACHMENT0, width, height);
        _depth = newBuffer(glRenderbufferStorageMultisample, GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT, width, height);
        if (!isComplete()) throw std::runtime_error("No 3D scene of this size can be drawn");
    }
    glBindFramebuffer(GL_FRAMEBUFFER, _frame);
}

void SmoothEdges::End(const PaintedTexture& texture) {
    if (_attach) return glInvalidateFramebuffer(GL_FRAMEBUFFER, 1, Done); // discards only depth and stencil, because the colour is the texture itself
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, texture.Frame);
    glBlitFramebuffer(0, 0, texture.Width, texture.Height, 0, 0, texture.Width, texture.Height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glInvalidateFramebuffer(GL_READ_FRAMEBUFFER, 2, Done);
}

void SmoothEdges::Free() {
    glDeleteFramebuffers(1, &_frame); // OpenGL ignores the id 0
    for (const GLuint* buffer : {&_colour, &_depth}) glDeleteRenderbuffers(1, buffer);
    _frame = _colour = _depth = 0;
    _width = _height = 0;
}

}
