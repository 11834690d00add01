/*
 * Opens a stadium directly: `OpenPlace` lets the normal startup finish, hides `ScreenCanvas` and
 * then waits for `LoadPlace`, which makes the loaded scene the active one and sets its mode.
 */
#include "devtools/tuning_place.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"
#include "view/core/content_system.h"
#include "view/core/wendrock_game_controller.h"
#include "view/game/stadium/stadium_references.h"

namespace DevTools {

using namespace Engine;

static const Components::Known<TuningPlace> knownTuningPlace("TuningPlace");

Routine OpenPlace(int number) {
    const auto start = View::WendrockMain::Startup();
    co_await EndOf(start);
    Scenes::Find("WendrockMain/ScreenCanvas").SetActive(false);
    const auto place = Tech::New<Tech::Coroutine>(LoadPlace(number));
    co_await EndOf(place);
}

Routine LoadPlace(int number) {
    const auto stadium = Scenes::Load(View::ContentSystem::SceneOf(static_cast<std::uint32_t>(number)));
    co_await stadium;
    // `Instance` can still be null when the scene has loaded, so the loop below checks it once per
    // frame before it is used.
    Scenes::SetActive(stadium.Result());
    while (!View::StadiumSceneReferences::Instance) co_await Tech::NextFrame();
    View::StadiumSceneReferences::Instance->SetStadiumForGameMode(Logic::ModeType::Limited_Attempt); // hides the help for beginners
}

}
