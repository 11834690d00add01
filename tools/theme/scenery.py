"""Backgrounds of screens."""
import math

from drawing import WHITE, cover, mix, ramp, rounded
from theme.pieces import C, piece


DUSK = (0.16, 0.2, 0.46), (0.36, 0.28, 0.5), (0.76, 0.45, 0.36), (0.96, 0.67, 0.4)  # from the top to the horizon


@piece("Sky", 8, 256, (0, 0, 0, 0), C["night"])
def sky(dot, x, y):
    dot.add(ramp(y / 255, (0, DUSK[0]), (0.4, DUSK[1]), (0.66, DUSK[2]), (0.8, DUSK[3]), (1, DUSK[3])), 1)


@piece("Ground", 512, 128, (0, 0, 0, 0), C["turf"])
def ground(dot, x, y):
    """Mown stripes of the field in perspective, at sunset."""
    grass, warm = (0.33, 0.46, 0.16), (0.55, 0.52, 0.22)
    depth = (y + 14) / 142
    across = (x - 256) / (depth * 62)
    stripe = 0.5 + 0.5 * max(-1, min(1, 5 * math.sin(across * math.pi)))
    far = ramp(y / 128, (0, warm), (0.5, grass), (1, mix(grass, C["night"], 0.5)))
    edge = abs(x - 256) / 256
    dot.add(mix(mix(far, WHITE, 0.07 * stripe), C["night"], 0.4 * edge * edge), min(1, y / 7))


@piece("Lamps", 200, 136, (0, 0, 0, 0), C["night"])
def lamps(dot, x, y):
    """The head of a floodlight mast."""
    frame = rounded(x, y, 16, 16, 184, 120, 10)
    dot.add(mix(C["dusk"], C["night"], 0.4), cover(frame))
    dot.add(C["rim"], 0.35 * cover(abs(frame + 2) - 1))
    across, along = (x - 16) % 33.6 - 16.8, (y - 16) % 34.66 - 17.33
    near = math.hypot(across, along)
    if frame < 0:
        dot.add(mix(C["floodlight"], WHITE, 0.75), max(0, 1 - near / 17) ** 0.6 * 0.75)
        dot.add(WHITE, cover(near - 10.5, 2))
    else:
        dot.add(mix(C["floodlight"], WHITE, 0.7), 0.5 * max(0, 1 - frame / 15) ** 2)


@piece("Crowd", 512, 64, (0, 0, 0, 0), C["night"])
def crowd(dot, x, y):
    """The distant stand: rows of people, some of whom hold up a light."""
    roof = 10 + 7 * ((x - 256) / 256) ** 2
    dot.add(mix(C["seam"], C["night"], 0.55 - 0.2 * y / 64), cover(roof - y, 2))
    row, seat = int((y - roof) / 6), int(x / 5)
    dice = math.sin(seat * 127.1 + row * 311.7) * 43758.5453
    dice -= math.floor(dice)
    if y > roof + 5:
        spot = math.hypot((x % 5) - 2.5, ((y - roof) % 6) - 3)
        tone = (C["rim"], C["leather"], C["mist"], C["grass"], C["floodlight"])[int(dice * 50) % 5]
        dot.add(mix(tone, C["seam"], 0.3), 0.75 * cover(spot - 1.6, 1.5))
        if dice > 0.965:
            dot.add(mix(C["chalk"], C["floodlight"], 0.3), cover(spot - 1.4, 2))
    dot.add(C["amber"], 0.6 * cover(abs(y - roof) - 1.4))


@piece("Glint", 96, 96)
def glint(dot, x, y):
    """The reflection on a polished edge."""
    across, down = abs(x - 48), abs(y - 48)
    away = math.hypot(across, down)
    dot.add(WHITE, max(0, 1 - away / 46) * min(1, 5 / (1 + min(across, down) ** 1.6)) + max(0, 1 - away / 13))
