#!/usr/bin/env python3
"""Draws the theme: content/theme/house.png contains all panels, buttons and icons, and content/theme/house.sprites their positions in it. Their shapes are
defined in tools/theme, most of their colours in content/theme/house.txt. Each run writes the same bytes.

    tools/make_theme.py                  all
    tools/make_theme.py Trophy Button    only these, into trial.png, to look at them
"""
import multiprocessing
import pathlib

import drawing
import usage
from theme import duels, icons, panels, scenery, solids  # noqa: F401: imported because these modules add their pieces
from theme.pieces import PIECES

WIDTH = 2048


def drawn(number):
    one = PIECES[number]
    return drawing.drawn(one.width, one.height, one.under, lambda dot, x, y: one.draw(dot, x / one.scale, y / one.scale))


def packed(numbers):
    """Yields the position of each piece: in rows, the highest pieces first, each in the first row that has enough space for the piece and its margin."""
    shelves, bottom = [], 0  # of each row: its upper edge, and its width in use
    for number in sorted(numbers, key=lambda n: (-PIECES[n].height - 2 * PIECES[n].edge, n)):
        one = PIECES[number]
        width = one.width + 2 * one.edge
        shelf = next((shelf for shelf in shelves if shelf[1] + width <= WIDTH), None)
        if not shelf:
            shelf = [bottom, 0]
            shelves.append(shelf)
            bottom += one.height + 2 * one.edge
        yield number, shelf[1] + one.edge, shelf[0] + one.edge
        shelf[1] += width


def main():
    options = usage.arguments(__doc__)
    options.add_argument("names", metavar="NAME", nargs="*")
    wanted = options.parse_args().names
    if unknown := set(wanted) - {one.name for one in PIECES}:
        options.error(f"there is no piece {', '.join(sorted(unknown))} in tools/theme")
    numbers = [n for n, one in enumerate(PIECES) if not wanted or one.name in wanted]
    places = {number: (x, y) for number, x, y in packed(numbers)}
    height = max(y + PIECES[n].height + PIECES[n].edge for n, (x, y) in places.items())
    picture = [bytearray(WIDTH * 4) for _ in range(height)]
    table = ["# Written by tools/make_theme.py: name, place in house.png, size, borders, and how far the piece reaches beyond the widget's rect (left, top, right, bottom)."]
    solids.program()  # compiles the program once, instead of in each process
    with multiprocessing.Pool(4) as pool:
        pictures = dict(zip(numbers, pool.map(drawn, numbers, 1)))
    for number, rows in pictures.items():
        one = PIECES[number]
        left, top = places[number]
        for y in range(-one.edge, one.height + one.edge):
            row = rows[min(one.height - 1, max(0, y))]
            line = row[:4] * one.edge + row + row[-4:] * one.edge
            picture[top + y][(left - one.edge) * 4:(left - one.edge) * 4 + len(line)] = line
        table.append(f"{one.name} {left} {top} {one.width} {one.height} {' '.join(map(str, one.border))} {' '.join(map(str, one.beyond))}")
    whole = drawing.png(WIDTH, height, [bytes(row) for row in picture])
    if wanted:
        pathlib.Path("trial.png").write_bytes(whole)
        return
    (drawing.CONTENT / "theme/house.png").write_bytes(whole)
    (drawing.CONTENT / "theme/house.sprites").write_text("\n".join(table) + "\n")
    ball = next(n for n in numbers if PIECES[n].name == "Ball")  # shown instead of missing images
    (drawing.CONTENT / "pictures/Default.png").write_bytes(drawing.png(PIECES[ball].width, PIECES[ball].height, pictures[ball]))
    print(f"{len(PIECES)} pieces in {WIDTH} x {height}")


if __name__ == "__main__":
    main()
