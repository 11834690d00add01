"""The baked light of the cricketer: each point is as bright as the share of its surroundings that no other part hides.

The space is divided into cells. Rays from a point search for cells that contain a part.
"""
import math

from cricketer.skeleton import ARM_LENGTH, NECK, on_arm_axis
from cricketer.vectors import add, dot, mix, sub

CELL = 0.02  # in metres
# Positions of the joints whose parts are drawn relative to them.
JOINTS = {**dict.fromkeys(("Head", "Lid", "Lash", "Eye", "Gaze"), NECK), "HandR": on_arm_axis(ARM_LENGTH), "HandL": (-0.60, 1.04, 0.0),
          "FootR": (0.16, 0.0, 0.0), "FootL": (-0.16, 0.0, 0.0)}


def in_space(part, p):
    """The position of a part's point in the pose "rest"."""
    return add(part.points[p], JOINTS.get(part.bones[p][0], (0, 0, 0)))


def cell_at(place):
    return (int(place[0] // CELL), int(place[1] // CELL), int(place[2] // CELL))


def cells_of(part):
    """The cells that a part's faces pass through."""
    cells = set()
    for face in part.faces:
        a, b, c = (in_space(part, p) for p, *_ in face)
        steps = max(1, int(max(math.dist(a, b), math.dist(b, c), math.dist(a, c)) / CELL * 1.5))
        for i in range(steps + 1):
            for j in range(steps + 1 - i):
                cells.add(cell_at(add(add(a, sub(b, a), i / steps), sub(c, a), j / steps)))
    return cells


def evenly_distributed(count):
    """Directions to all sides, on a spiral from the top to the bottom."""
    golden_angle, rays = 2.39996, []
    for i in range(count):
        y = 1 - 2 * (i + 0.5) / count
        rays.append((math.sqrt(1 - y * y) * math.cos(i * golden_angle), y, math.sqrt(1 - y * y) * math.sin(i * golden_angle)))
    return rays


RAYS = evenly_distributed(64)


def open_share(place, normal, cells):
    """Returns the light at a point, from 0.45 (hidden by the parts in `cells`) to 1."""
    seen = total = 0.0
    start = add(place, normal, CELL * 1.8)
    for ray in RAYS:
        weight = dot(ray, normal)
        if weight <= 0.05:
            continue
        weight *= 1.3 + 0.7 * ray[1]  # more light comes from above
        total += weight
        at = start
        for step in range(12):
            if cell_at(at) in cells:
                seen += weight * step / 16  # distant parts take less light
                break
            at = add(at, ray, CELL * 1.1)
        else:
            seen += weight
    return 0.45 + 0.55 * seen / total


def is_shaded(part, material):
    """True if the surroundings darken a part's material."""
    if part.name == "Shoes":
        return True  # also their white parts
    if part.name.endswith("Hat"):
        return False  # the brim would make parts of the hat nearly black
    return material not in ("White", "Dark", "Number")  # eyes, teeth and numbers must stay bright


def light_at(part, p, material, normal, cells):
    """The light at a corner of a face, 0 to 1. `cells`: contain the parts that can hide it."""
    light = open_share(in_space(part, p), normal, cells) if is_shaded(part, material) else 1.0
    if material in ("Trim", "Side") or part.name in ("Hands", "Gloves", "Headband", "Bandana", "Turban"):
        light = mix(light, 1, 0.65)  # less shade, which would look like dirt on hems, fingers and ribbons
    return light * part.light.get(p, 1)
