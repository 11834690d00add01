"""The head without hair. All parts on the head follow one smooth surface.

Positions are relative to the neck's joint. Angles are around the vertical axis: 0 is in front, positive angles are to the cricketer's right.
"""
import math

from cricketer.mesh import Part, oval
from cricketer.vectors import add, angles, linear, mix, smooth, unit

# From the chin to the crown: height above the neck, half the width, depth in front and behind.
HEAD = [(0.008, 0.040, 0.074, 0.030), (0.022, 0.076, 0.112, 0.062), (0.055, 0.104, 0.132, 0.092), (0.10, 0.126, 0.139, 0.118),
        (0.155, 0.139, 0.142, 0.138), (0.21, 0.139, 0.139, 0.144), (0.262, 0.118, 0.119, 0.124), (0.30, 0.074, 0.075, 0.080),
        (0.318, 0.022, 0.022, 0.024)]
TOP = HEAD[-1][0]
BALD_FROM = 0.262  # above this height, skin is visible only without hair
ROUNDNESS = 2.15   # as the `power` of `oval`


# ---- the surface

def head_at(angle, y, out=0.0):
    """A point at the distance `out` from the skin."""
    width, front, back = smooth(HEAD, y)
    x, z = oval(angle, ROUNDNESS)
    place = (x * width, y, z * (front if z > 0 else back))
    if not out:
        return place
    return add(place, unit((place[0], (y - 0.15) * (1.0 if y > 0.2 else 0.5), place[2])), out)


def face_at(x, y, out=0.0):
    """A point of the face, or at the distance `out` in front of it."""
    width, front, _ = smooth(HEAD, y)
    share = min(abs(x) / width, 0.98)
    return (x, y, front * (1 - share ** ROUNDNESS) ** (1 / ROUNDNESS) + out)


def from_front(angle):
    """The angle from the front, on either side: 0 to pi."""
    return abs(math.atan2(math.sin(angle), math.cos(angle)))


def by_angle(*points):
    """Returns a function that interpolates between points of (degrees, value)."""
    points = [(math.radians(degrees), value) for degrees, value in points]
    return lambda angle: linear(points, angle)[0]


def cover_skull(part, material, line, thickness, rows=8, columns=18, top=TOP, is_open=False):
    """Covers the skull above a line. `line`: returns the line's height by the angle from the front. `thickness`: returns the distance from the skin by
    the row (0 at the line, nearly 1 at the top) and this angle. `is_open`: leaves a hole at the top."""
    previous = None
    for i in range(rows):
        row, ring = i / rows, []
        for angle in angles(columns):
            side = from_front(angle)
            ring.append(part.point(head_at(angle, mix(line(side), top, math.sin(row * math.pi / 2)), thickness(row, side))))
        if previous:
            part.band(previous, ring, material)
        previous = ring
    if not is_open:
        part.fan(previous, part.point((0, max(part.points[p][1] for p in previous) + 0.003, 0)), material, (0, 1, 0))
    return part


# ---- the skin

def skull():
    """Three parts: the head, the skin above it, which is visible only if the cricketer is bald, and the skin behind that every hairstyle covers."""
    head, crown = Part("Head", "Head", 80), Part("Bald", "Head", 80)
    heights = [y for y, *_ in HEAD]
    previous = None
    for y in sorted(heights + [mix(a, b, 0.5) for a, b in zip(heights[2:], heights[3:])]):
        places = [head_at(angle, y) for angle in angles(20)]
        part = crown if y > BALD_FROM else head
        ring = [part.point(place) for place in places]
        if previous:
            part.band(previous, ring, "Skin")
        previous = [crown.point(place) for place in places] if y == BALD_FROM else ring  # both parts need points at the border
    crown.fan(previous, crown.point((0, TOP + 0.002, 0)), "Skin", (0, 1, 0))
    nape = without_nape(head)
    redden_cheeks(head)
    for side in (1, -1):
        add_ear(head, side)
    add_nose(head)
    return [head, crown, nape]


def without_nape(head):
    """Moves the faces that every hairstyle covers into a new part."""
    nape = Part("Nape", "Head", 80)

    def is_covered(place):
        _, y, z = place
        return y > 0.09 and z < (0 if y > 0.209 else -0.035)

    covered = [face for face in head.faces if all(is_covered(head.points[p]) for p, *_ in face)]
    head.faces = [face for face in head.faces if face not in covered]
    nape.faces = [[(nape.point(head.points[p]), *rest) for p, *rest in face] for face in covered]
    return nape


def redden_cheeks(head):
    def is_cheek(place):
        x, y, z = place
        return z > 0.05 and 0.05 < y < 0.12 and abs(x) > 0.04

    head.faces = [[(p, "Blush" if is_cheek(head.points[p]) else material, uv) for p, material, uv in face] for face in head.faces]


def add_ear(head, side):
    rings = [[head.point((side * (0.128 + out), 0.138 + size * 0.036 * math.cos(turn), -0.004 + size * 0.024 * math.sin(turn) - out * 0.3))
              for turn in angles(6)] for out, size in ((-0.004, 1.05), (0.015, 0.86))]
    head.band(*rings, "Skin")
    head.fan(rings[1], head.point((side * 0.150, 0.138, -0.010)), "Blush", (side, 0, 0.2))


def add_nose(head):
    root, tip = [], []
    for turn in angles(8):
        across, up = math.sin(turn), math.cos(turn)
        root.append(head.point(face_at(0.021 * across, 0.112 + 0.027 * up - (0.004 if up < 0 else 0), -0.004)))
    for turn in angles(8):
        across, up = math.sin(turn), math.cos(turn)
        tip.append(head.point((0.0145 * across, 0.106 + 0.016 * up, 0.162 - 0.004 * up)))
    head.band(root, tip, "Skin")
    head.fan(tip, head.point((0, 0.104, 0.170)), "Skin", (0, 0, 1))
