#include "engine/render/gl_painter.h"
#include "engine/core/app.h"

namespace Engine {

namespace {
constexpr float HighestTime = 3600; // in seconds; then the time for shaders restarts at 0, before its precision becomes too low
/// Vertex shader: draws a triangle that covers the whole viewport, without vertex buffers.
constexpr const char* Covering = "void main() { gl_Position = vec4(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0, 0.0, 1.0); }";
}

GlPainter::GlPainter(const std::string& title, Vector2 size, bool isHidden) : _window(title, size, isHidden), _meshes(_uploads), _ui(_uploads) {}

void GlPainter::resize(Vector2 size) {
    dropLast();
    _size = size;
    const auto width = static_cast<GLsizei>(size.X), height = static_cast<GLsizei>(size.Y);
    _smooth.Free();
    const GLuint old = _picture.Texture;
    GLuint texture = 0;
    glGenTextures(1, &texture);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, width, height);
    _smooth.Use(_picture, texture, width, height);
    glDeleteTextures(1, &old); // the old texture is deleted only after it was replaced, because framebuffers keep a reference to it
    if (!_masks) glGenRenderbuffers(1, &_masks);
    glBindRenderbuffer(GL_RENDERBUFFER, _masks);
    glRenderbufferStorage(GL_RENDERBUFFER, GL_STENCIL_INDEX8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_STENCIL_ATTACHMENT, GL_RENDERBUFFER, _masks);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) throw std::runtime_error("No frame of this size can be drawn");
}

void GlPainter::Begin(Vector2 size) {
    size = {std::max(1.f, std::round(size.X)), std::max(1.f, std::round(size.Y))};
    if (size != _size) resize(size);
    else if (_sweepSeconds > 0) keepLast();
    _sweepSeconds = 0;
    _meshes.Begin();
    _ui.Begin();
    _live.clear();
}

void GlPainter::Add(const UiDraw& ui) {
    _ui.Add(ui);
    if (auto live = std::dynamic_pointer_cast<const LivePicture>(ui.Picture); live && std::ranges::find(_live, live) == _live.end())
        _live.push_back(std::move(live));
}

void GlPainter::paintLive(const Ref<const LivePicture>& picture) {
    if (_figureOf.lock() != picture) {
        _figureOf = picture;
        _smooth.Use(_figure, _uploads.Get(picture), picture->Width, picture->Height);
    }
    glClearColor(0, 0, 0, 0);
    _smooth.Begin(_figure);
    _meshes.Draw(*picture, _time);
    _smooth.End(_figure);
}

void GlPainter::End() {
    _time = std::fmod(_time + App::FrameSeconds(), HighestTime);
    if (_last && (_sweptSeconds += App::FrameSeconds()) >= _sweepingSeconds) dropLast();
    _isPainted = false;
    if (HasWindow()) Paint();
}

// ---- transition between screens

/// Copies the last frame. If it wasn't drawn yet, draws it first, so `Begin` must call this function before it clears the list of draws.
void GlPainter::keepLast() {
    if (!_isPainted) Paint();
    dropLast(); // always uses a new texture: if the old texture was already drawn, drivers would copy it twice
    _sweepingSeconds = _sweepSeconds, _sweptSeconds = 0;
    glGenTextures(1, &_last);
    glBindTexture(GL_TEXTURE_2D, _last);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, _picture.Width, _picture.Height);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _picture.Frame);
    glCopyTexSubImage2D(GL_TEXTURE_2D, 0, 0, 0, 0, 0, _picture.Width, _picture.Height);
}

void GlPainter::dropLast() {
    glDeleteTextures(1, &_last); // OpenGL ignores the id 0
    _last = 0;
}

/// Draws the previous screen, which a slanting line of light sweeps away. A cross-fade between two screens would look confusing.
void GlPainter::drawLast() {
    if (!_sweeping)
        _sweeping.emplace("", Covering, R"(
precision highp float;
uniform sampler2D uLast;
uniform vec4 uEdge; // x: position of the line, in heights of the frame; y: that height in pixels; z: softness; w: slant
out vec4 oColour;
void main() {
    float beyond = (gl_FragCoord.x + uEdge.w * gl_FragCoord.y) / uEdge.y - uEdge.x;
    float light = max(0.0, 1.0 - abs(beyond) / uEdge.z);
    oColour = vec4(texelFetch(uLast, ivec2(gl_FragCoord.xy), 0).rgb, 1.0) * smoothstep(-0.2, 0.2, beyond / uEdge.z) + vec4(1.15, 1.05, 0.8, 0.0) * light * light * light;
})");
    constexpr float Soft = 0.22f, Slant = 0.35f;
    const float share = _sweptSeconds / _sweepingSeconds, all = _size.X / _size.Y + Slant;
    _sweeping->Use();
    Gl::Set(_sweeping->At("uEdge"), Vector4{std::lerp(-Soft, all + Soft, share * share * (3 - 2 * share)), _size.Y, Soft, Slant});
    _uploads.Bind(_last);
    glEnable(GL_BLEND);
    cover();
}

void GlPainter::cover() const {
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glBindVertexArray(_meshes.NoCorners());
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

/// Draws the frame into the window. Uses a shader, because `glBlitFramebuffer` fails in OpenGL ES if the window is multisampled, which players can
/// force in the phone's settings.
void GlPainter::show() {
    if (!_showing)
        _showing.emplace("", Covering, R"(
precision highp float;
uniform sampler2D uPicture;
uniform vec2 uSize;
out vec4 oColour;
void main() { oColour = vec4(texture(uPicture, gl_FragCoord.xy / uSize).rgb, 1.0); })");
    const Vector2 seen = _window.Size();
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, static_cast<GLsizei>(seen.X), static_cast<GLsizei>(seen.Y));
    _showing->Use();
    glUniform2f(_showing->At("uSize"), seen.X, seen.Y);
    _uploads.Bind(_picture.Texture);
    glDisable(GL_BLEND);
    cover();
    _window.Swap();
}

/// Draws the frame. In a run without a window, only frames that are captured or replaced by a transition are drawn, because drawing takes longer than
/// the rest of a frame.
void GlPainter::Paint() {
    _isPainted = true;
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    for (const auto& picture : _live) paintLive(picture);
    if (_live.empty()) { // no canvas shows a live picture: frees its memory, which the match needs
        _figure.Free();
        _figureOf.reset();
    }
    glClearColor(0.03f, 0.07f, 0.19f, 1); // the theme's colour "night"
    const bool hasScene = _meshes.HasCameras();
    if (hasScene) {
        if (_preparations > 0) {
            --_preparations;
            _meshes.Prepare();
            _ui.Prepare();
        }
        _smooth.Begin(_picture);
        _meshes.Draw(_size, _time);
        _smooth.End(_picture);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, _picture.Frame);
    glClear(hasScene ? GL_STENCIL_BUFFER_BIT : GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    glViewport(0, 0, _picture.Width, _picture.Height);
    _ui.Draw(_size);
    if (_last) drawLast();
    // the masks aren't needed any more, so phones needn't write them from on-chip memory to main memory
    constexpr GLenum Masks = GL_STENCIL_ATTACHMENT;
    glInvalidateFramebuffer(GL_FRAMEBUFFER, 1, &Masks);
    _uploads.DropUnused();
    if (HasWindow()) show();
}

Painter::Work GlPainter::Painted() const {
    auto work = _meshes.Painted();
    work.CanvasDraws = _ui.Draws() + (_last ? 1 : 0);
    return work;
}

Ref<Texture> GlPainter::Capture() {
    const int width = _picture.Width, height = _picture.Height;
    if (width == 0) return nullptr; // no frame has begun yet
    if (!_isPainted) Paint();
    Bytes read(std::size_t(4) * width * height), pixels(read.size());
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _picture.Frame);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, read.data());
    const std::size_t row = std::size_t(4) * width;
    for (int y = 0; y < height; ++y) std::copy_n(&read[(height - 1 - y) * row], row, &pixels[y * row]);
    for (std::size_t alpha = 3; alpha < pixels.size(); alpha += 4) pixels[alpha] = 255; // some shaders write other values
    return std::make_shared<Texture>(width, height, std::move(pixels));
}

}
