#include "view/ui/bag_pictures.h"
#include "logic/core/globals.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "logic/screens/models/main_menu_screen_model.h"
#include "view/core/game_globals.h"
#include "view/data/meta_game_data.h"

namespace View {

void ShowBag(const Engine::Handle<Engine::Image>& image, Logic::BoxTypes kind) {
    const auto& pictures = Logic::Globals::ScreenModels->GetDataModel<Logic::MainMenuScreenModel>()->BoxSprites;
    const auto box = Logic::GachaUtility::GetBox(kind, Logic::StadiumsDataModel::PlayerLevel());
    const auto look = box ? static_cast<std::size_t>(GameGlobals::MetaData->BoxesData.At(box->ID)->GameData->boxVisualType) : pictures.size();
    if (look < pictures.size()) image->SetPicture(pictures[look]);
}

}
