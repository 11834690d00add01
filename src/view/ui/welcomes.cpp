#include "view/ui/welcomes.h"
#include "engine/core/dice.h"
#include "engine/scene/scenes.h"
#include "engine/ui/brush.h"
#include "engine/ui/image.h"
#include "engine/ui/motions.h"
#include "view/core/device_capabilities.h"
#include "view/core/game_globals.h"

namespace View {

using Engine::Box;
using Engine::Matrix4;
using Engine::Vector2;

static const Engine::Components::Known<Welcomes> knownWelcomes("Welcomes");

void Welcomes::OnShow() {
    if (_isLoaded) return _player->Object().SetActive(true);
    const auto& device = GameGlobals::DeviceCapabilities; // null if a developer shows the menu's template without starting the game
    const bool isWeak = device && device->Capabilities->CapabilityLevel() == DeviceCapabilityLevel::Low;
    if (!isWeak && Engine::Render::Current()) Run(load());
}

void Welcomes::OnHide() {
    _picture.reset();
    if (_player) _player->Object().SetActive(false);
}

void Welcomes::OnDestroy() {
    if (_player) _player->Object().Destroy();
}

/// Loads the 3D model after the menu has appeared, one part per frame. Starts again at the next visit if the player leaves the menu meanwhile.
Engine::Routine Welcomes::load() {
    co_await Engine::Seconds(0.8f);
    // `moves` and `shape` keep these assets in the cache until the cricketer uses them.
    const auto moves = Engine::Assets::LoadNow<CricketerMoves>("Figures/Moves");
    co_await Engine::NextFrame();
    const auto shape = Engine::Assets::LoadNow<CricketerShape>("Figures/Cricketer");
    co_await Engine::NextFrame();
    if (_player) _player->Object().Destroy();
    const auto object = Engine::Scenes::Create("Host");
    _player = object.Add<Cricketer>();
    _player->Dress(static_cast<std::uint32_t>(*_card), Team::Mine);
    object.KeepAcrossScenes(); // kept when the scene changes, like the menus
    object.Get<Engine::MeshRenderer>()->SetEnabled(false); // drawn only by `OnDraw`
    _animator = object.Get<Engine::Animator>();
    _animator->SetController(Engine::Assets::LoadNow<Engine::AnimatorController>("Figures/Host"));
    _animator->Speed = 0;
    co_await Engine::NextFrame();
    _player->Refine();
    _isLoaded = true;
}

/// Replaces the still image by the 3D model. The still image grows and shrinks slightly, as if the cricketer breathed. It is replaced when it has its
/// original size, so that the change isn't visible.
void Welcomes::OnMove(Engine::Motion& motion) {
    if (_isLive || !_isLoaded || motion.Scale > 1.0005f) return;
    _isLive = true;
    _animator->Speed = 1;
    _shadow->SetActive(false);
    _object.Get<Engine::Image>()->SetEnabled(false);
    _object.Get<Engine::DrawsBreath>()->SetEnabled(false);
}

/// Plays a random move, never the same one twice in a row.
void Welcomes::playNext() {
    const auto& moves = *_does;
    if (moves.empty()) return;
    auto next = static_cast<std::size_t>(Engine::Dice::Range(0, static_cast<int>(moves.size())));
    if (moves[next] == _last) next = (next + 1) % moves.size();
    _animator->Play(_last = moves[next]);
}

/// Between two moves, the cricketer stands for a while, looks at the camera, and briefly looks to the side.
void Welcomes::OnFrame(float seconds) {
    if (!_isLive) return;
    const std::string does = _animator->Current();
    const float time = _animator->Time();
    // During these seconds, `host_begins` and `host_strikes` show a shot or the pose at its end, which is also the pose of the still image. The bat
    // hits the ball after 1 s of `host_strikes`.
    const bool begins = does == "host_begins" && time < 1, strikes = does == "host_strikes" && time < 2.3f,
               hasStruck = begins || (strikes && time > 1);
    _distance = std::clamp(_distance + (begins || strikes ? -seconds : seconds) / 0.6f, 0.f, 1.f);
    _player->Object().SetPosition(*_place * (_distance * _distance * (3 - 2 * _distance)));
    if (_ball->Active() != hasStruck) _ball->SetActive(hasStruck);
    const bool looksRound = _secondsToNextMove > 0.5f && _secondsToNextMove < 1.3f;
    _player->Watch(looksRound ? Vector3{-2, 1.2f, 3} : Vector3{0, 1.3f, 3.2f});
    if (does != "host_rests") _secondsToNextMove = Engine::Dice::Range(1.5f, 3.5f); // the last value before `host_rests` counts
    else if ((_secondsToNextMove -= seconds) < 0) playNext();
}

/// Returns a soft shadow around the cricketer's feet.
static Engine::MeshDraw shadowUnder(const Engine::MeshDraw& player) {
    static const auto disc = [] {
        constexpr int Corners = 32;
        auto mesh = std::make_shared<Engine::Mesh>();
        for (const auto& [out, dark] : {std::pair{0.f, 0.75f}, {0.45f, 0.6f}, {0.75f, 0.2f}, {1.f, 0.f}})
            for (int i = 0; i < Corners; ++i) {
                const float angle = 2 * std::numbers::pi_v<float> * static_cast<float>(i) / Corners;
                mesh->Vertices.push_back({{std::sin(angle) * out, 0, std::cos(angle) * out}, {0, 1, 0}, {}, {0.03f, 0.07f, 0.19f, dark}});
            }
        for (std::uint32_t ring = 0; ring < 3; ++ring)
            for (std::uint32_t i = 0; i < Corners; ++i) {
                const std::uint32_t a = ring * Corners + i, b = ring * Corners + (i + 1) % Corners;
                mesh->Indices.insert(mesh->Indices.end(), {a, a + Corners, b, b, a + Corners, b + Corners});
            }
        return mesh;
    }();
    static const auto soft = [] {
        auto material = std::make_shared<Engine::Material>();
        material->Look = "Soft";
        return material;
    }();
    const auto foot = [&](int bone) { return player.Place.Point(player.Bones[static_cast<std::size_t>(bone)].Point({})); };
    const Vector3 left = foot(CricketerBone::FootL), right = foot(CricketerBone::FootR), apart = right - left;
    Engine::MeshDraw draw;
    draw.Shape = disc;
    draw.Shading = soft;
    draw.Place = Matrix4::Placed({(left.X + right.X) / 2, std::min(left.Y, right.Y), (left.Z + right.Z) / 2},
                                 Engine::Quaternion::Looking({-apart.Z, 0, apart.X}), {0.32f + apart.Length() / 2, 1, 0.3f});
    return draw;
}

/// Returns an image without meshes, with the camera and the light of the still image.
static Engine::Ref<Engine::LivePicture> pictureLikeStill(int width, int height) {
    const auto picture = std::make_shared<Engine::LivePicture>(width, height);
    const auto towards = Engine::Quaternion::Looking(Welcomes::CameraTo - Welcomes::CameraAt);
    picture->Camera.View = Matrix4::Placed(Welcomes::CameraAt, towards, {1, 1, 1}).Inverse();
    picture->Camera.Projection = Matrix4::Perspective(Welcomes::FieldOfView, 1, 0.6f, 20);
    picture->Lit.Direction = Engine::Quaternion::FromAngles(Welcomes::SunAngles) * Vector3{0, 0, 1};
    picture->Lit.Sun = Welcomes::Sun;
    picture->Lit.Sky = Welcomes::Sky;
    picture->Lit.Shadow = 0; // `shadowUnder` draws the shadow
    return picture;
}

void Welcomes::OnDraw(Engine::Rect& rect, Engine::Brush& brush) {
    const auto image = _object.Get<Engine::Image>();
    if (!_isLive || !image->Picture()) return;
    // The still image fills the widget as far as its proportions allow. It is a part of the camera's image, whose size is `whole`.
    const Box all = rect.Corners();
    const Vector2 size = image->Picture()->Size, half = size * (std::min(all.Size().X / size.X, all.Size().Y / size.Y) / 2);
    const Vector2 whole{2 * half.X / _still->Z, 2 * half.Y / _still->W},
        corner = (all.Min + all.Max) / 2 - half - Vector2{_still->X, _still->Y} * whole;
    const Vector2 pixels = whole * brush.Scale;
    const int width = static_cast<int>(std::lround(pixels.X)), height = static_cast<int>(std::lround(pixels.Y));
    if (!_picture || _picture->Width != width || _picture->Height != height) _picture = pictureLikeStill(width, height);
    const auto renderer = _player->Object().Get<Engine::MeshRenderer>();
    renderer->Outline = 0.002f * pixels.Y;
    const auto player = renderer->Draw();
    _picture->Meshes = {player, shadowUnder(player)};
    // Aligned with the screen's pixels: otherwise, the cricketer would be blurred.
    const Vector2 low = brush.Place(corner), from{std::round(low.X), std::round(low.Y)};
    const Box there{from, from + Vector2{static_cast<float>(width), static_cast<float>(height)}};
    brush.Place = {};
    brush.Use(_picture, nullptr, image->Shown(), there);
    brush.Quad(there, {0, 1}, {1, 0});
}

}
