/*
 * Draws the sky from vertex and instance numbers alone, without a vertex buffer. The vertex shader
 * builds one side of the dome per instance and passes on a ray, from which the fragment shader
 * gets the height above the horizon. It layers from back to front: the gradient, the sun or moon,
 * far clouds, then near clouds, so clouds can cover the disc. The disc is measured in pixels,
 * which gives it an edge one pixel soft. Cloud opacity is a steep ramp: in the far layer, it is 0
 * at a texture value of 0.48 and full at about 0.55.
 */
#pragma once
namespace Engine::Shaders {

/// The sky is a dome with this many sides. Each side is a triangle strip from the nadir over a vertical wall, which shows the clouds, to the zenith.
inline constexpr int SkySides = 8 /* same as `sides` in the shader */, SkyCorners = 6;

// The corners 0 to 5 use the rings 0, 1, 1, 2, 2, 3, and odd corners belong to the next side,
// which gives the strip from nadir to zenith. The 0 in `vec4(vRay, 0.0)` ignores the camera's
// position, so the sky stays infinitely far away. `xyww` sets the depth to 1, the far plane, so
// the depth test must accept that value. At the seam, `round` is 1 while the angle returns to 0,
// so the clouds continue instead of running backwards.
inline constexpr const char* SkyVertex = R"(
uniform mat4 uToScreen;
uniform float uDrift;
out vec3 vRay;
out vec2 vAround; // horizontal texture coordinates of the clouds. x: far layer; y: near layer
void main() { // the dome is fixed in the world, so that clouds don't move when the camera rotates
    const vec2 rings[4] = vec2[](vec2(0.0, -1.0), vec2(1.0, 0.0), vec2(1.0, 0.7), vec2(0.0, 1.0)); // x: distance from the axis; y: height
    vec2 ring = rings[(gl_VertexID + 1) / 2];
    const int sides = 8;
    int side = gl_InstanceID + gl_VertexID % 2;
    // modulo, so that the last side ends exactly where the first begins
    float round = float(side) / float(sides), angle = 6.2832 * float(side % sides) / float(sides);
    vRay = vec3(ring.x * sin(angle), ring.y, ring.x * cos(angle));
    vAround = vec2(5.0, 3.0) /* whole numbers, otherwise there would be a seam */ * round + vec2(1.0, 1.7) * uDrift;
    gl_Position = (uToScreen * vec4(vRay, 0.0)).xyww;
})";

/// If `SUN` is defined, the shader draws a sun or moon.
inline constexpr const char* SkyFragment = R"(
uniform sampler2D uHeaps; // texture of clouds, created by cloud_picture.cpp
uniform vec4 uAbove, uHorizon;
uniform vec3 uShade, uShine; // `uShade`: colour of clouds in the shade; `uShine`: added where the clouds are lit
uniform vec2 uClear;         // opacity of the clouds. x: far layer; y: near layer
uniform highp vec3 uDisc;    // the sun or moon, in pixels. x, y: position; z: radius
uniform vec4 uBlaze;         // colour of the sky around the sun or moon; alpha: how fast the glow at the edge of the disc decreases, per pixel
uniform float uGlow;
in highp vec3 vRay;
in highp vec2 vAround;
out vec4 oColour;
void main() {
    highp float unit = inversesqrt(dot(vRay, vRay)), up = unit * vRay.y;
    float low = exp(-4.0 * max(up, 0.0)), sunny = max(unit * dot(vRay, uToSun), 0.0);
    sunny *= sunny;
    vec3 colour = uHorizon.rgb * (low * (1.35 - 0.35 * low)) + uAbove.rgb * (1.0 - low) + uSun.rgb * (0.3 * sunny * sunny), shine = uShine;
#ifdef SUN
    float blaze = uGlow * exp(-4.0 * distance(unit * vRay, uToSun)), beyond = length(gl_FragCoord.xy - uDisc.xy) - uDisc.z;
    colour = mix(colour, uBlaze.rgb, blaze) + vec3(0.2, 0.12, 0.16) * (uGlow * exp(-uBlaze.a * max(beyond, 0.0)));
    colour = mix(colour, vec3(1.0, 0.97, 0.83), clamp(-beyond, 0.0, 1.0));
    shine = mix(shine, vec3(1.0, 0.96, 0.8) - uShade, blaze);
#endif
    vec2 far = texture(uHeaps, vec2(vAround.x, 3.2 * up)).rg, near = texture(uHeaps, vec2(vAround.y, 1.8 * up - 0.05)).rg;
    vec2 seen = clamp(vec2(far.r, near.r) * vec2(15.0, 22.0) - vec2(7.2, 10.5), 0.0, 1.0) * uClear;
    colour = mix(colour, uShade + far.g * shine, seen.x);
    oColour = vec4(mix(colour, uShade + near.g * shine, seen.y), 1.0);
})";
}
