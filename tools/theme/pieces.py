"""The list of pieces that the house's one picture is put together from."""
import math

from drawing import BLACK, WHITE, house_colours

C = house_colours()
PIECES = []


class Piece:
    """Borders and what lies beyond the widget's own rect: left, top, right, bottom. `scale`: pixels of a drawn unit."""
    edge = 2  # pixels kept free of neighbours, which shine through where it is drawn small

    def __init__(self, name, width, height, border, beyond, under, scale, draw):
        self.name, self.width, self.height, self.border, self.beyond = name, round(width * scale), round(height * scale), border, beyond
        self.under, self.scale, self.draw = under, scale, draw


def piece(name, width, height, border=(0, 0, 0, 0), under=WHITE, beyond=(0, 0, 0, 0), scale=1):
    def keep(draw):
        PIECES.append(Piece(name, width, height, border, beyond, under, scale, draw))
        return draw
    return keep


def shadow(dot, distance, reach, strength, colour=BLACK):
    if distance < reach:
        fade = 1 - max(0, distance) / reach
        dot.add(colour, strength * fade * fade)


def turned(x, y, cx, cy, degrees):
    """Where a point lies for a shape that is turned clockwise around (cx, cy)."""
    angle = math.radians(degrees)
    dx, dy = x - cx, y - cy
    return cx + dx * math.cos(angle) + dy * math.sin(angle), cy - dx * math.sin(angle) + dy * math.cos(angle)
