"""The cricketer's eyes, and his facial expressions."""
import math

from cricketer.head import face_at
from cricketer.mesh import Part, joined
from cricketer.prints import LAYOUT
from cricketer.skeleton import only
from cricketer.vectors import add, angles, mix, steps, unit

EYE_X, EYE_Y = 0.049, 0.160  # centre of the right eye; the left one is mirrored


def eyes():
    """Eyes, which look slightly towards the nose. Their centres belong to the bone "Gaze", which moves the pupils."""
    part = Part("Eyes", "Head", 89)
    (left, bottom), (right, top) = LAYOUT["Eye"]
    half_width, half_height = 0.0280, 0.0315
    for side in (1, -1):
        def corner(x, y, bone):
            """`x`, `y`: relative to the eye's centre, in half widths and half heights."""
            point = part.point(face_at(side * EYE_X + x * half_width, EYE_Y + y * half_height, 0.003), only(bone))
            return (point, "White", (mix(left, right, 0.5 - (x + side * 0.11) * 0.84 / 2), mix(bottom, top, 0.5 + y * 0.42)))

        ring = [corner(math.sin(turn), math.cos(turn), "Eye") for turn in angles(16)]
        middle = corner(0, 0, "Gaze")
        part.add_faces([[a, middle, b] for a, b in zip(ring, ring[1:] + ring[:1])], (0, 0, 1))
    return part


def lashes():
    """A single smooth shape: separate hairs would look like thorns."""
    part = Part("Lashes", "Head", 89)
    for side in (1, -1):
        outline = [part.point(face_at(side * x, y, 0.0085)) for x, y in ((0.0690, 0.1765), (0.0780, 0.1665), (0.0870, 0.1730), (0.0920, 0.1845))]
        part.polygon(outline, "Dark", (0, 0, 1))
    return part


def lids(drop, slope):
    """Eyelids, which close by moving their edges. `drop`: how far down, in half heights of the eye. `slope`: how much lower they are at the nose."""
    part = Part("Lids", "Head", 89)
    for side in (1, -1):
        top, edge = [], []
        for t in steps(7):  # -1: at the nose
            x = side * (EYE_X + t * 0.0300)
            high = EYE_Y + 0.0345 * math.sqrt(max(0.0, 1 - t * t * 0.92))
            low = min(EYE_Y + 0.0305 * (1 - drop) + slope * t * 0.010 + 0.004 * (1 - t * t), high)
            top.append(part.point(face_at(x, high, 0.0015)))
            edge.append(part.point(face_at(x, low, 0.0075), only("Lid")))
            # Closed lids, too, have the same shading as the skin around them.
            part.fixed_normals[top[-1]], part.fixed_normals[edge[-1]] = skin_normal(x, high), skin_normal(x, low)
        part.darken(edge, 0.72)
        part.band(edge, top, "Skin", closed=False, outside=(0, 0, 1))
        lash = [part.point(add(part.points[p], (0, -0.0056, -0.0006)), only("Lash")) for p in edge]
        part.band(lash, edge, "Dark", closed=False, outside=(0, 0, 1))
    return part


def skin_normal(x, y):
    step = 0.004
    right, left, above, below = (face_at(x + dx, y + dy)[2] for dx, dy in ((step, 0), (-step, 0), (0, step), (0, -step)))
    return unit((left - right, below - above, 2 * step))


def brows(slope, thickness=0.011, arch=0.006, up=0.0, raised_left=0.0):
    """Eyebrows. `slope`: above 0, they are lower at the nose. `arch`: how much higher their middle is. `raised_left`: how much higher the left one
    is."""
    part = Part("Brows", "Head", 89)
    for side in (1, -1):
        rows = [], []
        for t in steps(5):  # -1: at the nose
            y = 0.2035 + up + (raised_left if side < 0 else 0) + slope * t * 0.012 + arch * (1 - t * t)
            for row, edge in zip(rows, (-1, 1)):  # thinner at the outer end
                row.append(part.point(face_at(side * (EYE_X + t * 0.033), y + edge * thickness / 2 * (1 - 0.45 * max(t, 0)), 0.0065)))
        part.band(*rows, "Brow", closed=False, outside=(0, 0, 1))
    return part


def mouth(half_width, smile, thickness, opening=0.0, tilt=0.0, shows_throat=False):
    """`smile`: how much higher the corners are than the middle. `tilt`: how much higher the right corner is than the left one. `opening`: height of the
    open mouth; 0: closed. `shows_throat`: wide open, as in a shout."""
    part = Part("Mouth", "Head", 89)

    def row(up, out):
        """A line from corner to corner, whose middle is higher by `up`."""
        points = []
        for t in steps(7):
            lip = thickness * 0.22 * ((up > 0) - (up < 0))
            y = 0.060 + smile * t * t + tilt * t * 0.6 + up * (1 - t * t) + lip
            points.append(part.point(face_at(t * half_width, y, out)))
        return points

    def fill(below, above, material):
        part.band(below, above, material, closed=False, outside=(0, 0, 1))

    if not opening:
        fill(row(-thickness, 0.002), row(thickness, 0.002), "Lips")
        return part
    rows = [row(-opening - 0.004, 0.002), row(0.006, 0.002)]
    if opening > 0.03:
        rows.insert(1, row(-opening * 0.55, 0.003))  # otherwise, the chin would cover the middle of a wide-open mouth
    if shows_throat:
        part.darken(range(len(part.points)), 0.45)
    for below, above in zip(rows, rows[1:]):
        fill(below, above, "Lips")
    fill(row(-opening * (0.28 if shows_throat else 0.55), 0.004), row(0.0015, 0.004), "White")  # teeth
    return part


def moods():
    """All facial expressions, each with eyelids, eyebrows and mouth."""
    faces = {
        "Calm": (lids(0.36, -0.1), brows(-0.10, 0.011, 0.009), mouth(0.045, 0.021, 0.0056)),
        "Merry": (lids(0.18, -0.25), brows(-0.20, 0.011, 0.011, 0.001), mouth(0.050, 0.022, 0.0055, 0.025)),
        "Keen": (lids(0.42, 0.45), brows(0.55, 0.012, 0.006), mouth(0.037, 0.012, 0.0048, tilt=0.007)),
        "Sly": (lids(0.42, 0.3), brows(0.30, 0.011, 0.011, raised_left=0.013), mouth(0.040, 0.013, 0.0052, tilt=0.014)),
        "Proud": (lids(0.40, 0.0), brows(-0.10, 0.010, 0.012), mouth(0.042, 0.018, 0.0052, tilt=0.004)),
        # Expressions that only animations use.
        "Glad": (lids(0.22, -0.35), brows(-0.15, 0.010, 0.013, 0.001), mouth(0.056, 0.026, 0.006, 0.034)),
        "Roar": (lids(0.30, 0.1), brows(0.30, 0.012, 0.012, 0.002), mouth(0.046, 0.014, 0.006, 0.035, shows_throat=True)),
        "Rueful": (lids(0.34, -0.45), brows(-0.85, 0.011, 0.004, 0.004), mouth(0.036, -0.005, 0.0055, tilt=0.014)),
        "Sorry": (lids(0.40, -0.55), brows(-1.0, 0.011, 0.002, 0.004), mouth(0.032, -0.013, 0.0050, tilt=0.005)),
    }
    return [joined(f"Mood {name}", parts, 89) for name, parts in faces.items()]
