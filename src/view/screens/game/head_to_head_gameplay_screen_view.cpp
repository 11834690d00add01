#include "view/screens/game/head_to_head_gameplay_screen_view.h"
#include "generated/assets/asset_keys.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "view/screens/built_screens.h"

namespace View {

static const BuiltScreen built(Logic::GameScreenType::Gameplay, [](Logic::GameSection& section) {
    return Tech::New<Logic::GameplayScreenPresenter>(GameplayScreenViewFactory::Create(section), section);
});

Tech::AssetKey HeadToHeadGameplayScreenView::TemplateKey() const { return Generated::_Assets::_Menus::_Game::GameplayScreen::HeadToHeadGameplayScreen; }

Ref<GameplayScreenView> GameplayScreenViewFactory::Create(Logic::GameSection& section) {
    const auto& settings = Logic::Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>()->GameSettings;
    if (!settings || settings->Mode.UsesHeadToHeadRules()) return Tech::New<HeadToHeadGameplayScreenView>(section);
    throw std::logic_error("Gameplay Screen View : " + Engine::NameOf(settings->Mode.Type));
}

}
