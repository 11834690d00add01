"""The shirt with its sleeves, emblem and numbers."""
import math

from cricketer.mesh import Part, joined, oval
from cricketer.prints import strip
from cricketer.skeleton import ARM, OVER_ARM, arm_bones, on_arm_axis, shoulder_share, spine_bones
from cricketer.vectors import add, even_angles, linear, mix, on_circle, unit

# The shirt from the hem to the collar: height, half the width, depth in front and behind. It is wide, and covers the top of the trousers.
TORSO = [(0.868, 0.193, 0.160, 0.166), (0.975, 0.185, 0.149, 0.155), (1.085, 0.168, 0.138, 0.133), (1.20, 0.184, 0.160, 0.137),
         (1.32, 0.215, 0.182, 0.152), (1.405, 0.220, 0.166, 0.152), (1.474, 0.172, 0.120, 0.126), (1.524, 0.102, 0.087, 0.093),
         (1.552, 0.080, 0.074, 0.078)]
HEM, COLLAR_FROM, TOP = TORSO[0][0], TORSO[-2][0], TORSO[-1][0]
HEIGHT = TOP - HEM
AROUND = 1.10  # width of the shirt's piece of cloth in metres

COLUMNS = 16  # from the middle of the chest (0) to the cricketer's right side (4), the back (8) and his left side (12)
LETTER_ROWS = (3, 4, 5)  # the rows between which the game's name is printed
RIGHT_ARMHOLE, LEFT_ARMHOLE = {2, 3, 4, 5, 6}, {10, 11, 12, 13, 14}  # between the rows 4 and 6

# The collar is open in front, with a corner on each side. By column from the middle: by how many metres its lower edge is lower and further away from
# the neck, and by how many its upper edge is lower.
COLLAR = {0: (-0.004, 0.002, 0.016), 1: (0.030, 0.016, 0.005), 2: (0.014, 0.012, 0)}
COLLAR_BEHIND = (0.004, 0.005, 0)


def torso(angle, y):
    """A point of the shirt's surface, without the corners of the collar."""
    width, front, back = linear(TORSO, y)
    x, z = oval(angle, 2.1)
    return (x * width, y, z * (front if z > 0 else back) - 0.006)


def on_shirt(x, y, side):
    """A point slightly in front of the shirt's chest (`side` 1) or behind its back (-1)."""
    low, high = (0.0, math.pi / 2)
    for _ in range(24):  # searches the angle at which the surface has this x
        middle = (low + high) / 2
        if torso(middle, y)[0] < abs(x):
            low = middle
        else:
            high = middle
    place = torso(low if side > 0 else math.pi - low, y)
    return (x, y, place[2] + (0.006 if side > 0 else -0.011))  # more behind: when he bends, the shirt would otherwise cover parts of the number


# ---- the shirt

def shirt():
    part = Part("Shirt")
    rows = [[shirt_point(part, column, y) for column in range(COLUMNS)] for y, *_ in TORSO]
    lining = []
    for p in rows[0]:
        x, y, z = part.points[p]
        lining.append(part.point((x * 0.92, y + 0.004, z * 0.92), part.bones[p]))
    part.darken(lining, 0.3)
    part.band(lining, rows[0], "Shirt", outside=(0, -1, 0))
    for row in range(len(rows) - 1):
        add_shirt_row(part, rows, row)
    return joined("Shirt", [part, sleeves(part, rows)], 82)  # the high angle gives smooth shading at the armpit


def shirt_point(part, column, y):
    turn = column * 2 * math.pi / COLUMNS
    # The coloured strips at the shirt's sides become wider towards the hem. Otherwise, they would look like a pole behind the cricketer.
    place = torso(turn - linear([(HEM, 0.45), (1.20, 0)], y)[0] * math.sin(turn * 2), y)
    if y >= COLLAR_FROM:
        lower, away, top_lower = COLLAR.get(min(column, COLUMNS - column), COLLAR_BEHIND)
        if y == TOP:
            lower, away = top_lower, 0
        place = add((place[0], y - lower, place[2]), unit((place[0], 0, place[2])), away)
    return part.point(place, shirt_bones(place[0], y))


def shirt_bones(x, y):
    side = "R" if x > 0 else "L"
    if y == HEM:  # follows the thighs
        return ("Hips", "Groin" + side, 0.85 * min(1, abs(x) / 0.1))
    if y > 1.3:
        return ("Chest", "Shoulder" + side, shoulder_share(abs(x), y))
    return spine_bones(y)


def add_shirt_row(part, rows, row):
    """Adds the faces above a row of points, except at the openings for the sleeves."""
    below, above = rows[row], rows[row + 1]

    def material(column):
        if row == len(rows) - 2:
            return "Trim"
        if row >= 5:
            return "Yoke"
        if column in (3, 4, 11, 12):
            return "Side"  # up to the opening for the sleeve
        return "Band" if row == 3 else "Shirt"

    place = strip("Shirt", (TORSO[row][0] - HEM) / HEIGHT, (TORSO[row + 1][0] - HEM) / HEIGHT)
    (left, _), (right, _) = place
    first = len(part.faces)
    part.band(below, above, material, place)
    measured = {p: mix(left, right, share) for i in (row, row + 1) if i in LETTER_ROWS for p, share in undistorted(part, rows[i]).items()}
    part.faces[first:] = [[(p, name, (measured.get(p, u), v)) for p, name, (u, v) in face] for face in part.faces[first:]]

    def is_in_armhole(face):
        columns = {points.index(p) for p, *_ in face for points in (below, above) if p in points}
        return columns <= RIGHT_ARMHOLE or columns <= LEFT_ARMHOLE

    if row in (4, 5):
        part.faces[first:] = [face for face in part.faces[first:] if not is_in_armhole(face)]


def undistorted(part, points):
    """Returns the position in the shirt's cloth, as share of its width, of the two points on each side of the middle of chest and back. There, the
    image has the same scale everywhere, so that letters are upright although the chest becomes wider."""
    shares = {}
    for middle, way in ((0, 1), (0, -1), (8, 1), (8, -1)):
        distance = 0.0
        for column in (middle, middle + way):
            here, beyond = points[column % COLUMNS], points[(column + way) % COLUMNS]
            distance += math.dist(part.points[here], part.points[beyond])
            shares[beyond] = (middle / COLUMNS + way * distance / AROUND) % 1
    return shares


# ---- sleeves

# The rings of a sleeve, from the shoulder to the hem and back inside. The sleeve hangs down from the shoulder, and the armpit is narrower: `falls` and
# `narrows` are the shares of the radius that are missing there. The upper side moves with the arm, and the armpit with the chest: they follow the bones
# of a point that is `down` metres further down the arm, or `up` metres further up.
SLEEVE = [  # distance, radius, material, falls, narrows, down, up
    (0.055, 0.084, "Shirt", 0.45, 0.25, 0.028, 0.07),
    (0.115, 0.082, "Sleeve", 0.12, 0.05, 0.024, 0.03),
    (0.185, 0.072, "Sleeve", 0, 0, 0, 0),
    (0.208, 0.070, "Trim", 0, 0, 0, 0),
    (0.198, 0.050, "Trim", 0, 0, 0, 0),
]


def sleeves(body, rows):
    """Both sleeves. The first ring consists of the points of the armhole."""
    part = Part("Sleeves")
    armhole = [*rows[4][2:7], rows[5][6], *rows[6][6:1:-1], rows[5][2]]
    turns = even_angles([body.points[p] for p in armhole], on_arm_axis(-0.02), (0, 0, 1), OVER_ARM)
    previous = [part.point(body.points[p], body.bones[p]) for p in armhole]

    def at_shoulder(column):
        """The side strip ends in the armpit. The shoulder piece (yoke) continues onto the sleeve. Otherwise, it would end at the seam, like a bib."""
        return "Side" if column in (1, 2) else "Yoke" if 4 < column < 11 else "Shirt"

    for i, (distance, radius, material, falls, narrows, down, up) in enumerate(SLEEVE):
        ring = []
        for turn in turns:
            above, below = max(0, math.sin(turn)), max(0, -math.sin(turn))
            point = on_circle(on_arm_axis(distance), (0, 0, 1), OVER_ARM, radius * (1 - falls * above - narrows * below), turn)
            ring.append(part.point(point, arm_bones(distance + down * above - up * below)))
        is_inside = i == len(SLEEVE) - 1
        if is_inside:
            part.darken(ring, 0.45)
        place = strip("Sleeve", 1 - i / len(SLEEVE), 1 - (i + 1) / len(SLEEVE))
        part.band(previous, ring, at_shoulder if i == 0 else material, place, outside=ARM if is_inside else None)
        previous = ring
    return part.mirror()


# ---- prints with their own faces

def emblem():
    """The emblem on the left side of the chest. `prints.position_of` also contains its place and size."""
    part = Part("Emblem", crease=89)
    x, y = -0.085, 1.355  # its middle
    rows = [[part.point(on_shirt(side * half + x, up + y, 1), spine_bones(y)) for side in (-1, 0, 1)]
            for up, half in ((-0.028, 0.004), (-0.006, 0.020), (0.026, 0.021))]
    for below, above in zip(rows, rows[1:]):
        part.band(below, above, "Trim", closed=False, outside=(0, 0, 1))
    return part


ROUND = [(0.3, 0), (0, 0.35), (0, 1.65), (0.3, 2), (0.7, 2), (1, 1.65), (1, 0.35), (0.7, 0), (0.3, 0)]
# The digits 0 to 9. Each consists of lines, and is 1 wide and 2 high.
DIGITS = [
    [ROUND],
    [[(0.1, 1.55), (0.6, 2), (0.6, 0)]],
    [[(0, 1.6), (0.3, 2), (0.7, 2), (1, 1.65), (1, 1.3), (0, 0), (1.05, 0)]],
    [[(0, 2), (1, 2), (0.45, 1.2), (1, 0.85), (1, 0.35), (0.7, 0), (0.3, 0), (0, 0.3)]],
    [[(1.1, 0.5), (0, 0.5), (0.7, 2), (0.7, 0)]],
    [[(1, 2), (0.05, 2), (0.05, 1.15), (0.7, 1.15), (1, 0.85), (1, 0.35), (0.7, 0), (0, 0)]],
    [[(0.9, 2), (0.3, 2), (0, 1.6), (0, 0.35), (0.3, 0), (0.7, 0), (1, 0.35), (1, 0.8), (0.7, 1.1), (0, 1.1)]],
    [[(0, 2), (1, 2), (0.4, 0)]],
    [ROUND, [(0, 1.05), (1, 1.05)]],
    [[(0.1, 0), (0.7, 0), (1, 0.4), (1, 1.65), (0.7, 2), (0.3, 2), (0, 1.65), (0, 1.2), (0.3, 0.9), (1, 0.9)]],
]


def digits():
    """Each digit for both places of the number on the cricketer's back. Seen from behind, the first place is on the left."""
    parts = []
    for place, left in (("First", -0.0795), ("Second", 0.0275)):
        for digit, lines in enumerate(DIGITS):
            part = Part(f"{place} {digit}", crease=89)
            for line in lines:
                add_line(part, [(left + x * 0.050, 1.155 + y * 0.072) for x, y in line], 0.0145)
            parts.append(part)
    return parts


def add_line(part, line, half):
    """Adds a line on the shirt's back with the width 2 * `half`. Its edges meet at the corners."""
    def across(a, b):
        length = math.dist(a, b)
        return ((a[1] - b[1]) / length, (b[0] - a[0]) / length)

    rows, last = ([], []), len(line) - 1
    for i, (x, y) in enumerate(line):
        near = [across(line[j], line[j + 1]) for j in (i - 1, i) if 0 <= j < last]
        if line[0] == line[last] and i in (0, last):
            near = [across(*line[:2]), across(*line[-2:])]
        dx, dy = sum(x for x, _ in near), sum(y for _, y in near)
        reach = half * len(near) / max(dx * dx + dy * dy, 1.0)
        for row, side in zip(rows, (-1, 1)):
            row.append(part.point(on_shirt(x + dx * reach * side, y + dy * reach * side, -1), spine_bones(y)))
    part.band(*rows, "Number", closed=False, outside=(0, 0, -1))
