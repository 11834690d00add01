#include "view/game/stadium/game_hit_timing_indicator_references.h"
#include "engine/render/mesh_builder.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"
#include "logic/core/globals.h"
#include "logic/game/ball/all_bowling_flights.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/models/game_screen_model.h"
#include <algorithm>

namespace View {

static const Engine::Components::Known<GameHitTimingIndicatorReferences> knownGameHitTimingIndicatorReferences("GameHitTimingIndicatorReferences");

namespace {

constexpr float BarLength = 3.769457f, HalfWidth = 1; // in metres. `SetHitTimingBar` scales the length; the width is enough for all deliveries
/// The white line extends beyond the bar on both sides, and is thick enough to be seen among the colours.
constexpr float HalfLine = 1.1f, LineThickness = 0.18f;

/// Draws the bar: green in the middle, where a tap is best, gold towards its ends, with a bright edge. The green is dark, so that it differs from the
/// white line and from the clay, also for players who can't distinguish red and green. `length` is in metres; `shown`: how much of the colour
/// gradient the bar contains, from the middle, 0..1.
Engine::Ref<Engine::Texture> moment(float length, float shown) {
    constexpr int Wide = 256, Deep = 48; // size of the texture in pixels, similar to the bar's size on a phone
    constexpr float Flat = 0.3f; // lengths along the pitch look shorter in the camera's image than lengths across it
    constexpr float Corner = 0.12f, Rim = 0.03f, Fading = 0.16f;
    const Engine::Colour gold{1, 0.72f, 0.1f}, green{0.03f, 0.57f, 0.23f};
    const auto step = [](float from, float to, float x) { return std::clamp((x - from) / (to - from), 0.f, 1.f); };
    Engine::Bytes pixels;
    pixels.reserve(std::size_t(4) * Wide * Deep);
    for (int y = 0; y < Wide; ++y)
        for (int x = 0; x < Deep; ++x) {
            const float off = std::abs((static_cast<float>(x) + 0.5f) / Deep * 2 - 1);
            const float side = (1 - std::abs((static_cast<float>(y) + 0.5f) / Wide * 2 - 1)) * HalfWidth, end = (1 - off) * length / 2 * Flat;
            const float inside = side < Corner && end < Corner ? Corner - std::hypot(Corner - side, Corner - end) : std::min(side, end);
            const float rim = 1 - step(Rim, 1.6f * Rim, inside), near = 1 - step(0, 0.25f, off), fading = 1 - step(Rim, Fading, inside);
            const auto colour = Engine::Colour::Mix(Engine::Colour::Mix(green, gold, step(0.58f, 0.66f, off * shown)), {}, 0.45f * rim);
            const float alpha = step(0, 0.5f * Rim, inside) * std::max(0.9f * rim, 0.5f + 0.28f * std::max(fading * fading, near * near));
            for (const float part : {colour.R, colour.G, colour.B, alpha}) pixels.push_back(static_cast<Engine::Bytes::value_type>(part * 255));
        }
    return std::make_shared<Engine::Texture>(Deep, Wide, std::move(pixels));
}

}

/// The texture of the line's glow: a gradient that is strongest in the middle.
static Engine::Ref<Engine::Texture> light() {
    constexpr int Height = 32;
    Engine::Bytes pixels;
    for (int y = 0; y < Height; ++y) {
        const float near = 1 - std::abs((static_cast<float>(y) + 0.5f) / Height * 2 - 1);
        pixels.insert(pixels.end(), {255, 255, 255, static_cast<Engine::Bytes::value_type>(255 * near * near)});
    }
    return std::make_shared<Engine::Texture>(1, Height, std::move(pixels));
}

/// Draws a sheet on the pitch below the ball's shadow. If sheet and shadow were sorted by distance, the sheet would hide the shadow until the perfect
/// moment.
static void layBelowBalls(Engine::MeshRenderer& sheet, Engine::Ref<Engine::Texture> picture) {
    sheet.Shading()->Look = "Soft";
    sheet.Shading()->Picture = std::move(picture);
    sheet.Shading()->Set("_Farther", 100);
}

void GameHitTimingIndicatorReferences::OnCreate() {
    for (const auto& bar : {HitTimingBarObject_R.Get(), HitTimingBarObject_L.Get()}) {
        Engine::MeshBuilder b;
        b.Sheet({-HalfWidth, 0, -BarLength / 2}, {0, 0, BarLength}, {2 * HalfWidth, 0, 0});
        const auto renderer = bar.Children().front().Add<Engine::MeshRenderer>();
        renderer->Shape = b.Take();
        layBelowBalls(*renderer, nullptr);
    }
    for (const auto& line : {CentreLine_R.Get(), CentreLine_L.Get()}) {
        Engine::MeshBuilder b;
        b.Sheet({-HalfLine, 0, -LineThickness / 2}, {2 * HalfLine, 0, 0}, {0, 0, LineThickness});
        const auto renderer = line.Add<Engine::MeshRenderer>();
        renderer->Shape = b.Take();
        renderer->Shading()->Look = "Unlit";

        constexpr float Reach = 0.9f;
        b.Sheet({-HalfLine, -0.002f, -Reach}, {2 * HalfLine, 0, 0}, {0, 0, 2 * Reach});
        const auto glowing = Engine::Scenes::Create("Glow", line);
        glowing.SetLayer(line.Layer());
        const auto glow = glowing.Add<Engine::MeshRenderer>();
        glow->Shape = b.Take();
        layBelowBalls(*glow, light());
        glowing.SetActive(false);
        _glows.push_back(glow);
    }
}

void GameHitTimingIndicatorReferences::OnFrame(float seconds) {
    // `Wider`, `Thicker`: factors that enlarge the pulsing line, because the batter hides its middle
    constexpr float PulseSeconds = 0.9f, Wider = 1.13f, Thicker = 1.22f;
    _time += seconds;
    const float strength = 0.65f + 0.35f * std::cos(_time / PulseSeconds * 360 * Engine::DegreesToRadians);
    for (const auto& glow : _glows) {
        glow->Object().SetActive(_isGlowing);
        glow->Object().Parent().SetLocalScale(_isGlowing ? Engine::Vector3{Wider, 1, Thicker} : Engine::Vector3{1, 1, 1});
        glow->Tint = Engine::Colour{}.WithAlpha(strength);
    }
}

void GameHitTimingIndicatorReferences::SetHitTimingBar(const Logic::BowlingAction& delivery) {
    CentreLine_R->SetActive(delivery.BatterHand == Logic::BowlerHand::Right);
    CentreLine_L->SetActive(delivery.BatterHand == Logic::BowlerHand::Left);
    const auto& timing = Logic::TimingOf(delivery.DeliverySpeed);
    const auto placeAt = [&](float seconds) { return startZPos + seconds / timing.BallTravelTime() * 2 * ballDistanceToBat; };

    const auto& runner = Logic::Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner; // null in the practice nets
    const bool isPlain = !runner || runner->GameModel.Mode().Type == Logic::ModeType::Limited_Attempt;
    const int difference = isPlain ? 0 : runner->HumanPlayerView->SkillDifference();
    const float half = Logic::BatterStats::GetCurrentTimingRange(difference) * 0.5f, perfect = timing.BallPerfectTime;
    const float length = (placeAt(perfect + half) - placeAt(perfect - half)) * 0.5f / BarLength;
    const auto picture = moment(length * BarLength, 1 - static_cast<float>(std::abs(difference)) / 100);
    for (const auto& bar : {HitTimingBarObject_R.Get(), HitTimingBarObject_L.Get()}) {
        bar.SetActive(true);
        const auto place = bar.Position();
        bar.SetPosition({place.X, place.Y, placeAt(perfect)});
        bar.SetLocalScale({1, 1, length});
        bar.Children().front().Get<Engine::MeshRenderer>()->Shading()->Picture = picture;
    }
}

}
