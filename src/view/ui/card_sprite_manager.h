#pragma once
#include "engine/core/ordered_map.h"
#include "generated/assets/asset_keys.h"
#include "logic/meta/records/cards.h"
#include "tech/scene/scope.h"
#include "view/ui/sprite_lists.h"

namespace View {

/// The images of all cards. They are loaded when the app starts, except the images of cricketers.
class CardSpriteManager final : public Tech::Scope {
public:
    using Visual = Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual;
    using Style = Generated::_Assets::_Miscellaneous::_CardSprites::CardStyles;
    template <class TKey> using Sprites = Engine::OrderedMap<TKey, Engine::Ref<Engine::Sprite>>;

    explicit CardSpriteManager(Engine::Ref<Tech::IAssetManager> assetManager) : Scope(std::move(assetManager), "Card Sprite Manager") {}

    Engine::Routine LoadCardSprites();

    /// The images of the cards' cricketers. Together they need 60 MB of memory, so each image is loaded at its first use.
    class Players {
    public:
        Players(const Engine::Ref<Tech::IAssetManager>& assetManager, const char* ending) : _assetManager(assetManager), _ending(ending) {}
        Engine::Ref<Engine::Sprite> At(Visual player) const;
        std::size_t size() const { return Engine::AllOf<Visual>().size(); }

    private:
        const Engine::Ref<Tech::IAssetManager> _assetManager;
        const char* const _ending;
    };
    /// The images for normal cards show head and shoulders, those for large cards show the cricketer down to the waist.
    const Players CollectedCardVisuals{AssetManager, ""}, CollectedCardVisualsBig{AssetManager, "_big"};
    /// Frames of cards in the menus and in a match. Not used yet: templates name the frames themselves.
    Sprites<Logic::CardRarity> CollectedCardBorders, GameCardBorders;
    /// Icons of the batting and bowling styles.
    Sprites<Style> GameCardStyles;
};

}
