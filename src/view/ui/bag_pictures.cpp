/*
 * Finds kit bag images. A table id or a player's level is first resolved to a box, whose visual
 * type then selects the sprite.
 */
#include "view/ui/bag_pictures.h"
#include "engine/scene/assets.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/gacha/gacha_factory.h"
#include "view/core/game_globals.h"
#include "view/data/meta_game_data.h"
#include "view/ui/sprite_lists.h"

namespace View {

using Engine::Assets::LoadNow;

Engine::Ref<Engine::Sprite> BagPicture(Logic::BoxTypes look) {
    const auto all = LoadNow<BagUIIconsObject>("Miscellaneous/GachaSprites/BagUIIconsObject");
    const auto place = static_cast<std::size_t>(look);
    // The enum's value is the position in the list, so both must keep the same order. A value past
    // the end gives null.
    return place < all->EnumOrderedBagSprites->size() ? LoadNow<Engine::Sprite>(all->EnumOrderedBagSprites->at(place)) : nullptr;
}

Engine::Ref<Engine::Sprite> BagPicture(std::uint32_t boxID) {
    return BagPicture(GameGlobals::MetaData->BoxesData.At(boxID)->GameData->boxVisualType);
}

void ShowBag(const Engine::Handle<Engine::Image>& image, Logic::BoxTypes kind) {
    const auto box = Logic::GachaUtility::GetBox(kind, Logic::StadiumsDataModel::PlayerLevel());
    // Without a box or an image, the picture already shown stays.
    if (const auto picture = box ? BagPicture(box->ID) : nullptr) image->SetPicture(picture);
}

}
