/*
 * Draws a ragged wave that runs outwards over a mesh and fades, with `uRing.w` as its progress
 * from 0 to 1.
 */
#pragma once
namespace Engine::Shaders {

/* The square root makes the wave start fast and slow down: at progress 0.25, its crest is already
   at 0.35 of `uRadius`, half its final distance. The whole factors 5 and 11 close the ragged line
   after a full turn. */
inline constexpr const char* RingVertex = R"(
uniform vec4 uRing;
uniform float uRadius;
out vec4 vTint;
out float vWave; // position across the wave: 0 at its crest, 1 and -1 at its edges
void main() {
    vec3 world = placed();
    float turn = 6.2832 * aUv.x, ragged = sin(5.0 * turn + uRing.x) + 0.6 * sin(11.0 * turn + uRing.z);
    vWave = (distance(world.xz, uRing.xz) / uRadius - sqrt(uRing.w) * (0.7 + 0.03 * ragged)) / (0.18 + 0.1 * uRing.w);
    vTint = aTint * uTint;
    vTint.rgb *= vTint.a;
    vTint *= (0.75 + 0.15 * ragged) * (1.0 - uRing.w);
    gl_Position = uToScreen * vec4(world, 1.0);
})";

/* Pixels beyond either edge of the wave become fully transparent. */
inline constexpr const char* RingFragment = R"(
in vec4 vTint;
in float vWave;
out vec4 oColour;
void main() { oColour = vTint * (1.0 - smoothstep(0.0, 1.0, abs(vWave))); })";
}
