#pragma once
namespace Engine::Shaders {

inline constexpr const char* GroundVertex = R"(
uniform vec4 uMiddle; // x, z, and how far out the rope lies
uniform vec4 uGrass, uMown; // two greens
uniform vec4 uFar; // the light at the rope, and how much of it comes from lamps over the pitch
uniform float uRough;
out vec2 vTurf, vMap, vClouds; // where in the three pictures
out mediump vec3 vGrass, vMown;
out mediump vec4 vCover;
out mediump vec3 vSun;
out mediump float vPool, vBeside, vHaze;

void main() {
    vec3 world = placed();
    gl_Position = uToScreen * vec4(world, 1.0);
    vec2 at = world.xz - uMiddle.xy;
    vTurf = 0.3125 * world.xz;
    vMap = at / 144.0 + 0.5;
    // Clouds throw soft shadows, the longer the lower the sun.
    vec2 thrown = mat2(uToSun.z, -uToSun.x, uToSun.x, uToSun.z) / length(uToSun.xz) * world.xz * vec2(1.0, uToSun.y * uToSun.y);
    vClouds = 0.012 * thrown + 0.002 * uTime;
    vHaze = hazeAt(world, gl_Position.w);

    float middle = length(at), beyond = middle - uMiddle.z;
    float oval = length((at - vec2(0.0, 2.0)) / vec2(5.4, 18.6)); // round the pitch
    float behind = smoothstep(12.0, 16.0, uEye.z - uMiddle.y), bats = behind * (1.0 - smoothstep(3.5, 7.0, uEye.y)); // seen from behind the batter

    // Warm light lies on the middle, at night that of the lamps.
    float warm = mix(1.0 - smoothstep(0.0, max(0.9 * uMiddle.z, 1.0), middle), 1.0 - smoothstep(0.3, 3.4, oval), uFar.a);
    vec3 light = lightOn(vec3(0.0, 1.0, 0.0), uToSun.y) * mix(uFar.rgb, vec3(1.14, 1.13, 1.1) + 0.12 * uFar.a, warm);
    vCover = vec4(aTint.rgb * light, aTint.a);

    vec2 crossed = sin(0.13 * at + 0.4);
    float lamps = uFar.a * (1.0 - bats) * smoothstep(6.0, 33.0, middle) * (0.2 + crossed.x * crossed.x * crossed.y * crossed.y);
    light *= 1.0 + lamps * vec3(0.72, 0.5, 0.42);
    // Beyond the rope the grass is longer, and lies in the shadow of the boards.
    light *= 1.0 - 0.36 * smoothstep(0.2, 3.0, beyond) - 0.3 * (1.0 - smoothstep(0.2, 0.8, abs(beyond)));
    if (aUv.x > 1.5) { // mown lighter or darker
        light *= mix(vec3(1.0), 2.0 * aTint.rgb, aTint.a * bats);
        vCover.a = 0.0;
    }
    vec3 apart = vec3(0.07, 0.05, 0.0) + 0.07 * (1.0 - bats);
    vGrass = uGrass.rgb * (1.0 - apart) * light;
    vMown = uMown.rgb * (1.0 + apart) * light;

    vPool = 3.25 - 2.0 * oval;
    vSun = uRough * vec3(-0.1 - 1.2 * behind, 0.5 + 1.3 * behind, 1.0 / uToSun.y);
    float far = gl_Position.w;
    vBeside = (1.0 - smoothstep(1.4, 2.0, oval)) * behind * (0.22 * smoothstep(0.09, 0.24, 1.0 / far) + 0.36 * smoothstep(0.06, 0.11, 1.0 / far));
    if (aTint.a > 0.99 && beyond > 0.0) { // land: meadows, lush and bare
        vPool = 1.9;
        vSun = vec3(vSun.x + 0.55 * vSun.y, 0.0, 0.0);
        vBeside = -0.4;
    }
})";

inline constexpr const char* GroundFragment = R"(
uniform sampler2D uPicture, uSpots, uMap;
in highp vec2 vTurf, vMap, vClouds;
in vec3 vGrass, vMown;
in vec4 vCover;
in vec3 vSun;
in float vPool, vBeside, vHaze;
out vec4 oColour;

void main() {
    vec3 turf = texture(uPicture, vTurf).rgb - 0.5, map = texture(uMap, vMap).rgb;
    float cloud = texture(uSpots, vClouds).r;

    float mown = clamp((map.r - 0.5 + 0.016 * turf.b) / (2.0 * fwidth(map.r) + 0.008) + 0.5, 0.0, 1.0);
    float worn = min(1.73 - 3.45 * map.b + 1.4 * turf.r, 0.55), pitch = 5.9 - 18.0 * map.b - turf.b;
    float bare = clamp(max(max(worn, pitch), vCover.a * (1.6 + 1.2 * turf.r)), 0.0, 1.0);
    vec3 colour = mix(mix(vGrass, vMown, mown), vCover.rgb, bare);
    colour *= 1.0 + mix((0.75 + 1.1 * map.g) * turf.r + 0.2 * turf.b, 0.8 * turf.g - 0.05, bare);

    float pool = clamp(vPool - 1.8 * cloud, 0.0, 1.0), sun = max(pool, clamp(7.0 * cloud - 3.1, 0.0, 0.75));
    colour *= 1.0 + (vSun.x + vSun.y * sun) * vec3(1.3, 1.0, 0.5) + (vSun.z * pool + 0.32 * map.g - 0.1) * (1.0 - bare) * vec3(0.5, 0.24, -0.1);
    colour *= 1.0 - vBeside + vBeside * pool;
    colour.g = min(colour.g, max(colour.r, 0.58 * colour.g + 0.29)); // grass in the sun would hurt the eye

    oColour = vec4(mix(colour, uHaze.rgb, vHaze), 1.0);
})";

}
