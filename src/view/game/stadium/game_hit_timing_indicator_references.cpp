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

constexpr float BarLength = 3.769457f, HalfWidth = 1, FrameLength = 0.09f, FrameWidth = 0.025f; // under every ball
/// It reaches out on both sides: it is what the eye looks for, and thinner it is lost among the colours.
constexpr float HalfLine = 1.2f, LineThickness = 0.18f;

/// Painted on the pitch in the timing bar's colours: green where the tap counts for most, gold towards its ends. The clay shows through, most of
/// all far from the line, or it would lie there like a card.
Engine::Ref<Engine::Texture> colours() {
    static const auto picture = [] {
        constexpr int Length = 256;
        const Engine::Colour gold{1, 0.76f, 0.18f}, green{0.2f, 0.82f, 0.34f};
        Engine::Bytes pixels;
        for (int x = 0; x < Length; ++x) {
            const float off = std::abs((static_cast<float>(x) + 0.5f) / Length * 2 - 1);
            const auto c = Engine::Colour::Mix(green, gold, std::clamp((off - 0.55f) * 8, 0.f, 1.f));
            for (const float part : {c.R, c.G, c.B, 0.76f - 0.3f * off}) pixels.push_back(static_cast<Engine::Bytes::value_type>(part * 255));
        }
        return std::make_shared<Engine::Texture>(Length, 1, std::move(pixels));
    }();
    return picture;
}

}

/// Strong in its middle.
static Engine::Ref<Engine::Texture> light() {
    constexpr int Height = 32;
    Engine::Bytes pixels;
    for (int y = 0; y < Height; ++y) {
        const float near = 1 - std::abs((static_cast<float>(y) + 0.5f) / Height * 2 - 1);
        pixels.insert(pixels.end(), {255, 255, 255, static_cast<Engine::Bytes::value_type>(255 * near * near)});
    }
    return std::make_shared<Engine::Texture>(1, Height, std::move(pixels));
}

/// Else it hides a ball's shadow until that has passed its middle, where the tap is due.
static void layBelowBalls(Engine::MeshRenderer& sheet, Engine::Ref<Engine::Texture> picture) {
    sheet.Shading()->Look = "Soft";
    sheet.Shading()->Picture = std::move(picture);
    sheet.Shading()->Set("_Farther", 100);
}

void GameHitTimingIndicatorReferences::OnCreate() {
    for (const auto& bar : {HitTimingBarObject_R.Get(), HitTimingBarObject_L.Get()}) {
        Engine::MeshBuilder b;
        b.Sheet({-HalfWidth, 0, -BarLength / 2}, {0, 0, BarLength}, {2 * HalfWidth, 0, 0});
        b.Tint = {0.15f, 0.11f, 0.4f, 0.4f}; // of the green in the middle
        const auto frame = [&](float x, float z, float width, float length) {
            b.Sheet({x, 0, z}, {0, 0, length}, {width, 0, 0}, {0.5f, 0.5f}, {0.5f, 0.5f});
        };
        for (const float end : {-BarLength / 2 - FrameLength, BarLength / 2}) frame(-HalfWidth, end, 2 * HalfWidth, FrameLength);
        for (const float side : {-HalfWidth - FrameWidth, HalfWidth}) frame(side, -BarLength / 2 - FrameLength, FrameWidth, BarLength + 2 * FrameLength);
        const auto renderer = bar.Children().front().Add<Engine::MeshRenderer>();
        renderer->Shape = b.Take();
        layBelowBalls(*renderer, colours());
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
    constexpr float PulseSeconds = 0.9f, Wider = 1.13f, Thicker = 1.22f; // the batter hides the middle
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
    const auto& timing = Logic::AllBowlingTimingData::BowlingTimings().At(delivery.DeliverySpeed);
    const auto placeAt = [&](float seconds) { return startZPos + seconds / timing.BallTravelTime() * 2 * ballDistanceToBat; };

    const auto& runner = Logic::Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner; // none in the nets
    const bool isPlain = !runner || runner->GameModel.Mode().Type == Logic::ModeType::Limited_Attempt;
    const int difference = isPlain ? 0 : runner->HumanPlayerView->SkillDifference();
    const float half = Logic::BatterStats::GetCurrentTimingRange(difference) * 0.5f, perfect = timing.BallPerfectTime;
    const float length = (placeAt(perfect + half) - placeAt(perfect - half)) * 0.5f / BarLength;
    const float share = static_cast<float>(std::abs(difference)) / 100;
    for (const auto& bar : {HitTimingBarObject_R.Get(), HitTimingBarObject_L.Get()}) {
        bar.SetActive(true);
        const auto place = bar.Position();
        bar.SetPosition({place.X, place.Y, placeAt(perfect)});
        bar.SetLocalScale({1, 1, length});
        const auto& look = bar.Children().front().Get<Engine::MeshRenderer>()->Shading();
        look->TextureScale = {1 - share, 1};
        look->TextureOffset = {difference == 0 ? 0 : share / 2 + (difference > 0 ? 0.001f : -0.001f), 0};
    }
}

}
