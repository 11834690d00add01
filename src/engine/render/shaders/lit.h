#pragma once
// "Lit", "Built", "Cutout", "Greyed" and "Rope".
namespace Engine::Shaders {

inline constexpr const char* LitVertex = R"(
out highp vec2 vUv;
out vec4 vTint;
out float vHaze;
#ifdef BUILT
out highp vec3 vWorld;
#endif
void main() {
    vec3 world = placed(), normal = turned();
    gl_Position = uToScreen * vec4(world, 1.0);
    vUv = placeInPicture();
    vHaze = hazeAt(world, gl_Position.w);
    vTint = aTint * uTint;
    vTint.rgb *= vTint.a * (1.0 - vHaze) * lightOn(normal, dot(normal, uToSun));
#ifdef BUILT
    vWorld = world;
#endif
})";

inline constexpr const char* LitFragment = R"(
uniform sampler2D uPicture;
uniform vec4 uGlow;
in highp vec2 vUv;
in vec4 vTint;
in float vHaze;
out vec4 oColour;

#ifdef BUILT
in highp vec3 vWorld;
/// How light it is there. Each row of tiles lies on the next, and leaves grow in tufts; from afar both are plain.
highp float clad() {
    precision highp float;
    float pixel = fwidth(vUv.y), fine = length(fwidth(vWorld));
    if (vUv.y < 0.0) { // below the sunny top of each tuft lies the next one's shade
        vec3 at = vWorld + 0.4 * sin(1.3 * vWorld.yzx);
        vec2 wide = abs(sin(vec2(2.1, 1.8) * at.xz + 1.1 * at.y)), thin = sin(vec2(10.5, 9.1) * at.zx + vec2(-8.0, 7.0) * at.y);
        float tuft = fract(0.8 * at.y - 0.5 * (wide.x + wide.y) + 0.13 * (thin.x + thin.y));
        return 1.0 + (0.28 * tuft * smoothstep(1.0, 0.88, tuft) + 0.06 * thin.x * thin.y - 0.13) * clamp(1.4 - 1.2 * fine, 0.0, 1.0);
    }
    if (vUv.y < 1.0) return 1.0;
    float row = floor(vUv.y), down = vUv.y - row, across = vUv.x + 0.5 * mod(row, 2.0), gap = abs(fract(across) - 0.5);
    float own = fract(437.5 * sin(12.9 * floor(across) + 78.2 * row));
    return 1.0 + (0.3 * down - 0.17 + 0.16 * (own - 0.5) - 0.16 * smoothstep(0.4, 0.48, gap)) * clamp(1.6 - 2.5 * pixel, 0.0, 1.0);
}
#endif

void main() {
    oColour = vTint;
#ifdef PICTURE
    vec4 colour = texture(uPicture, vUv);
#ifdef CUTOUT
    if (colour.a < 0.5) discard;
    colour /= colour.a;
#endif
    oColour *= colour;
#endif
#ifdef BUILT
    oColour.rgb *= clad();
#endif
    oColour.rgb += uHaze.rgb * (vHaze * oColour.a);
#ifdef GREYED
    oColour.rgb = vec3(dot(oColour.rgb, vec3(0.3, 0.59, 0.11)) * 0.85);
#endif
    oColour.rgb += uGlow.rgb;
})";

}
