/*
 * Draws textured meshes without light or haze, in colours multiplied by alpha; the defines make
 * them drift or glow.
 */
#pragma once
// Shaders of the materials with the looks "Unlit", "Afloat", "Soft" and "Additive".
namespace Engine::Shaders {

// Afloat, the tint's alpha is a phase, not an opacity: 0.1 more shifts the drift by 6 radians. It
// must be reset to 1 before `uTint` is applied.
inline constexpr const char* PlainVertex = R"(
out highp vec2 vUv;
out vec4 vTint;
void main() {
    vec3 world = placed();
    vTint = aTint;
#ifdef AFLOAT
    float drift = 0.4 * uTime + 60.0 * aTint.a;
    world += 1.6 * vec3(sin(drift), sin(1.7 * drift), cos(drift));
    vTint.a = 1.0;
#endif
    vTint *= uTint;
    vTint.rgb *= vTint.a;
    vUv = placeInPicture();
    gl_Position = uToScreen * vec4(world, 1.0);
})";

// With premultiplied blending, an alpha of 0 keeps the whole background and adds the colour to it.
inline constexpr const char* PlainFragment = R"(
uniform sampler2D uPicture;
uniform vec4 uGlow;
in highp vec2 vUv;
in vec4 vTint;
out vec4 oColour;
void main() {
    oColour = vTint * texture(uPicture, vUv);
    oColour.rgb += uGlow.rgb;
#ifdef ADDITIVE
    oColour.a = 0.0;
#endif
})";
}
