/*
 * Draws water with waves, a reflected sky, foam at the shore and glints. The vertex shader
 * provides light and haze, and `vUv.y` carries the distance from the shore. The fragment shader
 * derives one `wave` value from two textures that move in opposite directions, and reuses it for
 * brightness, reflection, foam and glints, so that these move together.
 */
#pragma once
namespace Engine::Shaders {

/* `uLowSun` is 0 or a direction of length 1, so the distance for haze is halved, or quartered with
   a visible sun. Density grows with the square of the distance, so it falls to a quarter or a
   sixteenth. */
inline constexpr const char* WaterVertex = R"(
out highp vec2 vUv;
out highp vec3 vWorld;
out mediump vec3 vColour, vLight;
out mediump float vHaze;
void main() {
    vec3 normal = turned();
    vWorld = placed();
    vLight = lightOn(normal, dot(normal, uToSun));
    vColour = aTint.rgb * uTint.rgb * vLight;
    vUv = vec2(3.2 * aUv.x, aUv.y);
    gl_Position = uToScreen * vec4(vWorld, 1.0);
    // Water gets less haze than the land, because it already reflects the sky. With more haze, it would look olive in the evening.
    float haze = hazeBefore(vWorld, 0.5 * gl_Position.w / (1.0 + dot(uLowSun, uLowSun)));
    vHaze = haze / (haze + 1.0);
})";

/* `swell.y` is 9 at a distance of 100 from the origin and 4.5 at 400, so waves stretch with
   distance. `skim` is 0 looking straight down and 1 at the horizon; its fourth power keeps
   reflections to flat angles. Foam swings between 0.8 and 2.4 from the shore and is gone 0.47 from
   its middle. On the golden path, `1.0 - path` removes the pale glints. */
inline constexpr const char* WaterFragment = R"(
uniform sampler2D uSpots;
in highp vec2 vUv;
in highp vec3 vWorld;
in vec3 vColour, vLight;
in float vHaze;
out vec4 oColour;

/// Brightness of a pattern of short dashes in rows: 1 in the centre of a dash, 0 between dashes.
float dash(highp float row, highp float along) {
    vec2 at = fract(vec2(row, along + 0.38 * floor(row)));
    at *= 4.0 - 4.0 * at;
    return at.x * at.y * at.y;
}

void main() {
    // Texture coordinates along rays from the field. On the screen, waves get flatter towards the horizon.
    highp vec2 swell = vec2(vUv.x, 90.0 * inversesqrt(length(vWorld.xz))), sway = vec2(0.006, 0.02) * uTime;
    float wave = texture(uSpots, swell + sway).r + texture(uSpots, vec2(2.6, 1.7) * swell - 1.7 * sway).r - 1.0, shore = vUv.y;
    vec3 colour = vColour * (1.3 - 0.3 * smoothstep(5.0, 16.0, shore) + 0.14 * wave);

    // Reflects more of the sky at flat angles, first on some waves, because an even mixture looks dull.
    highp vec3 way = normalize(vWorld - uEye);
    float skim = 1.0 + way.y;
    skim *= skim;
    bool isSunLow = uLowSun.y > 0.0;
    float sky = smoothstep(0.45, 0.85, skim * skim + 0.35 * wave) * (isSunLow ? 0.12 : 0.45);
    colour = mix(colour, uHaze.rgb, mix(sky, 1.0, vHaze));
    float foam = shore - 1.6 - 0.8 * sin(0.8 * uTime + 5.0 * wave); // foam that moves towards the shore and back
    colour = mix(colour, min(1.6 * vLight, 1.0), clamp(1.4 - 3.0 * abs(foam), 0.0, 0.8));

    // Glints, which haze doesn't hide.
    float glint = 0.7 * smoothstep(0.3, 0.75, dash(7.0 * swell.y, 7.0 * swell.x + 0.11 * uTime)) * smoothstep(0.3, 0.65, wave);
    if (isSunLow) { // a golden path of glints that widens towards the camera
        highp float narrow = 0.035 - 0.3 * way.y;
        float path = exp((dot(normalize(way.xz), uLowSun.xz) - 1.0) / (narrow * narrow));
        float gold = dash(11.2 * swell.y, 5.0 * swell.x + 0.14 * uTime) + 0.5 * wave + 0.85 * path;
        colour = mix(colour, vec3(1.0, 0.95, 0.78), glint * (1.0 - path));
        colour = mix(colour + path * vec3(0.3, 0.17, 0.0), vec3(1.0, 0.92, 0.66), smoothstep(1.04, 1.16, gold));
    } else {
        colour = mix(colour, vec3(0.94, 0.99, 1.0), glint);
    }
    oColour = vec4(colour, 1.0);
})";
}
