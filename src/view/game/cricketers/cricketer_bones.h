#pragma once
#include "view/game/cricketers/cricketer_moves.h"

namespace View {

/// What a cricketer's skin hangs on, in the order of `bones` in his shape. Between two joints that bend, a helper turns half as far: so a skin
/// with two bones a vertex stays round there.
struct CricketerBone {
    enum Place : int {
        Hips, Spine, Chest, Neck, Head,
        ShoulderL, UpperArmL, ElbowL, ForeArmL, HandL, GroinL, ThighL, KneeL, ShinL, FootL,
        ShoulderR, UpperArmR, ElbowR, ForeArmR, HandR, GroinR, ThighR, KneeR, ShinR, FootR,
        Bat, Ball,
        Lid, Lash, Eye, Gaze, // on his head: the lids' edges, the lashes below them, his eyes and their middles
        Count
    };
};

/// 1 is usual.
struct CricketerBuild {
    float Width = 1, Face = 1;
    bool HasBat = true;
};

/// Where his shape's joints lie at rest, turned back: what hangs on them is moved from there. It never changes.
struct RestingJoints {
    RestingJoints() = default;
    explicit RestingJoints(const Posture& rest);
    Engine::Vector3 At[CricketerBone::Count];
    Engine::Quaternion TurnedBack[CricketerBone::Count];
    Engine::Matrix4 Back[CricketerBone::Count]; // place and turn
};

/// From his rest to a posture, for each bone. What is drawn around its own joint (head, hands, feet, bat and ball) is only placed.
std::vector<Engine::Matrix4> BonesOf(const Posture& posture, const RestingJoints& rest, const CricketerBuild& build);

}
