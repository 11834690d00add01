/*
 * Registers data loaders for the lists of images.
 */
#include "view/ui/sprite_lists.h"
#include "engine/scene/assets.h"

namespace View {

// The registration runs while this constant is initialized, so no function has to be called for
// it. The value itself is only there to make that possible.
static const bool loadsSpriteLists = [] {
    Engine::Assets::AddDataLoader<BagUIIconsObject>();
    Engine::Assets::AddDataLoader<CampaignSpriteObject>();
    Engine::Assets::AddDataLoader<CardSpritesObject>();
    Engine::Assets::AddDataLoader<FlagsIconObject>();
    Engine::Assets::AddDataLoader<LeagueIconsObject>();
    Engine::Assets::AddDataLoader<LevelBackgroundsObject>();
    Engine::Assets::AddDataLoader<LevelSelectIconObject>();
    Engine::Assets::AddDataLoader<RaritySpriteList>();
    Engine::Assets::AddDataLoader<ShopUIIconsObject>();
    return true;
}();
}
