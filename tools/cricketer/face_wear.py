"""Glasses and other things on the face."""
import math

from cricketer.head import face_at, head_at
from cricketer.mesh import Part, oval, sticker
from cricketer.moods import EYE_X, EYE_Y
from cricketer.vectors import angles

FRONT = (0, 0, 1)


def face_wear():
    return [glasses(), shades(), zinc(), mask()]


def around_eye(side, half_width, half_height):
    """x and y of a rounded rectangle around an eye."""
    outline = []
    for turn in angles(12):
        x, y = oval(turn, 3)
        outline.append((side * (EYE_X + half_width * x), EYE_Y - 0.002 + half_height * y))
    return outline


def add_bridge_and_arms(part):
    """The parts of glasses that rest on the nose and the ears."""
    part.polygon([part.point(face_at(x, y, 0.015)) for x, y in ((-0.013, 0.163), (-0.013, 0.171), (0.013, 0.171), (0.013, 0.163))], "Dark", FRONT)
    for side in (1, -1):
        rows = [[part.point(head_at(side * angle, y, out)) for angle, out in ((0.57, 0.013), (0.90, 0.010), (1.2, 0.006))] for y in (0.165, 0.174)]
        part.band(*rows, "Dark", closed=False, outside=(side, 0, 0.4))


def glasses():
    part = Part("Glasses", "Head", 89)
    for side in (1, -1):
        rings = [[part.point(face_at(x, y, 0.014)) for x, y in around_eye(side, *size)] for size in ((0.0325, 0.0315), (0.0395, 0.0385))]
        part.band(*rings, "Dark", outside=FRONT)
    add_bridge_and_arms(part)
    return part


def shades():
    """Sunglasses, with a reflection on each lens."""
    part = Part("Shades", "Head", 89)
    for side in (1, -1):
        sticker(part, around_eye(side, 0.041, 0.033), "Lens", lambda x, y: face_at(x, y, 0.014), FRONT)
        reflection = [(side * EYE_X + x, EYE_Y + y) for x, y in ((0.010, 0.022), (0.019, 0.022), (0.003, -0.012), (-0.006, -0.012))]
        sticker(part, reflection, "White", lambda x, y: face_at(x, y, 0.016), FRONT)
    add_bridge_and_arms(part)
    return part


def zinc():
    """White cream against the sun, on both cheeks."""
    part = Part("Zinc", "Head", 89)
    for side in (1, -1):
        outline = [(side * x, y) for x, y in ((0.044, 0.116), (0.086, 0.122), (0.088, 0.110), (0.046, 0.103))]
        sticker(part, outline, "White", lambda x, y: face_at(x, y, 0.002), FRONT)
    return part


def mask():
    """A mask around the eyes, with a point at each side."""
    part = Part("Mask", "Head", 89)
    for side in (1, -1):
        rings = []
        for half_width, half_height, out, pointed in ((0.0305, 0.034, 0.0082, 0), (0.050, 0.050, 0.0078, 0.018)):
            ring = []
            for turn in angles(12):
                x, y = oval(turn)
                aside = EYE_X + half_width * x + pointed * max(0, math.sin(turn))
                ring.append(part.point(face_at(side * aside, EYE_Y + half_height * y, out)))
            rings.append(ring)
        part.band(*rings, "Accent", outside=FRONT)
    return part
