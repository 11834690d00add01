#pragma once
namespace Engine::Shaders {

/// Parts of a dome, each a strip from the nadir up over a wall, before which all clouds lie, to the zenith.
inline constexpr int SkyParts = 24, SkyCorners = 8;

inline constexpr const char* SkyVertex = R"(
uniform mat4 uToScreen;
uniform float uDrift;
out mediump vec3 vRay;
out vec2 vFar, vNear; // where two layers of clouds lie on their picture
void main() { // the dome stands still in the world, or clouds would swim while a camera turns
    const vec3 rings[5] = vec3[](vec3(0.0, -1.0, -90.0), vec3(1.0, 0.0, 0.0), vec3(1.0, 0.364, 20.3), vec3(1.0, 0.675, 34.4), vec3(0.0, 1.0, 90.0));
    vec3 ring = rings[(gl_VertexID + 1) / 2]; // how far out, how high, and that in degrees
    int part = gl_InstanceID + gl_VertexID % 2;
    float round = float(part) / 24.0, angle = 6.2832 * float(part % 24) / 24.0, up = ring.z / 45.0;
    vRay = vec3(ring.x * sin(angle), ring.y, ring.x * cos(angle));
    vFar = vec2(5.0 * round + uDrift, 2.5 * up);
    vNear = vec2(3.0 * round + 1.7 * uDrift, 1.4 * up - 0.05);
    gl_Position = (uToScreen * vec4(vRay, 0.0)).xyww;
})";

/// With `SUN` one is seen, or a moon.
inline constexpr const char* SkyFragment = R"(
uniform sampler2D uHeaps; // the picture of cloud_picture.cpp
uniform vec4 uAbove, uHorizon;
uniform vec3 uShade, uShine; // of clouds, and what light adds to it
uniform vec2 uClear;         // how well far and near ones are seen
uniform highp vec3 uDisc;    // in pixels: where it stands, and its size
uniform vec4 uBlaze;         // round it; how much its halo loses a pixel
uniform float uGlow;
in vec3 vRay;
in highp vec2 vFar, vNear;
out vec4 oColour;
void main() {
    vec3 ray = normalize(vRay), shine = uShine;
    float low = exp(-4.0 * max(ray.y, 0.0)), sunny = max(dot(ray, uToSun), 0.0);
    sunny *= sunny;
    vec3 colour = uHorizon.rgb * (low * (1.35 - 0.35 * low)) + uAbove.rgb * (1.0 - low) + uSun.rgb * (0.3 * sunny * sunny);
#ifdef SUN
    float blaze = uGlow * exp(-4.0 * distance(ray, uToSun)), beyond = length(gl_FragCoord.xy - uDisc.xy) - uDisc.z;
    colour = mix(colour, uBlaze.rgb, blaze) + vec3(0.2, 0.12, 0.16) * (uGlow * exp(-uBlaze.a * max(beyond, 0.0)));
    colour = mix(colour, vec3(1.0, 0.97, 0.83), clamp(-beyond, 0.0, 1.0));
    shine = mix(shine, vec3(1.0, 0.96, 0.8) - uShade, blaze);
#endif
    vec2 far = texture(uHeaps, vFar).rg, near = texture(uHeaps, vNear).rg;
    vec2 seen = clamp(vec2(far.r, near.r) * vec2(15.0, 22.0) - vec2(7.2, 10.5), 0.0, 1.0) * uClear;
    colour = mix(colour, uShade + far.g * shine, seen.x);
    oColour = vec4(mix(colour, uShade + near.g * shine, seen.y), 1.0);
})";

}
