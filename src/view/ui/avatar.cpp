#include "view/ui/avatar.h"
#include "engine/scene/assets.h"
#include "logic/core/globals.h"
#include "logic/core/texture_utility.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/player_data_model.h"

namespace View {

Engine::Ref<Engine::Sprite> AvatarOf(const Logic::PlayerData& player) {
    const auto own = Logic::Globals::RemotePlayerData->GetDataModel<Logic::PlayerDataModel>();
    if (player == *own->GetPlayerData())
        if (auto picture = Logic::TextureUtility::SpriteFromEncodedPNG(own->GetAvatar())) return picture;
    return Engine::Assets::LoadNow<Engine::Sprite>("Miscellaneous/Players/ProfilePic_default");
}

}
