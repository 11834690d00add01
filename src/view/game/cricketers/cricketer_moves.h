#pragma once
#include "engine/scene/fields.h"

namespace View {

using Engine::Field;
using Engine::Vector3;

/// A pose of a cricketer who faces +z, in metres and degrees. Elbows and knees are calculated.
struct Pose : Engine::Record {
    Field<std::string> Name{this, "Name", std::string()};
    /// Name of a pose that provides all values not set here.
    Field<std::string> Like{this, "Like", std::string()};
    Field<Vector3> Hips{this, "Hips", Engine::Optional};
    /// Rotation of the hips, of the chest relative to the hips, and of the head relative to the chest.
    Field<Vector3> HipsTurn{this, "HipsTurn", Engine::Optional}, ChestTurn{this, "ChestTurn", Engine::Optional},
        HeadTurn{this, "HeadTurn", Engine::Optional};
    /// Positions of the hands, relative to the hips.
    Field<Vector3> LeftHand{this, "LeftHand", Engine::Optional}, RightHand{this, "RightHand", Engine::Optional};
    /// Positions of the feet, relative to the cricketer's position on the ground.
    Field<Vector3> LeftFoot{this, "LeftFoot", Engine::Optional}, RightFoot{this, "RightFoot", Engine::Optional};
    /// Direction of the blade, from the hands.
    Field<Vector3> Bat{this, "Bat", Engine::Optional};
};

/// Distances between joints in metres. Don't change them: hands and bats must be where balls are released and hit.
namespace Joints {
inline constexpr float Thigh = 0.47f, Shin = 0.46f, UpperArm = 0.29f, ForeArm = 0.29f, HalfShoulders = 0.19f, HalfHips = 0.10f;
inline constexpr float ChestAboveHips = 0.24f, NeckAboveChest = 0.30f, ShouldersAboveChest = 0.19f, HipJointsBelowHips = 0.04f, Ankle = 0.05f;
}

/// A pose at a point in time, interpolated from the poses of a move.
struct Posture {
    enum Part { Hips, HipsTurn, ChestTurn, HeadTurn, LeftHand, RightHand, LeftFoot, RightFoot, Bat, Count };
    Vector3 Parts[Count];
    bool HoldsBall = false;
    float Shut = 0; // how far the eyes are closed, 0..1
    Engine::Vector2 Glance; // offset of the pupils in metres

    struct Share;
    /// Interpolates postures. Hands that are apart move around their shoulders, so that a straight arm stays straight. If both hands are on the bat,
    /// they move in a straight line.
    static Posture Mix(std::initializer_list<Share> of);
    static Posture Mix(const Posture& a, const Posture& b, float t);
    /// Position of a shoulder relative to the hips. `side`: -1 left, 1 right.
    Vector3 Shoulder(float side) const;
    /// Rotates the body about the vertical axis. The feet don't move if the angle is at most 45 degrees.
    void Turn(float degrees);
    /// The mirrored posture. Only for figures without a bat, because a bat would stay in the same hand.
    Posture Mirrored() const;
    /// 0: both hands on the bat, 1: separate.
    float HandsApart() const;
};

/// A posture and its weight in an interpolation. The sum of all weights is 1; negative weights extrapolate.
struct Posture::Share {
    const Posture& Of;
    float Much;
};
inline Posture Posture::Mix(const Posture& a, const Posture& b, float t) { return Mix({{a, 1 - t}, {b, t}}); }

/// The moves of all cricketers, from a file in content/data.
class CricketerMoves final : public Engine::DataAsset {
public:
    /// The posture at a time in a move. Returns the pose "stand" for an unknown move.
    Posture At(const std::string& move, float seconds) const;
    /// The figure's distance along z from its object, in metres. `from`: the distance in the last frame; `frame`: length of this frame in seconds.
    float WayAt(const std::string& move, float seconds, float from, float frame) const;
    /// The facial expression during a move; empty: the move doesn't set one.
    const std::string& MoodOf(const std::string& move) const;

private:
    struct Key : Engine::Record {
        Field<float> At{this, "At", 0.f};
        Field<std::string> Pose{this, "Pose"};
        Field<float> Turn{this, "Turn", 0.f};
    };
    struct Move : Engine::Record {
        Field<std::string> Name{this, "Name"};
        /// The run-up, before the keys are used. `RunSeconds`: duration; `RunMetres`: distance that the bowler would cover in this time at his final
        /// speed; `Steps`: number of steps. Afterwards he slows down. He releases the ball close to his object's position.
        Field<float> RunSeconds{this, "RunSeconds", 0.f}, RunMetres{this, "RunMetres", 0.f}, Steps{this, "Steps", 0.f};
        /// 1: constant speed; more: the bowler starts slowly and accelerates. The run-up's length is `RunMetres` / `Gathers`.
        Field<float> Gathers{this, "Gathers", 1.f};
        /// Name of another move. This move is its mirrored version.
        Field<std::string> Mirrors{this, "Mirrors", std::string()};
        /// Name of another move, which has a run-up. During the move described here, the bowler waits where that run-up starts.
        Field<std::string> Before{this, "Before", std::string()};
        /// True: the figure is at its object's position, regardless of where the previous move ended.
        Field<bool> InPlace{this, "InPlace", false};
        Field<std::vector<Key>> Keys{this, "Keys", Engine::Optional};
        /// True: starts again after the last key, which must equal the first key.
        Field<bool> Repeats{this, "Repeats", false};
        /// Speed of walking back, in metres per second; 0: doesn't walk back.
        Field<float> WalksBack{this, "WalksBack", 0.f};
        /// True: a ball is in the right hand. Not needed before and during a run-up, where a bowler always holds the ball until he releases it.
        Field<bool> HasBall{this, "HasBall", false};
        /// Strength of breathing and of shifting the weight from foot to foot, in metres.
        Field<float> Sway{this, "Sway", 0.f};
        /// A facial expression that replaces the usual expression of the cricketer.
        Field<std::string> Mood{this, "Mood", std::string()};
    };
    const Posture& pose(const std::string& name) const;
    Posture between(const Move& move, float seconds) const;
    Posture run(const Move& move, float seconds) const;
    Posture stride(float speed, float stepsASecond, float steps) const;
    const Move* find(const std::string& name) const;
    static float way(const Move& move, float seconds);

    Field<std::vector<Pose>> _poses{this, "Poses"};
    Field<std::vector<Move>> _moves{this, "Moves"};
    mutable std::unordered_map<std::string, Posture> _read;
    mutable std::unordered_map<std::string, const Move*> _found;
};

}
