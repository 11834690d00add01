#!/usr/bin/env python3
"""Writes the game's sounds to content/sounds: every one is made here, from noise, resonances and a few voices.

    tools/make_sounds.py            all of them
    tools/make_sounds.py NAME...    only these

The same run gives the same bytes. A sound is a function; its name is the asset's name.
"""
import array
import math
import pathlib
import random
import sys
import wave

RATE = 22050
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
    """Rises within `attack`, then falls to a thousandth after `seconds`."""
    rise = max(1, int(attack * RATE))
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
    """Multiplies by straight lines through (seconds, level)."""
    out, k = [], 0
    for i, s in enumerate(samples):
        t = i / RATE
        while k + 1 < len(points) - 1 and t >= points[k + 1][0]:
            k += 1
        (t0, a), (t1, b) = points[k], points[min(k + 1, len(points) - 1)]
        f = 0 if t1 <= t0 else min(1, max(0, (t - t0) / (t1 - t0)))
        out.append(s * (a + (b - a) * f))
    return out


def band(samples, frequency, width):
    """Lets through what lies around `frequency`."""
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
    """A struck body: modes of (frequency, level, seconds)."""
    return mix(*[(0, gained(decay(tone(min(seconds, t), f), t), a)) for f, a, t in modes])


def gained(samples, level):
    return [s * level for s in samples]


def mix(*parts):
    """Parts of (start in seconds, samples)."""
    out = [0.0] * max(int(start * RATE) + len(samples) for start, samples in parts)
    for start, samples in parts:
        at = int(start * RATE)
        for i, s in enumerate(samples, at):
            out[i] += s
    return out


def hall(samples, seconds=0.9, level=0.25):
    """The stands answer, densely and growing dark."""
    dry = samples + silence(seconds)
    dark, wet = low(dry, 2200), [0.0] * len(dry)
    for delay in (0.0297, 0.0371, 0.0411, 0.0437):
        n, back = int(delay * RATE), 10 ** (-3 * delay / seconds)
        comb = dark[:]
        for i in range(n, len(comb)):
            comb[i] += back * comb[i - n]
        wet = [a + b for a, b in zip(wet, comb)]
    for delay in (0.005, 0.0017):
        n, out = int(delay * RATE), wet[:]
        for i in range(n, len(out)):
            out[i] = -0.7 * wet[i] + wet[i - n] + 0.7 * out[i - n]
        wet = out
    return shape([a + level * 0.25 * b for a, b in zip(dry, wet)], [(0, 1), (len(dry) / RATE - .2, 1), (len(dry) / RATE, 0)])


def normal(samples, peak):
    most = max(max(samples), -min(samples), 1e-9)
    return [s * peak / most for s in samples]


def pressed(samples, drive):
    """Louder at the same peak: what is quiet comes up."""
    return [math.tanh(drive * s) for s in normal(samples, 1)]


def loop(samples, overlap):
    """Blends the end into the start, so that a repeat isn't heard."""
    n = int(overlap * RATE)
    body = samples[:-n]
    for i in range(n):
        f = i / n
        body[i] = body[i] * math.sqrt(f) + samples[len(body) + i] * math.sqrt(1 - f)
    return body


# ---- the crowd

def murmur(seconds, bright=1.0):
    """Many voices at once: noise in the bands of vowels, each breathing on its own."""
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


def shout(seconds, pitch, vowel):
    """One voice out of the crowd, calling with a rise and a fall."""
    count, phase, raw = int(seconds * RATE), 0.0, []
    for i in range(count):
        t = i / count
        phase += pitch * (1 + .18 * math.sin(math.pi * t) + .012 * math.sin(TAU * 5.5 * i / RATE)) / RATE
        raw.append(2 * (phase % 1) - 1)
    sung = mix(*[(0, gained(band(raw, f, .35), a)) for f, a in vowel])
    return shape(sung, [(0, 0), (seconds * .2, 1), (seconds * .7, .8), (seconds, 0)])


AH = ((750, 1.0), (1200, .7), (2600, .3))
OH = ((450, 1.0), (850, .6), (2500, .15))
EY = ((420, 1.0), (1900, .6), (2700, .4))


def choir(seconds, voices, vowel, pitches, glide, peak_at):
    """Many voices that slide from one pitch to another, each by its own `glide`, most of them around `peak_at`."""
    raw = silence(seconds)
    for _ in range(voices):
        length = min(dice.uniform(.5, 1.3), seconds - .02)
        start = min(max(0, dice.gauss(peak_at, seconds * .17)), seconds - length - .01)
        pitch, slide, level = dice.uniform(*pitches), dice.uniform(*glide), dice.uniform(.3, 1)
        wobble, count, phase = dice.uniform(4, 7), int(length * RATE), dice.random()
        step = pitch / RATE
        for i, at in enumerate(range(int(start * RATE), int(start * RATE) + count)):
            t = i / count
            phase += step * (1 + slide * t * (2 - t) + .015 * math.sin(TAU * wobble * i / RATE))
            raw[at] += level * min(1, 8 * t, 3 * (1 - t)) * (2 * (phase % 1) - 1)
    return mix(*[(0, gained(band(raw, f, .4), a)) for f, a in vowel])


def claps(seconds, a_second, level=1.0):
    parts = [(0, silence(seconds))]
    for _ in range(int(seconds * a_second)):
        clap = decay(band(noise(.05), dice.uniform(900, 2200), 1.0), .04)
        parts.append((dice.uniform(0, seconds - .06), gained(clap, level * dice.uniform(.3, 1))))
    return mix(*parts)


def whistle(seconds=.5):
    """With two fingers: up, and down again."""
    low_note, up = dice.uniform(1700, 2300), seconds * dice.uniform(.3, .5)
    notes = tone(up, low_note, low_note * 1.5) + tone(seconds - up, low_note * 1.5, low_note * 1.15)
    return shape(notes, [(0, 0), (.04, 1), (seconds * .8, .8), (seconds, 0)])


def drummers(beats, beat):
    """Two with big drums in a stand: the deep skin leads, a thin stick on the other one answers and swings a little."""
    parts, deep, stick = [], {0, 3, 6, 7, 10, 12}, (1, .35, .6, .35, .8, .35, .6, .5)
    for i in range(beats * 2):
        at = (i + (.12 if i % 2 else 0)) * beat / 2 + dice.gauss(0, .004)
        level = min(1, (i + 2) / 8, (beats * 2 - i) / 5)
        tap = mix((0, ring(.12, ((dice.uniform(480, 500), .8, .1), (835, 1, .08), (1370, .8, .06), (2100, .5, .04)))), (0, decay(band(noise(.04), 2000, 1), .03)))
        parts.append((max(0, at), gained(tap, 1.2 * level * stick[i % 8])))
        if i % 16 in deep:
            skin = mix((0, decay(tone(.26, 190, 105, ((1, .7), (2.1, .8), (3.4, .7), (4.9, .4))), .26)), (0, decay(band(noise(.06), 900, 1), .05)))
            parts.append((max(0, at), gained(skin, level)))
    return mix(*parts)


def waiting(seconds):
    """A full ground with nothing to see yet: it comes and goes, and now and then a stand far away drums and claps along."""
    swell = [(0, .6), (5, .5), (10, 1), (14, .75), (20, .45), (25, .9), (29, .65), (seconds, .6)]
    parts = [(0, gained(normal(shape(murmur(seconds), swell), 1), .5))]
    for start, beats, many in ((8.5, 14, 12), (23.5, 9, 8)): # together, more or less
        stand = silence(beats * .42 + 1)
        for beat in range(beats):
            for _ in range(many):
                clap = decay(band(noise(.05), dice.uniform(900, 2200), 1.0), .05)
                at = int((beat * .42 + .2 + dice.gauss(0, .025)) * RATE)
                for i, s in enumerate(clap):
                    stand[at + i] += s * min(1, (beat + 1) / 5, (beats - beat) / 3)
        parts.append((start, gained(normal(hall(low(stand, 3000), .8, .3), 1), .5)))
        parts.append((start + .2 - 4 * .42, gained(pressed(hall(low(drummers(beats + 4, .42), 3400), .9, .4), 2), .6))) # they call the others in
    for start, call in ((4.6, (0, 5, 9, 5, 12)), (20.1, (0, 5, 9, 12))): # and a trumpet calls them
        parts.append((start, gained(normal(hall(low(fanfare(call, .21, ((1, 1), (2, .8), (3, .7), (4, .4), (5, .25))), 1800), 1.1, .6), 1), .14)))
    for peak_at, level in ((10.5, .08), (25.5, .05)):
        parts.append((0, gained(normal(choir(seconds, 60, OH, (130, 330), (-.2, .3), peak_at), 1), level)))
    for _ in range(22):
        parts.append((dice.uniform(.5, seconds - 2.7), gained(shout(.6, dice.uniform(160, 360), dice.choice((AH, OH, EY))), .02)))
    return mix(*parts)


def cheer(seconds, peak_at, size):
    """A crowd that rises to `peak_at` and settles; `size` 0..1 is how many join in."""
    rise = [(0, .12), (peak_at * .5, .5), (peak_at, 1), (seconds * .65, .6), (seconds, 0)]
    parts = [(0, gained(normal(shape(murmur(seconds, 1 + size), rise), 1), .3))]
    for vowel, share, level in ((AH, 1, .8), (EY, .6, .5)):
        voices = choir(seconds, int((14 + 50 * size) * share), vowel, (170, 420), (.1, .45), peak_at)
        parts.append((0, gained(normal(voices, 1), level)))
    for _ in range(int(2 + 6 * size)):
        length = dice.uniform(.35, .7)
        parts.append((min(seconds - length - .01, dice.uniform(peak_at * .6, seconds * .75)), gained(whistle(length), dice.uniform(.05, .14))))
    applause = shape(claps(seconds, 10 + 26 * size), [(0, 0), (peak_at, .8), (seconds * .8, .6), (seconds, 0)])
    parts.append((0, gained(normal(applause, 1), .45)))
    return mix(*parts)


def groan(seconds):
    """Aww: everybody's voice sinks together."""
    voices = choir(seconds, 44, OH, (170, 360), (-.42, -.2), seconds * .18)
    breath = shape(murmur(seconds, .5), [(0, .2), (.35, 1), (seconds, 0)])
    return mix((0, gained(normal(voices, 1), 1)), (0, gained(normal(breath, 1), .25)))


# ---- bat, ball and stumps

def crack(pitch, length):
    """What a phone's speaker plays of a blow: a short burst around `pitch`."""
    return normal(decay(band(noise(length), pitch, 1.1), length * .8), 1)


def bat(size):
    """Leather on willow: a crack, the blade's own tones, the wood's body, and the weight behind it. Well struck it is the brightest sound of all."""
    blade = ring(.25, ((930, .5, .05), (1540, .7, .035 + .02 * size), (2480, .5 + .5 * size, .03 + .05 * size), (3300, .3 + .6 * size, .02 + .04 * size)))
    body = ring(.25, ((430, 1, .06 + .12 * size), (690, .8, .05 + .09 * size), (1080, .5, .04 + .05 * size)))
    weight = decay(tone(.18, 170, 95), .09 + .05 * size)
    return mix((0, gained(crack(2000 + 900 * size, .03 + .05 * size), 1 + size)), (.0005, gained(blade, .6)), (.0005, gained(body, .15 + .2 * size)),
               (0, gained(weight, .1 + .2 * size)))


def stumps():
    """Three of them and the bails, knocked out of the ground; what flew up comes down piece by piece."""
    parts = [(0, gained(crack(1900, .05), 1.2)), (0, gained(thud(130, .12, .3, .3), .6))]
    for start, level in ((0, 1), (.027, 1), (.068, 1), (.165, .35), (.36, .3), (.465, .25), (.645, .2), (.78, .15)):
        pitch = dice.uniform(520, 780)
        parts.append((start, gained(ring(.1, ((pitch, 1, .1), (pitch * 1.83, .9, .07), (pitch * 3.05, .5, .05))), level)))
    return hall(pressed(mix(*parts), 2.2), .7, .2)


def thud(pitch, length, grit=.3, knock=1.1):
    """A heavy thing lands: the weight, and above it the knock by which a small speaker tells it."""
    weight = decay(tone(length, pitch, pitch * .55), length)
    return mix((0, gained(weight, .45)), (0, gained(decay(low(noise(length), 900), length * .5), grit)),
               (0, gained(crack(1500, min(length, .07)), knock)), (0, gained(ring(length, ((pitch * 6, 1, length * .5), (pitch * 10.3, .7, length * .35))), knock * .35)))


def swish(seconds, start, top):
    """Air cut by something fast."""
    parts, steps = [], 10
    source = noise(seconds)
    for i in range(steps):
        f = start + (top - start) * math.sin(math.pi * (i + .5) / steps)
        centre, width = seconds * (i + .5) / steps, seconds / steps
        parts.append((0, shape(band(source, f, .7), [(0, 0), (max(0, centre - width * 1.4), 0), (centre, 1), (centre + width * 1.4, 0), (seconds, 0)])))
    return shape(mix(*parts), [(0, 0), (seconds * .55, 1), (seconds, 0)])


# ---- the interface: wood, glass and coins, always short

BELL = ((1, 1.0), (2.76, .35), (5.4, .12))
MARIMBA = ((1, 1.0), (3.98, .28), (9.2, .06))


def note(pitch, seconds, partials=MARIMBA):
    return decay(tone(seconds, pitch, partials=partials), seconds, .003)


def tune(notes, step, seconds=.35, partials=MARIMBA, level=1.0):
    return mix(*[(i * step, gained(note(440 * 2 ** (n / 12), seconds, partials), level)) for i, n in enumerate(notes) if n is not None])


def tick(pitch, seconds=.05):
    return mix((0, note(pitch, seconds)), (0, gained(decay(high(noise(.01), 3000), .008), .25)))


def coins(count, seconds):
    parts = [(0, silence(seconds + .4))]
    for i in range(count):
        pitch = dice.uniform(2600, 4300)
        parts.append((seconds * i / count + dice.uniform(0, .02), gained(ring(.25, ((pitch, 1, .16), (pitch * 1.52, .6, .1), (pitch * 2.1, .3, .07))), dice.uniform(.4, 1))))
    return mix(*parts)


def sparkle(seconds, notes=12, base=24):
    return mix((0, silence(seconds)), *[(seconds * .7 * i / notes, gained(note(440 * 2 ** ((base + dice.choice((0, 4, 7, 12, 16))) / 12), .3, BELL), .35)) for i in range(notes)])


def burst(size):
    """A firework: the shell's thump and boom, then the crackle of its stars."""
    boom = decay(pressed(band(noise(1.1), 600 - 150 * size, 1.6), 2.5), .5 + .4 * size, .004)
    parts = [(0, gained(thud(95 - 30 * size, .3 + .3 * size, .8), .4)), (0, boom)]
    for _ in range(int(30 + 60 * size)):
        parts.append((dice.uniform(.15, .7 + .5 * size), gained(decay(band(noise(.02), 3000, 1), .015), dice.uniform(.03, .11))))
    return hall(mix(*parts), level=.3)


def fireworks(*starts):
    """Far away over the stands, small and big ones by turns: just loud enough for a crowd at its height."""
    return mix(*[(start, low(normal(burst(i % 2 or .3), 1), 4000)) for i, start in enumerate(starts)])


def zone(*notes):
    """A target that the ball flies through. From two runs to six they are one chord that climbs."""
    return mix((0, tune(notes, .07, .4, BELL)), (0, gained(swish(.3, 600, 3200), .25)))


def fanfare(notes, step, partials=((1, 1), (2, .6), (3, .45), (4, .25), (5, .12))):
    out = []
    for i, n in enumerate(notes):
        long = step * (3.2 if i == len(notes) - 1 else 1.05)
        brass = shape(tone(long, 440 * 2 ** (n / 12), partials=partials), [(0, 0), (.03, 1), (long * .6, .75), (long, 0)])
        out.append((i * step, low(brass, 3200)))
    return mix(*out)


SOUNDS = {
    "Default": (.3, lambda: tick(520)), # for a sound that nobody has made
    "ambient_large": (.58, lambda: loop(waiting(33), 2)),
    "amb_crowd_start": (.5, lambda: shape(murmur(4.2, 1.2), [(0, 0), (.03, .33), (1.6, 1), (2.2, .85), (3.2, .5), (4.1, .33), (4.2, 0)])), # between two ambient_large: begins and ends as loud as they are
    "bat_perfect_hit": (.98, lambda: pressed(hall(pressed(mix((0, pressed(bat(1), 5)), (0, gained(thud(110, .16, .2, .2), .4))), 2), 1.1, .6), 1.5)), # alone in the silence, it rings around the ground
    "bat_whoosh": (.23, lambda: swish(.32, 350, 1500)),
    "crowd_cheer_aww": (.5, lambda: groan(2.4)),
    "crowd_cheer_big": (.66, lambda: pressed(mix((0, normal(cheer(4.5, .7, 1), 1)), (0, fireworks(0, .3, .8, 1.5, 2.2))), 1.6)), # as they are seen
    "crowd_cheer_intro": (.75, lambda: cheer(5, 2.2, .7)),
    "crowd_cheer_med": (.6, lambda: pressed(cheer(3.2, .5, .55), 1.2)),
    "crowd_cheer_small": (.45, lambda: cheer(2.1, .5, .2)),
    "cutscene_lose": (.5, lambda: mix((0, fanfare([7, 4, 2, -3], .3)), (.2, gained(groan(2.2), .3)))),
    "cutscene_win": (.8, lambda: pressed(mix((0, gained(normal(fanfare([-5, 0, 4, 7, 12], .17), 1), .5)), (.2, normal(cheer(4, .9, 1), 1)), (1.3, normal(cheer(4.4, 1, 1), 1)), (0, fireworks(.1, .5, 1, 1.6, 2.2, 2.8))), 2.3)), # more than a six
    "fol_ball_bounce": (.44, lambda: pressed(thud(150, .11, .5), 2.5)),
    "fol_ball_bowled": (.5, lambda: mix((.43, swish(.28, 500, 1900)), (.58, gained(thud(120, .12), .3)))), # the arm comes over, and at .58 the ball leaves the hand
    "fol_ball_incoming": (.32, lambda: shape(mix((0, swish(1, 300, 1300)), (0, gained(tone(1, 320, 760), .05))), [(0, 0), (.75, 1), (.92, 0), (1, 0)])), # silent before the bat
    "fol_footstep_05": (.8, lambda: pressed(mix((0, thud(105, .16, 1)), (.01, gained(decay(band(noise(.08), 700, 1), .06), .7))), 2.5)),
    "fx_firework_big": (.64, lambda: burst(1)),
    "fx_firework_small": (.52, lambda: burst(.3)),
    "fx_firework_spray": (.4, lambda: low(low(mix((0, shape(band(noise(1.6), 1100, 2), [(0, 0), (.15, 1), (.8, .5), (1.6, 0)])), (0, gained(claps(1.6, 40), .3))), 2500), 2500)),
    "fx_zone_2_hit": (.36, lambda: zone(0)),
    "fx_zone_3_hit": (.42, lambda: zone(4)),
    "fx_zone_4_hit": (.65, lambda: mix((0, zone(7, 12)), (.1, gained(sparkle(.6, 6), .3)))),
    "fx_zone_6_hit": (.62, lambda: mix((0, zone(12, 16, 19)), (.08, gained(sparkle(.9, 12), .5)), (0, gained(burst(.2), .25)))),
    "hit": (.75, lambda: pressed(bat(.35), 3)), # dull: it wasn't the middle
    "league_ended": (.5, lambda: fanfare([0, 0, 7, 5, 4, 0], .15)),
    "league_moved": (.55, lambda: tune([0, 2, 4, 5], .07)),
    "league_promote": (.5, lambda: mix((0, fanfare([0, 4, 7, 12], .13)), (.4, gained(sparkle(1, 10), .4)))),
    "league_relegate": (.6, lambda: tune([7, 3, 0, -5], .16, .6)),
    "score_6_shine": (.5, lambda: mix((0, sparkle(1.1, base=12)), (0, gained(swish(.7, 700, 2600), .15)))),
    "stump_hit": (.98, stumps),
    "swipe": (.4, lambda: swish(.18, 900, 2600)),
    "ui_button_back_01": (.5, lambda: mix((0, tick(620)), (.05, tick(440)))),
    "ui_button_tick_01": (.4, lambda: tick(1150, .035)),
    "ui_card_buy_01": (.65, lambda: mix((0, coins(4, .12)), (.14, tune([7, 12], .06)))),
    "ui_card_upgrade_01": (.75, lambda: mix((0, gained(thud(120, .16, .1, .5), .5)), (0, gained(swish(.45, 400, 3200), .6)), (0, tune([0, 4, 7, 12, 16, 19], .06, .5, BELL)), (.3, gained(sparkle(.8, 8), .4)))), # a note for his level, and one for each figure
    "ui_currency_received": (.42, lambda: ring(.1, ((1980, 1, .09), (2970, .5, .06), (4150, .2, .04)))), # up to twenty in a row, and four at once
    "ui_finding_match_lp": (.35, lambda: mix((0, silence(2)), (0, tune([0, None, 7, None, 4, None, 7, None], .25, .3)))),
    "ui_generic_button_01": (.5, lambda: mix((0, tick(760, .06)), (.012, gained(thud(190, .05, 0, .3), .5)))),
    "ui_gift_received": (.6, lambda: coins(7, .35)),
    "ui_kitbag_drop_01": (.8, lambda: pressed(mix((0, thud(88, .3, .9)), (.02, gained(decay(band(noise(.2), 1600, 1.5), .12), .35)), (.16, gained(thud(110, .14, .6), .35))), 2)),
    "ui_kitbag_open_small_01": (.58, lambda: pressed(mix((0, gained(shape(band(noise(.35), 2600, .8), [(0, .2), (.33, 1), (.35, 0)]), .6)), (.33, gained(burst(.1), .45)), (.34, tune([0, 7, 12], .05, .7, BELL)), (.45, gained(sparkle(.9, 10), .4))), 1.8)),
    "ui_kitbag_reward_card_01": (.55, lambda: mix((0, swish(.16, 700, 2200)), (.12, tune([4, 9], .05)))),
    "ui_kitbag_reward_card_special_01": (.7, lambda: mix((0, swish(.3, 500, 3600)), (.2, tune([0, 4, 7, 11, 14], .05, .7, BELL)), (.3, gained(sparkle(1, 14), .45)))),
    "ui_match_find": (.55, lambda: tune([0, 5, 12], .09)),
    "ui_player_found": (.7, lambda: mix((0, thud(100, .2, .5)), (.03, tune([0, 7, 12, 19], .055, .5, BELL)))),
    "ui_popup_open": (.45, lambda: mix((0, swish(.14, 500, 1500)), (.07, tick(880, .09)))),
    "ui_score_displayed_low": (.5, lambda: tune([2, 4], .08)),
    "ui_score_displayed_mid": (.55, lambda: tune([0, 4, 7], .07)),
    "ui_unlock_stadium": (.52, lambda: mix((0, thud(70, .5, .8)), (.15, fanfare([0, 7, 12], .2)), (.5, gained(cheer(3, .7, .7), .4)))),
}


MOST_LOST = 6 # dB, where a speaker gives nothing below 400 Hz


def lost_on_phone(samples):
    """How much quieter a sound gets, in dB, when all below 400 Hz is missing."""
    w, heard = TAU * 400 / RATE, samples
    for sharpness in (.541, 1.307): # together a flat filter of the fourth order
        alpha = math.sin(w) / (2 * sharpness)
        a0, a1, a2, b = 1 + alpha, -2 * math.cos(w), 1 - alpha, (1 + math.cos(w)) / 2
        x1 = x2 = y1 = y2 = 0.0
        out = []
        for x in heard:
            y = (b * (x - 2 * x1 + x2) - a1 * y1 - a2 * y2) / a0
            x2, x1, y2, y1 = x1, x, y1, y
            out.append(y)
        heard = out
    return 10 * math.log10(sum(s * s for s in samples) / max(1e-12, sum(s * s for s in heard)))


def write(name):
    peak, make = SOUNDS[name]
    dice.seed(name)
    samples = make()
    if (lost := lost_on_phone(samples)) > MOST_LOST:
        sys.exit(f"{name} gets {lost:.1f} dB quieter on a phone: at most {MOST_LOST}")
    if name not in ("ambient_large", "ui_finding_match_lp"):
        fade = min(len(samples), int(.008 * RATE)) # no click at the end
        for i in range(fade):
            samples[-1 - i] *= i / fade
    data = array.array("h", (int(s * 32767) for s in normal(samples, peak)))
    if sys.byteorder == "big":
        data.byteswap()
    with wave.open(str(FOLDER / f"{name}.wav"), "wb") as out:
        out.setnchannels(1)
        out.setsampwidth(2)
        out.setframerate(RATE)
        out.writeframes(data.tobytes())


if __name__ == "__main__":
    FOLDER.mkdir(parents=True, exist_ok=True)
    for chosen in sys.argv[1:] or SOUNDS:
        write(chosen)
