#pragma once
namespace Engine::Shaders {

inline constexpr const char* WaterVertex = R"(
out vec2 vUv;
out vec4 vTint;
out vec3 vLight, vWorld;
void main() {
    vec3 normal = turned();
    vWorld = placed();
    vLight = lightOn(normal, dot(normal, uToSun));
    vTint = aTint * uTint;
    vUv = placeInPicture();
    gl_Position = uToScreen * vec4(vWorld, 1.0);
})";

inline constexpr const char* WaterFragment = R"(
precision highp float;
uniform sampler2D uSpots;
in vec2 vUv;
in vec4 vTint;
in vec3 vLight, vWorld;
out vec4 oColour;
void main() {
    vec4 colour = vec4(vTint.rgb * vLight, 1.0);
    // In rays from the field, and denser far away: so waves lie flat wherever the eye is.
    vec2 swell = vec2(3.2 * atan(-vWorld.x, -vWorld.z), 90.0 * inversesqrt(length(vWorld.xz))), sway = vec2(0.006, 0.02) * uTime;
    float wave = texture(uSpots, swell + sway).r + texture(uSpots, vec2(2.6, 1.7) * swell - 1.7 * sway).r - 1.0;
    // The flatter it is seen, the more of the sky lies in it: on some waves first, since a mixture of both is dull.
    vec3 way = normalize(vWorld - uEye);
    float skim = 1.0 + way.y, path = dot(uLowSun, uLowSun) * exp((dot(normalize(way.xz), uLowSun.xz) - 1.0) / pow(0.035 - 0.3 * way.y, 2.0));
    colour.rgb *= 1.0 + 0.3 * smoothstep(16.0, 5.0, vUv.y) + 0.14 * wave;
    colour.rgb = mix(colour.rgb, uHaze.rgb, smoothstep(0.45, 0.85, skim * skim * skim * skim + 0.35 * wave) * (0.45 - 0.33 * dot(uLowSun, uLowSun)));
    float foam = vUv.y - 1.6 - 0.8 * sin(0.8 * uTime + 5.0 * wave); // comes and goes along the shore
    colour.rgb = mix(colour.rgb, min(1.6 * vLight, 1.0), 0.8 * smoothstep(0.5, 0.2, abs(foam)));
    // Has the sky in it already, and below an evening's it would be olive.
    float far = 1.4 * uHaze.a / gl_FragCoord.w / (2.0 + 2.0 * dot(uLowSun, uLowSun)), haze = far * far * (1.0 + max(0.0, 1.0 - 0.02 * vWorld.y));
    colour.rgb = mix(colour.rgb, uHaze.rgb, haze / (haze + 1.0));
    // Short glints in level rows, finer far away. Below a low sun they are close and golden, in a path that widens towards the eye;
    // no haze dims them.
    float row = 7.0 * swell.y;
    float dash = sin(3.1416 * fract(row)) * (0.5 + 0.5 * sin(44.0 * swell.x + 2.4 * floor(row) + 0.7 * uTime));
    vec3 glint = mix(vec3(0.94, 0.99, 1.0), vec3(1.0, 0.95, 0.78), dot(uLowSun, uLowSun));
    colour.rgb = mix(colour.rgb, glint, 0.7 * smoothstep(0.3, 0.75, dash) * smoothstep(0.3, 0.65, wave) * (1.0 - path));
    row *= 1.6;
    dash = sin(3.1416 * fract(row)) * (0.5 + 0.5 * sin(31.0 * swell.x + 2.4 * floor(row) + 0.9 * uTime)) + 0.5 * wave;
    float gold = dot(uLowSun, uLowSun) * smoothstep(0.0, 0.12, dash + 0.85 * path - 1.0);
    colour.rgb = mix(colour.rgb + path * vec3(0.3, 0.17, 0.0), vec3(1.0, 0.92, 0.66), gold);
    oColour = colour;
})";

}
