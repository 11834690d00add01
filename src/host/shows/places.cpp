/*
 * Steps through the stadiums by elapsed time and registers this as a show. OnCreate sets up one
 * camera that stays for the whole run; OnFrame replaces the stadium when the whole second changes,
 * then gives the camera that stadium's sky. Settings under "show." can override the view and the
 * place.
 */
#include "engine/core/settings.h"
#include "engine/scene/scenes.h"
#include "host/shows/show.h"
#include "view/core/content_system.h"
#include "view/game/stadium/stadium.h"
#include <sstream>

using namespace Engine;

namespace {

/// Shows each stadium for a second, without cricketers. tools/take_pictures creates images for the game with this show.
class Places final : public Component {
    void OnCreate() override {
        _camera = Scenes::Create("Camera").Add<Camera>();
        _camera->SetFieldOfView(30);
        _camera->Object().SetPosition(given("show.from", {-17, 8, 46}));
        _camera->Object().LookAt(given("show.to", {12, 9, -45}));
        OnFrame(0);
    }

    static Vector3 given(const std::string& key, Vector3 usual) {
        // If the setting has only two numbers, Z keeps its usual value, because reading stops at
        // the end of the text.
        if (Config::Has(key)) std::istringstream(Config::Get(key)) >> usual.X >> usual.Y >> usual.Z;
        return usual;
    }

    void OnFrame(float seconds) override {
        _time += seconds;
        // Places count from 1 and wrap: with 12 stadiums, second 12.5 gives 12 % 12 + 1 = 1. The
        // added hundredth absorbs rounding in the summed frame times.
        const int place = static_cast<int>(_time + 0.01f) % View::ContentSystem::StadiumCount() + 1;
        // _place starts at 0, which no stadium has, so the call from OnCreate gets past this line.
        if (std::exchange(_place, place) == place) return;
        if (_stadium) _stadium.Destroy();
        const std::string look = Config::Has("show.place") ? Config::Get("show.place") : "Stadiums/Level_" + std::to_string(place);
        _stadium = Scenes::Create(Template::Read("Stadium\n  Stadium\n    Description = " + look + "\n    IsPlayedAt = no\n", "show"));
        const auto& air = _stadium.Get<View::Stadium>()->Description();
        _camera->SetSky(air->Above, air->Horizon);
    }

    Handle<Camera> _camera;
    SceneObject _stadium;
    float _time = 0;
    int _place = 0;
};

const Host::Show places("places", "all stadiums from a distance, one per second", [] { Scenes::Create("Places").Add<Places>(); });

}
