#include "engine/core/device.h"
#include "engine/core/settings.h"
#include "engine/render/smooth_mesh.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "host/shows/show.h"
#include "logic/meta/meta_data.h"
#include "view/game/cricketers/cricketer.h"

using namespace Engine;
using View::Cricketer;

namespace {

/// Shows the cricketer of each card for a second, as on the card: head and shoulders on a plain colour. This command writes all images, in the order
/// of content/data/Figures/Cards.txt:
///     ./play --show portraits --picture card.png --every 1 --seconds 48 --size 512x512
/// A tall image shows the cricketer down to the waist, and a square image leaves room for a name below the chin. tools/make_card_pictures.py creates
/// the images of the cards with this show.
class Portraits final : public Component {
    void OnCreate() override {
        _camera = Scenes::Create("Camera").Add<Camera>();
        _camera->SetFieldOfView(_isTall ? 15.8f : _isSquare ? 11.9f : 10.3f);
        const Colour behind = Config::Has("show.behind") ? Detail::ReadColour(Config::Get("show.behind")) : Colour{0.45f, 0.62f, 0.85f};
        _camera->SetSky(behind, behind);
        const auto sun = Scenes::Create("Sun"); // light from the upper left
        sun.SetAngles({40, 212, 0});
        sun.Add<Sun>()->Set({1.16f, 1.04f, 0.84f}, {0.68f, 0.66f, 0.70f}, 0);
        _cloth = withoutWords(*Assets::LoadNow<Texture>("Figures/Folds"));
        OnFrame(0);
    }

    void OnFrame(float seconds) override {
        _time += seconds;
        const auto& looks = Assets::LoadNow<View::CricketerLooks>("Figures/Cards")->All();
        const auto place = static_cast<std::size_t>(_time + 0.01f) % looks.size();
        if (std::exchange(_place, place) == place) return;
        if (_player) _player.Destroy();
        const bool bowls = looks[place]->IsShownBowling();
        const auto& card = *Logic::MetaData::Instance->CardCharacterData.At(static_cast<std::uint32_t>(looks[place]->Card.Get()));
        _player = Scenes::Create(Template::Read(std::string("Player\n  Cricketer\n    Role = ") + (bowls ? "Bowler" : "Batter") +
                                                    "\n    Card = " + std::to_string(looks[place]->Card) +
                                                    "\n    Team = " + (Config::Has("show.team") ? Config::Get("show.team") : "Mine") + "\n",
                                                "show"));
        const auto figure = _player.Get<Cricketer>();
        figure->SetMirrored((bowls ? card.BowlingHand : card.BattingHand) == Logic::BowlerHand::Left);
        figure->PoseForPortrait();
        const auto renderer = _player.Get<MeshRenderer>();
        renderer->Shape = Smooth(*renderer->Shape, View::CricketerBone::Bat, 4);
        renderer->Shading()->Picture = _cloth;
        renderer->Outline = 0.004f * Display().Size.Y;
        const Vector3 middle = figure->Face() - Vector3{0, _isTall ? 0.24f : _isSquare ? 0.12f : 0.06f, 0};
        lookAt(middle, 1);
        if (_isTall) fit(middle);
    }

    void lookAt(Vector3 middle, float away) {
        _camera->Object().SetPosition(middle + Vector3{0, 0.15f, 3.9f} * away);
        _camera->Object().LookAt(middle);
    }

    /// Moves the camera sideways, and away if necessary, so that no elbow or bat is cut off. Screens show tall images without a frame.
    void fit(Vector3 middle) {
        constexpr float Most = 0.94f; // the figure's largest distance from the middle, as a share of half the image's width
        const auto renderer = _player.Get<MeshRenderer>();
        const auto bones = renderer->Bones();
        const auto across = [&](Vector3 at) { return 2 * _camera->ToScreen(at).X / Display().Size.X - 1; };
        float away = 1;
        for (int i = 0; i < 5; ++i) {
            float left = 0, right = 0;
            for (const auto& vertex : renderer->Shape->Vertices) {
                const auto on = [&](int bone) { return bones[static_cast<std::size_t>(bone)].Point(vertex.Position); };
                const Vector3 at = _player.ToWorld().Point(on(vertex.Bone) * (1 - vertex.OtherShare) + on(vertex.OtherBone) * vertex.OtherShare);
                if (_camera->ToScreen(at).Y < 0) continue;
                left = std::min(left, across(at));
                right = std::max(right, across(at));
            }
            away *= std::max(1.f, (right - left) / (2 * Most));
            const float over = std::max(0.f, right - Most) + std::min(0.f, left + Most);
            middle.X += over / (across(middle + Vector3{1, 0, 0}) - across(middle));
            lookAt(middle, away);
        }
    }

    /// Removes the letters from the texture, because menus show some of these images mirrored. The letters on the chest are at both ends of the
    /// texture's upper half, those of the bat's sticker in the middle of its last quarter.
    static Ref<Texture> withoutWords(const Texture& cloth) {
        Bytes pixels = cloth.Pixels();
        for (int y = 0; y < cloth.Height; ++y)
            for (int x = 0; x < cloth.Width; ++x) {
                const int fromMiddle = std::abs(2 * x - cloth.Width);
                if (2 * y < cloth.Height ? 10 * fromMiddle > 7 * cloth.Width : 4 * y > 3 * cloth.Height && 5 * fromMiddle < cloth.Width)
                    pixels[static_cast<std::size_t>(4 * (y * cloth.Width + x) + 3)] = 255;
            }
        return std::make_shared<Texture>(cloth.Width, cloth.Height, std::move(pixels));
    }

    const bool _isTall = Display().Size.Y > Display().Size.X, _isSquare = Display().Size.Y == Display().Size.X;
    Handle<Camera> _camera;
    Ref<Texture> _cloth;
    SceneObject _player;
    float _time = 0;
    std::size_t _place = ~std::size_t(0);
};

const Host::Show portraits("portraits", "each card's cricketer as on the card, one per second", [] { Scenes::Create("Portraits").Add<Portraits>(); });

}
