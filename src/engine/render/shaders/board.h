/*
 * Draws an opaque board: the vertex shader picks one of five rows of the picture, and the fragment
 * shader lays moving slanted stripes, then letters, then edge lines over the board's colour.
 */
#pragma once
namespace Engine::Shaders {

/* `fract` keeps the stripe position small; its jump by 1 is invisible, because the stripes repeat
   at whole numbers. A word whose red tint is 0.5 appears once `uReveal` reaches 0.125. */
inline constexpr const char* BoardVertex = R"(
uniform float uTile, uReveal, uWide;
out highp vec2 vUv;
out highp float vLights;
out float vDown, vIsThere;
void main() {
    vUv = vec2(aUv.x / (1.0 + uWide), (uTile + aUv.y) / 5.0);
    vDown = aUv.y - 0.5;
    vLights = 26.0 * aUv.x + 0.5 * aUv.y - fract(1.2 * uTime);
    vIsThere = step(aTint.r, 4.0 * uReveal); // whole words appear one after the other
    gl_Position = uToScreen * vec4(placed(), 1.0);
})";

/* `fwidth` fits the soft edges of stripes and lines to the pixel size; the minimum of 0.0001
   avoids a division by 0. */
inline constexpr const char* BoardFragment = R"(
uniform sampler2D uPicture;
uniform vec4 uColour, uTextColour;
uniform float uFlames;
in highp vec2 vUv;
in highp float vLights;
in float vDown, vIsThere;
out vec4 oColour;
void main() {
    vec2 seen = texture(uPicture, vUv).rg; // r: letters; g: lighter areas behind them
    float light = clamp((abs(2.0 * fract(vLights) - 1.0) - 0.5) / max(fwidth(vLights), 0.0001) + 0.5, 0.0, 1.0);
    vec3 colour = uColour.rgb * (0.89 + 0.16 * light * uFlames - 0.22 * vDown);
    colour += seen.g * (0.35 * colour + 0.03);
    colour = mix(colour, uTextColour.rgb, mix(0.6 * light, seen.r, vIsThere));
    // A bright line along the upper and the lower edge.
    float line = clamp((abs(vDown) - 0.44) / max(fwidth(vDown), 0.0001) + 0.5, 0.0, 1.0);
    oColour = vec4(mix(colour, 0.6 * uTextColour.rgb + 0.4, line), 1.0);
})";
}
