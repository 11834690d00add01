#pragma once
namespace Engine::Shaders {

inline constexpr const char* PiecesVertex = R"(
out vec2 vUv;
out vec4 vTint;
void main() {
    vec3 world = placed();
    if (aUv.x == 2.5) { // paper, and how large: its normal leads to this corner from its middle, and right before the lens it stays small
        float wide = length(vec3(uToScreen[0][0], uToScreen[1][0], uToScreen[2][0])) * aUv.y;
        world -= aNormal * aUv.y * clamp(1.0 - 0.018 * (uToScreen * vec4(world - aNormal * aUv.y, 1.0)).w / wide, 0.0, 1.0);
    }
    vTint = aTint * uTint;
    vUv = aUv;
    gl_Position = uToScreen * vec4(world, 1.0);
})";

inline constexpr const char* PiecesFragment = R"(
precision highp float;
in vec2 vUv;
in vec4 vTint;
out vec4 oColour;
void main() {
    vec4 colour = vec4(vTint.rgb * vTint.a, vTint.a);
    if (vUv.x < 2.0) { // light: deep in colour, added in part to what lies behind, and white-hot in its middle unless it is faint
        float near = max(0.0, 1.0 - length(vUv)), halo = near * near * (2.0 - near);
        float hot = min(1.0, 1.7 * halo * halo * near) * vTint.a * vTint.a;
        vec3 deep = vTint.rgb * vTint.rgb;
        colour = vTint.a * vec4(mix(deep * halo, mix(vTint.rgb, vec3(1.0), 0.7), hot), max(0.6 * halo, hot));
    } else if (vUv.x > 4.0) { // by day: covers what lies behind, soft at its edge, and as hot. What is faint shines too: red powder was grey
        float near = max(0.0, 1.0 - length(vUv - vec2(6.0, 0.0))), hot = smoothstep(0.5, 1.0, near) * vTint.a * vTint.a * vTint.a;
        colour = vTint.a * smoothstep(0.0, 0.8, near) * vec4(mix(vTint.rgb, vec3(1.0, 0.98, 0.9), hot), 0.7 + 0.3 * vTint.a);
    }
    colour *= 1.0 - smoothstep(0.18, 0.42, gl_FragCoord.w);
    oColour = colour;
})";

}
