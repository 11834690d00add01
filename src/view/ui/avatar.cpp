#include "view/ui/avatar.h"
#include "engine/scene/assets.h"
#include "logic/core/globals.h"
#include "logic/core/texture_utility.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/models/game_screen_model.h"

namespace View {

/// The match's own player: a new one gets his final id from the service while he plays his first match.
static std::string idOfMine() {
    const auto match = Logic::Globals::ScreenModels ? Logic::Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner : nullptr;
    if (match && match->HumanPlayerView) return match->HumanPlayerView->PlayerData->PlayerID;
    const auto& save = Logic::Globals::LocalPlayerData;
    return save ? save->GetDataModel<Logic::LocalPlayerDataModel>()->PlayerID : "";
}

/// Two players without pictures would have one face: the other side's wears the other side's colours.
static const char* builtInFor(const Logic::PlayerData& player) {
    const auto mine = idOfMine();
    return mine.empty() || player.PlayerID == mine ? "Miscellaneous/Players/ProfilePic_default" : "Miscellaneous/Players/ProfilePic_other";
}

Engine::Ref<Engine::Sprite> AvatarOf(const Logic::PlayerData& player) {
    const auto& bytes = player.GetLoadedPlayerAvatar();
    if (bytes != Logic::PlayerDataModel::GetDefaultAvatar())
        if (auto picture = Logic::TextureUtility::SpriteFromEncodedPNG(bytes)) return picture;
    return Engine::Assets::LoadNow<Engine::Sprite>(builtInFor(player));
}

}
