#!/usr/bin/env python3
"""Draws the cricketer: the parts of his body, clothes and equipment (content/data/Figures/Cricketer.shape) and the printed cloth (content/pictures/Figures/Folds.png).

    tools/make_cricketer.py

The body has the pose "rest" of content/data/Figures/Moves.txt and the joints of src/view/game/cricketers/cricketer_moves.h. Head, hands, feet, bat and ball
are drawn relative to their own joints. Units are metres: x to his right, y up, z to his front. Seen from outside, triangles are clockwise.
"""
import math
import pathlib
import random

import usage
from drawing import png

TOP = pathlib.Path(__file__).resolve().parent.parent
SHAPE = TOP / "content/data/Figures/Cricketer.shape"
CLOTH = TOP / "content/pictures/Figures/Folds.png"

BONES = ["Hips", "Spine", "Chest", "Neck", "Head"] + [
    name + side for side in "LR" for name in ("Shoulder", "UpperArm", "Elbow", "ForeArm", "Hand", "Groin", "Thigh", "Knee", "Shin", "Foot")] + ["Bat", "Ball", "Lid", "Lash", "Eye", "Gaze"]
CLOTHS = ["Skin", "Blush", "Lips", "Hair", "Brow", "White", "Iris", "Dark", "Shirt", "Side", "Yoke", "Band", "Sleeve", "Trim", "Trousers", "Pad", "Accent",
          "Hat", "Peak", "Steel", "Wood", "Sole", "Ball", "Seam", "Number", "Lens"]

# Positions of joints in the pose "rest". ARM: direction from the shoulder to the hand. OVER_ARM: at a right angle to it, up.
SHOULDER, ARM, OVER_ARM = (0.19, 1.45, 0.0), (math.sqrt(0.5), -math.sqrt(0.5), 0.0), (math.sqrt(0.5), math.sqrt(0.5), 0.0)
HIP, KNEE, ANKLE = (0.10, 0.98, 0.0), (0.1303, 0.511, 0.0), (0.16, 0.052, 0.0)
NECK = (0.0, 1.56, 0.0)
BALL = (0.0, 0.056, 0.012)  # in the right hand


# ---- vectors

def add(a, b, f=1.0): return (a[0] + b[0] * f, a[1] + b[1] * f, a[2] + b[2] * f)
def sub(a, b): return (a[0] - b[0], a[1] - b[1], a[2] - b[2])
def dot(a, b): return a[0] * b[0] + a[1] * b[1] + a[2] * b[2]
def cross(a, b): return (a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0])
def unit(a):
    length = math.sqrt(dot(a, a)) or 1.0
    return (a[0] / length, a[1] / length, a[2] / length)
def turned(a, angle): return (a[0] * math.cos(angle) - a[1] * math.sin(angle), a[0] * math.sin(angle) + a[1] * math.cos(angle), a[2])
def mix(a, b, t): return a + (b - a) * t
def from_front(angle): return abs(math.atan2(math.sin(angle), math.cos(angle)))  # 0 to pi, on either side
def curve(points, at):
    """Linear interpolation between points of (position, value...)."""
    if at <= points[0][0]: return points[0][1:]
    for before, after in zip(points, points[1:]):
        if at <= after[0]:
            t = (at - before[0]) / (after[0] - before[0])
            return tuple(mix(a, b, t) for a, b in zip(before[1:], after[1:]))
    return points[-1][1:]


def rounded_curve(points, at):
    """Smooth interpolation between points of (position, value...)."""
    k = next((i for i, point in enumerate(points) if at <= point[0]), len(points) - 1)
    if k == 0 or at >= points[-1][0]: return points[k][1:]
    def slope(i, part):
        before, after = points[max(i - 1, 0)], points[min(i + 1, len(points) - 1)]
        return (after[part] - before[part]) / (after[0] - before[0])
    a, b = points[k - 1], points[k]
    wide = b[0] - a[0]
    t = (at - a[0]) / wide
    return tuple((1 + 2 * t) * (1 - t) ** 2 * a[p] + t * (1 - t) ** 2 * wide * slope(k - 1, p) + t * t * (3 - 2 * t) * b[p] + t * t * (t - 1) * wide * slope(k, p)
                 for p in range(1, len(a)))


# ---- the bones that move a point

def chain(links, at):
    """The two neighbouring bones at this position of a limb, and the weight of the second one."""
    if at <= links[0][0]: return (links[0][1], links[0][1], 0.0)
    for (a, first), (b, second) in zip(links, links[1:]):
        if at <= b: return (first, second, (at - a) / (b - a))
    return (links[-1][1], links[-1][1], 0.0)


def on_spine(y): return chain([(1.04, "Hips"), (1.18, "Spine"), (1.31, "Chest")], y)
def on_arm(d): return chain([(-0.06, "Chest"), (0.03, "ShoulderR"), (0.11, "UpperArmR"), (0.22, "UpperArmR"), (0.29, "ElbowR"), (0.36, "ForeArmR")], d)
def on_shoulder(x, y):
    """Weight of the shoulder for a point of the shirt. Between collar and sleeve the shirt follows the arm; further down this would distort the letters."""
    return curve([(1.32, 0.1 * (x > 0.13)), (1.405, 0.35 * (x > 0.13)), (1.474, min(0.9, max(0, x - 0.05) * 8)), (1.524, max(0, x - 0.05) * 3), (1.552, 0)], y)[0]
def on_leg(d): return chain([(-0.10, "Hips"), (0.12, "GroinR"), (0.28, "ThighR"), (0.37, "ThighR"), (0.47, "KneeR"), (0.57, "ShinR")], d)
def all_on(bone): return (bone, bone, 0.0)


def spread(place, hung):
    """The angle by which a point rotates if the cricketer raises his arms slightly above his shoulders."""
    a, b = ({"Shoulder": 0.5, "UpperArm": 1, "Elbow": 1, "ForeArm": 1}.get(bone[:-1], 0) for bone in hung[:2])
    return math.copysign(math.radians(66) * mix(a, b, hung[2]), place[0])


def mirrored_bone(name):
    return name[:-1] + {"L": "R", "R": "L"}[name[-1]] if name[-1] in "LR" and name[:-1] + "L" in BONES else name


# ---- parts

class Part:
    """A mesh: points with their bones, and triangles with three corners of (point, cloth, (u, v))."""

    def __init__(self, name, own=None, crease=50):
        self.name, self.own, self.crease = name, own, math.cos(math.radians(crease))
        self.points, self.hung, self.faces = [], [], []
        self.beside = []  # faces of another part that uses the same points, for smooth shading across the border
        self.told = {}  # normals of points, if they don't follow from the faces
        self.dim = {}  # factor for the light at points that are darker than `shade` calculates

    def point(self, place, hung=None):
        self.points.append(place)
        self.hung.append(hung or all_on(self.own))
        return len(self.points) - 1

    def band(self, below, above, cloth, uv=None, closed=True, outside=None):
        """Adds faces between two rows of points. `cloth`: a name, or a function of the column. `uv`: range of the columns and rows in the image."""
        count = len(below)
        columns = count if closed else count - 1
        made = []
        for j in range(columns):
            k = (j + 1) % count
            name = cloth(j) if callable(cloth) else cloth
            def corner(index, column, row):
                if not uv: return (index, name, WHITE)
                return (index, name, (mix(uv[0][0], uv[1][0], column / columns), mix(uv[0][1], uv[1][1], row)))
            a, b, c, d = corner(below[j], j, 0), corner(above[j], j, 1), corner(above[k], j + 1, 1), corner(below[k], j + 1, 0)
            if a[0] == d[0]: made.append([a, b, c])
            elif b[0] == c[0]: made.append([a, b, d])
            else: made += [[a, b, c], [a, c, d]]
        self.turn_out(made, outside)

    def turn_out(self, made, outside=None):
        """Adds faces so that their outer sides point away from their centre, or in the direction `outside`."""
        middle = [sum(self.points[c[0]][i] for f in made for c in f) / (3 * len(made)) for i in range(3)]
        vote = 0.0
        for face in made:
            a, b, c = (self.points[corner[0]] for corner in face)
            normal = cross(sub(b, a), sub(c, a))
            vote += dot(normal, outside if outside else sub(a, middle))
        for face in made: self.faces.append(face if vote > 0 else face[::-1])

    def fan(self, ring, tip, cloth, outside=None):
        made = [[(a, cloth, WHITE), (tip, cloth, WHITE), (b, cloth, WHITE)] for a, b in zip(ring, ring[1:] + ring[:1])]
        self.turn_out(made, outside)

    def mirror(self):
        """Adds a mirrored copy of all points and faces, for the left side."""
        first = len(self.points)
        for place, (a, b, share) in list(zip(self.points, self.hung)):
            self.point((-place[0], place[1], place[2]), (mirrored_bone(a), mirrored_bone(b), share))
        for p, share in list(self.dim.items()): self.dim[p + first] = share
        for face in list(self.faces): self.faces.append([(p + first, cloth, uv) for p, cloth, uv in face][::-1])
        return self

    def normals(self):
        """Normals of all corners, averaged where faces meet at a small angle. Calculated with raised arms, or the armpits of a cheering cricketer would be black."""
        turns = [spread(place, hung) for place, hung in zip(self.points, self.hung)]
        shoulders = [(math.copysign(SHOULDER[0], place[0]), SHOULDER[1], 0) for place in self.points]
        points = [add(shoulder, turned(sub(place, shoulder), turn)) for place, shoulder, turn in zip(self.points, shoulders, turns)]
        keys = [tuple(round(x, 4) for x in place) for place in points]
        places, flat = {}, []
        for f, face in enumerate(self.faces + self.beside):
            a, b, c = (points[corner[0]] for corner in face)
            flat.append(cross(sub(b, a), sub(c, a)))
            for corner in face: places.setdefault(keys[corner[0]], []).append(f)
        units = [unit(n) for n in flat]
        out = []
        for f, face in enumerate(self.faces):
            row = []
            for corner in face:
                total = (0, 0, 0)
                for other in places[keys[corner[0]]]:
                    if dot(units[f], units[other]) > self.crease: total = add(total, flat[other])
                row.append(self.told.get(corner[0]) or turned(unit(total), -turns[corner[0]]))
            out.append(row)
        return out


WHITE = (0.385, 0.9)  # a place without folds in the cloth's image
# Position of each piece in the image: (left, bottom), (right, top). The shirt begins and ends at the middle of the chest, so its back is in the middle.
# Printed pieces are symmetric to the image's vertical middle line. Mirrored cricketers use the image mirrored at this line, so that prints aren't reversed.
FLAT = {"Shirt": ((0.0, 0.5), (1.0, 0.0)), "Sleeve": ((0.375, 0.75), (0.625, 0.51)), "Sticker": ((0.41, 0.99), (0.59, 0.76)), "Pad": ((0.0, 0.75), (0.25, 0.51)),
        "Eye": ((0.02, 0.97), (0.20, 0.79)), "Leg": ((0.75, 0.99), (1.0, 0.51)), "Bandana": ((0.212, 0.985), (0.248, 0.785)),
        "Hair": ((0.26, 0.73), (0.36, 0.52)), "Cap": ((0.64, 0.73), (0.74, 0.52)), "Emblem": ((0.596, 0.98), (0.634, 0.93)),
        "Wood": ((0.64, 0.98), (0.74, 0.77)), "Wood, mirrored": ((0.26, 0.98), (0.36, 0.77))}


def flat(piece, low, high):
    (left, bottom), (right, top) = FLAT[piece]
    return ((left + 0.004, mix(bottom, top, low)), (right - 0.004, mix(bottom, top, high)))


def by_place(part, cloth, place):
    """Position in the image for points without (u, v): strands of hair from the crown down, six panels of a cap, the grain of a bat. None: plain."""
    x, y, z = place
    if part == "Hair Afro": return None  # curls have no strands
    if cloth == "Hair": piece, across, up = "Hair", math.atan2(x, z) / (math.pi / 12), (y + 0.1) / 0.46
    elif cloth == "Hat" and part.startswith("Cap"): piece, across, up = "Cap", math.atan2(x, z) / (math.pi / 6), (y - 0.15) / 0.2
    elif part == "Bandana": piece, across, up = "Bandana", math.atan2(x, z) / (math.pi / 9), 1 - math.atan2(math.hypot(x, z), y - 0.14) / 2.1
    elif part == "Emblem": piece, across, up = "Emblem", (x + 0.107) / 0.044, (y - 1.325) / 0.058
    elif part.startswith("Cap") and cloth == "Peak" and 0.23 < y < 0.28: piece, across, up = "Emblem", (x + (0.055 if part.endswith("Turned") else 0) + 0.022) / 0.044, (y - 0.230) / 0.045
    elif cloth == "Wood": piece, across, up = "Wood", (x + 0.06) / 0.12, (y - 0.16) / 0.6
    else: return None
    (left, bottom), (right, top) = FLAT[piece]
    return (mix(left, right, 1 - abs(across % 2 - 1)), mix(bottom, top, min(1, max(0, up))))  # the piece is repeated, alternately mirrored


def oval(angle, power=2.3):
    """x and z on a rounded rectangle."""
    s, c = math.sin(angle), math.cos(angle)
    return (math.copysign(abs(s) ** (2 / power), s), math.copysign(abs(c) ** (2 / power), c))


# ---- clothes and limbs

# The shirt: height, half the width, depth in front and behind. It is wide, and covers the top of the trousers.
TORSO = [(0.868, 0.193, 0.160, 0.166), (0.975, 0.185, 0.149, 0.155), (1.085, 0.168, 0.138, 0.133), (1.20, 0.184, 0.160, 0.137), (1.32, 0.215, 0.182, 0.152),
         (1.405, 0.220, 0.166, 0.152), (1.474, 0.172, 0.120, 0.126), (1.524, 0.102, 0.087, 0.093), (1.552, 0.080, 0.074, 0.078)]
HEM, LONG = TORSO[0][0], TORSO[-1][0] - TORSO[0][0]


COLLAR = {0: (-0.004, 0.002), 1: (0.030, 0.016), 2: (0.014, 0.012)}  # by column from the middle: how far its lower edge is down, and away from the neck


def torso(angle, y):
    width, front, back = curve(TORSO, y)
    x, z = oval(angle, 2.1)
    return (x * width, y, z * (front if z > 0 else back) - 0.006)


def around(centre, first, second, radius, angle):
    return add(add(centre, first, radius * math.cos(angle)), second, radius * math.sin(angle))


def even_angles(places, centre, first, second):
    """Evenly distributed angles around an axis, as close as possible to the given places."""
    angles = [math.atan2(dot(sub(p, centre), second), dot(sub(p, centre), first)) for p in places]
    step = 2 * math.pi / len(places)
    turn = sum(math.sin(b - a) for a, b in zip(angles, angles[1:] + angles[:1]))
    if turn < 0: step = -step
    off = [a - step * i for i, a in enumerate(angles)]
    start = math.atan2(sum(math.sin(o) for o in off), sum(math.cos(o) for o in off))
    return [start + step * i for i in range(len(places))]


def shirt():
    part = Part("Shirt")
    columns = 16
    rows = []
    for y, *_ in TORSO:
        row = []
        for j in range(columns):
            turn = j * 2 * math.pi / columns
            # The coloured strips at the shirt's sides become wider towards the hem. Otherwise, they would look like a pole behind the cricketer.
            place = torso(turn - curve([(HEM, 0.45), (1.20, 0)], y)[0] * math.sin(turn * 2), y)
            if y > 1.5:  # the collar is open in front, with a corner on each side
                drop, out = COLLAR.get(min(j, columns - j), (0.004, 0.005)) if y < TORSO[-1][0] else ({0: 0.016, 1: 0.005}.get(min(j, columns - j), 0), 0)
                place = add((place[0], y - drop, place[2]), unit((place[0], 0, place[2])), out)
            hung = on_spine(y)
            if y == HEM:  # the hem follows the thighs
                hung = ("Hips", "GroinR" if place[0] > 0 else "GroinL", 0.85 * min(1, abs(place[0]) / 0.1))
            if y > 1.3: hung = ("Chest", "ShoulderR" if place[0] > 0 else "ShoulderL", on_shoulder(abs(place[0]), y))
            row.append(part.point(place, hung))
        rows.append(row)
    inside = [part.point((x * 0.92, y + 0.004, z * 0.92), part.hung[p]) for p in rows[0] for x, y, z in [part.points[p]]]
    part.dim.update((p, 0.3) for p in inside)
    part.band(inside, rows[0], "Shirt", outside=(0, -1, 0))
    right, left = {2, 3, 4, 5, 6}, {10, 11, 12, 13, 14}  # the columns at the openings for the sleeves
    for i, (below, above) in enumerate(zip(rows, rows[1:])):
        y = TORSO[i][0]
        def cloth(j):
            if i == len(rows) - 2: return "Trim"
            if i >= 5: return "Yoke"
            if j in (3, 4, 11, 12) and i < 4: return "Side"  # ends at the sleeve
            return "Band" if i == 3 else "Shirt"
        (u0, v0), (u1, v1) = flat("Shirt", (y - HEM) / LONG, (TORSO[i + 1][0] - HEM) / LONG)
        made = len(part.faces)
        part.band(below, above, cloth, ((u0, v0), (u1, v1)))
        # Near the middle of chest and back, the image has the same scale everywhere, so that letters are upright although the chest becomes wider.
        measured = {}
        for row in set(range(3, 6)) & {i, i + 1}:
            for middle, way in ((0, 1), (0, -1), (8, 1), (8, -1)):
                far = 0.0
                for j in (0, way):
                    here, beyond = rows[row][(middle + j) % columns], rows[row][(middle + j + way) % columns]
                    far += math.dist(part.points[here], part.points[beyond])
                    measured[beyond] = mix(u0, u1, (middle / columns + way * far / 1.10) % 1)
        part.faces[made:] = [[(p, name, (measured.get(p, u), v)) for p, name, (u, v) in face] for face in part.faces[made:]]
        if i in (4, 5):
            def columns_of(face): return {row.index(c[0]) for c in face for row in (below, above) if c[0] in row}
            part.faces[made:] = [face for face in part.faces[made:] if not columns_of(face) <= right and not columns_of(face) <= left]
    half = Part("Sleeves")
    loop = [rows[4][j] for j in range(2, 7)] + [rows[5][6]] + [rows[6][j] for j in range(6, 1, -1)] + [rows[5][2]]
    places = [part.points[p] for p in loop]
    angles = even_angles(places, add(SHOULDER, ARM, -0.02), (0, 0, 1), OVER_ARM)
    previous = [half.point(part.points[p], part.hung[p]) for p in loop]
    # The upper side of the sleeve hangs down from the shoulder and moves with the arm. The armpit is narrower and moves with the chest.
    sleeve = [(0.055, 0.084, "Shirt", 0.45, 0.25, 0.028, 0.07), (0.115, 0.082, "Sleeve", 0.12, 0.05, 0.024, 0.03), (0.185, 0.072, "Sleeve", 0, 0, 0, 0), (0.208, 0.070, "Trim", 0, 0, 0, 0), (0.198, 0.050, "Trim", 0, 0, 0, 0)]
    for i, (d, radius, name, falls, narrows, goes, stays) in enumerate(sleeve):
        def on_ring(a):
            above, below = max(0, math.sin(a)), max(0, -math.sin(a))
            return half.point(around(add(SHOULDER, ARM, d), (0, 0, 1), OVER_ARM, radius * (1 - falls * above - narrows * below), a), on_arm(d + goes * above - stays * below))
        ring = [on_ring(a) for a in angles]
        if i == 4: half.dim.update((p, 0.45) for p in ring)  # the inside of the sleeve
        # The side strip ends in the armpit. The shoulder piece (yoke) continues onto the sleeve. Otherwise, it would end at the seam, like a bib.
        half.band(previous, ring, (lambda j: "Side" if j in (1, 2) else "Yoke" if 4 < j < 11 else "Shirt") if i == 0 else name, flat("Sleeve", 1 - i / 5, 1 - (i + 1) / 5), outside=None if i < 4 else ARM)
        previous = ring
    return joined("Shirt", [part, half.mirror()], 82) # smooth shading at the armpit


def emblem():
    part = Part("Emblem", crease=89)
    rows = [[part.point(on_shirt(x * half - 0.085, y + 1.355, 1), on_spine(1.355)) for x in (-1, 0, 1)] for y, half in ((-0.028, 0.004), (-0.006, 0.020), (0.026, 0.021))]
    for below, above in zip(rows, rows[1:]): part.band(below, above, "Trim", closed=False, outside=(0, 0, 1))
    return part


def on_shirt(x, y, side):
    """A point slightly in front of the shirt's chest (side 1) or behind its back (-1)."""
    low, high = (0.0, math.pi / 2)
    for _ in range(24):
        middle = (low + high) / 2
        if torso(middle, y)[0] < abs(x): low = middle
        else: high = middle
    place = torso(low if side > 0 else math.pi - low, y)
    return (x, y, place[2] + (0.006 if side > 0 else -0.011))  # more behind: when the cricketer bends, the shirt would otherwise cover parts of the number


def painted(part, outline, cloth, surface, outside):
    """Adds a flat shape on a curved surface, as triangles around its centre."""
    middle = (sum(p[0] for p in outline) / len(outline), sum(p[1] for p in outline) / len(outline))
    ring = [part.point(surface(*p)) for p in outline]
    part.fan(ring, part.point(surface(*middle)), cloth, outside)


def digits():
    """Digits for both positions of the number on the cricketer's back, each as a part. Seen from behind, the first one is on the left."""
    round_it = [(0.3, 0), (0, 0.35), (0, 1.65), (0.3, 2), (0.7, 2), (1, 1.65), (1, 0.35), (0.7, 0), (0.3, 0)]
    # Each digit as lines, 1 wide and 2 high.
    lines = [[round_it], [[(0.1, 1.55), (0.6, 2), (0.6, 0)]], [[(0, 1.6), (0.3, 2), (0.7, 2), (1, 1.65), (1, 1.3), (0, 0), (1.05, 0)]],
             [[(0, 2), (1, 2), (0.45, 1.2), (1, 0.85), (1, 0.35), (0.7, 0), (0.3, 0), (0, 0.3)]], [[(1.1, 0.5), (0, 0.5), (0.7, 2), (0.7, 0)]],
             [[(1, 2), (0.05, 2), (0.05, 1.15), (0.7, 1.15), (1, 0.85), (1, 0.35), (0.7, 0), (0, 0)]],
             [[(0.9, 2), (0.3, 2), (0, 1.6), (0, 0.35), (0.3, 0), (0.7, 0), (1, 0.35), (1, 0.8), (0.7, 1.1), (0, 1.1)]], [[(0, 2), (1, 2), (0.4, 0)]],
             [round_it, [(0, 1.05), (1, 1.05)]], [[(0.1, 0), (0.7, 0), (1, 0.4), (1, 1.65), (0.7, 2), (0.3, 2), (0, 1.65), (0, 1.2), (0.3, 0.9), (1, 0.9)]]]
    width, height, half = 0.050, 0.072, 0.0145
    parts = []
    for place, start in (("First", -0.087), ("Second", 0.020)):
        for digit, ways in enumerate(lines):
            part = Part(f"{place} {digit}", crease=89)
            for way in ways:
                way = [(start + 0.0075 + x * width, 1.155 + y * height) for x, y in way]
                def aside(a, b):
                    length = math.dist(a, b)
                    return ((a[1] - b[1]) / length, (b[0] - a[0]) / length)
                rows = [[], []]
                for i, (x, y) in enumerate(way):
                    near = [aside(way[j], way[j + 1]) for j in (i - 1, i) if 0 <= j < len(way) - 1]
                    if way[0] == way[-1] and i in (0, len(way) - 1): near = [aside(*way[:2]), aside(*way[-2:])]
                    ax, ay = sum(n[0] for n in near), sum(n[1] for n in near)
                    by = half * len(near) / max(ax * ax + ay * ay, 1.0)
                    for row, side in enumerate((-1, 1)): rows[row].append(part.point(on_shirt(x + ax * by * side, y + ay * by * side, -1), on_spine(y)))
                part.band(rows[0], rows[1], "Number", closed=False, outside=(0, 0, -1))
            parts.append(part)
    return parts


def trousers():
    part = Part("Trousers")
    columns = 16
    waist = [part.point((oval(a)[0] * 0.172, 0.895, oval(a)[1] * (0.126 if math.cos(a) > 0 else 0.122)), all_on("Hips")) for a in (j * 2 * math.pi / columns for j in range(columns))]
    crotch = part.point((0, 0.865, -0.004), all_on("Hips"))
    axis = unit(sub(ANKLE, HIP))
    for side in (1, -1):
        loop = [waist[(side * j) % columns] for j in range(9)] + [crotch]
        centre = lambda d: (side * (HIP[0] + axis[0] * d), HIP[1] + axis[1] * d, 0.0)
        angles = even_angles([part.points[p] for p in loop], centre(0.1), (1, 0, 0), (0, 0, 1))
        previous = loop
        legs = [(0.125, 0.089), (0.205, 0.103), (0.30, 0.102), (0.455, 0.080), (0.56, 0.077), (0.74, 0.069), (0.920, 0.071)]
        for i, (d, radius) in enumerate(legs):
            a, b, share = on_leg(d)
            hung = (a, b, share) if side > 0 else (mirrored_bone(a), mirrored_bone(b), share)
            back = -0.008 if 0.5 < d < 0.75 else 0
            ring = [part.point(add(around(centre(d), (1, 0, 0), (0, 0, 1), radius, t), (0, 0, back)), hung) for t in angles]
            part.band(previous, ring, "Trousers", flat("Leg", 0.93 - i * 0.13, 0.80 - i * 0.13))
            previous = ring
    shins = Part("Shins")
    shins.points, shins.hung = part.points, part.hung
    shins.faces = [face for face in part.faces if all(0.2 < part.points[p][1] < 0.54 and part.points[p][2] > -0.01 for p, *_ in face)]  # hidden by a batter's pads
    part.faces = [face for face in part.faces if face not in shins.faces]
    part.beside, shins.beside = shins.faces, part.faces
    return [part, shins]


def arms():
    part = Part("Arms")
    previous = None
    for d, radius in [(0.196, 0.053), (0.265, 0.049), (0.300, 0.050), (0.345, 0.056), (0.405, 0.054), (0.485, 0.041), (0.568, 0.024)]:
        ring = [part.point(around(add(SHOULDER, ARM, d), (0, 0, 1), OVER_ARM, radius, j * math.pi / 4), on_arm(d)) for j in range(8)]
        if previous: part.band(previous, ring, "Skin")
        previous = ring
    part.fan(previous, part.point(add(SHOULDER, ARM, 0.58), on_arm(0.58)), "Skin", ARM)
    part.mirror()
    wrists = Part("Wrists")
    wrists.points, wrists.hung = part.points, part.hung
    wrists.faces = [face for face in part.faces if all(dot(sub((abs(x), y, z), SHOULDER), ARM) > 0.48 for p, *_ in face for x, y, z in [part.points[p]])]  # hidden by a batter's gloves
    part.faces = [face for face in part.faces if face not in wrists.faces]
    part.beside, wrists.beside = wrists.faces, part.faces
    return [part, wrists]


def neck():
    part = Part("Neck")
    previous = None
    for y, radius, hung in [(1.530, 0.071, ("Chest", "Neck", 0.5)), (1.61, 0.064, all_on("Neck"))]:
        ring = [part.point((radius * math.sin(j * math.pi / 4), y, radius * math.cos(j * math.pi / 4) - 0.008), hung) for j in range(8)]
        if previous: part.dim.update((p, 0.6) for p in ring)  # in the shade of the chin
        if previous: part.band(previous, ring, "Skin")
        previous = ring
    return part


def rounded(part, rings, columns, cloth, closed_below=True, closed_above=True, power=2.6):
    """Connects horizontal rings of (centre, half width x, half depth z) from bottom to top."""
    previous = None
    for centre, width, depth in rings:
        ring = [part.point((centre[0] + oval(a, power)[0] * width, centre[1], centre[2] + oval(a, power)[1] * depth)) for a in (j * 2 * math.pi / columns for j in range(columns))]
        if previous: part.band(previous, ring, cloth)
        elif closed_below: part.fan(ring, part.point(centre), cloth, (0, -1, 0))
        previous = ring
    if closed_above: part.fan(previous, part.point(add(centre, (0, 0.004, 0))), cloth, (0, 1, 0))


def finger(part, way, sizes, columns, cloth):
    """A tube through some points, closed at its end."""
    previous = None
    for i, (place, size) in enumerate(zip(way, sizes)):
        along = unit(sub(way[min(i + 1, len(way) - 1)], way[max(i - 1, 0)]))
        first = unit(cross((0, 0.3, 1), along))  # an edge at the outer side, which looks rounder than a flat side
        ring = [part.point(around(place, first, cross(along, first), size, j * 2 * math.pi / columns)) for j in range(columns)]
        if previous: part.band(previous, ring, cloth)
        previous = ring
    part.fan(previous, part.point(add(way[-1], along, sizes[-1] * 0.7)), cloth, along)


def fist(part, centre, size, half, cloth):
    """Four fingers as one surface, which closes around an axis along z. Separate fingers would look like a stack of folds."""
    bend = [(math.radians(a), far) for a, far in ((212, 0.80), (166, 0.97), (124, 0.95), (74, 1.0), (30, 0.98), (-12, 0.88), (-48, 0.62))]
    rows = []
    for j, (reach, deep) in enumerate(((0.70, 1), (0.88, 0), (0.83, 1), (0.97, 0), (0.89, 1), (1.0, 0), (0.88, 1), (0.94, 0), (0.74, 1))):  # from the little finger, with a furrow between two fingers
        rows.append([part.point((centre[0] + size * reach * far * math.cos(a), centre[1] + size * reach * far * math.sin(a), half * (j / 4 - 1))) for a, far in bend])
        if deep: part.dim.update((p, 0.62) for p in rows[-1])
    for below, above in zip(rows, rows[1:]): part.band(below, above, cloth, closed=False, outside=(0, 1, 0))
    for row, side in ((rows[0], -1), (rows[-1], 1)):
        heel = [part.point((centre[0] + size * far * math.cos(a), centre[1] + size * far * math.sin(a), side * half)) for a, far in ((math.radians(-95), 0.62), (math.radians(-125), 0.70))]
        hollow = part.point((centre[0] + size * 0.25, centre[1], side * half * 0.78))  # the hollow inside the fist: a flat end would look like a plate
        part.dim[hollow] = 0.45
        part.fan(row + heel, hollow, cloth, (0, 0, side))


def hands():
    """Hands with wrists, and gloves with cuffs. The right hand is always closed as around a ball, the left one is open and relaxed. A glove is a fist around an axis
    along z, such as the handle of the bat."""
    def bare(palm, ways, thumb):
        part = Part("Hands", "HandR", 80)
        rounded(part, [((0, -0.080, 0), 0.033, 0.033), ((0.002, -0.030, 0.001), 0.030, 0.032), *palm], 8, "Skin", False, True, 2.3)
        for way, size in ways: finger(part, way, [size * f for f in (0.70, 1.15, 1.10, 0.90)], 6, "Skin")
        finger(part, thumb, [0.017, 0.016, 0.0130, 0.0100], 5, "Skin")
        return part
    def closed(z, reach, size, turned):
        turns = [math.radians(mix(-38, turned, i / 3)) for i in range(4)]
        return [(BALL[0] + far * math.cos(a), BALL[1] + far * math.sin(a), z) for far, a in [(reach - 0.009, turns[0])] + [(reach, a) for a in turns[1:]]], size  # begins in the palm
    right = bare([((0.012, 0.012, 0.002), 0.034, 0.046), ((0.025, 0.036, 0.002), 0.018, 0.038)],
                 [closed(*how) for how in ((-0.030, 0.036, 0.0105, 30), (-0.012, 0.049, 0.0115, 48), (0.006, 0.054, 0.0115, 100), (0.030, 0.052, 0.0115, 92))],
                 [(0.006, -0.026, 0.026), (-0.008, 0.002, 0.046), (-0.020, 0.026, 0.055), (-0.028, 0.046, 0.054)])
    def at_rest(z, long, bent, size):
        way = [(0.002, 0.022, z * 0.9)]
        for turn in (0.1, 0.5, 0.9): way.append(add(way[-1], (math.sin(turn * bent), math.cos(turn * bent), z * 2.2), long / 3))
        return way, size
    left = bare([((0.003, 0.010, 0.002), 0.022, 0.043), ((0.001, 0.036, 0.001), 0.015, 0.040)],
                [at_rest(*how) for how in ((-0.032, 0.064, 1.25, 0.0105), (-0.011, 0.080, 1.1, 0.0115), (0.011, 0.084, 0.95, 0.0118), (0.032, 0.076, 0.8, 0.0115))],
                [(0.004, -0.034, 0.022), (0.010, -0.008, 0.043), (0.015, 0.018, 0.052), (0.022, 0.041, 0.050)]).mirror()
    left.faces = left.faces[len(left.faces) // 2:]
    gloves = Part("Gloves", "HandR", 80)
    rounded(gloves, [((-0.002, -0.045, 0), 0.026, 0.034), ((-0.007, -0.014, 0), 0.040, 0.040), ((-0.003, 0.024, 0), 0.030, 0.028)], 7, "Pad")  # reaches far into the cuff, because wrists bend far
    fist(gloves, (0, 0), 0.052, 0.050, "Pad")
    finger(gloves, [(0.016, -0.040, 0.022), (0.046, -0.016, 0.042), (0.053, 0.016, 0.032)], [0.017, 0.0165, 0.0140], 5, "Pad")
    cuff = [[gloves.point(around(add(SHOULDER, ARM, 0.58 + y), (0, 0, 1), OVER_ARM, size, j * math.pi / 4), all_on("ForeArmR")) for j in range(8)]
            for y, size in ((-0.110, 0.056), (-0.052, 0.051), (-0.018, 0.044))]
    gloves.band(cuff[0], cuff[1], "Accent")
    gloves.band(cuff[1], cuff[2], "Pad")
    return [joined("Hands", [right, left], 80), gloves.mirror()]


def shoes():
    part = Part("Shoes", "FootR", 75)
    outline = [(0.020, 0.164), (0.044, 0.126), (0.046, 0.040), (0.036, -0.050), (0.014, -0.078), (-0.014, -0.078), (-0.034, -0.050), (-0.041, 0.040), (-0.038, 0.126), (-0.014, 0.164)]
    previous = None
    for y, size, top, cloth in [(0.0, 0.96, 0, None), (0.027, 1.06, 0, "Sole"), (0.068, 0.94, 0.036, "White"), (0.118, 0.48, 0.11, "Accent")]:
        ring = [part.point((x * size, y, min(z, 0.165 - top) * size if z > 0 else z * size)) for x, z in outline]
        if previous: part.band(previous, ring, cloth)
        else: part.fan(ring, part.point((0, 0, 0.04)), "Sole", (0, -1, 0))
        previous = ring
    return part.mirror()


def pads():
    part = Part("Pads", crease=89)
    axis = unit(sub(ANKLE, KNEE))
    span = [math.radians(a) for a in (-122, -82, -42, 0, 42, 82, 122)]
    previous = None
    rings = [(-0.172, 0.070, 0.090), (-0.155, 0.089, 0.113), (-0.080, 0.093, 0.123), (-0.046, 0.085, 0.112), (-0.005, 0.094, 0.125), (0.038, 0.083, 0.110),
             (0.075, 0.089, 0.111), (0.24, 0.085, 0.104), (0.388, 0.078, 0.100), (0.405, 0.052, 0.066)]  # above, the knee's roll, the shin
    for i, (d, width, depth) in enumerate(rings):
        centre = add(KNEE, axis, d)
        hung = ("KneeR", "ShinR", min(1.0, max(0.35, 0.5 + d * 6)))
        ring = [part.point(add(centre, (math.sin(a) * width, 0, math.cos(a) * depth - (0.004 if abs(a) > 2 else 0))), hung) for a in span]
        if i == 0: part.fan(ring, part.point(add(centre, (0, 0.004, 0.03)), hung), "Pad", (0, 1, 0))
        else: part.band(previous, ring, "Accent" if i == 6 else "Pad", flat("Pad", *(1 - (rings[k][0] - rings[0][0]) / 0.577 for k in (i - 1, i))))
        if i in (3, 5): part.dim.update((p, 0.62) for p in ring)
        previous = ring
    for d in (0.09, 0.20, 0.31):  # straps
        centre = add(KNEE, axis, d)
        rows = [[part.point(add(add(centre, axis, down), (math.sin(a) * 0.086, 0, math.cos(a) * 0.088 - 0.010)), all_on("ShinR")) for a in map(math.radians, (120, 155, 205, 240))] for down in (0, 0.026)]
        part.band(rows[0], rows[1], "Accent", closed=False, outside=(0, 0, -1))
    return part.mirror()


def bat():
    part = Part("Bat", "Bat", 40)
    rounded(part, [((0, -0.135, 0), 0.019, 0.021), ((0, -0.125, 0), 0.0165, 0.018), ((0, 0.19, 0), 0.0165, 0.018)], 6, "Accent", power=2, closed_above=False)
    previous = None
    for y, width, face, edge, spine in [(0.165, 0.016, 0.013, 0.010, 0.018), (0.205, 0.046, 0.017, 0.010, 0.022), (0.235, 0.055, 0.018, 0.012, 0.026), (0.58, 0.056, 0.019, 0.022, 0.046), (0.69, 0.056, 0.019, 0.016, 0.030), (0.727, 0.047, 0.017, 0.012, 0.020), (0.746, 0.027, 0.013, 0.009, 0.012)]:
        ring = [part.point(p) for p in ((-width, y, face), (width, y, face), (width, y, -edge), (0, y, -spine), (-width, y, -edge))]
        if previous: part.band(previous, ring, "Wood")
        previous = ring
    part.fan(previous, part.point((0, 0.751, 0)), "Wood", (0, 1, 0))
    def back(x, y):
        """z just behind the blade. Its back consists of four triangles, which form a ridge on one side and a hollow on the other."""
        up, out = (y - 0.235) / 0.345, abs(x) / 0.0555
        if x > 0: return -min(0.026 + 0.020 * up - 0.014 * out, 0.036 + 0.010 * up - 0.024 * out) - 0.0015
        return -max(0.026 + 0.020 * up - 0.024 * out, 0.026 + 0.010 * up - 0.014 * out) - 0.0015
    for side, columns in ((1, (-0.044, 0.044)), (-1, (0.030, 0, -0.030))):
        rows = [[part.point((x, y, 0.0205 if side > 0 else back(x, y))) for x in columns] for y in (0.27, 0.47)]
        part.band(rows[0], rows[1], "Accent", flat("Sticker", 0, 1), closed=False, outside=(0, 0, side))
    return part


def ball():
    """The ball, with a vertical, slightly oblique seam."""
    part = Part("Ball", "Ball", 80)
    axis = unit((0.55, 0.45, -0.7))
    first = unit(cross(axis, (0, 1, 0)))
    rows = [[part.point(around(tuple(-0.044 * math.cos(a) * n for n in axis), first, cross(axis, first), 0.044 * math.sin(a), j * math.pi / 6)) for j in range(12)]
            for a in (0.5, 0.98, 1.46, 1.68, 2.16, 2.64)]
    for i, (below, above) in enumerate(zip(rows, rows[1:])): part.band(below, above, "Seam" if i == 2 else "Ball")
    part.fan(rows[0], part.point(tuple(-0.044 * n for n in axis)), "Ball", tuple(-n for n in axis))
    part.fan(rows[-1], part.point(tuple(0.044 * n for n in axis)), "Ball", axis)
    return part


# ---- head: all its parts follow one smooth surface

# Height above the neck, half the width, depth in front and behind.
HEAD = [(0.008, 0.040, 0.074, 0.030), (0.022, 0.076, 0.112, 0.062), (0.055, 0.104, 0.132, 0.092), (0.10, 0.126, 0.139, 0.118), (0.155, 0.139, 0.142, 0.138),
        (0.21, 0.139, 0.139, 0.144), (0.262, 0.118, 0.119, 0.124), (0.30, 0.074, 0.075, 0.080), (0.318, 0.022, 0.022, 0.024)]
HEAD_POWER = 2.15
CROWN = 0.262  # above this height, skin is visible only without hair


def head_at(angle, y, out=0.0):
    """A point at the distance `out` from the skin."""
    width, front, back = rounded_curve(HEAD, y)
    x, z = oval(angle, HEAD_POWER)
    place = (x * width, y, z * (front if z > 0 else back))
    if not out: return place
    return add(place, unit((place[0], (y - 0.15) * (1.0 if y > 0.2 else 0.5), place[2])), out)


def face(x, y, out=0.0):
    """A point of the face, or at the distance `out` in front of it."""
    width, front, _ = rounded_curve(HEAD, y)
    share = min(abs(x) / width, 0.98)
    return (x, y, front * (1 - share ** HEAD_POWER) ** (1 / HEAD_POWER) + out)


def skull():
    part, crown, nape = Part("Head", "Head", 80), Part("Bald", "Head", 80), Part("Nape", "Head", 80)
    columns, previous = 20, None
    heights = [y for y, *_ in HEAD]
    for y in sorted(heights + [mix(a, b, 0.5) for a, b in zip(heights[2:], heights[3:])]):
        places = [head_at(j * 2 * math.pi / columns, y) for j in range(columns)]
        on = crown if y > CROWN else part
        ring = [on.point(place) for place in places]
        if previous: on.band(previous, ring, "Skin")
        previous = [crown.point(place) for place in places] if y == CROWN else ring
    crown.fan(previous, crown.point((0, HEAD[-1][0] + 0.002, 0)), "Skin", (0, 1, 0))
    hidden = [f for f in part.faces if all(part.points[p][2] < (0 if part.points[p][1] > 0.209 else -0.035) and part.points[p][1] > 0.09 for p, *_ in f)]  # covered by every hairstyle
    part.faces = [f for f in part.faces if f not in hidden]
    nape.faces = [[(nape.point(part.points[p]), *rest) for p, *rest in f] for f in hidden]
    for f in part.faces:  # red cheeks
        for c, (p, cloth, uv) in enumerate(f):
            x, y, z = part.points[p]
            if z > 0.05 and 0.05 < y < 0.12 and abs(x) > 0.04: f[c] = (p, "Blush", uv)
    for side in (1, -1):  # ears
        rings = [[part.point((side * (0.128 + out), 0.138 + size * 0.036 * math.cos(a), -0.004 + size * 0.024 * math.sin(a) - out * 0.3)) for a in (j * math.pi / 3 for j in range(6))] for out, size in ((-0.004, 1.05), (0.015, 0.86))]
        part.band(rings[0], rings[1], "Skin")
        part.fan(rings[1], part.point((side * 0.150, 0.138, -0.010)), "Blush", (side, 0, 0.2))
    # nose
    ring = [part.point(face(0.021 * math.sin(a), 0.112 + 0.027 * math.cos(a) - (0.004 if math.cos(a) < 0 else 0), -0.004)) for a in (j * math.pi / 4 for j in range(8))]
    tip = [part.point((0.0145 * math.sin(a), 0.106 + 0.016 * math.cos(a), 0.162 + 0.004 * -math.cos(a))) for a in (j * math.pi / 4 for j in range(8))]
    part.band(ring, tip, "Skin")
    part.fan(tip, part.point((0, 0.104, 0.170)), "Skin", (0, 0, 1))
    return part, crown, nape


EYE_X, EYE_Y = 0.049, 0.160


def eyes():
    """Eyes, which look slightly towards the nose. Their centres belong to the bone "Gaze", which moves the pupils."""
    part = Part("Eyes", "Head", 89)
    (left, bottom), (right, top) = FLAT["Eye"]
    wide, high, count = 0.0280, 0.0315, 16
    for side in (1, -1):
        def corner(x, y):
            """A point of the eye, relative to its centre, in half widths and half heights."""
            aside = (x + side * 0.11) * 0.84
            return (part.point(face(side * EYE_X + x * wide, EYE_Y + y * high, 0.003), all_on("Eye")), "White", (mix(left, right, 0.5 - aside / 2), mix(bottom, top, 0.5 + y * 0.42)))
        ring = [corner(math.sin(a), math.cos(a)) for a in (j * 2 * math.pi / count for j in range(count))]
        middle = corner(0, 0)
        part.hung[middle[0]] = all_on("Gaze")
        part.turn_out([[a, middle, b] for a, b in zip(ring, ring[1:] + ring[:1])], (0, 0, 1))
    return part


def lids(drop, slope):
    """Eyelids, which close by moving their edges. `drop`: how far down, in half heights of the eye. `slope`: how much lower they are at the nose."""
    part = Part("Lids", "Head", 89)
    for side in (1, -1):
        top, edge = [], []
        for j in range(7):
            t = j / 6 * 2 - 1
            x = EYE_X + t * 0.0300
            high = EYE_Y + 0.0345 * math.sqrt(max(0.0, 1 - t * t * 0.92))
            low = min(EYE_Y + 0.0305 * (1 - drop) + slope * t * 0.010 + 0.004 * (1 - t * t), high)
            top.append(part.point(face(side * x, high, 0.0015)))
            edge.append(part.point(face(side * x, low, 0.0075), all_on("Lid")))
            part.dim[edge[-1]] = 0.72
            for p, y in ((top[-1], high), (edge[-1], low)):  # closed lids, too, have the same shading as the skin around them
                z = [face(side * x + dx, y + dy)[2] for dx, dy in ((0.004, 0), (-0.004, 0), (0, 0.004), (0, -0.004))]
                part.told[p] = unit((z[1] - z[0], z[3] - z[2], 0.008))
        part.band(edge, top, "Skin", closed=False, outside=(0, 0, 1))
        lash = [part.point(add(part.points[p], (0, -0.0056, -0.0006)), all_on("Lash")) for p in edge]
        part.band(lash, edge, "Dark", closed=False, outside=(0, 0, 1))
    return part


def brows(slope, thick=0.011, arch=0.006, up=0.0, doubts=0.0):
    """Eyebrows. `doubts`: how much higher the left eyebrow is."""
    part = Part("Brows", "Head", 89)
    for side in (1, -1):
        rows = [[], []]
        for j in range(5):
            t = j / 4 * 2 - 1
            y = 0.2035 + up + (doubts if side < 0 else 0) + slope * t * 0.012 + arch * (1 - t * t)
            for row, off in enumerate((-1, 1)):
                rows[row].append(part.point(face(side * (EYE_X + t * 0.033), y + off * thick / 2 * (1 - 0.45 * max(t, 0)), 0.0065)))
        part.band(rows[0], rows[1], "Brow", closed=False, outside=(0, 0, 1))
    return part


def mouth(width, up, thick, open_by=0.0, aside=0.0, wide=False):
    part = Part("Mouth", "Head", 89)
    def row(off, out):
        points = []
        for j in range(7):
            t = j / 6 * 2 - 1
            y = 0.060 + up * t * t + aside * t * 0.6 + off * (1 - t * t) + (thick * 0.22 if off > 0 else -thick * 0.22 if off < 0 else 0)
            points.append(part.point(face(t * width, y, out)))
        return points
    if open_by:
        rows = [row(-open_by - 0.004, 0.002), row(0.006, 0.002)]
        if open_by > 0.03: rows.insert(1, row(-open_by * 0.55, 0.003))  # otherwise, the chin would cover the middle of a wide-open mouth
        if wide: part.dim.update((p, 0.45) for p in range(len(part.points)))  # the inside of the mouth
        for below, above in zip(rows, rows[1:]): part.band(below, above, "Lips", closed=False, outside=(0, 0, 1))
        part.band(row(-open_by * (0.28 if wide else 0.55), 0.004), row(0.0015, 0.004), "White", closed=False, outside=(0, 0, 1))
    else:
        part.band(row(-thick, 0.002), row(thick, 0.002), "Lips", closed=False, outside=(0, 0, 1))
    return part


def over_skull(part, cloth, line, out, rows=8, columns=18, top=0.318, is_open=False):
    """Covers the skull above a line: `line` returns its height by angle, 0 in front. `out`: thickness, by the row (0 at the line, nearly 1 at the top) and the angle."""
    angles = [j * 2 * math.pi / columns for j in range(columns)]
    previous = None
    for i in range(rows):
        t = i / rows
        ring = [part.point(head_at(a, mix(line(from_front(a)), top, math.sin(t * math.pi / 2)), out(t, from_front(a)))) for a in angles]
        if previous: part.band(previous, ring, cloth)
        previous = ring
    if not is_open: part.fan(previous, part.point((0, max(part.points[p][1] for p in previous) + 0.003, 0)), cloth, (0, 1, 0))
    return part


def in_locks(part, tips, ragged=0.012, hangs=0.105, full=1.0):
    """Hair in locks, with a furrow between them. `tips`: angle and height of each tip. The hair hangs freely below the height `hangs`, and leaves room for a headband."""
    tips = [(a, max(y, 0.222 if 9 < abs(a) < 34 else 0.206) if abs(a) < 47 else y) for a, y in tips]  # above the eyebrows, the hair ends higher: otherwise, only the ends of the eyebrows would be visible
    columns = []
    for (a, y), (after, low) in zip(tips, tips[1:] + tips[:1]):
        gap = max(y, low) + (0.011 if max(y, low) > 0.17 else ragged)
        columns += [(math.radians(a), y, False), (math.radians(a - (a - after) % 360 / 2), gap, True)]
    # Depth of each furrow, the locks in front of the band, and the column of the parting. They are irregular, because regular hair would look like a
    # ribbed cap.
    deep = [(1, 0.25, 0.7, 0.1, 0.9, 0.35, 0.6)[j // 2 % 7] for j in range(len(columns))]
    over = [not is_furrow and (28 < math.degrees(a) < 50 or -65 < math.degrees(a) < -50) for a, _, is_furrow in columns]
    parting = min(range(0, len(columns), 2), key=lambda j: abs(columns[j][0] + 0.35))
    previous = None
    # For each row of points: height (share of the way from a tip to the band, then from the band to the crown), thickness, light in a furrow.
    for low, high, out, light in ((0, 0, 0.012, 0.42), (0.35, 0, 0.026, 0.50), (0.75, 0, 0.024, 0.55), (1, 0, 0.0105, 0.55), (1, 0.30, 0.0115, 0.55)):
        ring = []
        for j, (a, tip, is_furrow) in enumerate(columns):
            band = headband(a)
            y = mix(mix(tip, band, low), 0.318, high)
            free = max(0.0, hangs - y)
            away = mix(0.0105, out, min(1, (band - tip) / 0.10)) if low < 1 else 0.022 if over[j] else out
            ring.append(part.point(add(head_at(a, y + free, away + 0.14 * min(free, 0.1) - (min(0.009, away - 0.004) if is_furrow else 0)), (0, -free, 0))))
            if is_furrow: part.dim[ring[-1]] = mix(1, light, 0.4 + 0.6 * deep[j]) if high else light
        if previous: part.band(previous, ring, "Hair")
        previous = ring
    # Above the band: broad locks, which fall from the parting to both sides, and a few tufts.
    top, foot = 0.350 + 0.020 * full, [head_at(a, mix(headband(a), 0.318, 0.30), 0.0115) for a, *_ in columns]
    def dome(rise, every):
        wide, high, made = (1 + 0.07 * full) * math.cos(math.radians(rise)), math.sin(math.radians(rise)), []
        for j in range(0, len(columns), every):
            x, y, z = foot[j]
            centre = (-0.040 * high, min(0.055, max(-0.030, z)) * high)
            # Further up, every other lock disappears between its neighbours, so that broad locks remain. Some of these locks stand up.
            lock = j // 2
            sinks = 0.8 * deep[j] if columns[j][2] else 1.2 if j == parting else min(1, 1.5 * high) if lock % 2 else 0
            rises = 0 if sinks else full * (0.005, 0.013, 0.008)[lock // 2 % 3]
            place = (centre[0] + (x - centre[0]) * wide, mix(y, top, high), centre[1] + (z - centre[1]) * wide)
            made.append(part.point(add(place, unit((x * wide, 0.13 * high, z * wide)), (rises - 0.009 * full * sinks) * (1 if rise < 60 else 0.45))))  # locks rise less at the top, where they would look like thorns
            part.dim[made[-1]] = mix(1, 0.5, min(1, sinks))
        return made
    first, ring, half = len(part.faces), dome(22, 1), dome(48, 2)  # only locks reach the crown
    part.band(previous, ring, "Hair")
    count, made = len(half), []
    for k, on in enumerate(half):
        lock, furrow, after, beyond = ring[2 * k], ring[2 * k + 1], half[(k + 1) % count], ring[(2 * k + 2) % (2 * count)]
        made += [[(p, "Hair", WHITE) for p in three] for three in ((lock, on, furrow), (furrow, on, after), (furrow, after, beyond))]
    part.turn_out(made)
    last = dome(74, 2)
    part.band(half, last, "Hair")
    part.fan(last, part.point((-0.040, top - 0.004, 0.012)), "Hair", (0, 1, 0))
    # Strands follow the locks. The piece of the image that shows hair is repeated, alternately mirrored.
    (left, bottom), (right, upper) = FLAT["Hair"]
    across = {p: 1 - abs(j * (2 if row in (half, last) else 1) / 2 % 2 - 1) for row in (previous, ring, half, last) for j, p in enumerate(row)}
    for face in part.faces[first:]: face[:] = [(p, cloth, (mix(left, right, across.get(p, 0.5)), mix(bottom, upper, min(1, (part.points[p][1] + 0.1) / 0.48)))) for p, cloth, _ in face]
    inside = [j for j, (_, tip, _) in enumerate(columns) if tip < hangs]  # visible behind the neck
    if not inside: return
    rows = [[part.point((x * 0.97, y, z * 0.97)) for x, y, z in (part.points[row * len(columns) + j] for j in inside)] for row in (0, 2)]
    part.dim.update((p, 0.45) for p in rows[0] + rows[1])
    first = len(part.faces)
    part.band(rows[0], rows[1], "Hair", closed=False)
    part.faces[first:] = [face[::-1] for face in part.faces[first:]]


def lashes():
    """A single smooth shape: separate hairs would look like thorns."""
    part = Part("Lashes", "Head", 89)
    for side in (1, -1):
        corners = [part.point(face(side * x, y, 0.0085)) for x, y in ((0.0690, 0.1765), (0.0780, 0.1665), (0.0870, 0.1730), (0.0920, 0.1845))]
        part.turn_out([[(corners[i], "Dark", WHITE) for i in three] for three in ((0, 1, 2), (0, 2, 3))], (0, 0, 1))
    return part


def moods():
    """All facial expressions, each with eyelids, eyebrows and mouth."""
    faces = {"Calm": (lids(0.36, -0.1), brows(-0.10, 0.011, 0.009), mouth(0.045, 0.021, 0.0056)),
             "Merry": (lids(0.18, -0.25), brows(-0.20, 0.011, 0.011, 0.001), mouth(0.050, 0.022, 0.0055, 0.025)),
             "Keen": (lids(0.42, 0.45), brows(0.55, 0.012, 0.006), mouth(0.037, 0.012, 0.0048, aside=0.007)),
             "Sly": (lids(0.42, 0.3), brows(0.30, 0.011, 0.011, doubts=0.013), mouth(0.040, 0.013, 0.0052, aside=0.014)),
             "Proud": (lids(0.40, 0.0), brows(-0.10, 0.010, 0.012), mouth(0.042, 0.018, 0.0052, aside=0.004)),
             # Expressions that only animations use.
             "Glad": (lids(0.22, -0.35), brows(-0.15, 0.010, 0.013, 0.001), mouth(0.056, 0.026, 0.006, 0.034)),
             "Roar": (lids(0.30, 0.1), brows(0.30, 0.012, 0.012, 0.002), mouth(0.046, 0.014, 0.006, 0.035, wide=True)),
             "Rueful": (lids(0.34, -0.45), brows(-0.85, 0.011, 0.004, 0.004), mouth(0.036, -0.005, 0.0055, aside=0.014)),
             "Sorry": (lids(0.40, -0.55), brows(-1.0, 0.011, 0.002, 0.004), mouth(0.032, -0.013, 0.0050, aside=0.005))}
    return [joined(f"Mood {name}", parts, 89) for name, parts in faces.items()]


def joined(name, parts, crease):
    whole = Part(name, parts[0].own, crease)
    for part in parts:
        first = len(whole.points)
        whole.points += part.points
        whole.hung += part.hung
        whole.dim.update((p + first, share) for p, share in part.dim.items())
        whole.told.update((p + first, normal) for p, normal in part.told.items())
        whole.faces += [[(p + first, cloth, uv) for p, cloth, uv in face] for face in part.faces]
    return whole


def by_angle(*pairs):
    points = [(math.radians(a), value) for a, value in pairs]
    return lambda a: curve(points, a)[0]


def blob(part, centre, size, cloth, columns, rows):
    """A ball or an egg."""
    rings = []
    for i in range(1, rows):
        a = i * math.pi / rows
        rings.append([part.point((centre[0] + size[0] * math.sin(a) * math.sin(j * 2 * math.pi / columns), centre[1] - size[1] * math.cos(a), centre[2] + size[2] * math.sin(a) * math.cos(j * 2 * math.pi / columns))) for j in range(columns)])
    for below, above in zip(rings, rings[1:]): part.band(below, above, cloth)
    part.fan(rings[0], part.point((centre[0], centre[1] - size[1], centre[2])), cloth, (0, -1, 0))
    part.fan(rings[-1], part.point((centre[0], centre[1] + size[1], centre[2])), cloth, (0, 1, 0))


def headband(a): return 0.193 + 0.033 * math.cos(a)  # its lower edge
SHORT = by_angle((0, 0.246), (35, 0.238), (62, 0.205), (78, 0.130), (95, 0.150), (110, 0.085), (180, 0.050))


def hairs(covered):
    """All hairstyles. `covered`: only the part that is visible below a hat."""
    parts = []
    def new(name, crease=70):
        parts.append(Part(name.replace("Hair", "Covered") if covered else name, "Head", crease))
        return parts[-1]
    def shell(part, line, out=None, rows=8):
        """Short hair above a line. `out` and `rows` have no effect below a hat."""
        if not covered: return over_skull(part, "Hair", line, out, rows)
        def side(a): return max(line(a + 0.34 * math.sin(2 * a)), min(line(a), 0.115))  # whiskers in front of the ears; without them, the cricketer would look bald. They end on the skin
        over_skull(part, "Hair", lambda a: min(side(a), 0.215), lambda t, a: mix(0.010, 0.024, min(1, max(0, 0.205 - side(a)) / 0.10)) * (1 - 0.4 * t if t else 0.2), 3, 18, top=0.23, is_open=True)
        part.dim.update((p, 0.68) for p in range(1, len(part.points), 2))  # strands, because from behind, this is the only hair visible below a hat
        return part
    def combed(part): part.dim.update((p, 0.62) for p in range(1, len(part.points), 2))  # every other column is a furrow
    def thick(t): return 0.003 + 0.006 * min(1, t * 4) + 0.100 * max(0, t - 0.30) * (1 - t)  # thicker above a headband
    short = new("Hair Short")
    if covered: shell(short, SHORT)
    else: in_locks(short, [(28, 0.218), (11, 0.208), (-7, 0.214), (-24, 0.203), (-42, 0.206), (-60, 0.180), (-76, 0.122), (-96, 0.176), (-116, 0.080), (-150, 0.056), (150, 0.056), (116, 0.080), (96, 0.176), (76, 0.122), (60, 0.186), (46, 0.206)], hangs=0)
    quiff = shell(new("Hair Quiff"), SHORT, lambda t, a: thick(t) + 0.100 * t * (1 - t) * max(0, math.cos(a)), 7)
    if not covered:  # swept up to one side
        previous = None
        for x, y, z, high, deep in ((0.108, 0.252, 0.070, 0.014, 0.020), (0.070, 0.276, 0.078, 0.036, 0.046), (0.010, 0.300, 0.082, 0.050, 0.058), (-0.052, 0.320, 0.072, 0.054, 0.060), (-0.100, 0.322, 0.050, 0.036, 0.044)):
            ring = [quiff.point((x, y + high * math.cos(a), z + deep * math.sin(a))) for a in (j * math.pi / 4 for j in range(8))]
            if previous: quiff.band(previous, ring, "Hair")
            previous = ring
        quiff.fan(previous, quiff.point((-0.122, 0.330, 0.040)), "Hair", (-1, 0, 0))
        combed(quiff)
    spikes = shell(new("Hair Spikes", 89), SHORT, lambda t, a: thick(t), 4)
    if not covered:
        for turn, y, size in [(j * 0.9, 0.272, 0.040) for j in range(-2, 3)] + [(j * 1.3 + 0.65, 0.300, 0.052) for j in range(-1, 1)] + [(math.pi, 0.290, 0.052)]:
            middle = head_at(turn, y)
            up = unit((middle[0], 0.13, middle[2] - 0.02))
            aside = unit(cross(up, (0, 0, 1)))
            # The spikes lean to one side and bend in the middle; otherwise, they would look like stones.
            rows = [[spikes.point(around(add(middle, place), aside, cross(up, aside), far, a)) for a in (j * 2 * math.pi / 5 for j in range(5))]
                    for place, far in (((0, 0, 0), size), (add((-0.004, 0, 0), up, 0.042), size * 0.66))]
            spikes.band(rows[0], rows[1], "Hair")
            spikes.fan(rows[1], spikes.point(add(add(middle, up, 0.080), (-0.026, 0, -0.012))), "Hair", up)
    afro = new("Hair Afro", 89)
    if covered: shell(afro, SHORT)
    else:  # curls everywhere, each with six hollows around it
        over_skull(afro, "Hair", SHORT, lambda t, a: 0.006 + 0.056 * min(1, t * 3.0 + 0.25 * (a > 1.3)), rows=8, columns=30)
        for p, (x, y, z) in enumerate(afro.points[30:-1], 30):
            if (p // 30 + p) % 3:
                afro.points[p] = add((x, y, z), unit((x, y - 0.15, z)), -0.016)
                afro.dim[p] = 0.62
        afro.dim[len(afro.points) - 1] = 0.7
    curls = new("Hair Curls")
    if covered: shell(curls, by_angle((0, 0.236), (60, 0.200), (80, 0.115), (120, 0.040), (180, 0.005)))
    else: in_locks(curls, [(a, 0.212 if abs(a) < 50 else 0.150 if abs(a) < 70 else 0.060 if abs(a) < 115 else 0.030) for a in range(168, -180, -24)], 0.008, 0.08, 1.5)
    long = new("Hair Long")
    if covered: shell(long, by_angle((0, 0.250), (30, 0.240), (62, 0.170), (80, 0.060), (110, 0.020), (180, 0.0)))
    else: in_locks(long, [(30, 0.210), (4, 0.222), (-20, 0.212), (-42, 0.198), (-62, 0.110), (-78, -0.030), (-100, -0.050), (-125, -0.050), (-155, -0.040), (155, -0.040), (125, -0.050), (100, -0.050), (78, -0.030), (60, 0.120)])
    rounded(long, [((0, -0.115, -0.124), 0.040, 0.014), ((0, -0.04, -0.120), 0.098, 0.038), ((0, 0.06, -0.095), 0.126, 0.052), ((0, 0.13, -0.08), 0.120, 0.055)], 8, "Hair", closed_above=False)
    bob = new("Hair Bob")
    if covered: shell(bob, by_angle((0, 0.222), (28, 0.220), (52, 0.150), (66, 0.045), (110, 0.030), (180, 0.020)))
    else: in_locks(bob, [(14, 0.208), (-12, 0.204), (-34, 0.196), (-55, 0.160), (-72, 0.036), (-94, 0.004), (-122, -0.006), (-150, -0.010), (180, -0.010),
                         (150, -0.010), (122, -0.006), (94, 0.004), (72, 0.036), (55, 0.160), (36, 0.200)], 0.028)
    tail = new("Hair Tail")
    if covered: shell(tail, SHORT)
    else: in_locks(tail, [(32, 0.214), (12, 0.222), (-10, 0.212), (-33, 0.200), (-55, 0.166), (-74, 0.070), (-96, 0.176), (-126, 0.080), (180, 0.056), (126, 0.080), (96, 0.176), (74, 0.070), (55, 0.180)], hangs=0)
    if not covered:  # high up and at the cricketer's left side: visible from the front, and away from the ball
        rounded(tail, [((-0.150, -0.100, -0.130), 0.010, 0.010), ((-0.166, -0.030, -0.140), 0.034, 0.030), ((-0.184, 0.090, -0.145), 0.048, 0.040), ((-0.172, 0.220, -0.145), 0.054, 0.046),
                       ((-0.128, 0.325, -0.135), 0.056, 0.046), ((-0.072, 0.376, -0.115), 0.044, 0.038)], 7, "Hair")
        blob(tail, (-0.036, 0.345, -0.080), (0.040, 0.026, 0.036), "Accent", 6, 3)
    else:
        rounded(tail, [((0, -0.10, -0.205), 0.012, 0.012), ((0, -0.045, -0.212), 0.036, 0.030), ((0, 0.04, -0.200), 0.042, 0.034), ((0, 0.095, -0.172), 0.026, 0.022)], 8, "Hair")
        blob(tail, (0, 0.112, -0.152), (0.024, 0.016, 0.022), "Accent", 6, 3)
    bun = new("Hair Bun")
    shell(bun, SHORT, lambda t, a: thick(t), 7)
    if not covered: combed(bun)
    blob(bun, (0, 0.085, -0.168) if covered else (0, 0.344, -0.030), (0.062, 0.050, 0.058), "Hair", 8, 4)
    braid = new("Hair Braid", 89)
    if covered: shell(braid, by_angle((0, 0.246), (35, 0.230), (62, 0.180), (80, 0.080), (110, 0.040), (180, 0.030)))
    else: in_locks(braid, [(30, 0.216), (8, 0.214), (-14, 0.206), (-36, 0.196), (-58, 0.160), (-76, 0.080), (-100, 0.050), (-140, 0.036), (180, 0.030), (140, 0.036), (100, 0.050), (76, 0.080), (56, 0.180)], hangs=0)
    # The braid ends at the shoulder. When the cricketer leans back, a longer braid would pass through the shirt and be visible on the chest.
    for i in range(4): blob(braid, (0.116 + 0.006 * i, 0.050 - i * 0.031, -0.032 + i * 0.014), (0.027 - i * 0.002, 0.024, 0.027 - i * 0.002), "Hair", 5, 3)
    blob(braid, (0.138, -0.066, 0.016), (0.015, 0.014, 0.015), "Accent", 5, 3)
    return parts


def beards():
    parts = []
    def patch(name, span, high, out, columns):
        """A beard from the chin up to the line `high`, which returns its height by angle."""
        part, rows = Part(name, "Head", 80), 3
        angles = [mix(-span, span, j / (columns - 1)) for j in range(columns)]
        previous = None
        for i in range(rows + 1):
            t = i / rows
            ring = []
            for a in angles:
                y = mix(0.009, high(abs(a)), t)
                edge = min(1.0, 4 * (span - abs(a)) / span) * (1 if 0 < i < rows else 0.15)
                ring.append(part.point(head_at(a, y, 0.0015 + out * edge)))
            if previous: part.band(previous, ring, "Hair", closed=False, outside=(0, 0, 1))
            previous = ring
        return part
    rad = math.radians
    full = patch("Beard Full", rad(88), by_angle((0, 0.040), (14, 0.044), (24, 0.088), (50, 0.090), (88, 0.140)), 0.020, 11)
    parts.append(full)
    long = patch("Beard Long", rad(88), by_angle((0, 0.040), (14, 0.044), (24, 0.090), (50, 0.095), (88, 0.150)), 0.026, 11)
    rounded(long, [((0, -0.066, 0.098), 0.018, 0.014), ((0, -0.030, 0.094), 0.054, 0.042), ((0, 0.034, 0.072), 0.086, 0.076)], 6, "Hair", power=2, closed_above=False)
    parts.append(long)
    parts.append(patch("Beard Goatee", rad(22), by_angle((0, 0.038), (22, 0.046)), 0.016, 5))
    def whiskers(name, width, thick, droop):
        part = Part(name, "Head", 89)
        rows = [[], []]
        for j in range(7):
            t = j / 6 * 2 - 1
            y = 0.0830 - droop * t * t
            for row, off in enumerate((-1, 1)):
                rows[row].append(part.point(face(t * width, y + off * thick * (1 - 0.8 * t * t), 0.010 if abs(t) < 0.9 else 0.004)))
        part.band(rows[0], rows[1], "Hair", closed=False, outside=(0, 0, 1))
        return part
    parts.append(whiskers("Moustache", 0.044, 0.0085, 0.006))
    parts.append(whiskers("Moustache Curled", 0.062, 0.0095, -0.012))
    return parts


def headgear():
    parts = []
    def new(name, crease=55):
        parts.append(Part(name, "Head", crease))
        return parts[-1]

    def peak(part, y, reach, width, drop, out=0.020, turn=0.0):
        """A curved peak in front, or with `turn` to the cricketer's right, visible from above and below."""
        inner, outer = [], []
        for j in range(7):
            a = mix(-width, width, j / 6)
            base = head_at(a + turn, y, out)
            inner.append(part.point(base))
            fore = reach * math.cos(a / width * math.pi / 2 * 0.92) ** 0.6
            outer.append(part.point((base[0] * (1.06 if not turn else 1) + fore * math.sin(turn), y - drop * fore / reach - 0.006 * abs(a / width), base[2] + fore * math.cos(turn))))
        part.band(inner, outer, "Peak", closed=False, outside=(0, 1, 0))
        under = [part.point(add(part.points[p], (0, -0.007, 0))) for p in inner], [part.point(add(part.points[p], (0, -0.007, 0))) for p in outer]
        part.band(under[0], under[1], "Dark", closed=False, outside=(0, -1, 0))
        part.band(under[1], outer, "Peak", closed=False, outside=(0, 0, 1))

    def stripe(part, cloth, out, half, front, back, high):
        """A strip across the top of the head, from front to back."""
        rows, steps = [[], []], 4
        for i in range(steps * 2 + 1):
            t = i / (steps * 2)
            a = 0.0 if t < 0.5 else math.pi
            low = front if t < 0.5 else back
            y = low + (high - low) * math.sin((1 - abs(2 * t - 1)) * math.pi / 2)
            place = head_at(a, y, out) if i != steps else (0, 0.318 + out, 0)
            for row, x in enumerate((-half, half)): rows[row].append(part.point((x, place[1], place[2])))
        part.band(rows[0], rows[1], cloth, closed=False, outside=(0, 1, 0))

    def knot(part, y):
        """A knot with two ends, which is visible while the cricketer bats, because the camera is behind him."""
        middle = head_at(math.pi, y, 0.020)
        blob(part, middle, (0.028, 0.022, 0.018), "Accent", 4, 2)
        for side, low in ((1, 0.095), (-1, 0.125)): # not lower than the head, or its end would be visible beside the neck from the front
            corners = [part.point(add(middle, place)) for place in ((side * 0.004, 0.004, 0), (side * 0.018, -0.012, -0.004), (side * 0.084, -low * 0.86, -0.034), (side * 0.036, -low, -0.046))]
            for outside in (-1, 1): part.turn_out([[(corners[i], "Accent", WHITE) for i in three] for three in ((0, 1, 2), (0, 2, 3))], (0, 0, outside))

    helmet = new("Helmet")
    over_skull(helmet, "Hat", by_angle((0, 0.216), (40, 0.212), (62, 0.190), (74, 0.082), (112, 0.070), (135, 0.085), (180, 0.075)), lambda t, a: 0.026 + 0.008 * min(1, t * 2), rows=6)
    peak(helmet, 0.222, 0.060, math.radians(62), 0.012, 0.028)
    stripe(helmet, "Peak", 0.0405, 0.022, 0.232, 0.105, 0.314)
    rows = [[helmet.point(head_at(math.pi + a, y + 0.004 * abs(a), 0.037)) for a in (-0.8, -0.4, 0, 0.4, 0.8)] for y in (0.076, 0.104)]
    helmet.band(rows[0], rows[1], "Peak", closed=False, outside=(0, 0, -1))
    # The grille leaves eyes and mouth visible. Its bars end at the helmet's edge, or they would show through its other side. Their upper edges are lit.
    for middle, end in ((0.121, 0.118), (0.087, 0.108), (0.030, 0.098)):
        rows = [[], [], []]
        for j in range(9):
            t = j / 4 - 1
            y = mix(middle, end, abs(t) ** 2.4)
            base = head_at(1.32 * t, mix(0.100, y, 0.6), mix(0.042, 0.024, abs(t) ** 1.5))  # close to the cheeks, or the bar would stick out at the sides
            for row, (up, out) in zip(rows, ((-0.0042, 0.996), (0.0012, 1.02), (0.0042, 0.996))): row.append(helmet.point((base[0] * out, y + up, base[2] * out)))
        helmet.dim.update((p, 0.55) for p in rows[0])
        for below, above in zip(rows, rows[1:]): helmet.band(below, above, "Steel", closed=False, outside=(0, 0, 1))
    for side in (1, -1): painted(helmet, [(0.020 * math.sin(a), 0.112 + 0.020 * math.cos(a)) for a in (j * math.pi / 3 for j in range(6))], "Steel", lambda z, y: head_at(side * (1.52 - z * 7), y, 0.030), (side, 0, 0))

    for name, turn in (("Cap", 0), ("Cap Turned", 1.1)):
        cap = new(name)
        over_skull(cap, "Hat", by_angle((0, 0.218), (90, 0.200), (180, 0.172)), lambda t, a: 0.019 + 0.010 * min(1, t * 3))
        peak(cap, 0.212 if turn else 0.219, 0.078, math.radians(58), 0.026, turn=turn)
        blob(cap, (0, 0.340, 0), (0.014, 0.008, 0.014), "Peak", 6, 3)
        # opposite the peak, hair is visible above a strap
        gap = [[cap.point(head_at(math.pi + turn + a, 0.196 + up * 0.044 * math.sqrt(1 - (a / 0.44) ** 2), 0.0315)) for a in (-0.42, -0.21, 0, 0.21, 0.42)] for up in (0, 1)]
        cap.band(gap[0], gap[1], "Hair", closed=False, outside=(-math.sin(turn), 0, -math.cos(turn)))
        painted(cap, [(0.022 * math.sin(a) - 0.05 * turn, 0.252 + 0.019 * math.cos(a)) for a in (j * math.pi / 3 for j in range(6))], "Peak", lambda x, y: face(x, y, 0.034), (0, 0, 1))

    circle = [j * 2 * math.pi / 24 for j in range(24)]
    def rim(a): return by_angle((0, 0.216), (90, 0.198), (180, 0.180))(from_front(a))
    def brim(part, above, below):
        """A brim without a gap to the crown, through which eyebrows would be visible. Returns its inner ring."""
        rings = []
        for out, drop in ((0.030, -0.006), (0.088, 0.026), (0.030, 0.010)):
            rings.append([])
            for a in circle:
                base = head_at(a, rim(a))
                wave = -0.020 * math.cos(2 * a) if out > 0.05 else 0  # bent up in front, or the brim would hide the eyes
                rings[-1].append(part.point(add(add(base, unit((base[0], 0, base[2])), out), (0, -drop - wave, 0))))
        part.band(rings[0], rings[1], above, outside=(0, 1, 0))
        part.band(rings[1], rings[2], below, outside=(0, -1, 0))
        lining = [part.point(head_at(a, rim(a) + 0.008, -0.004)) for a in circle]  # without a lining, the hat would be transparent from below
        part.dim.update((p, 0.4) for p in lining)
        part.band(rings[2], lining, below, outside=(0, -1, 0))
        return rings[0]

    hat = new("Hat")
    over_skull(hat, "Accent", by_angle((0, 0.214), (90, 0.196), (180, 0.178)), lambda t, a: 0.018 + 0.016 * min(1, t * 2), rows=5)
    brim(hat, "Accent", "Hat")
    ribbon = [[hat.point(head_at(a, rim(a) + up, out)) for a in circle] for up, out in ((0.010, 0.0235), (0.032, 0.0285))]
    hat.band(ribbon[0], ribbon[1], "Trim")

    pointed = new("Pointed Hat")
    previous = brim(pointed, "Hat", "Peak")
    for centre, width, cloth in (((0, 0.250, 0), 0.152, "Accent"), ((0, 0.304, -0.010), 0.104, "Hat"), ((0.020, 0.352, -0.025), 0.062, "Hat"), ((0.064, 0.376, -0.045), 0.034, "Hat")):
        ring = [pointed.point(add(centre, (math.sin(a) * width, 0, math.cos(a) * width))) for a in circle]
        pointed.band(previous, ring, cloth)
        previous = ring
    pointed.fan(previous, pointed.point((0.130, 0.350, -0.060)), "Hat")

    # Layers of the turban, which cross above the forehead, with dark lines between them. Heights: in front, diagonally, at the side, behind.
    turban, previous = new("Turban", 89), None
    for front, aside, beside, behind, out, light in ((0.220, 0.204, 0.186, 0.112, 0.012, 1), (0.238, 0.218, 0.200, 0.130, 0.037, 1), (0.276, 0.248, 0.222, 0.164, 0.042, 1), (0.282, 0.254, 0.228, 0.172, 0.031, 0.5),
                                                     (0.290, 0.264, 0.240, 0.188, 0.047, 1), (0.306, 0.290, 0.268, 0.224, 0.050, 1), (0.308, 0.294, 0.274, 0.232, 0.039, 0.5), (0.313, 0.302, 0.286, 0.250, 0.055, 1)):
        line = by_angle((0, front), (45, aside), (90, beside), (180, behind))
        ring = [turban.point(head_at(a, line(from_front(a)), out)) for a in (j * 2 * math.pi / 24 for j in range(24))]
        turban.dim.update((p, light) for p in ring)
        if previous: turban.band(previous, ring, "Accent")
        previous = ring
    turban.fan(previous, turban.point((0, 0.372, -0.01)), "Accent", (0, 1, 0))

    bandana = new("Bandana")
    over_skull(bandana, "Accent", by_angle((0, 0.222), (90, 0.196), (180, 0.110)), lambda t, a: 0.025 if 0 < t < 0.2 else 0.018 + 0.004 * min(1, t * 3))  # a rolled edge
    knot(bandana, 0.125)
    band = new("Headband")
    rows = [[band.point(head_at(a, headband(a) + up, 0.0135)) for a in (j * 2 * math.pi / 24 for j in range(24))] for up in (0, 0.030)]
    band.band(rows[0], rows[1], "Accent")
    knot(band, 0.175)
    return parts


def crests():
    """Ornaments on the headgear, by which some cricketers are easy to recognise."""
    parts = []
    def new(name, crease=20):
        parts.append(Part(name, "Head", crease))
        return parts[-1]
    def place(x, y, out=0.0): return (x, 0.246 + y, 0.160 + out - 0.35 * y - 2.5 * x * x)
    def badge(name, outline):
        part = new(name)
        part.fan([part.point(place(x, y)) for x, y in outline], part.point(place(0, 0, 0.016)), "Trim", (0, 0, 1))
    def on_circle(a, far): return (far * math.sin(a), far * math.cos(a))
    def rays(count, far, near): return [on_circle(j * math.pi / count, near if j % 2 else far) for j in range(count * 2)]
    badge("Star", rays(5, 0.038, 0.017))
    badge("Sun", rays(9, 0.038, 0.024))
    badge("Jewel", [(0, 0.032), (0.024, 0.010), (0.015, -0.024), (-0.015, -0.024), (-0.024, 0.010)])
    badge("Heart", [(0, 0.016), (0.014, 0.030), (0.032, 0.020), (0.030, -0.002), (0, -0.034), (-0.030, -0.002), (-0.032, 0.020), (-0.014, 0.030)])
    bolt = new("Bolt")
    for corners in (((0.020, 0.050), (-0.027, -0.008), (0.012, 0.005)), ((-0.020, -0.050), (0.027, 0.008), (-0.012, -0.005))):
        bolt.turn_out([[(bolt.point(place(x, y, 0.006)), "Trim", WHITE) for x, y in corners]], (0, 0, 1))
    moon = new("Moon")
    arcs = [[moon.point(place(*on_circle(a - 0.9, 0.038 * (1 - thick * math.cos(a * 0.62))), 0.006)) for a in (j / 2 for j in range(-5, 6))] for thick in (0.62, 0)]
    moon.band(arcs[0], arcs[1], "Trim", closed=False, outside=(0, 0, 1))
    goggles = new("Goggles", 40)
    for side in (1, -1):
        rings = [[goggles.point(place(side * 0.046 + size * math.sin(a), 0.010 + size * 0.86 * math.cos(a), out)) for a in (j * math.pi / 6 for j in range(12))] for size, out in ((0.045, -0.014), (0.031, 0.012))]
        goggles.band(rings[0], rings[1], "Trim", outside=(0, 0, 1))
        goggles.fan(rings[1], goggles.point(place(side * 0.046, 0.010, 0.014)), "Lens", (0, 0, 1))
        glint = [[goggles.point(place(side * 0.046 + x, 0.010 + y, 0.0165)) for x, y in row] for row in (((-0.021, 0.004), (-0.014, 0.001)), ((-0.009, 0.020), (-0.003, 0.016)))]
        goggles.band(glint[0], glint[1], "White", closed=False, outside=(0, 0, 1))
    horns = new("Horns", 60)
    previous = None
    for x, y, size, lean in ((0.120, 0.235, 0.034, (1, 0.3, 0)), (0.178, 0.252, 0.028, (1, 0.3, 0)), (0.212, 0.290, 0.019, (0.5, 1, 0))):
        ring = [horns.point(around((x, y, 0.01), (0, 0, 1), cross(unit(lean), (0, 0, 1)), size, a)) for a in (j * math.pi / 2.5 for j in range(5))]
        if previous: horns.band(previous, ring, "Pad")
        previous = ring
    horns.fan(previous, horns.point((0.214, 0.345, 0.01)), "Pad", (0, 1, 0))
    horns.mirror()
    def feather(name, root, tip, broad):
        """A curved feather, with one half in the shade of the other."""
        part = new(name)
        way = sub(tip, root)
        ridge = unit(cross(way, broad))
        def at(t, side): return part.point(add(add(add(root, way, t), broad, side * math.sin(math.pi * t ** 0.8) + 0.9 * t * t), ridge, -0.007 * abs(side)))
        quill = [at(t, 0) for t in (0, 0.3, 0.6, 0.85, 1)]
        for side in (1, -1):
            edge = [quill[0], *(at(t, side) for t in (0.3, 0.6, 0.85)), quill[-1]]
            part.dim.update((p, 1 if side > 0 else 0.62) for p in edge[1:-1])
            for outside in (1, -1):
                away = tuple(outside * n for n in ridge)
                part.band(quill[1:-1], edge[1:-1], "Pad", closed=False, outside=away)
                part.turn_out([[(corner, "Pad", WHITE) for corner in ends] for ends in ((quill[0], quill[1], edge[1]), (quill[3], quill[4], edge[3]))], away)
        part.dim[quill[0]] = 0.6
        return part
    feather("Feather", (0.150, 0.225, 0.060), (0.222, 0.350, -0.080), (0.030, -0.016, 0))
    plume = feather("Plume", (0, 0.280, 0.181), (0.022, 0.390, 0.152), (0.024, 0, 0))
    plume.fan([plume.point((0.026 * math.sin(a), 0.282 + 0.032 * math.cos(a), 0.183 - 0.35 * 0.032 * math.cos(a))) for a in (j * math.pi / 3 for j in range(6))], plume.point((0, 0.282, 0.200)), "Trim", (0, 0, 1))
    return parts


def extras():
    """Glasses and other things on the face."""
    glasses = Part("Glasses", "Head", 89)
    shades = Part("Shades", "Head", 89)
    for side in (1, -1):
        def ring(w, h, out): return [(side * (EYE_X + w * oval(a, 3)[0]), EYE_Y - 0.002 + h * oval(a, 3)[1], out) for a in (j * 2 * math.pi / 12 for j in range(12))]
        rings = [[glasses.point(face(x, y, out)) for x, y, out in ring(w, h, 0.014)] for w, h in ((0.0325, 0.0315), (0.0395, 0.0385))]
        glasses.band(rings[0], rings[1], "Dark", outside=(0, 0, 1))
        painted(shades, [(x, y) for x, y, _ in ring(0.041, 0.033, 0)], "Lens", lambda x, y: face(x, y, 0.014), (0, 0, 1))
        painted(shades, [(side * EYE_X + x, EYE_Y + y) for x, y in ((0.010, 0.022), (0.019, 0.022), (0.003, -0.012), (-0.006, -0.012))], "White", lambda x, y: face(x, y, 0.016), (0, 0, 1))
    for part in (glasses, shades):
        bridge = [part.point(face(x, y, 0.015)) for x, y in ((-0.013, 0.163), (-0.013, 0.171), (0.013, 0.171), (0.013, 0.163))]
        part.turn_out([[(bridge[a], "Dark", WHITE) for a in (0, 1, 2)], [(bridge[a], "Dark", WHITE) for a in (0, 2, 3)]], (0, 0, 1))
        for side in (1, -1):
            rows = [[part.point(head_at(side * a, y, out)) for a, out in ((0.57, 0.013), (0.90, 0.010), (1.2, 0.006))] for y in (0.165, 0.174)]
            part.band(rows[0], rows[1], "Dark", closed=False, outside=(side, 0, 0.4))
    zinc = Part("Zinc", "Head", 89)  # white cream against the sun
    for side in (1, -1):
        painted(zinc, [(side * x, y) for x, y in ((0.044, 0.116), (0.086, 0.122), (0.088, 0.110), (0.046, 0.103))], "White", lambda x, y: face(x, y, 0.002), (0, 0, 1))
    mask = Part("Mask", "Head", 89)
    for side in (1, -1):
        rings = [[mask.point(face(side * (EYE_X + w * oval(a)[0] + 0.006 * tip * max(0, math.sin(a))), EYE_Y + h * oval(a)[1], out)) for a in (j * math.pi / 6 for j in range(12))] for w, h, out, tip in ((0.0305, 0.034, 0.0082, 0), (0.050, 0.050, 0.0078, 3))]
        mask.band(rings[0], rings[1], "Accent", outside=(0, 0, 1))
    return [glasses, shades, zinc, mask, lashes()]


# ---- shade: the share of the surroundings that is visible from each point

PLACED = {**dict.fromkeys(("Head", "Lid", "Lash", "Eye", "Gaze"), NECK), "HandR": add(SHOULDER, ARM, 0.58), "HandL": (-0.60, 1.04, 0.0), "FootR": (0.16, 0.0, 0.0), "FootL": (-0.16, 0.0, 0.0)}
CELL = 0.02


def cells_of(part):
    filled = set()
    for face in part.faces:
        a, b, c = (add(part.points[corner[0]], PLACED.get(part.hung[corner[0]][0], (0, 0, 0))) for corner in face)
        steps = max(1, int(max(math.dist(a, b), math.dist(b, c), math.dist(a, c)) / CELL * 1.5))
        for i in range(steps + 1):
            for j in range(steps + 1 - i):
                p = add(add(a, sub(b, a), i / steps), sub(c, a), j / steps)
                filled.add((int(p[0] // CELL), int(p[1] // CELL), int(p[2] // CELL)))
    return filled


RAYS = []
for i in range(64):
    y = 1 - 2 * (i + 0.5) / 64
    RAYS.append((math.sqrt(1 - y * y) * math.cos(i * 2.39996), y, math.sqrt(1 - y * y) * math.sin(i * 2.39996)))  # by the golden angle, so that they are evenly distributed


def shade(place, normal, filled):
    seen = total = 0.0
    start = add(place, normal, CELL * 1.8)
    for ray in RAYS:
        weight = dot(ray, normal)
        if weight <= 0.05: continue
        weight *= 1.3 + 0.7 * ray[1]
        total += weight
        p = start
        for step in range(12):
            if (int(p[0] // CELL), int(p[1] // CELL), int(p[2] // CELL)) in filled:
                seen += weight * step / 16  # distant parts take less light
                break
            p = add(p, ray, CELL * 1.1)
        else: seen += weight
    return 0.45 + 0.55 * seen / total


# ---- files

def is_shaded(part, cloth):
    """True if the surroundings darken a part's cloth."""
    if part.name == "Shoes": return True  # also their white cloth
    if part.name.endswith("Hat"): return False  # the brim would make parts of the hat nearly black
    return cloth not in ("White", "Iris", "Dark", "Number")  # eyes, teeth and numbers must stay bright


def write(parts, body):
    filled = set().union(*(cells_of(part) for part in parts if part.name in body))
    lines = ["bones " + " ".join(BONES), "cloths " + " ".join(CLOTHS)]
    for part in parts:
        around_it = filled if part.name in body else filled | cells_of(part)
        if part.own == "Bat": around_it = cells_of(part)
        vertices, order, faces = {}, [], []
        for face, normals in zip(part.faces, part.normals()):
            corners = []
            for (p, cloth, uv), normal in zip(face, normals):
                if uv == WHITE: uv = by_place(part.name, cloth, part.points[p]) or WHITE
                key = (p, cloth, uv, tuple(round(n * 12) for n in normal))
                if key not in vertices:
                    vertices[key] = len(order)
                    a, b, share = part.hung[p]
                    x, y, z = part.points[p]
                    light = shade(add(part.points[p], PLACED.get(a, (0, 0, 0))), normal, around_it) if is_shaded(part, cloth) else 1.0
                    if cloth in ("Trim", "Side") or part.name in ("Hands", "Gloves", "Headband", "Bandana", "Turban"): light = mix(light, 1, 0.65)  # less shade, which would look like dirt on hems, fingers and ribbons
                    light *= part.dim.get(p, 1)
                    order.append(" ".join(str(n) for n in (round(x * 1e4), round(y * 1e4), round(z * 1e4), *(round(n * 127) for n in normal), round(uv[0] * 1024), round(uv[1] * 1024),
                                                           round(light * 255), BONES.index(a), BONES.index(b), round(share * 255), CLOTHS.index(cloth))))
                corners.append(vertices[key])
            if len(set(corners)) == 3: faces.append(" ".join(map(str, corners)))
        lines += [f"part {part.name}", f"{len(order)} {len(faces)}", *order, *faces]
        print(f"{part.name}: {len(faces)} triangles")
    SHAPE.write_text("\n".join(lines) + "\n")


# The letters of the game's name as lines, 1 high.
LETTERS = {"A": (0.7, [(0, 0), (0, 0.75), (0.2, 1), (0.5, 1), (0.7, 0.75), (0.7, 0)], [(0, 0.4), (0.7, 0.4)]), "C": (0.65, [(0.65, 0.78), (0.47, 1), (0.2, 1), (0, 0.78), (0, 0.22), (0.2, 0), (0.47, 0), (0.65, 0.22)]),
           "D": (0.7, [(0, 0), (0, 1), (0.45, 1), (0.7, 0.75), (0.7, 0.25), (0.45, 0), (0, 0)]), "E": (0.6, [(0.6, 1), (0, 1), (0, 0), (0.6, 0)], [(0, 0.5), (0.5, 0.5)]),
           "K": (0.7, [(0, 0), (0, 1)], [(0.65, 1), (0.05, 0.45)], [(0.25, 0.62), (0.7, 0)]), "L": (0.55, [(0, 1), (0, 0), (0.55, 0)]), "N": (0.7, [(0, 0), (0, 1), (0.7, 0), (0.7, 1)]),
           "O": (0.7, [(0.2, 0), (0, 0.22), (0, 0.78), (0.2, 1), (0.5, 1), (0.7, 0.78), (0.7, 0.22), (0.5, 0), (0.2, 0)]),
           "R": (0.7, [(0, 0), (0, 1), (0.5, 1), (0.7, 0.82), (0.7, 0.65), (0.5, 0.45), (0, 0.45)], [(0.35, 0.45), (0.7, 0)]), "T": (0.7, [(0, 1), (0.7, 1)], [(0.35, 1), (0.35, 0)]),
           "V": (0.7, [(0, 1), (0.35, 0), (0.7, 1)]), "W": (0.95, [(0, 1), (0.22, 0), (0.475, 0.75), (0.73, 0), (0.95, 1)])}


def cloth():
    """The image of all cloth, laid out flat: folds lit from above, the shirt's chevrons, the canes of the pads. White prints are transparent."""
    size = 512
    dice = random.Random(7)
    tone = [[1.0] * size for _ in range(size)]
    ink = [[0.0] * size for _ in range(size)]
    # Width and height of each piece in metres. (1, 1): positions are shares of the piece.
    metres = {"Shirt": (1.10, LONG), "Sleeve": (0.48, 0.24), "Leg": (0.44, 1.0), "Pad": (0.36, 0.58), "Sticker": (0.09, 0.20), "Eye": (1, 1), "Hair": (1, 1), "Cap": (1, 1), "Emblem": (1, 1), "Bandana": (1, 1), "Wood": (1, 1), "Wood, mirrored": (1, 1)}

    def pixels(piece, low=(0, 0), high=(1, 1)):
        """The pixels of a piece, with their positions in metres from its lower left corner."""
        (left, bottom), (right, top) = ((u * size, v * size) for u, v in FLAT[piece])
        wide, tall = metres[piece]
        for y in range(max(int(top), int(mix(bottom, top, high[1]))), min(int(bottom), int(mix(bottom, top, low[1])) + 1)):
            for x in range(max(int(left), int(mix(left, right, low[0]))), min(int(right), int(mix(left, right, high[0])) + 1)):
                yield x, y, (x + 0.5 - left) / (right - left) * wide, (bottom - y - 0.5) / (bottom - top) * tall

    def fold(piece, x0, y0, length, turn, width, deep):
        """A fold: light at its upper side, dark at its lower side."""
        wide, tall = metres[piece]
        along, up = math.cos(turn), math.sin(turn)
        reach = length / 2 + 2 * width
        for x, y, mx, my in pixels(piece, ((x0 - reach) / wide, (y0 - reach) / tall), ((x0 + reach) / wide, (y0 + reach) / tall)):
            a, b = (mx - x0) * along + (my - y0) * up, (my - y0) * along - (mx - x0) * up
            b += 0.25 * a * a / length
            far = abs(a) / (length / 2 + width)
            if far < 1: tone[y][x] += deep * (1 - far * far) * (b / width) * math.exp(0.5 - (b / width) ** 2 * 2)

    def line(piece, points, thick, strength=1.0):
        wide, tall = metres[piece]
        xs, ys = [p[0] for p in points], [p[1] for p in points]
        for x, y, mx, my in pixels(piece, ((min(xs) - thick) / wide, (min(ys) - thick) / tall), ((max(xs) + thick) / wide, (max(ys) + thick) / tall)):
            for (ax, ay), (bx, by) in zip(points, points[1:]):
                t = ((mx - ax) * (bx - ax) + (my - ay) * (by - ay)) / ((bx - ax) ** 2 + (by - ay) ** 2)
                t = min(1.0, max(0.0, t))
                cover = (thick / 2 - math.hypot(mx - mix(ax, bx, t), my - mix(ay, by, t))) / 0.0025 + 0.5
                ink[y][x] = max(ink[y][x], strength * min(1.0, cover))

    def word(piece, text, middle, low, high, thick, upright=False):
        """Text is mirrored, because the image is seen from the inside of the cloth."""
        wide = metres[piece][0]
        gap = 0.42
        at = -(sum(LETTERS[c][0] + gap for c in text) - gap) / 2
        for c in text:
            for way in LETTERS[c][1:]:
                for turn in (-wide, 0, wide) if piece == "Shirt" else (0,):  # its ends join at the chest
                    line(piece, [(middle + y * high - high / 2, low + (at + x) * high) if upright else (middle + turn - (at + x) * high, low + y * high) for x, y in way], thick)
            at += LETTERS[c][0] + gap

    # The shirt hangs from the armpits, is compressed at the waist, and has vertical folds below. Its ends join at the chest.
    for middle in (0, 0.55, 1.10):
        for aside, up, long, turn, width, deep in ((0.110, 0.440, 0.15, 0.50, 0.032, 0.40), (0.130, 0.365, 0.22, 0.95, 0.040, 0.60), (0.165, 0.290, 0.15, 0.60, 0.030, 0.50),
                                                   (0.155, 0.235, 0.24, 0.25, 0.036, 0.65), (0.190, 0.180, 0.14, 0.00, 0.026, 0.45), (0.110, 0.085, 0.20, 1.35, 0.034, 0.45),
                                                   (-0.100, 0.425, 0.19, -0.70, 0.034, 0.45), (-0.150, 0.335, 0.20, -0.80, 0.036, 0.60), (-0.170, 0.250, 0.20, -0.35, 0.036, 0.60),
                                                   (-0.130, 0.200, 0.20, -0.10, 0.028, 0.45), (-0.150, 0.090, 0.18, -1.25, 0.034, 0.45)):
            fold("Shirt", middle + aside, up, long, turn, width, deep)
    for x, y, mx, my in pixels("Shirt"):
        side, before = min(abs(mx - 0.275), abs(mx - 0.825)), min(mx, 1.10 - mx)
        tone[y][x] *= 1 - 0.38 * math.exp(-(side / 0.09) ** 2 - ((my - 0.33) / 0.12) ** 2) * min(1, max(0, (0.455 - my) / 0.08))  # the shadow between arm and body
        tone[y][x] *= 1 - 0.45 * min(1, max(0, (1 - math.hypot(before / 0.150, (0.70 - my) / 0.135)) / 0.25))  # the chin's shadow
        tone[y][x] *= 1 - 0.15 * min(1, max(0, (0.36 - my) / 0.16))  # the shadow below the chest
        tone[y][x] *= 1 - 0.40 * math.exp(-abs(my - 0.650) / 0.009) * (my < 0.656)  # the shadow below the collar
        if 0.560 < my < 0.656 and before < 0.019: tone[y][x] *= 0.72 if before > 0.0145 or my < 0.565 else 1.06  # the strip with the buttons
        off = abs((mx / 0.55 + 0.5) % 1 - 0.5) * 0.55  # from the middle of the chest or of the back
        up = my - 0.60 * off
        edge = min(abs(up - 0.082) - 0.021, abs(up - 0.152) - 0.021)  # two chevrons
        tone[y][x] *= 1 - 0.24 * min(1, max(0, 0.5 - edge / 0.0022)) * min(1, max(0, (0.218 - off) / 0.0022))
        tone[y][x] -= 0.16 * math.exp(-((my - 0.022) / 0.005) ** 2) + 0.10 * max(0, 1 - my / 0.020)  # the hem
    for count, piece, low, high, tilt, deep in ((4, "Sleeve", 0.04, 0.20, 0.4, 1), (5, "Leg", 0.40, 0.62, 0.3, 1.7), (5, "Leg", 0.78, 0.96, 0.5, 1.5), (4, "Leg", 0.06, 0.16, 0.2, 1.2)):
        for i in range(count):
            x = (i + dice.uniform(0.2, 0.8)) / count * metres[piece][0]
            how = dice.uniform(low, high), dice.uniform(0.14, 0.26), dice.choice((-1, 1)) * dice.uniform(0.1, tilt), dice.uniform(0.020, 0.034), deep * dice.uniform(0.22, 0.34)
            for turn in (-1, 0, 1): fold(piece, x + turn * metres[piece][0], *how)  # continues beyond the seam
    for x, y, mx, my in pixels("Pad"):
        off = abs((mx / 0.06 + 0.5) % 1 - 0.5) * 0.06
        tone[y][x] -= 0.42 * math.exp(-(off / 0.005) ** 2) - 0.05 * math.cos(mx / 0.06 * 2 * math.pi + math.pi)
    word("Shirt", "TARVEL", 0.55, 1.352 - HEM, 0.042, 0.0095)
    word("Shirt", "TARVEL", 0, 1.240 - HEM, 0.040, 0.0115)
    for side in (0.275, 0.825):
        for off in (-0.052, 0.052): line("Shirt", [(side + off, 0.02), (side + off, 0.44)], 0.009)
    line("Sleeve", [(0, 0.062), (0.48, 0.062)], 0.013)
    # The stripe is slightly in front of the leg's side, so that it is visible on both legs from the front.
    for thick, strength in ((0.052, 0.30), (0.018, 1)): line("Leg", [(0.158, 0.0), (0.158, 1.0)], thick, strength)
    word("Sticker", "TARVEL", 0.045, 0.10, 0.030, 0.008, upright=True)

    for x, y, mx, my in pixels("Hair"):
        at = mx * 10 + 0.5 * math.sin(my * 9)
        tone[y][x] = 0.90 + 0.10 * math.sin(at * 2.1) * math.sin(at * 0.9 + 1) + 0.04 * math.sin(at * 5 + my * 3)
    for x, y, mx, my in pixels("Bandana"):  # dotted
        for row in range(12):
            far = math.hypot(mx - row % 2, (my * 12 - row - 0.5) * 0.56)
            ink[y][x] = max(ink[y][x], 0.7 * min(1.0, max(0.0, (0.19 - far) / 0.06 + 0.5)))
    for x, y, mx, my in pixels("Emblem"):  # three stumps and a bail
        if 0.76 < my < 0.87 and 0.2 < mx < 0.8 or my < 0.70 and min(abs(mx - middle) for middle in (0.25, 0.5, 0.75)) < 0.062: tone[y][x] = 0.30
    for x, y, mx, my in pixels("Cap"): tone[y][x] -= 0.30 * math.exp(-(mx / 0.06) ** 2) + 0.10 * math.exp(-((mx - 0.2) / 0.03) ** 2) * (int(my * 40) % 2)
    for piece in ("Wood", "Wood, mirrored"):
        for x, y, mx, my in pixels(piece):
            at = mx if piece == "Wood" else 1 - mx
            tone[y][x] = 0.96 + 0.05 * math.sin(at * 42 + 0.8 * math.sin(my * 5)) - 0.10 * max(0, my - 0.85) / 0.15
    colours = {}
    for x, y, mx, my in pixels("Eye"):
        mx, my = mx * 2 / 0.84 - 1 / 0.84, my * 2 / 0.84 - 1 / 0.84  # 1: edge of the white of the eye
        def disc(dx, dy, w, h, soft=0.05): return min(1.0, max(0.0, (1 - math.hypot((mx - dx) / w, (my - dy) / h)) / soft * min(w, h) + 0.5))
        colour = [250 - shade * min(1, max(0, my + 0.15)) for shade in (120, 105, 70)]  # in the shadow of the eyelid
        def paint(over, share): colour[:] = [mix(a, b, share) for a, b in zip(colour, over)]
        paint((58, 28, 14), disc(0, 0, 0.76, 0.80))
        glow = max(0.0, 0.5 - my * 0.8)  # light passes through the iris and brightens its lower part
        paint((128 + 80 * glow, 66 + 62 * glow, 28 + 30 * glow), disc(0, 0, 0.66, 0.70))
        paint((14, 9, 12), disc(0, 0.02, 0.42, 0.46))
        paint((255, 255, 255), disc(-0.26, 0.30, 0.20, 0.21))
        paint((255, 255, 255), 0.75 * disc(0.26, -0.30, 0.10, 0.10))
        colours[x, y] = colour

    rows = []
    for y in range(size):
        row = bytearray()
        for x in range(size):
            for value in colours.get((x, y), [tone[y][x] * 250] * 3): row.append(max(0, min(255, round(value * 0.86))))  # less than full brightness for plain cloth, so that lit folds can be brighter
            row.append(round(255 * (1 - max(0.0, ink[y][x]))))
        rows.append(bytes(row))
    CLOTH.parent.mkdir(parents=True, exist_ok=True)
    CLOTH.write_bytes(png(size, size, rows))


if __name__ == "__main__":
    usage.arguments(__doc__).parse_args()
    body = [shirt(), *trousers(), *arms(), neck(), *skull()]
    write(body + [emblem(), *digits(), *hands(), shoes(), pads(), bat(), ball(), eyes(), *moods(),
                  *hairs(False), *hairs(True), *beards(), *headgear(), *crests(), *extras()], {part.name for part in body})
    cloth()
