/*
 * Gathers the triangles of a frame's canvases into one shared vertex list and one index list, then
 * draws them in the order in which they were added. `Begin` empties the lists, `Add` appends a
 * draw and records its range and settings as a batch, and `Draw` uploads both lists once and sets
 * clip, mask, shader, texture and blending batch by batch. Shader programs are variants of a
 * single source, chosen by `#define` lines, compiled when a batch first needs them and then kept.
 * Without `Begin`, the batches of the previous frame would be drawn again.
 */
#include "engine/render/ui_drawer.h"
#include <cstddef>

namespace Engine {

namespace {

// Positions are in pixels from the lower left corner: on a screen 1000 pixels wide, x = 750
// becomes 750 / 1000 * 2 - 1 = 0.5. The tint is multiplied by its alpha here, because blending and
// the textures use premultiplied colours.
constexpr const char* VertexShader = R"(
layout(location = 0) in vec2 aPosition;
layout(location = 1) in vec2 aUv;
layout(location = 2) in vec4 aTint;
uniform vec2 uScreen;
out vec2 vUv;
out vec4 vTint;
void main() {
    vUv = aUv;
    vTint = vec4(aTint.rgb * aTint.a, aTint.a);
    gl_Position = vec4(aPosition / uScreen * 2.0 - 1.0, 0.0, 1.0);
})";

// The blocks change `colour` in turn, so their order matters. It stays premultiplied, which is why
// a fade scales all four parts, and why an alpha of 0 in ADDITIVE adds to the background without
// covering it. `uFade` holds the upper end and its width, then the lower end and its width: with
// 500 and 20, a pixel at height 490 keeps (500 - 490) / 20 = half of its colour. MASK comes after
// the fade, so pixels faded below one half don't belong to the mask.
constexpr const char* FragmentShader = R"(
precision highp float; // mediump is too imprecise for positions in large textures
uniform sampler2D uPicture;
uniform vec2 uScreen;
uniform vec4 uFade;
in vec2 vUv;
in vec4 vTint;
out vec4 oColour;
void main() {
#ifdef LETTERS
    vec4 colour = vTint * texture(uPicture, vUv).r;
#else
    vec4 colour = vTint * texture(uPicture, vUv, -0.5); // -0.5: sharper mipmaps, because images are mostly shown at half their size
#endif
#ifdef GREYED
    colour.rgb = vec3(dot(colour.rgb, vec3(0.3, 0.59, 0.11)) * 0.85);
#endif
#ifdef SHAPE
    // Reads blurred mipmaps, which form a smooth distance field. The rim lies between two of its values. Its width is always about 1/140 of the
    // screen's height.
    float wide = uScreen.y / 225.0 * length(dFdx(vUv) * vec2(textureSize(uPicture, 0)));
    vec2 by = wide / vec2(textureSize(uPicture, 0));
    float within = 0.0; // the mean of four points on a circle
    for (int i = 0; i < 4; ++i) within += 0.25 * textureLod(uPicture, vUv + by * sin(1.5708 * float(i) + vec2(0.4, 1.9708)), log2(wide) - 0.5).a;
    colour = vec4(mix(vec3(1.0, 0.94, 0.81) * vTint.a, vTint.rgb, smoothstep(0.86, 0.94, within)), vTint.a) * smoothstep(0.24, 0.36, within);
#endif
#ifdef SILHOUETTE
    // Draws a darker shade of the tint, which is the card's colour, with faint features of the face.
    vec2 rim = 3.5 / vec2(textureSize(uPicture, 0));
    float within = min(texture(uPicture, vUv - rim).a, texture(uPicture, vUv + vec2(rim.x, -rim.y)).a);
    float lit = max(colour.a - within, 0.0);
    float face = 0.62 + 0.4 * dot(colour.rgb, vec3(0.33));
    colour.rgb = mix(face * vTint.rgb, vec3(0.95, 0.93, 0.85), lit) * colour.a;
#endif
#ifdef BLUE_AS_RED
    // Changes the blue of the team's clothes to red, but not turquoise, violet, grey or white.
    float strength = colour.b - colour.r, green = colour.g - colour.r;
    float blue = clamp(min(0.78 * strength - green, green) * 10.0 / max(strength, 0.001), 0.0, 1.0);
    colour.rgb = mix(colour.rgb, colour.r + strength * vec3(0.88, 0.08, 0.04), blue);
#endif
#ifdef ADDITIVE
    colour.a = 0.0;
#endif
#ifdef FADES
    colour *= clamp(min((uFade.x - gl_FragCoord.y) / uFade.y, (gl_FragCoord.y - uFade.z) / uFade.w), 0.0, 1.0);
#endif
#ifdef GLASS
    // Glass multiplies the colours behind it, so white is invisible. Must follow the fade, which would otherwise turn the glass black.
    colour.rgb += 1.0 - colour.a;
#endif
#ifdef MASK
    if (colour.a < 0.5) discard;
#endif
    oColour = colour;
})";
}

// The vertex array remembers the attributes and the index buffer, but not the binding of
// GL_ARRAY_BUFFER, so `Draw` binds the vertex buffer again before it fills it. The attribute
// numbers must match the locations in the vertex shader.
UiDrawer::UiDrawer(Uploads& uploads) : _uploads(uploads) {
    glGenVertexArrays(1, &_array);
    glGenBuffers(1, &_vertexBuffer);
    glGenBuffers(1, &_indexBuffer);
    glBindVertexArray(_array);
    glBindBuffer(GL_ARRAY_BUFFER, _vertexBuffer);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indexBuffer);
    const auto floats = [](GLuint index, GLint count, std::size_t at) {
        glVertexAttribPointer(index, count, GL_FLOAT, GL_FALSE, sizeof(UiVertex), reinterpret_cast<const void*>(at));
        glEnableVertexAttribArray(index);
    };
    floats(0, 2, offsetof(UiVertex, Position));
    floats(1, 2, offsetof(UiVertex, Uv));
    floats(2, 4, offsetof(UiVertex, Tint));
}

// Call it between `Begin` and `Draw`, because `Begin` would discard the triangle. Its three
// vertices are equal, so it covers no pixels. The shader is compiled in `Draw`, when the batch
// asks for its program.
void UiDrawer::Prepare() {
    const auto grey = std::make_shared<Material>();
    grey->Look = "Greyed";
    UiDraw draw;
    draw.Shading = grey;
    draw.Vertices.resize(3);
    draw.Indices = {0, 1, 2};
    Add(draw);
    _uncounted = 1; // not counted, because only the first frames with a 3D scene contain this draw call
}

void UiDrawer::Begin() {
    _vertices.clear();
    _indices.clear();
    _batches.clear();
}

// The address of a look is part of the key in `_programs` and is stored in batches, so a look must
// neither move nor be copied.
struct UiDrawer::Look {
    const char* Switches;
    bool Multiplies = false; // true: multiplies the colours below instead of covering them
};

// Glyphs get the shader for letters even if they have a material. Draws without a material, or
// with an unknown look, are drawn plainly. The returned looks are static, so batches can keep
// pointers to them.
const UiDrawer::Look& UiDrawer::lookFor(const UiDraw& draw) {
    static const Look plain{""}, letters{"#define LETTERS\n"};
    static const std::map<std::string, Look> looks = {
        {"Greyed", {"#define GREYED\n"}},
        {"Additive", {"#define ADDITIVE\n"}},
        {"BlueAsRed", {"#define BLUE_AS_RED\n"}},
        {"Silhouette", {"#define SILHOUETTE\n"}},
        {"Shape", {"#define SHAPE\n"}},
        {"Glass", {"#define GLASS\n", true}},
    };
    if (draw.IsGlyphs) return letters;
    const auto known = draw.Shading ? looks.find(draw.Shading->Look) : looks.end();
    return known == looks.end() ? plain : known->second;
}

// Indices count from the draw's own first vertex and are shifted to the shared list: after 8
// vertices, {0, 1, 2} becomes {8, 9, 10}. The batch must be recorded before its indices are
// appended, because the old size of `_indices` is its start.
void UiDrawer::Add(const UiDraw& draw) {
    const auto first = static_cast<std::uint32_t>(_vertices.size());
    _batches.push_back({draw.Picture, &lookFor(draw), draw.Clip, draw.Fade, draw.Masking, draw.MaskDepth, _indices.size(), draw.Indices.size()});
    _vertices.insert(_vertices.end(), draw.Vertices.begin(), draw.Vertices.end());
    for (const std::uint32_t index : draw.Indices) _indices.push_back(first + index);
}

const UiDrawer::Ready& UiDrawer::programFor(const Look& look, bool isMask, bool fades) {
    const auto key = std::make_tuple(&look, isMask, fades);
    if (const auto known = _programs.find(key); known != _programs.end()) return known->second;
    const Gl::Program program(std::string(look.Switches) + (isMask ? "#define MASK\n" : "") + (fades ? "#define FADES\n" : ""), VertexShader,
                              FragmentShader);
    return _programs.emplace(key, Ready{program, program.At("uScreen"), program.At("uFade")}).first->second;
}

/// Sets the stencil test: the shape of a mask increments the stencil inside the enclosing mask, or decrements it at the end.
void UiDrawer::testMask(const Batch& batch) {
    // With an outermost mask at depth 0, its shape raises the stencil from 0 to 1, and content
    // with depth 1 then passes only where the stencil is 1. The draw that ends the mask must also
    // carry depth 1 to lower these pixels to 0 again. Masks change the stencil but no colours.
    const bool isMask = batch.Masking != UiDraw::Mask::None;
    const GLboolean shows = isMask ? GL_FALSE : GL_TRUE;
    glColorMask(shows, shows, shows, shows);
    glStencilFunc(GL_EQUAL, batch.MaskDepth, 0xFF);
    glStencilOp(GL_KEEP, GL_KEEP, !isMask ? GL_KEEP : batch.Masking == UiDraw::Mask::Begin ? GL_INCR : GL_DECR);
}

void UiDrawer::Draw(Vector2 screen) {
    // Starts at -1 in the frame after `Prepare`, so that its extra draw call cancels out. The
    // exchange resets the correction for later frames.
    _draws = -std::exchange(_uncounted, 0);
    if (_indices.empty()) return;
    glBindVertexArray(_array);
    glBindBuffer(GL_ARRAY_BUFFER, _vertexBuffer);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(_vertices.size() * sizeof(UiVertex)), _vertices.data(), GL_STREAM_DRAW);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(_indices.size() * 4), _indices.data(), GL_STREAM_DRAW);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    // Expects the blend function to be GL_ONE, GL_ONE_MINUS_SRC_ALPHA already, as premultiplied
    // colours need. The loop restores it after each look that multiplies.
    glEnable(GL_BLEND);
    glEnable(GL_SCISSOR_TEST);
    for (const Batch& batch : _batches) {
        // A clip is x, y, width and height from the lower left corner. A negative width means the
        // whole screen.
        const Vector4 clip = batch.Clip.Z < 0 ? Vector4{0, 0, screen.X, screen.Y} : batch.Clip;
        // Rounds outwards, so that partially covered pixels are included. Ignores rounding errors of up to 0.01 pixels.
        const auto from = [](float at) { return static_cast<GLint>(std::floor(std::max(0.f, at) + 0.01f)); };
        const auto to = [](float at, float most) { return static_cast<GLint>(std::ceil(std::min(at, most) - 0.01f)); };
        // A clip from 10.4 to 30.6 becomes 10 to 31, but one that starts at 10.995 begins at pixel
        // 11.
        const GLint x = from(clip.X), y = from(clip.Y), right = to(clip.X + clip.Z, screen.X), top = to(clip.Y + clip.W, screen.Y);
        // Also keeps negative sizes away from `glScissor`, which rejects them. Skipped batches
        // don't count as draw calls.
        if (right <= x || top <= y) continue;
        glScissor(x, y, right - x, top - y);
        const bool isMask = batch.Masking != UiDraw::Mask::None;
        if (isMask || batch.MaskDepth > 0) {
            glEnable(GL_STENCIL_TEST);
            testMask(batch);
        } else {
            Gl::EndStencil();
            glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
        }
        const bool fades = batch.Fade != Vector4{};
        const Ready& program = programFor(*batch.How, isMask, fades);
        program.Shaders.Use();
        glUniform2f(program.Screen, screen.X, screen.Y);
        // The minimum of 0.01 avoids a division by zero in the shader: a fade without width
        // becomes a hard edge.
        if (fades) glUniform4f(program.Fade, batch.Fade.X, std::max(batch.Fade.Y, 0.01f), batch.Fade.Z, std::max(batch.Fade.W, 0.01f));
        _uploads.Bind(batch.Picture, false);
        ++_draws;
        // The result is the shader's colour times the colour below. Half-transparent red,
        // premultiplied (0.5, 0, 0), leaves the shader as (1, 0.5, 0.5) and so halves the green
        // and blue behind it.
        if (batch.How->Multiplies) glBlendFunc(GL_DST_COLOR, GL_ZERO);
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.Count), GL_UNSIGNED_INT, reinterpret_cast<const void*>(batch.First * 4));
        if (batch.How->Multiplies) glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    }
    // Later clears and draws would otherwise inherit the state of the last batch: `glClear` also
    // obeys the colour mask and the scissor.
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    Gl::EndStencil();
    glDisable(GL_SCISSOR_TEST);
}

}
