"""The list of all pieces in the theme's image. The other files in this folder add their pieces to the list."""
import math

from drawing import BLACK, WHITE, house_colours

C = house_colours()
PIECES = []


class Piece:
    """`border` (doesn't stretch) and `beyond` (reaches outside the widget's rect, such as a shadow): left, top, right, bottom. `scale`: pixels per drawn unit."""
    edge = 2  # margin that repeats the outermost pixels: without it, neighbouring pieces would be visible at the edges when the piece is drawn small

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
    """Transforms a point for drawing a shape that is rotated clockwise around (cx, cy)."""
    angle = math.radians(degrees)
    dx, dy = x - cx, y - cy
    return cx + dx * math.cos(angle) + dy * math.sin(angle), cy - dx * math.sin(angle) + dy * math.cos(angle)
