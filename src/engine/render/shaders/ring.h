#pragma once
namespace Engine::Shaders {

inline constexpr const char* RingVertex = R"(
out vec4 vTint;
out highp vec3 vWorld;
void main() {
    vWorld = placed();
    vTint = aTint * uTint;
    vTint.rgb *= vTint.a;
    gl_Position = uToScreen * vec4(vWorld, 1.0);
})";

inline constexpr const char* RingFragment = R"(
precision highp float;
uniform vec4 uRing;
uniform float uRadius;
in vec4 vTint;
in vec3 vWorld;
out vec4 oColour;
void main() {
    vec2 away = vWorld.xz - uRing.xz;
    float turn = atan(away.y, away.x), ragged = sin(5.0 * turn + uRing.x) + 0.6 * sin(11.0 * turn + uRing.z);
    float wave = length(away) / uRadius - sqrt(uRing.w) * (0.7 + 0.03 * ragged), width = 0.18 + 0.1 * uRing.w;
    oColour = vTint * smoothstep(width, 0.0, abs(wave)) * (0.75 + 0.15 * ragged) * (1.0 - uRing.w);
})";

}
