#!/usr/bin/env python3
"""Takes the picture of each card's player, in two sizes: head and shoulders for small cards, down to the waist for large ones. He is photographed in
the game itself, so a card looks like the player on the field. Run it again when the players change. Needs ImageMagick, pngquant and some minutes.

    tools/make_card_pictures.py [CARD ...]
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

from drawing import CONTENT

KINDS = {"": (288, 266), "_big": (448, 512)}
FINER = 3  # photographed so much larger: what is scaled down has clean edges
FOLDER = CONTENT / "pictures/Miscellaneous/CardSprites/CollectedCardVisual"


def photograph(size, behind, folder):
    """All players before one colour, as they follow each other in content/data/Figures/Cards.txt."""
    cards = [int(card) for card in re.findall(r"^\s+Card = (\d+)", (CONTENT / "data/Figures/Cards.txt").read_text(), re.M)]
    subprocess.run([os.environ.get("GAME", CONTENT.parent / "play"), "--show", "portraits", "--picture", folder / "card.rgba", "--every", "1", "--seconds", str(len(cards) - 1),
                    "--size", size, "--set", f"show.behind={behind}"], check=True, stdout=subprocess.DEVNULL)
    files = sorted(folder.glob("card-*.rgba"))
    assert len(files) >= len(cards), f"{len(files)} pictures of {len(cards)} players"
    return dict(zip(cards, files))


def cut_out(on_black, on_white, size, small, to):
    """What the two skies shine through is clear. Few colours, but mixed finely: steps of them were scratches on cheeks."""
    whole = subprocess.run(["convert", "-depth", "8", "-size", size, f"rgba:{on_black}", f"rgba:{on_white}", "-alpha", "off", "-filter", "Box", "-resize", small + "!",
                            "(", "-clone", "0,1", "-compose", "Difference", "-composite", "-separate", "-evaluate-sequence", "Max", "-negate", ")",
                            "(", "-clone", "0,2", "-compose", "Divide_Src", "-composite", ")",
                            "-delete", "0,1", "+swap", "-compose", "CopyOpacity", "-composite", "png:-"], check=True, stdout=subprocess.PIPE).stdout
    to.write_bytes(subprocess.run(["pngquant", "--speed", "1", "--floyd=0.3", "--strip", "256", "-"], check=True, input=whole, stdout=subprocess.PIPE).stdout)


def main():
    if missing := [program for program in ("convert", "pngquant") if not shutil.which(program)]:
        sys.exit("Install first: " + ", ".join(missing))
    wanted = {int(card) for card in sys.argv[1:]}
    keys = {card["ID"]: card["CardVisualString"] for card in json.loads((CONTENT / "tables/standard/cardCharacters.json").read_text())}
    if wanted - keys.keys():
        sys.exit(f"No card {min(wanted - keys.keys())} in the tables: run tools/make_tables.py first")
    FOLDER.mkdir(parents=True, exist_ok=True)
    for kind, (width, height) in KINDS.items():
        size = f"{width * FINER}x{height * FINER}"
        with tempfile.TemporaryDirectory() as black, tempfile.TemporaryDirectory() as white:
            on_black, on_white = photograph(size, "#000000", pathlib.Path(black)), photograph(size, "#FFFFFF", pathlib.Path(white))
            with concurrent.futures.ThreadPoolExecutor(4) as helpers:
                list(helpers.map(lambda card: cut_out(on_black[card], on_white[card], size, f"{width}x{height}", FOLDER / f"{keys[card]}{kind}.png"), wanted or keys))


main()
