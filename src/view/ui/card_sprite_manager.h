#pragma once
#include "engine/core/ordered_map.h"
#include "generated/assets/asset_keys.h"
#include "logic/meta/records/cards.h"
#include "tech/scene/scope.h"
#include "view/ui/sprite_lists.h"

namespace View {

/// What all cards look like. Loaded once at the start, before any card is shown.
class CardSpriteManager final : public Tech::Scope {
public:
    using Visual = Generated::_Assets::_Miscellaneous::_CardSprites::CollectedCardVisual;
    using Style = Generated::_Assets::_Miscellaneous::_CardSprites::CardStyles;
    template <class TKey> using Sprites = Engine::OrderedMap<TKey, Engine::Ref<Engine::Sprite>>;

    explicit CardSpriteManager(Engine::Ref<Tech::IAssetManager> assetManager) : Scope(std::move(assetManager), "Card Sprite Manager") {}

    Engine::Routine LoadCardSprites();

    /// The cards' players. All of them together take more memory than the rest of the menus, so each is read when it is first asked for.
    class Players {
    public:
        Players(const Engine::Ref<Tech::IAssetManager>& assetManager, const char* ending) : _assetManager(assetManager), _ending(ending) {}
        Engine::Ref<Engine::Sprite> At(Visual player) const;
        std::size_t size() const { return Engine::AllOf<Visual>().size(); }

    private:
        const Engine::Ref<Tech::IAssetManager> _assetManager;
        const char* const _ending;
    };
    /// Head and shoulders, and for large cards down to the waist.
    const Players CollectedCardVisuals{AssetManager, ""}, CollectedCardVisualsBig{AssetManager, "_big"};
    /// Around a card in the menus, and in a match.
    Sprites<Logic::CardRarity> CollectedCardBorders, GameCardBorders;
    /// How somebody bats or bowls.
    Sprites<Style> GameCardStyles;
};

}
