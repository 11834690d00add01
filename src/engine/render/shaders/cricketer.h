/*
 * Lights figures with a main light, a rim from behind and a highlight. The vertex shader chooses
 * the main light and passes on cosines instead of directions, so that the fragment shader needs no
 * vector to the lamp or the eye. It then shapes these cosines into light, compresses bright
 * colours and mixes in the haze last.
 */
#pragma once
// The shaders of all jointed lit meshes. `onCricketers` (mesh_drawer.cpp) provides the colours of the light.
namespace Engine::Shaders {

// The cosines are linear in the normal, so the fragment shader can correct them by dividing by the
// interpolated normal's length. The sun is the main light alone from a cosine of 0.5 between sun
// and eye, and has no share below -0.1. For a bat (tint alpha 0.5), a lamp cosine of -0.5 becomes
// 0.17 * -0.5 + 0.83 * 0.88 = 0.65.
inline constexpr const char* CricketerVertex = R"(
out highp vec2 vUv;
out vec4 vTint; // alpha: how strongly the surface reflects a lamp
out vec4 vNormal; // w: the haze in front of the surface, 0..1
// Cosines of the angles between the normal and: x: the lamp; y: the direction away from the eye; z: the light from behind; w: the half vector.
out vec4 vTurned;
void main() {
    vec3 world = placed(), normal = turned(), toEye = normalize(uEye - world), left = normalize(vec3(toEye.z, 0.0, -toEye.x));
    // The main light is the sun, or a reflector beside the camera if the sun is behind the figure.
    vec3 lamp = normalize(mix(0.75 * (toEye - left) + vec3(0.0, 0.55, 0.0), uToSun, smoothstep(-0.1, 0.5, dot(uToSun, toEye))));
    vec3 behind = 0.85 * left + vec3(0.0, 0.5, 0.0), between = normalize(lamp + toEye);
    vTurned = vec4(dot(normal, lamp), -dot(normal, toEye), dot(normal, behind), dot(normal, between));
    // Bats (the only parts with this roughness) are bright from all sides, because the player sees their shaded side, which would look brown.
    vTurned.x = mix(vTurned.x, 0.88, 0.83 * step(abs(aTint.a - 0.5), 0.01));
    gl_Position = uToScreen * vec4(world, 1.0);
    vNormal = vec4(normal, hazeAt(world, gl_Position.w));
    vTint = vec4(1.16 * aTint.rgb * uTint.rgb, 1.0 - aTint.a);
    vUv = placeInPicture();
})";

// The white print is added after the tint, so it keeps its colour on dyed cloth. The compression
// works per channel: with red 1.5 and blue 0.5, red is divided by 1.56 and blue by 1.08, which
// gives 0.96 and 0.46.
inline constexpr const char* CricketerFragment = R"(
uniform sampler2D uPicture;
in highp vec2 vUv;
in vec4 vTint, vNormal, vTurned;
out vec4 oColour;
void main() {
    vec4 cloth = texture(uPicture, vUv);
    vec3 colour = vTint.rgb * cloth.rgb + 0.95 * (1.0 - cloth.a); // transparent parts of the texture are white print
    // Three lights, as in a film: warm light on one side, the cool sky on the other side, and a bright rim from behind that separates the figure from
    // the lawn.
    vec4 turned = vTurned / length(vNormal.xyz); // normalises, because interpolated normals are shorter, which would be visible on round surfaces
    float lit = smoothstep(-0.45, 0.9, turned.x);
    float rim = smoothstep(-0.64, -0.25, turned.y) * smoothstep(-0.15, 0.65, turned.z);
    float shine = vTint.a * exp2(35.0 * vTint.a * (turned.w - 1.0)); // the stronger the reflection, the smaller the highlight
    vec3 warm = mix(vec3(1.1, 1.01, 0.98), vec3(0.98), lit); // slightly red at the border between light and shade
    vec3 light = mix(uGround.rgb, uSky.rgb, 0.5 * vNormal.y + 0.5) + uSun.rgb * (warm * lit + rim);
    colour = colour * light + uSun.rgb * (0.21 * rim + 0.5 * shine);
    // Compresses bright colours and keeps half of their hue; otherwise skin would turn yellow, and blue pale.
    colour /= 1.0 + 0.48 * max(colour + max(max(colour.r, colour.g), colour.b) - 1.84, 0.0);
    oColour = vec4(colour * (1.0 - vNormal.w) + uHaze.rgb * vNormal.w, 1.0);
})";

}
