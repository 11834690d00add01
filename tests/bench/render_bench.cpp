// module: engine/render
// Measures a frame with 200 meshes, on the whole screen and in both halves of a split screen. Compares it with plain GL calls that draw the meshes
// once. Also measures the layout of a text.
#include "engine/render/gl_painter.h"
#include "engine/render/mesh_builder.h"
#include "engine/render/shaders/lit.h"
#include "engine/render/shaders/shared.h"
#include "engine/render/shaders/sky.h"
#include "engine/render/text_shaper.h"
#include "tests/bench/measure.h"

using namespace Engine;

namespace {

// The painter, the plain framebuffers and the aspect ratio of the camera all use this size, so
// both sides fill the same number of pixels.
constexpr Vector2 Size{1280, 720};
constexpr int Many = 200;

CameraDraw camera() {
    CameraDraw draw;
    // The view matrix is the inverse of the camera's own placement, which is 8 up and 30 back,
    // tilted by 12 degrees.
    draw.View = Matrix4::Placed({0, 8, -30}, Quaternion::FromAngles({12, 0, 0}), {1, 1, 1}).Inverse();
    draw.Projection = Matrix4::Perspective(50, Size.X / Size.Y, 0.1f, 500);
    return draw;
}

// The first mesh is a sheet, and the other 199 share one ball. The balls stand in rows of 20, with
// 2 units between columns and 4 between rows: number 45 is in column 5 of row 2, so x is 5 * 2 -
// 19 = -9 and z is 8.
std::vector<MeshDraw> things() {
    MeshBuilder builder;
    builder.Ball(0.8f, 16);
    const Ref<const Mesh> ball = builder.Take();
    builder.Sheet({-60, 0, -60}, {120, 0, 0}, {0, 0, 120});
    std::vector<MeshDraw> all(Many);
    all[0].Shape = builder.Take();
    for (int i = 1; i < Many; ++i) {
        all[i].Shape = ball;
        all[i].Place = Matrix4::Placed({static_cast<float>(i % 20) * 2 - 19, 1, static_cast<float>(i / 20) * 4}, {}, {1, 1, 1});
    }
    return all;
}

/// Draws the meshes with plain GL calls, but with the same shaders and buffers as `GlPainter`.
class Bare {
public:
    // Keeps references to both arguments, so they must outlive this object. Needs a current GL
    // context.
    Bare(const std::vector<MeshDraw>& all, Uploads& uploads) : _all(all), _uploads(uploads) {
        for (GLuint* frame : {&_frame, &_result}) {
            glGenFramebuffers(1, frame);
            glBindFramebuffer(GL_FRAMEBUFFER, *frame);
            for (const auto& [format, place] : {std::pair{GL_RGBA8, GL_COLOR_ATTACHMENT0}, {GL_DEPTH24_STENCIL8, GL_DEPTH_STENCIL_ATTACHMENT}}) {
                GLuint buffer = 0;
                glGenRenderbuffers(1, &buffer);
                glBindRenderbuffer(GL_RENDERBUFFER, buffer);
                // Only `_frame` has four samples per pixel. `_result` has one, so that `Draw` can
                // resolve the samples into it.
                glRenderbufferStorageMultisample(GL_RENDERBUFFER, frame == &_frame ? 4 : 0, format, static_cast<GLsizei>(Size.X),
                                                 static_cast<GLsizei>(Size.Y));
                glFramebufferRenderbuffer(GL_FRAMEBUFFER, place, GL_RENDERBUFFER, buffer);
            }
        }
        // An empty vertex array for the sky, which is drawn without vertex buffers.
        glGenVertexArrays(1, &_nothing);
    }

    void Draw() {
        const auto width = static_cast<GLsizei>(Size.X), height = static_cast<GLsizei>(Size.Y);
        glBindFramebuffer(GL_FRAMEBUFFER, _frame);
        glViewport(0, 0, width, height);
        glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
        // Sets these states in each run, because `compare` also runs the painter's frames in
        // between, and GL keeps its state from call to call.
        glEnable(GL_DEPTH_TEST);
        glEnable(GL_CULL_FACE);
        glFrontFace(GL_CW);
        glDepthMask(GL_TRUE);
        glDisable(GL_BLEND);
        const Matrix4 toScreen = camera().Projection * camera().View;
        // `glUniform` calls change the program in use, so each program must be active before its
        // values are set. The values up to the loop are the same for all meshes; only the place
        // changes per mesh.
        _program.Use();
        Gl::Set(_toScreen, toScreen);
        const float turn[9] = {1, 0, 0, 0, 1, 0, 0, 0, 1};
        glUniformMatrix3fv(_turn, 1, GL_FALSE, turn);
        Gl::Set(_tint, Colour{});
        Gl::Set(_sun, Colour{});
        for (const auto& draw : _all) {
            const auto& shape = _uploads.Get(draw.Shape);
            Gl::Set(_place, draw.Place);
            glBindVertexArray(shape.Array);
            glDrawElements(GL_TRIANGLES, shape.Count, GL_UNSIGNED_INT, nullptr);
        }
        _sky.Use();
        Gl::Set(_toSky, toScreen);
        // The sky comes after the meshes. `GL_LEQUAL` also accepts fragments at the cleared depth
        // of 1, which `GL_LESS` would reject.
        glDepthFunc(GL_LEQUAL);
        glBindVertexArray(_nothing);
        glDisable(GL_CULL_FACE);
        glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, Shaders::SkyCorners, Shaders::SkySides);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, _result);
        // Copying from four samples to one resolves them. For this, both rectangles must have the
        // same size.
        glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    }

private:
    const std::vector<MeshDraw>& _all;
    Uploads& _uploads;
    GLuint _frame = 0, _result = 0, _nothing = 0;
    Gl::Program _program{Shaders::Shared, std::string(Shaders::Corner) + Shaders::LitVertex, Shaders::LitFragment},
        _sky{Shaders::Shared, Shaders::SkyVertex, Shaders::SkyFragment};
    // Members are initialised in the order of their declaration, so these locations must stay
    // below the programs that they are read from.
    GLint _toScreen = _program.At("uToScreen"), _place = _program.At("uPlace"), _turn = _program.At("uTurn"), _tint = _program.At("uTint"),
          _sun = _program.At("uSun"), _toSky = _sky.At("uToScreen");
};

}

int main() {
    // Must come before `Bare`, which calls GL in its constructor, and nothing else here sets up a
    // context.
    GlPainter painter("bench", Size, true);
    const auto all = things();
    const auto frame = [&](int cameras) {
        painter.Begin(Size);
        for (int i = 0; i < cameras; ++i) {
            auto one = camera();
            // The area is in fractions of the screen: the second camera gets {0.5, 0, 0.5, 1}, the
            // right half. The meshes are added once, however many cameras there are.
            if (cameras > 1) one.Area = {0.5f * static_cast<float>(i), 0, 0.5f, 1};
            painter.Add(one);
        }
        for (const auto& draw : all) painter.Add(draw);
        painter.End();
        painter.Paint();
    };
    Uploads uploads;
    Bare bare(all, uploads);
    for (const int halves : {1, 2}) {
        // `glFinish` waits for the rendering, which runs in other threads or on the GPU.
        const auto ours = [&] { frame(halves), glFinish(); };
        const auto plain = [&] { bare.Draw(), glFinish(); };
        // 20 turns with three runs each time both sides 60 times. The plain calls draw one full
        // view in both cases, so the second ratio includes the cost of the second camera.
        compare(halves == 1 ? "200 meshes, 1280 x 720" : "200 meshes in each half of a split screen", ours, plain, "the plain GL calls", 20);
    }

    const std::string line = "अगला किट बैग 3 घंटे में: ₹99.00 for 1,250 coins";
    TextStyle style;
    // This call isn't timed. It fills the cache of glyphs, so that the loop measures only the
    // layout.
    ShapeText(line, style, {});
    const double seconds = secondsOf([&] {
        for (int i = 0; i < 1000; ++i) ShapeText(line, style, {});
    });
    // The time covers 1000 calls, so seconds * 1e6 / 1000 gives microseconds per call: 0.005 s are
    // 5 us.
    std::printf("layout of a line in two scripts, with cached glyphs: %.1f us\n", seconds * 1e3);
}
