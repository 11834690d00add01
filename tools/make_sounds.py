#!/usr/bin/env python3
"""Writes the game's sounds to content/sounds. All of them are synthesised, from noise, resonances, horns and voices.

    tools/make_sounds.py            all of them
    tools/make_sounds.py NAME...    only these

Each run writes the same bytes. SOUNDS contains the volume and the function of each sound, by the name of its asset.
"""
import array
import itertools
import math
import pathlib
import random
import sys
import wave

import usage

RATE = 22050 # samples per second; `take` changes it for each sound
FOLDER = pathlib.Path(__file__).resolve().parent.parent / "content/sounds"
TAU = 2 * math.pi
dice = random.Random()


# ---- building blocks: lists of samples

def silence(seconds):
    return [0.0] * int(seconds * RATE)


def noise(seconds):
    uniform = dice.uniform
    return [uniform(-1, 1) for _ in range(int(seconds * RATE))]


def decay(samples, seconds, attack=0.001):
    """Fades in within `attack` seconds, then decays exponentially, to a thousandth after `seconds`."""
    rise = int(attack * RATE)
    fall = math.exp(-6.9 / (seconds * RATE))
    level, out = 1.0, []
    for i, s in enumerate(samples):
        if i < rise:
            out.append(s * i / rise)
        else:
            out.append(s * level)
            level *= fall
    return out


def shape(samples, points):
    """Multiplies by an envelope: lines between points of (seconds, level)."""
    out, k = [], 0
    for i, s in enumerate(samples):
        t = i / RATE
        while k + 1 < len(points) - 1 and t >= points[k + 1][0]:
            k += 1
        (t0, a), (t1, b) = points[k], points[k + 1]
        out.append(s * (a + (b - a) * min(1, (t - t0) / (t1 - t0))))
    return out


def band(samples, frequency, width):
    """A band-pass filter around `frequency`, `width` octaves wide."""
    w = TAU * frequency / RATE
    alpha = math.sin(w) * math.sinh(math.log(2) / 2 * width * w / math.sin(w))
    b0, a1, a2, a0 = alpha, -2 * math.cos(w), 1 - alpha, 1 + alpha
    x1 = x2 = y1 = y2 = 0.0
    out = []
    for x in samples:
        y = (b0 * x - b0 * x2 - a1 * y1 - a2 * y2) / a0
        x2, x1, y2, y1 = x1, x, y1, y
        out.append(y)
    return out


def low(samples, frequency):
    k = 1 - math.exp(-TAU * frequency / RATE)
    y, out = 0.0, []
    for x in samples:
        y += k * (x - y)
        out.append(y)
    return out


def high(samples, frequency):
    return [a - b for a, b in zip(samples, low(samples, frequency))]


def tone(seconds, frequency, to=None, partials=((1, 1.0),)):
    """A steady or gliding tone with overtones as (multiple, level)."""
    count = int(seconds * RATE)
    to = to or frequency
    phase, out = 0.0, []
    for i in range(count):
        phase += TAU * (frequency * (to / frequency) ** (i / count)) / RATE
        out.append(sum(level * math.sin(phase * multiple) for multiple, level in partials))
    return out


def ring(seconds, modes):
    """The sound of a struck object, from its modes: (frequency, level, seconds)."""
    return mix(*[(0, gained(decay(tone(min(seconds, t), f), t), a)) for f, a, t in modes])


def pitch_of(half_tones):
    """Returns the frequency of a note in Hz. `half_tones`: its distance from A (440 Hz)."""
    return 440 * 2 ** (half_tones / 12)


def gained(samples, level):
    return [s * level for s in samples]


def mix(*parts):
    """Adds parts, each given as (start in seconds, samples)."""
    out = [0.0] * max(int(start * RATE) + len(samples) for start, samples in parts)
    for start, samples in parts:
        at = int(start * RATE)
        for i, s in enumerate(samples, at):
            out[i] += s
    return out


def hall(samples, seconds=0.9, level=0.25):
    """Adds the reverberation of the stands. Each echo loses more of its high frequencies, and their delays are irregular, so that it doesn't ring."""
    dry = samples + silence(seconds)
    near, wet = low(dry, 4000), [0.0] * len(dry)
    for delay in (0.0297, 0.0371, 0.0411, 0.0437, 0.0499, 0.0557, 0.0613, 0.0679):
        n, back, dull = int(delay * RATE), 10 ** (-3 * delay / seconds), 0.0
        comb = near[:]
        for i in range(n, len(comb)):
            dull += .6 * (comb[i - n] - dull)
            comb[i] += back * dull
            wet[i] += comb[i - n]
    for delay in (0.0126, 0.0083, 0.005, 0.0017):
        n, out = int(delay * RATE), wet[:]
        for i in range(n, len(out)):
            out[i] = -0.6 * wet[i] + wet[i - n] + 0.6 * out[i - n]
        wet = out
    return shape([a + level * 0.2 * b for a, b in zip(dry, wet)], [(0, 1), (len(dry) / RATE - .2, 1), (len(dry) / RATE, 0)])


def normal(samples, peak):
    most = max(max(samples), -min(samples))
    return [s * peak / most for s in samples]


def pressed(samples, drive):
    """Compresses: raises quiet samples relative to the peak."""
    return [math.tanh(drive * s) for s in normal(samples, 1)]


def loop(samples, overlap):
    """Blends the end into the start, so that the loop has no audible seam."""
    n = int(overlap * RATE)
    body = samples[:-n]
    for i in range(n):
        f = i / n
        body[i] = body[i] * math.sqrt(f) + samples[len(body) + i] * math.sqrt(1 - f)
    return body


# ---- the crowd

def murmur(seconds, bright=1.0):
    """A distant crowd: noise in the frequency bands of vowels, whose levels change independently."""
    source = noise(seconds)
    parts = []
    for frequency, width, level in ((240, .9, .8), (520, .8, 1.0), (900, .7, .55 * bright), (1500, .6, .3 * bright), (2600, .6, .16 * bright)):
        voice = band(source, frequency, width)
        speed, offset = dice.uniform(.15, .4), dice.uniform(0, TAU)
        fast, second = dice.uniform(1.1, 2.3), dice.uniform(0, TAU)
        voice = low(voice, 3800)
        parts.append((0, [level * s * (1 + .22 * math.sin(TAU * speed * i / RATE + offset) + .12 * math.sin(TAU * fast * i / RATE + second))
                          for i, s in enumerate(voice)]))
    return mix(*parts)


AH = ((750, 1.0), (1200, .7), (2600, .3))
OH = ((450, 1.0), (850, .6), (2500, .15))
EY = ((420, 1.0), (1900, .6), (2700, .4))


def throats(raw, vowel):
    """Filters voices with the formants of one vowel. `raw` holds the voices of big, ordinary and small people separately."""
    return mix(*[(0, gained(band(voices, f * size, .4), a)) for voices, size in zip(raw, (.88, 1, 1.16)) for f, a in vowel])


def voice(raw, at, seconds, pitch, slide, level, wobble=.015):
    """Adds a voice to `raw` from the sample `at`. Its pitch changes by the share `slide`, and varies a little like a real voice."""
    count, phase, speed, turn, drift = int(seconds * RATE), dice.random(), dice.uniform(4, 7) * TAU / RATE, dice.uniform(0, TAU), 0
    for i in range(0, count, 64): # pitch and loudness change only every 64 samples, which is much faster to calculate
        t = i / count
        drift = .9 * drift + dice.gauss(0, .003)
        step = pitch * (1 + slide * t * (2 - t) + wobble * math.sin(speed * i + turn) + drift) / RATE
        loud = 2 * level * min(1, 8 * t, 3 * (1 - t))
        for k in range(at + i, at + min(i + 64, count)):
            phase += step
            if phase >= 1:
                phase -= 1
            raw[k] += loud * (phase - .5)


def choir(seconds, voices, vowel, pitches, glide, peak_at):
    """Many voices with pitches in the range `pitches`, which slide by a share in the range `glide`. Most of them sound around `peak_at`."""
    raw = [silence(seconds) for _ in range(3)]
    for k in range(voices):
        length = dice.uniform(.5, 1.5)
        start = min(max(0, dice.gauss(peak_at, seconds * .17)), seconds - length - .01)
        voice(raw[k % 3], int(start * RATE), length, pitches[0] * (pitches[1] / pitches[0]) ** dice.random(), dice.uniform(*glide), dice.uniform(.3, 1))
    return throats(raw, vowel)


def talk(seconds, people):
    """Spectators who chat: a few syllables each, then a pause."""
    raw = [[silence(seconds) for _ in range(3)] for _ in (AH, OH, EY)]
    for who in range(people):
        pitch, at, level = dice.uniform(100, 290), dice.uniform(0, 2), dice.uniform(.2, 1) ** 2
        while at < seconds - 3: # a sentence lasts up to 3 s
            syllables = dice.randint(3, 11)
            for i in range(syllables):
                length = dice.uniform(.11, .24)
                voice(dice.choice(raw)[who % 3], int(at * RATE), length, pitch * dice.uniform(.95, 1.2) * (1.1 - .25 * i / syllables), dice.uniform(-.1, .08), level, 0)
                at += length * dice.uniform(.85, 1.15)
            at += dice.uniform(.3, 2.5)
    return mix(*[(0, throats(mouths, vowel)) for mouths, vowel in zip(raw, (AH, OH, EY))])


def claps(seconds, a_second):
    kinds = [decay(band(noise(.05), dice.uniform(900, 2600), 1.0), dice.uniform(.025, .05)) for _ in range(24)] # one kind of clap per pair of hands
    return mix((0, silence(seconds)), *[(dice.uniform(0, seconds - .06), gained(dice.choice(kinds), dice.uniform(.1, 1) ** 2))
                                        for _ in range(int(seconds * a_second))])


def whistle(seconds):
    """A whistle with two fingers, whose pitch goes up and down once, with the noise of the breath."""
    pitch, top, phase, out = dice.uniform(1700, 2300), dice.uniform(.25, .5), 0.0, []
    breath = low(noise(seconds), 500)
    for i, air in enumerate(breath):
        t = i / len(breath)
        bend = math.sin(math.pi * t ** (math.log(.5) / math.log(top))) # 1 at the share `top` of the length
        phase += TAU * pitch * (1 + .42 * bend + .25 * air) / RATE
        out.append((math.sin(phase) + .12 * math.sin(2 * phase)) * (1 + 3 * air))
    return hall(shape(out, [(0, 0), (.03, 1), (seconds * .7, .7), (seconds, 0)]), .6, 1.5)


# ---- the band in the stands. It plays in A major, like all tuned sounds of the game, so that they fit together

BEAT = 60 / 90
# A, E, F sharp minor, D, in half tones from 440 Hz: mostly below the tune, but high enough for a phone's speaker
CHORDS = ((-8, -5, 0), (-10, -5, -1), (-8, -3, 0), (-7, -3, 0))
BASS = ((-24, -17), (-17, -22), (-15, -20), (-19, -12)) # a phone's speaker can't play deeper notes
FORM = (0, 1, 2, 3, 0, 1, 2, 3, 3, 0, 3, 1, 3, 1, 0, 0) # the chord of each bar
CHANT = ((0, 4, 1), (1, 4, .5), (1.5, 2, .5), (2, 4, 1), (3, 7, 1), (4, 2, 2.4), (7, 2, .5), (7.5, 2, .5),
         (8, 0, 1), (9, 0, .5), (9.5, -3, .5), (10, 0, 1), (11, 4, 1), (12, 2, 1), (13, 0, 2.2)) # (beat, half tone, beats)
# In the rhythm of the drum, half as fast.
ANSWER = ((0, 9, 1.4), (1.5, 9, 1.4), (3, 7, 1), (4, 4, 2.4), (7, 4, .5), (7.5, 5, .5), (8, 5, 1.4), (9.5, 5, 1.4), (11, 4, 1), (12, 2, 3))
HOME = ((0, 9, 3), (3, 7, 1), (4, 7, 1), (5, 2, 2.6), (8, 0, 3.5))


def horn(half_tone, seconds, bright):
    """Three horns that play one note. Louder parts have more overtones."""
    pitch, y, z, out, count = pitch_of(half_tone), 0.0, 0.0, [], int(seconds * RATE)
    phases, steps = [dice.random() for _ in range(3)], [pitch * tuned / RATE for tuned in (.9965, 1.0005, 1.004)]
    for i in range(count):
        t, left = i / RATE, (count - i) / RATE
        blown = min(1, t / .035, left / .07) * (.7 + .3 * math.exp(-t * 6))
        x = 0
        for k in range(3):
            phase, step = (phases[k] + steps[k]) % 1, steps[k]
            phases[k] = phase
            x += phase - .5
            if phase < step: # rounds the jump of the sawtooth wave, whose highest overtones would otherwise become audible as wrong notes (aliasing)
                x += .5 * (1 - phase / step) ** 2
            elif phase > 1 - step:
                x -= .5 * (1 - (1 - phase) / step) ** 2
        open_ = min(.85, TAU * pitch * (.6 + 3.2 * bright * blown) / RATE)
        y += open_ * (x - y)
        z += open_ * (y - z)
        out.append(z * blown)
    return out


def drums(levels):
    """A large drum with two skins: the deep one is beaten in groups of three, the other one continuously with a thin stick.
    `levels`: the volume of each bar."""
    parts = []
    for bar, level in enumerate(levels):
        for i in range(16):
            swing = .14 if i % 2 else 0
            at = (bar * 4 + (i + swing) / 4) * BEAT + abs(dice.gauss(0, .004))
            stick = (1, .3, .45, .7, .5, .3, .8, .4)[i % 8] * dice.uniform(.8, 1.1)
            if bar % 4 == 3 and i > 11:
                stick = 1 # louder at the end of every fourth bar, as a transition
            tap = mix((0, ring(.1, ((dice.uniform(480, 500), .8, .09), (835, 1, .07), (1370, .8, .05), (2100, .5, .03)))),
                      (0, decay(band(noise(.03), 2000, 1), .025)))
            parts.append((at, gained(tap, .8 * level * stick)))
            if i in (0, 3, 6, 8, 11, 14):
                skin = mix((0, decay(tone(.3, 150, 92, ((1, .6), (2.1, .9), (3.4, .7), (4.9, .45))), .3)), (0, gained(decay(band(noise(.05), 700, 1), .04), .8)))
                parts.append((at, gained(skin, level * (1 if i in (0, 8) else .7) * dice.uniform(.85, 1))))
    return mix(*parts)


def sung(notes, singers):
    """A crowd sings the notes in two octaves, not quite in time."""
    raw = [silence(17 * BEAT) for _ in range(3)] # the longest tune has 16 beats, and some singers are late
    for k in range(singers):
        octave, late, tuned = (-12, -12, 0)[k % 3], dice.gauss(.05, .03), dice.gauss(1, .008)
        for beat, half_tone, beats in notes:
            start = int(max(0, beat * BEAT + late + dice.gauss(0, .015)) * RATE)
            pitch = pitch_of(half_tone + octave) * tuned
            voice(raw[k % 3], start, beats * BEAT * .96, pitch, dice.uniform(-.01, .01), dice.uniform(.4, 1))
    return throats(raw, OH)


def around(seconds, samples):
    """Makes a loop of this length: the part after its end is added to its start."""
    count = int(seconds * RATE)
    out = samples[:count] + [0.0] * (count - len(samples))
    for i, s in enumerate(samples[count:]):
        out[i % count] += s
    return out


def people(seconds):
    """A full stadium that waits for the next ball."""
    return mix((0, gained(normal(murmur(seconds), 1), .5)), (0, gained(normal(talk(seconds, 40), 1), .6)))


def brass():
    """The horns of the band for sixteen bars: bass, chords and tunes."""
    played = []
    for bar, chord in enumerate(FORM):
        level = (.8, .8, .9, .9, 1, 1, 1, 1, .6, .6, .7, .8, .9, .9, .7, .5)[bar]
        for half, note in enumerate(BASS[chord]):
            played.append(((bar * 4 + half * 2) * BEAT, gained(horn(note, BEAT * 1.3, 3.5), .6 * level)))
        if bar < 15:
            for beat in (.5, 1.5, 2.5, 3.5): # off the beat
                played += [((bar * 4 + beat) * BEAT, gained(horn(note, BEAT * .36, 2.6), .5 * level)) for note in CHORDS[chord]]
    for start, notes, level in ((0, CHANT, 1), (16, CHANT, .4), (32, ANSWER, .7), (48, HOME, .85)):
        played += [((start + beat) * BEAT, gained(horn(note, beats * BEAT * .95, 1.7), level)) for beat, note, beats in notes]
    return mix(*played)


def finger_cymbals():
    parts = []
    for bar in range(2, 15):
        for beat, level, seconds in ((0, 1, .35), (1.5, .4, .08), (2, .7, .3), (3, .4, .08), (3.5, .5, .08)):
            modes = [(pitch * dice.uniform(.995, 1.005), 1, seconds) for pitch in (2960, 4130, 5280, 6540)]
            parts.append(((bar * 4 + beat) * BEAT, gained(ring(.35, modes), level)))
    return mix(*parts)


def waiting():
    """A full stadium between two balls, and the music of the menus: people chat, and a band plays sixteen bars. The tune begins immediately, because
    players don't stay in a menu for long. Then the crowd sings it, the band answers, and both end it together."""
    seconds = 64 * BEAT
    horns = brass()
    hands = [decay(band(noise(.05), dice.uniform(900, 2200), 1.0), .04) for _ in range(14)]
    cymbals = finger_cymbals()
    clapping = mix(*[(beat * BEAT + dice.gauss(0, .02), gained(hand, dice.uniform(.3, 1))) for beat in range(9, 60, 2) for hand in hands])
    drumming = drums((.6, .7, .8, .9, 1, 1, 1, 1, .5, .5, .6, .8, 1, 1, .7, .5))
    singing = mix((16 * BEAT, sung(CHANT, 30)), (48 * BEAT, sung(HOME, 30)))
    # Each with its volume, and with the frequency above which it becomes quieter, because it is far away.
    parts = ((pressed(drumming, 3), .4, 7000), (horns, .5, 4500), (pressed(clapping, 2), .28, 6000), (cymbals, .2, 9000), (singing, .42, 5000))
    return mix((0, gained(normal(loop(people(seconds + 2), 2), 1), .21)),
               *[(0, gained(normal(around(seconds, hall(low(part, dull), 1.2, .5)), 1), level)) for part, level, dull in parts])


def cheer(seconds, peak_at, size):
    """A cheering crowd that is loudest at `peak_at` seconds. `size`: from few people (0) to all (1)."""
    rise = [(0, .12), (peak_at * .5, .5), (peak_at, 1), (seconds * .65, .6), (seconds, 0)]
    parts = [(0, gained(normal(shape(murmur(seconds, 1 + size), rise), 1), .3))]
    for vowel, share, level in ((AH, 1, .8), (EY, .6, .5)):
        voices = choir(seconds, int((24 + 26 * size) * share * seconds), vowel, (130, 460), (-.2, .45), peak_at)
        parts.append((0, gained(normal(voices, 1), level)))
    for _ in range(int(2 + 6 * size)):
        length = dice.uniform(.35, .7)
        parts.append((min(seconds - length - .01, dice.uniform(peak_at * .6, seconds * .75)), gained(whistle(length), dice.uniform(.02, .07))))
    applause = shape(claps(seconds, 60 + 200 * size), [(0, 0), (peak_at, .8), (seconds * .8, .6), (seconds, 0)])
    parts.append((0, gained(normal(applause, 1), .45)))
    return mix(*parts)


def groan(seconds):
    """A disappointed crowd: all voices fall."""
    voices = choir(seconds, 70, OH, (120, 400), (-.45, -.12), seconds * .18)
    breath = shape(murmur(seconds, .5), [(0, .2), (.35, 1), (seconds, 0)])
    return mix((0, gained(normal(voices, 1), 1)), (0, gained(normal(breath, 1), .25)))


# ---- bat, ball and stumps

def crack(pitch, length):
    """The part of a blow that a phone's speaker can play: a short burst of noise around `pitch`."""
    return normal(decay(band(noise(length), pitch, 1.1), length * .8), 1)


def bat(size):
    """The bat hits the ball: a click, and the many tones of the blade, of which the high ones fade first. `size` 1 is the middle of the bat; with a lower
    value, the crack is quieter and the low tones are louder."""
    blade = []
    for pitch, level in ((235, .3), (420, .7), (655, 1), (930, .8), (1290, .9), (1710, 1), (2230, .95), (2840, .85), (3560, .7), (4480, .5), (5600, .35),
                         (7000, .2)):
        pitch *= dice.uniform(.965, 1.035)
        blade.append((pitch, level * dice.uniform(.7, 1.1) * (pitch / 1500) ** (1.3 * size - .8), (.05 + .05 * size) * (700 / pitch) ** .6))
    weight = decay(tone(.18, 170, 95), .09 + .05 * size)
    return mix((0, gained(crack(2400 + 1200 * size, .012 + .012 * size), 1 + 1.5 * size)), (0, ring(.18, blade)), (0, gained(weight, .3 + .3 * size)))


def middled():
    """A ball hit with the middle of the bat, with echoes from the stands."""
    stroke = pressed(mix((0, pressed(bat(1), 4)), (0, gained(thud(110, .16, .2, .2), .4))), 2)
    far = low(high(stroke, 700), 3000)
    echoes = [(at, gained(far, level)) for at, level in ((.083, .2), (.131, .15), (.214, .1), (.302, .06))]
    return pressed(mix((0, stroke), (0, gained(hall(far, 1.1, 1.2), .4)), *echoes), 1.5)


def stumps():
    """The three stumps and the bails are hit, and fall to the ground one after another."""
    parts = [(0, gained(crack(1900, .05), 1.2)), (0, gained(thud(130, .12, .3, .3), .6))]
    for start, level in ((0, 1), (.027, 1), (.068, 1), (.165, .35), (.36, .3), (.465, .25), (.645, .2), (.78, .15)):
        pitch = dice.uniform(520, 780)
        parts.append((start, gained(ring(.1, ((pitch, 1, .1), (pitch * 1.83, .9, .07), (pitch * 3.05, .5, .05))), level)))
    return hall(pressed(mix(*parts), 2.2), .7, .2)


def thud(pitch, length, grit=.3, knock=1.1):
    """Something heavy lands: a deep tone, and a higher knock for small speakers, which can't play the deep tone."""
    weight = decay(tone(length, pitch, pitch * .55), length)
    return mix((0, gained(weight, .45)), (0, gained(decay(low(noise(length), 900), length * .5), grit)),
               (0, gained(crack(1500, min(length, .07)), knock)), (0, gained(ring(length, ((pitch * 6, 1, length * .5), (pitch * 10.3, .7, length * .35))), knock * .35)))


def swish(seconds, start, top):
    """Something moves quickly through the air."""
    parts, steps = [], 10
    source = noise(seconds)
    for i in range(steps):
        f = start + (top - start) * math.sin(math.pi * (i + .5) / steps)
        centre, width = seconds * (i + .5) / steps, seconds / steps
        parts.append((0, shape(band(source, f, .7), [(0, 0), (max(0, centre - width * 1.4), 0), (centre, 1), (centre + width * 1.4, 0), (seconds, 0)])))
    return shape(mix(*parts), [(0, 0), (seconds * .55, 1), (seconds, 0)])


# ---- the interface: wood, glass and coins, mostly short

BELL = ((1, 1.0), (2.76, .35), (5.4, .12))
MARIMBA = ((1, 1.0), (3.98, .28), (9.2, .06))


def note(pitch, seconds, partials=MARIMBA):
    return decay(tone(seconds, pitch, partials=partials), seconds, .003)


def tune(notes, step, seconds=.35, partials=MARIMBA):
    return mix(*[(i * step, note(pitch_of(n), seconds, partials)) for i, n in enumerate(notes)])


def tick(pitch, seconds=.05):
    return mix((0, note(pitch, seconds)), (0, gained(decay(high(noise(.01), 3000), .008), .25)))


def coins(count, seconds):
    parts = [(0, silence(seconds + .4))]
    for i in range(count):
        pitch = dice.uniform(2600, 4300)
        start = seconds * i / count + dice.uniform(0, .02)
        parts.append((start, gained(ring(.25, ((pitch, 1, .16), (pitch * 1.52, .6, .1), (pitch * 2.1, .3, .07))), dice.uniform(.4, 1))))
    return mix(*parts)


def sparkle(seconds, notes=12, base=24):
    return mix((0, silence(seconds)), *[(seconds * .7 * i / notes, gained(note(pitch_of(base + dice.choice((0, 4, 7, 12, 16))), .3, BELL), .35)) for i in range(notes)])


def burst(size):
    """A firework: the shell's thump and boom, then the crackle of its stars."""
    boom = decay(pressed(band(noise(1.1), 600 - 150 * size, 1.6), 2.5), .5 + .4 * size, .004)
    parts = [(0, gained(thud(95 - 30 * size, .3 + .3 * size, .8), .4)), (0, boom)]
    for _ in range(int(30 + 60 * size)):
        parts.append((dice.uniform(.15, .7 + .5 * size), gained(decay(band(noise(.02), 3000, 1), .015), dice.uniform(.05, .25))))
    return hall(mix(*parts), level=1) # with loud echoes


def fireworks(*starts):
    """Distant fireworks, alternately small and big, just loud enough to be heard over a cheering crowd."""
    return mix(*[(start, low(normal(burst(i % 2 or .3), 1), 4000)) for i, start in enumerate(starts)])


def zone(*notes):
    """The sound when a moving ball becomes worth more runs. The notes for two to six runs form a rising chord."""
    return mix((0, tune(notes, .07, .4, BELL)), (0, gained(swish(.3, 600, 3200), .25)))


def fanfare(notes, step):
    """The band's horns, with the deep ones an octave below."""
    out = []
    for i, n in enumerate(notes):
        long = step * (3.2 if i == len(notes) - 1 else 1.05)
        out.append((i * step, mix((0, horn(n, long, 1.3)), (0, gained(horn(n - 12, long, 1.6), .6)))))
    return hall(mix(*out), .5, .25)


def stride(weight):
    """A boot with spikes lands on grass."""
    return mix((0, gained(decay(tone(.07, 130, 70), .07), .6 * weight)), (0, gained(decay(band(noise(.07), dice.uniform(420, 620), 1.5), .06, .003), 1.4 * weight)),
               (.004, gained(decay(band(noise(.03), 2600, 1), .02), .3 * weight)))


SOUNDS = {
    "Default": (.3, lambda: tick(520)), # played instead of a missing sound
    "ambient_large": (.47, waiting),
    # played between two loops of ambient_large, so it begins and ends at their volume. The last 3 s of `people` are left out, because fewer people talk there
    "amb_crowd_start": (.5, lambda: mix(
        (0, shape(people(7.2)[:int(4.2 * RATE)], [(0, 0), (.03, .3), (1.6, 1), (2.2, .85), (3.2, .4), (4.1, .2), (4.2, 0)])),
        (0, gained(normal(cheer(4, 1.6, .5), 1), .4)))),
    "bat_perfect_hit": (.98, middled),
    "bat_whoosh": (.23, lambda: swish(.32, 350, 1500)),
    "crowd_cheer_aww": (.5, lambda: groan(2.4)),
    # with fireworks at the times of the visible ones
    "crowd_cheer_big": (.62, lambda: pressed(mix((0, normal(cheer(4.5, .7, 1), 1)), (0, fireworks(0, .3, .8, 1.5, 2.2))), 1.6)),
    "crowd_cheer_intro": (.75, lambda: cheer(5, 2.2, .7)),
    "crowd_cheer_med": (.51, lambda: pressed(cheer(3.2, .5, .55), 1.2)),
    "crowd_cheer_small": (.5, lambda: cheer(2.1, .5, .2)),
    "cutscene_lose": (.6, lambda: mix((0, fanfare([7, 4, 2, -3], .3)), (.2, gained(groan(2.2), .3)))),
    # louder than for a six
    "cutscene_win": (.8, lambda: pressed(mix(
        (0, gained(normal(fanfare([-5, 0, 4, 7, 12], .17), 1), .5)), (.2, normal(cheer(4, .9, 1), 1)), (1.3, normal(cheer(4.4, 1, 1), 1)),
        (0, fireworks(.1, .5, 1, 1.6, 2.2, 2.8))), 2.3)),
    "fol_ball_bounce": (.44, lambda: pressed(thud(150 * dice.uniform(.88, 1.12), .11, .5), 2.5)),
    # the bowler lands after his jump, swings his arm, and at 0.58 s the ball leaves his hand
    "fol_ball_bowled": (.36, lambda: mix((.39, stride(.2)), (.5, stride(.35)), (.43, swish(.28, 500, 1900)), (.58, gained(thud(120, .12), .3)))),
    "fol_ball_incoming": (.28, lambda: shape(swish(1, 300, 1300), [(0, 0), (.75, 1), (.92, 0), (1, 0)])), # silent before the bat
    "fol_footstep_05": (.8, lambda: pressed(mix((0, thud(105, .16, 1)), (.01, gained(decay(band(noise(.08), 700, 1), .06), .7))), 2.5)),
    "fx_firework_big": (.56, lambda: burst(1)),
    "fx_firework_small": (.46, lambda: burst(.3)),
    "fx_firework_spray": (.4, lambda: low(low(mix(
        (0, shape(band(noise(1.6), 1100, 2), [(0, 0), (.15, 1), (.8, .5), (1.6, 0)])), (0, gained(claps(1.6, 40), .3))), 2500), 2500)),
    "fx_zone_2_hit": (.36, lambda: zone(0)),
    "fx_zone_3_hit": (.42, lambda: zone(4)),
    "fx_zone_4_hit": (.65, lambda: mix((0, zone(7, 12)), (.1, gained(sparkle(.6, 6), .3)))),
    "fx_zone_6_hit": (.62, lambda: mix((0, zone(12, 16, 19)), (.08, gained(sparkle(.9, 12), .5)), (0, gained(burst(.2), .25)))),
    "hit": (.66, lambda: pressed(bat(.35), 3)), # dull, because the ball wasn't hit with the middle of the bat
    "league_ended": (.62, lambda: fanfare([0, 0, 7, 5, 4, 0], .15)),
    "league_moved": (.55, lambda: tune([0, 2, 4, 5], .07)),
    "league_promote": (.6, lambda: mix((0, fanfare([0, 4, 7, 12], .13)), (.4, gained(sparkle(1, 10), .4)))),
    "league_relegate": (.6, lambda: tune([9, 4, 0, -3], .16, .6)),
    "score_6_shine": (.5, lambda: mix((0, sparkle(1.1, base=12)), (0, gained(swish(.7, 700, 2600), .15)))),
    "stump_hit": (.98, stumps),
    "swipe": (.4, lambda: swish(.18, 900, 2600)),
    "ui_button_back_01": (.62, lambda: mix((0, tick(659)), (.05, tick(440)))),
    "ui_button_tick_01": (.5, lambda: tick(1109 * dice.uniform(.98, 1.02), .035)),
    "ui_card_buy_01": (.65, lambda: mix((0, coins(4, .12)), (.14, tune([7, 12], .06)))),
    # a note for the card's new level, and one for each of its numbers
    "ui_card_upgrade_01": (.75, lambda: mix(
        (0, gained(thud(120, .16, .1, .5), .5)), (0, gained(swish(.45, 400, 3200), .6)), (0, tune([0, 4, 7, 12, 16, 19], .06, .5, BELL)),
        (.3, gained(sparkle(.8, 8), .4)))),
    # short, because up to twenty are played in a row
    "ui_currency_received": (.42, lambda: ring(.1, [(pitch * dice.uniform(.97, 1.03), level, long)
                                                    for pitch, level, long in ((1980, 1, .09), (2970, .5, .06), (4150, .2, .04))])),
    "ui_finding_match_lp": (.14, lambda: around(4 * BEAT, mix(*[
        (i * BEAT, gained(shape(note(pitch_of(n), 1.6, BELL), [(0, 0), (.5, 1), (1.6, 1)]), level))
        for i, (n, level) in enumerate(((0, 1), (7, .6), (12, .8), (7, .6)))]))),
    "ui_generic_button_01": (.66, lambda: mix((0, tick(740 * dice.uniform(.985, 1.015), .06)), (.012, gained(thud(190, .05, 0, .3), .5)))),
    "ui_gift_received": (.6, lambda: coins(7, .35)),
    "ui_kitbag_drop_01": (.8, lambda: pressed(mix(
        (0, thud(88, .3, .9)), (.02, gained(decay(band(noise(.2), 1600, 1.5), .12), .35)), (.16, gained(thud(110, .14, .6), .35))), 2)),
    "ui_kitbag_open_small_01": (.58, lambda: pressed(mix(
        (0, gained(shape(band(noise(.35), 2600, .8), [(0, .2), (.33, 1), (.35, 0)]), .6)), (.33, gained(burst(.1), .45)),
        (.34, tune([0, 7, 12], .05, .7, BELL)), (.45, gained(sparkle(.9, 10), .4))), 1.8)),
    "ui_kitbag_reward_card_01": (.55, lambda: mix((0, swish(.16, 700, 2200)), (.12, tune([4, 9], .05)))),
    "ui_kitbag_reward_card_special_01": (.7, lambda: mix((0, swish(.3, 500, 3600)), (.2, tune([0, 4, 7, 11, 14], .05, .7, BELL)), (.3, gained(sparkle(1, 14), .45)))),
    "ui_match_find": (.55, lambda: tune([0, 5, 12], .09)),
    "ui_player_found": (.7, lambda: mix((0, thud(100, .2, .5)), (.03, tune([0, 7, 12, 19], .055, .5, BELL)))),
    "ui_popup_open": (.45, lambda: mix((0, swish(.14, 500, 1500)), (.07, tick(880, .09)))),
    "ui_score_displayed_low": (.5, lambda: tune([2, 4], .08)),
    "ui_score_displayed_mid": (.55, lambda: tune([0, 4, 7], .07)),
    "ui_unlock_stadium": (.68, lambda: mix((0, thud(70, .5, .8)), (.15, fanfare([0, 7, 12], .2)), (.5, gained(cheer(3, .7, .7), .4)))),
}


# Number of versions of frequent sounds. Each version is a channel of the sound's file, and the game plays the versions in turn.
TAKES = {"bat_perfect_hit": 4, "hit": 4, "stump_hit": 2, "bat_whoosh": 3, "fol_ball_bounce": 4, "fol_ball_bowled": 2, "crowd_cheer_small": 4, "crowd_cheer_aww": 3,
         "crowd_cheer_med": 2, "crowd_cheer_big": 3, "ui_generic_button_01": 3, "ui_button_tick_01": 3, "ui_currency_received": 4}


LOOPS = ("ambient_large", "ui_finding_match_lp")
MOST_LOST = 6 # dB, on a speaker that can't play frequencies below 400 Hz


def lost_on_phone(samples):
    """Returns by how many dB a sound is quieter without its frequencies below 400 Hz."""
    w, heard = TAU * 400 / RATE, samples
    for sharpness in (.541, 1.307): # two filters in a row make a Butterworth filter of the fourth order
        alpha = math.sin(w) / (2 * sharpness)
        a0, a1, a2, b = 1 + alpha, -2 * math.cos(w), 1 - alpha, (1 + math.cos(w)) / 2
        x1 = x2 = y1 = y2 = 0.0
        out = []
        for x in heard:
            y = (b * (x - 2 * x1 + x2) - a1 * y1 - a2 * y2) / a0
            x2, x1, y2, y1 = x1, x, y1, y
            out.append(y)
        heard = out
    return 10 * math.log10(sum(s * s for s in samples) / sum(s * s for s in heard))


def take(name, number):
    global RATE
    RATE = 16000 if name.startswith(("amb", "crowd")) else 22050 # distant voices have no higher frequencies, and most of these sounds are long
    peak, make = SOUNDS[name]
    dice.seed(f"{name} {number}" if number else name)
    samples = make()
    if (lost := lost_on_phone(samples)) > MOST_LOST:
        sys.exit(f"{name} is {lost:.1f} dB quieter on a phone. At most {MOST_LOST} are allowed: give it more high frequencies")
    if name not in LOOPS:
        fade = int(.008 * RATE) # fades out, to avoid a click at the end
        for i in range(fade):
            samples[-1 - i] *= i / fade
    return [int(s * 32767) for s in normal(samples, peak)]


def write(name):
    takes = [take(name, number) for number in range(TAKES.get(name, 1))]
    data = array.array("h", (s for at_once in itertools.zip_longest(*takes, fillvalue=0) for s in at_once))
    if sys.byteorder == "big":
        data.byteswap()
    with wave.open(str(FOLDER / f"{name}.wav"), "wb") as out:
        out.setnchannels(len(takes))
        out.setsampwidth(2)
        out.setframerate(RATE)
        out.writeframes(data.tobytes())


if __name__ == "__main__":
    options = usage.arguments(__doc__)
    options.add_argument("names", metavar="NAME", nargs="*")
    wanted = options.parse_args().names
    if unknown := set(wanted) - set(SOUNDS):
        options.error(f"there is no sound {', '.join(sorted(unknown))}. These exist: {', '.join(SOUNDS)}")
    FOLDER.mkdir(parents=True, exist_ok=True)
    for chosen in wanted or SOUNDS:
        write(chosen)
