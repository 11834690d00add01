/*
 * Loads the table of player colours; `GetPlayerIdentityForID` dereferences it, so `LoadAsync` must
 * finish first.
 */
#include "view/data/player_identity_finder.h"
#include "generated/assets/asset_keys.h"

namespace View {

// Registers the loader during static initialisation; the value is always true.
static const bool loadsIdentities = (Engine::Assets::AddDataLoader<PlayerIdentitiesObject>(), true);

Tech::Routine PlayerIdentityFinder::LoadAsync() {
    const auto load = _scope->AssetManager->LoadAsync<PlayerIdentitiesObject>(Generated::_Assets::_Miscellaneous::Players::Player_Identities_Data);
    co_await load;
    _identities = Tech::Needed(load->Value).GetData();
}

}
