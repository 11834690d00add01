#pragma once
#include "engine/scene/assets.h"
#include "generated/assets/asset_keys.h"
#include "tech/scene/scope.h"
#include "view/ui/sprite_lists.h"

namespace View {

/// The shield of every league, read when a screen first shows it.
class LeagueSpriteManager final : public Tech::Scope {
public:
    explicit LeagueSpriteManager(Engine::Ref<Tech::IAssetManager> assetManager) : Scope(std::move(assetManager), "League Sprite Manager") {}

    Engine::Routine LoadLeagueSprites() {
        const auto load = AssetManager->LoadAsync<LeagueIconsObject>(Generated::_Assets::_Miscellaneous::LeagueSprites::LeagueIconsObject);
        co_await load;
        _sprites = Tech::Needed(load->Value).SpritesOrderedByID;
    }
    /// Leagues count from 1; an id beyond either end gives the nearest.
    Engine::Ref<Engine::Sprite> GetLeagueSprite(int leagueID) const {
        const auto place = std::clamp(leagueID - 1, 0, static_cast<int>(_sprites.size()) - 1);
        return Engine::Assets::LoadNow<Engine::Sprite>(_sprites.at(static_cast<std::size_t>(place)));
    }

private:
    std::vector<std::string> _sprites;
};

}
