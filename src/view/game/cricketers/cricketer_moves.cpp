#include "view/game/cricketers/cricketer_moves.h"
#include "engine/core/console.h"
#include "engine/scene/assets.h"
#include "logic/game/ball/cricket_gameplay_bowler.h"

namespace View {

using Engine::Quaternion;

static const bool loadsMoves = (Engine::Assets::AddDataLoader<CricketerMoves>(), true);

constexpr float ReleaseSeconds = Logic::CricketGameplayBowler::DefaultBowlerRunUpTime; // from the start of a bowler's move
// metres from the bowler's feet to his hand at the release, minus 0.1 m, because the ball starts 0.1 m in front of his object
constexpr float ReleaseReach = 0.26f;

static float smooth(float t) { return t * t * (3 - 2 * t); }

Posture Posture::Mix(std::initializer_list<Share> of) {
    Posture mixed;
    float apart = 1;
    for (const auto& [one, share] : of) {
        for (int i = 0; i < Count; ++i) mixed.Parts[i] += one.Parts[i] * share;
        apart = std::min(apart, one.HandsApart());
        mixed.HoldsBall = one.HoldsBall; // the last posture decides
    }
    if (apart == 0) return mixed;
    for (const auto& [hand, side] : {std::pair(LeftHand, -1.f), std::pair(RightHand, 1.f)}) {
        Vector3 way;
        float length = 0;
        for (const auto& [one, share] : of) {
            const Vector3 arm = one.Parts[hand] - one.Shoulder(side);
            way += arm.Normalised() * share;
            length += arm.Length() * share;
        }
        mixed.Parts[hand] += (mixed.Shoulder(side) + way.Normalised() * length - mixed.Parts[hand]) * apart;
    }
    return mixed;
}

Vector3 Posture::Shoulder(float side) const {
    const Vector3 inChest{side * Joints::HalfShoulders, Joints::ShouldersAboveChest, 0};
    return Quaternion::FromAngles(Parts[HipsTurn]) * (Vector3{0, Joints::ChestAboveHips, 0} + Quaternion::FromAngles(Parts[ChestTurn]) * inChest);
}

float Posture::HandsApart() const { return std::clamp(((Parts[LeftHand] - Parts[RightHand]).Length() - 0.16f) / 0.14f, 0.f, 1.f); }

void Posture::Turn(float degrees) {
    constexpr float Farthest = 45; // degrees that a cricketer can turn without moving his feet
    const auto turn = Quaternion::About({0, 1, 0}, degrees);
    Parts[HipsTurn].Y += degrees;
    for (const Part part : {Hips, LeftHand, RightHand, Bat}) Parts[part] = turn * Parts[part];
    if (std::abs(degrees) > Farthest)
        for (const Part foot : {LeftFoot, RightFoot}) Parts[foot] = turn * Parts[foot];
}

Posture Posture::Mirrored() const {
    Posture other = *this;
    for (Vector3& part : other.Parts) part.X = -part.X;
    // A mirrored rotation keeps its angle about the x axis: the cricketer still leans forwards.
    for (const Part turn : {HipsTurn, ChestTurn, HeadTurn}) other.Parts[turn] = Parts[turn] * Vector3{1, -1, -1};
    std::swap(other.Parts[LeftHand], other.Parts[RightHand]);
    std::swap(other.Parts[LeftFoot], other.Parts[RightFoot]);
    return other;
}

const Posture& CricketerMoves::pose(const std::string& name) const {
    if (const auto place = _read.find(name); place != _read.end()) return place->second;
    for (const auto& one : _poses.Get()) {
        if (*one->Name != name) continue;
        Posture read = one->Like->empty() ? Posture() : pose(one->Like);
        const Field<Vector3>* fields[] = {&one->Hips, &one->HipsTurn, &one->ChestTurn, &one->HeadTurn, &one->LeftHand,
                                          &one->RightHand, &one->LeftFoot, &one->RightFoot, &one->Bat};
        for (int i = 0; i < Posture::Count; ++i)
            if (fields[i]->IsSet) read.Parts[i] = fields[i]->Get();
        return _read[name] = read;
    }
    Engine::Console::Write(Engine::LogKind::Warning, "There is no pose \"" + name + "\"");
    return _read[name] = name == "stand" ? Posture() : pose("stand");
}

namespace {

/// A time between two keys of a move. The postures `Last` and `Next` before and after these keys determine the slope of the curve at the keys.
struct Span {
    Posture Last, Begins, Ends, Next;
    float Time, Smooth; // 0..1 from `Begins` to `Ends`; `Smooth` starts and ends slowly
    float Leaving, Arriving; // weights of the slopes at `Begins` and `Ends`
};

/// Places the feet. A foot on the ground stands still until it is lifted for a step.
void placeFeet(Posture& now, const Span& span) {
    const auto steps = [&](Posture::Part foot) {
        const Vector3 leaves = span.Begins.Parts[foot], lands = span.Ends.Parts[foot];
        return leaves.Y + lands.Y == 0 && (lands - leaves).Length() > 0.02f;
    };
    const bool bothStep = steps(Posture::LeftFoot) && steps(Posture::RightFoot);
    for (const auto foot : {Posture::LeftFoot, Posture::RightFoot}) {
        const Vector3 leaves = span.Begins.Parts[foot], lands = span.Ends.Parts[foot], step = lands - leaves;
        // moves one foot after the other; otherwise, both feet would be in the air
        const float gone = bothStep ? smooth(std::clamp(2 * span.Time - (foot == Posture::LeftFoot ? 0.f : 1.f), 0.f, 1.f)) : span.Smooth;
        Vector3 stands = leaves + step * gone;
        if (leaves.Y > 0) stands += (lands - span.Last.Parts[foot]) * span.Leaving;
        if (lands.Y > 0) stands += (leaves - span.Next.Parts[foot]) * span.Arriving;
        if (leaves.Y + lands.Y == 0) stands.Y = std::min(step.Length() * 0.2f, 0.07f) * 4 * gone * (1 - gone); // lifted by up to 7 cm
        now.Parts[foot] = {stands.X, std::max(stands.Y, 0.f), stands.Z};
    }
}

}

/// Interpolates the keys with a curve, so that the bat is at full speed when it meets the ball.
Posture CricketerMoves::between(const Move& move, float seconds) const {
    const auto& keys = move.Keys.Get();
    if (keys.empty()) return pose(move.Name); // a move without keys is the pose of the same name
    const int count = static_cast<int>(keys.size());
    const float length = keys.back()->At;
    if (move.Repeats) seconds = std::fmod(seconds, length);
    const auto posture = [&](int key) {
        const Key& it = *keys[static_cast<std::size_t>(key)];
        Posture one = pose(it.Pose);
        if (it.Turn != 0.f) one.Turn(it.Turn);
        return one;
    };
    int key = 0;
    while (key < count && keys[static_cast<std::size_t>(key)]->At <= seconds) ++key;
    if (key == 0) return posture(0);
    if (key == count) return posture(count - 1);

    // The neighbouring keys. In a repeating move, the last key equals the first one.
    struct Place {
        int Key;
        float At;
    };
    const auto place = [&](int of) -> Place {
        const int turns = !move.Repeats ? 0 : of < 0 ? -1 : of >= count ? 1 : 0;
        of = std::clamp(of - turns * (count - 1), 0, count - 1);
        return {of, keys[static_cast<std::size_t>(of)]->At + static_cast<float>(turns) * length};
    };
    const Place before = place(key - 2), from = place(key - 1), to = place(key), after = place(key + 1);
    const float lasts = to.At - from.At, t = (seconds - from.At) / lasts, h = smooth(t);
    const float a = before.At < from.At ? t * (1 - t) * (1 - t) * lasts / (to.At - before.At) : 0;
    const float b = after.At > to.At ? t * t * (1 - t) * lasts / (after.At - from.At) : 0;
    const Span span{posture(before.Key), posture(from.Key), posture(to.Key), posture(after.Key), t, h, a, b};
    Posture now = Posture::Mix({{span.Last, -a}, {span.Begins, 1 - h + b}, {span.Ends, h + a}, {span.Next, -b}});
    placeFeet(now, span);
    return now;
}

/// The posture during a run-up. The steps get quicker with the speed, except the last step, which is long and ends with a jump.
Posture CricketerMoves::run(const Move& move, float seconds) const {
    // Number of steps after a share t of the run-up: a * (t^`Quicker` - `LastLonger` * (t - `LastFrom`)^2). The second term slows down the last step.
    // `quick` is the derivative.
    constexpr float Quicker = 1.3f, LastFrom = 0.8f, LastLonger = 1.2f, All = 1 - LastLonger * (1 - LastFrom) * (1 - LastFrom);
    const float share = std::min(seconds / move.RunSeconds, 1.f), last = std::max(0.f, share - LastFrom), a = move.Steps / All;
    const float quick = Quicker * std::pow(share, Quicker - 1) - 2 * LastLonger * last;
    return stride(move.RunMetres / move.RunSeconds * std::pow(share, move.Gathers - 1), a / move.RunSeconds * quick,
                  a * (std::pow(share, Quicker) - LastLonger * last * last));
}

/// A posture while walking or running: legs and arms swing in opposite directions, and the body rises with each step.
Posture CricketerMoves::stride(float speed, float stepsASecond, float steps) const {
    constexpr float Walks = 1.3f, Runs = 3;
    Posture now = Posture::Mix(pose("walk"), pose("run"), std::clamp((speed - Walks) / (Runs - Walks), 0.f, 1.f));
    const float phase = steps * std::numbers::pi_v<float>, swing = std::sin(phase), lift = std::min(speed * 0.09f, 0.5f);
    const float length = std::min(speed / std::max(stepsASecond, 0.1f) / 2, 0.62f), much = std::min(speed / Walks, 1.f);
    const auto foot = [&](float side) { // moves forwards in the air, backwards on the ground
        const float s = -side * swing, c = -side * std::cos(phase);
        return Vector3{side * 0.09f, std::max(0.f, c) * lift + 0.02f, s * length};
    };
    now.Parts[Posture::LeftFoot] = foot(-1);
    now.Parts[Posture::RightFoot] = foot(1);
    now.Parts[Posture::Hips].Y += std::abs(std::cos(phase)) * 0.05f * much;
    now.Parts[Posture::LeftHand] += Vector3{0, std::max(0.f, -swing) * 0.2f, -swing * 0.28f} * much;
    now.Parts[Posture::RightHand] += Vector3{0, std::max(0.f, swing) * 0.2f, swing * 0.28f} * much;
    now.Parts[Posture::ChestTurn].Y += swing * 12 * much;
    return now;
}

const CricketerMoves::Move* CricketerMoves::find(const std::string& name) const {
    const auto [place, isNew] = _found.try_emplace(name);
    if (!isNew) return place->second;
    const auto move = std::ranges::find_if(_moves.Get(), [&](const auto& one) { return *one->Name == name; });
    return place->second = move == _moves->end() ? nullptr : move->get();
}

/// The bowler's distance along z from his object. He runs up, reaches full speed after `RunSeconds`, then slows down.
float CricketerMoves::way(const Move& move, float seconds) {
    constexpr float Slows = 0.55f; // seconds after the run-up in which his speed falls to 37 %
    const auto gone = [&](float at) {
        const float after = std::max(0.f, at - move.RunSeconds);
        return move.RunMetres * std::pow(std::min(at / move.RunSeconds, 1.f), move.Gathers) / move.Gathers +
               move.RunMetres / move.RunSeconds * Slows * (1 - std::exp(-after / Slows));
    };
    return gone(seconds) - gone(ReleaseSeconds) - ReleaseReach;
}

Posture CricketerMoves::At(const std::string& name, float seconds) const {
    const Move* move = find(name);
    if (!move) return pose("stand");
    if (!move->Mirrors->empty()) return At(move->Mirrors, seconds).Mirrored();
    Posture now;
    if (move->WalksBack > 0) {
        constexpr float StepsASecond = 1.9f;
        now = stride(move->WalksBack, StepsASecond, seconds * StepsASecond);
        now.Turn(180);
    } else {
        now = between(*move, seconds);
    }
    now.HoldsBall = move->HasBall;
    if (move->RunSeconds > 0) {
        constexpr float Blend = 0.22f; // seconds at the end of the run-up in which the keys take over
        const float blend = std::clamp(1 - (move->RunSeconds - seconds) / Blend, 0.f, 1.f);
        if (blend < 1) now = Posture::Mix(run(*move, seconds), now, smooth(blend));
        now.HoldsBall = seconds < ReleaseSeconds;
    }
    if (!move->Before->empty()) now.HoldsBall = true;
    if (move->Sway > 0) {
        const float breath = std::sin(seconds * 2.2f) * move->Sway, weight = std::sin(seconds * 1.3f) * move->Sway * 2.5f;
        now.Parts[Posture::Hips] += Vector3{weight, breath, 0};
        now.Parts[Posture::ChestTurn] += Vector3{breath * -150, 0, weight * 100}; // keeps the cricketer upright while his weight shifts
        now.Parts[Posture::HeadTurn] += Vector3{breath * 100, weight * 150, weight * -60};
        for (const auto hand : {Posture::LeftHand, Posture::RightHand}) now.Parts[hand] += Vector3{weight * -0.6f, breath * 0.6f, 0};
    }
    return now;
}

float CricketerMoves::WayAt(const std::string& name, float seconds, float from, float frame) const {
    const Move* move = find(name);
    if (!move) return from;
    if (const Move* next = find(move->Before)) return way(*next, 0);
    if (move->InPlace) return 0;
    return move->RunSeconds > 0 ? way(*move, seconds) : from - move->WalksBack * frame;
}

const std::string& CricketerMoves::MoodOf(const std::string& name) const {
    static const std::string usual;
    const Move* move = find(name);
    return move ? move->Mood.Get() : usual;
}

}
