/*
 * Builds a cricketer from simple solids and moves him by placing one matrix per bone. `build`
 * stores each part in the space of its bone, so a movement never changes the mesh. In each late
 * frame, `now` mixes a posture from the animator's states, and `place` turns it into bones, with
 * `limb` finding the elbows and knees from the positions of hands and feet. `Hand` and `Blade`
 * read these bones, so their results are as recent as the last placing.
 */
#include "view/game/cricketer.h"
#include "engine/render/mesh_builder.h"
#include "engine/scene/assets.h"

namespace View {

using Engine::Colour;
using Engine::Cross;
using Engine::Dot;
using Engine::Matrix4;
using Engine::MeshBuilder;
using Engine::Quaternion;

static const Engine::Components::Known<Cricketer> known("Cricketer");

namespace {


Matrix4 turned(Vector3 place, Vector3 degrees) { return Matrix4::Placed(place, Quaternion::FromAngles(degrees), {1, 1, 1}); }

/// Stands at `from` with +y towards `to` and +z as near to `front` as that allows.
Matrix4 along(Vector3 from, Vector3 to, Vector3 front) {
    const Vector3 up = (to - from).Normalised();
    Vector3 right = Cross(up, front);
    // If `front` is parallel to `up`, their cross product is almost zero and gives no direction,
    // so a fixed, mostly forward vector replaces it.
    right = right.Length() > 0.001f ? right.Normalised() : Cross(up, Vector3{0, 0.3f, 1}).Normalised();
    const Vector3 forward = Cross(right, up);
    Matrix4 m;
    const Vector3 columns[] = {right, up, forward, from};
    for (int c = 0; c < 4; ++c) {
        // Each column takes four entries: three axes first, then the position. The fourth entry of
        // a column keeps its default.
        m.M[c * 4] = columns[c].X;
        m.M[c * 4 + 1] = columns[c].Y;
        m.M[c * 4 + 2] = columns[c].Z;
    }
    return m;
}

}

// Derives a look from the card's number alone, so a card shows the same man each time without any
// stored data. The order of the `next` calls is part of the result: a call added or moved changes
// the features chosen after it.
CricketerLook CricketerLook::OfCard(std::uint32_t cardID, Colour shirt, Colour trim) {
    static constexpr Colour skins[] = {{0.93f, 0.74f, 0.60f}, {0.80f, 0.58f, 0.42f}, {0.66f, 0.45f, 0.30f}, {0.50f, 0.33f, 0.21f}, {0.35f, 0.22f, 0.15f}};
    static constexpr Colour hairs[] = {{0.07f, 0.05f, 0.05f}, {0.16f, 0.09f, 0.05f}, {0.34f, 0.18f, 0.08f}, {0.62f, 0.42f, 0.16f}};
    std::uint32_t mix = cardID * 2654435761u;
    const auto next = [&mix](std::uint32_t count) {
        mix = mix * 1664525u + 1013904223u;
        // Uses the upper bits, because the low bits of such a generator repeat after few steps.
        // The result is 0 to `count - 1`.
        return (mix >> 16) % count;
    };
    CricketerLook look;
    look.Skin = skins[next(5)];
    // The three darker skins, with red at 0.66 or less, get one of the first two hair colours; the
    // others can get all four.
    look.Hair = look.Skin.R < 0.7f ? hairs[next(2)] : hairs[next(4)];
    look.Chin = static_cast<Beard>(next(3));
    // `next(2)` runs only for a man without a beard, so a bearded man's height comes from an
    // earlier number of the sequence.
    look.HasLongHair = look.Chin == Beard::None && next(2) == 0;
    // Gives heights from 0.95 to 1.04 and, below, widths from 0.92 to 1.11.
    look.Height = 0.95f + static_cast<float>(next(10)) / 100;
    look.Width = 0.92f + static_cast<float>(next(20)) / 100;
    look.Shirt = look.Trousers = shirt;
    look.Trim = trim;
    return look;
}

void Cricketer::OnCreate() {
    _moves = Engine::Assets::LoadNow<CricketerMoves>("Figures/Moves");
    _animator = _object.Get<Engine::Animator>();
    if (!_animator) _animator = _object.Add<Engine::Animator>();
    _renderer = _object.Get<Engine::MeshRenderer>();
    if (!_renderer) _renderer = _object.Add<Engine::MeshRenderer>();
    _renderer->CastsShadow = true;
    _isMirrored = _mirrored;
    learn();
    // Card 0 keeps the look that was set before. Another card replaces it, except for the shirt
    // and trim colours, which belong to the team and not to the man.
    if (_card != 0) _look = CricketerLook::OfCard(static_cast<std::uint32_t>(_card.Get()), _look.Shirt, _look.Trim);
    build();
    // `build` leaves the bones at their defaults, so they are placed at once instead of in the
    // next late frame. This needs the controller from `learn`, because the posture depends on the
    // animator's state.
    OnLateFrame();
}

void Cricketer::SetLook(CricketerRole role, const CricketerLook& look) {
    const bool isOther = role != _role;
    _role = role;
    _look = look;
    // Before `OnCreate` there is nothing to build; the stored role and look are used there.
    if (!_renderer) return;
    // The controller changes only with the role, so a new look alone doesn't touch the animator.
    if (isOther) learn();
    build();
}

/// What his role can do.
void Cricketer::learn() {
    _animator->SetController(Engine::Assets::LoadNow<Engine::AnimatorController>(_role == CricketerRole::Batter ? "Figures/Batter" : "Figures/Bowler"));
}

// ---- shape: each part in the space of its bone, standing on its joint

void Cricketer::build() {
    const bool bats = _role == CricketerRole::Batter;
    const Colour white{0.96f, 0.96f, 0.94f}, dark{0.07f, 0.07f, 0.09f}, &shirt = _look.Shirt, &skin = _look.Skin;
    MeshBuilder b;
    // Sets bone, colour and place for the shapes that follow. The builder keeps them until the
    // next call, so each part needs its own `at` before its shape.
    const auto at = [&](Bone bone, Vector3 place, Colour tint, Vector3 scale = {1, 1, 1}, Vector3 angles = {}) {
        b.Bone = bone;
        b.Tint = tint;
        b.Place = Matrix4::Placed(place, Quaternion::FromAngles(angles), scale);
    };
    const float w = _look.Width;

    at(HipsBone, {0, -0.10f, 0}, _look.Trousers, {1.15f * w, 1, 0.85f});
    // Each pair is a radius and a height of an outline that is turned around the y axis. An
    // outline with radius 0 at both ends is closed; one without, such as the belt, is an open
    // ring.
    b.Turned({{0, 0}, {0.10f, 0.01f}, {0.155f, 0.09f}, {0.15f, 0.20f}, {0.135f, 0.27f}, {0, 0.28f}});
    at(HipsBone, {0, 0.12f, 0}, _look.Trim, {1.17f * w, 1, 0.88f}); // belt
    b.Turned({{0.142f, 0}, {0.144f, 0.035f}});
    at(ChestBone, {0, -0.10f, 0}, shirt, {1.25f * w, 1, 0.82f});
    b.Turned({{0, 0}, {0.135f, 0}, {0.14f, 0.08f}, {0.165f, 0.22f}, {0.16f, 0.30f}, {0.10f, 0.375f}, {0.055f, 0.395f}, {0, 0.40f}}, 14);
    at(ChestBone, {0, 0.02f, 0}, _look.Trim, {1.26f * w, 1, 0.83f});
    b.Turned({{0.147f, 0}, {0.152f, 0.05f}}, 14);
    at(ChestBone, {0, 0.26f, 0}, skin);
    b.Tube(0.052f, 0.05f, 0.10f);

    // Head: large enough to read a face from afar.
    at(HeadBone, {0, 0.135f, 0}, skin, {0.94f, 1.08f, 1});
    b.Ball(0.125f, 16);
    at(HeadBone, {0, 0.115f, 0.125f}, skin, {0.7f, 0.9f, 1});
    b.Ball(0.026f, 8);
    for (const float side : {-1.f, 1.f}) {
        at(HeadBone, {side * 0.046f, 0.155f, 0.108f}, white, {1, 1.15f, 0.55f});
        b.Ball(0.024f, 8);
        // The white ends at z = 0.108 + 0.024 * 0.55 = 0.1212, and this part reaches 0.121 + 0.012
        // * 0.5 = 0.127, so it isn't hidden inside the white.
        at(HeadBone, {side * 0.045f, 0.154f, 0.121f}, dark, {1, 1.2f, 0.5f});
        b.Ball(0.012f, 8);
        at(HeadBone, {side * 0.047f, 0.190f, 0.112f}, _look.Hair, {1, 1, 1}, {0, 0, side * -8});
        b.Box({0.046f, 0.012f, 0.018f});
        at(HeadBone, {side * 0.118f, 0.135f, -0.005f}, skin, {0.5f, 1.2f, 1});
        b.Ball(0.026f, 8);
    }
    at(HeadBone, {0, 0.068f, 0.111f}, skin * Colour{0.6f, 0.42f, 0.4f}, {1, 1, 1});
    b.Box({0.05f, 0.011f, 0.014f});
    if (_look.Chin != CricketerLook::Beard::None) {
        at(HeadBone, {0, 0.087f, 0.113f}, _look.Hair);
        b.Box({0.066f, 0.014f, 0.018f});
    }
    // The bar above the mouth belongs to every kind of beard; only `Full` also covers the chin.
    if (_look.Chin == CricketerLook::Beard::Full) {
        at(HeadBone, {0, 0.048f, 0.028f}, _look.Hair, {0.90f, 0.72f, 0.98f});
        b.Ball(0.106f, 12);
    }
    // Almost as large as the head, but higher and farther back: it stands out at the top and
    // behind, while the face stays in front of it.
    at(HeadBone, {0, 0.155f, -0.014f}, _look.Hair, {1, 1.02f, 1});
    b.Ball(0.124f, 12);
    if (_look.HasLongHair) {
        at(HeadBone, {0, 0.05f, -0.10f}, _look.Hair, {1, 1, 0.6f});
        b.Ball(0.08f, 10);
    }
    if (bats) { // helmet with its grille
        at(HeadBone, {0, 0.150f, -0.004f}, shirt, {1, 1, 1.06f});
        b.Turned({{0.146f, 0.03f}, {0.150f, 0.07f}, {0.128f, 0.125f}, {0.07f, 0.158f}, {0, 0.166f}}, 16);
        at(HeadBone, {0, 0.205f, 0.135f}, shirt, {1, 0.3f, 1});
        b.Ball(0.085f, 12);
        at(HeadBone, {0, 0.302f, 0}, _look.Trim);
        b.Ball(0.02f, 8);
        for (const float height : {0.058f, 0.098f}) {
            at(HeadBone, {0, height, 0.03f}, {0.75f, 0.77f, 0.8f});
            // Nine bars from -80 to 80 degrees form a curve. At radius 0.152, steps of 20 degrees
            // are about 0.053 apart, so bars 0.056 wide leave no gaps. Each bar replaces the place
            // set by `at`, but keeps its bone and colour.
            for (int i = -4; i <= 4; ++i) {
                const float angle = static_cast<float>(i) * 20;
                b.Place = Matrix4::Placed({std::sin(angle * 0.01745f) * 0.152f, height, 0.01f + std::cos(angle * 0.01745f) * 0.152f},
                                          Quaternion::FromAngles({0, angle, 0}), {1, 1, 1});
                b.Box({0.056f, 0.008f, 0.008f});
            }
        }
    } else { // cap
        at(HeadBone, {0, 0.165f, -0.008f}, shirt, {1, 1, 1.02f});
        b.Turned({{0.133f, 0.02f}, {0.132f, 0.06f}, {0.105f, 0.105f}, {0.05f, 0.125f}, {0, 0.128f}}, 16);
        at(HeadBone, {0, 0.192f, 0.115f}, _look.Trim, {1, 0.16f, 1.1f});
        b.Ball(0.085f, 12);
    }

    for (const auto& [upper, lower, side] : {std::tuple(UpperArmL, ForeArmL, -1.f), std::tuple(UpperArmR, ForeArmR, 1.f)}) {
        at(upper, {}, shirt, {w, 1, w});
        b.Turned({{0, -0.06f}, {0.045f, -0.045f}, {0.068f, 0}, {0.064f, 0.10f}, {0.062f, 0.19f}, {0, 0.195f}}, 10);
        at(upper, {0, 0.175f, 0}, _look.Trim, {w, 1, w});
        b.Turned({{0.064f, 0}, {0.064f, 0.02f}}, 10);
        at(upper, {0, 0.15f, 0}, skin, {w, 1, w});
        b.Turned({{0.042f, 0}, {0.042f, 0.10f}, {0.040f, 0.15f}, {0, 0.17f}}, 10);
        at(lower, {}, skin, {w, 1, w});
        b.Turned({{0, -0.04f}, {0.038f, -0.015f}, {0.042f, 0.05f}, {0.030f, 0.22f}, {0, 0.24f}}, 10);
        // One ball serves as a batter's thick white glove or as a bowler's bare hand. The cuff
        // below is only for the glove.
        at(lower, {0, 0.27f, 0}, bats ? white : skin, bats ? Vector3{1.15f, 1.2f, 1.35f} : Vector3{0.8f, 1.2f, 1});
        b.Ball(0.045f, 10);
        if (!bats) continue;
        at(lower, {0, 0.20f, 0}, _look.Trim);
        b.Turned({{0.045f, 0}, {0.05f, 0.05f}}, 10);
    }
    for (const auto& [thigh, shin, foot] : {std::tuple(ThighL, ShinL, FootL), std::tuple(ThighR, ShinR, FootR)}) {
        at(thigh, {}, _look.Trousers, {w, 1, w});
        b.Turned({{0, -0.09f}, {0.07f, -0.06f}, {0.095f, 0.03f}, {0.088f, 0.20f}, {0.072f, 0.44f}, {0, 0.50f}}, 10);
        at(shin, {}, _look.Trousers, {w, 1, w});
        b.Turned({{0, -0.06f}, {0.068f, -0.02f}, {0.068f, 0.10f}, {0.058f, 0.30f}, {0.060f, 0.43f}, {0, 0.44f}}, 10);
        if (bats) { // pads reach over the knee
            // The shin's +y runs from the knee down to the ankle, so a negative y lies above the
            // knee.
            at(shin, {0, -0.13f, 0.022f}, white, {1.05f, 1, 1});
            b.Turned({{0, 0}, {0.085f, 0.02f}, {0.094f, 0.12f}, {0.090f, 0.30f}, {0.080f, 0.53f}, {0, 0.55f}}, 12);
            for (const float strap : {0.06f, 0.20f, 0.33f}) {
                at(shin, {0, strap, 0.022f}, _look.Trim * Colour{0.9f, 0.9f, 0.9f}, {1.05f, 1, 1});
                b.Turned({{0.093f, 0}, {0.092f, 0.018f}}, 12);
            }
        }
        at(foot, {0, 0.035f, 0.045f}, white, {0.85f, 0.62f, 1.75f});
        b.Ball(0.068f, 10);
        at(foot, {0, 0.006f, 0.045f}, dark, {0.9f, 0.25f, 1.8f});
        b.Ball(0.068f, 10);
    }
    if (bats) { // hands at the origin, blade along +y, its face towards +z
        at(BatBone, {0, -0.13f, 0}, dark);
        // The handle ends at -0.13 + 0.32 = 0.19, just inside the blade, which begins at 0.46 -
        // 0.28 = 0.18.
        b.Tube(0.017f, 0.017f, 0.32f, 8);
        at(BatBone, {0, 0.46f, 0}, {0.90f, 0.74f, 0.46f});
        b.Box({0.108f, 0.56f, 0.036f});
        at(BatBone, {0, 0.50f, -0.018f}, {0.84f, 0.66f, 0.38f});
        b.Box({0.05f, 0.48f, 0.03f});
        // The blade's face is at z = 0.018. This label begins exactly there and is 0.003 thick, so
        // it lies on the wood.
        at(BatBone, {0, 0.36f, 0.0195f}, _look.Trim);
        b.Box({0.085f, 0.16f, 0.003f});
    }
    _renderer->Shape = b.Take();
    // Also discards the current pose: until `place` runs again, the bones have their default
    // values.
    _renderer->Bones.assign(BoneCount, {});
}

// ---- movement

Posture Cricketer::now() const {
    // The movements have lower-case names. "Idle to Brace" is an exception, because its movement
    // is written with underscores instead of spaces.
    const auto moveOf = [this](const std::string& state) { return state == "Idle to Brace" ? std::string("idle_to_brace") : Engine::ToLower(state); };
    Posture posture = _moves->At(moveOf(_animator->Current()), _animator->Time());
    // States follow each other without a jerk.
    if (_animator->Blend() < 1 && !_animator->Previous().empty()) {
        Posture last = _moves->At(moveOf(_animator->Previous()), _animator->PreviousTime());
        // At a blend of 0.25, the previous state still gives three quarters of the posture.
        posture = Posture::Mix(last, posture, _animator->Blend());
    }
    // He leans towards the coming ball.
    if (const float lean = _animator->LayerWeight(1); lean > 0 && _animator->Current() == "Brace") posture = Posture::Mix(posture, _moves->At("lean", _animator->Time()), lean);
    return posture;
}

void Cricketer::OnLateFrame() {
    if (!_moves || !_animator || !_renderer) return;
    const Posture posture = now();
    // A posture without a way keeps the last one, so he stays where he is instead of jumping back
    // to the start.
    if (posture.Way) _way = *posture.Way;
    place(posture);
}

void Cricketer::limb(Bone upper, Bone lower, Vector3 root, Vector3 end, float upperLength, float lowerLength, Vector3 hint) {
    Vector3 way = end - root;
    // Kept a little below the full length and above the difference of the lengths, so that the two
    // bones always form a triangle and the joint stays slightly bent.
    const float reach = (upperLength + lowerLength) * 0.999f, distance = std::clamp(way.Length(), std::abs(upperLength - lowerLength) + 0.01f, reach);
    way = way.Normalised();
    // Law of cosines: how far along the line from root to end the joint lies; `aside` is its
    // distance from that line. With lengths 0.5 and 0.4 and a distance of 0.7, `before` is 0.58 /
    // 1.4 = 0.414 and `aside` is 0.28.
    const float before = (upperLength * upperLength - lowerLength * lowerLength + distance * distance) / (2 * distance);
    const float aside = std::sqrt(std::max(upperLength * upperLength - before * before, 0.f));
    // Only the part of the hint at right angles to the limb counts, so the hint must not be
    // parallel to the limb.
    const Vector3 bend = (hint - way * Dot(hint, way)).Normalised();
    // The tip uses the clamped distance: if the end is out of reach, the limb points to it but
    // stops short.
    const Vector3 joint = root + way * before + bend * aside, tip = root + way * distance;
    _renderer->Bones[upper] = along(root, joint, bend);
    _renderer->Bones[lower] = along(joint, tip, bend);
}

/// A left-handed bowler is the other way round as in a mirror beside him. A left-handed batter stands on the other side of his bat, and still
/// has the bowler where he was, except where he only shows himself.
Vector3 Cricketer::hand() const {
    const bool bats = _role == CricketerRole::Batter;
    if (!_isMirrored && !_animator->Get<bool>(bats ? "MirrorBatter" : "MirrorBowler")) return {1, 1, 1};
    // Recognised by the start of the state's name, in lower case. A new state in which the batter
    // shows himself needs one of these beginnings to be mirrored sideways.
    const bool shows = !bats || _animator->Current().starts_with("menu") || _animator->Current().starts_with("batter_intro");
    return shows ? Vector3{-1, 1, 1} : Vector3{1, 1, -1};
}

void Cricketer::place(const Posture& posture) {
    const auto& p = posture.Parts;
    auto& bones = _renderer->Bones;
    const Matrix4 hips = turned(p[Posture::Hips], p[Posture::HipsTurn]);
    // Each part is placed in the space of the one below it, so a turn of the hips carries chest
    // and head along.
    const Matrix4 chest = hips * turned({0, Joints::ChestAboveHips, 0}, p[Posture::ChestTurn]);
    bones[HipsBone] = hips;
    bones[ChestBone] = chest;
    bones[HeadBone] = chest * turned({0, Joints::NeckAboveChest, 0}, p[Posture::HeadTurn]);

    // The hands move with the position of the hips, but not with their turn. The feet below are
    // independent of the hips, so they stay on the ground when he crouches.
    const Vector3 leftHand = p[Posture::Hips] + p[Posture::LeftHand], rightHand = p[Posture::Hips] + p[Posture::RightHand];
    const float w = Joints::HalfShoulders * _look.Width;
    // The last argument lets the elbows point outwards, down and back.
    limb(UpperArmL, ForeArmL, chest.Point({-w, Joints::ShouldersAboveChest, 0}), leftHand, Joints::UpperArm, Joints::ForeArm, chest.Direction({-0.7f, -0.6f, -0.5f}));
    limb(UpperArmR, ForeArmR, chest.Point({w, Joints::ShouldersAboveChest, 0}), rightHand, Joints::UpperArm, Joints::ForeArm, chest.Direction({0.7f, -0.6f, -0.5f}));

    using Joints::Ankle;
    for (const auto& [thigh, shin, foot, side, part] : {std::tuple(ThighL, ShinL, FootL, -1.f, Posture::LeftFoot), std::tuple(ThighR, ShinR, FootR, 1.f, Posture::RightFoot)}) {
        // The posture gives the height of the sole, but the leg ends at the ankle. The knees point
        // forwards and slightly outwards.
        const Vector3 ankle = p[part] + Vector3{0, Ankle, 0}, knee = hips.Direction({side * 0.25f, 0, 1});
        limb(thigh, shin, hips.Point({side * Joints::HalfHips, -Joints::HipJointsBelowHips, 0}), ankle, Joints::Thigh, Joints::Shin, knee);
        const Vector3 front = hips.Direction({side * 0.2f, 0, 1});
        const float turn = std::atan2(front.X, front.Z) * 57.2958f;
        // Starts from the shin's real end and not from the wanted ankle, so the foot stays
        // attached when the leg can't reach. A foot on the ground is level; raised by 0.2 it tilts
        // by 18 degrees, and from about 0.44 on by 40.
        bones[foot] = turned(bones[shin].Point({0, Joints::Shin, 0}) - Vector3{0, Ankle, 0}, {std::min(p[part].Y * 90, 40.f), turn, 0});
    }
    // In both hands as long as they are together, else in the right one.
    const Vector3 grip = rightHand + (leftHand - rightHand) * (0.5f * (1 - posture.HandsApart()));
    // The added vector still gives the face a direction when the bat points along z and the cross
    // product is zero.
    bones[BatBone] = along(grip, grip + p[Posture::Bat], Cross(p[Posture::Bat], Vector3{0, 0, 1}) + Vector3{-0.6f, 0, 0});

    const float height = _look.Height * (_role == CricketerRole::Bowler ? 1.07f : 1); // the ball begins high above the ground
    const Matrix4 size = Matrix4::Placed({0, 0, _way}, {}, hand() * height);
    // Done last, so that all joints are found in the same unscaled space as the postures. Scaling
    // starts at the ground, so the feet stay on it, and a negative factor from `hand` mirrors the
    // whole figure.
    for (auto& bone : bones) bone = size * bone;
}

// A point just beyond the middle of the hand, which is at 0.27 on the forearm.
Vector3 Cricketer::Hand() const { return _object.ToWorld().Point(_renderer->Bones[ForeArmR].Point({0, 0.30f, 0})); }
// The blade reaches from 0.18 to 0.74, so 0.52 is a point in its lower half.
Vector3 Cricketer::Blade() const { return _object.ToWorld().Point(_renderer->Bones[BatBone].Point({0, 0.52f, 0})); }

}
