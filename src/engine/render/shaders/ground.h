/*
 * Draws the field, the pitch and the land outside in one look. The vertex shader works out slowly
 * changing values: light, warmth, lane colours, the covering colour and how strongly clouds act.
 * The fragment shader adds detail from three textures in a fixed order: lanes and blades first,
 * then worn or painted areas over them, then sun and shade, then haze. Both need the same scale
 * for the map: `vMap` spans 144 metres around the centre, and the fragment shader turns it back
 * into metres to find the pitch.
 */
#pragma once
namespace Engine::Shaders {

/* `uToSun` must point above the horizon and not straight up, because its height and its horizontal
   length are divisors. Along the sun's direction, the cloud coordinates are scaled by the squared
   height, so at a height of 0.5 shadows are four times as long. Solid areas are told apart by
   `beyond` per vertex, so a triangle with corners on both sides of the boundary would blend the
   two treatments. A `aUv.x` above 1.5 marks a mown patch: it changes the light on the grass by up
   to twice its tint, but only for a low camera behind the batter, and its cover is switched off. */
inline constexpr const char* GroundVertex = R"(
uniform vec4 uMiddle; // x, y: the field's centre (x and z in the world); z: radius of the boundary
uniform vec4 uGrass, uMown; // `uGrass`: colour of dark lanes; `uMown`: colour of light lanes
uniform vec4 uFar; // light at the boundary; alpha: 1 at night, when floodlights light mainly the pitch, 0 by day
uniform float uRough;
out vec2 vTurf, vMap, vClouds; // texture coordinates. `vTurf`: grass; `vMap`: map of mown lanes; `vClouds`: shadows of clouds
out mediump vec3 vGrass, vLane; // `vGrass`: colour of dark lanes; `vLane`: difference between light and dark lanes
out mediump vec4 vCover; // colour that covers the grass or is visible where the grass is worn; alpha: its share
out mediump vec3 vSun; // x: warm light in the shade (negative: less); y: additional warm light in the sun; z: light on blades of grass
// `vPool`: sunlight before clouds reduce it (from 2.8 on, they can't); `vShade`: darkness of the clouds' shadows
out mediump float vPool, vShade, vHaze;

void main() {
    vec3 world = placed();
    gl_Position = uToScreen * vec4(world, 1.0);
    float ahead = gl_Position.w;
    vHaze = hazeAt(world, ahead);

    vec2 at = world.xz - uMiddle.xy;
    vTurf = 0.3125 * world.xz;
    vMap = at / 144.0 + 0.5;
    vec2 thrown = mat2(uToSun.z, uToSun.x, -uToSun.x, uToSun.z) / length(uToSun.xz) * world.xz;
    vClouds = 0.012 * thrown * vec2(1.0, uToSun.y * uToSun.y) + 0.002 * uTime; // shadows are longer if the sun is low

    // in metres. `radius`: distance from the centre; `beyond`: distance from the boundary, negative inside
    float radius = length(at), beyond = radius - uMiddle.z;
    float oval = length((at - vec2(0.0, 2.0)) / vec2(5.4, 18.6)); // 1 on an ellipse around the pitch
    // `behind`: 1 if the camera is behind the batter; `bats`: 1 if the camera is also low
    float behind = smoothstep(12.0, 16.0, uEye.z - uMiddle.y), bats = behind * (1.0 - smoothstep(3.5, 7.0, uEye.y));
    float foreground = behind * (1.0 - smoothstep(1.4, 2.0, oval)); // 1 on and around the pitch, seen from behind the batter: this area is darker

    // The light is warm in the centre: by day in a large area, at night only around the pitch.
    float warm = mix(1.0 - smoothstep(0.0, max(0.9 * uMiddle.z, 1.0), radius), 1.0 - smoothstep(0.3, 3.4, oval), uFar.a);
    vec3 light = lightOn(vec3(0.0, 1.0, 0.0), uToSun.y) * mix(uFar.rgb, vec3(1.14, 1.13, 1.1) + 0.12 * uFar.a, warm);
    light *= 1.0 - 0.22 * foreground * (1.0 - smoothstep(3.5, 9.5, ahead));
    vSun = uRough * vec3(-0.1 - 1.2 * behind, 0.5 + 1.3 * behind, 1.0 / uToSun.y);
    vPool = 3.25 - 2.0 * oval;
    vShade = 0.36 * foreground * (1.0 - smoothstep(8.5, 15.5, ahead));

    // The colour that covers the grass: clay where it is worn, paint, white lines, and the land outside the stadium.
    vec4 tint = aTint * uTint;
    vCover = vec4(tint.rgb * light, tint.a);
    bool isSolid = tint.a > 0.99;
    if (isSolid && beyond < 0.0) vCover.rgb *= 1.25;
    if (isSolid && beyond > 0.0) { // the land outside: clouds only make it a little lighter or darker, because sand would turn black in full shadow
        vPool = 1.8; // only clouds decide where the sun shines
        vSun.xy = vec2(vSun.x + 1.35 * vSun.y, -0.8 * vSun.y); // here, sunny areas get less warm light than shaded ones
        vShade = -0.4 * min(1.0, 80.0 / max(ahead, 1.0));
        vCover.rgb *= 1.0 + 0.1 * uFar.a; // at night, the land has its own lamps
        vTurf *= 40.0; // so fine that the texture becomes an even grey
    }

    // Grass: brighter where floodlights overlap; darker beyond the boundary, where it is longer and in the shadow of the boards.
    vec2 crossed = sin(0.13 * at + 0.4);
    crossed *= crossed;
    light *= 1.0 + uFar.a * (1.0 - bats) * smoothstep(6.0, 33.0, radius) * (0.2 + crossed.x * crossed.y) * vec3(0.72, 0.5, 0.42);
    light *= 1.0 - 0.36 * smoothstep(0.2, 3.0, beyond) - 0.3 * (1.0 - smoothstep(0.2, 0.8, abs(beyond)));
    if (aUv.x > 1.5) { // mown lighter (tint above 0.5) or darker (below)
        light *= mix(vec3(1.0), 2.0 * tint.rgb, tint.a * bats);
        vCover.a = 0.0;
    }
    vec3 apart = vec3(0.07, 0.05, 0.0) + 0.07 * (1.0 - bats); // more contrast between lanes, so that they are also visible from high above
    vGrass = uGrass.rgb * (1.0 - apart) * light;
    vLane = uMown.rgb * (1.0 + apart) * light - vGrass;
})";

/* `edge` is negative inside the pitch and grows outside it. The worn area has a share of 0.55 at
   the edge and, with average blades, ends 0.42 metres further out. `blades` lies between -0.5 and
   0.5, so the factor for the cover is at least 1 and a cover with alpha 1 hides the grass
   completely. With `vPool` 1.25, a cloud value of 0.7 removes the pool of sunlight; far from the
   pitch, `sun` comes from cloud values above 0.44 instead. The glare term starts at a green of
   0.69 and needs more green than red, so clay and white lines keep their colour. */
inline constexpr const char* GroundFragment = R"(
uniform sampler2D uPicture, uSpots, uMap;
uniform vec4 uPitch; // x: half the pitch's width; y: half its length
in highp vec2 vTurf, vMap, vClouds;
in vec3 vGrass, vLane;
in vec4 vCover;
in vec3 vSun;
in float vPool, vShade, vHaze;
out vec4 oColour;

void main() {
    vec3 turf = texture(uPicture, vTurf).rgb - 0.5, map = texture(uMap, vMap).rgb;
    float blades = turf.r, rolled = turf.g, rough = turf.b, thick = map.g;
    float cloud = texture(uSpots, vClouds).r, pool = clamp(vPool - 1.8 * cloud, 0.0, 1.0);

    float lane = clamp((map.r - 0.5 + 0.067 * rough) / (2.0 * fwidth(map.r) + 0.02) + 0.5, 0.0, 1.0); // sharp at any distance
    vec3 grass = vGrass + lane * vLane;
    grass *= 1.0 + (0.75 + 1.1 * thick) * blades + 0.2 * rough + (vSun.z * pool + 0.32 * thick - 0.1) * vec3(0.5, 0.24, -0.1);

    vec2 side = abs(144.0 * vMap - 72.0) - uPitch.xy;
    float edge = max(side.x, side.y), worn = min(0.77 - 1.85 * edge + 1.5 * blades, 0.55); // the worn area around the pitch
    float pitch = 0.5 - (edge + 0.1 + 0.16 * rough) / (0.1 + 2.0 * fwidth(edge));
    float bare = clamp(max(max(pitch, worn), vCover.a * (1.6 + 1.2 * blades)), 0.0, 1.0);
    vec3 colour = mix(grass, vCover.rgb * (0.95 + 0.8 * rolled), bare);

    float sun = max(pool, clamp(7.0 * cloud - 3.1, 0.0, 0.75));
    colour *= 1.0 + (vSun.x + vSun.y * sun) * vec3(1.3, 1.0, 0.5);
    colour *= 1.0 - vShade + vShade * pool;
    float glare = clamp(0.42 * colour.g - 0.29, 0.0, 1.0) * clamp(4.5 * (colour.g - colour.r), 0.0, 1.0);
    colour.rg -= glare * vec2(0.43, 1.0); // reduces the glare of grass in the sun
    oColour = vec4(mix(colour, uHaze.rgb, vHaze), 1.0);
})";

}
