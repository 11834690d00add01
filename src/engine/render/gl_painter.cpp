#include "engine/render/gl_painter.h"
#include "engine/core/app.h"

namespace Engine {

namespace {
constexpr GLsizei Samples = 4;
// What is never read again needn't leave a phone's fast memory.
constexpr GLenum DoneWithMeshes[] = {GL_COLOR_ATTACHMENT0, GL_DEPTH_STENCIL_ATTACHMENT}, DoneWithCanvases[] = {GL_DEPTH_STENCIL_ATTACHMENT};
constexpr float HighestTime = 3600; // then the looks that move begin again, before steps get coarse
}

GlPainter::GlPainter(const std::string& title, Vector2 size, bool isHidden) : _window(title, size, isHidden), _meshes(_uploads), _ui(_uploads) {}

void GlPainter::makeTarget(Target& target, GLsizei width, GLsizei height, GLsizei samples) {
    if (!target.Frame) {
        glGenFramebuffers(1, &target.Frame);
        glGenRenderbuffers(1, &target.Colour);
        glGenRenderbuffers(1, &target.Depth);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, target.Frame);
    glBindRenderbuffer(GL_RENDERBUFFER, target.Colour);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, target.Colour);
    glBindRenderbuffer(GL_RENDERBUFFER, target.Depth);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_DEPTH24_STENCIL8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, target.Depth);
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) throw std::runtime_error("No picture of this size can be painted");
}

void GlPainter::resize(Vector2 size) {
    dropLast();
    _size = size;
    makeTarget(_picture, static_cast<GLsizei>(size.X), static_cast<GLsizei>(size.Y), 0);
    _smoothWidth = _smoothHeight = 0;
}

void GlPainter::beginSmooth(GLsizei width, GLsizei height) {
    if (width > _smoothWidth || height > _smoothHeight) {
        _smoothWidth = std::max(width, _smoothWidth);
        _smoothHeight = std::max(height, _smoothHeight);
        makeTarget(_smooth, _smoothWidth, _smoothHeight, Samples);
    }
    glBindFramebuffer(GL_FRAMEBUFFER, _smooth.Frame);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void GlPainter::endSmooth(GLuint into, GLsizei width, GLsizei height) {
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, into);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glInvalidateFramebuffer(GL_READ_FRAMEBUFFER, 2, DoneWithMeshes);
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

void GlPainter::paint(const Ref<const LivePicture>& picture) {
    glClearColor(0, 0, 0, 0);
    beginSmooth(picture->Width, picture->Height);
    _meshes.Draw(*picture, _time);
    if (!_liveFrame) glGenFramebuffers(1, &_liveFrame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _liveFrame);
    glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, _uploads.Get(picture), 0);
    endSmooth(_liveFrame, picture->Width, picture->Height);
}

void GlPainter::End() {
    _time = std::fmod(_time + App::FrameSeconds(), HighestTime);
    if (_last && (_sweptSeconds += App::FrameSeconds()) >= _sweepingSeconds) dropLast();
    _isPainted = false;
    if (HasWindow()) Paint();
}

// ---- from one screen to the next

/// Before anything of the new frame is handed over.
void GlPainter::keepLast() {
    if (!_isPainted) Paint();
    if (!_last) glGenTextures(1, &_last);
    _sweepingSeconds = _sweepSeconds, _sweptSeconds = 0;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _picture.Frame);
    glBindTexture(GL_TEXTURE_2D, _last);
    glCopyTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 0, 0, static_cast<GLsizei>(_size.X), static_cast<GLsizei>(_size.Y), 0);
}

void GlPainter::dropLast() {
    glDeleteTextures(1, &_last); // none: nothing happens
    _last = 0;
}

void GlPainter::drawLast() {
    if (!_sweeping) // a slanting edge of light runs over it: two whole pictures in one another are a muddle
        _sweeping.emplace("", "void main() { gl_Position = vec4(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0, 0.0, 1.0); }", R"(
precision highp float;
uniform sampler2D uLast;
uniform vec4 uEdge; // x: where it is, in heights of the picture; y: one height; z: how soft it is; w: its slant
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
    _uploads.Bind(nullptr, false); // for how it reads
    glBindTexture(GL_TEXTURE_2D, _last);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glEnable(GL_BLEND);
    glDrawArrays(GL_TRIANGLES, 0, 3);
}

/// Without a window only what is captured: painting costs more than all the rest of a frame.
void GlPainter::Paint() {
    _isPainted = true;
    const auto width = static_cast<GLsizei>(_size.X), height = static_cast<GLsizei>(_size.Y);
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    for (const auto& picture : _live) paint(picture);
    glViewport(0, 0, width, height);
    glClearColor(0.03f, 0.07f, 0.19f, 1);
    if (_meshes.SeesAnything()) {
        beginSmooth(width, height);
        _meshes.Draw(_size, _time);
        endSmooth(_picture.Frame, width, height);
        glBindFramebuffer(GL_FRAMEBUFFER, _picture.Frame);
        glClear(GL_STENCIL_BUFFER_BIT);
    } else {
        glBindFramebuffer(GL_FRAMEBUFFER, _picture.Frame);
        glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    }
    _ui.Draw(_size);
    if (_last) drawLast();
    glInvalidateFramebuffer(GL_FRAMEBUFFER, 1, DoneWithCanvases);
    _uploads.DropUnused();
    if (!HasWindow()) return;
    const Vector2 seen = _window.Size();
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
    glBlitFramebuffer(0, 0, width, height, 0, 0, static_cast<GLint>(seen.X), static_cast<GLint>(seen.Y), GL_COLOR_BUFFER_BIT, GL_LINEAR);
    _window.Swap();
}

Painter::Work GlPainter::Painted() const {
    auto work = _meshes.Painted();
    work.CanvasDraws = _ui.Draws() + (_last ? 1 : 0);
    return work;
}

Ref<Texture> GlPainter::Capture() {
    const int width = static_cast<int>(_size.X), height = static_cast<int>(_size.Y);
    if (width == 0) return nullptr;
    if (!_isPainted) Paint();
    Bytes read(std::size_t(4) * width * height), pixels(read.size());
    glBindFramebuffer(GL_READ_FRAMEBUFFER, _picture.Frame);
    glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, read.data());
    const std::size_t row = std::size_t(4) * width;
    for (int y = 0; y < height; ++y) std::copy_n(&read[(height - 1 - y) * row], row, &pixels[y * row]);
    for (std::size_t alpha = 3; alpha < pixels.size(); alpha += 4) pixels[alpha] = 255;
    return std::make_shared<Texture>(width, height, std::move(pixels));
}

}
