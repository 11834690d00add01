#include "view/ui/avatar.h"
#include "engine/scene/assets.h"
#include "logic/core/texture_utility.h"
#include "logic/game/player_data.h"

namespace View {

Engine::Ref<Engine::Sprite> AvatarOf(const Logic::PlayerData& player) {
    if (auto picture = Logic::TextureUtility::SpriteFromEncodedPNG(player.GetLoadedPlayerAvatar())) return picture;
    return Engine::Assets::LoadNow<Engine::Sprite>("Miscellaneous/Players/ProfilePic_default");
}

}
