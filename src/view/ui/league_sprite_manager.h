#pragma once
#include "generated/assets/asset_keys.h"
#include "tech/scene/scope.h"
#include "view/ui/sprite_lists.h"

namespace View {

/// The shield of every league.
class LeagueSpriteManager final : public Tech::Scope {
public:
    explicit LeagueSpriteManager(Engine::Ref<Tech::IAssetManager> assetManager) : Scope(std::move(assetManager), "League Sprite Manager") {}

    Engine::Routine LoadLeagueSprites() {
        const auto load = AssetManager->LoadAsync<LeagueIconsObject>(Generated::_Assets::_Miscellaneous::LeagueSprites::LeagueIconsObject);
        co_yield load;
        _sprites = Tech::Needed(load->Value).SpritesOrderedByID;
    }
    /// Leagues count from 1; an id beyond either end gives the nearest.
    const Engine::Ref<Engine::Sprite>& GetLeagueSprite(int leagueID) const {
        return _sprites.at(static_cast<std::size_t>(std::clamp(leagueID - 1, 0, static_cast<int>(_sprites.size()) - 1)));
    }

private:
    Pictures _sprites;
};

}
