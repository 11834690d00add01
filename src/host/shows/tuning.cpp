// Scenes in which developers test and tune the gameplay. The initial values are in their templates.
#include "engine/core/app.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "host/shows/show.h"

namespace {

// Returns a function instead of loading at once, because the constants below are built during
// static initialisation; the template is read only when the show opens.
std::function<void()> scene(const char* key) {
    // Keeps just the pointer, so `key` must outlive the show, as a string literal does.
    return [key] {
        // Tested on opening, so store builds still know these names but refuse to start them.
        if (Engine::Edition::IsStoreBuild()) throw std::invalid_argument("Store builds don't include the scenes for tuning");
        Engine::Scenes::Create(Engine::Assets::LoadNow<Engine::Template>(key));
    };
}

const Host::Show bowling("bowling", "shows, edits and saves deliveries", scene("Shows/Bowling"), 8, Host::Show::InGame);
const Host::Show batting("batting", "hits many balls with one shot, chosen by name or by cards", scene("Shows/Batting"), 8, Host::Show::InGame);
const Host::Show camera("camera", "all cameras of a stadium", scene("Shows/Camera"), 6, Host::Show::InGame);
const Host::Show cutscene("cutscene", "a timeline; the space bar plays it", scene("Shows/Cutscene"), 6, Host::Show::InGame);

}
