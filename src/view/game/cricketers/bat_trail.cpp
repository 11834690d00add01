/*
 * Records where the blade has been during a swing and draws the surface between those places as a
 * fading ribbon. Showing the trail fills `_samples` with the current pose and starts `follow`,
 * which calls `Step` at a fixed interval; `Step` shifts the samples and moves the other bones, and
 * `Draw` rebuilds the mesh from the same samples. Once `follow` clears them, `Draw` returns
 * nothing until the trail is shown again. `LookAtTarget` works independently of this.
 */
#include "view/game/cricketers/bat_trail.h"
#include "generated/assets/asset_keys.h"

namespace View {

static const Engine::Components::Known<BatTrail> trail("BatTrail");
static const Engine::Components::Known<LookAtTarget> lookAt("LookAtTarget");

void BatTrail::OnShow() {
    const auto first = TrailBone1.Get();
    // At least four samples, because `Step` and `Draw` read indices 0 to 3. All begin at the
    // blade's present pose, so the trail starts without any length.
    _samples.assign(static_cast<std::size_t>(std::max(std::ceil(Steps.Get()), 4.f)), {first.Position(), first.Rotation()});
    Run(follow());
}

Engine::Routine BatTrail::follow() {
    constexpr float SwingSeconds = 1.2f;
    // With the default fields a step lasts 1 / 5 = 0.2 s, so a swing takes about six steps.
    for (float left = SwingSeconds; left > 0; left -= Length / Steps) {
        Step();
        co_await Engine::Seconds(Length / Steps);
    }
    _samples.clear();
}

void BatTrail::Step() {
    _samples.erase(_samples.begin());
    _samples.push_back({TrailBone1->Position(), TrailBone1->Rotation()});
    const Engine::SceneObject followers[] = {TrailBone5, TrailBone4, TrailBone3, TrailBone2};
    // Index 0 is the oldest sample and goes to the last bone. With five samples, index 4 is the
    // newest, so `TrailBone2` is one step behind the blade and `TrailBone5` four.
    for (std::size_t i = 0; i < 4; ++i) {
        followers[i].SetPosition(_samples[i].Position);
        followers[i].SetRotation(_samples[i].Rotation);
    }
}

/// A point on the Catmull-Rom curve from `b` to `c`; `t` is 0..1.
static Vector3 onCurve(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) {
    return b + ((c - a) + ((a * 2 - b * 5 + c * 4 - d) + (b * 3 - c * 3 + d - a) * t) * t) * (t / 2);
}

/// Draws the surface swept by the blade; older parts are more transparent.
Engine::MeshDraw BatTrail::Draw() const {
    if (_samples.empty()) return {};
    if (!_mesh) _mesh = std::make_shared<Engine::Mesh>();
    _mesh->Vertices.clear();
    _mesh->Indices.clear();
    ++_mesh->Change;
    constexpr int Places = 5, Between = 4;
    Vector3 tips[Places], hands[Places];
    for (int i = 0; i < Places; ++i) {
        // The first place is read live, so the ribbon stays attached to the blade between two
        // steps.
        const Sample sample = i == 0 ? Sample{TrailBone1->Position(), TrailBone1->Rotation()} : _samples[static_cast<std::size_t>(Places - 1 - i)];
        const Vector3 half = sample.Rotation * Vector3{0, _width / 2, 0};
        tips[i] = sample.Position + half;
        hands[i] = sample.Position - half;
    }
    constexpr float Swung = 1.2f; // metres that the bat's tip must cover for a fully visible trail; a bat that is only lifted leaves almost no trail
    float swept = 0;
    for (int i = 1; i < Places; ++i) swept += (tips[i] - tips[i - 1]).Length();
    const float swing = std::min(swept / Swung, 1.f);
    const auto at = [](const Vector3(&all)[Places], int i, float t) {
        // At both ends the missing neighbour is replaced by the end point itself.
        return onCurve(all[std::max(i - 1, 0)], all[i], all[std::min(i + 1, Places - 1)], all[std::min(i + 2, Places - 1)], t);
    };
    for (std::uint32_t i = 0; i <= (Places - 1) * Between; ++i) {
        const int place = static_cast<int>(i) / Between;
        const float t = static_cast<float>(i % Between) / Between, left = 1 - static_cast<float>(i) / ((Places - 1) * Between);
        const Engine::Colour tint = _tint.Get().WithAlpha(_tint->A * left * left * swing * swing);
        const Vector3 tip = at(tips, place, t), hand = at(hands, place, t);
        for (const auto& [in, seen] : {std::pair{0.f, 0.f}, {0.25f, tint.A}, {1.f, 0.f}}) // fades out at both edges
            _mesh->Vertices.push_back({tip + (hand - tip) * in, {0, 1, 0}, {}, tint.WithAlpha(seen), 0});
        // Joins this row of three vertices to the previous one with two quads: for row 1, `a` is 0
        // and 1, and the first quad is 0, 1, 4 and 0, 4, 3. Row 0 has no predecessor.
        for (std::uint32_t a = i * 3 - 3; i > 0 && a < i * 3 - 1; ++a)
            for (const auto index : {a, a + 1, a + 4, a, a + 4, a + 3}) _mesh->Indices.push_back(index);
    }
    static const auto soft = [] {
        const auto look = std::make_shared<Engine::Material>();
        look->Look = "Soft";
        return look;
    }();
    Engine::MeshDraw draw;
    draw.Shape = _mesh;
    draw.Shading = soft;
    draw.Layer = _object.Layer(); // only the camera of this side of the match shows the trail
    return draw;
}

void LookAtTarget::OnFrame(float seconds) {
    // The clamp keeps a long frame from overshooting the target.
    _lookAtTarget = _lookAtTarget + (_target->Position() - _lookAtTarget) * std::clamp(seconds * _speed, 0.f, 1.f);
    _object.LookAt(_lookAtTarget);
}

Tech::AssetKey BatTrailPhysical::TemplateKey() const { return Generated::_Assets::_Game::Batter::BatTrail_Standard; }

}
