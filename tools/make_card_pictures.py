#!/usr/bin/env python3
"""Takes the picture of each card's player, in two sizes: head and shoulders for small cards, down to the waist for large ones. He is photographed in
the game itself, so a card looks like the player on the field. Run it again when the players change; needs ImageMagick and some minutes.

    tools/make_card_pictures.py [CARD ...]
"""
import collections
import json
import os
import pathlib
import re
import subprocess
import sys
import tempfile

from drawing import CONTENT, palette_png

KINDS = {"": (288, 266), "_big": (448, 512)}
FINER = 3  # photographed so much larger: what is scaled down has clean edges
FOLDER = "Miscellaneous/CardSprites/CollectedCardVisual"


def photograph(width, height, behind, folder):
    """All players before one colour, as they follow each other in content/data/Figures/Cards.txt."""
    cards = [int(card) for card in re.findall(r"^\s+Card = (\d+)", (CONTENT / "data/Figures/Cards.txt").read_text(), re.M)]
    subprocess.run([os.environ.get("GAME", CONTENT.parent / "play"), "--show", "portraits", "--picture", folder / "card.rgba", "--every", "1", "--seconds", str(len(cards) - 1),
                    "--size", f"{width * FINER}x{height * FINER}", "--set", f"show.behind={behind}"], check=True, stdout=subprocess.DEVNULL)
    files = sorted(folder.glob("card-*.rgba"))
    assert len(files) >= len(cards), f"{len(files)} pictures of {len(cards)} players"
    def scaled(file):
        return subprocess.run(["convert", "-depth", "8", "-size", f"{width * FINER}x{height * FINER}", f"rgba:{file}", "-filter", "Box", "-resize", f"{width}x{height}!", "rgba:-"],
                              check=True, stdout=subprocess.PIPE).stdout
    return {card: memoryview(scaled(file)).cast("I") for card, file in zip(cards, files)}


def cut_out(on_black, on_white):
    """What the two skies shine through is clear. Pixels are whole numbers, red lowest."""
    def pixel(black, white):
        alpha = 255 - max((white >> shift & 255) - (black >> shift & 255) for shift in (0, 8, 16))
        if alpha <= 0:
            return 0
        return alpha << 24 | sum(min(255, (black >> shift & 255) * 255 // alpha) << shift for shift in (0, 8, 16))
    known = {}
    for pair in set(zip(on_black, on_white)):
        known[pair] = pair[0] if pair[0] == pair[1] else pixel(*pair)
    return [known[pair] for pair in zip(on_black, on_white)]


def few_colours(pixels, most=256):
    """A palette that splits the picture's colours where they differ most, and each pixel's place in it."""
    counts = collections.Counter(pixels)
    split = {colour: tuple(colour >> shift & 255 for shift in (0, 8, 16, 24)) for colour in counts}
    boxes = [list(counts)]

    def spread(box):
        return max((max(split[c][part] for c in box) - min(split[c][part] for c in box), part) for part in range(4))
    spreads = [spread(boxes[0])]
    while len(boxes) < most:
        weight = [reach * sum(counts[c] for c in box) ** 0.35 if len(box) > 1 else 0 for (reach, _), box in zip(spreads, boxes)]
        largest = max(range(len(boxes)), key=weight.__getitem__)
        if weight[largest] == 0:
            break
        part = spreads[largest][1]
        box = sorted(boxes[largest], key=lambda c: split[c][part])
        half, seen, cut = sum(counts[c] for c in box) / 2, 0, 1
        for cut, c in enumerate(box[:-1], 1):
            seen += counts[c]
            if seen >= half:
                break
        boxes[largest], other = box[:cut], box[cut:]
        boxes.append(other)
        spreads[largest] = spread(boxes[largest])
        spreads.append(spread(other))
    palette, place = [], {}
    for i, box in enumerate(boxes):
        weight = sum(counts[c] for c in box)
        palette.append(tuple(round(sum(split[c][part] * counts[c] for c in box) / weight) for part in range(4)))
        place.update((c, i) for c in box)
    return palette, bytes(map(place.__getitem__, pixels))


def main():
    wanted = {int(card) for card in sys.argv[1:]}
    keys = {card["ID"]: card["CardVisualString"] for card in json.loads((CONTENT / "tables/standard/cardCharacters.json").read_text())}
    if wanted - keys.keys():
        sys.exit(f"No card {min(wanted - keys.keys())} in the tables: run tools/make_tables.py first")
    (CONTENT / "pictures" / FOLDER).mkdir(parents=True, exist_ok=True)
    for kind, (width, height) in KINDS.items():
        with tempfile.TemporaryDirectory() as black, tempfile.TemporaryDirectory() as white:
            on_black = photograph(width, height, "#000000", pathlib.Path(black))
            on_white = photograph(width, height, "#FFFFFF", pathlib.Path(white))
            for card, key in keys.items():
                if wanted and card not in wanted:
                    continue
                palette, places = few_colours(cut_out(on_black[card], on_white[card]))
                (CONTENT / "pictures" / FOLDER / f"{key}{kind}.png").write_bytes(palette_png(width, height, palette, places))


main()
