"""Helmet, caps, hats and headbands."""
import math

from cricketer.head import TOP, by_angle, cover_skull, face_at, from_front, head_at
from cricketer.locks import headband_height
from cricketer.mesh import Part, egg, sticker
from cricketer.vectors import add, angles, mix, steps, unit


def headgear():
    return [helmet(), cap("Cap", 0), cap("Cap Turned", 1.1), hat(), pointed_hat(), turban(), bandana(), headband()]


# ---- details that several of them have

def add_peak(part, y, reach, half_span, drop, out=0.020, turn=0.0):
    """A curved peak, visible from above and below. `half_span`: angle from its middle to its ends. `drop`: how much lower its front edge is. `out`:
    distance from the skin at which it begins. `turn`: angle by which it is turned to the cricketer's right."""
    inner, outer = [], []
    for column in range(7):
        angle = mix(-half_span, half_span, column / 6)
        x, base_y, z = head_at(angle + turn, y, out)
        inner.append(part.point((x, base_y, z)))
        forward = reach * math.cos(angle / half_span * math.pi / 2 * 0.92) ** 0.6
        wider = 1 if turn else 1.06  # a turned peak can't be widened in this way, because x isn't its width
        outer.append(part.point((x * wider + forward * math.sin(turn), y - drop * forward / reach - 0.006 * abs(angle / half_span),
                                 z + forward * math.cos(turn))))
    part.band(inner, outer, "Peak", closed=False, outside=(0, 1, 0))
    under_inner, under_outer = ([part.point(add(part.points[p], (0, -0.007, 0))) for p in row] for row in (inner, outer))
    part.band(under_inner, under_outer, "Dark", closed=False, outside=(0, -1, 0))
    part.band(under_outer, outer, "Peak", closed=False, outside=(0, 0, 1))


def add_knot(part, y):
    """A knot with two ends behind, which is visible while the cricketer bats, because the camera is behind him."""
    middle = head_at(math.pi, y, 0.020)
    egg(part, middle, (0.028, 0.022, 0.018), "Accent", 4, 2)
    for side, length in ((1, 0.095), (-1, 0.125)):  # not lower than the head, or its end would be visible beside the neck from the front
        corners = [part.point(add(middle, place)) for place in ((side * 0.004, 0.004, 0), (side * 0.018, -0.012, -0.004),
                                                                (side * 0.084, -length * 0.86, -0.034), (side * 0.036, -length, -0.046))]
        for outside in (-1, 1):
            part.polygon(corners, "Accent", (0, 0, outside))


# ---- helmet

def helmet():
    part = Part("Helmet", "Head", 55)
    cover_skull(part, "Hat", by_angle((0, 0.216), (40, 0.212), (62, 0.190), (74, 0.082), (112, 0.070), (135, 0.085), (180, 0.075)),
                lambda row, angle: 0.026 + 0.008 * min(1, row * 2), rows=6)
    add_peak(part, 0.222, 0.060, math.radians(62), 0.012, 0.028)
    add_stripe(part)
    rows = [[part.point(head_at(math.pi + angle, y + 0.004 * abs(angle), 0.037)) for angle in (-0.8, -0.4, 0, 0.4, 0.8)] for y in (0.076, 0.104)]
    part.band(*rows, "Peak", closed=False, outside=(0, 0, -1))  # its lower edge behind
    add_grille(part)
    for side in (1, -1):  # the screws that hold the grille
        outline = [(1.52 - 0.14 * math.sin(turn), 0.112 + 0.020 * math.cos(turn)) for turn in angles(6)]  # angle from the front, height
        sticker(part, outline, "Steel", lambda angle, y: head_at(side * angle, y, 0.030), (side, 0, 0))
    return part


def add_stripe(part):
    """A strip across the top of the head, from front to back."""
    rows, front, back, top, out = ([], []), 0.232, 0.105, 0.314, 0.0405
    for i in range(9):
        t = i / 8
        low = front if t < 0.5 else back
        y = low + (top - low) * math.sin((1 - abs(2 * t - 1)) * math.pi / 2)
        place = (0, TOP + out, 0) if t == 0.5 else head_at(0.0 if t < 0.5 else math.pi, y, out)
        for row, x in zip(rows, (-0.022, 0.022)):
            row.append(part.point((x, place[1], place[2])))
    part.band(*rows, "Peak", closed=False, outside=(0, 1, 0))


def add_grille(part):
    """The grille leaves eyes and mouth visible. Its bars end at the helmet's edge, or they would show through its other side."""
    for middle, end in ((0.121, 0.118), (0.087, 0.108), (0.030, 0.098)):  # heights of each bar
        rows = [], [], []
        for t in steps(9):
            y = mix(middle, end, abs(t) ** 2.4)
            out = mix(0.042, 0.024, abs(t) ** 1.5)  # close to the cheeks, or the bar would stick out at the sides
            x, _, z = head_at(1.32 * t, mix(0.100, y, 0.6), out)  # closer to the cheeks' height, or the lowest bar would be as narrow as the chin
            for row, (up, size) in zip(rows, ((-0.0042, 0.996), (0.0012, 1.02), (0.0042, 0.996))):
                row.append(part.point((x * size, y + up, z * size)))
        part.darken(rows[0], 0.55)  # only the upper edges are lit
        for below, above in zip(rows, rows[1:]):
            part.band(below, above, "Steel", closed=False, outside=(0, 0, 1))


# ---- caps

def cap(name, turn):
    """`turn`: angle by which the peak is turned to the cricketer's right."""
    part = Part(name, "Head", 55)
    cover_skull(part, "Hat", by_angle((0, 0.218), (90, 0.200), (180, 0.172)), lambda row, angle: 0.019 + 0.010 * min(1, row * 3))
    add_peak(part, 0.212 if turn else 0.219, 0.078, math.radians(58), 0.026, turn=turn)
    egg(part, (0, 0.340, 0), (0.014, 0.008, 0.014), "Peak", 6, 3)
    # Opposite the peak, hair is visible above a strap.
    gap = [[part.point(head_at(math.pi + turn + angle, 0.196 + up * 0.044 * math.sqrt(1 - (angle / 0.44) ** 2), 0.0315))
            for angle in (-0.42, -0.21, 0, 0.21, 0.42)] for up in (0, 1)]
    part.band(*gap, "Hair", closed=False, outside=(-math.sin(turn), 0, -math.cos(turn)))
    # A turned cap has its emblem beside the peak. Above the peak, the emblem would be at the side of the head.
    # `prints.position_of` also contains the emblem's place and size.
    emblem = [(0.022 * math.sin(angle) - 0.05 * turn, 0.252 + 0.019 * math.cos(angle)) for angle in angles(6)]
    sticker(part, emblem, "Peak", lambda x, y: face_at(x, y, 0.034), (0, 0, 1))
    return part


# ---- hats with a brim

HAT_COLUMNS = 24
brim_line = by_angle((0, 0.216), (90, 0.198), (180, 0.180))  # height at which the brim begins


def brim_height(angle):
    return brim_line(from_front(angle))


def add_brim(part, above, below):
    """A brim without a gap to the crown, through which eyebrows would be visible. `above`, `below`: its materials. Returns its inner ring."""
    rings = []
    for out, drop in ((0.030, -0.006), (0.088, 0.026), (0.030, 0.010)):
        ring = []
        for angle in angles(HAT_COLUMNS):
            x, y, z = head_at(angle, brim_height(angle))
            rise = 0.020 * math.cos(2 * angle) if out > 0.05 else 0  # up in front, or the brim would hide the eyes
            ring.append(part.point(add(add((x, y, z), unit((x, 0, z)), out), (0, rise - drop, 0))))
        rings.append(ring)
    part.band(rings[0], rings[1], above, outside=(0, 1, 0))
    part.band(rings[1], rings[2], below, outside=(0, -1, 0))
    # Without a lining, the hat would be transparent from below.
    lining = [part.point(head_at(angle, brim_height(angle) + 0.008, -0.004)) for angle in angles(HAT_COLUMNS)]
    part.darken(lining, 0.4)
    part.band(rings[2], lining, below, outside=(0, -1, 0))
    return rings[0]


def hat():
    part = Part("Hat", "Head", 55)
    cover_skull(part, "Accent", lambda angle: brim_line(angle) - 0.002, lambda row, angle: 0.018 + 0.016 * min(1, row * 2), rows=5)
    add_brim(part, "Accent", "Hat")
    ribbon = [[part.point(head_at(angle, brim_height(angle) + up, out)) for angle in angles(HAT_COLUMNS)]
              for up, out in ((0.010, 0.0235), (0.032, 0.0285))]
    part.band(*ribbon, "Trim")
    return part


def pointed_hat():
    part = Part("Pointed Hat", "Head", 55)
    previous = add_brim(part, "Hat", "Peak")
    for centre, radius, material in (((0, 0.250, 0), 0.152, "Accent"), ((0, 0.304, -0.010), 0.104, "Hat"), ((0.020, 0.352, -0.025), 0.062, "Hat"),
                                     ((0.064, 0.376, -0.045), 0.034, "Hat")):
        ring = [part.point(add(centre, (math.sin(angle) * radius, 0, math.cos(angle) * radius))) for angle in angles(HAT_COLUMNS)]
        part.band(previous, ring, material)
        previous = ring
    part.fan(previous, part.point((0.130, 0.350, -0.060)), "Hat")
    return part


# ---- headgear of cloth

# Layers of the turban, which cross above the forehead, with dark lines between them: heights in front, diagonally, at the side and behind; distance
# from the skin; light.
TURBAN = [
    (0.220, 0.204, 0.186, 0.112, 0.012, 1), (0.238, 0.218, 0.200, 0.130, 0.037, 1),
    (0.276, 0.248, 0.222, 0.164, 0.042, 1), (0.282, 0.254, 0.228, 0.172, 0.031, 0.5),
    (0.290, 0.264, 0.240, 0.188, 0.047, 1), (0.306, 0.290, 0.268, 0.224, 0.050, 1),
    (0.308, 0.294, 0.274, 0.232, 0.039, 0.5), (0.313, 0.302, 0.286, 0.250, 0.055, 1),
]


def turban():
    part = Part("Turban", "Head", 89)
    previous = None
    for front, diagonal, side, behind, out, light in TURBAN:
        line = by_angle((0, front), (45, diagonal), (90, side), (180, behind))
        ring = [part.point(head_at(angle, line(from_front(angle)), out)) for angle in angles(24)]
        part.darken(ring, light)
        if previous:
            part.band(previous, ring, "Accent")
        previous = ring
    part.fan(previous, part.point((0, 0.372, -0.01)), "Accent", (0, 1, 0))
    return part


def bandana():
    part = Part("Bandana", "Head", 55)
    cover_skull(part, "Accent", by_angle((0, 0.222), (90, 0.196), (180, 0.110)),
                lambda row, angle: 0.025 if 0 < row < 0.2 else 0.018 + 0.004 * min(1, row * 3))  # the second row is a rolled edge
    add_knot(part, 0.125)
    return part


def headband():
    part = Part("Headband", "Head", 55)
    rows = [[part.point(head_at(angle, headband_height(angle) + up, 0.0135)) for angle in angles(24)] for up in (0, 0.030)]
    part.band(*rows, "Accent")
    add_knot(part, 0.175)
    return part
