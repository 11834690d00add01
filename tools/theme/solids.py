"""3D prizes, drawn by solids.cpp. Parts that are tinted later, and the reflections on them, are separate pieces."""
import functools
import pathlib
import subprocess
import tempfile

from drawing import WHITE
from theme.pieces import C, PIECES, Piece

HERE = pathlib.Path(__file__).resolve().parent


@functools.cache
def program():
    folder = tempfile.TemporaryDirectory()
    file = pathlib.Path(folder.name) / "solids"
    subprocess.run(["g++", "-O3", "-ffast-math", "-std=c++20", f"-I{HERE.parents[1] / 'src'}", HERE / "solids.cpp", "-o", file], check=True)
    return folder, file


@functools.cache
def pixels(thing, layer, left, top, width, height, scale):
    return subprocess.run([program()[1], thing, layer, *map(str, (left, top, width, height, scale))], check=True, stdout=subprocess.PIPE).stdout


def solid(name, thing, layer, box, scale, unit=1, under=WHITE):
    """`box`: left, top, width and height of the part to draw, in units of the model, y up. `unit`: size of such a unit on the piece."""
    left, top, width, height = box
    one = Piece(name, width * unit, height * unit, (0, 0, 0, 0), (0, 0, 0, 0), under, scale, None)

    def draw(dot, x, y):
        picture = pixels(thing, layer, left, top, one.width, one.height, scale * unit)
        x, y = x * scale - 0.5, y * scale - 0.5
        column, row, marks = int(x // 1), int(y // 1), []
        for across, down in ((0, 0), (1, 0), (0, 1), (1, 1)):
            share = (x - column if across else 1 - x + column) * (y - row if down else 1 - y + row)
            if share > 0.001 and 0 <= column + across < one.width and 0 <= row + down < one.height:
                at = ((row + down) * one.width + column + across) * 4
                red, green, blue, alpha = picture[at:at + 4]
                marks.append(((red / 255, green / 255, blue / 255), alpha / 255 * share))
        strength = sum(alpha for _, alpha in marks)
        if strength > 0:
            dot.add(tuple(sum(colour[i] * alpha for colour, alpha in marks) / strength for i in range(3)), strength)

    one.draw, one.edge = draw, 8
    PIECES.append(one)


def icon(name, thing, scale, under):
    solid(name, thing, "whole", (-160, 160, 320, 320), scale, 0.3, under)


icon("soft_currency_icon", "Coin", 8 / 3, C["amber"])
icon("hard_currency_icon", "Gem", 8 / 3, C["turf"])
icon("Trophy", "Trophy", 2, C["amber"])
for name in ("Crown", "Medal", "GoldStar"):
    icon(name, name, 4 / 3, C["amber"])
icon("Ball", "Ball", 2, C["seam"])

EDGE = (0.2, 0.18, 0.28)
for part, box in {"BagBody": (-192, 160, 386, 206), "BagLid": (-192, 264, 386, 222), "BagFlap": (-216, 374, 410, 244)}.items():
    for layer in ("whole", "gloss") if part == "BagFlap" else ("whole", "trim", "gloss"):  # `BagFlap`, the open lid, shows hardly any trim
        solid(part + {"whole": ""}.get(layer, layer.capitalize()), part, layer, box, 1.1, 1, WHITE if layer == "gloss" else EDGE)
solid("BagInside", "BagInside", "gloss", (-170, 170, 340, 90), 1.1, 1, C["amber"])
for part in ("ShieldRim", "Shield"):
    solid(part, part, "whole", (-150, 165, 300, 330), 0.9, 1, EDGE)
solid("ShieldGloss", "Shield", "gloss", (-150, 165, 300, 330), 0.9)
solid("Bats", "Bats", "whole", (-190, 190, 380, 380), 0.8, under=C["rust"])
solid("Laurel", "Laurel", "whole", (-235, 180, 470, 420), 0.7, under=C["rust"])
solid("Cradle", "Cradle", "whole", (-115, 115, 230, 150), 0.9, under=C["rust"])
solid("Podium", "Podium", "whole", (-238, 75, 476, 244), 0.9, under=C["night"])
solid("Jewel", "Jewel", "whole", (-172, 172, 344, 344), 0.2, under=EDGE)
