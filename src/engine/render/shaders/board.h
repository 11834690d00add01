#pragma once
namespace Engine::Shaders {

inline constexpr const char* BoardVertex = R"(
out highp vec2 vUv;
void main() {
    vUv = aUv;
    gl_Position = uToScreen * vec4(placed(), 1.0);
})";

inline constexpr const char* BoardFragment = R"(
precision highp float;
uniform sampler2D uPicture;
uniform vec4 uColour, uTextColour;
uniform float uTile, uReveal, uFlames, uWide;
in vec2 vUv;
out vec4 oColour;

/// U counts its pieces. A long name stands once on each, and what has just happened twice.
vec3 board() {
    float isNews = step(0.5, uTile), along = vUv.y, pixel = fwidth(along); // from the top
    float across = vUv.x * (1.0 + isNews) / (1.0 + uWide), lean = 13.0 * vUv.x + 0.5 * along;
    float lit = clamp((abs(2.0 * fract(lean - 1.2 * uTime) - 1.0) - 0.5) / fwidth(lean) + 0.5, 0.0, 1.0);
    vec3 colour = uColour.rgb * (1.0 + 0.16 * lit * uFlames - 0.22 * along);
    float isSign = (1.0 - isNews) * step(0.5, fract(0.5 * vUv.x)); // three wickets by turns with the name
    colour = mix(colour, 1.35 * colour + 0.03, isSign);
    vec2 part = vec2(0.62 / (1.0 + isNews), 0.8 / 8.0); // of its row, without the air around the letters
    vec2 place = vec2(0.5, (uTile + 0.1) / 8.0) + vec2(fract(across) - 0.5, along) * part, whole = vec2(across, along) * part;
    float letter = textureGrad(uPicture, place, dFdx(whole), dFdy(whole)).a;
    vec2 stumps = abs(vec2(4.0 * fract(3.0 * across) - 2.0, along - 0.56));
    float wicket = max(min(stumps.x, abs(stumps.x - 0.2)) - 0.06, stumps.y - 0.24);
    wicket = min(wicket, max(stumps.x - 0.29, abs(along - 0.25) - 0.045));
    letter = mix(letter, clamp(0.5 - wicket / pixel, 0.0, 1.0), isSign);
    float isThere = step(fract(0.37 * floor(across)), 4.0 * uReveal); // one whole word after the other, over lights that run
    colour = mix(colour, uTextColour.rgb, mix(0.6 * lit, letter, isThere));
    // A line of light above and below.
    float edge = min(along, 1.0 - along);
    return mix(colour, 0.6 * uTextColour.rgb + 0.4, clamp((0.06 - edge) / pixel + 0.5, 0.0, 1.0) * min(1.0, 0.12 / pixel));
}

void main() { oColour = vec4(board(), 1.0); })";
}
