"""The layout of the cloth's image (Folds.png), which contains the folds and prints of all materials: where each piece of cloth is, and which position
in the image belongs to a point of the body.

Positions are (u, v): shares of the image's width and height, v down.
"""
import math

from cricketer.vectors import clamp, mix

# Position of each piece: (left, bottom), (right, top). The shirt begins and ends at the middle of the chest, so its back is in the middle. Printed
# pieces are symmetric to the image's vertical middle line: mirrored cricketers use the image mirrored at this line, so that prints aren't reversed.
LAYOUT = {
    "Shirt": ((0.0, 0.5), (1.0, 0.0)),
    "Sleeve": ((0.375, 0.75), (0.625, 0.51)),
    "Sticker": ((0.41, 0.99), (0.59, 0.76)),
    "Pad": ((0.0, 0.75), (0.25, 0.51)),
    "Eye": ((0.02, 0.97), (0.20, 0.79)),
    "Leg": ((0.75, 0.99), (1.0, 0.51)),
    "Bandana": ((0.212, 0.985), (0.248, 0.785)),
    "Hair": ((0.26, 0.73), (0.36, 0.52)),
    "Cap": ((0.64, 0.73), (0.74, 0.52)),
    "Emblem": ((0.596, 0.98), (0.634, 0.93)),
    "Wood": ((0.64, 0.98), (0.74, 0.77)),
    "Wood, mirrored": ((0.26, 0.98), (0.36, 0.77)),
}


def strip(piece, low, high):
    """The corners of a horizontal strip of a piece, for `Part.band`. `low`, `high`: shares of the piece's height, from its bottom."""
    (left, bottom), (right, top) = LAYOUT[piece]
    margin = 0.004  # so that the neighbouring piece isn't visible at the seam
    return ((left + margin, mix(bottom, top, low)), (right - margin, mix(bottom, top, high)))


def repeated(piece, across, up):
    """A position on a piece that is repeated side by side, alternately mirrored. `across`: in widths of the piece. `up`: share of its height."""
    (left, bottom), (right, top) = LAYOUT[piece]
    return (mix(left, right, 1 - abs(across % 2 - 1)), mix(bottom, top, clamp(up)))


def position_of(part, material, place):
    """The position in the image for a point that got none when its face was added; None: plain cloth. `part`: the part's name."""
    x, y, z = place
    turn = math.atan2(x, z)  # around the head, 0 in front
    if part == "Hair Afro":
        return None  # curls have no strands
    if material == "Hair":  # strands from the crown down
        return repeated("Hair", turn / (math.pi / 12), (y + 0.1) / 0.46)
    if material == "Hat" and part.startswith("Cap"):  # six panels
        return repeated("Cap", turn / (math.pi / 6), (y - 0.15) / 0.2)
    if part == "Bandana":
        return repeated("Bandana", turn / (math.pi / 9), 1 - math.atan2(math.hypot(x, z), y - 0.14) / 2.1)
    if part == "Emblem":  # on the shirt
        return repeated("Emblem", (x + 0.107) / 0.044, (y - 1.325) / 0.058)
    if part.startswith("Cap") and material == "Peak" and 0.23 < y < 0.28:  # the emblem on the cap's front
        middle = -0.055 if part.endswith("Turned") else 0
        return repeated("Emblem", (x - middle + 0.022) / 0.044, (y - 0.230) / 0.045)
    if material == "Wood":  # the grain of the bat
        return repeated("Wood", (x + 0.06) / 0.12, (y - 0.16) / 0.6)
    return None
