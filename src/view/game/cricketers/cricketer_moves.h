#pragma once
#include "engine/scene/fields.h"

namespace View {

using Engine::Field;
using Engine::Vector3;

/// How a cricketer stands, in metres and degrees; he faces +z. Elbows and knees find their own places.
struct Pose : Engine::Record {
    Field<std::string> Name{this, "Name", std::string()};
    /// What this one doesn't say is as there.
    Field<std::string> Like{this, "Like", std::string()};
    Field<Vector3> Hips{this, "Hips", Engine::Optional};
    /// Turned: the hips, the chest against them, the head against the chest.
    Field<Vector3> HipsTurn{this, "HipsTurn", Engine::Optional}, ChestTurn{this, "ChestTurn", Engine::Optional},
        HeadTurn{this, "HeadTurn", Engine::Optional};
    /// Seen from the hips.
    Field<Vector3> LeftHand{this, "LeftHand", Engine::Optional}, RightHand{this, "RightHand", Engine::Optional};
    /// On the ground; seen from where he stands.
    Field<Vector3> LeftFoot{this, "LeftFoot", Engine::Optional}, RightFoot{this, "RightFoot", Engine::Optional};
    /// Where the blade points from the hands.
    Field<Vector3> Bat{this, "Bat", Engine::Optional};
};

/// Metres between the joints. A match counts on where hands and bats come to be: leave them.
namespace Joints {
inline constexpr float Thigh = 0.47f, Shin = 0.46f, UpperArm = 0.29f, ForeArm = 0.29f, HalfShoulders = 0.19f, HalfHips = 0.10f;
inline constexpr float ChestAboveHips = 0.24f, NeckAboveChest = 0.30f, ShouldersAboveChest = 0.19f, HipJointsBelowHips = 0.04f, Ankle = 0.05f;
}

/// A pose at a moment, mixed from others.
struct Posture {
    enum Part { Hips, HipsTurn, ChestTurn, HeadTurn, LeftHand, RightHand, LeftFoot, RightFoot, Bat, Count };
    Vector3 Parts[Count];
    bool HoldsBall = false;
    float Shut = 0; // his eyes, 0..1
    Engine::Vector2 Glance; // metres that his pupils are off their middles

    struct Share;
    /// Hands that are apart go round their shoulders, so that a straight arm stays straight; those on the bat go the straight way.
    static Posture Mix(std::initializer_list<Share> of);
    static Posture Mix(const Posture& a, const Posture& b, float t);
    /// Seen from the hips, as the hands are. `side`: -1 left, 1 right.
    Vector3 Shoulder(float side) const;
    /// The whole body about the vertical.
    void Turn(float degrees);
    /// To the other side. A bat stays in its hand: only for who has none.
    Posture Mirrored() const;
    /// 0: both on the bat, 1: each on its own.
    float HandsApart() const;
};

/// Those of a mixture have 1 together. One below 0 leads away from its posture.
struct Posture::Share {
    const Posture& Of;
    float Much;
};
inline Posture Posture::Mix(const Posture& a, const Posture& b, float t) { return Mix({{a, 1 - t}, {b, t}}); }

/// What cricketers do; one file under content/data.
class CricketerMoves final : public Engine::DataAsset {
public:
    /// Unknown moves stand still.
    Posture At(const std::string& move, float seconds) const;
    /// Metres along z from where he was placed, when the last frame took so long and left him at `from`.
    float WayAt(const std::string& move, float seconds, float from, float frame) const;
    /// How he looks meanwhile; empty: as always.
    const std::string& MoodOf(const std::string& move) const;

private:
    struct Key : Engine::Record {
        Field<float> At{this, "At", 0.f};
        Field<std::string> Pose{this, "Pose"};
        Field<float> Turn{this, "Turn", 0.f};
    };
    struct Move : Engine::Record {
        Field<std::string> Name{this, "Name"};
        /// Runs for so long before the keys begin to count, as fast at last as if it were so far, and slows down after them. His hand lets the ball go where he is placed.
        Field<float> RunSeconds{this, "RunSeconds", 0.f}, RunMetres{this, "RunMetres", 0.f}, Steps{this, "Steps", 0.f};
        /// 1: at one tempo; more: he begins at a walk, and gathers speed until he leaps.
        Field<float> Gathers{this, "Gathers", 1.f};
        /// What this other one is to the other side.
        Field<std::string> Mirrors{this, "Mirrors", std::string()};
        /// Stands where this move begins.
        Field<std::string> Before{this, "Before", std::string()};
        /// Stands where he is placed, wherever the last move has left him.
        Field<bool> InPlace{this, "InPlace", false};
        Field<std::vector<Key>> Keys{this, "Keys", Engine::Optional};
        /// Begins anew after its last key, which is as its first.
        Field<bool> Repeats{this, "Repeats", false};
        /// Walks back so many metres a second.
        Field<float> WalksBack{this, "WalksBack", 0.f};
        /// Has a ball in his right hand. Whoever bowls has it anyway, until he lets it go.
        Field<bool> HasBall{this, "HasBall", false};
        /// Breathes by so much and shifts his weight from foot to foot, so that nobody stands like a statue.
        Field<float> Sway{this, "Sway", 0.f};
        /// His face, instead of the one on his card.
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
