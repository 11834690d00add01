#pragma once

// The common beginning of the shaders for 3D scenes. The other files in this folder contain the rest of each shader. `lookFor` in mesh_drawer.cpp
// assigns them to the looks.
//
// Fragment shaders are expensive on phones, so calculate only values there that differ between neighbouring pixels. Calculate slowly changing values
// per vertex, read repeating values from a small texture, and let `MeshDrawer` set values that are constant for a mesh. Fragment shaders use
// `mediump` by default. Positions in large textures, positions in the world and times need `highp`.
namespace Engine::Shaders {

/// Inserted before both shaders, because uniforms must have the same precision in both.
inline constexpr const char* Shared = R"(uniform mediump vec4 uSun, uSky, uGround;
uniform mediump vec4 uHaze; // colour of the haze; alpha: 1 / `Air::Haze`
uniform highp vec3 uToSun, uEye, uLowSun; // uEye: position of the camera; uLowSun: direction to a visible sun or moon, 0: none
uniform highp float uTime;
)";

/// Inserted before the vertex shaders of meshes.
inline constexpr const char* Corner = R"(
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec3 aNormal;
layout(location = 2) in vec2 aUv;
layout(location = 3) in vec4 aTint;
layout(location = 4) in uvec3 aBones;
uniform mat4 uToScreen, uPlace;
uniform mat3 uTurn;
uniform vec4 uTint, uUvPlace;

#ifdef JOINTED
uniform vec4 uBones[3 * JOINTED]; // three rows per joint, because some phones read arrays of matrices incorrectly
mat3x4 joint(uint at) { return mat3x4(uBones[3u * at], uBones[3u * at + 1u], uBones[3u * at + 2u]); }
mat3x4 bone() {
    float share = float(aBones.z) / 255.0;
    return joint(aBones.x) * (1.0 - share) + joint(aBones.y) * share;
}
vec3 placed() { return (uPlace * vec4(vec4(aPosition, 1.0) * bone(), 1.0)).xyz; }
vec3 turned() { return normalize(uTurn * (vec4(aNormal, 0.0) * bone())); }
#else
vec3 placed() {
    vec3 world = (uPlace * vec4(aPosition, 1.0)).xyz;
    if (aBones.x > 0u) world.y += 0.16 * sin(4.5 * uTime - 2.0 * world.x - 0.9 * world.z); // moves the cloth of flags
    return world;
}
vec3 turned() { return normalize(uTurn * aNormal); }
#endif

vec2 placeInPicture() { return aUv * uUvPlace.xy + uUvPlace.zw; }

/// `sun`: cosine between the normal and the sun.
vec3 lightOn(vec3 normal, float sun) {
    // Surfaces that face away from the sun get up to half of its light, reflected by the ground.
    return mix(uGround.rgb, uSky.rgb, normal.y * 0.5 + 0.5) + uSun.rgb * max(sun, -0.5 * sun);
}

/// Density of the haze between the camera and a point: increases with distance, and in valleys. A density `d` hides `d / (d + 1)` of the point's
/// colour.
float hazeBefore(vec3 world, float distance) {
    float far = 1.4 * uHaze.a * max(distance, 0.0);
    return far * far * (1.0 + max(0.0, 1.0 - 0.02 * world.y));
}

/// The share of a point's colour that haze hides, 0..1. Also hides the edge of the land, except in clear air, where the land is seen from above like
/// a map.
float hazeAt(vec3 world, float distance) {
    float haze = hazeBefore(world, distance), rim = dot(world.xz, world.xz) / 68000.0, low = max(0.0, 1.0 - 0.05 * world.y);
    haze += step(0.0005, uHaze.a) * rim * rim * rim * low * low;
    return haze / (haze + 1.0);
}
)";
}
