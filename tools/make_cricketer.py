#!/usr/bin/env python3
"""Draws the cricketer: the parts of his body, clothes and equipment (content/data/Figures/Cricketer.shape), and the printed cloth
(content/pictures/Figures/Folds.png).

    tools/make_cricketer.py

tools/cricketer defines the parts. The body has the pose "rest" of content/data/Figures/Moves.txt, and the joints of
src/view/game/cricketers/cricketer_moves.h. Head, hands, feet, bat and ball are drawn relative to their own joints. Lengths are in metres, angles in
radians, unless a comment says otherwise. x points to his right, y up, z to his front. Seen from outside, triangles are clockwise.
"""
import usage
from cricketer import cloth_image, crests, equipment, face_wear, hair, head, headgear, limbs, moods, shape_file, shirt
from drawing import CONTENT


def body():
    return [shirt.shirt(), *limbs.trousers(), *limbs.arms(), limbs.neck(), *head.skull()]


def others():
    """Parts that don't darken the body. Most of them are alternatives, such as hairstyles."""
    return [shirt.emblem(), *shirt.digits(), limbs.hands(), equipment.gloves(), limbs.shoes(), equipment.pads(), equipment.bat(), equipment.ball(),
            moods.eyes(), *moods.moods(), *hair.hairstyles(), *hair.beards(), *headgear.headgear(), *crests.crests(), *face_wear.face_wear(),
            moods.lashes()]


def main():
    shape_file.write(CONTENT / "data/Figures/Cricketer.shape", body(), others())
    (CONTENT / "pictures/Figures/Folds.png").write_bytes(cloth_image.cloth_image())


if __name__ == "__main__":
    usage.arguments(__doc__).parse_args()
    main()
