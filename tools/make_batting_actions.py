#!/usr/bin/env python3
"""Writes all shots of the batters to content/data/Game/BattingActions, from the few numbers below.

    tools/make_batting_actions.py

After each change here, run tests/bench/strokes_bench.cpp: it prints the runs of each shot, by the frames that a tap is early or late.
"""
import pathlib

import usage

FOLDER = pathlib.Path(__file__).resolve().parent.parent / "content/data/Game/BattingActions"

# Directions of the shots, and the force of a perfect hit. The force is lower behind the batter, where the boundary is closer.
ZONES = ["StraightDrive", "OffDrive", "PullShot", "CutShot", "HookShot", "RampShot"]
FORCE = {"StraightDrive": 54, "OffDrive": 54, "PullShot": 52, "CutShot": 50, "HookShot": 49, "RampShot": 47}

# Share of the force by timing, from half a timing window early (-1) to half a window late (1). Never 0: the ball would disappear.
HIT_FORCE = [(-1, 0.18), (-0.711, 0.22), (-0.533, 0.24), (-0.356, 0.52), (-0.178, 0.78), (0, 1), (0.178, 0.78), (0.356, 0.39), (0.533, 0.24),
             (0.711, 0.22), (1, 0.18)]
# Only a perfect tap hits the ball over the boundary.
ELEVATION = [(-0.111, 0.06), (-0.11, 0.6), (0.11, 0.6), (0.111, 0.06)]

# Code, name, zone, and the line and height of the balls for which the shot is played: Off is outside the off stump.
SHOTS = [(101, "off_drive", "OffDrive", "Off", "Bottom"), (103, "pull", "PullShot", "Centre", "Middle"), (104, "cut", "CutShot", "Off", "Middle"),
         (105, "hook", "HookShot", "Centre", "Top"), (106, "straight_drive", "StraightDrive", "Centre", "Bottom")]
# Shots that some batting styles play instead: code, name, zone, code of the shot that they replace, and the types of ball against which they aren't
# played.
ALTERNATES = [(102, "legside_slog", "PullShot", 106, []), (201, "bouncer_ramp", "RampShot", 105, []),
              (202, "reverse_sweep", "CutShot", 101, ["Fast", "InSwing", "OutSwing"]), (203, "square_drive", "CutShot", 101, []),
              (204, "frontfoot_pull", "PullShot", 103, []), (205, "frontfoot_cut", "CutShot", 104, []),
              (206, "frontfoot_hook", "HookShot", 105, []), (207, "fine_hook", "RampShot", 105, []), (208, "scoop", "RampShot", 106, [])]

HANDS = {"RH": ("Right", 1), "LH": ("Left", 2)}
STYLES = {"Standard": 1, "Elegant": 2, "Powerful": 3}


def curve(points):
    """Returns the lines of a curve that is linear between these points of (time, value)."""
    slopes = [0] + [(b[1] - a[1]) / (b[0] - a[0]) for a, b in zip(points, points[1:])] + [0]
    return [f"  - {time:g} {value:g} {into:.6g} {out:.6g}" for (time, value), into, out in zip(points, slopes, slopes[1:])]


def shot(code, zone, hand, style, answers):
    name, number = HANDS[hand]
    across, height = answers
    return [f"BatActionID = {code}{number}{STYLES[style]}", f"BatActionStyle = {style.lower()}", f"BatActionHandedness = {name}",
            f"HittingZone = {hand}_Zone_{ZONES.index(zone) + 1}_{zone}",
            f"HorizontalStrikeZone = {across.replace('Off', 'Right' if hand == 'RH' else 'Left')}", f"VerticalStrikeZone = {height}",
            f"TimingID = {code}", f"swingAnimationID = {code}", f"HitForce = {FORCE[zone]}", "MaxAngleOffset = 8",
            "Timing = Game/BattingActions/Timing"]


def write(name, lines):
    (FOLDER / f"{name}.txt").write_text("\n".join(lines) + "\n")


def main():
    (FOLDER / "Alternate_Shots").mkdir(parents=True, exist_ok=True)
    answers = {code: (across, height) for code, _, _, across, height in SHOTS}
    write("Timing", ["# Written by tools/make_batting_actions.py, like all files in this folder.", "HitForceTimingCurve"] + curve(HIT_FORCE)
          + ["HitElevationTimingCurve"] + curve(ELEVATION))
    for hand, (name, _) in HANDS.items():
        # Recorded overs contain 0 for a ball without a tap, for which no swing is replayed.
        write(f"Miss_Shot_{hand}", ["BatActionID = 0", "BatActionStyle = standard", f"BatActionHandedness = {name}"])
        for code, word, zone, *_ in SHOTS:
            for style in STYLES:
                others = [f"  - Game/BattingActions/Alternate_Shots/CricketShot_{a}_{other}_{hand}_{style}"
                          for a, other, _, instead, _ in ALTERNATES if instead == code and style != "Elegant"]
                write(f"CricketShot_{code}_{word}_{hand}_{style}",
                      shot(code, zone, hand, style, answers[code]) + (["Alternates"] + others if others else []))
        for code, word, zone, instead, banned in ALTERNATES:
            for style in ("Standard", "Powerful"):
                write(f"Alternate_Shots/CricketShot_{code}_{word}_{hand}_{style}",
                      shot(code, zone, hand, style, answers[instead]) + (["BannedBallTypes"] + [f"  - {kind}" for kind in banned] if banned else []))


if __name__ == "__main__":
    usage.arguments(__doc__).parse_args()
    main()
