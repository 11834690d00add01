"""Hair in locks, with a furrow between them. A headband fits into it."""
import math
import typing

from cricketer.head import TOP, head_at
from cricketer.mesh import PLAIN
from cricketer.prints import repeated
from cricketer.vectors import add, clamp, mix, unit


def headband_height(angle):
    """Height of the headband's lower edge."""
    return 0.193 + 0.033 * math.cos(angle)


class Column(typing.NamedTuple):
    """The middle of a lock, or of the furrow after it. Locks have even indices."""
    angle: float
    tip: float  # height of the lower end
    is_furrow: bool
    depth: float  # of a furrow, 0 to 1


def add_locks(part, tips, ragged=0.012, hangs_below=0.105, volume=1.0):
    """`tips`: angle in degrees and height of each lock's tip. `ragged`: how much higher the hair ends between two locks. `hangs_below`: below this
    height, the hair hangs freely. `volume`: 0: flat on the head, 1: normal."""
    columns = columns_of(tips, ragged)
    rows = add_sides(part, columns, hangs_below)
    add_crown(part, columns, rows[-1], volume)
    inside = [i for i, column in enumerate(columns) if column.tip < hangs_below]
    if inside:
        add_inner_side(part, [rows[0][i] for i in inside], [rows[2][i] for i in inside])


def columns_of(tips, ragged):
    # Above the eyebrows, the hair ends higher: otherwise, only the ends of the eyebrows would be visible.
    tips = [(angle, max(y, 0.222 if 9 < abs(angle) < 34 else 0.206) if abs(angle) < 47 else y) for angle, y in tips]
    depths = (1, 0.25, 0.7, 0.1, 0.9, 0.35, 0.6)  # irregular, because regular hair would look like a ribbed cap
    columns = []
    for i, ((angle, y), (next_angle, next_y)) in enumerate(zip(tips, tips[1:] + tips[:1])):
        depth, highest = depths[i % len(depths)], max(y, next_y)
        columns.append(Column(math.radians(angle), y, False, depth))
        columns.append(Column(math.radians(angle - (angle - next_angle) % 360 / 2), highest + (0.011 if highest > 0.17 else ragged), True, depth))
    return columns


def add_sides(part, columns, hangs_below):
    """Adds the hair from the tips to just above the headband. Returns its rows of points."""
    rows = []
    # For each row: height, as share of the way from a tip to the headband and then from there to the crown; thickness; light in a furrow.
    for below_band, above_band, thickness, light in ((0, 0, 0.012, 0.42), (0.35, 0, 0.026, 0.50), (0.75, 0, 0.024, 0.55), (1, 0, 0.0105, 0.55),
                                                     (1, 0.30, 0.0115, 0.55)):
        row = []
        for angle, tip, is_furrow, depth in columns:
            band = headband_height(angle)
            y = mix(mix(tip, band, below_band), TOP, above_band)
            if below_band < 1:
                out = mix(0.0105, thickness, min(1, (band - tip) / 0.10))
            else:
                out = 0.022 if falls_over_band(angle, is_furrow) else thickness
            furrow = min(0.009, out - 0.004) if is_furrow else 0
            free = max(0.0, hangs_below - y)  # hangs straight down from this height, and slightly outwards
            row.append(part.point(add(head_at(angle, y + free, out + 0.14 * min(free, 0.1) - furrow), (0, -free, 0))))
            if is_furrow:
                part.darken(row[-1:], mix(1, light, 0.4 + 0.6 * depth) if above_band else light)
        if rows:
            part.band(rows[-1], row, "Hair")
        rows.append(row)
    return rows


def falls_over_band(angle, is_furrow):
    """True for a few locks in front of the headband."""
    return not is_furrow and (28 < math.degrees(angle) < 50 or -65 < math.degrees(angle) < -50)


def crown_height(volume):
    return 0.350 + 0.020 * volume


def add_crown(part, columns, foot, volume):
    """Adds broad locks, which fall from the parting to both sides, and a few tufts. `foot`: the row of points above the headband."""
    first = len(part.faces)
    low = add_crown_row(part, columns, 22, 1, volume)
    middle = add_crown_row(part, columns, 48, 2, volume)  # only locks reach the crown, no furrows
    part.band(foot, low, "Hair")
    count, faces = len(middle), []
    for i in range(count):
        lock, furrow, next_lock = low[2 * i], low[2 * i + 1], low[(2 * i + 2) % len(low)]
        above, next_above = middle[i], middle[(i + 1) % count]
        triangles = (lock, above, furrow), (furrow, above, next_above), (furrow, next_above, next_lock)
        faces += [[(p, "Hair", PLAIN) for p in corners] for corners in triangles]
    part.add_faces(faces)
    high = add_crown_row(part, columns, 74, 2, volume)
    part.band(middle, high, "Hair")
    part.fan(high, part.point((-0.040, crown_height(volume) - 0.004, 0.012)), "Hair", (0, 1, 0))

    # In the cloth's image, the strands follow the locks.
    column_of = {p: i * step for row, step in ((foot, 1), (low, 1), (middle, 2), (high, 2)) for i, p in enumerate(row)}

    def strands(p):
        return repeated("Hair", column_of[p] / 2 if p in column_of else 0.5, (part.points[p][1] + 0.1) / 0.48)

    part.faces[first:] = [[(p, material, strands(p)) for p, material, _ in face] for face in part.faces[first:]]


def add_crown_row(part, columns, degrees, every, volume):
    """Adds a ring of points, and returns it. `degrees`: how far up on the way from the headband (0) to the top (90). `every`: 2 leaves out the furrows."""
    width, height = (1 + 0.07 * volume) * math.cos(math.radians(degrees)), math.sin(math.radians(degrees))
    parting = min(range(0, len(columns), 2), key=lambda i: abs(columns[i].angle + 0.35))
    ring = []
    for i in range(0, len(columns), every):
        angle = columns[i].angle
        x, y, z = head_at(angle, mix(headband_height(angle), TOP, 0.30), 0.0115)  # just above the headband, where the crown begins
        middle = (-0.040 * height, min(0.055, max(-0.030, z)) * height)  # x and z of the line from which the hair falls
        # Further up, every other lock disappears between its neighbours, so that broad locks remain. Some of these locks stand up.
        lock = i // 2
        if columns[i].is_furrow:
            sinks = 0.8 * columns[i].depth
        elif i == parting:
            sinks = 1.2
        else:
            sinks = min(1, 1.5 * height) if lock % 2 else 0
        rises = 0 if sinks else volume * (0.005, 0.013, 0.008)[lock // 2 % 3]
        place = (middle[0] + (x - middle[0]) * width, mix(y, crown_height(volume), height), middle[1] + (z - middle[1]) * width)
        out = (rises - 0.009 * volume * sinks) * (1 if degrees < 60 else 0.45)  # less at the top, where risen locks would look like thorns
        ring.append(part.point(add(place, unit((x * width, 0.13 * height, z * width)), out)))
        part.darken(ring[-1:], mix(1, 0.5, clamp(sinks)))
    return ring


def add_inner_side(part, low, high):
    """Adds the inner side of hanging hair, which is visible behind the neck. `low`, `high`: rows of points of its outer side."""
    rows = []
    for row in (low, high):
        rows.append([part.point((x * 0.97, y, z * 0.97)) for x, y, z in (part.points[p] for p in row)])
        part.darken(rows[-1], 0.45)
    first = len(part.faces)
    part.band(*rows, "Hair", closed=False)
    part.faces[first:] = [face[::-1] for face in part.faces[first:]]  # visible from inside
