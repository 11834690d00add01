#include "engine/render/smooth_edges.h"
#include <algorithm>
#include <stdexcept>

namespace Engine {

namespace {

constexpr GLsizei Samples = 4;
// What is never read again needn't leave a phone's fast memory.
constexpr GLenum Done[] = {GL_DEPTH_STENCIL_ATTACHMENT, GL_COLOR_ATTACHMENT0};

/// For the framebuffer that is bound.
GLuint newBuffer(GLenum format, GLenum attachment, GLsizei width, GLsizei height) {
    GLuint buffer = 0;
    glGenRenderbuffers(1, &buffer);
    glBindRenderbuffer(GL_RENDERBUFFER, buffer);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, Samples, format, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, attachment, GL_RENDERBUFFER, buffer);
    return buffer;
}

}

void PaintedTexture::Use(GLuint texture, GLsizei width, GLsizei height) {
    Texture = texture, Width = width, Height = height;
    if (!Frame) glGenFramebuffers(1, &Frame);
    glBindFramebuffer(GL_FRAMEBUFFER, Frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
}

/// One buffer for all textures, as large as has been needed.
void SmoothEdges::Begin(const PaintedTexture& texture) {
    if (texture.Width > _width || texture.Height > _height) {
        const GLsizei width = std::max(texture.Width, _width), height = std::max(texture.Height, _height);
        Free();
        _width = width, _height = height;
        glGenFramebuffers(1, &_frame);
        glBindFramebuffer(GL_FRAMEBUFFER, _frame);
        _colour = newBuffer(GL_RGBA8, GL_COLOR_ATTACHMENT0, width, height);
        _depth = newBuffer(GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT, width, height);
        if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) throw std::runtime_error("No place of this size can be painted");
    }
    glBindFramebuffer(GL_FRAMEBUFFER, _frame);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void SmoothEdges::End(const PaintedTexture& texture) {
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, texture.Frame);
    glBlitFramebuffer(0, 0, texture.Width, texture.Height, 0, 0, texture.Width, texture.Height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glInvalidateFramebuffer(GL_READ_FRAMEBUFFER, 2, Done);
}

void SmoothEdges::Free() {
    glDeleteFramebuffers(1, &_frame); // none: nothing happens
    for (const GLuint* buffer : {&_colour, &_depth}) glDeleteRenderbuffers(1, buffer);
    _frame = _colour = _depth = 0;
    _width = _height = 0;
}

}
