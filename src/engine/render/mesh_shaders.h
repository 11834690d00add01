/*
 * Holds the GLSL source for drawing meshes, their shadows and outlines, and the sky, as string
 * constants to be compiled at run time. Vertex moves each corner from the mesh to the world and
 * the screen, and hands its texture place, tint, light and world position to Fragment, or to
 * ShadowFragment for shadows and outlines. SkyVertex and SkyFragment form a pair of their own. The
 * strings contain no version line and define no switches, so both must be put in front. Both
 * stages need the same switches, because JOINTED changes the meaning of vLight and vTint.a.
 */
#pragma once

// One pair of shaders for all meshes; the looks of `Material` switch parts of it on. `uSpots` is the picture of soft_spots.cpp.
namespace Engine::MeshShaders {

/// Joints of one mesh.
inline constexpr int MostBones = 60;

inline constexpr const char* Vertex = R"(
layout(location = 0) in vec3 aPosition;
layout(location = 1) in vec3 aNormal;
layout(location = 2) in vec2 aUv;
layout(location = 3) in vec4 aTint;
layout(location = 4) in uvec3 aBones;
uniform mat4 uToScreen, uPlace;
uniform mat3 uTurn;
#ifdef JOINTED
uniform mat3x4 uBones[60];
#endif
uniform vec4 uTint, uSun, uSky, uGround, uUvPlace;
uniform vec3 uToSun;
uniform float uTime, uAmplitude, uSpeed, uCelebrate;
#ifdef CROWD
uniform vec4 uRing;
#endif
uniform vec4 uLine; // its width as a part of the screen, the most metres, and the distance from where on it gets thinner
#ifdef SHADOW
uniform vec2 uAcross; // how far a second shadow lies from the first for each metre above the ground, and the ground's height
#endif
out vec2 vUv;
out vec4 vTint;
out vec3 vLight, vWorld;
void main() {
    vec4 position = vec4(aPosition, 1.0);
    vec3 normal = aNormal;
    vTint = aTint;
#ifdef JOINTED
    float share = float(aBones.z) / 255.0;
    mat3x4 bone = uBones[aBones.x] * (1.0 - share) + uBones[aBones.y] * share;
    position = vec4(position * bone, 1.0);
    normal = vec4(normal, 0.0) * bone;
#endif
    vec4 world = uPlace * position;
#ifndef JOINTED
    if (aBones.x > 0u) world.y += 0.16 * sin(4.5 * uTime - 2.0 * world.x - 0.9 * world.z); // a flag's cloth
#endif
#ifdef SHADOW
    world.x += float(gl_InstanceID) * uAcross.x * (world.y - uAcross.y);
#endif
    vUv = aUv * uUvPlace.xy + uUvPlace.zw;
#ifdef CROWD
    float wild = uRing.y * smoothstep(20.0, 8.0, distance(world.xz, uRing.xz)); // where a ball comes down
    // Each one hops at a moment of its own, the head more than the seat.
    float beat = abs(sin((uTime * uSpeed * 0.06) + aTint.a * 12.5664));
    world.y += (uAmplitude + 0.9 * wild) * beat * (1.0 - aUv.y * 0.4);
    // Between balls one in five throws up his arms now and then.
    float isUp = max(step(0.35, uCelebrate * beat + 0.15 * uCelebrate + wild), step(0.8, fract(9.0 * aTint.a)) * step(0.985, beat));
    vUv = aUv * 0.5 + vec2(0.5 * isUp, 0.5); // sitting and cheering side by side, below clear sky
    vTint.a = step(0.5, aTint.a);
#endif
#ifdef AFLOAT
    float drift = 0.4 * uTime + 60.0 * aTint.a;
    world.xyz += 1.6 * vec3(sin(drift), sin(1.7 * drift), cos(drift));
    vTint.a = 1.0;
#endif
    vTint *= uTint;
    normal = uTurn * normal;
#ifdef CROWD
    normal.y += 1.6;
#endif
#ifdef GROUND
    normal = vec3(0.0, 1.0, 0.0); // blades have the light of what they grow on
#endif
    normal = normalize(normal);
    float sun = dot(normal, uToSun);
#ifdef CROWD
    sun = max(sun, 0.8); // nobody is black because the sun is behind his stand
#endif
#ifdef JOINTED
    vLight = normal; // each pixel finds its own light, or corners are seen on round things
    vTint.a = aTint.a;
#else
    vLight = mix(uGround.rgb, uSky.rgb, normal.y * 0.5 + 0.5);
    vLight += uSun.rgb * (0.5 * max(0.0, -sun)); // what the ground throws back
    vLight += uSun.rgb * max(0.0, sun);
#endif
#ifdef CROWD
    vLight = mix(vLight, vec3(dot(vLight, vec3(1.0 / 3.0))), 0.4); // or an evening would dye all shirts the same
    vLight *= mix(1.25, 0.8, max(aUv.y, 0.0)); // darker towards the lap
#endif
#ifdef PIECES
    if (aUv.x == 2.5) { // paper, and how large: its normal leads to this corner from its middle, and right before the lens it stays small
        float wide = length(vec3(uToScreen[0][0], uToScreen[1][0], uToScreen[2][0])) * aUv.y;
        world.xyz -= aNormal * aUv.y * clamp(1.0 - 0.018 * (uToScreen * vec4(world.xyz - aNormal * aUv.y, 1.0)).w / wide, 0.0, 1.0);
    }
#endif
    vWorld = world.xyz;
    gl_Position = uToScreen * world;
#ifdef OUTLINE
    vTint = aTint;
    vec2 aside = (uToScreen * vec4(normal, 0.0)).xy / uLine.xy;
    gl_Position.xy += normalize(aside + vec2(1e-6)) * uLine.xy * min(gl_Position.w, uLine.w);
    float behind = uLine.z * max(0.6, pow(min(gl_Position.w / uLine.w, 1.0), 2.0)); // or fingers are all line
#ifdef JOINTED
    if (aBones.x != aBones.y) behind += 0.05; // what bends is folded into itself there
#endif
    gl_Position = vec4(gl_Position.xy * (1.0 + behind / gl_Position.w), gl_Position.zw + behind);
#endif
})";

// Light is applied before haze, so that distance veils the lit colour, and uGlow after both, so
// that neither weakens it. Without joints, the tint is multiplied by its alpha; the haze is
// multiplied by colour.a to match, and ADDITIVE clears only alpha. Off water, with uHaze.a 0.001,
// 500 m away and 50 m up, far is 0.7 and haze 0.49, which mixes in 0.49 / 1.49 = 33 %, before any
// rim; uHaze.a 0 gives none. On boards, fract jumps between words, so textureGrad takes
// derivatives of the unbroken whole.
inline constexpr const char* Fragment = R"(
uniform sampler2D uPicture, uSpots;
uniform vec4 uColour, uTextColour, uRing, uGlow, uMiddle;
uniform vec4 uHaze; // its colour, and 1 / `Air::Haze`
#ifdef JOINTED
uniform vec4 uSun, uSky, uGround;
#endif
uniform vec3 uToSun;
uniform vec3 uEye, uLowSun; // the camera; the way to a sun that is seen, none: 0
uniform float uRough, uTime, uTile, uReveal, uFlames, uWide, uRadius;
uniform vec4 uGrass, uMown, uLanes, uPitch; // two greens; pairs of lanes a metre across, along, and outwards; half the pitch's size
uniform vec4 uFar; // the light at the rope, and how much of it comes from lamps over the pitch
in vec2 vUv;
in vec4 vTint;
in vec3 vLight, vWorld;
out vec4 oColour;

#ifdef JOINTED
/// As in a film still: a warm lamp on one side, the cool sky on the other, and a bright rim from behind, which lifts him from the lawn. `rough`: 0 shines.
vec3 filmed(vec3 colour, float rough) {
    vec3 normal = normalize(vLight), way = normalize(uEye - vWorld), left = normalize(vec3(way.z, 0.0, -way.x));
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
#endif

#ifdef BOARD
/// U counts its pieces. A long name stands once on each, and what has just happened twice.
vec3 board() {
    float isNews = step(0.5, uTile), along = vUv.y, pixel = fwidth(along); // from the top
    float across = vUv.x * (1.0 + isNews) / (1.0 + uWide), lean = 13.0 * vUv.x + 0.5 * along;
    float lit = clamp((abs(2.0 * fract(lean - 1.2 * uTime) - 1.0) - 0.5) / fwidth(lean) + 0.5, 0.0, 1.0);
    vec3 colour = uColour.rgb * (1.0 + 0.16 * lit * uFlames - 0.22 * along);
    float isSign = (1.0 - isNews) * step(0.5, fract(0.5 * vUv.x)); // three wickets by turns with the name
    colour = mix(colour, 1.35 * colour + 0.03, isSign);
#ifdef PICTURE
    vec2 part = vec2(0.62 / (1.0 + isNews), 0.8 / 8.0); // of its row, without the air around the letters
    vec2 place = vec2(0.5, (uTile + 0.1) / 8.0) + vec2(fract(across) - 0.5, along) * part, whole = vec2(across, along) * part;
    float letter = textureGrad(uPicture, place, dFdx(whole), dFdy(whole)).a;
    vec2 stumps = abs(vec2(4.0 * fract(3.0 * across) - 2.0, along - 0.56));
    float wicket = max(min(stumps.x, abs(stumps.x - 0.2)) - 0.06, stumps.y - 0.24);
    wicket = min(wicket, max(stumps.x - 0.29, abs(along - 0.25) - 0.045));
    letter = mix(letter, clamp(0.5 - wicket / pixel, 0.0, 1.0), isSign);
    float isThere = step(fract(0.37 * floor(across)), 4.0 * uReveal); // one whole word after the other, over lights that run
    colour = mix(colour, uTextColour.rgb, mix(0.6 * lit, letter, isThere));
#endif
    // A line of light above and below.
    float edge = min(along, 1.0 - along);
    return mix(colour, 0.6 * uTextColour.rgb + 0.4, clamp((0.06 - edge) / pixel + 0.5, 0.0, 1.0) * min(1.0, 0.12 / pixel));
}
#endif

#ifdef BUILT
/// How light it is there. Each row of tiles lies on the next, and leaves grow in tufts; from afar both are plain.
float clad() {
    float pixel = fwidth(vUv.y), fine = length(fwidth(vWorld));
    if (vUv.y < 0.0) { // below the sunny top of each tuft lies the next one's shade
        vec3 at = vWorld + 0.4 * sin(1.3 * vWorld.yzx);
        vec2 wide = abs(sin(vec2(2.1, 1.8) * at.xz + 1.1 * at.y)), thin = sin(vec2(10.5, 9.1) * at.zx + vec2(-8.0, 7.0) * at.y);
        float tuft = fract(0.8 * at.y - 0.5 * (wide.x + wide.y) + 0.13 * (thin.x + thin.y));
        return 1.0 + (0.28 * tuft * smoothstep(1.0, 0.88, tuft) + 0.06 * thin.x * thin.y - 0.13) * clamp(1.4 - 1.2 * fine, 0.0, 1.0);
    }
    if (vUv.y < 1.0) return 1.0;
    float row = floor(vUv.y), down = vUv.y - row, across = vUv.x + 0.5 * mod(row, 2.0), gap = abs(fract(across) - 0.5);
    float own = fract(437.5 * sin(12.9 * floor(across) + 78.2 * row));
    return 1.0 + (0.3 * down - 0.17 + 0.16 * (own - 0.5) - 0.16 * smoothstep(0.4, 0.48, gap)) * clamp(1.6 - 2.5 * pixel, 0.0, 1.0);
}
#endif

#ifdef GROUND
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
#endif

void main() {
#if defined(PICTURE) && !defined(GROUND)
    vec4 colour = texture(uPicture, vUv);
#else
    vec4 colour = vec4(1.0);
#endif
#ifdef CUTOUT
    if (colour.a < 0.5) discard;
    colour /= colour.a;
#endif
#ifdef CROWD
    float dyed = max(colour.b - colour.g, 0.0); // also where a far one is but a mixture
    vec3 own = colour.rgb - vec3(0.0, 0.0, dyed), light = vec3(max(vTint.r, max(vTint.g, vTint.b)));
    colour.rgb = own * mix(light, vTint.rgb, 0.7 * vTint.a * smoothstep(0.52, 0.75, own.b)) + dyed * vTint.rgb; // far up no white stands out
#else
#ifdef JOINTED
    colour = vec4(colour.rgb * vTint.rgb * 1.16 + 0.95 * (1.0 - colour.a), 1.0); // white print where the cloth's picture is see-through
#else
    colour *= vec4(vTint.rgb * vTint.a, vTint.a);
#endif
#endif
#ifdef BUILT
    colour.rgb *= clad();
#endif
    float near = gl_FragCoord.w; // 1 / distance
#ifdef GROUND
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
#endif
#ifdef LIT
#ifdef JOINTED
    colour.rgb = filmed(colour.rgb, vTint.a);
#else
    colour.rgb *= vLight;
#endif
#ifdef GROUND
    float neon = max(0.0, colour.g - 0.68) * smoothstep(0.0, 0.22, colour.g - colour.r); // or grass in the sun hurts the eye
    colour.rgb -= neon * vec3(0.18, 0.42, 0.0);
#endif
#ifdef WATER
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
#endif
    // Crisp near by, soft far away, thicker in valleys.
#ifdef WATER
    near *= 2.0 + 2.0 * dot(uLowSun, uLowSun); // has the sky in it already, and below an evening's it would be olive
#endif
    float far = 1.4 * uHaze.a / near, haze = far * far * (1.0 + max(0.0, 1.0 - 0.02 * vWorld.y));
#if !defined(WATER) && !defined(JOINTED)
    float rim = dot(vWorld.xz, vWorld.xz) / 68000.0, low = max(0.0, 1.0 - 0.05 * vWorld.y); // no land ends at an edge, and far hills stand in mist
    haze += step(0.0005, uHaze.a) * rim * rim * rim * low * low; // but in clear air a map is seen from above
#endif
    colour.rgb = mix(colour.rgb, uHaze.rgb * colour.a, haze / (haze + 1.0));
#ifdef WATER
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
#endif
#endif
#ifdef GREYED
    colour.rgb = vec3(dot(colour.rgb, vec3(0.3, 0.59, 0.11)) * 0.85);
#endif
#ifdef BOARD
    colour = vec4(board(), 1.0);
#endif
#ifdef RING
    vec2 away = vWorld.xz - uRing.xz;
    float turn = atan(away.y, away.x), ragged = sin(5.0 * turn + uRing.x) + 0.6 * sin(11.0 * turn + uRing.z);
    float wave = length(away) / uRadius - sqrt(uRing.w) * (0.7 + 0.03 * ragged), width = 0.18 + 0.1 * uRing.w;
    colour *= smoothstep(width, 0.0, abs(wave)) * (0.75 + 0.15 * ragged) * (1.0 - uRing.w);
#endif
#ifdef PIECES
    if (vUv.x < 2.0) { // light: deep in colour, added in part to what lies behind, and white-hot in its middle unless it is faint
        float near = max(0.0, 1.0 - length(vUv)), halo = near * near * (2.0 - near);
        float hot = min(1.0, 1.7 * halo * halo * near) * vTint.a * vTint.a;
        vec3 deep = vTint.rgb * vTint.rgb;
        colour = vTint.a * vec4(mix(deep * halo, mix(vTint.rgb, vec3(1.0), 0.7), hot), max(0.6 * halo, hot));
    } else if (vUv.x > 4.0) { // by day: covers what lies behind, soft at its edge, and as hot. What is faint shines too: red powder was grey
        float near = max(0.0, 1.0 - length(vUv - vec2(6.0, 0.0))), hot = smoothstep(0.5, 1.0, near) * vTint.a * vTint.a * vTint.a;
        colour = vTint.a * smoothstep(0.0, 0.8, near) * vec4(mix(vTint.rgb, vec3(1.0, 0.98, 0.9), hot), 0.7 + 0.3 * vTint.a);
    }
    colour *= 1.0 - smoothstep(0.18, 0.42, near);
#endif
    colour.rgb += uGlow.rgb;
#ifdef ADDITIVE
    colour.a = 0.0;
#endif
    oColour = colour;
})";

// The corners (-1, -1), (3, -1) and (-1, 3) form one triangle that covers the screen without a
// vertex buffer. uBack leads from the screen to the world; subtracting the near point from the far
// one removes the camera's position. vRay stays unnormalised, because only the plain difference
// can be interpolated linearly. vFromSun is measured on a plane at distance 1: a sun 45 degrees
// off the middle lies 1 from it. The divisor's lower limit keeps a sun behind the camera from
// being mirrored into view. As z equals w, the depth is 1, so over cleared depth the test must
// accept equality.
inline constexpr const char* SkyVertex = R"(
uniform mat4 uBack;
uniform vec3 uToSun;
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

// Layers are mixed from back to front: gradient, glow, disc, far clouds, near clouds, so that
// clouds can cover the sun. Below the horizon up is 0, which keeps the gradient at the horizon's
// colour and skips the clouds. place.x runs from -1 to 1 around the view and jumps where atan
// wraps; its factors 2.5 and 1.5 make that jump 5 and 3 whole pictures, so a repeating picture
// shows no seam. Other factors have to be multiples of 0.5. heap reads level 0 explicitly, because
// at the jump an automatic level would be far too coarse. uDisc (0, 0) hides the sun.
inline constexpr const char* SkyFragment = R"(
uniform sampler2D uHeaps; // the picture of cloud_picture.cpp
uniform vec4 uAbove, uHorizon, uSun;
uniform vec3 uToSun;
uniform float uClouds, uTime;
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

// The mesh's picture and light play no part here. A shadow's vWorld.y must still be the height
// above the ground, so the flattening belongs in uToScreen; in uPlace, it would darken the whole
// shadow. With uColour.a 0.3, points 16 cm up or higher keep 0.3, one at 9 cm gets 0.42, and those
// up to 2 cm get 0.54. Only alpha rises, which suits black, since multiplying black by alpha
// changes nothing. In an outline, a red of 0.05 around a tint of 0.8 becomes 0.65 * 0.05 + 0.35 *
// 0.8 = 0.31.
inline constexpr const char* ShadowFragment = R"(
uniform vec4 uColour;
#ifdef OUTLINE
in vec4 vTint;
#endif
in vec3 vWorld;
out vec4 oColour;
void main() {
    oColour = uColour;
#ifdef SHADOW
    oColour.a *= 1.0 + 0.8 * smoothstep(0.16, 0.02, vWorld.y); // of what touches the ground
#endif
#ifdef OUTLINE
    oColour.rgb = mix(oColour.rgb, vTint.rgb, 0.35); // a dark line of what it surrounds
#endif
})";

}
