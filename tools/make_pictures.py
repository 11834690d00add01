#!/usr/bin/env python3
"""Draws the small images that the game finds by number or name, and writes the lists of them in content/data: countries' flags, icons of batting and
bowling styles, frames of cards, shields of leagues, kit bags, and others.

    tools/make_pictures.py         all of them
    tools/make_pictures.py WORD    only those with this word in their names
"""
import functools
import math
import re

import usage
from drawing import CONTENT, WHITE, BLACK, colour, cover, curve, disc, drawn, house_colours, line, mix, png, polygon, ramp, rounded, star_points, stroke, Dot
from theme import icons, panels, scenery, solids  # noqa: F401: imported because these modules add their pieces
from tables.words import CAMPAIGN_BOXES, TEAMS, key
from theme.pieces import PIECES, turned

C = house_colours()
# Colours of cards by rarity. File names end with these keys; "4hero" is the agreed one for beginner's cards.
RARITIES = {"1common": C["common"], "2rare": C["rare"], "3epic": C["epic"], "4hero": C["beginner"]}
PIECE = {piece.name: piece for piece in PIECES}
PICTURES = {}  # by path: width, height, colour of transparent pixels, function that draws it
BORDERS = {}   # by path: left, top, right, bottom
PARTS = {}     # by path: names and positions of the images in the file
CARDS = "Miscellaneous/CardSprites/"


def picture(path, width, height, draw, under=WHITE, border=None):
    PICTURES[path] = (width, height, under, draw)
    if border:
        BORDERS[path] = border


def sheet(path, columns, width, height, parts):
    """Several images in one file, so that the game can draw them in one call. Each is called `path/NAME`. The last row must be full."""
    step_x, step_y = width + 4, height + 4  # with the gap between two images
    places = [(i % columns * step_x, i // columns * step_y) for i in range(len(parts))]
    PARTS[path] = [f"{name} {left} {top} {width} {height}" for (name, _, _), (left, top) in zip(parts, places)]

    def draw(dot, x, y):
        column, row = int(x // step_x), int(y // step_y)
        _, dot.colour, part = parts[row * columns + column]
        x, y = x - column * step_x, y - row * step_y
        if x < width and y < height:
            part(dot, x, y)

    picture(path, places[columns - 1][0] + width, places[-1][1] + height, draw)


# ---- runs, as shown on the field after a ball

# Outline of the star behind a four or a six: 12 rays of different lengths.
RAYS = [(100 + reach * math.sin(i * math.pi / 12), 96 - reach * math.cos(i * math.pi / 12))
        for i, reach in enumerate(reach for ray in (86, 77, 84, 76, 86, 78, 83, 77, 86, 76, 84, 78) for reach in (ray, 65))]


def bevel(at, x, y, wide):
    """How much light the edge of a shape gets from the upper left: -1 to 1, 0 for flat areas."""
    across, down = at(x + 1, y) - at(x - 1, y), at(x, y + 1) - at(x, y - 1)
    return max(0, 1 + at(x, y) / wide) * (-0.5 * across - 0.85 * down) / max(0.5, math.hypot(across, down))


def thick_star(tint, dot, x, y):
    def star(x, y):
        return polygon(x, y, RAYS)

    away, turn = math.hypot(x - 100, y - 100), math.atan2(y - 100, x - 100)
    beam = 0.5 + 0.5 * math.cos(16 * turn + 0.4)
    dot.add(mix(C["floodlight"], WHITE, 0.35), min(1, max(0, (100 - away) / 24)) * (0.25 + 0.6 * cover(0.5 - beam, 0.35)))
    edge, side = star(x, y), min(star(x, y - down) for down in (1.5, 3, 4.5, 6, 7.5))
    dot.add(C["night"], cover(2 * (min(edge, side) - 3.5)))
    dot.add(mix(tint, BLACK, 0.45), cover(2 * side))
    dot.add(mix(C["floodlight"], WHITE, 0.3 + 0.5 * bevel(star, x, y, 5)), cover(2 * edge))
    dot.add(ramp(away / 76, (0, mix(tint, WHITE, 0.45)), (0.5, mix(tint, WHITE, 0.1)), (1, mix(tint, BLACK, 0.2))), cover(2 * (edge + 5)))


def golden_rays(dot, x, y):
    away, turn = math.hypot(x - 100, y - 100), math.atan2(y - 100, x - 100)
    ray = 0.5 + 0.5 * math.cos(14 * turn)
    dot.add(mix(C["floodlight"], WHITE, 0.3), 0.75 * max(0, 1 - away / 99) ** 0.7)
    for reach, gold in ((92, C["rust"]), (88, C["floodlight"]), (66, mix(C["floodlight"], WHITE, 0.55))):
        dot.add(gold, cover(2 * (away - reach * (0.74 + 0.26 * ray))))


def score(shape, tint, deep, burst=None, glow=False):
    """A 3D digit, in twice the resolution of its units. `shape`: returns a point's distance from the digit. `tint`, `deep`: colours of its front and of its
    sides. `burst`: for a four or a six, in front of a thick star of this colour. `glow`: for runs between the wickets, in front of golden rays."""
    def draw(dot, x, y):
        x, y = x / 2, y / 2
        if burst:
            thick_star(burst, dot, x, y)
            x, y = turned(x, y, 100, 100, 8)
        if glow:
            golden_rays(dot, x, y)
        if burst or glow:  # the digit is smaller, and in the middle of the image
            x, y = (x - 100) / 0.9 + 65, (y - 100) / 0.9 + 86
        face, side = shape(x, y), min(shape(x, y - 4), shape(x, y - 8), shape(x, y - 12))
        dot.add(C["night"], cover(2 * (min(face, side) - (5.5 if burst or glow else 9))))
        dot.add(deep, cover(2 * side))
        light = bevel(shape, x, y, 7)
        ground = ramp(y / 160, (0.05, mix(tint, WHITE, 0.7)), (0.5, mix(tint, WHITE, 0.2)), (0.95, tint))
        dot.add(mix(ground, WHITE, 0.9 * light) if light > 0 else mix(ground, deep, -0.75 * light), cover(2 * face))
    return draw


def six(x, y):
    arm = line(x, y, curve((84, 22), (34, 40), (36, 104), 24), 26)
    return min(arm, abs(disc(x, y, 64, 104, 29)) - 13)


def four(x, y):
    return line(x, y, [(100, 104), (30, 104), (78, 24), (78, 138)], 26)


def arc(x, y, radius, start, end):
    """Points of an arc from one angle to another, in degrees; 0 is to the right, 90 down."""
    steps = [math.radians(start + (end - start) * i / 30) for i in range(31)]
    return [(x + radius * math.cos(a), y + radius * math.sin(a)) for a in steps]


def nought(x, y):
    return line(x, y, [(72 + 40 * math.cos(i * math.pi / 28), 72 + 45 * math.sin(i * math.pi / 28)) for i in range(57)], 27)


def one(x, y):
    return line(x, y, [(44, 46), (72, 24), (72, 138)], 26)


def two(x, y):
    return line(x, y, arc(64, 56, 32, -165, 35) + [(34, 136), (100, 136)], 26)


def three(x, y):
    return min(line(x, y, arc(60, 52, 28, -150, 90), 26), line(x, y, arc(60, 109, 29, -90, 150), 26))


picture("Miscellaneous/Nought", 288, 308, score(nought, C["mist"], C["common"]), C["night"])
picture("Miscellaneous/One", 400, 400, score(one, C["chalk"], C["rim"], glow=True), C["night"])
picture("Miscellaneous/Two", 400, 400, score(two, C["chalk"], C["rim"], glow=True), C["night"])
picture("Miscellaneous/Three", 400, 400, score(three, C["better"], C["turf"], glow=True), C["night"])
picture("Miscellaneous/Six", 400, 400, score(six, C["floodlight"], C["rust"], C["theirs"]), C["night"])
picture("Miscellaneous/Four", 400, 400, score(four, C["willow"], C["wood"], C["mine"]), C["night"])

# ---- flags: in the ratio 3:2, all with the same light rim

W, H = 192, 128
RIM = 7  # width of the rim in pixels, of which the outermost is transparent
FLAGS = []  # their paths


def flag(code):
    def keep(cloth):
        def draw(dot, x, y):
            d = rounded(x, y, 1, 1, W - 1, H - 1, 16)
            if d > 1:
                return
            cloth(dot, x, y)
            dot.add(C["chalk"], cover(-d - (RIM - 1)))
            dot.alpha = cover(d)
        FLAGS.append(f"Flags/{code}")
        picture(FLAGS[-1], W, H, draw, C["chalk"])
        return cloth
    return keep


def bands(dot, at, size, *colours):
    """Stripes that are equally wide where the rim doesn't cover them. `at` and `size`: y and H for horizontal stripes, x and W for vertical ones."""
    for i, tone in enumerate(colours):
        dot.add(colour(tone), 1 if i == 0 else cover(RIM + (size - 2 * RIM) * i / len(colours) - at))


def star(dot, x, y, tone, *where, **how):
    dot.add(colour(tone), cover(polygon(x, y, star_points(*where, **how))))


@flag("IN")
def india(dot, x, y):
    bands(dot, y, H, "#FF9933", "#FFFFFF", "#138808")
    navy = colour("#000080")
    dot.add(navy, cover(abs(disc(x, y, 96, 64, 15)) - 1.2))
    dot.add(navy, cover(disc(x, y, 96, 64, 2.6)))
    turn = math.atan2(y - 64, x - 96) / (math.pi / 12)  # 24 spokes
    off = abs(turn - round(turn)) * (math.pi / 12) * math.hypot(x - 96, y - 64)
    dot.add(navy, cover(off - 0.35) * cover(disc(x, y, 96, 64, 15)))


@flag("PK")
def pakistan(dot, x, y):
    dot.add(colour("#115740"), 1)
    dot.add(WHITE, cover(x - 51))
    dot.add(WHITE, cover(max(disc(x, y, 118, 66, 35), -disc(x, y, 127, 57, 30))))
    star(dot, x, y, "#FFFFFF", 137, 47, 13, turn=0.6)


@flag("BD")
def bangladesh(dot, x, y):
    dot.add(colour("#006A4E"), 1)
    dot.add(colour("#F42A41"), cover(disc(x, y, 88, 64, 38)))


@flag("LK")
def sri_lanka(dot, x, y):
    gold, maroon = colour("#FFBE29"), colour("#8D153A")
    dot.add(gold, 1)
    dot.add(colour("#00534E"), cover(rounded(x, y, 13, 13, 35, 115, 0)))
    dot.add(colour("#EB7400"), cover(rounded(x, y, 35, 13, 57, 115, 0)))
    dot.add(maroon, cover(rounded(x, y, 66, 13, 179, 115, 0)))
    for side, end in ((-1, -1), (1, -1), (-1, 1), (1, 1)):  # the leaves' points are towards the corners
        u, v = (x - 122.5) * side, (y - 64) * end
        along, across = (u - 44.5 + v - 39) / math.sqrt(2), abs(u - 44.5 - v + 39) / math.sqrt(2)
        dot.add(gold, cover(min(disc(along, across, -2, 2.4, 3.3), polygon(along, across, [(-2, -1), (-0.5, 5.4), (8, 0)]))))
    lion = min(stroke(x, y, 116, 67, 143, 64, 17),                                  # body
               polygon(x, y, star_points(109, 55, 17, points=11, inner=0.76)),      # mane
               line(x, y, [(110, 72), (109, 85), (102, 97)], 7), line(x, y, [(118, 74), (120, 96), (114, 97)], 6.5),
               line(x, y, [(146, 66), (150, 82), (144, 97)], 8), line(x, y, [(138, 70), (134, 86), (128, 97)], 6.5),
               line(x, y, curve((148, 60), (168, 62), (158, 42)) + curve((158, 42), (150, 30), (144, 38))[1:], 3.5), disc(x, y, 145, 38, 4),
               line(x, y, [(104, 68), (91, 74), (88, 66)], 6),                      # the paw that holds the sword
               stroke(x, y, 88, 78, 88, 26, 4), stroke(x, y, 82, 68, 94, 68, 3.5))
    dot.add(gold, cover(lion))
    face = min(disc(x, y, 104, 52, 8), stroke(x, y, 100, 55, 94, 57, 8))
    dot.add(maroon, cover(abs(face) - 0.8) * cover(-(x - 96) * 0.8))
    dot.add(maroon, cover(disc(x, y, 101, 50, 1.6)))


@flag("NP")
def nepal(dot, x, y):
    """The only flag that isn't a rectangle: two pennants, one above the other."""
    dot.add(WHITE, 1)
    size = 74  # width of the red area
    u, v = (x - 62) / size, (113 - y) / size
    cloth = polygon(u, v, [(0, 0), (1, 0), (0.293, 0.707), (1, 0.707), (0, 1.333)]) * size
    dot.add(colour("#003893"), cover(cloth - 4.5))
    dot.add(colour("#DC143C"), cover(cloth))
    sun, moon = polygon(u, v, star_points(0.25, 0.34, 0.2, points=12, inner=0.62)), polygon(u, v, star_points(0.25, 0.86, 0.11, points=16, inner=0.62))
    crescent = max(disc(u, v, 0.25, 0.9, 0.185), -disc(u, v, 0.25, 0.975, 0.185))
    dot.add(WHITE, cover(min(sun, moon, crescent) * size))


def jack(dot, x, y, w, h):
    """The cross of the British flag, `w` x `h` large, in the upper left corner or on the whole flag."""
    inside = cover(max(x - w, y - h))
    if inside <= 0:
        return
    u, v = x - w / 2, y - h / 2
    blue, red = colour("#012169"), colour("#C8102E")
    dot.add(blue, inside)
    ax, ay = math.copysign(w / 2, u), math.copysign(h / 2, v)
    across = (ax * v - ay * u) / math.hypot(w / 2, h / 2)  # distance from the nearest arm of the diagonal cross, positive in clockwise direction
    dot.add(WHITE, inside * cover(abs(across) - h / 10))
    dot.add(red, inside * cover(abs(across + h / 30) - h / 30))
    upright = min(abs(u), abs(v))
    dot.add(WHITE, inside * cover(upright - h / 6))
    dot.add(red, inside * cover(upright - h / 10))


@flag("GB-ENG")
def england(dot, x, y):
    dot.add(WHITE, 1)
    dot.add(colour("#CE1124"), cover(min(abs(x - 96), abs(y - 64)) - 11.5))


@flag("GB")
def great_britain(dot, x, y):
    jack(dot, x, y, W, H)


@flag("IE")
def ireland(dot, x, y):
    bands(dot, x, W, "#169B62", "#FFFFFF", "#FF883E")


@flag("AU")
def australia(dot, x, y):
    dot.add(colour("#012169"), 1)
    jack(dot, x - RIM, y - RIM, W / 2 - RIM, H / 2 - RIM)
    star(dot, x, y, "#FFFFFF", 51, 93, 20, points=7, inner=0.45)
    for at in ((144, 106, 11), (117, 57, 11), (143, 24, 11), (169, 48, 11)):
        star(dot, x, y, "#FFFFFF", *at, points=7, inner=0.45)
    star(dot, x, y, "#FFFFFF", 156, 70, 7)


@flag("NZ")
def new_zealand(dot, x, y):
    dot.add(colour("#012169"), 1)
    jack(dot, x - RIM, y - RIM, W / 2 - RIM, H / 2 - RIM)
    for cx, cy, radius in ((144, 104, 13), (120, 55, 12), (144, 25, 12), (167, 49, 11)):
        star(dot, x, y, "#FFFFFF", cx, cy, radius + 4)
        star(dot, x, y, "#C8102E", cx, cy, radius - 1)


@flag("ZA")
def south_africa(dot, x, y):
    dot.add(mix(colour("#E03C31"), colour("#001489"), cover(64 - y)), 1)
    arms = min(stroke(x, y, -20, -13.3, 96, 64, 0), stroke(x, y, -20, 141.3, 96, 64, 0))
    pall = min(arms, stroke(x, y, 96, 64, 220, 64, 0))
    in_fork = x < 96 and abs(y - 64) < (96 - x) * 2 / 3
    dot.add(colour("#FFB81C") if in_fork else WHITE, cover(pall - 21.3))
    if in_fork:
        dot.add(BLACK, cover(21.3 - pall))
    dot.add(colour("#007749"), cover(pall - 12.8))


@flag("ZW")
def zimbabwe(dot, x, y):
    bands(dot, y, H, "#319208", "#FFD200", "#DE2010", "#000000", "#DE2010", "#FFD200", "#319208")
    triangle = ((x - 86) * 57 + abs(y - 64) * 79) / math.hypot(57, 79)
    dot.add(BLACK, cover(triangle - 4))
    dot.add(WHITE, cover(triangle))
    star(dot, x, y, "#DE2010", 36, 66, 27)
    bird = min(stroke(x, y, 36, 57, 39, 69, 10), stroke(x, y, 34, 49, 36, 57, 5.5), stroke(x, y, 34, 48.5, 29, 50.5, 3.2),  # body, neck, beak
               polygon(x, y, [(40, 58), (48, 75), (38, 74)]), rounded(x, y, 28, 76, 48, 80, 0), stroke(x, y, 35, 68, 35, 77, 4))
    dot.add(colour("#FFD200"), cover(bird))


@flag("BB")
def barbados(dot, x, y):
    bands(dot, x, W, "#00267F", "#FFC726", "#00267F")
    side = abs(x - 96)
    fork = min(stroke(side, y, 0, 34, 0, 94, 7), polygon(side, y, [(-9, 44), (0, 26), (9, 44)]),
               line(side, y, curve((0, 76), (16, 74), (18, 48)), 6), polygon(side, y, [(12, 52), (20, 34), (25, 54)]))
    dot.add(BLACK, cover(fork))


@flag("JM")
def jamaica(dot, x, y):
    u, v = abs(x - 96), abs(y - 64)
    across = (u * 64 - v * 96) / math.hypot(64, 96)
    dot.add(mix(colour("#007749"), BLACK, cover(-across)), 1)
    dot.add(colour("#FFB81C"), cover(abs(across) - 11))


@flag("TT")
def trinidad_and_tobago(dot, x, y):
    dot.add(colour("#DA1A35"), 1)
    across = abs((x - 96) * 57 - (y - 64) * 89) / math.hypot(57, 89)
    dot.add(WHITE, cover(across - 18))
    dot.add(BLACK, cover(across - 12))


@flag("GY")
def guyana(dot, x, y):
    dot.add(colour("#009739"), 1)

    def arrowhead(tone, tip, edge):
        dot.add(colour(tone), cover(((x - RIM) * 57 + abs(y - 64) * tip - 57 * tip) / math.hypot(57, tip) + edge))
    arrowhead("#FFFFFF", 178, 0)
    arrowhead("#FCD116", 178, 4)
    arrowhead("#000000", 89, 0)
    arrowhead("#CE1126", 89, 4)


@flag("AF")
def afghanistan(dot, x, y):
    bands(dot, x, W, "#000000", "#D32011", "#007A36")
    wreath = max(abs(disc(x, y, 96, 66, 25)) - 3, 48 - y)
    house = min(rounded(x, y, 82, 62, 110, 78, 1), max(disc(x, y, 96, 62, 11), y - 62), stroke(x, y, 96, 42, 96, 60, 4))
    dot.add(WHITE, cover(min(wreath, max(house, 5 - stroke(x, y, 96, 72, 96, 90, 0)))))


@flag("AE")
def emirates(dot, x, y):
    bands(dot, y, H, "#00843D", "#FFFFFF", "#000000")
    dot.add(colour("#C8102E"), cover(x - 52))


@flag("WT")
def our_own(dot, x, y):
    """The flag of players who haven't chosen a country: stumps on a field in the evening."""
    dot.add(ramp(y / H, (0, C["panel"]), (0.72, mix(C["raised"], C["rim"], 0.3)), (0.73, C["turf"]), (1, C["grass"])), 1)
    for post in (66, 96, 126):
        dot.add(C["floodlight"], cover(stroke(x, y, post, 46, post, 104, 15)))
    for bail in (80, 112):
        dot.add(C["chalk"], cover(stroke(x, y, bail - 9, 29, bail + 9, 29, 10)))


@flag("ZZ")
def nowhere(dot, x, y):
    """The flag of countries whose own flag isn't drawn here: the globe."""
    dot.add(C["mist"], 1)
    land = C["raised"]
    d = disc(x, y, 96, 64, 42)
    dot.add(land, cover(d))
    thin = 2.4
    if d < 1:
        u, v = (x - 96) / 42, (y - 64) / 42
        width = math.sqrt(max(0.0, 1 - v * v))
        meridian = min(abs(abs(u) - part * width) * 42 for part in (0, 0.58))
        dot.add(C["mist"], cover(d + 2) * max(cover(meridian - thin), cover(min(abs(v), abs(abs(v) - 0.52)) * 42 - thin)))


# ---- batting and bowling styles: the path of the ball on a dark disc, which fits any background

S = 128
SHAPES = {}  # by style: function that draws it


def style(*names):
    def keep(shape):
        for name in names:
            SHAPES[name] = functools.partial(shape, name)
        return shape
    return keep


def styled(name, dot, x, y):
    d = disc(x, y, 64, 64, 62)
    if d > 1:
        return
    dot.add(C["night"], 0.88 * cover(d))
    SHAPES[name](dot, x, y)


def chalk(dot, distance):
    dot.add(C["chalk"], cover(distance))


@style("elegant", "standard", "creative", "powerful")
def stroke_of_the_bat(name, dot, x, y):
    """Batting styles: the path of a hit ball."""
    dot.add(C["mist"], 0.8 * cover(stroke(x, y, 32, 102, 96, 102, 6)))
    path = {"elegant": curve((26, 82), (60, 84), (90, 70)),
            "standard": curve((30, 82), (56, 42), (92, 46)),
            "creative": curve((32, 84), (58, 48), (92, 50)),
            "powerful": curve((32, 84), (38, 6), (90, 40), 20)}[name]
    chalk(dot, min(line(x, y, path, 11), disc(x, y, *path[-1], 16)))
    if name == "creative":
        chalk(dot, polygon(x, y, star_points(46, 36, 20, points=4, inner=0.32)))


@style("fast", "medium", "slow")
def pace(name, dot, x, y):
    """Pace: more lines behind a faster ball."""
    chalk(dot, disc(x, y, 86, 64, 20))
    lines = {"fast": ((44, 22, 64), (64, 16, 58), (84, 22, 64)), "medium": ((54, 26, 60), (74, 26, 60)), "slow": ((64, 40, 58),)}[name]
    for height, left, right in lines:
        chalk(dot, stroke(x, y, left, height, right, height, 9))


@style("fingerspin", "wristspin")
def spin(name, dot, x, y):
    """Spin: an arrow around the ball, in the opposite direction for wrist spin."""
    if name == "wristspin":
        x = 128 - x
    chalk(dot, disc(x, y, 64, 64, 17))
    turn = math.degrees(math.atan2(y - 64, x - 64)) % 360
    if 10 < turn < 300:
        chalk(dot, abs(disc(x, y, 64, 64, 37)) - 4.5)
    chalk(dot, polygon(x, y, [(71, 16), (73, 48), (99, 43)]))


@style("inswing", "outswing")
def swing(name, dot, x, y):
    """Swing: a curve towards the legs of a right-handed batter, or away from them, as he sees it."""
    if name == "outswing":
        x = 128 - x
    ball = disc(x, y, 44, 84, 18)
    path = line(x, y, curve((56, 22), (116, 50), (44, 84)), 9)
    chalk(dot, min(ball, max(path, 6 - ball)))


for name in SHAPES:
    picture(f"{CARDS}CardStyles/card_style_{name}", S, S, functools.partial(styled, name), C["night"])


# ---- frames of cards: a rim in the colour of the rarity, and the background of the cricketer

def frame(tone, dot, x, y):
    dot.add(mix(tone, C["night"], 0.45), cover(rounded(x, y, 1, 8, 143, 159, 32)))
    d = rounded(x, y, 1, 1, 143, 150, 32)
    dot.add(mix(mix(tone, WHITE, 0.5), tone, y / 100), cover(d))
    ground(tone, dot, x, y, cover(rounded(x, y, 10, 10, 134, 141, 24)))


def slim_frame(tone, dot, x, y):
    d = rounded(x, y, 1, 1, 143, 143, 26)
    dot.add(mix(mix(tone, WHITE, 0.55), tone, y / 110), cover(d))
    ground(tone, dot, x, y, cover(d + 6))


def ground(tone, dot, x, y, strength):
    near = max(0, 1 - math.hypot(x - 72, y - 62) / 88)
    dot.add(mix(mix(tone, C["night"], 0.36), mix(tone, WHITE, 0.26), near), strength)


for rarity, tone in RARITIES.items():
    picture(f"{CARDS}BordersStandard/card_border_{rarity}", 144, 160, functools.partial(frame, tone), mix(tone, C["night"], 0.45), (36, 36, 36, 46))
    picture(f"{CARDS}BordersGame/card_border_game_{rarity}", 144, 144, functools.partial(slim_frame, tone), tone, (30, 30, 30, 30))
SIDES = ("mine", "theirs")  # frames in the colours of the player and the opponent, which templates use directly
for side in SIDES:
    picture(f"{CARDS}BordersStandard/card_border_{side}", 144, 160, functools.partial(frame, C[side]), mix(C[side], C["night"], 0.45), (36, 36, 36, 46))


# ---- leagues and kit bags: the animated figures at rest, one image per league and kind of bag

def figure(name, *joints):
    """The pieces of a figure at rest that belong to these joints, and the colours of its skins, each with a flag: False hides the pieces that have this
    colour, such as #FFFFFF00."""
    sections = re.split(r"^(\w+)$", (CONTENT / f"data/Skeletons/{name}.txt").read_text(), flags=re.M)
    places, pieces = {}, []

    def numbers(text):
        return [float(number) for number in text.split()]

    def listed(kind):
        return sections[sections.index(kind) + 1].split("\n  -\n")[1:]

    for one in (dict(re.findall(r"(\w+) = (.+)", joint)) for joint in listed("Joints")):
        place, parent = numbers(one.get("Position", "0 0")), places.get(one.get("Parent"), (0, 0))
        places[one["Name"]] = place[0] + parent[0], place[1] + parent[1]
    for one in (dict(re.findall(r"(\w+) = (.+)", part)) for part in listed("Parts")):
        if one["Joint"] in joints:
            (x, y), (dx, dy) = places[one["Joint"]], numbers(one["Position"])
            pieces.append((PIECE[one["Picture"]], x + dx, y + dy, *numbers(one["Size"]), int(one.get("Dye", 0))))
    skins = {re.search("Name = (.+)", skin)[1]: re.findall(r"- (#\w+)", skin) for skin in listed("Skins")}
    return pieces, {name: [(colour(dye), not re.fullmatch("#.{6}00", dye)) for dye in dyes] for name, dyes in skins.items()}


def resting(pieces, dyes, scale, cx, cy, dot, x, y):
    """Draws a figure with its origin at (cx, cy)."""
    x, y = (x - cx) / scale, (cy - y) / scale
    for one, left, top, width, height, dye in pieces:
        across, down = (x - left) / width + 0.5, 0.5 - (y - top) / height
        tint, is_seen = dyes[dye - 1] if dye else (WHITE, True)
        if is_seen and 0 <= across <= 1 and 0 <= down <= 1:
            mark = Dot(BLACK)
            one.draw(mark, across * one.width / one.scale, down * one.height / one.scale)
            dot.add(tuple(a * b for a, b in zip(mark.colour, tint)), mark.alpha)


SHIELD, LEAGUE_SKINS = figure("LeagueIcon", "shield", "star")
LEAGUES = [f"Leagues/{number + 1:02}" for number in range(len(LEAGUE_SKINS))]
for path, dyes in zip(LEAGUES, LEAGUE_SKINS.values()):
    picture(path, 160, 176, functools.partial(resting, SHIELD, dyes, 0.53, 80, 109), mix(dyes[0][0], C["night"], 0.6))

BAG, SKINS = figure("KitBag", "bag", "lid")
FLAP, _ = figure("KitBag", "flap")
# The skin of each kind of kit bag, in the order of `BoxType` in the tables, as in `GachaAnimationView::SetSkin`.
KINDS = ["08_Blue", "02_Green", "05_White_Red", "04_Blue", "06_Yellow_Blue", "01_Blue_Green", "09_Pink", "09_Pink", "08_Blue", "02_Green",
         "bigshot1", "bigshot2", "bigshot3", "bigshot4", "bigshot5", *(key(name) for name, _ in CAMPAIGN_BOXES)]
for number, skin in enumerate(KINDS):
    picture(f"KitBags/{number:02}", 256, 228, functools.partial(resting, BAG, SKINS[skin], 0.64, 128, 97), mix(SKINS[skin][0][0], C["night"], 0.6))


# ---- packs of coins and gems in the shop, from a single one to a full bag

ICONS = {"coins": "soft_currency_icon", "gems": "hard_currency_icon"}
# Position, size and rotation of each coin or gem, from back to front. A negative size mirrors it.
PILES = [[(160, 130, 168, 0)],
         [(124, 90, 106, -20), (196, 86, -110, 18), (80, 146, -110, -30), (242, 148, 114, 26), (160, 146, 150, 5)],
         [(160, 54, 96, 12), (114, 94, -108, -22), (208, 94, 110, 26), (58, 152, -102, -34), (264, 154, 102, 32), (106, 164, -116, -14), (216, 166, 110, 18), (160, 144, 142, -4)],
         [(160, 44, -92, -14), (110, 72, 98, -26), (210, 72, -100, 22), (160, 92, 104, 8), (74, 118, -104, -24), (248, 118, 104, 28), (48, 172, 92, -34), (274, 174, -92, 34),
          (102, 166, 118, -16), (222, 168, -114, 14), (160, 142, 148, 4)],
         [(162, 76, 62, 10), (118, 90, -66, -26), (206, 88, 66, 22), (84, 116, 62, -36), (238, 112, -64, 32), (186, 116, -60, 16), (146, 112, 84, -6)]]
OPEN_BAGS = {5: "04_Blue", 6: "05_White_Red"}


def pile(kind, number, dot, x, y):
    piece = PIECE[ICONS[kind]]

    def bag(pieces):
        resting(pieces, SKINS[OPEN_BAGS[number]], 0.55, 166, 135, dot, x, y)

    if number in OPEN_BAGS:
        bag(FLAP[:2] + BAG[:1])  # what is behind the coins or gems
    for cx, cy, wide, turn in PILES[min(number, 5) - 1]:
        size = abs(wide)
        if (reach := math.hypot(x - cx, y - cy - size * 0.04) / size) < 0.7:
            shade = 0.5 * min(1, max(0, (0.66 - reach) * 5)) * dot.alpha  # its shadow on the pieces behind it
            dot.colour = tuple(light * (1 - shade) for light in dot.colour)
            u, v = turned(x, y, cx, cy, turn)
            piece.draw(dot, 48 + (u - cx) / wide * 96, 48 + (v - cy) / size * 96)
    if number in OPEN_BAGS:
        bag(BAG[1:4])  # its front, without the lid


SHOP = "Miscellaneous/ShopUI/CurrencyItems/"
sheet(f"{SHOP}packs", 4, 320, 240, [(f"{kind}{number}", under, functools.partial(pile, kind, number))
                                     for kind, under in (("coins", C["amber"]), ("gems", C["turf"])) for number in range(1, 7)])


# ---- the two images of an offer's campaign, which the web service provides: coins and gems in the light of the stadium

DEAL, DEAL_MENU = (960, 320), (440, 190)  # widths and heights


def golden_light(width, height, dot, x, y):
    turn, reach = math.atan2(y + height * 0.3, x - width * 0.15), math.hypot(x - width * 0.15, y + height * 0.3) / width
    ground = ramp(reach, (0.1, mix(C["leather"], C["floodlight"], 0.5)), (0.45, C["leather"]), (1.1, C["seam"]))
    dot.add(mix(ground, C["floodlight"], 0.14 * cover(math.sin(turn * 26) * 12)), 1)


def scattered_treasure(dot, x, y):
    """Coins and gems everywhere. The right part of the image fades out."""
    width, height = DEAL
    golden_light(width, height, dot, x, y)
    for i in range(1, 43):
        size, cx, cy = 40 + i * 29 % 44, (i * 0.7549 % 1) * width, (i * 0.5698 % 1) * height
        if math.hypot(x - cx, y - cy) < size * 0.6:
            u, v = turned(x, y, cx, cy, i * 67 % 360)
            mark = Dot(BLACK)
            PIECE[ICONS["gems" if i % 3 else "coins"]].draw(mark, 48 + (u - cx) / size * 96, 48 + (v - cy) / size * 96)
            dot.add(mark.colour, mark.alpha * 0.85)
    dot.alpha = min(1, max(0, (width - x) / (width * 0.4)))


def heap_of_gems(dot, x, y):
    golden_light(*DEAL_MENU, dot, x, y)
    heap = Dot(BLACK)  # drawn separately, because the shadow of a piece darkens everything drawn before it
    pile("gems", 4, heap, (x - 100) / 0.6 + 160, (y - 94) / 0.6 + 120)
    dot.add(heap.colour, heap.alpha)


picture("../remote/pictures/deal", *DEAL, scattered_treasure, C["leather"])
picture("../remote/pictures/deal_menu", *DEAL_MENU, heap_of_gems, C["leather"])


# ---- cricketers who aren't known yet: a silhouette for a blue or red tint. With strong tints the rim stays almost white

def melted(a, b, over):
    """Two shapes that blend into each other."""
    return min(a, b) - max(over - abs(a - b), 0) ** 2 / over / 4


def limb(x, y, ax, ay, bx, by, start, end):
    """A rounded line whose width changes from one end to the other."""
    dx, dy = bx - ax, by - ay
    t = min(1, max(0, ((x - ax) * dx + (y - ay) * dy) / (dx * dx + dy * dy)))
    return math.hypot(x - ax - t * dx, y - ay - t * dy) - start + (start - end) * t


def oval(x, y, cx, cy, across, down):
    x, y = x - cx, y - cy
    reach = math.hypot(x / across, y / down)
    return reach * (reach - 1) / max(1e-6, math.hypot(x / across ** 2, y / down ** 2))


def trunk(x, y):
    chest = melted(limb(x, y, 158, 338, 306, 338, 50, 50), limb(x, y, 230, 350, 230, 560, 98, 88), 44)
    return melted(chest, limb(x, y, 226, 236, 228, 300, 32, 38), 34)


def arm(x, y, shoulder, elbow, wrist):
    return melted(limb(x, y, *shoulder, *elbow, 42, 32), limb(x, y, *elbow, *wrist, 31, 24), 15)


def helmet(x, y):
    shell = melted(max(oval(x, y, 222, 138, 104, 106), y - 150 - 0.12 * (x - 222)), limb(x, y, 150, 140, 160, 206, 27, 22), 18)
    return melted(shell, limb(x, y, 280, 146, 348, 163, 16, 12), 22)


def cap(x, y):
    return melted(max(oval(x, y, 228, 146, 87, 98), y - 134 - 0.1 * (x - 224)), limb(x, y, 276, 138, 346, 157, 16, 12), 22)


def bat(x, y):
    u, v = turned(x, y, 65, 135, -13)
    return melted(rounded(u, v, 34, 30, 96, 240, 15), limb(x, y, 116, 350, 90, 236, 11, 12), 26)


# The parts of each silhouette, from back to front. The batter's gloves are in front of him, on the handle of his bat.
BATTER = [
    trunk, bat,
    lambda x, y: arm(x, y, (146, 338), (66, 424), (108, 372)),
    lambda x, y: oval(x, y, 232, 160, 88, 90),  # head
    *(lambda x, y, down=down: limb(x, y, 176, 190 + down, 306 - down / 3, 196 + down, 5, 5) for down in (0, 22)),  # two bars of the grille
    helmet,
    lambda x, y: arm(x, y, (314, 340), (344, 436), (176, 392)),
    lambda x, y: melted(oval(x, y, 118, 372, 36, 31), oval(x, y, 146, 384, 26, 22), 16), lambda x, y: oval(x, y, 110, 330, 33, 27),  # gloves
]
BOWLER = [
    trunk,
    lambda x, y: arm(x, y, (312, 340), (386, 424), (306, 500)),
    lambda x, y: oval(x, y, 228, 158, 84, 88), lambda x, y: oval(x, y, 172, 176, 15, 21),  # head and ear
    cap,
    lambda x, y: arm(x, y, (150, 338), (52, 376), (70, 240)),
    lambda x, y: disc(x, y, 72, 168, 34),  # ball
    lambda x, y: melted(oval(x, y, 72, 216, 30, 30), limb(x, y, 90, 210, 98, 184, 10, 9), 8),  # hand
]


def shade(parts, dot, x, y):
    """Draws the parts, lit from the upper right, each with a small shadow on the parts behind it."""
    whole, tone = 1e9, 0.0
    for part in parts:
        d = part(x, y)
        whole = min(whole, d)
        if d > 30:
            continue
        across, down = part(x + 1, y) - d, part(x, y + 1) - d
        lit = max(0, 0.8 * across - 0.6 * down) / max(0.5, math.hypot(across, down)) * math.exp(min(0, d) / 16)
        tone *= 1 - 0.22 * math.exp(-max(0, d) / 5)
        tone += (0.13 + 0.1 * lit - tone) * cover(d)
    tone += (1 - tone) * cover(-whole - 4)
    dot.add((tone, tone, tone), cover(whole))


for name, parts in (("Batter", BATTER), ("Bowler", BOWLER)):
    picture(f"Miscellaneous/Players/Unknown{name}", 448, 512, functools.partial(shade, parts), WHITE)


# ---- teams of the cups: a crest in two colours, divided in one of five ways, and a matching flag

TEAM_COLOURS = ["#FF9D2E", "#3FA95A", "#FFC23B", "#8C6BE0", "#E8EEF8", "#FF7F6B", "#C7CDD8", "#FFD23F", "#DDE6F2", "#3FBF8F",
                "#E8503A", "#E85FA8", "#FFB84D", "#46C8DC", "#D9A15A", "#4F8FF5", "#7BC943", "#A8E4F5", "#2FA39A", "#B8714A"]


def parted(way, x, y):
    """Returns a value above 0 for points that have the second colour."""
    return [48 - x, abs(x - 48) - 13, y - 48, 15 - abs(x - y) * 0.7, 17 - math.hypot(x - 48, y - 46)][way]


def crest(tone, way, dot, x, y):
    x, y = x * 96 / 160, y * 96 / 160
    half = 38 * (1 - min(1, max(0, (y - 40) / 52)) ** 2.2)
    d = max((abs(x - 48) - half) * 0.85, 8 - y)
    dark, second = mix(tone, C["night"], 0.72), mix(tone, C["night"], 0.45)
    dot.add(dark, cover(d * 1.6))
    dot.add(C["chalk"], cover((d + 3) * 1.6))
    dot.add(mix(tone, WHITE, max(0, 40 - y) / 160), cover((d + 6.5) * 1.6))
    dot.add(second, cover((d + 6.5) * 1.6) * cover(-parted(way, x, y) * 1.6))
    dot.add(C["chalk"], cover(polygon(x, y, star_points(48, 46, 13, inner=0.47)) * 1.6))


def team_flag(tone, way, dot, x, y):
    x, y = x * 0.75, y * 0.75
    cloth, pole = icons.cloth_and_pole(x, y)
    dot.add(mix(tone, C["night"], 0.75), cover((min(cloth, pole) - 3) * 1.33))
    dot.add(C["chalk"], cover(pole * 1.33))
    dot.add(tone, cover(cloth * 1.33))
    dot.add(mix(tone, C["night"], 0.4), cover(cloth * 1.33) * cover(-parted(way, x - 6, y + 14) * 1.33))


for number, ((team, _), tone) in enumerate(zip(TEAMS, TEAM_COLOURS, strict=True)):
    picture(f"Teams/{key(team)}", 160, 160, functools.partial(crest, colour(tone), number % 5), mix(colour(tone), C["night"], 0.7))
    picture(f"Teams/{key(team)}_flag", 128, 128, functools.partial(team_flag, colour(tone), number % 5), mix(colour(tone), C["night"], 0.7))
picture("Teams/blank", 160, 160, functools.partial(crest, C["mist"], 0), mix(C["mist"], C["night"], 0.7))
picture("Teams/blank_flag", 128, 128, functools.partial(team_flag, C["mist"], 0), mix(C["mist"], C["night"], 0.7))


# ---- lists of the images in content/data

def write_data(path, lines):
    file = CONTENT / "data" / f"{path}.txt"
    file.parent.mkdir(parents=True, exist_ok=True)
    file.write_text("\n".join(["# Written by tools/make_pictures.py.", *lines]) + "\n")


def data(path, **fields):
    lines = []
    for name, value in fields.items():
        lines += [name, *(f"  - {one}" for one in value)] if isinstance(value, list) else [f"{name} = {value}"]
    write_data(path, lines)


def records(path, name, rows):
    lines = [name]
    for row in rows:
        lines += ["  -", *(f"    {key} = {value}" for key, value in row.items())]
    write_data(path, lines)


def write_picture(path):
    width, height, under, draw = PICTURES[path]
    file = CONTENT / "pictures" / f"{path}.png"
    file.parent.mkdir(parents=True, exist_ok=True)
    file.write_bytes(png(width, height, drawn(width, height, under, draw)))
    if path in BORDERS:
        file.with_suffix(".border").write_text(" ".join(map(str, BORDERS[path])) + "\n")
    if path in PARTS:
        file.with_suffix(".parts").write_text("\n".join(PARTS[path]) + "\n")


def write_lists():
    data("Menus/PlayerProfile/Flags/FlagIcons", allFlags=FLAGS)
    teams = ["blank", *(key(name) for name, _ in TEAMS)]
    records("Miscellaneous/CampaignSpriteObject", "_campaignOrderedSprites",
            [{"CharacterString": team, "CharacterSprite": f"Teams/{team}", "FlagSprite": f"Teams/{team}_flag"} for team in teams])
    data("Miscellaneous/GachaSprites/BagUIIconsObject", _enumOrderedBagSprites=[f"KitBags/{number:02}" for number in range(len(KINDS))])
    data(f"{SHOP}ShopUIIconsObject", _hardCurrencyShopSprites=[f"{SHOP}packs/gems{i}" for i in range(1, 7)],
         _softCurrencyShopSprites=[f"{SHOP}packs/coins{i}" for i in range(1, 7)])
    data("Miscellaneous/LeagueSprites/LeagueIconsObject", _spritesOrderedByID=LEAGUES)
    for path in PICTURES:
        if path.startswith(CARDS) and not path.endswith(SIDES):
            data(path, _cardSprite=path, _bigCardSprite=path)
    for name, frames in (("MiniCardBackground", RARITIES), ("Mine", ["mine"]), ("Theirs", ["theirs"])):
        data(f"{CARDS}SpritesListForRarity/{name}", _cardSprite=[f"{CARDS}BordersStandard/card_border_{frame}" for frame in frames])


def main():
    options = usage.arguments(__doc__)
    options.add_argument("word", metavar="WORD", nargs="?", default="")
    word = options.parse_args().word
    wanted = [path for path in PICTURES if word in path]
    if not wanted:
        options.error(f"no image has {word} in its name")
    for path in wanted:
        write_picture(path)
    write_lists()


if __name__ == "__main__":
    main()
