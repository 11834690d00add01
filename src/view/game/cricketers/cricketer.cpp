#include "view/game/cricketers/cricketer.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "engine/core/device.h"
#include "engine/render/smooth_mesh.h"
#include "engine/scene/assets.h"
#include "view/game/stadium/stadium_references.h"

namespace View {

using Engine::Matrix4;
using Engine::Vector2;
using Engine::Assets::LoadNow;

static const Engine::Components::Known<Cricketer> knownCricketer("Cricketer");

static auto loadMoves() { return LoadNow<CricketerMoves>("Figures/Moves"); }
static auto loadLooks() { return LoadNow<CricketerLooks>("Figures/Cards"); }
static auto loadShape() { return LoadNow<CricketerShape>("Figures/Cricketer"); }
static auto loadFolds() { return LoadNow<Engine::Texture>("Figures/Folds"); }

void Cricketer::Prepare() { loadMoves(), loadLooks(), loadShape(), loadFolds(); }

void Cricketer::OnCreate() {
    _moves = loadMoves();
    _looks = loadLooks();
    _shape = loadShape();
    _rest = RestingJoints(_moves->At("rest", 0));
    _animator = _object.Get<Engine::Animator>();
    if (!_animator) _animator = _object.Add<Engine::Animator>();
    _animator->SetController(LoadNow<Engine::AnimatorController>(_role == CricketerRole::Batter ? "Figures/Batter" : "Figures/Bowler"));
    _renderer = _object.Add<Engine::MeshRenderer>();
    _renderer->CastsShadow = true;
    _renderer->Outline = 1.5f;
    _renderer->Shading()->Picture = loadFolds();
    _renderer->Bones = [this] { return bones(); };
    dress();
    OnLateFrame();
}

void Cricketer::Dress(std::uint32_t cardID, Team team) {
    _card = static_cast<int>(cardID);
    _team = team;
    _fine.clear();
    if (_renderer) dress();
}

void Cricketer::dress() {
    _isDressedMirrored = isMirrored();
    _dressedMood = mood();
    const auto dressed = [&] {
        return Dressed(*_shape, look(), _role, _team, _isDressedMirrored, _dressedMood, StadiumSceneReferences::HasWhiteBall());
    };
    if (!_isFine) {
        _renderer->Shape = dressed();
        return;
    }
    auto& fine = _fine[{_dressedMood, _isDressedMirrored}];
    if (!fine) fine = Engine::Smooth(*dressed(), CricketerBone::Bat, 2);
    _renderer->Shape = fine;
}

void Cricketer::Refine() {
    _isFine = true;
    dress();
}

void Cricketer::PoseForPortrait(std::string pose) {
    _pose = std::move(pose);
    _isPortrayed = true;
    OnLateFrame();
}

CricketerBuild Cricketer::build() const { return {look().Width, look().Face, _role == CricketerRole::Batter}; }

// ---- movement

/// True during the intro before an over, which can show cricketers of both teams side by side.
static bool meetsOther(const Engine::Animator& animator) { return animator.Current().find("_intro_") != std::string::npos; }

static std::string moveOf(const std::string& state) { return state == "Idle to Brace" ? "idle_to_brace" : Engine::ToLower(state); }

Posture Cricketer::now() const {
    if (_isPortrayed) return _moves->At(portrait(), 0);
    const Engine::Animator& animator = *_animator;
    const auto at = [&](const std::string& state, float seconds) {
        Posture one = _moves->At(moveOf(state), seconds);
        if (state.starts_with("win") || state.starts_with("loss")) one.Turn(animator.Get<float>("CheersTurned"));
        return one;
    };
    Posture posture = at(animator.Current(), animator.Time());
    // Blends from the previous state.
    if (const float t = animator.Blend(); t < 1 && !animator.Previous().empty())
        posture = Posture::Mix(at(animator.Previous(), animator.PreviousTime() + animator.Time()), posture, t * t * (3 - 2 * t));
    // Leans towards the approaching ball.
    if (const float lean = animator.LayerWeight(1); lean > 0 && animator.Current() == "Brace")
        posture = Posture::Mix(posture, _moves->At("lean", animator.Time()), lean);
    return posture;
}

const std::string& Cricketer::mood() const {
    static const std::string missed = "Sorry";
    const std::string& own = _moves->MoodOf(_isPortrayed ? portrait() : moveOf(_animator->Current()));
    return own.empty() && _animator->Get<bool>("HasMissed") ? missed : own;
}

void Cricketer::OnLateFrame() {
    if (!_renderer) return;
    if (isMirrored() != _isDressedMirrored || mood() != _dressedMood) dress();
    const float seconds = Engine::App::FrameSeconds() * _animator->Speed; // 0 while the animation is paused
    if (!_isPortrayed) _offsetZ = _moves->WayAt(moveOf(_animator->Current()), _animator->Time(), _offsetZ, seconds);
    _bones.clear();
    follow(seconds);
    if (!_meeting) return;
    _meeting->Seconds -= seconds;
    if (_meeting->Seconds < -AfterReach) _meeting.reset();
}

/// Returns the bones for this frame. Calculated only when needed, which is rare in a run without drawing.
const std::vector<Matrix4>& Cricketer::bones() const {
    if (!_bones.empty()) return _bones;
    Posture posture = now();
    posture.HoldsBall &= _showsBall;
    posture.Shut = blink();
    if (_meeting) {
        const float left = _meeting->Seconds, near = std::clamp(left > 0 ? 1 - left / ReachSeconds : 1 + left / AfterReach, 0.f, 1.f);
        if (near > 0) {
            const Posture& change = lacking();
            for (int i = 0; i < Posture::Count; ++i) posture.Parts[i] += change.Parts[i] * (near * near * (3 - 2 * near));
        }
    }
    if (_gazes > 0) turnHead(posture);
    const Matrix4 placed = placement();
    _bones = BonesOf(posture, _rest, build());
    for (auto& bone : _bones) bone = placed * bone;
    return _bones;
}

/// Scales, mirrors and moves the figure. Left-handed bowlers are mirrored left to right. Left-handed batters are mirrored front to back, because they
/// must still face the bowler; in menus, in portraits and before an over, they are mirrored left to right instead.
Matrix4 Cricketer::placement() const {
    Vector3 side{1, 1, 1};
    const bool isBesideOther = meetsOther(*_animator);
    if (isMirrored()) {
        const bool isLeftToRight = _isPortrayed || _role == CricketerRole::Bowler || _animator->Current().starts_with("menu") || isBesideOther;
        side = isLeftToRight ? Vector3{-1, 1, 1} : Vector3{1, 1, -1};
    }
    const float height = isBesideOther ? 1 : look().Height.Get(); // two cricketers side by side should look equally tall
    const float scale = _role == CricketerRole::Bowler ? 1.07f : 1; // bowlers are taller, because the ball is released high above the ground
    return Matrix4::Placed({0, 0, _offsetZ}, {}, side * (height * scale));
}

bool Cricketer::isMirrored() const {
    return _mirrored || _animator->Get<bool>(_role == CricketerRole::Batter ? "MirrorBatter" : "MirrorBowler");
}

// ---- looking at the ball

void Cricketer::follow(float seconds) {
    // `Turns`: approximate time in seconds in which the gaze follows the ball; `Begins`: seconds until the head has fully turned to the ball
    constexpr float Turns = 0.06f, Begins = 0.15f;
    const bool watches = _watched && !_isPortrayed && _moves->MoodOf(moveOf(_animator->Current())).empty();
    if (watches) {
        const Vector3 way = (toWorld().Inverse().Point(*_watched) - Vector3{0, 1.5f, 0}).Normalised();
        _gaze = _gazes > 0 ? (_gaze + (way - _gaze) * (1 - std::exp(-seconds / Turns))).Normalised() : way;
    }
    const bool isSeenAnew = !watches && _animator->Previous().empty(); // a camera has just cut to the cricketer
    _gazes = isSeenAnew ? 0 : std::clamp(_gazes + (watches ? seconds : -seconds) / Begins, 0.f, 1.f);
    _watched.reset();
}

/// How far the cricketer's eyes are closed, 0..1. He blinks every few seconds, sometimes twice.
float Cricketer::blink() const {
    constexpr float Every = 4.3f, Lasts = 0.16f;
    if (_isPortrayed || meetsOther(*_animator)) return 0; // no blinking in portraits, which are still images, and in the short intros
    const double turns = Engine::Clock::Uptime() / Every + 0.37 * _card, turn = std::floor(turns);
    float since = static_cast<float>(turns - turn) * Every;
    if (std::fmod(turn, 3) == 0 && since > 1.5f * Lasts) since -= 1.5f * Lasts;
    return std::clamp(1.6f * std::sin(std::min(since / Lasts, 1.f) * std::numbers::pi_v<float>), 0.f, 1.f);
}

/// Turns the cricketer's head towards the ball and keeps the head upright. Ignores a ball behind him, because the head would jump from one shoulder
/// to the other.
void Cricketer::turnHead(Posture& posture) const {
    // Angles in degrees. `Side`, `Up`, `Down`, `Lean`: limits of the head's rotation; `Behind`: a ball farther to the side is ignored; `Shy`: range
    // before `Behind` in which the head turns gradually less.
    constexpr float Side = 92, Up = 42, Down = 38, Behind = 165, Shy = 45, Lean = 30;
    auto& p = posture.Parts;
    const auto chest = Engine::Quaternion::FromAngles(p[Posture::HipsTurn]) * Engine::Quaternion::FromAngles(p[Posture::ChestTurn]);
    const Vector3 looks = (chest.Inverse() * Engine::Quaternion::Looking(_gaze)).ToAngles();
    const auto within = [](float angle, float least, float most) { return std::clamp(std::remainder(angle, 360.f), least, most); };
    const float share = _gazes * std::clamp((Behind - std::abs(std::remainder(looks.Y, 360.f))) / Shy, 0.f, 1.f);
    const Vector3 turned{within(looks.X, -Up, Down), within(looks.Y, -Side, Side), within(looks.Z, -Lean, Lean)};
    // `Glances`: angle in degrees at which the pupils reach their maximum offset; `Wide`, `High`: this offset in metres
    constexpr float Glances = 35, Wide = 0.006f, High = 0.004f;
    p[Posture::HeadTurn] += (turned - p[Posture::HeadTurn]) * (share * share * (3 - 2 * share));
    const Vector3 left = (Vector3{looks.X, looks.Y, 0} - p[Posture::HeadTurn]) / Glances;
    const auto glance = [](float turns) { return std::clamp(std::remainder(turns, 360 / Glances), -1.f, 1.f); };
    posture.Glance = Vector2{glance(left.Y) * Wide, glance(-left.X) * High} * share;
}

Vector3 Cricketer::Passes(Vector3 ball, Vector3 velocity) const {
    const Matrix4 inside = toWorld().Inverse();
    const Vector3 from = inside.Point(ball), way = inside.Direction(velocity), across{way.X, 0, way.Z};
    const float seconds = std::max(0.f, -Engine::Dot(from, across) / std::max(Engine::Dot(across, across), 0.01f));
    const float rises = std::max(0.f, way.Y);
    constexpr float Gravity = 9.8f;
    constexpr float Leaves = 0.2f; // looks at least 0.2 s ahead, because `seconds` is 0 for balls that fly away from the cricketer
    return {from.X + way.X * std::max(seconds, Leaves), from.Y + rises * rises / (2 * Gravity), seconds};
}

bool Cricketer::LeaveAtEdgeOf(const Engine::Camera* camera) {
    // position of the belt of a standing cricketer; calculating the bones would be too slow here
    const Vector3 belt = toWorld().Point({0, 1.05f, 0});
    _renderer->SetEnabled(!camera || camera->ToScreen(belt).Y > camera->Area().Y * Engine::Display().Size.Y);
    return _renderer->Enabled();
}

// ---- hitting the ball

void Cricketer::ReachFor(Vector3 ball, float seconds) { _meeting = {ball, seconds}; }

/// Returns the change of posture that moves the blade to the ball at the moment of contact. `bones` fades the change in before this moment, and out
/// afterwards.
const Posture& Cricketer::lacking() const {
    if (const std::string stroke = _animator->Current(); _meeting->Stroke != stroke) {
        _meeting->Stroke = stroke;
        const Posture as = _moves->At(moveOf(stroke), StruckAt);
        _meeting->Lacking = meeting(as, toWorld().Inverse().Point(_meeting->Ball));
        for (int i = 0; i < Posture::Count; ++i) _meeting->Lacking.Parts[i] += as.Parts[i] * -1;
    }
    return _meeting->Lacking;
}

/// Changes a posture so that the blade touches the ball: moves the hands, the hips and slightly the feet, then turns the bat in the hands.
Posture Cricketer::meeting(Posture posture, Vector3 ball) const {
    // Shares of the missing distance by which hips and feet move; and limits for the height of the hips, in metres.
    constexpr float HipsShare = 0.45f, FeetShare = 0.2f, LowestHips = 0.42f, HighestHips = 0.95f;
    auto& p = posture.Parts;
    for (int i = 0; i < 4; ++i) { // each step reduces the distance, because the arms may be too short for the whole movement
        const Matrix4 bat = BonesOf(posture, _rest, build())[CricketerBone::Bat];
        const Vector3 missing = ball - bat.Point({0, BladeMiddle, 0});
        Vector3 hips = missing * HipsShare;
        hips.Y = std::clamp(p[Posture::Hips].Y + hips.Y, LowestHips, HighestHips) - p[Posture::Hips].Y;
        p[Posture::Hips] += hips;
        for (const auto foot : {Posture::LeftFoot, Posture::RightFoot}) p[foot] += Vector3{missing.X, 0, missing.Z} * FeetShare;
        for (const auto hand : {Posture::LeftHand, Posture::RightHand}) p[hand] += missing - hips;
        const Vector3 grip = BonesOf(posture, _rest, build())[CricketerBone::Bat].Point({});
        p[Posture::Bat] = (ball - grip).Normalised();
    }
    return posture;
}

float Cricketer::FromBlade(Vector3 place) const {
    const Vector3 from = at(CricketerBone::Bat, {0, BladeFrom, 0}), way = at(CricketerBone::Bat, {0, BladeTo, 0}) - from;
    return (place - from - way * std::clamp(Engine::Dot(place - from, way) / Engine::Dot(way, way), 0.f, 1.f)).Length();
}

}
