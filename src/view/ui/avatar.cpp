#include "view/ui/avatar.h"
#include "engine/scene/assets.h"
#include "logic/core/globals.h"
#include "logic/core/texture_utility.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/game/player_data.h"

namespace View {

/// Two players without pictures would have one face: the other side's wears the other side's colours.
static const char* builtInFor(const Logic::PlayerData& player) {
    const auto& save = Logic::Globals::LocalPlayerData;
    const bool isOther = save && player.PlayerID != save->GetDataModel<Logic::LocalPlayerDataModel>()->PlayerID;
    return isOther ? "Miscellaneous/Players/ProfilePic_other" : "Miscellaneous/Players/ProfilePic_default";
}

Engine::Ref<Engine::Sprite> AvatarOf(const Logic::PlayerData& player) {
    const auto& bytes = player.GetLoadedPlayerAvatar();
    if (bytes != Logic::PlayerDataModel::GetDefaultAvatar())
        if (auto picture = Logic::TextureUtility::SpriteFromEncodedPNG(bytes)) return picture;
    return Engine::Assets::LoadNow<Engine::Sprite>(builtInFor(player));
}

}
