#pragma once
// What is drawn of things once more: "Shadow" and "Outline".
namespace Engine::Shaders {

inline constexpr const char* ShadowVertex = R"(
uniform vec2 uAcross; // how far a second shadow lies from the first for each metre above the ground, and the ground's height
out float vHeight;
void main() {
    vec3 world = placed();
    world.x += float(gl_InstanceID) * uAcross.x * (world.y - uAcross.y);
    vHeight = world.y;
    gl_Position = uToScreen * vec4(world, 1.0);
})";

inline constexpr const char* ShadowFragment = R"(
uniform vec4 uColour;
in float vHeight;
out vec4 oColour;
void main() {
    oColour = uColour;
    oColour.a *= 1.8 - 0.8 * smoothstep(0.02, 0.16, vHeight); // darker where something touches the ground
})";

inline constexpr const char* OutlineVertex = R"(
uniform vec4 uLine; // its width as a part of the screen, the most metres, and the distance from where on it gets thinner
uniform vec4 uColour;
out vec3 vColour;
void main() {
    vColour = mix(uColour.rgb, aTint.rgb, 0.35); // a dark line of what it surrounds
    vec4 at = uToScreen * vec4(placed(), 1.0);
    vec2 aside = (uToScreen * vec4(turned(), 0.0)).xy / uLine.xy;
    at.xy += normalize(aside + vec2(1e-6)) * uLine.xy * min(at.w, uLine.w);
    float near = min(at.w / uLine.w, 1.0), behind = uLine.z * max(0.6, near * near); // or fingers are all line
#ifdef JOINTED
    if (aBones.x != aBones.y) behind += 0.05; // what bends is folded into itself there
#endif
    gl_Position = vec4(at.xy * (1.0 + behind / at.w), at.zw + behind); // written once: some phones' compilers crash else
})";

inline constexpr const char* OutlineFragment = R"(
in vec3 vColour;
out vec4 oColour;
void main() { oColour = vec4(vColour, 1.0); })";

}
