#!/usr/bin/env python3
"""Renders the image of each card's cricketer, in two sizes: head and shoulders for small cards, down to the waist for large ones. The game itself renders
them, so that a card looks like the cricketer on the field. Run this tool again when the cricketers change. Needs ImageMagick, pngquant and some minutes.

    tools/make_card_pictures.py          all cards
    tools/make_card_pictures.py 49 50    only these
"""
import concurrent.futures
import json
import os
import pathlib
import re
import shutil
import subprocess
import sys
import tempfile

import usage
from drawing import CONTENT

KINDS = {"": (288, 266), "_big": (448, 512)}
FINER = 3  # rendered three times as large, because scaling down smooths the edges
FOLDER = CONTENT / "pictures/Miscellaneous/CardSprites/CollectedCardVisual"


def photograph(size, behind, folder):
    """Renders all cricketers in front of one colour, in the order of content/data/Figures/Cards.txt. Returns the files by card."""
    cards = [int(card) for card in re.findall(r"^\s+Card = (\d+)", (CONTENT / "data/Figures/Cards.txt").read_text(), re.M)]
    subprocess.run([os.environ.get("GAME", CONTENT.parent / "play"), "--show", "portraits", "--picture", folder / "card.rgba", "--every", "1", "--seconds", str(len(cards) - 1),
                    "--size", size, "--set", f"show.behind={behind}"], check=True, stdout=subprocess.DEVNULL)
    files = sorted(folder.glob("card-*.rgba"))
    assert len(files) >= len(cards), f"{len(files)} images of {len(cards)} cricketers"
    return dict(zip(cards, files))


def cut_out(on_black, on_white, size, small, to):
    """Makes pixels transparent where the two images differ. Dithers the few colours, because steps between them would look like scratches on cheeks."""
    whole = subprocess.run(["convert", "-depth", "8", "-size", size, f"rgba:{on_black}", f"rgba:{on_white}", "-alpha", "off", "-filter", "Box", "-resize", small + "!",
                            "(", "-clone", "0,1", "-compose", "Difference", "-composite", "-separate", "-evaluate-sequence", "Max", "-negate", ")",
                            "(", "-clone", "0,2", "-compose", "Divide_Src", "-composite", ")",
                            "-delete", "0,1", "+swap", "-compose", "CopyOpacity", "-composite", "png:-"], check=True, stdout=subprocess.PIPE).stdout
    to.write_bytes(subprocess.run(["pngquant", "--speed", "1", "--floyd=0.3", "--strip", "256", "-"], check=True, input=whole, stdout=subprocess.PIPE).stdout)


def main():
    options = usage.arguments(__doc__)
    options.add_argument("cards", metavar="CARD", type=int, nargs="*")
    wanted = set(options.parse_args().cards)
    keys = {card["ID"]: card["CardVisualString"] for card in json.loads((CONTENT / "tables/standard/cardCharacters.json").read_text())}
    if wanted - keys.keys():
        options.error(f"there is no card {min(wanted - keys.keys())} in the tables. If it is new, run tools/make_tables.py first")
    if missing := [program for program in ("convert", "pngquant") if not shutil.which(program)]:
        sys.exit("These programs are missing: " + ", ".join(missing))
    FOLDER.mkdir(parents=True, exist_ok=True)
    for kind, (width, height) in KINDS.items():
        size = f"{width * FINER}x{height * FINER}"
        with tempfile.TemporaryDirectory() as black, tempfile.TemporaryDirectory() as white:
            on_black, on_white = photograph(size, "#000000", pathlib.Path(black)), photograph(size, "#FFFFFF", pathlib.Path(white))
            with concurrent.futures.ThreadPoolExecutor(4) as helpers:
                list(helpers.map(lambda card: cut_out(on_black[card], on_white[card], size, f"{width}x{height}", FOLDER / f"{keys[card]}{kind}.png"), wanted or keys))


main()
