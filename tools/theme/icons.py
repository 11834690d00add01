"""Icons of 96 x 96 units. White ones get their colour from the widget that shows them; the others have their own colours and a dark edge."""
import math

from drawing import WHITE, cover, disc, line, mix, polygon, ramp, rounded, star_points, stroke
from theme.pieces import C, piece, turned


def icon(name, under=WHITE, scale=1.0):
    return piece(name, 96, 96, under=under, scale=scale)


def glyph(name):
    """A white icon. The decorated function returns the distance of a point from its shape."""
    def keep(distance):
        @icon(name)
        def draw(dot, x, y):
            dot.add(WHITE, cover(distance(x, y)))
        return distance
    return keep


EDGE = mix(C["rust"], C["ink"], 0.45)
PALE_GOLD = mix(C["floodlight"], WHITE, 0.35)


# ---- icons with colours of their own

@icon("Ticket", C["amber"], 2)
def ticket(dot, x, y):
    """A ticket for an attempt at an event, with a perforated stub."""
    x, y = turned(x, y, 48, 48, -14)
    d = max(rounded(x, y, 5, 22, 91, 74, 7), 7 - disc(x, y, 66, 20, 0), 7 - disc(x, y, 66, 76, 0))
    dot.add(EDGE, cover(d - 3.5, 0.5))
    dot.add(ramp(y / 96, (0.1, PALE_GOLD), (0.45, C["floodlight"]), (0.95, C["amber"])), cover(d, 0.5))
    stub = max(d + 4.5, 66 - x)
    dot.add(mix(C["leather"], C["seam"], (y - 24) / 60), cover(stub, 0.5))
    dot.add(mix(C["floodlight"], WHITE, 0.6), 0.7 * cover(abs(max(d + 4.5, x - 60)) - 0.9, 0.5))
    dot.add(EDGE, cover(max(abs(x - 66) - 1.3, abs(y % 7 - 3.5) - 2, d + 4), 0.5))
    dot.add(C["leather"], cover(polygon(x, y, star_points(34, 49, 15, inner=0.46)) - 1.5, 0.5))
    dot.add(mix(C["floodlight"], WHITE, 0.5), cover(polygon(x, y, star_points(79, 49, 7, inner=0.46)) - 0.6, 0.5))


@icon("Warning", C["leather"], 4 / 3)
def warning(dot, x, y):
    """Marks an error."""
    d = polygon(x, y, [(48, 18), (84, 78), (12, 78)]) - 7
    dot.add(mix(C["seam"], C["night"], 0.5), cover(d - 3))
    dot.add(WHITE, cover(d))
    dot.add(ramp(y / 96, (0.1, C["theirs"]), (0.9, C["leather"])), cover(d + 4.5))
    dot.add(WHITE, cover(min(rounded(x, y, 43, 34, 53, 60, 5), disc(x, y, 48, 70, 5.6))))


@icon("GoldLock", C["amber"], 4 / 3)
def gold_lock(dot, x, y):
    bow = max(abs(rounded(x, y, 27, 12, 69, 90, 21)) - 5.5, y - 48)
    body = rounded(x, y, 16, 42, 80, 88, 9)
    dot.add(C["night"], cover(min(bow, body) - 4))
    dot.add(mix(C["mist"], C["rim"], x / 130), cover(bow))
    dot.add(ramp((y - 42) / 46, (0, PALE_GOLD), (0.35, C["floodlight"]), (1, C["amber"])), cover(body))
    dot.add(mix(C["seam"], C["ink"], 0.4), cover(min(disc(x, y, 48, 60, 6), stroke(x, y, 48, 60, 48, 73, 7))))


@icon("Rise", C["grass"])
def rise(dot, x, y):
    """An arrow that points up, for example for an available upgrade."""
    near = abs(x - 48)
    d = polygon(near, y, [(0, 12), (34, 48), (16, 48), (16, 82), (0, 82)]) - 2
    dot.add(mix(C["turf"], C["night"], 0.6), cover(d - 5))
    dot.add(mix(mix(C["grass"], WHITE, 0.3), C["grass"], y / 60), cover(d))


# ---- white icons

@glyph("Back")
def back(x, y):
    return line(x, y, [(58, 20), (32, 48), (58, 76)], 15)


@glyph("Next")
def forward(x, y):
    return back(96 - x, y)


@glyph("Close")
def close(x, y):
    return line(abs(x - 48), abs(y - 48), [(0, 0), (23, 23)], 17)


@glyph("Plus")
def plus(x, y):
    return min(rounded(x, y, 16, 39, 80, 57, 5), rounded(x, y, 39, 16, 57, 80, 5))


@glyph("Tick")
def tick(x, y):
    return line(x, y, [(20, 50), (40, 69), (76, 28)], 16)


@glyph("Question")
def question(x, y):
    hook = min(abs(disc(x, y, 48, 34, 16)) - 6.5 if not (x < 48 and y > 34) else 99, disc(x, y, 32, 34, 6.5))
    return min(hook, stroke(x, y, 48, 50, 48, 56, 13), disc(x, y, 48, 77, 8))


@glyph("Info")
def info(x, y):
    return min(disc(x, y, 48, 22, 9), rounded(x, y, 39.5, 38, 56.5, 82, 6))


@glyph("Settings")
def settings(x, y):
    """A wheel with eight teeth."""
    away = math.hypot(x - 48, y - 48)
    turn = math.atan2(y - 48, x - 48) / (math.pi / 4)
    off = (turn - round(turn)) * (math.pi / 4)
    tooth = rounded(away * math.cos(off), away * math.sin(off), 20, -7.5, 42, 7.5, 4)
    return max(min(away - 31, tooth), 13.5 - away)


@glyph("Clock")
def clock(x, y):
    return min(abs(disc(x, y, 48, 48, 35)) - 5, line(x, y, [(48, 30), (48, 49), (61, 57)], 9))


@glyph("Power")
def power(x, y):
    return polygon(x, y, [(58, 8), (20, 52), (44, 52), (36, 88), (76, 40), (52, 40)]) - 2


@glyph("Video")
def video(x, y):
    return max(rounded(x, y, 8, 18, 88, 78, 13), 1 - polygon(x, y, [(39, 35), (62, 48), (39, 61)]))


@glyph("Play")
def play(x, y):
    return polygon(x, y, [(30, 20), (74, 48), (30, 76)]) - 6


@glyph("Lock")
def lock(x, y):
    bow = max(abs(rounded(x, y, 29, 14, 67, 90, 19)) - 5.5, y - 48)
    return max(min(bow, rounded(x, y, 18, 42, 78, 86, 9)), 7 - math.hypot(x - 48, y - 63))


@icon("Cards")
def cards(dot, x, y):
    """Two cards, one partly behind the other."""
    dot.add(WHITE, 0.55 * cover(rounded(*turned(x, y, 38, 50, -14), 14, 22, 58, 78, 8)))
    front = rounded(*turned(x, y, 58, 48, 4), 36, 18, 82, 78, 8)
    dot.alpha *= 1 - cover(front - 4)
    dot.add(WHITE, cover(front))


@glyph("Shop")
def shop(x, y):
    """The shop: a stall with an awning."""
    awning = polygon(x, y, [(20, 14), (76, 14), (88, 42), (8, 42)]) - 1
    tips = min(disc(x, y, cx, 43, 10) for cx in (18, 38, 58, 78))
    house = max(rounded(x, y, 17, 46, 79, 86, 4), -rounded(x, y, 27, 60, 46, 99, 3), -rounded(x, y, 54, 60, 70, 74, 3))
    return min(awning, tips, max(house, 59 - y))


@glyph("Bag")
def bag(x, y):
    handle = max(abs(rounded(x, y, 33, 14, 63, 60, 11)) - 4.5, y - 32)
    body = rounded(x, y, 8, 30, 88, 80, 13)
    straps = min(abs(x - 28), abs(x - 68)) - 3
    return min(handle, max(body, -straps))


def bust(x, y, cx, size):
    """Head and shoulders."""
    x, y = (x - cx) / size, (y - 84) / size
    return min(disc(x, y, 0, -48, 16), max(rounded(x, y, -27, -26, 27, 40, 20), y)) * size


@glyph("People")
def people(x, y):
    front = bust(x, y, 36, 1)
    return min(front, max(bust(x, y, 68, 0.82), 5 - front))


@glyph("Person")
def person(x, y):
    """A head under a cap."""
    head = max(disc(x, y, 48, 38, 18), 33 - y)
    cap = max(disc(x, y, 48, 32, 20), y - 29)
    return min(head, cap, rounded(x, y, 46, 24, 78, 30, 3), max(rounded(x, y, 14, 62, 82, 120, 26), y - 86))


@glyph("Home")
def home(x, y):
    roof = polygon(x, y, [(48, 14), (86, 48), (10, 48)]) - 3
    return min(roof, max(rounded(x, y, 22, 44, 74, 84, 5), -rounded(x, y, 40, 60, 56, 99, 3)))


def cloth_and_pole(x, y):
    """Returns the distances from the two parts of a waving flag."""
    wave = 5 * math.sin(x / 13)
    return max(abs(x - 52) - 32, abs(y - 34 - wave) - 20), stroke(x, y, 20, 10, 20, 88, 7)


@glyph("Flag")
def flag(x, y):
    return min(cloth_and_pole(x, y))


@glyph("Star")
def star(x, y):
    return polygon(x, y, star_points(48, 51, 38, inner=0.47)) - 4


@glyph("Share")
def share(x, y):
    return min(disc(x, y, 26, 48, 13), disc(x, y, 70, 22, 13), disc(x, y, 70, 74, 13), line(x, y, [(70, 22), (26, 48), (70, 74)], 7))


@glyph("Mail")
def mail(x, y):
    return max(rounded(x, y, 10, 22, 86, 76, 8), -line(x, y, [(14, 28), (48, 54), (82, 28)], 6))


@glyph("Pencil")
def pencil(x, y):
    """A pencil, which marks values that the player can edit."""
    x, y = turned(x, y, 48, 48, 45)
    body = rounded(x, y, 36, 4, 60, 70, 5)
    return min(max(body, -stroke(x, y, 30, 20, 66, 20, 6)), polygon(x, y, [(36, 72), (60, 72), (48, 94)]))


@glyph("Camera")
def camera(x, y):
    body = min(rounded(x, y, 10, 26, 86, 80, 12), rounded(x, y, 32, 14, 64, 34, 8))
    return max(body, -(abs(disc(x, y, 48, 52, 17)) - 4))


@glyph("Chat")
def chat(x, y):
    bubble = min(rounded(x, y, 10, 16, 86, 68, 20), polygon(x, y, [(26, 60), (50, 60), (22, 88)]) - 2)
    return max(bubble, -min(disc(x, y, dot, 42, 5.5) for dot in (30, 48, 66)))


@glyph("Sound")
def sound(x, y):
    horn = polygon(x, y, [(14, 38), (28, 38), (48, 20), (48, 76), (28, 58), (14, 58)]) - 2
    waves = min(abs(math.hypot(x - 46, y - 48) - reach) - 3.5 for reach in (20, 35))
    return min(horn, max(waves, abs(y - 48) - (x - 46) * 0.9))


@glyph("Globe")
def globe(x, y):
    d = disc(x, y, 48, 48, 36)
    lines = min(abs(math.hypot((x - 48) * 2.1, y - 48) - 36) / 1.6, abs(x - 48), abs(y - 48)) - 2.5
    return min(abs(d) - 4.5, max(lines, d))


@glyph("Bat")
def bat(x, y):
    x, y = turned(x, y, 48, 48, 45)
    return min(rounded(x, y, 37, 26, 59, 92, 8), rounded(x, y, 43.5, -2, 52.5, 30, 4))


# ---- icons for skills, and for playing styles in templates. Cards in the game show the style icons of tools/make_pictures.py instead

@glyph("StyleLoft")
def style_loft(x, y):
    arc = max(abs(math.hypot((x - 60) * 0.92, y - 62) - 40) - 4, y - 62, x - 60)
    return min(arc, disc(x, y, 64, 24, 10), rounded(x, y, 16, 74, 80, 80, 3))


@glyph("StyleFast")
def style_fast(x, y):
    return min(disc(x, y, 66, 48, 17), line(x, y, [(14, 34), (42, 34)], 7), line(x, y, [(10, 48), (42, 48)], 7), line(x, y, [(14, 62), (42, 62)], 7))


@glyph("StyleSpin")
def style_spin(x, y):
    away = math.hypot(x - 48, y - 50)
    ring = max(abs(away - 30) - 4, min(x - 52, 46 - y) * 0.9)  # with a gap, for the arrowhead
    return min(ring, polygon(x, y, [(50, 8), (50, 32), (70, 20)]) - 1, disc(x, y, 48, 50, 12))


@glyph("Accuracy")
def accuracy(x, y):
    away = math.hypot(x - 48, y - 48)
    return min(abs(away - 34) - 5, away - 12)


@glyph("Variation")
def variation(x, y):
    ways = min(line(x, y, [(48, 82), (48, 20)], 8), line(x, y, [(48, 82), (22, 32)], 8), line(x, y, [(48, 82), (74, 32)], 8))
    return min(ways, disc(x, y, 48, 18, 8), disc(x, y, 20, 28, 8), disc(x, y, 76, 28, 8))
