"""The cricketer's trousers, arms, neck, hands and shoes. The right side is drawn first, and then mirrored."""
import math

from cricketer.mesh import Part, joined, oval, stack, tube
from cricketer.prints import strip
from cricketer.skeleton import ANKLE, ARM, ARM_LENGTH, BALL, HIP, OVER_ARM, SHOULDER, arm_bones, leg_bones, mirrored, on_arm_axis, only
from cricketer.vectors import add, angles, dot, even_angles, mix, on_circle, sub, unit

# From the hip to the ankle: distance from the hip, radius.
LEG = [(0.125, 0.089), (0.205, 0.103), (0.30, 0.102), (0.455, 0.080), (0.56, 0.077), (0.74, 0.069), (0.920, 0.071)]
# From the sleeve to the hand: distance from the shoulder, radius.
BARE_ARM = [(0.196, 0.053), (0.265, 0.049), (0.300, 0.050), (0.345, 0.056), (0.405, 0.054), (0.485, 0.041), (0.568, 0.024)]


def trousers():
    """The trousers, and their shins as a separate part, which a batter's pads hide."""
    part = Part("Trousers")
    waist = []
    for turn in angles(16):
        x, z = oval(turn)
        waist.append(part.point((x * 0.172, 0.895, z * (0.126 if math.cos(turn) > 0 else 0.122)), only("Hips")))
    crotch = part.point((0, 0.865, -0.004), only("Hips"))
    down = unit(sub(ANKLE, HIP))
    for side in (1, -1):
        def on_axis(distance):
            return (side * (HIP[0] + down[0] * distance), HIP[1] + down[1] * distance, 0.0)

        previous = [waist[side * column % len(waist)] for column in range(9)] + [crotch]
        turns = even_angles([part.points[p] for p in previous], on_axis(0.1), (1, 0, 0), (0, 0, 1))
        for i, (distance, radius) in enumerate(LEG):
            bones = leg_bones(distance)
            calf = -0.008 if 0.5 < distance < 0.75 else 0
            if side < 0:
                bones = mirrored(bones)
            ring = [part.point(add(on_circle(on_axis(distance), (1, 0, 0), (0, 0, 1), radius, turn), (0, 0, calf)), bones) for turn in turns]
            part.band(previous, ring, "Trousers", strip("Leg", 0.93 - i * 0.13, 0.80 - i * 0.13))
            previous = ring
    return [part, part.split("Shins", lambda place: 0.2 < place[1] < 0.54 and place[2] > -0.01)]


def arms():
    """The arms, and the wrists as a separate part, which a batter's gloves hide."""
    part = Part("Arms")
    previous = None
    for distance, radius in BARE_ARM:
        ring = [part.point(on_circle(on_arm_axis(distance), (0, 0, 1), OVER_ARM, radius, turn), arm_bones(distance)) for turn in angles(8)]
        if previous:
            part.band(previous, ring, "Skin")
        previous = ring
    part.fan(previous, part.point(on_arm_axis(ARM_LENGTH), arm_bones(ARM_LENGTH)), "Skin", ARM)
    part.mirror()
    return [part, part.split("Wrists", lambda place: dot(sub((abs(place[0]), *place[1:]), SHOULDER), ARM) > 0.48)]


def neck():
    part = Part("Neck")
    rings = [[part.point((radius * math.sin(turn), y, radius * math.cos(turn) - 0.008), bones) for turn in angles(8)]
             for y, radius, bones in ((1.530, 0.071, ("Chest", "Neck", 0.5)), (1.61, 0.064, only("Neck")))]
    part.darken(rings[1], 0.6)  # in the shade of the chin
    part.band(*rings, "Skin")
    return part


# ---- hands. y points from the wrist to the fingertips, z to the thumb, and x to the back of the hand

def hands():
    """The right hand is always closed as around a ball, the left one is open and relaxed."""
    right = hand([((0.012, 0.012, 0.002), 0.034, 0.046), ((0.025, 0.036, 0.002), 0.018, 0.038)],
                 [(around_ball(-0.030, 0.036, 30), 0.0105), (around_ball(-0.012, 0.049, 48), 0.0115),
                  (around_ball(0.006, 0.054, 100), 0.0115), (around_ball(0.030, 0.052, 92), 0.0115)],
                 [(0.006, -0.026, 0.026), (-0.008, 0.002, 0.046), (-0.020, 0.026, 0.055), (-0.028, 0.046, 0.054)])
    left = hand([((0.003, 0.010, 0.002), 0.022, 0.043), ((0.001, 0.036, 0.001), 0.015, 0.040)],
                [(relaxed(-0.032, 0.064, 1.25), 0.0105), (relaxed(-0.011, 0.080, 1.1), 0.0115),
                 (relaxed(0.011, 0.084, 0.95), 0.0118), (relaxed(0.032, 0.076, 0.8), 0.0115)],
                [(0.004, -0.034, 0.022), (0.010, -0.008, 0.043), (0.015, 0.018, 0.052), (0.022, 0.041, 0.050)]).mirror()
    left.faces = left.faces[len(left.faces) // 2:]  # only the mirrored ones
    return joined("Hands", [right, left], 80)


def hand(palm, fingers, thumb):
    """`palm`: ovals from the wrist to the fingers, as for `stack`. `fingers`: from the little finger, the points and the thickness of each."""
    part = Part("Hands", "HandR", 80)
    wrist = [((0, -0.080, 0), 0.033, 0.033), ((0.002, -0.030, 0.001), 0.030, 0.032)]
    stack(part, wrist + palm, 8, "Skin", closed_below=False, power=2.3)
    for way, size in fingers:
        tube(part, way, [size * share for share in (0.70, 1.15, 1.10, 0.90)], 6, "Skin")
    tube(part, thumb, [0.017, 0.016, 0.0130, 0.0100], 5, "Skin")
    return part


def around_ball(z, reach, end):
    """The points of a finger that holds the ball. `reach`: distance from the ball's centre. `end`: angle of the fingertip in degrees."""
    points = []
    for i in range(4):
        turn = math.radians(mix(-38, end, i / 3))
        distance = reach if i else reach - 0.009  # begins in the palm
        points.append((BALL[0] + distance * math.cos(turn), BALL[1] + distance * math.sin(turn), z))
    return points


def relaxed(z, length, bend):
    """The points of a slightly bent finger. `bend`: strength of the curve; 0: straight."""
    points = [(0.002, 0.022, z * 0.9)]
    for turn in (0.1, 0.5, 0.9):
        points.append(add(points[-1], (math.sin(turn * bend), math.cos(turn * bend), z * 2.2), length / 3))
    return points


# ---- shoes

SOLE = [(0.020, 0.164), (0.044, 0.126), (0.046, 0.040), (0.036, -0.050), (0.014, -0.078),  # x and z, clockwise from the toes
        (-0.014, -0.078), (-0.034, -0.050), (-0.041, 0.040), (-0.038, 0.126), (-0.014, 0.164)]


def shoes():
    part = Part("Shoes", "FootR", 75)
    previous = None
    # From the ground to the ankle: height, size relative to the sole, how much shorter the toes are, material below.
    for y, size, shorter, material in [(0.0, 0.96, 0, "Sole"), (0.027, 1.06, 0, "Sole"), (0.068, 0.94, 0.036, "White"), (0.118, 0.48, 0.11, "Accent")]:
        ring = [part.point((x * size, y, min(z, 0.165 - shorter) * size)) for x, z in SOLE]
        if previous:
            part.band(previous, ring, material)
        else:
            part.fan(ring, part.point((0, 0, 0.04)), material, (0, -1, 0))
        previous = ring
    return part.mirror()
