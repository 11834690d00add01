#pragma once

// What the shaders of all looks begin with. Each look has a file of its own beside this one, with a vertex and a fragment shader that read from
// top to bottom: its colour, light, haze. The table in mesh_drawer.cpp names them.
//
// A phone pays for each pixel: work out there only what differs from its neighbour. What changes slowly is told by corners, what repeats by a
// small picture, what is the same for the whole mesh by `MeshDrawer`. Pixels count in halves unless a shader says `highp`, which a place on a
// large picture, a place in the world and the time need.
namespace Engine::Shaders {

/// Joints of one mesh.
inline constexpr int MostBones = 60;

/// Before both shaders: they must agree on the precision of what both read.
inline constexpr const char* Shared = R"(uniform mediump vec4 uSun, uSky, uGround;
uniform mediump vec4 uHaze; // its colour, and 1 / `Air::Haze`
uniform highp vec3 uToSun, uEye, uLowSun; // the camera; the way to a sun that is seen, none: 0
uniform highp float uTime;
)";

/// Before vertex shaders.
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
uniform vec4 uBones[180]; // three rows each: some phones read an array of matrices wrong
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
    if (aBones.x > 0u) world.y += 0.16 * sin(4.5 * uTime - 2.0 * world.x - 0.9 * world.z); // a flag's cloth
    return world;
}
vec3 turned() { return normalize(uTurn * aNormal); }
#endif

vec2 placeInPicture() { return aUv * uUvPlace.xy + uUvPlace.zw; }

/// `sun`: how much a surface turns to it.
vec3 lightOn(vec3 normal, float sun) {
    return mix(uGround.rgb, uSky.rgb, normal.y * 0.5 + 0.5) + uSun.rgb * max(sun, -0.5 * sun); // the ground throws half of it back
}

/// How thick haze is before what stands there: crisp near by, soft far away, thicker in valleys. `haze / (haze + 1)` of it is lost.
float hazeBefore(vec3 world, float distance) {
    float far = 1.4 * uHaze.a * max(distance, 0.0);
    return far * far * (1.0 + max(0.0, 1.0 - 0.02 * world.y));
}

/// How much of it is lost, 0..1. No land ends at an edge, and far hills stand in mist, but in clear air a map is seen from above.
float hazeAt(vec3 world, float distance) {
    float haze = hazeBefore(world, distance), rim = dot(world.xz, world.xz) / 68000.0, low = max(0.0, 1.0 - 0.05 * world.y);
    haze += step(0.0005, uHaze.a) * rim * rim * rim * low * low;
    return haze / (haze + 1.0);
}
)";
}
