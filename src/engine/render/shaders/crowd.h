/*
 * Draws spectators as cut-out images that hop, cheer and wear different colours. The tint's alpha
 * serves as a random number per spectator: it shifts the hop in time, selects those who raise
 * their arms and marks the upper rows. The vertex shader prepares two kinds of light, both already
 * reduced by haze, and the fragment shader chooses between them by the colour of the picture.
 */
#pragma once
namespace Engine::Shaders {

/* `uRing.y` is the strength of the cheering around `uRing.xz`: full up to a distance of 8, none
   from 20 on. Without it and without the occasional raised arms, `uCelebrate` 1 shows the cheering
   image while `beat` is at least 0.2. `vPose` is 0 or 0.5, the offset between the two images. */
inline constexpr const char* CrowdVertex = R"(
uniform vec4 uRing;
uniform float uAmplitude, uSpeed, uCelebrate;
out highp vec2 vUv;
out vec3 vDye, vPlain; // `vDye`: light on areas with the vertex colour; `vPlain`: light on all other areas
out float vDyedFrom, vHaze;
flat out highp float vPose; // flat: not interpolated, because a value between two poses would tear the spectators' image
void main() {
    vec3 world = placed();
    float wild = uRing.y * (1.0 - smoothstep(8.0, 20.0, distance(world.xz, uRing.xz))); // spectators cheer near a four or six
    // Spectators hop at different times, the head more than the seat.
    float beat = abs(sin((uTime * uSpeed * 0.06) + aTint.a * 12.5664));
    world.y += (uAmplitude + 0.9 * wild) * beat * (1.0 - aUv.y * 0.4);
    gl_Position = uToScreen * vec4(world, 1.0);
    // A fifth of the spectators raise their arms now and then, even between balls.
    vPose = 0.5 * max(step(0.35, uCelebrate * beat + 0.15 * uCelebrate + wild), step(0.8, fract(9.0 * aTint.a)) * step(0.985, beat));
    vUv = aUv * 0.5 + vec2(0.0, 0.5); // images of a sitting and a cheering spectator are side by side in the texture's lower half
    vDyedFrom = aTint.a < 0.5 ? 9.0 : 1.56; // in the upper rows, white clothes also get the vertex colour, because white would stand out

    vec3 normal = normalize(uTurn * aNormal + vec3(0.0, 1.6, 0.0));
    // a minimum of light, so that spectators aren't black if the sun is behind their stand
    vec3 light = lightOn(normal, max(dot(normal, uToSun), 0.8));
    light = mix(light, vec3(dot(light, vec3(1.0 / 3.0))), 0.4); // less coloured, because evening light would give all shirts the same colour
    light *= mix(1.25, 0.8, max(aUv.y, 0.0)); // darker towards the bottom
    vHaze = hazeAt(world, gl_Position.w);
    vec3 tint = aTint.rgb * uTint.rgb;
    vDye = tint * light * (1.0 - vHaze);
    vPlain = max(tint.r, max(tint.g, tint.b)) * light * (1.0 - vHaze);
})";

/* Blue in excess of green marks dyed cloth and is replaced by the vertex colour. With `vDyedFrom`
   9, the mix of lights stays 0; with 1.56, it starts at a blue of 0.52 and reaches its limit of
   0.7 at about 0.75. */
inline constexpr const char* CrowdFragment = R"(
uniform sampler2D uPicture;
in highp vec2 vUv;
in vec3 vDye, vPlain;
in float vDyedFrom, vHaze;
flat in highp float vPose;
out vec4 oColour;
void main() {
    vec4 colour = texture(uPicture, vUv + vec2(vPose, 0.0));
    if (colour.a < 0.5) discard;
    colour /= max(colour.a, 0.5); // never divides by 0, not even for discarded pixels, because that would break a whole tile on some phones
    float dyed = max(colour.b - colour.g, 0.0); // how blue the pixel is; also works for distant spectators, whose colours are mixed
    vec3 own = colour.rgb - vec3(0.0, 0.0, dyed);
    vec3 light = mix(vPlain, vDye, clamp(3.0 * own.b - vDyedFrom, 0.0, 0.7));
    oColour = vec4(own * light + dyed * vDye + uHaze.rgb * vHaze, 1.0);
})";
}
