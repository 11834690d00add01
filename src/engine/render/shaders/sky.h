#pragma once
namespace Engine::Shaders {

inline constexpr const char* SkyVertex = R"(
uniform mat4 uBack;
out vec3 vRay, vFromSun;
vec3 rayAt(vec2 place) {
    vec4 near = uBack * vec4(place, -1.0, 1.0), far = uBack * vec4(place, 1.0, 1.0);
    return far.xyz / far.w - near.xyz / near.w;
}
void main() {
    vec2 corner = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    vRay = rayAt(corner);
    // On the picture, where a disc is round wherever it stands; far off if it is behind the camera.
    vec3 ahead = rayAt(vec2(0.0));
    vFromSun = vRay / length(ahead) - uToSun * length(ahead) / max(dot(ahead, uToSun), 1e-3 * length(ahead));
    gl_Position = vec4(corner, 1.0, 1.0);
})";

inline constexpr const char* SkyFragment = R"(
precision highp float;
uniform sampler2D uHeaps; // the picture of cloud_picture.cpp
uniform vec4 uAbove, uHorizon;
uniform float uClouds;
uniform vec2 uDisc; // of a sun or moon that is seen: its size, and how much it glows
in vec3 vRay, vFromSun;
out vec4 oColour;

vec2 heap(vec2 at) { // the way between two points is rounded, or clouds have corners
    vec2 size = vec2(textureSize(uHeaps, 0)), point = at * size - 0.5, between = fract(point);
    between = mix(between, between * between * (3.0 - 2.0 * between), 0.6);
    return textureLod(uHeaps, (floor(point) + between + 0.5) / size, 0.0).rg;
}

void main() {
    vec3 ray = normalize(vRay), above = uAbove.rgb, horizon = uHorizon.rgb;
    float up = max(ray.y, 0.0), high = 1.0 - exp(-4.0 * up), sun = max(dot(ray, uToSun), 0.0), away = distance(ray, uToSun);
    vec3 colour = mix(horizon, above, high) + horizon * (0.35 * high * (1.0 - high)) + uSun.rgb * (0.3 * sun * sun * sun * sun);
    vec3 blaze = min(1.1 * uSun.rgb + vec3(0.0, 0.06, 0.08), 1.0);
    float glow = uDisc.y * exp(-4.0 * away), fromSun = length(vFromSun);
    colour = mix(colour, blaze, glow);
    colour += uDisc.y * vec3(0.2, 0.12, 0.16) * exp(-18.0 * max(fromSun - uDisc.x, 0.0));
    colour = mix(colour, vec3(1.0, 0.97, 0.83), clamp((uDisc.x - fromSun) / fwidth(fromSun), 0.0, 1.0)); // behind clouds
    if (uClouds > 0.0 && up > 0.0) {
        // Far and near ones, which each place sees from another side.
        vec2 place = vec2(atan(ray.x, ray.z) / 3.1416, asin(up) / 0.7854);
        float own = 3.0 * (horizon.g + above.g) + 0.0004 * uTime;
        vec2 far = heap(vec2(2.5 * place.x + own, 2.5 * place.y)), near = heap(vec2(1.5 * place.x + 1.7 * own, 1.4 * place.y - 0.05));
        float white = 0.57 * max(above.r, max(above.g, above.b)); // less so at night, when the ball is
        vec3 dark = mix(horizon, above, 0.3), bright = mix(horizon, vec3(max(horizon.r, max(horizon.g, horizon.b))), white) + 0.04;
        bright = mix(bright, vec3(1.0, 0.96, 0.8), glow);
        colour = mix(colour, mix(dark, bright, far.g), smoothstep(0.47, 0.56, far.r) * uClouds * 0.6);
        colour = mix(colour, mix(dark, bright, near.g), smoothstep(0.47, 0.53, near.r) * uClouds);
    }
    oColour = vec4(colour, 1.0);
})";

}
