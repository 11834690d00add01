/*
 * Loads the shared card images in groups and the cricketers' images one by one. The groups are
 * converted into maps from a key to a sprite, and a map is replaced only after its group has
 * loaded.
 */
#include "view/ui/card_sprite_manager.h"

namespace View {

namespace CardSprites = Generated::_Assets::_Miscellaneous::_CardSprites;

/// Converts the group's keys to `TKey` by their number.
template <class TKey, class TGroup> static CardSpriteManager::Sprites<TKey> spritesOf(const TGroup& group) {
    // reports cancelled loading here, because otherwise each screen that needs the images would throw an exception
    if (!group->HasValueBeenSet) throw Tech::WendrockException(group->Name + " was cancelled");
    CardSpriteManager::Sprites<TKey> sprites;
    // The cast keeps the number, so the enum of the group and `TKey` must number their values
    // alike.
    for (const auto& [key, asset] : group->Value) sprites.Add(static_cast<TKey>(key), Tech::Needed(asset).GetData(false));
    return sprites;
}

Engine::Ref<Engine::Sprite> CardSpriteManager::Players::At(Visual player) const {
    // The ending is added to the complete path, so "_big" selects the large picture. The result is
    // null if the asset isn't a sprite.
    return std::dynamic_pointer_cast<Engine::Sprite>(
        Engine::Assets::LoadOrDefaultByType(typeid(Engine::Sprite), _assetManager->PathOf(player) + _ending));
}

Engine::Routine CardSpriteManager::LoadCardSprites() {
    const auto borders = AssetManager->LoadGroupAsync<CardSprites::BordersStandard, CardSpritesObject>();
    const auto gameBorders = AssetManager->LoadGroupAsync<CardSprites::BordersGame, CardSpritesObject>();
    const auto styles = AssetManager->LoadGroupAsync<Style, CardSpritesObject>();
    // All three loads are requested before the first wait. If a group was cancelled, the exception
    // leaves the maps after it unchanged.
    co_await borders;
    CollectedCardBorders = spritesOf<Logic::CardRarity>(borders);
    co_await EndOf(gameBorders);
    GameCardBorders = spritesOf<Logic::CardRarity>(gameBorders);
    co_await EndOf(styles);
    GameCardStyles = spritesOf<Style>(styles);
}

}
