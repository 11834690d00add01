#include "view/game/cricketers/cricketer_bones.h"

namespace View {

using Engine::Cross;
using Engine::Dot;
using Engine::Matrix4;
using Engine::Quaternion;
using Bone = CricketerBone;

namespace {

constexpr float GripSpread = 0.075f; // distance of each hand from the middle of the handle, in metres
/// `WaistAndArm`: metres by which a hand on the hip moves outwards if the body's width grows by 1. `UncorrectedWidth`: the width at which the hand
/// needs no correction. `HandOnHip`: usual position of a hand on the hip in the poses of Moves.txt.
constexpr float WaistAndArm = 0.38f, UncorrectedWidth = 1.09f;
constexpr Vector3 HandOnHip{-0.25f, 0.05f, 0.04f};

/// Rotation with +y along `up`, and +z as close to `front` as possible.
Quaternion standing(Vector3 up, Vector3 front) {
    const Vector3 right = Cross(up, front);
    return Quaternion::Looking(Cross(right.Length() > 0.001f ? right : Cross(up, Vector3{0, 0.3f, 1}), up), up);
}

/// The shortest rotation from one direction to another. `from` must be perpendicular to the z axis.
Quaternion swing(Vector3 from, Vector3 to) {
    const Vector3 axis = Cross(from, to);
    const float way = Dot(from, to);
    if (axis.Length() < 1e-5f) return way > 0 ? Quaternion{} : Quaternion::About({0, 0, 1}, 180);
    return Quaternion::About(axis, std::atan2(axis.Length(), way) / Engine::DegreesToRadians);
}

/// Inverse kinematics of an arm or leg: the position of elbow or knee, and of the hand or foot, limited by the limb's length. `hint`: approximate
/// direction in which the elbow or knee points; `Bend`: the exact direction.
struct Limb {
    Vector3 Joint, Tip, Bend;
    Limb(Vector3 root, Vector3 end, float upper, float lower, Vector3 hint) {
        const float reach = (upper + lower) * 0.999f, distance = std::clamp((end - root).Length(), std::abs(upper - lower) + 0.01f, reach);
        const Vector3 way = (end - root).Normalised();
        const float before = (upper * upper - lower * lower + distance * distance) / (2 * distance);
        Bend = (hint - way * Dot(hint, way)).Normalised();
        Joint = root + way * before + Bend * std::sqrt(std::max(upper * upper - before * before, 0.f));
        Tip = root + way * distance;
    }
};

/// Position and rotation of each joint.
struct Joined {
    Vector3 At[Bone::Count];
    Quaternion Turn[Bone::Count];

    Joined(const Posture& posture, float width, bool hasBat) {
        const auto& p = posture.Parts;
        put(Bone::Hips, p[Posture::Hips], Quaternion::FromAngles(p[Posture::HipsTurn]));
        put(Bone::Chest, point(Bone::Hips, {0, Joints::ChestAboveHips, 0}), Turn[Bone::Hips] * Quaternion::FromAngles(p[Posture::ChestTurn]));
        put(Bone::Head, point(Bone::Chest, {0, Joints::NeckAboveChest, 0}), Turn[Bone::Chest] * Quaternion::FromAngles(p[Posture::HeadTurn]));
        arms(posture, width, hasBat);
        leg(-1, p[Posture::LeftFoot], Bone::GroinL, width);
        leg(1, p[Posture::RightFoot], Bone::GroinR, width);
    }

    Vector3 point(int bone, Vector3 inside) const { return At[bone] + Turn[bone] * inside; }
    void put(int bone, Vector3 at, Quaternion turn) {
        At[bone] = at;
        Turn[bone] = turn;
    }

    void arms(const Posture& posture, float width, bool hasBat) {
        const auto& p = posture.Parts;
        const auto shoulder = [&](float side) { return point(Bone::Chest, {side * Joints::HalfShoulders * width, Joints::ShouldersAboveChest, 0}); };
        const Vector3 bat = p[Posture::Bat].Normalised();
        Vector3 shoulders[] = {shoulder(-1), shoulder(1)};
        Vector3 hands[] = {p[Posture::Hips] + p[Posture::LeftHand], p[Posture::Hips] + p[Posture::RightHand]};
        // Adapts a left hand on the hip to the width of the body. The right hand stays, because the bat or the ball in it must be where balls are hit
        // or released.
        const float akimbo = std::max(0.f, 1 - (p[Posture::LeftHand] - HandOnHip).Length() * 4); // 1: on the hip, 0: at least 0.25 m away
        hands[0].X -= WaistAndArm * (width - UncorrectedWidth) * akimbo;
        for (int side = 0; side < 2; ++side) { // a raised arm lifts the shoulder, to avoid a gap beside the neck
            const float raised = Dot((hands[side] - shoulders[side]).Normalised(), Turn[Bone::Chest] * Vector3{0, 1, 0});
            shoulders[side] += Turn[Bone::Chest] * Vector3{side ? 0.005f : -0.005f, 0.10f, 0} * std::max(0.f, 2 * raised - 1);
        }
        // Both hands hold the bat while they are close together, otherwise only the right hand. If an arm is too short, the bat moves closer.
        const float together = hasBat ? 1 - posture.HandsApart() : 0;
        const Vector3 spread = bat * (GripSpread * together);
        Vector3 grip = hands[1] + (hands[0] - hands[1]) * (0.5f * together);
        for (int i = 0; i < 4; ++i) // repeated, because a movement towards one shoulder can be too far for the other arm
            for (int side = 0; side < 2; ++side) {
                const Vector3 way = shoulders[side] - (grip + spread * (side ? 1.f : -1.f));
                const float missing = way.Length() - (Joints::UpperArm + Joints::ForeArm) * 0.998f;
                if (missing > 0) grip += way.Normalised() * (missing * (side ? 1 : together));
            }
        hands[1] = grip + spread;
        hands[0] += (grip - spread - hands[0]) * together;
        put(Bone::Bat, grip, standing(bat, Cross(bat, Vector3{0, 0, 1}) + Vector3{-0.6f, 0, 0})); // the front of the blade faces left
        arm(-1, shoulders[0], hands[0] - Vector3{0, 0.03f * akimbo, 0}, Bone::ShoulderL, bat, together, 0.3f * akimbo);
        arm(1, shoulders[1], hands[1], Bone::ShoulderR, bat, hasBat ? 1.f : 0.f, 0);
        put(Bone::Ball, point(Bone::HandR, {0, 0.056f, 0.012f}), Turn[Bone::HandR]);
    }

    /// Places the joints of an arm without twisting it. `first`: index of the bone at the shoulder; the arm's other bones follow it. `grips`: how
    /// much the hand turns to the bat's handle, 0..1. `back`: moves the elbow back and inwards.
    void arm(float side, Vector3 shoulder, Vector3 hand, int first, Vector3 bat, float grips, float back) {
        const Limb limb(shoulder, hand, Joints::UpperArm, Joints::ForeArm, Turn[Bone::Chest] * Vector3{side * (0.7f - back * 0.6f), -0.6f, -0.5f - back});
        const Vector3 hanging = Vector3{side, -1, 0}.Normalised();
        const Vector3 upper = (limb.Joint - shoulder).Normalised(), lower = (limb.Tip - limb.Joint).Normalised();
        put(first + 1, shoulder, Turn[Bone::Chest] * swing(hanging, Turn[Bone::Chest].Inverse() * upper) * swing({0, 1, 0}, hanging));
        put(first + 3, limb.Joint, Turn[first + 1] * swing({0, 1, 0}, Turn[first + 1].Inverse() * lower));
        put(first + 4, limb.Tip, Quaternion::Between(Turn[first + 3], Quaternion::Looking(bat, lower), grips));
    }

    void leg(float side, Vector3 foot, int first, float width) {
        const Quaternion hips = Turn[Bone::Hips];
        const Vector3 hip = point(Bone::Hips, {side * Joints::HalfHips * width, -Joints::HipJointsBelowHips, 0});
        const Limb limb(hip, foot + Vector3{0, Joints::Ankle, 0}, Joints::Thigh, Joints::Shin, hips * Vector3{side * 0.25f, 0, 1});
        put(first + 1, hip, standing((hip - limb.Joint).Normalised(), limb.Bend));
        put(first + 3, limb.Joint, standing((limb.Joint - limb.Tip).Normalised(), limb.Bend));
        const Vector3 front = hips * Vector3{side * 0.2f, 0, 1};
        // Rotates the foot so that the toes stay on the ground when the heel is raised.
        put(first + 4, limb.Tip - Vector3{0, Joints::Ankle, 0},
            Quaternion::FromAngles({std::min(foot.Y * 350, 45.f), std::atan2(front.X, front.Z) / Engine::DegreesToRadians, 0}));
    }
};

}

/// Places the parts of the eyes on the head. Closing an eye turns the curve of the lid's edge upside down, keeps the lashes below it, and moves the
/// eye behind the skin.
static void placeEyes(std::vector<Matrix4>& bones, const Posture& posture) {
    // In metres: `Middle`: height in the head at which the lids meet; `Lashes`: distance of the lashes below it; `Deep`: how far a closed eye moves
    // back; `Round`: how far a closed lid bulges. `Mirrored`: closing scales the curve of the lid's edge from 1 to 1 - `Mirrored`.
    constexpr float Middle = 0.1632f, Lashes = 0.0056f, Deep = 0.01f, Round = 0.007f, Mirrored = 1.55f;
    const float open = 1 - posture.Shut * Mirrored, sunk = std::clamp(posture.Shut * 4 - 3, 0.f, 1.f) * -Deep;
    const auto place = [&](int bone, Vector3 by, float high) { bones[bone] = bones[Bone::Head] * Matrix4::Placed(by, {}, {1, high, 1}); };
    place(Bone::Lid, {0, Middle * (1 - open), Round * posture.Shut}, open);
    place(Bone::Lash, {0, (Middle - Lashes) * (1 - open), Round * posture.Shut}, open);
    place(Bone::Eye, {0, 0, sunk}, 1);
    place(Bone::Gaze, {posture.Glance.X, posture.Glance.Y, sunk}, 1);
}

RestingJoints::RestingJoints(const Posture& rest) {
    const Joined joints(rest, 1, false);
    for (int bone = 0; bone < Bone::Count; ++bone) {
        At[bone] = joints.At[bone];
        TurnedBack[bone] = joints.Turn[bone].Inverse();
        Back[bone] = Matrix4::Placed(joints.At[bone], joints.Turn[bone], {1, 1, 1}).Inverse();
    }
}

std::vector<Matrix4> BonesOf(const Posture& posture, const RestingJoints& rest, const CricketerBuild& build) {
    const Joined now(posture, build.Width, build.HasBat);
    std::vector<Matrix4> bones(Bone::Count);
    const float w = build.Width, round = 0.5f + w / 2;
    const auto turned = [&](int bone) { return now.Turn[bone] * rest.TurnedBack[bone]; };
    const auto skin = [&](int bone, Vector3 size) { bones[bone] = Matrix4::Placed(now.At[bone], now.Turn[bone], size) * rest.Back[bone]; };
    const auto helper = [&](int bone, int before, int after, Vector3 size, float share = 0.5f) {
        bones[bone] =
            Matrix4::Placed(now.At[after], Quaternion::Between(turned(before), turned(after), share), size) * Matrix4::Placed(-rest.At[after], {}, {1, 1, 1});
    };
    const auto own = [&](int bone, Vector3 size) { bones[bone] = Matrix4::Placed(now.At[bone], now.Turn[bone], size); };
    skin(Bone::Hips, {w, 1, round});
    skin(Bone::Chest, {w, 1, round});
    helper(Bone::Spine, Bone::Hips, Bone::Chest, {w, 1, round});
    helper(Bone::Neck, Bone::Chest, Bone::Head, {round, 1, round});
    own(Bone::Head, Vector3{build.Face, 1, 1} * 1.1f); // slightly enlarged, because a head is only about 60 pixels high on the field
    for (const int first : {Bone::ShoulderL, Bone::ShoulderR}) {
        // the shoulder rotates only by this share of the arm's rotation; otherwise, the shirt would have a notch beside the neck when the arms are
        // raised
        helper(first, Bone::Chest, first + 1, {w, w, w}, 0.3f);
        skin(first + 1, {w, 1, w});
        helper(first + 2, first + 1, first + 3, {w, w, w});
        skin(first + 3, {w, 1, w});
        own(first + 4, {1, 1, 1});
    }
    for (const int first : {Bone::GroinL, Bone::GroinR}) {
        helper(first, Bone::Hips, first + 1, {w, 1, round});
        skin(first + 1, {w, 1, w});
        helper(first + 2, first + 1, first + 3, {w, 1, w});
        skin(first + 3, {w, 1, w});
        own(first + 4, {1, 1, 1});
    }
    placeEyes(bones, posture);
    own(Bone::Bat, {1, 1, 1});
    own(Bone::Ball, Vector3{1, 1, 1} * (posture.HoldsBall ? 1.f : 0.f));
    return bones;
}

}
