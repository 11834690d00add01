#pragma once
// Whatever is jointed and lit.
namespace Engine::Shaders {

inline constexpr const char* CricketerVertex = R"(
out highp vec2 vUv;
out vec4 vTint;
out vec3 vNormal, vWorld; // each pixel finds its own light, or corners are seen on round things
void main() {
    vWorld = placed();
    vNormal = turned();
    vTint = vec4(aTint.rgb * uTint.rgb, aTint.a);
    vUv = placeInPicture();
    gl_Position = uToScreen * vec4(vWorld, 1.0);
})";

inline constexpr const char* CricketerFragment = R"(
precision highp float;
uniform sampler2D uPicture;
uniform vec4 uGlow;
in vec2 vUv;
in vec4 vTint; // its alpha: how rough it is
in vec3 vNormal, vWorld;
out vec4 oColour;

/// As in a film still: a warm lamp on one side, the cool sky on the other, and a bright rim from behind, which lifts him from the lawn. `rough`: 0 shines.
vec3 filmed(vec3 colour, float rough) {
    vec3 normal = normalize(vNormal), way = normalize(uEye - vWorld), left = normalize(vec3(way.z, 0.0, -way.x));
    // With the sun behind him, a reflector beside the camera takes its place.
    vec3 lamp = normalize(mix(0.75 * way + vec3(0.0, 0.55, 0.0) - 0.75 * left, uToSun, smoothstep(-0.1, 0.5, dot(uToSun, way))));
    float lit = dot(normal, lamp), key = smoothstep(-0.45, 0.9, lit), edge = 1.0 - max(dot(normal, way), 0.0);
    // Bats, which alone are so rough, are pale from any side: who bats sees the shaded one, and it looked like mud.
    key = mix(key, 1.0, 0.85 * step(abs(rough - 0.5), 0.01));
    // Half as coloured as on the ground, or faces are blue at night.
    vec3 sun = mix(uSun.rgb, dot(uSun.rgb, vec3(0.33)) * vec3(1.08, 1.0, 0.88), 0.6), sky = mix(uGround.rgb, uSky.rgb, normal.y * 0.5 + 0.5);
    vec3 light = mix(sky, dot(sky, vec3(0.33)) * vec3(0.92, 0.98, 1.12), 0.6) + sun * (0.98 * key);
    light += sun * vec3(0.12, 0.03, 0.0) * (key * (1.0 - key)); // warm where light turns to shade
    float rim = smoothstep(0.36, 0.75, edge) * smoothstep(-0.15, 0.65, dot(normal, 0.85 * left + vec3(0.0, 0.5, 0.0)));
    float shine = (1.0 - rough) * pow(max(dot(normal, normalize(lamp + way)), 0.0), 24.0 - 23.0 * rough); // the rougher, the wider
    colour = colour * light + (sun + 0.2) * (rim * (0.17 + 0.9 * colour) + 0.4 * shine);
    // Too much light gets softer, and keeps half of the cloth's own colour: skin would turn yellow, and blue pale.
    vec3 most = mix(vec3(max(max(colour.r, colour.g), max(colour.b, 0.01))), max(colour, 0.01), 0.5), over = max(most - 0.85, 0.0);
    return colour * ((min(most, 0.85) + 0.15 * over / (over + 0.15)) / most);
}

void main() {
#ifdef PICTURE
    vec4 colour = texture(uPicture, vUv);
#else
    vec4 colour = vec4(1.0);
#endif
    // White print where the cloth's picture is see-through.
    colour.rgb = filmed(colour.rgb * vTint.rgb * 1.16 + 0.95 * (1.0 - colour.a), vTint.a);
    float far = 1.4 * uHaze.a / gl_FragCoord.w, haze = far * far * (1.0 + max(0.0, 1.0 - 0.02 * vWorld.y));
    oColour = vec4(mix(colour.rgb, uHaze.rgb, haze / (haze + 1.0)) + uGlow.rgb, 1.0);
})";

}
