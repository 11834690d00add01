"""Functions for the tools that draw images: shapes as signed distances, pixels, and PNG files. Each run gives the same bytes."""
import math
import pathlib
import struct
import zlib

CONTENT = pathlib.Path(__file__).resolve().parent.parent / "content"
BLACK, WHITE = (0, 0, 0), (1, 1, 1)


# ---- colours: (r, g, b) in 0..1

def colour(text):
    """Parses #RRGGBB."""
    return tuple(int(text[i:i + 2], 16) / 255 for i in (1, 3, 5))


def house_colours():
    lines = (CONTENT / "theme/house.txt").read_text().splitlines()
    return {name.strip(): colour(value.strip()) for name, value in (line[7:].split("=") for line in lines if line.startswith("colour "))}


def mix(a, b, t):
    t = min(1, max(0, t))
    return tuple(x + (y - x) * t for x, y in zip(a, b))


def ramp(t, *stops):
    """The colour at t in a gradient of (position, colour)."""
    for (p, a), (q, b) in zip(stops, stops[1:]):
        if t <= q:
            return mix(a, b, (t - p) / (q - p))
    return stops[-1][1]


# ---- shapes: functions of a point x, y return its distance, negative inside. y points down

def rounded(x, y, left, top, right, bottom, radius):
    qx = abs(x - (left + right) / 2) - (right - left) / 2 + radius
    qy = abs(y - (top + bottom) / 2) - (bottom - top) / 2 + radius
    return min(max(qx, qy), 0) + math.hypot(max(qx, 0), max(qy, 0)) - radius


def disc(x, y, cx, cy, radius):
    return math.hypot(x - cx, y - cy) - radius


def stroke(x, y, ax, ay, bx, by, width):
    dx, dy = bx - ax, by - ay
    t = ((x - ax) * dx + (y - ay) * dy) / (dx * dx + dy * dy)
    t = min(1, max(0, t))
    return math.hypot(x - ax - t * dx, y - ay - t * dy) - width / 2


def line(x, y, points, width):
    return min(stroke(x, y, *a, *b, width) for a, b in zip(points, points[1:]))


def polygon(x, y, points):
    distance, inside = 1e9, False
    for (ax, ay), (bx, by) in zip(points, points[1:] + points[:1]):
        distance = min(distance, stroke(x, y, ax, ay, bx, by, 0))
        if (ay > y) != (by > y) and x < (bx - ax) * (y - ay) / (by - ay) + ax:
            inside = not inside
    return -distance if inside else distance


def curve(start, middle, end, steps=14):
    """Points of a quadratic Bezier curve, with `middle` as its control point."""
    return [tuple((1 - t) ** 2 * a + 2 * t * (1 - t) * b + t * t * c for a, b, c in zip(start, middle, end)) for t in (i / steps for i in range(steps + 1))]


def star_points(cx, cy, radius, points=5, inner=0.42, turn=0.0):
    return [(cx + reach * math.sin(angle), cy - reach * math.cos(angle))
            for reach, angle in ((radius if i % 2 == 0 else radius * inner, turn + i * math.pi / points) for i in range(2 * points))]


def cover(distance, soft=1.0):
    return min(1, max(0, 0.5 - distance / soft))


# ---- images

class Dot:
    """A pixel that is being drawn."""

    def __init__(self, under):
        self.colour, self.alpha = under, 0.0

    def add(self, colour, strength):
        if strength <= 0:
            return
        alpha = strength + self.alpha * (1 - strength)
        self.colour = mix(self.colour, colour, strength / alpha)
        self.alpha = alpha


def drawn(width, height, under, draw):
    """Rows of pixels. `under`: colour of transparent pixels, which mixes with their neighbours when the image is scaled down."""
    rows = []
    for y in range(height):
        row = bytearray()
        for x in range(width):
            dot = Dot(under)
            draw(dot, x + 0.5, y + 0.5)
            row += bytes(round(255 * min(1, max(0, v))) for v in (*dot.colour, dot.alpha))
        rows.append(bytes(row))
    return rows


def chunk(kind, data):
    return struct.pack(">I", len(data)) + kind + data + struct.pack(">I", zlib.crc32(kind + data))


def png(width, height, rows):
    raw = bytearray()
    before = bytes(width * 4)
    for row in rows:  # PNG filter "up": each byte as the difference to the byte above
        raw += b"\2" + bytes((a - b) & 255 for a, b in zip(row, before))
        before = row
    return (b"\x89PNG\r\n\x1a\n" + chunk(b"IHDR", struct.pack(">IIBBBBB", width, height, 8, 6, 0, 0, 0)) +
            chunk(b"IDAT", zlib.compress(bytes(raw), 9)) + chunk(b"IEND", b""))
