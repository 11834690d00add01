"""Hairstyles and beards. Each hairstyle has a second part, "Covered ...", with the hair that is visible below a hat."""
import math

from cricketer.head import by_angle, cover_skull, face_at, head_at
from cricketer.locks import add_locks
from cricketer.mesh import Part, egg, stack
from cricketer.vectors import add, angles, clamp, cross, mix, on_circle, steps, unit

# Lower edge of short hair, by the angle from the front: higher above the ears.
SHORT = by_angle((0, 0.246), (35, 0.238), (62, 0.205), (78, 0.130), (95, 0.150), (110, 0.085), (180, 0.050))
# The same for the hairstyles that end lower. Used only below a hat.
LINES = {
    "Curls": by_angle((0, 0.236), (60, 0.200), (80, 0.115), (120, 0.040), (180, 0.005)),
    "Long": by_angle((0, 0.250), (30, 0.240), (62, 0.170), (80, 0.060), (110, 0.020), (180, 0.0)),
    "Bob": by_angle((0, 0.222), (28, 0.220), (52, 0.150), (66, 0.045), (110, 0.030), (180, 0.020)),
    "Braid": by_angle((0, 0.246), (35, 0.230), (62, 0.180), (80, 0.080), (110, 0.040), (180, 0.030)),
}


def hairstyles():
    """The hair of cricketers without a hat, then the hair below a hat."""
    parts = []
    for is_covered in (False, True):
        for name, (draw, draw_lower, draw_lower_covered) in STYLES.items():
            part = Part(("Covered " if is_covered else "Hair ") + name, "Head", 89 if name in ("Spikes", "Afro", "Braid") else 70)
            if is_covered:
                add_below_hat(part, LINES.get(name, SHORT))
            else:
                draw(part)
            if draw_lower:
                (draw_lower_covered if is_covered else draw_lower)(part)
            parts.append(part)
    return parts


def add_below_hat(part, line):
    def edge(angle):
        """The hair's lower edge, with sideburns in front of the ears. Without them, the cricketer would look bald."""
        return max(line(angle + 0.34 * math.sin(2 * angle)), min(line(angle), 0.115))

    def thickness(row, angle):
        return mix(0.010, 0.024, clamp((0.205 - edge(angle)) / 0.10)) * (1 - 0.4 * row if row else 0.2)

    cover_skull(part, "Hair", lambda angle: min(edge(angle), 0.215), thickness, rows=3, top=0.23, is_open=True)
    add_furrows(part, 0.68)  # from behind, this is the only hair visible below a hat


# ---- the part of each hairstyle that a hat covers

def thickness_with_band(row):
    """Thicker above a headband."""
    return 0.003 + 0.006 * min(1, row * 4) + 0.100 * max(0, row - 0.30) * (1 - row)


def add_furrows(part, light=0.62):
    """Makes every other column of combed hair darker."""
    part.darken(range(1, len(part.points), 2), light)


def short(part):
    add_locks(part, [(28, 0.218), (11, 0.208), (-7, 0.214), (-24, 0.203), (-42, 0.206), (-60, 0.180), (-76, 0.122), (-96, 0.176), (-116, 0.080),
                     (-150, 0.056), (150, 0.056), (116, 0.080), (96, 0.176), (76, 0.122), (60, 0.186), (46, 0.206)], hangs_below=0)


def quiff(part):
    """Short hair that is swept up to one side."""
    cover_skull(part, "Hair", SHORT, lambda row, angle: thickness_with_band(row) + 0.100 * row * (1 - row) * max(0, math.cos(angle)), rows=7)
    previous = None
    # A roll above the forehead, from his right to his left: x, y, z, half the height, half the depth.
    for x, y, z, height, depth in ((0.108, 0.252, 0.070, 0.014, 0.020), (0.070, 0.276, 0.078, 0.036, 0.046), (0.010, 0.300, 0.082, 0.050, 0.058),
                                   (-0.052, 0.320, 0.072, 0.054, 0.060), (-0.100, 0.322, 0.050, 0.036, 0.044)):
        ring = [part.point((x, y + height * math.cos(turn), z + depth * math.sin(turn))) for turn in angles(8)]
        if previous:
            part.band(previous, ring, "Hair")
        previous = ring
    part.fan(previous, part.point((-0.122, 0.330, 0.040)), "Hair", (-1, 0, 0))
    add_furrows(part)


def spikes(part):
    cover_skull(part, "Hair", SHORT, lambda row, angle: thickness_with_band(row), rows=4)
    low, high = [(i * 0.9, 0.272, 0.040) for i in range(-2, 3)], [(i * 1.3 + 0.65, 0.300, 0.052) for i in range(-1, 1)]
    for angle, y, radius in low + high + [(math.pi, 0.290, 0.052)]:
        foot = head_at(angle, y)
        up = unit((foot[0], 0.13, foot[2] - 0.02))
        aside = unit(cross(up, (0, 0, 1)))
        bend = add((-0.004, 0, 0), up, 0.042)  # the spikes lean to one side and bend in the middle; otherwise, they would look like stones
        rows = [[part.point(on_circle(add(foot, place), aside, cross(up, aside), size, turn)) for turn in angles(5)]
                for place, size in (((0, 0, 0), radius), (bend, radius * 0.66))]
        part.band(*rows, "Hair")
        part.fan(rows[1], part.point(add(add(foot, up, 0.080), (-0.026, 0, -0.012))), "Hair", up)


def afro(part):
    """Curls everywhere, each with six hollows around it."""
    columns = 30
    cover_skull(part, "Hair", SHORT, lambda row, angle: 0.006 + 0.056 * min(1, row * 3.0 + 0.25 * (angle > 1.3)), columns=columns)
    top = len(part.points) - 1
    for p in range(columns, top):  # without the lowest row
        if (p // columns + p) % 3:
            x, y, z = part.points[p]
            part.points[p] = add((x, y, z), unit((x, y - 0.15, z)), -0.016)
            part.darken([p], 0.62)
    part.darken([top], 0.7)


def curls(part):
    def tip(angle):
        return 0.212 if angle < 50 else 0.060 if angle < 115 else 0.030

    add_locks(part, [(angle, tip(abs(angle))) for angle in range(168, -180, -24)], ragged=0.008, hangs_below=0.08, volume=1.5)


def long(part):
    add_locks(part, [(30, 0.210), (4, 0.222), (-20, 0.212), (-42, 0.198), (-62, 0.110), (-78, -0.030), (-100, -0.050), (-125, -0.050), (-155, -0.040),
                     (155, -0.040), (125, -0.050), (100, -0.050), (78, -0.030), (60, 0.120)])


def bob(part):
    add_locks(part, [(14, 0.208), (-12, 0.204), (-34, 0.196), (-55, 0.160), (-72, 0.036), (-94, 0.004), (-122, -0.006), (-150, -0.010), (180, -0.010),
                     (150, -0.010), (122, -0.006), (94, 0.004), (72, 0.036), (55, 0.160), (36, 0.200)], ragged=0.028)


def tail(part):
    add_locks(part, [(32, 0.214), (12, 0.222), (-10, 0.212), (-33, 0.200), (-55, 0.166), (-74, 0.070), (-96, 0.176), (-126, 0.080), (180, 0.056),
                     (126, 0.080), (96, 0.176), (74, 0.070), (55, 0.180)], hangs_below=0)


def bun(part):
    cover_skull(part, "Hair", SHORT, lambda row, angle: thickness_with_band(row), rows=7)
    add_furrows(part)


def braid(part):
    add_locks(part, [(30, 0.216), (8, 0.214), (-14, 0.206), (-36, 0.196), (-58, 0.160), (-76, 0.080), (-100, 0.050), (-140, 0.036), (180, 0.030),
                     (140, 0.036), (100, 0.050), (76, 0.080), (56, 0.180)], hangs_below=0)


# ---- hair that hangs down or is tied, which is also visible below a hat

def hair_at_neck(part):
    stack(part, [((0, -0.115, -0.124), 0.040, 0.014), ((0, -0.04, -0.120), 0.098, 0.038), ((0, 0.06, -0.095), 0.126, 0.052),
                 ((0, 0.13, -0.08), 0.120, 0.055)], 8, "Hair", closed_above=False)


def ponytail(part):
    """High up and at the cricketer's left side: visible from the front, and away from the ball."""
    stack(part, [((-0.150, -0.100, -0.130), 0.010, 0.010), ((-0.166, -0.030, -0.140), 0.034, 0.030), ((-0.184, 0.090, -0.145), 0.048, 0.040),
                 ((-0.172, 0.220, -0.145), 0.054, 0.046), ((-0.128, 0.325, -0.135), 0.056, 0.046), ((-0.072, 0.376, -0.115), 0.044, 0.038)], 7, "Hair")
    egg(part, (-0.036, 0.345, -0.080), (0.040, 0.026, 0.036), "Accent", 6, 3)


def low_ponytail(part):
    stack(part, [((0, -0.10, -0.205), 0.012, 0.012), ((0, -0.045, -0.212), 0.036, 0.030), ((0, 0.04, -0.200), 0.042, 0.034),
                 ((0, 0.095, -0.172), 0.026, 0.022)], 8, "Hair")
    egg(part, (0, 0.112, -0.152), (0.024, 0.016, 0.022), "Accent", 6, 3)


def knot_on_top(part):
    egg(part, (0, 0.344, -0.030), (0.062, 0.050, 0.058), "Hair", 8, 4)


def knot_behind(part):
    egg(part, (0, 0.085, -0.168), (0.062, 0.050, 0.058), "Hair", 8, 4)


def plait(part):
    """Ends at the shoulder. When the cricketer leans back, a longer braid would pass through the shirt and be visible on the chest."""
    for i in range(4):
        egg(part, (0.116 + 0.006 * i, 0.050 - i * 0.031, -0.032 + i * 0.014), (0.027 - i * 0.002, 0.024, 0.027 - i * 0.002), "Hair", 5, 3)
    egg(part, (0.138, -0.066, 0.016), (0.015, 0.014, 0.015), "Accent", 5, 3)


# By name: functions that draw the hair that a hat covers, the lower hair without a hat, and the lower hair below a hat.
STYLES = {
    "Short": (short, None, None),
    "Quiff": (quiff, None, None),
    "Spikes": (spikes, None, None),
    "Afro": (afro, None, None),
    "Curls": (curls, None, None),
    "Long": (long, hair_at_neck, hair_at_neck),
    "Bob": (bob, None, None),
    "Tail": (tail, ponytail, low_ponytail),
    "Bun": (bun, knot_on_top, knot_behind),
    "Braid": (braid, plait, plait),
}


# ---- beards

def beards():
    full = beard("Beard Full", 88, by_angle((0, 0.040), (14, 0.044), (24, 0.088), (50, 0.090), (88, 0.140)), 0.020, 11)
    long_beard = beard("Beard Long", 88, by_angle((0, 0.040), (14, 0.044), (24, 0.090), (50, 0.095), (88, 0.150)), 0.026, 11)
    stack(long_beard, [((0, -0.066, 0.098), 0.018, 0.014), ((0, -0.030, 0.094), 0.054, 0.042), ((0, 0.034, 0.072), 0.086, 0.076)], 6, "Hair",
          closed_above=False, power=2)
    return [full, long_beard, beard("Beard Goatee", 22, by_angle((0, 0.038), (22, 0.046)), 0.016, 5),
            moustache("Moustache", 0.044, 0.0085, 0.006), moustache("Moustache Curled", 0.062, 0.0095, -0.012)]


def beard(name, span, line, thickness, columns):
    """A beard from the chin up to a line. `span`: angle from the front to its ends, in degrees. `line`: returns the line's height by angle."""
    part, rows = Part(name, "Head", 80), 3
    span = math.radians(span)
    previous = None
    for i in range(rows + 1):
        ring = []
        for angle in (mix(-span, span, column / (columns - 1)) for column in range(columns)):
            side = abs(angle)
            edge = min(1.0, 4 * (span - side) / span) * (1 if 0 < i < rows else 0.15)  # thinner at all edges
            ring.append(part.point(head_at(angle, mix(0.009, line(side), i / rows), 0.0015 + thickness * edge)))
        if previous:
            part.band(previous, ring, "Hair", closed=False, outside=(0, 0, 1))
        previous = ring
    return part


def moustache(name, half_width, thickness, droop):
    """`droop`: how much lower its ends are than its middle."""
    part = Part(name, "Head", 89)
    rows = [], []
    for t in steps(7):
        for row, edge in zip(rows, (-1, 1)):
            y = 0.0830 - droop * t * t + edge * thickness * (1 - 0.8 * t * t)
            row.append(part.point(face_at(t * half_width, y, 0.010 if abs(t) < 0.9 else 0.004)))
    part.band(*rows, "Hair", closed=False, outside=(0, 0, 1))
    return part
