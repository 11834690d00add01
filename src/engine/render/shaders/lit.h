/*
 * Draws meshes lit per vertex. Colours are multiplied by their alpha in the vertex shader, and the
 * fragment shader adds haze in proportion to alpha, so transparent pixels get none.
 */
#pragma once
// The looks "Lit", "Cutout", "Greyed" and "Rope".
namespace Engine::Shaders {

// The light is part of `vTint`, so the fragment shader needs just one multiplication. `uTint.a`
// fades colour and opacity together.
inline constexpr const char* LitVertex = R"(
out highp vec2 vUv;
centroid out vec4 vTint; // without centroid, dark dots would appear along the edges of round objects
out float vHaze;
void main() {
    vec3 world = placed(), normal = turned();
    gl_Position = uToScreen * vec4(world, 1.0);
    vUv = placeInPicture();
    vHaze = hazeAt(world, gl_Position.w);
    vTint = aTint * uTint;
    vTint.rgb *= vTint.a * (1.0 - vHaze) * lightOn(normal, dot(normal, uToSun));
})";

// In a cutout, the division makes kept pixels opaque: alpha 0.6 becomes 1. Grey comes last, so
// that it also covers haze and glow.
inline constexpr const char* LitFragment = R"(
uniform sampler2D uPicture;
uniform vec4 uGlow;
in highp vec2 vUv;
centroid in vec4 vTint;
in float vHaze;
out vec4 oColour;
void main() {
    vec4 colour = texture(uPicture, vUv);
#ifdef CUTOUT
    if (colour.a < 0.5) discard;
    colour /= max(colour.a, 0.5); // never divides by 0, not even for discarded pixels, because that would break a whole tile on some phones
#endif
    oColour = colour * vTint;
    oColour.rgb += uHaze.rgb * (vHaze * oColour.a);
    oColour.rgb += uGlow.rgb;
#ifdef GREYED
    oColour.rgb = vec3(dot(oColour.rgb, vec3(0.3, 0.59, 0.11)) * 0.85);
#endif
})";
}
