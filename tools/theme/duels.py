"""The background for two opponents: each side has its own colour, with an oblique edge between them and a sign on it."""
import math

from drawing import BLACK, WHITE, cover, disc, mix, polygon, ramp, rounded
from theme.pieces import C, piece, shadow

WIDTH, HEIGHT, LIP, ASLANT = 150, 210, 12, 56  # ASLANT: horizontal distance between the upper and the lower end of the edge
EDGE = 40  # the edge is vertical above and below its middle part, so that the piece fits any height


def side(name, tone, is_left):
    outer, inner = (14, 0) if is_left else (0, 14)
    slant = ASLANT + 16  # including the rim
    border = (outer + 40, 6 + EDGE, slant, 20 + LIP + EDGE) if is_left else (slant, 6 + EDGE, inner + 40, 20 + LIP + EDGE)

    @piece(name, WIDTH + 14, HEIGHT + 26, border, C["night"], (outer, 6, inner, 20))
    def draw(dot, x, y):
        x, y = (x - 14 if is_left else WIDTH - x), y - 6  # x from the outer edge
        low = HEIGHT - LIP
        down = min(1, max(0, (y - EDGE) / (low - 2 * EDGE)))
        far = WIDTH - (ASLANT * down if is_left else ASLANT * (1 - down))
        shadow(dot, max(rounded(x, y, 4, 10, WIDTH + 60, HEIGHT + 2, 30), x - far), 15, 0.55 if x < far else 0, C["night"])
        across = (x - far) * 0.93
        dot.add(mix(tone, C["night"], 0.66), cover(max(rounded(x, y, 0, 20, WIDTH + 60, HEIGHT, 30), across)))
        d = max(rounded(x, y, 0, 0, WIDTH + 60, low, 30), across)
        dot.add(ramp(y / low, (0, mix(tone, WHITE, 0.72)), (0.3, mix(tone, WHITE, 0.3)), (1, mix(tone, C["night"], 0.1))), cover(d))
        dot.add(mix(tone, C["night"], 0.5), cover(d + 8))  # a dark line between the light rim and the face
        light = math.hypot((x - WIDTH * 0.55) / WIDTH, (y - low * 0.34) / HEIGHT) * 1.5
        face = ramp(light, (0, mix(tone, WHITE, 0.34)), (0.45, tone), (1, mix(tone, C["night"], 0.5)))
        dot.add(face, cover(d + 11))


side("SideMine", C["mine"], True)
side("SideTheirs", C["theirs"], False)


def foot(name, tone, is_left):
    """The background of a cricketer's numbers, drawn over his shirt. It ends at the same oblique edge."""
    run = 24

    @piece(name, 72, 112, (24, 20, run, 60) if is_left else (run, 20, 24, 60), C["night"])
    def draw(dot, x, y):
        x = x if is_left else 72 - x
        down = min(1, max(0, (y - 20) / 32))
        far = 72 - (run * down if is_left else run * (1 - down))
        d = max(rounded(x, y, 0, -40, 140, 112, 20), x - far)
        dot.add(ramp(y / 112, (0, mix(tone, C["night"], 0.66)), (1, mix(tone, C["night"], 0.86))), cover(d))


foot("FootMine", C["mine"], True)
foot("FootTheirs", C["theirs"], False)


def dice(n):
    value = math.sin(n * 127.1 + 11.7) * 43758.5453
    return value - math.floor(value)


# Distant blurred lights: position, size, brightness.
SPOTS = [(256 * dice(n), 96 + 52 * dice(n + 200) ** 1.4, 4 + 8 * dice(n + 400) ** 2, 0.12 + 0.3 * dice(n + 600)) for n in range(90)]


@piece("Stand", 256, 160)
def stand(dot, x, y):
    """Distant blurred stands in the evening, below the beams of two floodlights. For a tint; its edges are transparent."""
    beams = 0
    for across in (x, 256 - x):
        along, turn = math.hypot(across - 18, y - 10), math.degrees(math.atan2(y - 10, across - 18))
        beams += max(0, 1 - along / 210) * sum(max(0, 1 - abs(turn - middle) / 6) for middle in (14, 33, 52, 72))
        beams += 1.2 * max(0, 1 - along / 34) ** 2
    edge = min(1, x / 10, (256 - x) / 10, y / 8, (160 - y) / 10)
    dot.add(WHITE, min(1, 0.42 * beams) * edge)
    for cx, cy, radius, strength in SPOTS:
        d = disc(x, y, cx, cy, radius)
        if d < 1:
            dot.add(WHITE, strength * edge * (0.7 * cover(d, 1.6) + 0.5 * cover(abs(d + 1) - 0.8, 1.4)))


@piece("Rivals", 64, 64, under=C["night"])
def rivals(dot, x, y):
    """Evening haze in front of the ground, navy on one side and plum on the other. It is densest at the bottom, so that text there is readable."""
    mine = ramp(y / 63, (0, (0.1, 0.15, 0.42)), (0.45, (0.13, 0.27, 0.58)), (1, (0.09, 0.2, 0.42)))
    theirs = ramp(y / 63, (0, (0.27, 0.11, 0.32)), (0.45, (0.46, 0.17, 0.36)), (1, (0.36, 0.11, 0.24)))
    dot.add(mix(mine, theirs, min(1, max(0, 0.5 + (x - 32) / 44))), 0.76 + 0.18 * (y / 63) ** 2)


@piece("Versus", 216, 216)
def versus(dot, x, y):
    """A steel badge, half blue and half red, as a background for letters."""
    dot.colour = C["night"]
    points = [(108 + r * math.sin(a), 104 - r * math.cos(a)) for r, a in ((98 if i % 2 == 0 else 86, i * math.pi / 8) for i in range(16))]
    d = polygon(x, y, points)
    shadow(dot, polygon(x, y - 8, points), 14, 0.6, C["night"])
    dot.add(mix(C["dusk"], C["night"], 0.6), cover(polygon(x, y - 8, points)))
    turn = math.atan2(y - 104, x - 108)
    steel = 0.62 + 0.3 * math.sin(2 * turn + 2.2) + 0.12 * math.sin(5 * turn)
    dot.add(mix((0.42, 0.5, 0.68), WHITE, steel), cover(d))
    ring = disc(x, y, 108, 104, 76)
    dot.add(mix((0.3, 0.36, 0.52), C["night"], 0.5), cover(ring - 3))
    split = (x - 108) + (y - 104) * 0.3
    tone = mix(C["mine"], C["theirs"], cover(-split, 1.5))
    dot.add(ramp((y - 28) / 152, (0, mix(tone, WHITE, 0.25)), (0.5, mix(tone, C["night"], 0.15)), (1, mix(tone, C["night"], 0.55))), cover(ring))
    dot.add(mix(C["willow"], WHITE, 0.6), 0.95 * cover(ring + 1) * cover(abs(split) - 2.2, 1.5))
    dot.add(WHITE, 0.4 * cover(abs(ring + 5) - 1.5, 2) * max(0, 1 - (y - 28) / 50))


@piece("Halo", 128, 128, (60, 60, 60, 60))
def halo(dot, x, y):
    """The glow around the selected widget, for a tint."""
    d = rounded(x, y, 34, 34, 94, 94, 28)
    dot.add(WHITE, 0.9 * max(0, 1 - max(0, d) / 33) ** 2)
