#pragma once
#include "view/game/cricketers/cricketer_moves.h"

namespace View {

/// The bones of a cricketer, in the order of the line `bones` in the shape's file. Helper bones between two joints have only part of the rotation, so
/// that the skin stays round with only two bones per vertex.
struct CricketerBone {
    enum Place : int {
        Hips, Spine, Chest, Neck, Head,
        ShoulderL, UpperArmL, ElbowL, ForeArmL, HandL, GroinL, ThighL, KneeL, ShinL, FootL,
        ShoulderR, UpperArmR, ElbowR, ForeArmR, HandR, GroinR, ThighR, KneeR, ShinR, FootR,
        Bat, Ball,
        Lid, Lash, Eye, Gaze, // on the head: edges of the lids, lashes, eyes and pupils
        Count
    };
};

/// Proportions of the body, relative to the default figure, and whether the cricketer holds a bat.
struct CricketerBuild {
    float Width = 1, Face = 1;
    bool HasBat = true;
};

/// Positions and inverse transforms of the joints in the resting pose, which never changes.
struct RestingJoints {
    RestingJoints() = default;
    explicit RestingJoints(const Posture& rest);
    Engine::Vector3 At[CricketerBone::Count];
    Engine::Quaternion TurnedBack[CricketerBone::Count];
    Engine::Matrix4 Back[CricketerBone::Count]; // inverse of position and rotation
};

/// The matrices from the resting pose to a posture, for each bone. Head, hands, feet, bat and ball are modelled around their own joint, so their
/// matrices only place them.
std::vector<Engine::Matrix4> BonesOf(const Posture& posture, const RestingJoints& rest, const CricketerBuild& build);

}
