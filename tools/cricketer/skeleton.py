"""The cricketer's bones, the positions of his joints in the pose "rest", and the bones that move each point.

A point follows two bones. They are given as (bone, other bone, share of the other bone).
"""
import math

from cricketer.vectors import add, linear, mix

# In the order of `CricketerBone` (src/view/game/cricketers/cricketer_bones.h).
BONES = ["Hips", "Spine", "Chest", "Neck", "Head",
         "ShoulderL", "UpperArmL", "ElbowL", "ForeArmL", "HandL", "GroinL", "ThighL", "KneeL", "ShinL", "FootL",
         "ShoulderR", "UpperArmR", "ElbowR", "ForeArmR", "HandR", "GroinR", "ThighR", "KneeR", "ShinR", "FootR",
         "Bat", "Ball", "Lid", "Lash", "Eye", "Gaze"]

# Joints of the right side, in metres. His arms point down and outwards.
SHOULDER = (0.19, 1.45, 0.0)
ARM = (math.sqrt(0.5), -math.sqrt(0.5), 0.0)      # direction from the shoulder to the hand
OVER_ARM = (math.sqrt(0.5), math.sqrt(0.5), 0.0)  # at a right angle to the arm, up
ARM_LENGTH = 0.58                                 # from the shoulder to the joint of the hand
HIP, KNEE, ANKLE = (0.10, 0.98, 0.0), (0.1303, 0.511, 0.0), (0.16, 0.052, 0.0)
NECK = (0.0, 1.56, 0.0)
BALL = (0.0, 0.056, 0.012)  # centre of the ball, relative to the right hand


def on_arm_axis(distance):
    """The point of the arm's axis at this distance from the shoulder."""
    return add(SHOULDER, ARM, distance)


def only(bone):
    return (bone, bone, 0.0)


def along(joints, at):
    """The bones at a position of a limb. `joints`: positions at which a point follows only one bone, as (position, bone)."""
    if at <= joints[0][0]:
        return only(joints[0][1])
    for (a, bone), (b, other) in zip(joints, joints[1:]):
        if at <= b:
            return (bone, other, (at - a) / (b - a))
    return only(joints[-1][1])


def spine_bones(height):
    return along([(1.04, "Hips"), (1.18, "Spine"), (1.31, "Chest")], height)


def arm_bones(distance):
    """`distance`: from the right shoulder."""
    return along([(-0.06, "Chest"), (0.03, "ShoulderR"), (0.11, "UpperArmR"), (0.22, "UpperArmR"), (0.29, "ElbowR"), (0.36, "ForeArmR")], distance)


def leg_bones(distance):
    """`distance`: from the right hip."""
    return along([(-0.10, "Hips"), (0.12, "GroinR"), (0.28, "ThighR"), (0.37, "ThighR"), (0.47, "KneeR"), (0.57, "ShinR")], distance)


def shoulder_share(aside, height):
    """How much a point of the shirt follows the shoulder. `aside`: its distance from the body's middle. Between collar and sleeve, the shirt follows
    the arm; further down, this would distort the letters."""
    return linear([(1.32, 0.1 * (aside > 0.13)), (1.405, 0.35 * (aside > 0.13)), (1.474, min(0.9, max(0, aside - 0.05) * 8)),
                   (1.524, max(0, aside - 0.05) * 3), (1.552, 0)], height)[0]


def mirrored(bones):
    """The same bones of the other side."""
    bone, other, share = bones
    return (mirrored_bone(bone), mirrored_bone(other), share)


def mirrored_bone(name):
    other = name[:-1] + {"L": "R", "R": "L"}.get(name[-1], name[-1])
    return other if other in BONES else name


def raised_angle(place, bones):
    """The angle by which a point rotates around its shoulder if the cricketer raises his arms slightly above his shoulders."""
    shares = {"Shoulder": 0.5, "UpperArm": 1, "Elbow": 1, "ForeArm": 1}  # of the arm's rotation
    a, b = (shares.get(bone[:-1], 0) for bone in bones[:2])
    return math.copysign(math.radians(66) * mix(a, b, bones[2]), place[0])
