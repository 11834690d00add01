// Scenes in which developers try and change how the game plays. What each begins with stands in its template.
#include "engine/core/app.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "host/shows/show.h"

namespace {

std::function<void()> scene(const char* key) {
    return [key] {
        if (Engine::Edition::IsStoreBuild()) throw std::invalid_argument("The build that ships has nothing to tune with");
        Engine::Scenes::Create(Engine::Assets::LoadNow<Engine::Template>(key));
    };
}

const Host::Show bowling("bowling", "deliveries side by side, to be changed and saved", scene("Shows/Bowling"), 8, Host::Show::InGame);
const Host::Show batting("batting", "volleys of one shot, by cards or by its name", scene("Shows/Batting"), 8, Host::Show::InGame);
const Host::Show camera("camera", "every way in which a stadium lets a match be seen", scene("Shows/Camera"), 6, Host::Show::InGame);
const Host::Show cutscene("cutscene", "a timeline, played by the space bar", scene("Shows/Cutscene"), 6, Host::Show::InGame);

}
