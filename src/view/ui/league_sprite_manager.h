#pragma once
#include "engine/scene/assets.h"
#include "generated/assets/asset_keys.h"
#include "tech/scene/scope.h"
#include "view/ui/sprite_lists.h"

namespace View {

/// The icons of all leagues. Each icon is loaded at its first use.
class LeagueSpriteManager final : public Tech::Scope {
public:
    explicit LeagueSpriteManager(Engine::Ref<Tech::IAssetManager> assetManager) : Scope(std::move(assetManager), "League Sprite Manager") {}

    Engine::Routine LoadLeagueSprites() {
        const auto load = AssetManager->LoadAsync<LeagueIconsObject>(Generated::_Assets::_Miscellaneous::LeagueSprites::LeagueIconsObject);
        co_await load;
        _sprites = Tech::Needed(load->Value).SpritesOrderedByID;
    }
    /// Ids begin with 1, and are clamped to the existing leagues.
    Engine::Ref<Engine::Sprite> GetLeagueSprite(int leagueID) const {
        const auto place = std::clamp(leagueID - 1, 0, static_cast<int>(_sprites.size()) - 1);
        return Engine::Assets::LoadNow<Engine::Sprite>(_sprites.at(static_cast<std::size_t>(place)));
    }

private:
    std::vector<std::string> _sprites;
};

}
