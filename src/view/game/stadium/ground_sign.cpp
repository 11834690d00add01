#include "view/game/stadium/ground_sign.h"
#include "engine/core/device.h"
#include "engine/core/language.h"
#include "engine/render/mesh_builder.h"
#include "engine/render/text_shaper.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "engine/ui/theme.h"
#include "logic/game/ball/pitch.h"
#include "view/game/game_physical.h"

namespace View {

static const Engine::Components::Known<GroundSign> knownGroundSign("GroundSign");

static std::map<int, Handle<GroundSign>> newestSigns; // the newest sign of each side of a match; the key is the side's layer

void GroundSign::OnCreate() {
    Engine::MeshBuilder b;
    b.Disc(_radius * 1.2f); // the soft edge of the wave extends a little beyond the radius
    _renderer = _object.Add<MeshRenderer>();
    _renderer->Shape = b.Take();
    _renderer->Tint = _tint;
    _renderer->Shading()->Look = "Ring";
    _renderer->Shading()->Set("_Radius", _radius.Get());
    if (_sign.Get().empty() && _signKey.Get().empty()) return;
    constexpr int Sharp = 320; // height in pixels, similar to the signs' image files
    const auto word = Engine::Language::Get(_signKey);
    const auto picture = word.empty() ? Engine::Assets::LoadNow<Engine::Texture>(_sign)
                                      : Engine::PictureOfSign(word, Sharp, Engine::Theme::ColourOf("worse"), Engine::Theme::ColourOf("night"));
    _signShape = static_cast<float>(picture->Width) / static_cast<float>(picture->Height);
    const float wide = _signSize * _signShape;
    b.Sheet({wide / 2, 0, 0}, {-wide, 0, 0}, {0, _signSize, 0});
    _signObject = Engine::Scenes::Create("Sign", _object);
    _signObject.SetLayer(_object.Layer());
    const auto sign = _signObject.Add<MeshRenderer>();
    sign->Shape = b.Take();
    sign->Shading()->Look = "Soft";
    sign->Shading()->Picture = picture;
    sign->Shading()->Set("_Through", 1); // draws the sign over all effects
    sign->Shading()->Set("_Farther", -1000);
}

void GroundSign::Show(Vector3 place, float seconds, bool withSign) {
    _object.SetActive(true);
    _object.SetPosition({place.X, 0.04f, place.Z});
    _renderer->Shading()->Set("_RingPos", Engine::Vector4{place.X, place.Y, place.Z, 0});
    _isOnGrass = place.Y < 1; // no wave if the ball is in the air or in the stands
    _time = 0;
    _seconds = seconds;
    if (!_signObject.Exists()) return OnFrame(0);
    const auto last = std::exchange(newestSigns[_object.Layer()], Self(this));
    const bool isThere = last.Exists() && last->_signObject.IsActiveInScene() && last->_sign.Get() == _sign.Get() && last->_signKey.Get() == _signKey.Get();
    _signTime = isThere ? last->_signTime : 0; // if the same sign is already visible, it stays without a new animation
    if (last.Exists()) last->_signObject.SetActive(false);
    withSign |= isThere;
    _signObject.SetActive(withSign);
    const Vector3 batter{0, _signAbove, Logic::Pitch::StumpsZ}, ball{place.X, _signAbove, place.Z};
    _signPlace = ball + (ball - batter).Normalised() * 1.2f; // close behind the ball, as seen by the batter
    _signScale = isThere ? last->_signScale : 0; // a new sign is invisible until `TurnNewestSign` has placed it
    _isRight = false;
    OnFrame(0);
}

void GroundSign::TurnNewestSign(const Engine::Camera& camera, int layer, Vector3 ball) {
    const auto& one = newestSigns[layer];
    if (!one.Exists() || !one->_signObject.IsActiveInScene()) return;
    if (one->_isWithBall) one->_signPlace = ball + Vector3{0, one->_signAbove, 0};
    if (one->_isBesideBatter) one->showBesideBatter(camera);
    else one->keepSignInSight(camera, ball);
}

void GroundSign::HideNewestSign(int layer) {
    const auto& one = newestSigns[layer];
    if (one.Exists()) one->_signObject.SetActive(false);
}

/// Places the sign at a fixed position in the camera's image: left of the batter's shoulders, where the runs appear next. Narrow screens show the
/// timing there, so the sign is lower. If the image is small, the sign is enlarged to stay readable.
void GroundSign::showBesideBatter(const Engine::Camera& camera) {
    constexpr float Near = 2.5f; // distance from the camera in metres
    const bool isAll = camera.Area().Z == 1, isWide = isAll && Engine::Display().Shape() >= Engine::DisplayInfo::NarrowShape;
    // `size`: relative to the width of the camera's image; `left`, `below`: distance from the middle of the image, relative to its width and height
    const float size = isWide ? 0.11f : 0.15f, left = isWide ? 0.194f : isAll ? 0.31f : 0.25f, below = isWide ? 0.1f : 0.21f;
    const auto eye = camera.Object();
    const float high = 2 * Near * std::tan(camera.FieldOfView() / 2 * Engine::DegreesToRadians);
    const float wide = high * Engine::Display().Shape() * camera.Area().Z / camera.Area().W;
    const Vector3 place = eye.Position() + eye.Rotation() * Vector3{-left * wide, -below * high, Near};
    _signObject.SetPosition(place);
    _signObject.LookAt(place - eye.Rotation() * Vector3{0, 0, 1});
    _signScale = size * wide / _signSize;
}

/// True if the camera shows the batter in front of a sign at the screen position `x`, in pixels.
static bool isBatterInFront(const Engine::Camera& camera, float x) {
    constexpr float Near = 9, Wide = 0.2f; // `Near`: metres from the camera; `Wide`: relative to the width of the camera's image
    const auto screen = Engine::Display().Size;
    const Vector3 head = camera.ToScreen({0, 1.8f, Logic::Pitch::StumpsZ - 1});
    const bool isInPicture = head.Z > 0 && head.Y > camera.Area().Y * screen.Y; // false if the camera looks up at the ball, above the batter
    return isInPicture && head.Z < Near && std::abs(x - head.X) < Wide * camera.Area().Z * screen.X;
}

/// Places the sign beside the ball and its trail, so that it doesn't hide them: on the left, or on the right if the ball is at the left edge.
/// Enlarges the sign if the camera is far away, and hides it behind the batter. If the ball has crossed the boundary, the sign has a fixed position
/// in the image, because the ball flies through the middle of the image.
void GroundSign::keepSignInSight(const Engine::Camera& camera, Vector3 ball) {
    constexpr float Most = 6; // maximum scale of the sign
    const auto screen = Engine::Display().Size;
    const auto area = camera.Area();
    const float left = area.X * screen.X, wide = area.Z * screen.X, low = area.Y * screen.Y, high = area.W * screen.Y;
    const Vector3 right = camera.Object().Rotation() * Vector3{1, 0, 0}, seen = camera.ToScreen(_signPlace);
    // the sign isn't in the camera's image, so it keeps its position in the world
    if (seen.Z <= 0 || seen.X < left || seen.X > left + wide) return _signObject.SetPosition(_signPlace);
    const float metre = camera.ToScreen(_signPlace + right).X - seen.X;
    // on narrow screens, widgets and the opponent's part of the split screen leave less room in the player's image
    const bool isPlayers = _object.Layer() == MatchLayers::Player;
    const float room = isPlayers ? std::min(wide / high / 2, 1.f) : 1;
    _signScale = isBatterInFront(camera, seen.X) ? 0 : std::min(std::max(_signLeast * high / (_signSize * metre), 1.f) * room, Most);

    // Widgets that the sign must not cover, relative to the height of the player's image: the width of the timing at the left edge, the width of the
    // opponent's image at the right edge, and the lower edges of the opponent's image and of the scoreboard.
    constexpr float TimingWide = 0.14f, OpponentWide = 0.57f, OpponentLow = 0.54f, ScoreboardLow = 0.76f;
    // All positions are in pixels from the lower left corner of the camera's image. `freeFrom`, `freeTo`: inner edges of the timing and of the
    // opponent's image; `size`: height of the sign; `half`: half its width, with a margin; `place`: where `_signPlace` is in the
    // image; `middle`, `bottom`: the sign's new position.
    const float freeFrom = isPlayers ? 0.035f * wide + TimingWide * high : 0, freeTo = isPlayers ? 0.965f * wide - OpponentWide * high : wide;
    const float size = _signSize * _signScale * metre, half = size * _signShape / 2 + 0.035f * wide, place = seen.X - left;
    float middle = place - 2 * half < freeFrom ? place + half : std::min(place, freeTo) - half, bottom = seen.Y - low;
    if (_isBesideWay) {
        constexpr float WayFrom = 0.4f; // left edge of the area through which the ball flies, relative to the image's width
        const float column = (freeFrom + WayFrom * wide) / 2, flies = camera.ToScreen(ball).X - left;
        // moves to the right when the ball flies towards the sign, and back only if the ball then flies to the right
        _isRight = _isRight ? flies < (1 - WayFrom) * wide : flies < column + half && flies > 0;
        middle = _isRight ? wide - column : column;
        bottom = 0.46f * high - size / 2;
    }
    const float top = (!isPlayers ? 1 : middle + half > freeTo ? OpponentLow : ScoreboardLow) * high;
    bottom = std::clamp(bottom, 0.05f * high, std::max(top - size, 0.05f * high));
    _signObject.SetPosition(_signPlace + right * ((left + middle - seen.X) / metre) + Vector3{0, (low + bottom - seen.Y) / metre, 0});
    _signObject.LookAt(camera.Object().Position());
}

void GroundSign::OnFrame(float seconds) {
    if (_time > _seconds && !(_signObject.Exists() && _signObject.Active())) return;
    _time += seconds;
    _signTime += seconds;
    _renderer->Shading()->Set("_TimeInput", std::min(_time / _seconds, 1.f));
    _renderer->SetEnabled(_isOnGrass && _time < _seconds); // the wave ends; the sign can stay longer
    if (!_signObject.Exists()) return;
    constexpr float SpringSeconds = 0.2f;
    constexpr float First = 0.55f; // initial size, relative to the final size; a smaller sign would look like an error
    // grows a little beyond the final size, then shrinks to it
    const float in = std::min(_signTime / SpringSeconds, 1.f), spring = in * (2.7f - 1.7f * in);
    const float size = (First + (1 - First) * spring) * _signScale;
    _signObject.SetLocalScale({size, size, size});
}

}
