"""Buttons, panels, plates, bars and cards. Most of them have nine parts (corners, edges and centre), so that they can have any size."""
import math

from drawing import BLACK, WHITE, cover, disc, mix, ramp, rounded
from theme.pieces import C, piece, shadow

# Space for the shadow around a raised piece: left, top, right, bottom.
SHADOW_SPACE = LEFT, TOP, RIGHT, BOTTOM = (14, 6, 14, 20)


def drop_shadow(dot, x, y, width, height, radius, strength=0.5):
    """The shadow of a raised piece. It fits into `SHADOW_SPACE`."""
    shadow(dot, rounded(x, y, 4, 10, width - 4, height + 2, radius), 15, strength, C["night"])


def slab(name, width, height, radius, rim, lip, face, edge, side):
    """A raised piece whose lower side is visible, like a key. `face`, `edge`: colours from top to bottom; `side`: colour of the lower side, which is `lip` high."""
    border = tuple(round(size + radius * 1.05 + more) for size, more in zip(SHADOW_SPACE, (0, 0, 0, lip)))

    @piece(name, width + LEFT + RIGHT, height + TOP + BOTTOM, border, C["night"], SHADOW_SPACE)
    def draw(dot, x, y):
        x, y = x - LEFT, y - TOP
        drop_shadow(dot, x, y, width, height, radius)
        low = height - lip
        dot.add(mix(side, BLACK, 0.35 * (y - low) / lip), cover(rounded(x, y, 0, radius / 2, width, height, radius)))
        d = rounded(x, y, 0, 0, width, low, radius)
        dot.add(ramp(y / low, (0, edge[0]), (1, edge[1])), cover(d))
        dot.add(ramp((y - rim) / (low - 2 * rim), *((i / (len(face) - 1), colour) for i, colour in enumerate(face))), cover(d + rim))
        # A reflection of the floodlights at the upper edge, and a shade at the lower edge.
        inner = rounded(x, y, rim + 5, rim + 5, width - rim - 5, low + radius, radius - rim - 5)
        dot.add(WHITE, 0.4 * cover(abs(inner + 2.5) - 2.5, 2) * max(0, 1 - (y - rim) / (0.62 * radius)))
        dot.add(side, 0.45 * cover(d + rim) * max(0, 1 + (y - low + rim) / (0.42 * radius)) ** 2)


YELLOW = ((1, 0.902, 0.502), C["floodlight"], C["amber"])
GREEN = (mix(C["grass"], WHITE, 0.24), C["grass"], mix(C["grass"], C["turf"], 0.42))
BLUE = (mix(C["raised"], C["rim"], 0.4), mix(C["raised"], C["rim"], 0.14), C["raised"])
RED = (mix(C["leather"], C["theirs"], 0.6), C["leather"], mix(C["leather"], C["seam"], 0.7))
DEEP = mix(C["panel"], C["night"], 0.7)

slab("ButtonMain", 150, 190, 50, 5, 16, YELLOW, (mix(C["floodlight"], WHITE, 0.75), mix(C["floodlight"], WHITE, 0.35)), C["rust"])
slab("Button", 120, 140, 38, 5, 14, YELLOW, (mix(C["floodlight"], WHITE, 0.75), mix(C["floodlight"], WHITE, 0.35)), C["rust"])
slab("ButtonGreen", 120, 140, 38, 5, 14, GREEN, (mix(C["grass"], WHITE, 0.72), mix(C["grass"], WHITE, 0.3)), mix(C["turf"], C["night"], 0.35))
slab("ButtonBlue", 120, 140, 38, 5, 14, BLUE, (mix(C["rim"], WHITE, 0.3), mix(C["raised"], C["rim"], 0.65)), DEEP)
slab("ButtonRed", 120, 140, 38, 5, 14, RED, (mix(C["theirs"], WHITE, 0.55), mix(C["theirs"], WHITE, 0.12)), mix(C["seam"], C["night"], 0.5))

slab("Panel", 130, 160, 40, 5, 12, (C["raised"], mix(C["panel"], C["raised"], 0.3), mix(C["panel"], C["dusk"], 0.5)),
     (mix(C["rim"], WHITE, 0.1), mix(C["raised"], C["rim"], 0.25)), DEEP)
slab("Tile", 100, 120, 30, 4, 9, (mix(C["raised"], C["rim"], 0.2), C["raised"], mix(C["raised"], C["panel"], 0.8)),
     (C["rim"], mix(C["raised"], C["rim"], 0.4)), DEEP)
slab("TileRed", 100, 120, 30, 4, 9, (C["leather"], mix(C["leather"], C["seam"], 0.6), C["seam"]),
     (mix(C["theirs"], WHITE, 0.45), mix(C["theirs"], WHITE, 0.1)), mix(C["seam"], C["night"], 0.6))
slab("TileGold", 100, 120, 30, 6, 9, (C["epic"], mix(C["epic"], C["panel"], 0.35), mix(C["epic"], C["night"], 0.5)),
     (mix(C["floodlight"], WHITE, 0.5), C["floodlight"]), C["rust"])
slab("TileWillow", 100, 120, 30, 4, 9, (mix(C["willow"], WHITE, 0.55), C["willow"], mix(C["willow"], C["wood"], 0.14)),
     (mix(C["willow"], WHITE, 0.8), mix(C["willow"], WHITE, 0.3)), C["wood"])
slab("TileChosen", 100, 120, 30, 7, 9, (mix(C["raised"], C["rim"], 0.3), mix(C["raised"], C["rim"], 0.12), C["raised"]),
     (mix(C["floodlight"], WHITE, 0.3), C["floodlight"]), C["rust"])


def card(name, tone):
    """The background of a cricketer's card: a rim in the colour of its rarity, and light behind the head."""
    width, height, rim, lip, radius = 130, 170, 9, 9, 28
    border = (LEFT + 34, TOP + 34, RIGHT + 34, BOTTOM + 34 + lip)

    @piece(name, width + LEFT + RIGHT, height + TOP + BOTTOM, border, C["night"], SHADOW_SPACE)
    def draw(dot, x, y):
        x, y = x - LEFT, y - TOP
        low = height - lip
        drop_shadow(dot, x, y, width, height, radius)
        dot.add(mix(tone, C["night"], 0.62), cover(rounded(x, y, 0, radius / 2, width, height, radius)))
        d = rounded(x, y, 0, 0, width, low, radius)
        dot.add(ramp(y / low, (0, mix(tone, WHITE, 0.42)), (0.5, mix(tone, WHITE, 0.2)), (1, tone)), cover(d))
        light = math.hypot((x - width / 2) / width, (y - low * 0.36) / height) * 1.75
        dot.add(ramp(light, (0, mix(tone, WHITE, 0.4)), (0.5, tone), (1, mix(tone, C["night"], 0.48))), cover(d + rim))


for rarity in ("common", "rare", "epic", "beginner"):
    card("Card" + rarity.capitalize(), C[rarity])


@piece("CardName", 64, 64, (24, 6, 24, 30))
def card_name(dot, x, y):
    """Covers the lower end of a card, inside its rim."""
    dot.add(WHITE, cover(rounded(x, y, 0, -40, 64, 64, 19)))


@piece("Level", 64, 64, (26, 26, 26, 26), C["night"])
def level(dot, x, y):
    d = rounded(x, y, 0, 0, 64, 64, 18)
    dot.add(mix(C["rim"], WHITE, 0.25), cover(d))
    dot.add(mix(C["dusk"], C["night"], 0.4 + y / 64), cover(d + 3))


@piece("TileEmpty", 80, 80, (36, 36, 36, 36), C["night"])
def tile_empty(dot, x, y):
    """A tile without content, such as a target that isn't reached yet."""
    d = rounded(x, y, 0, 0, 80, 80, 30)
    dot.add(mix(C["night"], C["raised"], 0.25), 0.72 * cover(d + 2))
    dot.add(C["rim"], 0.7 * cover(abs(d + 1.5) - 1.5))


@piece("Well", 80, 80, (32, 32, 32, 32), C["well"])
def well(dot, x, y):
    """Sunk into a panel, for input, lists and numbers."""
    d = rounded(x, y, 0, 0, 80, 80, 26)
    dot.add(mix(C["night"], C["rim"], 0.1 + 0.4 * (y / 80) ** 3), 0.95 * cover(d))
    dot.add(mix(C["night"], C["well"], (y - 3) / 18), cover(d + 3))


@piece("Plate", 292 + LEFT + RIGHT, 120 + TOP + BOTTOM, (LEFT + 108, TOP + 60, RIGHT + 108, BOTTOM + 60), C["seam"], SHADOW_SPACE)
def plate(dot, x, y):
    """A strip of leather with the seam of a cricket ball across both ends. No row of it is stretched: the seam is scaled with the plate."""
    width, height, lip, radius = 292, 120, 10, 50
    x, y = x - LEFT, y - TOP
    low = height - lip
    drop_shadow(dot, x, y, width, height, radius, 0.55)
    dot.add(mix(C["seam"], C["night"], 0.55), cover(rounded(x, y, 0, lip, width, height, radius)))
    d = rounded(x, y, 0, 0, width, low, radius)
    dot.add(ramp(y / low, (0, mix(C["theirs"], WHITE, 0.5)), (0.5, C["theirs"]), (1, mix(C["theirs"], WHITE, 0.12))), cover(d))
    dot.add(ramp(y / low, (0, mix(C["leather"], C["theirs"], 0.75)), (0.5, C["leather"]), (1, mix(C["leather"], C["seam"], 0.55))), cover(d + 4))
    inside = cover(d + 5)
    near = min(x, width - x)
    off = near - 62 + (y - low / 2) * 0.12  # slightly oblique, and mirrored at the other end
    dot.add(mix(C["theirs"], WHITE, 0.28), 0.5 * inside * cover(abs(off) - 21))  # the seam is raised
    dot.add(mix(C["seam"], C["night"], 0.35), 0.8 * inside * cover(abs(abs(off) - 21) - 1.3))
    dot.add(mix(C["seam"], C["night"], 0.35), 0.85 * inside * cover(abs(off) - 1.5))
    for row in (-14, -6, 6, 14):
        along = abs((y / 10 + row / 16) % 1 - 0.5) * 10  # each stitch is 10 units below the last one
        dot.add(mix(C["willow"], WHITE, 0.35), 0.95 * inside * cover(max(abs(off - row) - 2.1, along - 3.2), 1.2))


def badge(name, tone):
    radius, space = 32, (14, 6, 14, 22)  # `space` for the shadow: left, top, right, bottom

    @piece(name, 92, 92, tuple(radius + size for size in space), C["night"], space)
    def draw(dot, x, y):
        d = disc(x, y, 46, 38, radius)
        shadow(dot, disc(x, y, 46, 44, 30), 13, 0.5, C["night"])
        dot.add(WHITE, cover(d))
        dot.add(mix(mix(tone, WHITE, 0.1), mix(tone, BLACK, 0.08), (y - 10) / 56), cover(d + 5))


badge("Badge", C["leather"])
badge("BadgeGreen", C["grass"])


@piece("Number", 96, 104, (34, 48, 34, 56), C["night"])
def number(dot, x, y):
    """A flap of a scoreboard, with the fold across its middle."""
    dot.add(mix(C["night"], BLACK, 0.4), cover(rounded(x, y, 0, 12, 96, 104, 22)))
    d = rounded(x, y, 0, 0, 96, 96, 22)
    dot.add(ramp(y / 96, (0, C["rim"]), (0.3, mix(C["raised"], C["rim"], 0.3)), (1, C["raised"])), cover(d))
    leaf = ramp(y / 48, (0, C["dusk"]), (1, C["well"])) if y < 48 else ramp((y - 48) / 48, (0, C["night"]), (1, mix(C["well"], C["dusk"], 0.4)))
    dot.add(leaf, cover(d + 3))
    dot.add(mix(C["night"], BLACK, 0.5), 0.9 * cover(d + 3) * cover(abs(y - 48) - 1.3))


@piece("Pill", 80, 64, (32, 32, 32, 32), C["night"])
def pill(dot, x, y):
    dot.add(mix(C["night"], C["well"], y / 64), 0.94 * cover(rounded(x, y, 0, 0, 80, 64, 32)))


@piece("Counter", 112, 96, (44, 48, 44, 48), C["night"])
def counter(dot, x, y):
    d = rounded(x, y, 0, 0, 112, 96, 40)
    dot.add(mix(C["raised"], C["rim"], 0.45), cover(d))
    dot.add(mix(C["night"], C["well"], y / 96), cover(d + 3))


@piece("Track", 80, 64, (28, 32, 28, 32), C["night"])
def track(dot, x, y):
    d = rounded(x, y, 0, 0, 80, 64, 21)
    dot.add(mix(mix(C["night"], BLACK, 0.3), C["raised"], (y / 64) ** 3), cover(d))
    dot.add(mix(mix(C["night"], BLACK, 0.35), C["well"], y / 50), cover(d + 3))


@piece("Fill", 80, 64, (28, 32, 28, 32), WHITE)
def fill(dot, x, y):
    """The filling of a bar, in greys for a tint. The dark rim makes it readable above a match, too."""
    d = rounded(x, y, 0, 0, 80, 64, 21)
    dot.add(C["night"], 0.85 * cover(d))
    dot.add(WHITE, cover(d + 3))
    dot.add(ramp((y - 8) / 48, (0, (0.94, 0.96, 1)), (0.5, (0.84, 0.87, 0.94)), (1, (0.7, 0.74, 0.84))), cover(d + 6))


@piece("Frame", 96, 96, (36, 36, 36, 36), WHITE)
def frame(dot, x, y):
    """A frame for a portrait. It covers the portrait's corners."""
    d = rounded(x, y, 0, 0, 96, 96, 26)
    dot.add(WHITE, cover(abs(d + 4) - 4))


@piece("Point", 72, 48, under=C["willow"])
def point(dot, x, y):
    """The tip of a speech bubble, which points at the subject of a lesson."""
    dot.add(mix(C["willow"], C["wood"], 0.14), cover(max(abs(x - 36) * 0.8 + y * 0.62 - 28, -y), 1.4))


@piece("White", 8, 8)
def white(dot, x, y):
    dot.add(WHITE, 1)


@piece("Round", 128, 128)
def round_(dot, x, y):
    dot.add(WHITE, cover(disc(x, y, 64, 64, 62)))


@piece("Ring", 128, 128)
def ring(dot, x, y):
    dot.add(WHITE, cover(abs(disc(x, y, 64, 64, 53)) - 8))


@piece("ThinRing", 128, 128)
def thin_ring(dot, x, y):
    dot.add(WHITE, cover(abs(disc(x, y, 64, 64, 59)) - 3))


@piece("Glow", 128, 128)
def glow(dot, x, y):
    fade = max(0, 1 - math.hypot(x - 64, y - 64) / 63)
    dot.add(WHITE, fade * fade * (3 - 2 * fade) * 0.999)


@piece("Rays", 256, 256)
def rays(dot, x, y):
    """Rays of light behind a winner or a prize, for a tint. Its edges are transparent, so it fits any background."""
    away = math.hypot(x - 128, y - 128)
    beam = 0.5 + 0.5 * max(-1, min(1, away / 12 * math.sin(7 * math.atan2(y - 128, x - 128) + 0.6)))
    dot.add(WHITE, max(0, 1 - away / 127) ** 0.9 * (0.22 + 0.78 * beam))


@piece("Fade", 8, 128)
def fade(dot, x, y):
    """A gradient from transparent to full, for a tint. It makes text on an image's lower edge readable."""
    at = min(1, y / 104)
    dot.add(WHITE, at * at * (3 - 2 * at))


# ---- marks for the balls of an over, and for won overs

def mark(name, rim):
    @piece(name, 64, 64, under=rim)
    def draw(dot, x, y):
        d = disc(x, y, 32, 32, 29)
        dot.add(rim, cover(d))
        dot.add(C["night"], cover(d + 5))


mark("BallNow", C["floodlight"])
mark("BallOpen", mix(C["raised"], C["rim"], 0.5))


def stumps(side, tone):
    """A stump with its part of the bails, which join when stumps are side by side. Without bails, two stumps would look like a pause sign."""
    @piece("Stump" + side, 40, 76, under=tone)
    def stump(dot, x, y):
        d = min(rounded(x, y, 12, 3, 28, 74, 5), rounded(x, y, -8, 3, 48, 15, 0))
        dot.add(mix(tone, WHITE, 0.45), cover(d))
        dot.add(ramp(y / 76, (0, WHITE), (0.3, mix(tone, WHITE, 0.75)), (1, mix(tone, WHITE, 0.12))), cover(d + 2.5))


stumps("Mine", C["mine"])
stumps("Theirs", C["theirs"])
