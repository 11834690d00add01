"""A batter's gloves, pads and bat, and the ball."""
import math

from cricketer.mesh import Part, stack, tube
from cricketer.prints import strip
from cricketer.skeleton import ANKLE, ARM_LENGTH, KNEE, OVER_ARM, on_arm_axis, only
from cricketer.vectors import add, angles, cross, mix, on_circle, steps, sub, times, unit


# ---- gloves: each is a fist around an axis along z, such as the handle of the bat

FIST_RADIUS, FIST_HALF = 0.052, 0.050  # FIST_HALF: half its width along z
# A bent finger around the axis: angle in degrees, share of the radius.
BENT_FINGER = [(212, 0.80), (166, 0.97), (124, 0.95), (74, 1.0), (30, 0.98), (-12, 0.88), (-48, 0.62)]
# Share of the radius, from the little finger: alternately a furrow and a finger.
FURROWS_AND_FINGERS = [0.70, 0.88, 0.83, 0.97, 0.89, 1.0, 0.88, 0.94, 0.74]


def gloves():
    part = Part("Gloves", "HandR", 80)
    palm = [((-0.002, -0.045, 0), 0.026, 0.034), ((-0.007, -0.014, 0), 0.040, 0.040), ((-0.003, 0.024, 0), 0.030, 0.028)]
    stack(part, palm, 7, "Pad")  # reaches far into the cuff, because wrists bend far
    add_fist(part)
    tube(part, [(0.016, -0.040, 0.022), (0.046, -0.016, 0.042), (0.053, 0.016, 0.032)], [0.017, 0.0165, 0.0140], 5, "Pad")  # the thumb
    cuff = [[part.point(on_circle(on_arm_axis(ARM_LENGTH + y), (0, 0, 1), OVER_ARM, radius, turn), only("ForeArmR")) for turn in angles(8)]
            for y, radius in ((-0.110, 0.056), (-0.052, 0.051), (-0.018, 0.044))]
    part.band(cuff[0], cuff[1], "Accent")
    part.band(cuff[1], cuff[2], "Pad")
    return part.mirror()


def add_fist(part):
    """Four fingers as one surface. Separate fingers would look like a stack of folds."""
    def place(degrees, share, z):
        turn = math.radians(degrees)
        return (FIST_RADIUS * share * math.cos(turn), FIST_RADIUS * share * math.sin(turn), z)

    rows = []
    for i, (reach, across) in enumerate(zip(FURROWS_AND_FINGERS, steps(len(FURROWS_AND_FINGERS)))):
        rows.append([part.point(place(degrees, reach * share, FIST_HALF * across)) for degrees, share in BENT_FINGER])
        if i % 2 == 0:
            part.darken(rows[-1], 0.62)
    for below, above in zip(rows, rows[1:]):
        part.band(below, above, "Pad", closed=False, outside=(0, 1, 0))
    for row, side in ((rows[0], -1), (rows[-1], 1)):
        heel = [part.point(place(degrees, share, side * FIST_HALF)) for degrees, share in ((-95, 0.62), (-125, 0.70))]
        hollow = part.point((FIST_RADIUS * 0.25, 0, side * FIST_HALF * 0.78))  # inside the fist: a flat end would look like a plate
        part.darken([hollow], 0.45)
        part.fan(row + heel, hollow, "Pad", (0, 0, side))


# ---- pads

# Rings from above the knee to the ankle: distance from the knee, half the width, depth in front, light (some rings are grooves), material above.
PAD = [
    (-0.172, 0.070, 0.090, 1, "Pad"), (-0.155, 0.089, 0.113, 1, "Pad"), (-0.080, 0.093, 0.123, 1, "Pad"), (-0.046, 0.085, 0.112, 0.62, "Pad"),
    (-0.005, 0.094, 0.125, 1, "Pad"), (0.038, 0.083, 0.110, 0.62, "Pad"),  # the knee's roll
    (0.075, 0.089, 0.111, 1, "Accent"), (0.24, 0.085, 0.104, 1, "Pad"), (0.388, 0.078, 0.100, 1, "Pad"), (0.405, 0.052, 0.066, 1, "Pad"),
]


def pads():
    part = Part("Pads", crease=89)
    down = unit(sub(ANKLE, KNEE))
    top, length = PAD[0][0], PAD[-1][0] - PAD[0][0]
    previous, last = None, top
    for distance, width, depth, light, material in PAD:
        centre = add(KNEE, down, distance)
        bones = ("KneeR", "ShinR", min(1.0, max(0.35, 0.5 + distance * 6)))
        ring = []
        for degrees in (-122, -82, -42, 0, 42, 82, 122):  # from edge to edge; `band` joins the edges behind the leg
            turn = math.radians(degrees)
            back = 0.004 if abs(degrees) == 122 else 0  # the edges reach further around the leg
            ring.append(part.point(add(centre, (math.sin(turn) * width, 0, math.cos(turn) * depth - back)), bones))
        if previous:
            part.band(previous, ring, material, strip("Pad", 1 - (last - top) / length, 1 - (distance - top) / length))
        else:
            part.fan(ring, part.point(add(centre, (0, 0.004, 0.03)), bones), material, (0, 1, 0))
        part.darken(ring, light)
        previous, last = ring, distance
    for distance in (0.09, 0.20, 0.31):
        add_strap(part, add(KNEE, down, distance), down)
    return part.mirror()


def add_strap(part, centre, down):
    rows = [[part.point(add(add(centre, down, lower), (math.sin(turn) * 0.086, 0, math.cos(turn) * 0.088 - 0.010)), only("ShinR"))
             for turn in map(math.radians, (120, 155, 205, 240))] for lower in (0, 0.026)]
    part.band(*rows, "Accent", closed=False, outside=(0, 0, -1))


# ---- the bat. y points from the hands to the toe of the blade, z to the side that hits the ball

# The blade from the shoulders to the toe: y, half the width, and distance of the face, the edges and the ridge behind from the middle.
BLADE = [(0.165, 0.016, 0.013, 0.010, 0.018), (0.205, 0.046, 0.017, 0.010, 0.022), (0.235, 0.055, 0.018, 0.012, 0.026),
         (0.58, 0.056, 0.019, 0.022, 0.046), (0.69, 0.056, 0.019, 0.016, 0.030), (0.727, 0.047, 0.017, 0.012, 0.020), (0.746, 0.027, 0.013, 0.009, 0.012)]
STICKER_GAP = 0.0015  # between a sticker and the wood


def bat():
    part = Part("Bat", "Bat", 40)
    handle = [((0, -0.135, 0), 0.019, 0.021), ((0, -0.125, 0), 0.0165, 0.018), ((0, 0.19, 0), 0.0165, 0.018)]
    stack(part, handle, 6, "Accent", closed_above=False, power=2)
    previous = None
    for y, width, face, edge, ridge in BLADE:
        ring = [part.point(place) for place in ((-width, y, face), (width, y, face), (width, y, -edge), (0, y, -ridge), (-width, y, -edge))]
        if previous:
            part.band(previous, ring, "Wood")
        previous = ring
    part.fan(previous, part.point((0, 0.751, 0)), "Wood", (0, 1, 0))
    in_front = max(face for _, _, face, _, _ in BLADE) + STICKER_GAP
    for side, columns in ((1, (-0.044, 0.044)), (-1, (0.030, 0, -0.030))):  # stickers on both sides
        rows = [[part.point((x, y, in_front if side > 0 else behind_blade(x, y))) for x in columns] for y in (0.27, 0.47)]
        part.band(*rows, "Accent", strip("Sticker", 0, 1), closed=False, outside=(0, 0, side))
    return part


def behind_blade(x, y):
    """z just behind the blade, between its third and fourth row. Its back consists of four triangles, which form a ridge on one side and a hollow on
    the other."""
    (start, start_width, _, start_edge, start_ridge), (end, end_width, _, end_edge, end_ridge) = BLADE[2:4]
    along, out = (y - start) / (end - start), abs(x) / mix(start_width, end_width, 0.5)
    ridge, edge = mix(start_ridge, end_ridge, along), mix(start_edge, end_edge, along)
    start_slope, end_slope = start_ridge - start_edge, end_ridge - end_edge
    # On each side, one triangle has two corners at the ridge, and the other has two at the edge.
    if x > 0:
        depth = min(ridge - start_slope * out, edge + end_slope * (1 - out))
    else:
        depth = max(ridge - end_slope * out, edge + start_slope * (1 - out))
    return -depth - STICKER_GAP


# ---- the ball

def ball():
    """The ball, with an oblique seam."""
    part = Part("Ball", "Ball", 80)
    radius = 0.044
    axis = unit((0.55, 0.45, -0.7))  # at a right angle to the seam
    first = unit(cross(axis, (0, 1, 0)))
    rows = []
    for up in (0.5, 0.98, 1.46, 1.68, 2.16, 2.64):
        centre = times(axis, -radius * math.cos(up))
        rows.append([part.point(on_circle(centre, first, cross(axis, first), radius * math.sin(up), turn)) for turn in angles(12)])
    for i, (below, above) in enumerate(zip(rows, rows[1:])):
        part.band(below, above, "Seam" if i == 2 else "Ball")
    part.fan(rows[0], part.point(times(axis, -radius)), "Ball", times(axis, -1))
    part.fan(rows[-1], part.point(times(axis, radius)), "Ball", axis)
    return part
