#include "engine/scene/scenes.h"
#include "host/shows/show.h"
#include "host/shows/smooth.h"
#include "view/game/cricketers/cricketer.h"

using namespace Engine;

namespace {

/// The cricketer of the menu from head to toe: a second before black, then before white. What differs between the two is what shows through.
class Alone final : public Component {
    void OnCreate() override {
        const auto player = Scenes::Create(Template::Read("Player\n  Cricketer\n    Role = Batter\n    Card = 2\n    Team = Mine\n", "show"));
        player.SetAngles({0, 46, 0});
        player.Get<View::Cricketer>()->PoseForPortrait("portrait_bat_lofted");
        const auto figure = player.Get<MeshRenderer>();
        figure->Shape = Host::Smooth(*figure->Shape);
        _camera = Scenes::Create("Camera").Add<Camera>();
        _camera->SetFieldOfView(42);
        _camera->Object().SetPosition({0, 0.75f, 3.2f});
        _camera->Object().LookAt({-0.25f, 0.9f, 0});
        const auto sun = Scenes::Create("Sun");
        sun.SetAngles({20, 168, 0});
        sun.Add<Sun>()->Set({1, 0.86f, 0.66f}, {0.56f, 0.54f, 0.60f}, 0);
        OnFrame(0);
    }

    void OnFrame(float seconds) override {
        _time += seconds;
        const Colour behind = _time < 1.4f ? Colour{0, 0, 0} : Colour{1, 1, 1};
        _camera->SetSky(behind, behind);
    }

    Handle<Camera> _camera;
    float _time = 0;
};

const Host::Show alone("cricketer_alone", "the menu's cricketer, before black and before white", [] { Scenes::Create("Alone").Add<Alone>(); });

}
