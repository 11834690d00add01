/*
 * Draws a mesh again as a flat-coloured shadow or as a line around it. Both vertex shaders move
 * the mesh's own corners, so they follow its joints and movements through `placed`.
 */
#pragma once
// The looks "Shadow" and "Outline", with which meshes are drawn a second time.
namespace Engine::Shaders {

// The first instance stays in place. The second moves sideways in proportion to its height above
// `uAcross.y`, so both shadows meet at the ground: with `uAcross.x` 0.4, a point 1.5 metres up
// moves by 0.6.
inline constexpr const char* ShadowVertex = R"(
uniform vec2 uAcross; // x: distance of the second shadow from the first, per metre of height; y: height of the ground
out float vHeight;
void main() {
    vec3 world = placed();
    world.x += float(gl_InstanceID) * uAcross.x * (world.y - uAcross.y);
    vHeight = world.y;
    gl_Position = uToScreen * vec4(world, 1.0);
})";

// The opacity is 1.8 times that of `uColour` up to a height of 0.02 and falls to 1 times at 0.16.
inline constexpr const char* ShadowFragment = R"(
uniform vec4 uColour;
in float vHeight;
out vec4 oColour;
void main() {
    oColour = uColour;
    oColour.a *= 1.8 - 0.8 * smoothstep(0.02, 0.16, vHeight); // darker where an object touches the ground
})";

// Multiplying by `at.w` cancels the perspective division, so the width on the screen is constant
// up to `uLine.w`; at twice that distance it is half. `behind` is added to z and w, and the factor
// on xy cancels its effect on the screen position, so only the depth changes. The 1e-6 avoids
// normalising a zero vector.
inline constexpr const char* OutlineVertex = R"(
uniform vec4 uLine; // xy: width in NDC (-1..1); z: maximum width in metres; w: distance in metres from which the line gets thinner
uniform vec4 uColour;
out vec3 vColour;
void main() {
    vColour = mix(uColour.rgb, aTint.rgb, 0.35); // a dark line, slightly tinted by the object
    vec4 at = uToScreen * vec4(placed(), 1.0);
    vec2 aside = (uToScreen * vec4(turned(), 0.0)).xy / uLine.xy;
    at.xy += normalize(aside + vec2(1e-6)) * uLine.xy * min(at.w, uLine.w);
    // `behind`: how far the line is moved away from the camera; otherwise, it would cover the fingers
    float near = min(at.w / uLine.w, 1.0), behind = uLine.z * max(0.6, near * near);
#ifdef JOINTED
    if (aBones.x != aBones.y) behind += 0.05; // skin folds at joints, so the line is moved further away there
#endif
    gl_Position = vec4(at.xy * (1.0 + behind / at.w), at.zw + behind); // assigned only once, because some phones' compilers crash otherwise
})";

inline constexpr const char* OutlineFragment = R"(
in vec3 vColour;
out vec4 oColour;
void main() { oColour = vec4(vColour, 1.0); })";

}
