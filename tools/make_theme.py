#!/usr/bin/env python3
"""Draws the house style: content/theme/house.png with all panels, buttons and icons in one picture, and content/theme/house.sprites, which says where
each lies. The pieces stand in tools/theme, their colours in content/theme/house.txt. The same run gives the same bytes.

    tools/make_theme.py Trophy Button    draws only these, into trial.png
"""
import multiprocessing
import pathlib
import sys

import drawing
from theme import icons, panels, scenery, solids  # noqa: F401: they add their pieces
from theme.pieces import PIECES

WIDTH = 2048


def drawn(number):
    one = PIECES[number]
    return drawing.drawn(one.width, one.height, one.under, lambda dot, x, y: one.draw(dot, x / one.scale, y / one.scale))


def packed(numbers):
    """Shelves from the highest piece to the lowest, each piece with two pixels of its own edge around it."""
    x = y = shelf = 0
    for number in sorted(numbers, key=lambda n: (-PIECES[n].height, n)):
        one = PIECES[number]
        if x + one.width + 4 > WIDTH:
            x, y, shelf = 0, y + shelf, 0
        shelf = max(shelf, one.height + 4)
        yield number, x + 2, y + 2
        x += one.width + 4


def main():
    wanted = sys.argv[1:]
    numbers = [n for n, one in enumerate(PIECES) if not wanted or one.name in wanted]
    places = {number: (x, y) for number, x, y in packed(numbers)}
    height = max(y + PIECES[n].height + 2 for n, (x, y) in places.items())
    picture = [bytearray(WIDTH * 4) for _ in range(height)]
    table = ["# Written by tools/make_theme.py: name, place in house.png, size, borders, and how far it reaches beyond its rect (left, top, right, bottom)."]
    solids.program()  # once, and not in each process
    with multiprocessing.Pool(4) as pool:
        pictures = dict(zip(numbers, pool.map(drawn, numbers, 1)))
    for number, rows in pictures.items():
        one = PIECES[number]
        left, top = places[number]
        for y in range(-2, one.height + 2):
            row = rows[min(one.height - 1, max(0, y))]
            line = row[:4] * 2 + row + row[-4:] * 2
            picture[top + y][(left - 2) * 4:(left - 2) * 4 + len(line)] = line
        table.append(f"{one.name} {left} {top} {one.width} {one.height} {' '.join(map(str, one.border))} {' '.join(map(str, one.beyond))}")
    whole = drawing.png(WIDTH, height, [bytes(row) for row in picture])
    if wanted:
        pathlib.Path("trial.png").write_bytes(whole)
        return
    (drawing.CONTENT / "theme/house.png").write_bytes(whole)
    (drawing.CONTENT / "theme/house.sprites").write_text("\n".join(table) + "\n")
    ball = next(n for n in numbers if PIECES[n].name == "Ball")  # for pictures that nobody has drawn
    (drawing.CONTENT / "pictures/Default.png").write_bytes(drawing.png(PIECES[ball].width, PIECES[ball].height, pictures[ball]))
    print(f"{len(PIECES)} pieces in {WIDTH} x {height}")


if __name__ == "__main__":
    main()
