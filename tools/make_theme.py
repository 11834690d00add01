#!/usr/bin/env python3
"""Draws the default avatar, and the house style: content/theme/house.png with all panels, buttons and icons in one picture, and content/theme/house.sprites,
which says where each lies. Colours come from content/theme/house.txt. The same run gives the same bytes.
"""
import math
import pathlib
import struct
import zlib

FOLDER = pathlib.Path(__file__).resolve().parent.parent / "content/theme"
WIDTH = 1024


# ---- colours: (r, g, b) in 0..1

def read_colours():
    found = {}
    for line in (FOLDER / "house.txt").read_text().splitlines():
        if line.startswith("colour "):
            name, value = line[7:].split("=")
            digits = value.strip()[1:]
            found[name.strip()] = tuple(int(digits[i:i + 2], 16) / 255 for i in (0, 2, 4))
    return found


C = read_colours()
BLACK, WHITE = (0, 0, 0), (1, 1, 1)


def mix(a, b, t):
    t = min(1, max(0, t))
    return tuple(x + (y - x) * t for x, y in zip(a, b))


def ramp(t, *stops):
    """Colour at t along (place, colour) stops."""
    for (p, a), (q, b) in zip(stops, stops[1:]):
        if t <= q:
            return mix(a, b, (t - p) / (q - p))
    return stops[-1][1]


# ---- shapes: signed distances, negative inside; y runs down

def rounded(x, y, left, top, right, bottom, radius):
    qx = abs(x - (left + right) / 2) - (right - left) / 2 + radius
    qy = abs(y - (top + bottom) / 2) - (bottom - top) / 2 + radius
    return min(max(qx, qy), 0) + math.hypot(max(qx, 0), max(qy, 0)) - radius


def disc(x, y, cx, cy, radius):
    return math.hypot(x - cx, y - cy) - radius


def stroke(x, y, ax, ay, bx, by, width):
    dx, dy = bx - ax, by - ay
    t = ((x - ax) * dx + (y - ay) * dy) / (dx * dx + dy * dy)
    t = min(1, max(0, t))
    return math.hypot(x - ax - t * dx, y - ay - t * dy) - width / 2


def polygon(x, y, points):
    distance, inside = 1e9, False
    for (ax, ay), (bx, by) in zip(points, points[1:] + points[:1]):
        distance = min(distance, stroke(x, y, ax, ay, bx, by, 0))
        if (ay > y) != (by > y) and x < (bx - ax) * (y - ay) / (by - ay) + ax:
            inside = not inside
    return -distance if inside else distance


def cover(distance, soft=1.0):
    return min(1, max(0, 0.5 - distance / soft))


class Dot:
    """One pixel under the brush."""

    def __init__(self, colour):
        self.colour, self.alpha = colour, 0.0

    def add(self, colour, strength):
        if strength <= 0:
            return
        alpha = strength + self.alpha * (1 - strength)
        self.colour = mix(self.colour, colour, strength / alpha)
        self.alpha = alpha


# ---- the pieces: name, width, height, borders (left, top, right, bottom), function of a dot and its place

PIECES = []


def piece(name, width, height, border=(0, 0, 0, 0), under=WHITE):
    def keep(draw):
        PIECES.append((name, width, height, border, under, draw))
        return draw
    return keep


def shadow(dot, distance, reach, strength, colour=BLACK):
    if distance < reach:
        fade = 1 - max(0, distance) / reach
        dot.add(colour, strength * fade * fade)


@piece("White", 8, 8)
def white(dot, x, y):
    dot.add(WHITE, 1)


@piece("Panel", 176, 176, (72, 72, 72, 72), C["night"])
def panel(dot, x, y):
    d = rounded(x, y, 20, 16, 156, 152, 38)
    shadow(dot, rounded(x, y, 22, 24, 154, 160, 38), 18, 0.5, C["night"])
    light = ramp((y - 16) / 136, (0, mix(C["raised"], C["rim"], 0.12)), (0.4, C["panel"]), (0.62, C["panel"]), (1, C["dusk"]))
    dot.add(mix(C["rim"], C["raised"], (y - 16) / 110), cover(d))
    dot.add(light, cover(d + 3.5))
    dot.add(WHITE, 0.16 * cover(abs(d + 5) - 1) * max(0, 1 - (y - 16) / 44))


@piece("Card", 112, 120, (44, 44, 44, 52), C["night"])
def card(dot, x, y):
    shadow(dot, rounded(x, y, 10, 14, 102, 112, 26), 9, 0.4, C["night"])
    dot.add(mix(C["dusk"], C["night"], 0.35), cover(rounded(x, y, 8, 6, 104, 110, 26)))
    d = rounded(x, y, 8, 6, 104, 103, 26)
    dot.add(mix(C["rim"], C["raised"], (y - 4) / 70), cover(d))
    dot.add(ramp((y - 6) / 97, (0, mix(C["raised"], C["rim"], 0.25)), (0.45, C["raised"]), (0.55, C["raised"]), (1, mix(C["raised"], C["panel"], 0.7))),
            cover(d + 3))


@piece("Well", 72, 72, (28, 28, 28, 28), C["well"])
def well(dot, x, y):
    d = rounded(x, y, 3, 3, 69, 69, 20)
    dot.add(mix(C["night"], C["rim"], (y / 72) ** 2 * 0.7), 0.9 * cover(d))
    dot.add(mix(C["night"], C["well"], min(1, (y - 4) / 16)), cover(d + 2.5))


def button(name, top, middle, bottom, lip):
    @piece(name, 112, 128, (48, 48, 48, 60), C["night"])
    def draw(dot, x, y):
        shadow(dot, rounded(x, y, 10, 18, 102, 119, 30), 8, 0.5, C["night"])
        dot.add(mix(lip, BLACK, max(0, (y - 100) / 60)), cover(rounded(x, y, 7, 8, 105, 116, 30)))
        d = rounded(x, y, 7, 6, 105, 105, 30)
        dot.add(mix(top, WHITE, 0.55 - (y - 6) / 90), cover(d))
        dot.add(ramp((y - 6) / 99, (0, top), (0.42, middle), (0.52, middle), (1, bottom)), cover(d + 3))
        dot.add(WHITE, 0.24 * cover(rounded(x, y, 16, 12, 96, 44, 18), 3) * max(0, 1 - (y - 10) / 36))


button("Button", mix(C["floodlight"], WHITE, 0.2), C["floodlight"], C["amber"], mix(C["amber"], C["seam"], 0.6))
button("ButtonGreen", mix(C["grass"], WHITE, 0.12), mix(C["grass"], C["turf"], 0.3), C["turf"], mix(C["turf"], C["night"], 0.55))
button("ButtonRed", mix(C["leather"], WHITE, 0.15), C["leather"], mix(C["leather"], C["seam"], 0.7), mix(C["seam"], C["night"], 0.45))
button("ButtonBlue", mix(C["raised"], C["rim"], 0.55), mix(C["raised"], C["rim"], 0.25), C["raised"], mix(C["panel"], C["night"], 0.5))


@piece("Plate", 256, 112, (118, 50, 118, 50), C["seam"])
def plate(dot, x, y):
    """A strip of ball leather, with the seam curving round both ends."""
    shadow(dot, rounded(x, y, 12, 18, 244, 104, 34), 10, 0.5, C["night"])
    dot.add(mix(C["seam"], C["night"], 0.5), cover(rounded(x, y, 10, 8, 246, 102, 40)))
    d = rounded(x, y, 10, 6, 246, 96, 40)
    shine = ramp((y - 6) / 90, (0, mix(C["leather"], WHITE, 0.18)), (0.4, C["leather"]), (0.6, C["leather"]), (1, C["seam"]))
    dot.add(mix(C["leather"], WHITE, 0.42 - (y - 6) / 130), cover(d))
    dot.add(shine, cover(d + 3))
    inside = cover(d + 4)
    near = x if x < 128 else 256 - x
    reach = math.hypot(near + 44, y - 51)  # a great circle seen from the side
    dot.add(mix(C["seam"], C["night"], 0.3), 0.8 * inside * cover(abs(reach - 116) - 1.2))
    turn = math.atan2(y - 51, near + 44) * 116 / 10.5
    along = abs(turn - math.floor(turn) - 0.5) * 10.5
    for side in (-1, 1):
        off = (reach - 116) * side
        stitch = max(abs(off - 7) - 3.6, along - 1.7)
        dot.add(mix(C["chalk"], C["floodlight"], 0.25), 0.92 * inside * cover(stitch, 1.4))


@piece("Track", 48, 48, (23, 23, 23, 23), C["night"])
def track(dot, x, y):
    d = disc(x, y, 24, 24, 22)
    dot.add(mix(C["night"], C["rim"], (y / 48) ** 2 * 0.7), cover(d))
    dot.add(mix(C["night"], C["well"], y / 30), cover(d + 2.5))


@piece("Fill", 48, 48, (23, 23, 23, 23), WHITE)
def fill(dot, x, y):
    d = disc(x, y, 24, 24, 18)
    dot.add(ramp(y / 48, (0, WHITE), (0.35, WHITE), (1, (0.66, 0.66, 0.7))), cover(d))


@piece("Line", 64, 8, (30, 0, 30, 0), C["rim"])
def line(dot, x, y):
    dot.add(C["rim"], cover(abs(y - 4) - 1.2) * min(1, min(x, 64 - x) / 28) * 0.75)


@piece("Round", 128, 128)
def round_(dot, x, y):
    dot.add(WHITE, cover(disc(x, y, 64, 64, 62)))


@piece("Ring", 128, 128)
def ring(dot, x, y):
    dot.add(WHITE, cover(abs(disc(x, y, 64, 64, 53)) - 8))


@piece("Glow", 128, 128)
def glow(dot, x, y):
    fade = max(0, 1 - math.hypot(x - 64, y - 64) / 63)
    dot.add(WHITE, fade * fade * (3 - 2 * fade) * 0.999)


@piece("Sky", 8, 256, (0, 0, 0, 0), C["night"])
def sky(dot, x, y):
    dot.add(ramp(y / 255, (0, mix(C["night"], BLACK, 0.35)), (0.45, C["night"]), (0.8, C["dusk"]), (1, mix(C["dusk"], C["raised"], 0.5))), 1)


@piece("Ground", 512, 128, (0, 0, 0, 0), C["turf"])
def ground(dot, x, y):
    """Mown stripes running to the far end, lit from above."""
    depth = (y + 14) / 142
    across = (x - 256) / (depth * 62)
    stripe = 0.5 + 0.5 * max(-1, min(1, 5 * math.sin(across * math.pi)))
    far = ramp(y / 128, (0, mix(C["turf"], C["floodlight"], 0.22)), (0.5, C["turf"]), (1, mix(C["turf"], C["night"], 0.55)))
    edge = abs(x - 256) / 256
    dot.add(mix(mix(far, C["grass"], 0.2 * stripe), C["night"], 0.55 * edge * edge), min(1, y / 7))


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
    """The far stand: rows of people, some holding up a light."""
    roof = 10 + 7 * ((x - 256) / 256) ** 2
    dot.add(mix(C["night"], C["dusk"], 0.4 + 0.3 * y / 64), cover(roof - y, 2))
    row, seat = int((y - roof) / 6), int(x / 5)
    dice = math.sin(seat * 127.1 + row * 311.7) * 43758.5453
    dice -= math.floor(dice)
    if y > roof + 5:
        spot = math.hypot((x % 5) - 2.5, ((y - roof) % 6) - 3)
        tone = (C["rim"], C["leather"], C["mist"], C["grass"], C["floodlight"])[int(dice * 50) % 5]
        dot.add(mix(tone, C["dusk"], 0.55), 0.55 * cover(spot - 1.6, 1.5))
        if dice > 0.965:
            dot.add(mix(C["chalk"], C["floodlight"], 0.3), cover(spot - 1.4, 2))
    dot.add(C["rim"], 0.5 * cover(abs(y - roof) - 1))


# ---- icons

def icon(name, under=WHITE):
    return piece(name, 96, 96, (0, 0, 0, 0), under)


@icon("soft_currency_icon", C["amber"])
def coin(dot, x, y):
    """A gold coin with the three stumps on it."""
    dark = mix(C["amber"], C["seam"], 0.55)
    dot.add(dark, cover(disc(x, y, 48, 50, 42)))
    d = disc(x, y, 48, 47, 42)
    dot.add(mix(C["floodlight"], C["amber"], (x + y) / 190), cover(d))
    dot.add(dark, 0.75 * cover(abs(disc(x, y, 48, 47, 33)) - 1.2))
    dot.add(mix(mix(C["floodlight"], WHITE, 0.35), C["amber"], (y - 14) / 80), cover(disc(x, y, 48, 47, 31.5)))
    for post in (36, 48, 60):
        dot.add(dark, cover(stroke(x, y, post, 34, post, 65, 6)))
    dot.add(dark, cover(stroke(x, y, 35, 29, 46, 29, 4.5)))
    dot.add(dark, cover(stroke(x, y, 50, 29, 61, 29, 4.5)))
    dot.add(WHITE, 0.5 * cover(disc(x, y, 48, 47, 40)) * cover(abs((x + y) - 62) - 6, 4))


@icon("hard_currency_icon", C["grass"])
def gem(dot, x, y):
    outline = [(26, 14), (70, 14), (90, 38), (48, 86), (6, 38)]
    base, deep = mix(C["grass"], (0.3, 1, 0.9), 0.5), mix(C["turf"], (0, 0.45, 0.6), 0.5)
    d = polygon(x, y, outline)
    dot.add(mix(deep, BLACK, 0.45), cover(d - 2))
    dot.add(mix(base, deep, y / 90), cover(d + 1.5))
    facets = (([(26, 14), (48, 14), (34, 38), (6, 38)], WHITE, 0.45), ([(48, 14), (70, 14), (62, 38), (34, 38)], WHITE, 0.7),
              ([(6, 38), (34, 38), (48, 86)], WHITE, 0.12), ([(62, 38), (90, 38), (48, 86)], BLACK, 0.22))
    for points, tone, strength in facets:
        dot.add(tone, strength * cover(polygon(x, y, points)) * cover(d + 2))


@icon("bag_timer_icon", C["leather"])
def bag(dot, x, y):
    """A kit bag with a clock on it."""
    strap = abs(disc(x, y, 42, 34, 20)) - 4
    if y < 36:
        dot.add(mix(C["seam"], C["night"], 0.3), cover(strap))
    d = rounded(x, y, 4, 30, 82, 82, 18)
    dot.add(mix(C["seam"], C["night"], 0.5), cover(d))
    dot.add(mix(mix(C["leather"], WHITE, 0.2), C["seam"], (y - 30) / 56), cover(d + 3))
    dot.add(C["chalk"], 0.85 * cover(max(abs(y - 46) - 1.4, abs(((x + 1) % 9) - 4.5) - 2.8)) * cover(d + 8))
    dot.add(C["night"], cover(disc(x, y, 68, 66, 26)))
    dot.add(C["chalk"], cover(disc(x, y, 68, 66, 21.5)))
    dot.add(C["night"], cover(stroke(x, y, 68, 66, 68, 52, 5)))
    dot.add(C["leather"], cover(stroke(x, y, 68, 66, 78, 71, 5)))


@icon("Ball", C["seam"])
def ball(dot, x, y):
    d = disc(x, y, 48, 48, 43)
    light = math.hypot(x - 34, y - 30) / 70
    dot.add(ramp(light, (0, mix(C["leather"], WHITE, 0.5)), (0.35, C["leather"]), (1, mix(C["seam"], C["night"], 0.4))), cover(d))
    inside = cover(d + 2)
    reach = math.hypot(x + 12, y - 84)
    turn = math.atan2(y - 84, x + 12) * 76 / 8
    along = abs(turn - math.floor(turn) - 0.5) * 8
    dot.add(mix(C["seam"], C["night"], 0.5), 0.8 * inside * cover(abs(reach - 76) - 1))
    for side in (-1, 1):
        dot.add(C["chalk"], 0.95 * inside * cover(max(abs((reach - 76) * side - 5.5) - 3, along - 1.3), 1.4))


@icon("Back")
def back(dot, x, y):
    dot.add(WHITE, max(cover(stroke(x, y, 58, 20, 30, 48, 13)), cover(stroke(x, y, 30, 48, 58, 76, 13))))


@icon("Close")
def close(dot, x, y):
    dot.add(WHITE, max(cover(stroke(x, y, 26, 26, 70, 70, 13)), cover(stroke(x, y, 70, 26, 26, 70, 13))))


@icon("Tick")
def tick(dot, x, y):
    dot.add(WHITE, max(cover(stroke(x, y, 20, 50, 40, 70, 13)), cover(stroke(x, y, 40, 70, 76, 28, 13))))


@icon("Question")
def question(dot, x, y):
    hook = abs(disc(x, y, 48, 34, 16)) - 6 if not (x < 48 and y > 34) else 99
    dot.add(WHITE, max(cover(hook), cover(stroke(x, y, 48, 50, 48, 57, 12)), cover(disc(x, y, 48, 77, 7.5)), cover(stroke(x, y, 32, 33, 32, 34, 12))))


@icon("Person")
def person(dot, x, y):
    """A head under a cap."""
    head = disc(x, y, 48, 36, 19)
    body = max(rounded(x, y, 12, 60, 84, 130, 32), y - 90)
    dot.add(WHITE, max(cover(head), cover(body)))
    peak = max(disc(x, y, 48, 33, 22), y - 29)
    dot.add(mix(WHITE, C["rim"], 0.6), max(cover(peak), cover(stroke(x, y, 60, 28, 78, 30, 6))))


@icon("Flag")
def flag(dot, x, y):
    wave = 5 * math.sin(x / 13)
    cloth = max(abs(x - 52) - 32, abs(y - 34 - wave) - 20)
    dot.add(WHITE, max(cover(cloth), cover(stroke(x, y, 20, 10, 20, 88, 7))))


@icon("Lock")
def lock(dot, x, y):
    dot.add(WHITE, max(cover(rounded(x, y, 20, 42, 76, 86, 10)), cover(max(abs(disc(x, y, 48, 36, 19)) - 5, y - 46)) if y < 47 else 0))


@icon("Star")
def star(dot, x, y):
    points = []
    for i in range(10):
        reach = 43 if i % 2 == 0 else 19
        points.append((48 + reach * math.sin(i * math.pi / 5), 50 - reach * math.cos(i * math.pi / 5)))
    dot.add(WHITE, cover(polygon(x, y, points) - 2))


# ---- the kit bag and the league's shield, in greys that a skin's colours tint

def stitches(dot, along, off, strength):
    step = abs((along / 11) - math.floor(along / 11) - 0.5) * 11
    dot.add(WHITE, strength * cover(max(abs(off) - 1.5, step - 3.2)))


@piece("BagBody", 260, 150, (0, 0, 0, 0), (0.2, 0.2, 0.25))
def bag_body(dot, x, y):
    d = rounded(x, y, 6, -40, 254, 144, 44)
    if y < 4:
        d = max(d, 4 - y)
    dot.add((0.25, 0.25, 0.3), cover(d))
    dot.add(ramp(y / 150, (0, (0.86, 0.86, 0.88)), (0.25, WHITE), (0.6, (0.9, 0.9, 0.92)), (1, (0.55, 0.55, 0.62))), cover(d + 4))
    stitches(dot, x, y - 22, 0.5 * cover(d + 16))
    dot.add(BLACK, 0.18 * cover(abs(disc(x, y, 130, 330, 230)) - 2) * cover(d + 6))


@piece("BagLid", 260, 76, (0, 0, 0, 0), (0.2, 0.2, 0.25))
def bag_lid(dot, x, y):
    d = rounded(x, y, 6, 6, 254, 140, 54)
    d = max(d, y - 72)
    dot.add((0.25, 0.25, 0.3), cover(d))
    dot.add(ramp(y / 76, (0, WHITE), (0.5, (0.94, 0.94, 0.96)), (1, (0.74, 0.74, 0.8))), cover(d + 4))
    dot.add(WHITE, 0.6 * cover(rounded(x, y, 40, 16, 150, 26, 5), 3))
    stitches(dot, x, y - 58, 0.5 * cover(d + 8))


@piece("BagBand", 46, 150, (0, 0, 0, 0), (0.3, 0.3, 0.35))
def bag_band(dot, x, y):
    d = abs(x - 23) - 19
    dot.add((0.35, 0.35, 0.4), cover(d))
    dot.add(ramp(x / 46, (0, (0.8, 0.8, 0.85)), (0.4, WHITE), (1, (0.75, 0.75, 0.8))), cover(d + 3))
    for edge in (12, 34):
        stitches(dot, y, x - edge, 0.35)


@piece("BagHandle", 130, 70, (0, 0, 0, 0), (0.3, 0.3, 0.35))
def bag_handle(dot, x, y):
    d = abs(rounded(x, y, 14, 14, 116, 120, 40)) - 10
    dot.add((0.3, 0.3, 0.35), cover(d))
    dot.add(ramp(y / 70, (0, WHITE), (1, (0.7, 0.7, 0.76))), cover(d + 3.5))


def shield_distance(x, y):
    half = 84 * (1 - min(1, max(0, (y - 84) / 124)) ** 2.1)
    return max((abs(x - 100) - half) * 0.85, 14 - y)


@piece("ShieldRim", 200, 220, (0, 0, 0, 0), (0.3, 0.3, 0.35))
def shield_rim(dot, x, y):
    d = shield_distance(x, y)
    dot.add((0.3, 0.3, 0.35), cover(d))
    dot.add(ramp((x + y) / 420, (0, WHITE), (0.45, (0.8, 0.8, 0.85)), (0.5, WHITE), (1, (0.6, 0.6, 0.68))), cover(d + 4))


@piece("Shield", 200, 220, (0, 0, 0, 0), (0.2, 0.2, 0.25))
def shield(dot, x, y):
    d = shield_distance(x, y) + 18
    dot.add((0.25, 0.25, 0.3), cover(d))
    dot.add(mix((0.92, 0.92, 0.95) if x < 100 else (0.72, 0.72, 0.78), (0.5, 0.5, 0.58), (y - 90) / 200), cover(d + 3))


# ---- one picture out of all pieces

def drawn(width, height, under, draw):
    rows = []
    for y in range(height):
        row = []
        for x in range(width):
            dot = Dot(under)
            draw(dot, x + 0.5, y + 0.5)
            row.append(bytes(round(255 * min(1, max(0, v))) for v in (*dot.colour, dot.alpha)))
        rows.append(row)
    return rows


def packed():
    """Shelves from the highest piece to the lowest, each piece with two pixels of its own edge around it."""
    x = y = shelf = 0
    for number, (name, width, height, *_) in sorted(enumerate(PIECES), key=lambda p: (-p[1][2], p[0])):
        if x + width + 4 > WIDTH:
            x, y, shelf = 0, y + shelf, 0
        shelf = max(shelf, height + 4)
        yield number, x + 2, y + 2
        x += width + 4


def png(width, height, rows):
    def chunk(kind, data):
        return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))
    raw = bytearray()
    before = bytes(width * 4)
    for row in rows:  # each byte as the difference to the one above
        raw += b"\2" + bytes((a - b) & 255 for a, b in zip(row, before))
        before = row
    return (b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", struct.pack(">IIBBBBB", width, height, 8, 6, 0, 0, 0)) +
            chunk(b"IDAT", zlib.compress(bytes(raw), 9)) + chunk(b"IEND", b""))


def avatar(dot, x, y):
    """Who has chosen no picture: a batter under a cap, before the field."""
    dot.add(ramp(y / 256, (0, C["dusk"]), (0.62, mix(C["raised"], C["rim"], 0.4)), (0.63, C["grass"]), (1, C["turf"])), 1)
    dot.add(WHITE, 0.25 * max(0, 1 - math.hypot(x - 128, y - 90) / 130))
    skin, shirt = (0.78, 0.55, 0.4), C["floodlight"]
    dot.add(mix(shirt, C["amber"], (y - 170) / 90), cover(rounded(x, y, 42, 176, 214, 330, 60)))
    dot.add(C["leather"], cover(max(abs(x - 128) - 9, 176 - y)))
    dot.add(mix(skin, BLACK, 0.2), cover(rounded(x, y, 106, 140, 150, 196, 18)))
    dot.add(mix(mix(skin, WHITE, 0.15), skin, (x - 80) / 90), cover(disc(x, y, 128, 112, 50)))
    dot.add(C["leather"], cover(max(disc(x, y, 128, 104, 56), y - 96)))
    dot.add(mix(C["leather"], C["seam"], 0.6), cover(stroke(x, y, 150, 97, 204, 101, 14)))
    dot.add(C["chalk"], cover(disc(x, y, 128, 72, 9)))


def main():
    file = FOLDER.parent / "pictures/Miscellaneous/Players/ProfilePic_default.png"
    file.parent.mkdir(parents=True, exist_ok=True)
    file.write_bytes(png(256, 256, [b"".join(row) for row in drawn(256, 256, WHITE, avatar)]))
    places = {number: (x, y) for number, x, y in packed()}
    height = max(y + PIECES[n][2] + 2 for n, (x, y) in places.items())
    picture = [bytearray(WIDTH * 4) for _ in range(height)]
    table = ["# Written by tools/make_theme.py: name, place in house.png, size, borders (left, top, right, bottom)."]
    for number, (name, w, h, border, under, draw) in enumerate(PIECES):
        left, top = places[number]
        rows = drawn(w, h, under, draw)
        if name == "Ball":  # for pictures that nobody has drawn
            (FOLDER.parent / "pictures/Default.png").write_bytes(png(w, h, [b"".join(row) for row in rows]))
        for y in range(-2, h + 2):
            row = rows[min(h - 1, max(0, y))]
            line = b"".join([row[0]] * 2 + row + [row[-1]] * 2)
            picture[top + y][(left - 2) * 4:(left - 2) * 4 + len(line)] = line
        table.append(f"{name} {left} {top} {w} {h} {' '.join(map(str, border))}")
    (FOLDER / "house.png").write_bytes(png(WIDTH, height, [bytes(row) for row in picture]))
    (FOLDER / "house.sprites").write_text("\n".join(table) + "\n")
    print(f"{len(PIECES)} pieces in {WIDTH} x {height}")


main()
