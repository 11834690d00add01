#pragma once
namespace Engine::Shaders {

inline constexpr const char* GroundVertex = R"(
out vec2 vUv;
out vec4 vTint;
out vec3 vLight, vWorld;
void main() {
    vWorld = placed();
    vLight = lightOn(vec3(0.0, 1.0, 0.0), uToSun.y); // blades have the light of what they grow on
    vTint = aTint * uTint;
    vUv = placeInPicture();
    gl_Position = uToScreen * vec4(vWorld, 1.0);
})";

inline constexpr const char* GroundFragment = R"(
precision highp float;
uniform sampler2D uPicture, uSpots;
uniform vec4 uMiddle;
uniform float uRough;
uniform vec4 uGrass, uMown, uLanes, uPitch; // two greens; pairs of lanes a metre across, along, and outwards; half the pitch's size
uniform vec4 uFar; // the light at the rope, and how much of it comes from lamps over the pitch
in vec2 vUv;
in vec4 vTint;
in vec3 vLight, vWorld;
out vec4 oColour;

float lanes(float at) { // -1 and 1 by turns, with crisp edges at any distance
    return clamp((abs(2.0 * fract(at) - 1.0) - 0.5) / (fwidth(at) + 0.002), -1.0, 1.0);
}

/// Mown in lanes out to the rope, and worn towards the pitch in its middle. `clay`: the pitch's colour here. `watched`: by who follows a ball, 1.
vec3 lawn(vec3 clay, vec3 turf, float pool, float watched) {
    vec2 at = vWorld.xz - uMiddle.xy, side = abs(at) - uPitch.xy;
    float middle = length(at), rough = turf.b - 0.5, pixel = fwidth(at.x) + fwidth(at.y), rope = middle - uMiddle.z;
    float edge = length(max(side, 0.0)) + min(max(side.x, side.y), 0.0);
    float round = max(edge, 0.0) / max(max(edge, 0.0) - rope, 0.001) + 0.001 * rough; // 0 at the pitch, 1 at the rope
    vec2 shaken = at + 0.08 * rough;
    float lane = lanes(shaken.x * uLanes.x) * lanes(shaken.y * uLanes.y) * lanes(round * uLanes.z * uMiddle.z);
    vec3 green = mix(uGrass.rgb, uMown.rgb, 0.5 + 0.5 * lane) * (1.0 + lane * (vec3(0.07, 0.05, 0.0) + 0.07 * watched));
    // Where the floodlights cross, pools of light.
    vec2 crossed = sin(0.13 * at + 0.4);
    crossed *= crossed;
    green *= 1.0 + uFar.a * watched * smoothstep(0.0, 0.5, round) * (0.2 + crossed.x * crossed.y) * vec3(0.72, 0.5, 0.42);
    // Beyond the rope the grass is longer, and the boards' shadow lies there.
    green *= 1.0 - 0.16 * clamp(rope / pixel, 0.0, 1.0) - 0.2 * smoothstep(1.8, 3.0, rope) - 0.3 * smoothstep(0.8, 0.2, abs(rope));
    // Some of it grows in thicker patches, whose blades catch more light.
    float thick = smoothstep(-0.2, 1.1, sin(0.9 * at.x + 2.0 * sin(0.37 * at.y)) * sin(0.7 * at.y + 2.0 * sin(0.43 * at.x)));
    green *= 1.0 + (0.75 + 1.1 * thick) * (turf.r - 0.5) + 0.2 * rough + (thick - 0.3) * vec3(0.16, 0.08, 0.0) +
             uRough * pool / uToSun.y * vec3(0.5, 0.24, -0.1);
    float worn = smoothstep(0.25, 0.75, exp(-2.6 * max(edge, 0.0)) + 0.9 * (turf.r - 0.5)); // where many have walked
    green = mix(green, clay * (0.75 + 0.4 * turf.r), 0.55 * worn);
    edge += 0.1 + 0.16 * rough;
    clay *= (0.55 + 0.8 * turf.g) * vec3(0.97, 1.0, 1.05); // the light is warm
    return mix(clay, green, smoothstep(-0.05 - pixel, 0.05 + pixel, edge));
}

void main() {
    vec4 colour;
    float near = gl_FragCoord.w; // 1 / distance
    // Soft shadows drift over it, the longer the lower the sun, but it always comes through on the pitch.
    vec2 thrown = mat2(uToSun.z, -uToSun.x, uToSun.x, uToSun.z) / length(uToSun.xz) * vWorld.xz * vec2(1.0, uToSun.y * uToSun.y);
    float cloud = texture(uSpots, 0.012 * thrown + 0.002 * uTime).r;
    float away = length((vWorld.xz - uMiddle.xy - vec2(0.0, 2.0)) / (uPitch.xy * vec2(3.5, 1.6)));
    float pool = smoothstep(1.25, 0.6, away + 0.9 * (cloud - 0.5));
    float shade = max(pool, 0.75 * smoothstep(0.43, 0.57, cloud));
    float middle = 1.0 - smoothstep(0.0, max(0.9 * uMiddle.z, 1.0), distance(vWorld.xz, uMiddle.xy));
    middle = mix(middle, 1.0 - smoothstep(0.3, 3.4, away), uFar.a);
    vec3 turf = texture(uPicture, 0.3125 * vWorld.xz).rgb;
    colour = vec4(vTint.rgb * (0.75 + 0.5 * turf.r), 1.0);
    float behind = smoothstep(12.0, 16.0, uEye.z - uMiddle.y); // the batter
    float bats = behind * smoothstep(7.0, 3.5, uEye.y), paint = vUv.x < 1.5 ? vTint.a : vTint.a * bats;
    if (vTint.a < 0.99) {
        vec3 grass = lawn(vTint.rgb, turf, pool, 1.0 - bats); // paint on it is worn; or it is mown otherwise, half its tint lighter or darker
        colour.rgb = mix(grass, vUv.x < 1.5 ? vTint.rgb : 2.0 * vTint.rgb * grass, paint * (0.4 + 1.2 * turf.r));
    } else { // faint shadows on the land around, or bare sand is black; at night it has lamps of its own
        shade = max(shade, 0.55);
        colour.rgb *= 1.0 + 0.75 * (cloud - 0.5) * min(1.0, 80.0 * near); // meadows, lush and bare
        middle = max(middle, 0.3 * uFar.a);
    }
    // Warm light lies on the middle, and sky in the shade. Seen from behind the batter, clouds and the grass at his sides are darker.
    colour.rgb *= 1.0 + uRough * ((0.5 + 1.3 * behind) * shade - 0.1 - 1.2 * behind) * vec3(1.3, 1.0, 0.5);
    float beside = smoothstep(2.0, 1.4, away) * behind;
    colour.rgb *= 1.0 - beside * (0.22 * smoothstep(0.09, 0.24, near) + 0.36 * (1.0 - pool) * smoothstep(0.06, 0.11, near));
    colour.rgb *= mix(uFar.rgb, vec3(1.14, 1.13, 1.1) + 0.12 * uFar.a, middle);
    colour.rgb *= vLight;
    float neon = max(0.0, colour.g - 0.68) * smoothstep(0.0, 0.22, colour.g - colour.r); // or grass in the sun hurts the eye
    colour.rgb -= neon * vec3(0.18, 0.42, 0.0);
    float far = 1.4 * uHaze.a / near, haze = far * far * (1.0 + max(0.0, 1.0 - 0.02 * vWorld.y));
    float rim = dot(vWorld.xz, vWorld.xz) / 68000.0, low = max(0.0, 1.0 - 0.05 * vWorld.y); // no land ends at an edge
    haze += step(0.0005, uHaze.a) * rim * rim * rim * low * low; // but in clear air a map is seen from above
    oColour = vec4(mix(colour.rgb, uHaze.rgb, haze / (haze + 1.0)), 1.0);
})";

}
