#include "view/ui/avatar.h"
#include "engine/scene/assets.h"
#include "engine/ui/image.h"
#include "engine/ui/theme.h"
#include "framework/services/friend_manager.h"
#include "logic/core/globals.h"
#include "logic/core/texture_utility.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/base_save_player_data.h"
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

/// No face is shown larger than 240 units, and a ladder has fifty.
static Engine::Ref<Engine::Sprite> spriteOf(Engine::Ref<Engine::Texture> texture) {
    constexpr int mostPixels = 512;
    while (texture && std::max(texture->Width, texture->Height) > mostPixels) texture = texture->Halved();
    return Logic::TextureUtility::TextureToSprite(texture);
}

Engine::Ref<Engine::Sprite> PhotoOf(const Logic::PlayerData& player) {
    const auto& bytes = player.GetLoadedPlayerAvatar();
    return bytes != Logic::PlayerDataModel::GetDefaultAvatar() ? spriteOf(Logic::TextureUtility::TextureFromEncodedPNG(bytes)) : nullptr;
}

Engine::Ref<Engine::Sprite> AvatarOf(const Logic::PlayerData& player) {
    if (auto photo = PhotoOf(player)) return photo;
    return Engine::Assets::LoadNow<Engine::Sprite>(builtInFor(player));
}

/// Faces show in squares. Of a taller one the upper part stays, where the head is.
static void cutToSquare(Engine::Sprite& picture) {
    const float side = std::min(picture.Size.X, picture.Size.Y);
    if (side <= 0) return;
    const float across = side / picture.Size.X;
    picture.UvMin = {(1 - across) / 2, 0};
    picture.UvMax = {(1 + across) / 2, side / picture.Size.Y};
    picture.Size = {side, side};
}

/// It would be a white square. A JPEG that breaks off is shown as far as it goes.
static bool isPngThatBreaksOff(const Engine::Bytes& file) {
    return file[0] == 0x89 && std::string_view(reinterpret_cast<const char*>(file.data()), file.size()).find("IEND") == std::string_view::npos;
}

Engine::Ref<Engine::Sprite> PhotoIn(const std::optional<Engine::Bytes>& picture) {
    if (!picture || picture->empty() || *picture == Logic::PlayerDataModel::GetDefaultAvatar() || isPngThatBreaksOff(*picture)) return nullptr;
    const auto photo = spriteOf(Engine::Texture::Open([file = *picture] { return file; })); // decoded when it is seen: of a ladder's fifty few are
    if (photo) cutToSquare(*photo);
    return photo;
}

Engine::Ref<Engine::Sprite> FaceOf(const std::optional<Engine::Bytes>& picture) {
    if (auto photo = PhotoIn(picture)) return photo;
    return Engine::Assets::LoadNow<Engine::Sprite>("Miscellaneous/Players/ProfilePic_default");
}

Engine::Ref<Engine::Sprite> FaceOf(const OrvaneFramework::IFriendData& player) {
    const bool isOnItsWay = !player.ProfilePicture && !player.AvatarURI.empty();
    return isOnItsWay ? Engine::Theme::Picture("Person") : FaceOf(player.ProfilePicture);
}

Engine::Ref<Engine::Sprite> OwnFace() { return FaceOf(Logic::Saved<Logic::PlayerDataModel>()->GetAvatar()); }

void ShowLarge(const Engine::Ref<Engine::Sprite>& photo, Engine::Image& place, const Engine::SceneObject& cricketer) {
    place.SetPicture(photo);
    place.Object().SetActive(photo != nullptr);
    cricketer.SetActive(!photo);
}

}
