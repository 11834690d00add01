#include "engine/core/device.h"
#include "engine/core/settings.h"
#include "engine/render/smooth_mesh.h"
#include "engine/scene/scenes.h"
#include "host/shows/show.h"
#include "view/game/cricketers/cricketer.h"
#include "view/ui/welcomes.h"

using namespace Engine;

namespace {

/// Shows the menu's cricketer in full, first on black and after 1.4 s on white. The transparency of each pixel can be calculated from the difference
/// between the two images. `--set show.pose=league_up` shows the pose of another screen.
class Alone final : public Component {
    void OnCreate() override {
        const bool isInMenu = !Config::Has("show.pose");
        const std::string role = isInMenu ? "Batter" : "Bowler"; // bowlers don't hold a bat
        const auto player = Scenes::Create(Template::Read("Player\n  Cricketer\n    Role = " + role + "\n    Card = 2\n    Team = Mine\n", "show"));
        player.SetAngles({0, isInMenu ? 46.f : 14.f, 0});
        player.Get<View::Cricketer>()->PoseForPortrait(isInMenu ? "portrait_bat_lofted" : Config::Get("show.pose"));
        const auto figure = player.Get<MeshRenderer>();
        figure->Shape = Smooth(*figure->Shape, View::CricketerBone::Bat, 4);
        figure->Outline = 0.002f * Display().Size.Y;
        _camera = Scenes::Create("Camera").Add<Camera>();
        _camera->SetFieldOfView(isInMenu ? View::Welcomes::FieldOfView : 30);
        _camera->Object().SetPosition(isInMenu ? View::Welcomes::CameraAt : Vector3{0, 1.1f, 4.8f});
        _camera->Object().LookAt(isInMenu ? View::Welcomes::CameraTo : Vector3{0, 1.15f, 0});
        const auto sun = Scenes::Create("Sun");
        sun.SetAngles(View::Welcomes::SunAngles);
        sun.Add<Sun>()->Set(View::Welcomes::Sun, View::Welcomes::Sky, 0);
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

const Host::Show alone("cricketer_alone", "the menu's cricketer, on black and then on white", [] { Scenes::Create("Alone").Add<Alone>(); });

}
