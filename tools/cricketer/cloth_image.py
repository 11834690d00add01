"""Draws the image of all cloth, laid out flat: folds lit from above, the shirt's chevrons, the canes of the pads. White prints are transparent.

The pieces are where `prints.LAYOUT` says. Positions on a piece are measured from its lower left corner.
"""
import math
import random

from cricketer.prints import LAYOUT
from cricketer.shirt import AROUND, COLLAR_FROM, HEIGHT, HEM
from cricketer.vectors import clamp, mix
from drawing import png

SIZE = 512  # of the image, in pixels
# Width and height of the pieces on which positions are in metres. On all other pieces, positions are shares of the width and height.
METRES = {"Shirt": (AROUND, HEIGHT), "Sleeve": (0.48, 0.24), "Leg": (0.44, 1.0), "Pad": (0.36, 0.58), "Sticker": (0.09, 0.20)}

# The letters of the game's name: width, then lines. They are 1 high.
LETTERS = {
    "A": (0.7, [(0, 0), (0, 0.75), (0.2, 1), (0.5, 1), (0.7, 0.75), (0.7, 0)], [(0, 0.4), (0.7, 0.4)]),
    "E": (0.6, [(0.6, 1), (0, 1), (0, 0), (0.6, 0)], [(0, 0.5), (0.5, 0.5)]),
    "L": (0.55, [(0, 1), (0, 0), (0.55, 0)]),
    "R": (0.7, [(0, 0), (0, 1), (0.5, 1), (0.7, 0.82), (0.7, 0.65), (0.5, 0.45), (0, 0.45)], [(0.35, 0.45), (0.7, 0)]),
    "T": (0.7, [(0, 1), (0.7, 1)], [(0.35, 1), (0.35, 0)]),
    "V": (0.7, [(0, 1), (0.35, 0), (0.7, 1)]),
}
NAME = "TARVEL"


def name_lines():
    """Yields the lines of the game's name, 1 high, with its middle at x = 0."""
    gap = 0.42  # between two letters
    left = -(sum(LETTERS[letter][0] + gap for letter in NAME) - gap) / 2
    for letter in NAME:
        width, *lines = LETTERS[letter]
        for line in lines:
            yield [(left + x, y) for x, y in line]
        left += width + gap


class Image:
    def __init__(self):
        self.tone = [[1.0] * SIZE for _ in range(SIZE)]  # brightness; 1: plain cloth
        self.ink = [[0.0] * SIZE for _ in range(SIZE)]   # strength of the white prints, 0 to 1
        self.colours = {}                                # of the pixels that aren't grey, by (column, row)

    def pixels(self, piece, low=(0, 0), high=(1, 1)):
        """Yields column, row, and position of each pixel. `low`, `high`: corners of the wanted area, as shares of the piece."""
        (left, bottom), (right, top) = ((u * SIZE, v * SIZE) for u, v in LAYOUT[piece])
        width, height = METRES.get(piece, (1, 1))
        for row in range(max(int(top), int(mix(bottom, top, high[1]))), min(int(bottom), int(mix(bottom, top, low[1])) + 1)):
            for column in range(max(int(left), int(mix(left, right, low[0]))), min(int(right), int(mix(left, right, high[0])) + 1)):
                yield column, row, (column + 0.5 - left) / (right - left) * width, (bottom - row - 0.5) / (bottom - top) * height

    def near(self, piece, points, distance):
        """The pixels in a rectangle around these points."""
        width, height = METRES[piece]
        xs, ys = zip(*points)
        return self.pixels(piece, ((min(xs) - distance) / width, (min(ys) - distance) / height),
                           ((max(xs) + distance) / width, (max(ys) + distance) / height))

    def light(self, piece, change):
        """`change`: returns the new brightness for the old one and a position."""
        for column, row, x, y in self.pixels(piece):
            self.tone[row][column] = change(self.tone[row][column], x, y)

    def fold(self, piece, middle_x, middle_y, length, turn, width, depth):
        """A slightly curved fold: light at its upper side, dark at its lower side. `turn`: its angle; 0: horizontal."""
        along_x, along_y = math.cos(turn), math.sin(turn)
        for column, row, x, y in self.near(piece, [(middle_x, middle_y)], length / 2 + 2 * width):
            along = (x - middle_x) * along_x + (y - middle_y) * along_y
            across = (y - middle_y) * along_x - (x - middle_x) * along_y + 0.25 * along * along / length
            distance = abs(along) / (length / 2 + width)
            if distance < 1:
                self.tone[row][column] += depth * (1 - distance * distance) * (across / width) * math.exp(0.5 - (across / width) ** 2 * 2)

    def line(self, piece, points, width, strength=1.0):
        """Prints a line through these points."""
        blur = 0.0025  # width of its soft edge, in metres
        for column, row, x, y in self.near(piece, points, width):
            for (ax, ay), (bx, by) in zip(points, points[1:]):
                share = clamp(((x - ax) * (bx - ax) + (y - ay) * (by - ay)) / ((bx - ax) ** 2 + (by - ay) ** 2))
                cover = (width / 2 - math.hypot(x - mix(ax, bx, share), y - mix(ay, by, share))) / blur + 0.5
                self.ink[row][column] = max(self.ink[row][column], strength * min(1.0, cover))

    def png(self):
        rows = []
        for y in range(SIZE):
            row = bytearray()
            for x in range(SIZE):
                # Plain cloth has less than full brightness, so that lit folds can be brighter.
                row += bytes(max(0, min(255, round(value * 0.86))) for value in self.colours.get((x, y), [self.tone[y][x] * 250] * 3))
                row.append(round(255 * (1 - self.ink[y][x])))
            rows.append(bytes(row))
        return png(SIZE, SIZE, rows)


def cloth_image():
    """Returns the bytes of the PNG file."""
    image = Image()
    draw_shirt(image)
    draw_sleeves_and_legs(image)
    draw_equipment(image)
    draw_headgear_and_hair(image)
    draw_eye(image)
    return image.png()


# ---- clothes

# The shirt hangs from the armpits, is compressed at the waist, and has vertical folds below.
SHIRT_FOLDS = [  # x from the middle of chest or back, y, length, angle, width, depth
    (0.110, 0.440, 0.15, 0.50, 0.032, 0.40), (0.130, 0.365, 0.22, 0.95, 0.040, 0.60), (0.165, 0.290, 0.15, 0.60, 0.030, 0.50),
    (0.155, 0.235, 0.24, 0.25, 0.036, 0.65), (0.190, 0.180, 0.14, 0.00, 0.026, 0.45), (0.110, 0.085, 0.20, 1.35, 0.034, 0.45),
    (-0.100, 0.425, 0.19, -0.70, 0.034, 0.45), (-0.150, 0.335, 0.20, -0.80, 0.036, 0.60), (-0.170, 0.250, 0.20, -0.35, 0.036, 0.60),
    (-0.130, 0.200, 0.20, -0.10, 0.028, 0.45), (-0.150, 0.090, 0.18, -1.25, 0.034, 0.45),
]


def draw_shirt(image):
    back, sides = AROUND / 2, (AROUND / 4, AROUND * 3 / 4)
    collar = COLLAR_FROM - HEM
    for middle in (0, back, AROUND):  # its ends join at the chest
        for x, *fold in SHIRT_FOLDS:
            image.fold("Shirt", middle + x, *fold)

    def change(tone, x, y):
        from_side, from_chest = min(abs(x - side) for side in sides), min(x, AROUND - x)
        tone *= 1 - 0.38 * math.exp(-(from_side / 0.09) ** 2 - ((y - 0.33) / 0.12) ** 2) * clamp((0.455 - y) / 0.08)  # the shadow between arm and body
        tone *= 1 - 0.45 * clamp((1 - math.hypot(from_chest / 0.150, (0.70 - y) / 0.135)) / 0.25)  # the chin's shadow
        tone *= 1 - 0.15 * clamp((0.36 - y) / 0.16)  # the shadow below the chest
        if y < collar:
            tone *= 1 - 0.40 * math.exp(-abs(y - collar + 0.006) / 0.009)  # the shadow below the collar
        if 0.560 < y < collar and from_chest < 0.019:  # the strip with the buttons
            tone *= 0.72 if from_chest > 0.0145 or y < 0.565 else 1.06
        from_middle = abs((x / back + 0.5) % 1 - 0.5) * back  # of the chest or of the back
        height = y - 0.60 * from_middle
        chevrons = min(abs(height - 0.082), abs(height - 0.152)) - 0.021  # distance from their edges, negative inside
        tone *= 1 - 0.24 * clamp(0.5 - chevrons / 0.0022) * clamp((0.218 - from_middle) / 0.0022)
        return tone - (0.16 * math.exp(-((y - 0.022) / 0.005) ** 2) + 0.10 * max(0, 1 - y / 0.020))  # the hem

    image.light("Shirt", change)
    print_name_on_shirt(image, back, 1.352 - HEM, 0.042, 0.0095)
    for middle in (0, AROUND):
        print_name_on_shirt(image, middle, 1.240 - HEM, 0.040, 0.0115)
    for side in sides:  # two stripes on each side
        for x in (side - 0.052, side + 0.052):
            image.line("Shirt", [(x, 0.02), (x, 0.44)], 0.009)


def print_name_on_shirt(image, middle, bottom, height, width):
    """Prints the game's name around x = `middle`. It is mirrored, because the image is seen from the inside of the cloth. `width`: of the lines."""
    for line in name_lines():
        image.line("Shirt", [(middle - x * height, bottom + y * height) for x, y in line], width)


def draw_sleeves_and_legs(image):
    """Random folds, which continue beyond the seam, and stripes."""
    dice = random.Random(7)
    for count, piece, low, high, tilt, depth in ((4, "Sleeve", 0.04, 0.20, 0.4, 1), (5, "Leg", 0.40, 0.62, 0.3, 1.7), (5, "Leg", 0.78, 0.96, 0.5, 1.5),
                                                 (4, "Leg", 0.06, 0.16, 0.2, 1.2)):
        around = METRES[piece][0]
        for i in range(count):
            x = (i + dice.uniform(0.2, 0.8)) / count * around
            y, length, turn = dice.uniform(low, high), dice.uniform(0.14, 0.26), dice.choice((-1, 1)) * dice.uniform(0.1, tilt)
            width, strength = dice.uniform(0.020, 0.034), depth * dice.uniform(0.22, 0.34)
            for beyond in (-around, 0, around):
                image.fold(piece, x + beyond, y, length, turn, width, strength)
    image.line("Sleeve", [(0, 0.062), (METRES["Sleeve"][0], 0.062)], 0.013)
    # The stripe is slightly in front of the leg's side, so that it is visible on both legs from the front.
    for width, strength in ((0.052, 0.30), (0.018, 1)):
        image.line("Leg", [(0.158, 0.0), (0.158, 1.0)], width, strength)


# ---- equipment

def draw_equipment(image):
    def pad(tone, x, y):
        """Vertical canes at a distance of 6 cm."""
        from_gap = abs((x / 0.06 + 0.5) % 1 - 0.5) * 0.06
        return tone - 0.42 * math.exp(-(from_gap / 0.005) ** 2) - 0.05 * math.cos(x / 0.06 * 2 * math.pi)

    def grain(x, y):
        return 0.96 + 0.05 * math.sin(x * 42 + 0.8 * math.sin(y * 5)) - 0.10 * max(0, y - 0.85) / 0.15

    image.light("Pad", pad)
    image.light("Wood", lambda _, x, y: grain(x, y))
    image.light("Wood, mirrored", lambda _, x, y: grain(1 - x, y))
    width, length = METRES["Sticker"]
    for line in name_lines():  # along the bat, also mirrored
        image.line("Sticker", [(width / 2 + (y - 0.5) * 0.030, length / 2 + x * 0.030) for x, y in line], 0.008)


# ---- on the head

def draw_headgear_and_hair(image):
    def hair(_, x, y):
        at = x * 10 + 0.5 * math.sin(y * 9)
        return 0.90 + 0.10 * math.sin(at * 2.1) * math.sin(at * 0.9 + 1) + 0.04 * math.sin(at * 5 + y * 3)

    def cap(tone, x, y):
        """A seam between two panels, and stitches beside it."""
        return tone - (0.30 * math.exp(-(x / 0.06) ** 2) + 0.10 * math.exp(-((x - 0.2) / 0.03) ** 2) * (int(y * 40) % 2))

    def emblem(tone, x, y):
        """Three stumps and a bail."""
        is_bail = 0.76 < y < 0.87 and 0.2 < x < 0.8
        is_stump = y < 0.70 and min(abs(x - middle) for middle in (0.25, 0.5, 0.75)) < 0.062
        return 0.30 if is_bail or is_stump else tone

    image.light("Hair", hair)
    image.light("Cap", cap)
    image.light("Emblem", emblem)
    for column, row, x, y in image.pixels("Bandana"):  # rows of dots, alternately at the left and at the right edge
        for i in range(12):
            distance = math.hypot(x - i % 2, (y * 12 - i - 0.5) * 0.56)
            image.ink[row][column] = max(image.ink[row][column], 0.7 * clamp((0.19 - distance) / 0.06 + 0.5))


def draw_eye(image):
    for column, row, u, v in image.pixels("Eye"):
        x, y = (u * 2 - 1) / 0.84, (v * 2 - 1) / 0.84  # from the centre; 1: edge of the white of the eye
        colour = [250 - shade * clamp(y + 0.15) for shade in (120, 105, 70)]  # in the shadow of the eyelid

        def paint(tint, centre_x, centre_y, half_width, half_height, strength=1):
            distance = math.hypot((x - centre_x) / half_width, (y - centre_y) / half_height)
            cover = strength * clamp((1 - distance) / 0.05 * min(half_width, half_height) + 0.5)
            colour[:] = [mix(a, b, cover) for a, b in zip(colour, tint)]

        paint((58, 28, 14), 0, 0, 0.76, 0.80)
        glow = max(0.0, 0.5 - y * 0.8)  # light passes through the iris and brightens its lower part
        paint((128 + 80 * glow, 66 + 62 * glow, 28 + 30 * glow), 0, 0, 0.66, 0.70)
        paint((14, 9, 12), 0, 0.02, 0.42, 0.46)
        paint((255, 255, 255), -0.26, 0.30, 0.20, 0.21)
        paint((255, 255, 255), 0.26, -0.30, 0.10, 0.10, 0.75)
        image.colours[column, row] = colour
