#!/usr/bin/env python3
"""Writes the flight of each delivery to src/generated/game/bowling_flights.cpp. It follows from the codes in the delivery's identifier,
except for three deliveries.

    tools/make_bowling_flights.py                  writes the table
    tools/make_bowling_flights.py --draw FILE.ppm  also draws all curves, grouped by speed, movement and length

tools/deliveries.txt lists the deliveries. Some numbers below were chosen by hand, the others follow from how a ball flies. Curves that were
edited and saved in `./play --show bowling` override this table.

Time runs from 0 (out of the hand) to 1; the ball passes the bat at 0.5. Height is a share of the hand's height,
sideways is in metres from the bowler's hand. Seen by the bowler, +x is to the right: the leg side of a right-handed batter.
"""
import pathlib
import re
import struct
import typing

import usage

ROOT = pathlib.Path(__file__).resolve().parent.parent
LIST = ROOT / "tools/deliveries.txt"
OUT = ROOT / "src/generated/game/bowling_flights.cpp"


def constant(header, name):
    """Reads a constant of the game's code."""
    return float(re.search(rf"\b{name} = ([\d.]+)", (ROOT / "src/logic/game/ball" / header).read_text())[1])


# Where the ball leaves the hand, in metres: z, height, and distance from the middle of the pitch (`HAND`). If you change one of them, change
# `BallFlight::ReleasePoint`, too.
HAND_Z, HAND_HEIGHT = 2.44, 2.25
HAND = {("RGHT", "OVER"): -0.3, ("RGHT", "ARND"): 0.534, ("LEFT", "OVER"): 0.3, ("LEFT", "ARND"): -0.534}
BAT = 0.5  # when the ball passes the bat
DISTANCE = constant("ball_flight.h", "DistanceToBat") / BAT  # that the ball covers, in metres
STUMPS = (constant("pitch.h", "StumpsZ") - HAND_Z) / DISTANCE  # when the ball passes the stumps


class Delivery(typing.NamedTuple):
    """A row of tools/deliveries.txt. The codes are the parts of its identifier, without the number at its end."""
    number: int
    identifier: str
    name: str
    arm: str
    approach: str
    speed: str
    kind: str
    length: str
    line: str
    batter: str


def read():
    deliveries = []
    for row in LIST.read_text().splitlines():
        if not row.startswith("#"):
            number, identifier, name = row.split(maxsplit=2)
            deliveries.append(Delivery(int(number), identifier, name, *identifier.split("_")[:-1]))
    return deliveries


def key(time, value, slope_in, slope_out=None):
    """A point of a curve. With one slope the curve is smooth; a bounce or a sudden turn has two."""
    return (time, value, slope_in, slope_in if slope_out is None else slope_out)


# ---- height: a curve for each speed and length

HEIGHTS = {
    # Bounces about halfway to the bat, and still rises when it passes the batter's head.
    ("FAST", "BNCR"): [key(0, 1, -3.42), key(0.2217, 0, -5.6, 4.2), key(1, 0.2, -2.9)],
    ("FAST", "SHRT"): [key(0, 1, -2.3), key(0.2739, 0, -5.0, 3.45), key(1, 0.08, -2.9)],
    ("FAST", "FULL"): [key(0, 1, -0.55), key(0.4, 0, -4.4, 2.5), key(1, 0.05, -2.2)],
    ("FAST", "LOFT"): [key(0.001328209, 0.9986339, 0, 0.08980304), key(0.5998484, -0.003867038, -3.780373, 2.576483),
                       key(1, 0.5546608, 0.2552103)],
    ("MEDM", "BNCR"): [key(0, 1, -2.3), key(0.23, 0, -6.4, 5.0), key(0.5, 0.745, 0.7), key(1, 0.15, -3.0)],
    ("MEDM", "SHRT"): [key(0, 1, -0.02655887), key(0.3257751, 0, -7.013209, 6.064216), key(0.5, 0.5, 1.019026),
                       key(0.9972603, 0.2013752, -1.581547)],
    ("MEDM", "FULL"): [key(0, 1, 1.2), key(0.4503, 0, -6.5, 4.4), key(0.92, 0.004, -4.0, 2.8), key(1, 0.17, 1.4)],
    ("MEDM", "LOFT"): [key(0, 1, 0.9), key(0.57, 0, -5.9, 3.9), key(0.96, 0.003, -3.5, 2.4), key(1, 0.08, 1.6)],
    ("SLOW", "SHRT"): [key(0, 1.002136, 2.6), key(0.425, 0.002, -8.6, 6.4), key(0.5, 0.43, 4.6), key(0.875, 0.004, -5.2, 3.4),
                       key(1, 0.22, 0.3)],
    ("SLOW", "FULL"): [key(0, 1.002136, 2.515472), key(0.4497329, 0.002319336, -8.707745, 4.132274),
                       key(0.6921993, 0.005522352, -3.677547, 2.707862), key(0.8814569, 0.003676704, -2.277787, 1.347791),
                       key(1.000305, -0.008514404, -1.860084)],
    # Rises above the batter's eyes, and reaches the bat without a bounce.
    ("SLOW", "HIFT"): [key(0, 1, 2.6), key(0.6416, 0, -4.5, 3.3), key(0.9, 0.004, -3.3, 2.3), key(1, 0.12, 0.4)],
}


def height(delivery):
    keys = HEIGHTS[delivery.speed, delivery.length]
    if delivery.number == 90:  # stays lower after the bounce than other deliveries of its kind
        return [keys[0], keys[1], key(BAT, 0.46, 1.6), keys[-1]]
    if (delivery.speed, delivery.length, delivery.line) == ("MEDM", "SHRT", "OFFS"):  # bounces higher outside the off stump
        return [keys[0], keys[1], key(BAT, 0.54, 1.1), keys[-1]]
    return keys


def bounce_time(keys):
    """The time at which the ball first touches the ground."""
    return next(k[0] for k in keys[1:] if k[1] < 0.01)


# ---- sideways: the position at which the ball passes the bat or the stumps, and its path

# Players must see early to which side to hit the ball. So the two lines are far apart, and nearly all swinging balls curve by the same amount.
MIDDLE, LEG, OFF = 0.027, -0.08, 0.70  # positions at which balls pass the bat or the stumps, in metres from the middle to the off side
# Sideways speeds in metres per unit of time. A ball that swings leaves the hand slower by SWING than its mean speed, and reaches the bat faster by
# SWING. A spinning ball changes its speed by BREAK where it bounces.
SWING = 1.9
BREAK = {"FNGR": 3.6, "WRST": 4.6}
SWING_LATE = (68, 70)  # numbers of the deliveries that fly straight until 0.3, and then swing sharply


def sideways(delivery):
    arm, kind = delivery.arm, delivery.kind
    hand = HAND[arm, delivery.approach]
    off = -1 if delivery.batter == "RGHT" else 1
    when, place = (BAT, OFF * off) if delivery.line == "OFFS" else (STUMPS, (LEG if kind == "INSW" else MIDDLE) * off)
    if kind == "STRT":
        slope = round((place - hand) / when, 2)
        # The outer slopes (1) have no effect, because they are outside the curve.
        return [key(0, 0, 1, slope), key(1, slope, slope, 1)]
    if kind in ("INSW", "OTSW"):
        bend = SWING * (-off if kind == "INSW" else off)
        swings_late = delivery.number in SWING_LATE
        gain = bend * 1.5 if swings_late else bend  # at the bat, relative to the mean speed
        mean = (place - hand - gain * (when - BAT)) / when
        late = mean + gain
        from_bat = [key(BAT, mean * BAT, late), key(1, mean * BAT + late * (1 - BAT), late)]
        if swings_late:
            early = mean - bend * 0.6
            return [key(0, 0, early), key(0.3, early * 0.3, early), *from_bat]
        return [key(0, 0, mean - bend), *from_bat]
    # A spin bowler's ball changes its direction where it bounces. Finger spin of a right arm and wrist spin of a left arm go to the bowler's right.
    turn = BREAK[kind] * (1 if (kind == "FNGR") == (arm == "RGHT") else -1)
    if (kind, arm, delivery.approach, delivery.line, delivery.length) == ("FNGR", "RGHT", "OVER", "MIDL", "FULL"):  # chosen by hand
        return [key(0, 0, -0.30443, -0.2310989), key(0.45, -0.1039945, -0.2310989, 3.366419), key(1.000732, 1.75, 3.366419, 5.643093)]
    bounce = bounce_time(height(delivery))
    before = (place - hand - turn * (when - bounce)) / when
    after = before + turn
    return [key(0, 0, before), key(bounce, before * bounce, before, after), key(1, before * bounce + after * (1 - bounce), after)]


def shortest(value, bits):
    texts = [f"{value:.{digits}g}" for digits in range(1, 10)]
    return next((text for text in texts if struct.pack("f", float(text)) == bits), texts[-1])


def single(value):
    """The shortest text that gives the same single-precision number."""
    # Rounded twice, which changes the last digit of a few numbers. Published versions contain these numbers, and both players need the same flights.
    bits = struct.pack("f", float(shortest(value, struct.pack("f", value))))
    text = shortest(struct.unpack("f", bits)[0], bits)
    if float(text) == 0:
        return "0"
    return text + "f" if "." in text or "e" in text else text


def at(keys, time):
    """The curve's value (a cubic Hermite spline)."""
    if time <= keys[0][0]:
        return keys[0][1]
    for a, b in zip(keys, keys[1:]):
        if time < b[0]:
            d = b[0] - a[0]
            s = (time - a[0]) / d
            return ((2 * s**3 - 3 * s**2 + 1) * a[1] + (s**3 - 2 * s**2 + s) * d * a[3] + (3 * s**2 - 2 * s**3) * b[1]
                    + (s**3 - s**2) * d * b[2])
    return keys[-1][1]


def curve(keys):
    return "{" + ", ".join("{" + ", ".join(single(v) for v in k) + "}" for k in keys) + "}"


def write(deliveries):
    curves, lines = [], []
    for delivery in deliveries:
        both = curve(height(delivery)), curve(sideways(delivery))
        curves += [text for text in both if text not in curves]
        lines.append(f'{{{delivery.number}, "{delivery.identifier}", "{delivery.name}", {curves.index(both[0])}, {curves.index(both[1])}}}')
    text = ["// Written by tools/make_bowling_flights.py. Don't edit this file.",
            '#include "generated/game/bowling_flights.h"', "", "namespace Generated::Game", "{",
            "\tconst std::vector<std::vector<FlightKey>> FlightCurves =", "\t{"]
    text += [f"\t\t{one}," for one in curves]
    text += ["\t};", "\tconst std::vector<BowlingFlight> BowlingFlights =", "\t{"]
    text += [f"\t\t{one}," for one in lines]
    text += ["\t};", "}", ""]
    OUT.parent.mkdir(parents=True, exist_ok=True)
    OUT.write_text("\n".join(text))


# ---- drawing the curves

class Picture:
    def __init__(self, width, height):
        self.width, self.height = width, height
        self.dots = bytearray(b"\xff" * (width * height * 3))

    def dot(self, x, y, colour):
        x, y = int(x), int(y)
        if 0 <= x < self.width and 0 <= y < self.height:
            self.dots[(y * self.width + x) * 3:(y * self.width + x) * 3 + 3] = bytes(colour)

    def line(self, x0, y0, x1, y1, colour):
        steps = int(max(abs(x1 - x0), abs(y1 - y0), 1))
        for i in range(steps + 1):
            self.dot(x0 + (x1 - x0) * i / steps, y0 + (y1 - y0) * i / steps, colour)

    def save(self, file):
        pathlib.Path(file).write_bytes(b"P6 %d %d 255\n" % (self.width, self.height) + self.dots)


def panel(picture, left, top, wide, high, lowest, highest, lines, marks):
    """Draws curves of one kind: time runs to the right; vertical lines mark the bat and the stumps, horizontal lines the values in `marks`.
    `lowest`, `highest`: the range of values."""
    def place(time, value):
        return left + time * wide, top + high * (1 - (value - lowest) / (highest - lowest))
    for value, colour in marks:
        picture.line(*place(0, value), *place(1, value), colour)
    for time, colour in ((0, (0, 0, 0)), (BAT, (60, 60, 60)), (STUMPS, (190, 190, 190))):
        picture.line(*place(time, lowest), *place(time, highest), colour)
    for value_at, colour in lines:
        dots = [place(i / 200, value_at(i / 200)) for i in range(201)]
        for a, b in zip(dots, dots[1:]):
            if top <= a[1] <= top + high and top <= b[1] <= top + high:
                picture.line(*a, *b, colour)


def draw(deliveries, file):
    """Left: metres above the ground. Right, for each batting hand: metres across the pitch, up is the bowler's right.
    Red: middle line, blue: off line. Grey lines on the left: heights of the stumps and of a batter."""
    families = {}
    for one in deliveries:
        families.setdefault((one.speed, one.kind, one.length), []).append(one)
    wide, high, gap = 380, 150, 14
    columns = 2
    across = 3 * (wide + gap) + 20
    rows = -(-len(families) // columns)
    picture = Picture(columns * across, rows * (high + gap) + gap)
    for i, ((speed, kind, length), members) in enumerate(sorted(families.items())):
        left, top = (i // rows) * across + gap, (i % rows) * (high + gap) + gap
        print(f"column {i // rows + 1}, row {i % rows + 1}: {speed} {kind} {length}, at the bat "
              f"{HAND_HEIGHT * at(height(members[0]), BAT):.2f} m high")
        colours = {"MIDL": (220, 40, 40), "OFFS": (40, 80, 220)}
        heights = [((lambda time, keys=height(one): HAND_HEIGHT * at(keys, time)), colours[one.line]) for one in members]
        panel(picture, left, top, wide, high, -0.1, 3.2, heights, ((0, (0, 150, 0)), (0.71, (200, 200, 200)), (1.7, (200, 200, 200))))
        for column, hand in ((1, "RGHT"), (2, "LEFT")):
            paths = [((lambda time, keys=sideways(one), x=HAND[one.arm, one.approach]: x + at(keys, time)), colours[one.line])
                     for one in members if one.batter == hand]
            panel(picture, left + column * (wide + gap), top, wide, high, -2, 2, paths, ((0, (0, 150, 0)),))
    picture.save(file)


def main():
    options = usage.arguments(__doc__)
    options.add_argument("--draw", metavar="FILE.ppm")
    picture = options.parse_args().draw
    deliveries = read()
    write(deliveries)
    if picture:
        draw(deliveries, picture)


if __name__ == "__main__":
    main()
