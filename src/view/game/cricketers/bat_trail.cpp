#include "view/game/cricketers/bat_trail.h"
#include "generated/assets/asset_keys.h"

namespace View {

static const Engine::Components::Known<BatTrail> trail("BatTrail");
static const Engine::Components::Known<LookAtTarget> lookAt("LookAtTarget");

void BatTrail::OnShow() {
    const auto first = TrailBone1.Get();
    _samples.assign(static_cast<std::size_t>(std::max(std::ceil(Steps.Get()), 4.f)), {first.Position(), first.Rotation()});
    Run(follow());
}

Engine::Routine BatTrail::follow() {
    constexpr float SwingSeconds = 1.2f;
    for (float left = SwingSeconds; left > 0; left -= Length / Steps) {
        Step();
        co_yield Engine::Seconds(Length / Steps);
    }
    _samples.clear();
}

void BatTrail::Step() {
    _samples.erase(_samples.begin());
    _samples.push_back({TrailBone1->Position(), TrailBone1->Rotation()});
    const Engine::SceneObject followers[] = {TrailBone5, TrailBone4, TrailBone3, TrailBone2};
    for (std::size_t i = 0; i < 4; ++i) {
        followers[i].SetPosition(_samples[i].Position);
        followers[i].SetRotation(_samples[i].Rotation);
    }
}

/// A sheet that the blade has swept, clearer the longer ago.
Engine::MeshDraw BatTrail::Draw() const {
    if (_samples.empty()) return {};
    if (!_mesh) _mesh = std::make_shared<Engine::Mesh>();
    _mesh->Vertices.clear();
    _mesh->Indices.clear();
    ++_mesh->Change;
    for (std::uint32_t i = 0; i < 5; ++i) {
        const Sample sample = i == 0 ? Sample{TrailBone1->Position(), TrailBone1->Rotation()} : _samples[4 - i];
        const Vector3 place = sample.Position, half = sample.Rotation * Vector3{0, _width / 2, 0};
        const float left = 1 - static_cast<float>(i) / 4;
        const Engine::Colour tint = _tint.Get().WithAlpha(_tint->A * left * left);
        _mesh->Vertices.push_back({place + half, {0, 1, 0}, {}, tint, 0});
        _mesh->Vertices.push_back({place - half, {0, 1, 0}, {}, tint.WithAlpha(tint.A * 0.2f), 0});
        if (i == 0) continue;
        const std::uint32_t a = i * 2 - 2, b = a + 1, c = i * 2 + 1, d = i * 2;
        for (const auto index : {a, b, c, a, c, d, a, c, b, a, d, c}) _mesh->Indices.push_back(index); // seen from both sides
    }
    static const auto soft = [] {
        const auto look = std::make_shared<Engine::Material>();
        look->Look = "Soft";
        return look;
    }();
    Engine::MeshDraw draw;
    draw.Shape = _mesh;
    draw.Shading = soft;
    draw.Layer = _object.Layer(); // the other side's picture has its own
    return draw;
}

void LookAtTarget::OnFrame(float seconds) {
    _lookAtTarget = _lookAtTarget + (_target->Position() - _lookAtTarget) * std::clamp(seconds * _speed, 0.f, 1.f);
    _object.LookAt(_lookAtTarget);
}

Tech::AssetKey BatTrailPhysical::TemplateKey() const { return Generated::_Assets::_Game::Batter::BatTrail_Standard; }

}
