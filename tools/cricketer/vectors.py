"""Vectors as tuples (x, y, z), and interpolation between numbers."""
import math


def add(a, b, factor=1.0):
    """Returns a + b * factor."""
    return (a[0] + b[0] * factor, a[1] + b[1] * factor, a[2] + b[2] * factor)


def sub(a, b):
    return (a[0] - b[0], a[1] - b[1], a[2] - b[2])


def times(a, factor):
    return (a[0] * factor, a[1] * factor, a[2] * factor)


def dot(a, b):
    return a[0] * b[0] + a[1] * b[1] + a[2] * b[2]


def cross(a, b):
    return (a[1] * b[2] - a[2] * b[1], a[2] * b[0] - a[0] * b[2], a[0] * b[1] - a[1] * b[0])


def unit(a):
    length = math.sqrt(dot(a, a)) or 1.0
    return (a[0] / length, a[1] / length, a[2] / length)


def rotated(a, angle):
    """Rotates a vector around the z axis."""
    return (a[0] * math.cos(angle) - a[1] * math.sin(angle), a[0] * math.sin(angle) + a[1] * math.cos(angle), a[2])


def angles(count):
    """Evenly distributed angles of a full circle, from 0."""
    return [i * 2 * math.pi / count for i in range(count)]


def steps(count):
    """Evenly distributed numbers from -1 to 1."""
    return [i / (count - 1) * 2 - 1 for i in range(count)]


def on_circle(centre, first, second, radius, angle):
    """A point of a circle in the plane of the directions `first` (angle 0) and `second` (a quarter of a turn)."""
    return add(add(centre, first, radius * math.cos(angle)), second, radius * math.sin(angle))


def even_angles(places, centre, first, second):
    """Evenly distributed angles around an axis, as close as possible to the given places. `first`, `second`: the directions of the angle 0 and of a
    quarter of a turn."""
    actual = [math.atan2(dot(sub(place, centre), second), dot(sub(place, centre), first)) for place in places]
    step = 2 * math.pi / len(places)
    if sum(math.sin(b - a) for a, b in zip(actual, actual[1:] + actual[:1])) < 0:
        step = -step
    offsets = [a - step * i for i, a in enumerate(actual)]
    start = math.atan2(sum(math.sin(offset) for offset in offsets), sum(math.cos(offset) for offset in offsets))  # their mean
    return [start + step * i for i in range(len(places))]


def mix(a, b, share):
    return a + (b - a) * share


def clamp(value):
    """Limits a value to 0..1."""
    return min(1, max(0, value))


def linear(points, at):
    """Returns the values at a position, linearly interpolated between points of (position, value...)."""
    if at <= points[0][0]:
        return points[0][1:]
    for before, after in zip(points, points[1:]):
        if at <= after[0]:
            share = (at - before[0]) / (after[0] - before[0])
            return tuple(mix(a, b, share) for a, b in zip(before[1:], after[1:]))
    return points[-1][1:]


def smooth(points, at):
    """Like `linear`, but with a curve without corners (a cubic Hermite spline)."""
    k = next((i for i, point in enumerate(points) if at <= point[0]), len(points) - 1)
    if k == 0 or at >= points[-1][0]:
        return points[k][1:]

    def slope(i, part):
        before, after = points[max(i - 1, 0)], points[min(i + 1, len(points) - 1)]
        return (after[part] - before[part]) / (after[0] - before[0])

    a, b = points[k - 1], points[k]
    width = b[0] - a[0]
    t = (at - a[0]) / width
    start, leaving = (1 + 2 * t) * (1 - t) ** 2, t * (1 - t) ** 2 * width
    end, arriving = t * t * (3 - 2 * t), t * t * (t - 1) * width
    return tuple(start * a[part] + leaving * slope(k - 1, part) + end * b[part] + arriving * slope(k, part) for part in range(1, len(a)))
