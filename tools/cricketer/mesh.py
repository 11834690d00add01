"""Meshes of the cricketer's parts, and simple shapes that they consist of."""
import copy
import math

from cricketer.skeleton import SHOULDER, mirrored, only, raised_angle
from cricketer.vectors import add, angles, cross, dot, on_circle, rotated, sub, unit

# Position (u, v) in the cloth's image, at a place that is plain white. Faces without a position of their own get one from `prints.position_of`.
PLAIN = (0.385, 0.9)


class Part:
    """A mesh: points with their bones, and triangles, whose three corners are (index of the point, material, (u, v) in the cloth's image)."""

    def __init__(self, name, bone=None, crease=50):
        """`bone`: moves all points for which no other bones are given. `crease`: highest angle in degrees between faces that look like one round
        surface; a larger angle looks like an edge."""
        self.name, self.bone, self.crease_cosine = name, bone, math.cos(math.radians(crease))
        self.points, self.bones, self.faces = [], [], []
        self.neighbours = []  # faces of another part with the same list of points, for smooth shading across the border
        self.fixed_normals = {}  # by point, if the normal doesn't follow from the faces
        self.light = {}  # by point: factor for the light, at points that are darker than the surroundings make them

    def point(self, place, bones=None):
        """Adds a point, and returns its index."""
        self.points.append(place)
        self.bones.append(bones or only(self.bone))
        return len(self.points) - 1

    def darken(self, points, light):
        self.light.update((p, light) for p in points)

    # ---- faces

    def add_faces(self, faces, outside=None):
        """Adds faces with their outer sides away from their centre, or in the direction `outside`."""
        middle = [sum(self.points[corner[0]][i] for face in faces for corner in face) / (3 * len(faces)) for i in range(3)]
        outwards = 0.0
        for face in faces:
            a, b, c = (self.points[corner[0]] for corner in face)
            outwards += dot(cross(sub(b, a), sub(c, a)), outside if outside else sub(a, middle))
        self.faces += faces if outwards > 0 else [face[::-1] for face in faces]

    def polygon(self, points, material, outside):
        """Adds a flat, convex face."""
        self.add_faces([[(p, material, PLAIN) for p in (points[0], b, c)] for b, c in zip(points[1:], points[2:])], outside)

    def band(self, below, above, material, uv=None, closed=True, outside=None):
        """Adds faces between two rows with the same number of points.

        `material`: a name, or a function that returns the name for a column. `uv`: the place in the cloth's image, as (left, bottom), (right, top).
        `closed`: the last column is connected with the first.
        """
        count = len(below)
        columns = count if closed else count - 1
        faces = []

        def corner(point, name, column, row):
            if not uv:
                return (point, name, PLAIN)
            (left, bottom), (right, top) = uv
            return (point, name, (left + (right - left) * (column / columns), bottom + (top - bottom) * row))

        for column in range(columns):
            after = (column + 1) % count
            name = material(column) if callable(material) else material
            a, b = corner(below[column], name, column, 0), corner(above[column], name, column, 1)
            c, d = corner(above[after], name, column + 1, 1), corner(below[after], name, column + 1, 0)
            faces += [[a, b, c], [a, c, d]]
        self.add_faces(faces, outside)

    def fan(self, ring, tip, material, outside=None):
        """Connects a closed row of points with a single point."""
        self.add_faces([[(a, material, PLAIN), (tip, material, PLAIN), (b, material, PLAIN)] for a, b in zip(ring, ring[1:] + ring[:1])], outside)

    def mirror(self):
        """Adds a mirrored copy of all points and faces, for the left side."""
        first = len(self.points)
        for (x, y, z), bones in list(zip(self.points, self.bones)):
            self.point((-x, y, z), mirrored(bones))
        self.light.update([(p + first, light) for p, light in self.light.items()])
        self.faces += [[(p + first, material, uv) for p, material, uv in face][::-1] for face in self.faces]
        return self

    def split(self, name, belongs):
        """Moves the faces at all of whose corners `belongs(place)` is true into a new part, which can be hidden. Both parts look like one surface."""
        other = copy.copy(self)  # with the same lists of points, bones and light
        other.name = name
        other.faces = [face for face in self.faces if all(belongs(self.points[p]) for p, *_ in face)]
        self.faces = [face for face in self.faces if face not in other.faces]
        self.neighbours, other.neighbours = other.faces, self.faces
        return other

    # ---- normals

    def with_raised_arms(self):
        """Returns the points of the part on a cricketer who raises his arms, and the angle by which each was rotated around the shoulder."""
        turns = [raised_angle(place, bones) for place, bones in zip(self.points, self.bones)]
        shoulders = [(math.copysign(SHOULDER[0], place[0]), SHOULDER[1], 0) for place in self.points]
        return [add(shoulder, rotated(sub(place, shoulder), turn)) for place, shoulder, turn in zip(self.points, shoulders, turns)], turns

    def normals(self):
        """The normals of all corners of each face, averaged where faces meet at a small angle. Calculated with raised arms: otherwise, the armpits of a
        cheering cricketer would be black."""
        points, turns = self.with_raised_arms()
        places = [tuple(round(x, 4) for x in place) for place in points]  # points at the same place are one point for the shading
        weighted, faces_at = [], {}  # normals, as long as their faces are large; faces by place
        for i, face in enumerate(self.faces + self.neighbours):
            a, b, c = (points[p] for p, *_ in face)
            weighted.append(cross(sub(b, a), sub(c, a)))
            for p, *_ in face:
                faces_at.setdefault(places[p], []).append(i)
        units = [unit(normal) for normal in weighted]

        def normal_at(p, face):
            if p in self.fixed_normals:
                return self.fixed_normals[p]
            total = (0, 0, 0)
            for other in faces_at[places[p]]:
                if dot(units[face], units[other]) > self.crease_cosine:
                    total = add(total, weighted[other])
            return rotated(unit(total), -turns[p])

        return [[normal_at(p, i) for p, *_ in face] for i, face in enumerate(self.faces)]


def joined(name, parts, crease):
    """A part that contains all points and faces of the given parts."""
    whole = Part(name, crease=crease)
    for part in parts:
        first = len(whole.points)
        whole.points += part.points
        whole.bones += part.bones
        whole.light.update((p + first, light) for p, light in part.light.items())
        whole.fixed_normals.update((p + first, normal) for p, normal in part.fixed_normals.items())
        whole.faces += [[(p + first, material, uv) for p, material, uv in face] for face in part.faces]
    return whole


# ---- shapes

def oval(angle, power=2.3):
    """x and z on a rounded square of half width 1. Angle 0 is in front, a quarter of a turn is to the cricketer's right. `power` 2: a circle; higher
    values have sharper corners."""
    s, c = math.sin(angle), math.cos(angle)
    return (math.copysign(abs(s) ** (2 / power), s), math.copysign(abs(c) ** (2 / power), c))


def stack(part, rings, columns, material, closed_below=True, closed_above=True, power=2.6):
    """Connects horizontal ovals from bottom to top. `rings`: (centre, half the width along x, half the depth along z)."""
    previous = None
    for centre, width, depth in rings:
        ring = []
        for angle in angles(columns):
            x, z = oval(angle, power)
            ring.append(part.point((centre[0] + x * width, centre[1], centre[2] + z * depth)))
        if previous:
            part.band(previous, ring, material)
        elif closed_below:
            part.fan(ring, part.point(centre), material, (0, -1, 0))
        previous = ring
    if closed_above:
        part.fan(previous, part.point(add(centre, (0, 0.004, 0))), material, (0, 1, 0))


def tube(part, way, radii, columns, material):
    """A tube through the points `way`, closed at its end."""
    previous = None
    for i, (place, radius) in enumerate(zip(way, radii)):
        along = unit(sub(way[min(i + 1, len(way) - 1)], way[max(i - 1, 0)]))
        first = unit(cross((0, 0.3, 1), along))  # an edge at the outer side, which looks rounder than a flat side
        ring = [part.point(on_circle(place, first, cross(along, first), radius, angle)) for angle in angles(columns)]
        if previous:
            part.band(previous, ring, material)
        previous = ring
    part.fan(previous, part.point(add(way[-1], along, radii[-1] * 0.7)), material, along)


def egg(part, centre, size, material, columns, rows):
    """An ellipsoid. `size`: its half axes."""
    (x, y, z), (width, height, depth) = centre, size
    rings = []
    for i in range(1, rows):
        up = i * math.pi / rows
        rings.append([part.point((x + width * math.sin(up) * math.sin(turn), y - height * math.cos(up), z + depth * math.sin(up) * math.cos(turn)))
                      for turn in angles(columns)])
    for below, above in zip(rings, rings[1:]):
        part.band(below, above, material)
    part.fan(rings[0], part.point((x, y - height, z)), material, (0, -1, 0))
    part.fan(rings[-1], part.point((x, y + height, z)), material, (0, 1, 0))


def sticker(part, outline, material, surface, outside):
    """A flat shape that lies on a curved surface. `outline`: its corners (x, y). `surface`: returns the place for x and y."""
    middle = (sum(x for x, _ in outline) / len(outline), sum(y for _, y in outline) / len(outline))
    ring = [part.point(surface(*corner)) for corner in outline]
    part.fan(ring, part.point(surface(*middle)), material, outside)
