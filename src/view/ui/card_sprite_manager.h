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

    /// The players, small and for large cards.
    Sprites<Visual> CollectedCardVisuals, CollectedCardVisualsBig;
    /// Around a card in the menus, and in a match.
    Sprites<Logic::CardRarity> CollectedCardBorders, GameCardBorders;
    /// How somebody bats or bowls.
    Sprites<Style> GameCardStyles;
};

}
