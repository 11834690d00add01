"""Ornaments on the front or the sides of the headgear, by which some cricketers are easy to recognise."""
import math

from cricketer.mesh import PLAIN, Part
from cricketer.vectors import add, angles, cross, on_circle, sub, times, unit


def crests():
    jewel = [(0, 0.032), (0.024, 0.010), (0.015, -0.024), (-0.015, -0.024), (-0.024, 0.010)]
    heart = [(0, 0.016), (0.014, 0.030), (0.032, 0.020), (0.030, -0.002), (0, -0.034), (-0.030, -0.002), (-0.032, 0.020), (-0.014, 0.030)]
    return [badge("Star", star(5, 0.038, 0.017)), badge("Sun", star(9, 0.038, 0.024)), badge("Jewel", jewel), badge("Heart", heart),
            bolt(), moon(), goggles(), horns(), feather("Feather", (0.150, 0.225, 0.060), (0.222, 0.350, -0.080), (0.030, -0.016, 0)), plume()]


def on_hat(x, y, out=0.0):
    """A point in front of the headgear. `x`, `y`: relative to the crest's middle. `out`: further in front."""
    return (x, 0.246 + y, 0.160 + out - 0.35 * y - 2.5 * x * x)


def on_clock(angle, radius):
    """x and y of a point on a circle; 0 is at the top."""
    return (radius * math.sin(angle), radius * math.cos(angle))


def star(count, radius, inner_radius):
    return [on_clock(i * math.pi / count, inner_radius if i % 2 else radius) for i in range(count * 2)]


def badge(name, outline):
    part = Part(name, "Head", 20)
    part.fan([part.point(on_hat(x, y)) for x, y in outline], part.point(on_hat(0, 0, 0.016)), "Trim", (0, 0, 1))
    return part


def bolt():
    part = Part("Bolt", "Head", 20)
    for corners in (((0.020, 0.050), (-0.027, -0.008), (0.012, 0.005)), ((-0.020, -0.050), (0.027, 0.008), (-0.012, -0.005))):
        part.polygon([part.point(on_hat(x, y, 0.006)) for x, y in corners], "Trim", (0, 0, 1))
    return part


def moon():
    part = Part("Moon", "Head", 20)
    inner, outer = ([part.point(on_hat(*on_clock(i / 2 - 0.9, 0.038 * (1 - thickness * math.cos(i / 2 * 0.62))), 0.006)) for i in range(-5, 6)]
                    for thickness in (0.62, 0))
    part.band(inner, outer, "Trim", closed=False, outside=(0, 0, 1))
    return part


def goggles():
    part = Part("Goggles", "Head", 40)
    for side in (1, -1):
        x, y = side * 0.046, 0.010  # middle of the glass
        rings = [[part.point(on_hat(x + radius * math.sin(turn), y + radius * 0.86 * math.cos(turn), out)) for turn in angles(12)]
                 for radius, out in ((0.045, -0.014), (0.031, 0.012))]
        part.band(*rings, "Trim", outside=(0, 0, 1))
        part.fan(rings[1], part.point(on_hat(x, y, 0.014)), "Lens", (0, 0, 1))
        glint = [[part.point(on_hat(x + dx, y + dy, 0.0165)) for dx, dy in row]
                 for row in (((-0.021, 0.004), (-0.014, 0.001)), ((-0.009, 0.020), (-0.003, 0.016)))]
        part.band(*glint, "White", closed=False, outside=(0, 0, 1))
    return part


def horns():
    part = Part("Horns", "Head", 60)
    previous = None
    for x, y, radius, direction in ((0.120, 0.235, 0.034, (1, 0.3, 0)), (0.178, 0.252, 0.028, (1, 0.3, 0)), (0.212, 0.290, 0.019, (0.5, 1, 0))):
        ring = [part.point(on_circle((x, y, 0.01), (0, 0, 1), cross(unit(direction), (0, 0, 1)), radius, turn)) for turn in angles(5)]
        if previous:
            part.band(previous, ring, "Pad")
        previous = ring
    part.fan(previous, part.point((0.214, 0.345, 0.01)), "Pad", (0, 1, 0))
    return part.mirror()


def feather(name, root, tip, half):
    """A curved feather, with one half in the shade of the other. `half`: from its middle to its edge, where it is widest."""
    part = Part(name, "Head", 20)
    way = sub(tip, root)
    front = unit(cross(way, half))

    def at(share, side):
        """A point of the middle (`side` 0) or of an edge (1, -1), at this share of the feather's length."""
        place = add(add(root, way, share), half, side * math.sin(math.pi * share ** 0.8) + 0.9 * share * share)
        return part.point(add(place, front, -0.007 * abs(side)))

    quill = [at(share, 0) for share in (0, 0.3, 0.6, 0.85, 1)]
    for side in (1, -1):
        edge = [at(share, side) for share in (0.3, 0.6, 0.85)]
        part.darken(edge, 1 if side > 0 else 0.62)
        for outside in (front, times(front, -1)):
            part.band(quill[1:-1], edge, "Pad", closed=False, outside=outside)
            ends = (quill[0], quill[1], edge[0]), (quill[3], quill[4], edge[2])
            part.add_faces([[(p, "Pad", PLAIN) for p in corners] for corners in ends], outside)
    part.darken(quill[:1], 0.6)
    return part


def plume():
    """A feather above the forehead, in a holder."""
    part = feather("Plume", (0, 0.280, 0.181), (0.022, 0.390, 0.152), (0.024, 0, 0))
    holder = [part.point((0.026 * math.sin(turn), 0.282 + 0.032 * math.cos(turn), 0.183 - 0.35 * 0.032 * math.cos(turn))) for turn in angles(6)]
    part.fan(holder, part.point((0, 0.282, 0.200)), "Trim", (0, 0, 1))
    return part
