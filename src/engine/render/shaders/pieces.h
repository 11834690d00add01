/*
 * Draws three kinds of particles with one pair of shaders, so that they can share a mesh. `aUv.x`
 * selects the kind: below 2 is light, above 4 is powder with coordinates shifted by 6, and values
 * between are paper, so all corners of a particle must stay in the same range. The vertex shader
 * turns the kind into sharpness, colours and a bright centre, and the fragment shader needs no
 * branches. Colours are multiplied by opacity, and `clear` fades both between the distances 2.1
 * and 4.7.
 */
#pragma once
namespace Engine::Shaders {

/// The texture coordinates decide how a particle is drawn: as light, as powder in the sun, or in its own colour, like paper.
inline constexpr const char* PiecesVertex = R"(
out mediump vec3 vGlow;       // xy: position within the particle, -1..1; z: opacity of its centre
out mediump vec2 vSharp;      // x: sharpness of the particle's edge; y: sharpness of its bright centre, which is also smaller if y is higher
out mediump vec4 vTint, vHot; // `vHot`: colour and brightness of the centre
void main() {
    vec3 world = placed();
    if (aUv.x > 2.0 && aUv.x < 3.0) { // paper of size aUv.y, which shrinks close to the camera
        vec3 arm = aNormal * aUv.y * (aUv.x - 2.0); // from the paper's centre to this vertex
        float wide = length(vec3(uToScreen[0][0], uToScreen[1][0], uToScreen[2][0])) * aUv.y;
        world -= arm * clamp(1.0 - 0.018 * (uToScreen * vec4(world - arm, 1.0)).w / wide, 0.0, 1.0);
    }
    gl_Position = uToScreen * vec4(world, 1.0);
    vec4 own = aTint * uTint;
    if (aUv.x < 2.0) { // light: saturated, partly additive, with a white centre unless it is faint
        vGlow = vec3(aUv, 1.75);
        vSharp = vec2(0.85, 1.63);
        vTint = vec4(own.rgb * own.rgb, 0.57);
        vHot = vec4(mix(own.rgb, vec3(1.0), 0.7), own.a * own.a);
    } else if (aUv.x > 4.0) { // powder by day: covers the background. Faint powder glows, too, because red would look grey
        vGlow = vec3(aUv.x - 6.0, aUv.y, 0.0);
        vSharp = vec2(1.25, 2.0);
        vTint = vec4(own.rgb, 0.7 + 0.3 * own.a);
        vHot = vec4(1.0, 0.98, 0.9, own.a * own.a * own.a);
    } else {
        vGlow = vec3(0.0);
        vSharp = vec2(1.0);
        vTint = vec4(own.rgb, 1.0);
        vHot = vec4(0.0);
    }
    float clear = own.a * smoothstep(2.1, 4.7, gl_Position.w); // invisible close to the camera
    vTint *= clear;
    vHot.rgb *= clear;
})";

// For paper, `vGlow` is 0, so `away` is 0 and the tint passes unchanged. For light, the edge fades
// to 0 at `away` 1 and the centre at 1 / 1.63 = 0.61. A full centre raises the alpha of light to
// 1.75 * 0.57, almost 1, so that it covers the background.
inline constexpr const char* PiecesFragment = R"(
in vec3 vGlow;
in vec2 vSharp;
in vec4 vTint, vHot;
out vec4 oColour;
void main() {
    float away = length(vGlow.xy);
    vec2 seen = smoothstep(0.0, 1.0, vec2(vSharp.x, 1.0) - away * vSharp);
    float hot = seen.y * vHot.a;
    oColour = vec4(mix(seen.x * vTint.rgb, vHot.rgb, hot), max(seen.x, vGlow.z * hot) * vTint.a);
})";
}
