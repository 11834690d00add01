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

/// Returns the id of this device's player. During a match, returns the id that the match uses: a new player gets his final id when his first match
/// ends.
static std::string idOfMine() {
    const auto match = Logic::Globals::ScreenModels ? Logic::Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner : nullptr;
    if (match && match->HumanPlayerView) return match->HumanPlayerView->PlayerData->PlayerID;
    const auto& save = Logic::Globals::LocalPlayerData;
    return save ? save->GetDataModel<Logic::LocalPlayerDataModel>()->PlayerID : "";
}

/// The opponent's built-in image has other colours, so that two players without an own image can be distinguished.
static const char* builtInFor(const Logic::PlayerData& player) {
    const auto mine = idOfMine();
    return mine.empty() || player.PlayerID == mine ? "Miscellaneous/Players/ProfilePic_default" : "Miscellaneous/Players/ProfilePic_other";
}

/// Reduces the image to at most 512 x 512 pixels, because the list of a league contains 50 images.
static Engine::Ref<Engine::Sprite> spriteOf(Engine::Ref<Engine::Texture> texture) {
    constexpr int mostPixels = 512;
    while (texture && std::max(texture->Width, texture->Height) > mostPixels) texture = texture->Halved();
    return Logic::TextureUtility::TextureToSprite(texture);
}

/// Crops an image to a square. From a tall image, keeps the upper part, which shows the head.
static void cutToSquare(Engine::Sprite& picture) {
    const float side = std::min(picture.Size.X, picture.Size.Y);
    if (side <= 0) return;
    const float across = side / picture.Size.X;
    picture.UvMin = {(1 - across) / 2, 0};
    picture.UvMax = {(1 + across) / 2, side / picture.Size.Y};
    picture.Size = {side, side};
}

Engine::Ref<Engine::Sprite> PhotoOf(const Logic::PlayerData& player) {
    const auto& bytes = player.GetLoadedPlayerAvatar();
    if (bytes == Logic::PlayerDataModel::GetDefaultAvatar()) return nullptr;
    const auto photo = spriteOf(Logic::TextureUtility::TextureFromEncodedPNG(bytes)); // decoded now: null if the image is damaged
    if (photo) cutToSquare(*photo);
    return photo;
}

Engine::Ref<Engine::Sprite> AvatarOf(const Logic::PlayerData& player) {
    if (auto photo = PhotoOf(player)) return photo;
    return Engine::Assets::LoadNow<Engine::Sprite>(builtInFor(player));
}

/// Returns true for an incomplete PNG file, which would be shown as a white square. Incomplete JPEG files are allowed, because a part of the image is
/// visible.
static bool isIncompletePng(const Engine::Bytes& file) {
    return file[0] == 0x89 && std::string_view(reinterpret_cast<const char*>(file.data()), file.size()).find("IEND") == std::string_view::npos;
}

Engine::Ref<Engine::Sprite> PhotoIn(const std::optional<Engine::Bytes>& picture) {
    if (!picture || picture->empty() || *picture == Logic::PlayerDataModel::GetDefaultAvatar() || isIncompletePng(*picture)) return nullptr;
    // Images of up to 512 pixels are decoded only when they become visible: of the 50 images in the list of a league, the player sees only a few.
    const auto photo = spriteOf(Engine::Texture::Open([file = *picture] { return file; }));
    if (photo) cutToSquare(*photo);
    return photo;
}

Engine::Ref<Engine::Sprite> PhotoIn(const Logic::PlayerDataModel& player) {
    const auto& file = player.GetAvatar();
    return Engine::Texture::Decode(file) ? PhotoIn(file) : nullptr;
}

static Engine::Ref<Engine::Sprite> orBuiltIn(Engine::Ref<Engine::Sprite> photo) {
    return photo ? photo : Engine::Assets::LoadNow<Engine::Sprite>("Miscellaneous/Players/ProfilePic_default");
}
Engine::Ref<Engine::Sprite> FaceOf(const std::optional<Engine::Bytes>& picture) { return orBuiltIn(PhotoIn(picture)); }
Engine::Ref<Engine::Sprite> FaceOf(const Logic::PlayerDataModel& player) { return orBuiltIn(PhotoIn(player)); }

Engine::Ref<Engine::Sprite> FaceOf(const OrvaneFramework::IFriendData& player) {
    const bool isOnItsWay = !player.ProfilePicture && !player.AvatarURI.empty();
    return isOnItsWay ? Engine::Theme::Picture("Person") : FaceOf(player.ProfilePicture);
}

Engine::Ref<Engine::Sprite> OwnFace() { return FaceOf(*Logic::Saved<Logic::PlayerDataModel>()); }

void ShowLarge(const Engine::Ref<Engine::Sprite>& photo, Engine::Image& place, const Engine::SceneObject& cricketer) {
    place.SetPicture(photo);
    place.Object().SetActive(photo != nullptr);
    cricketer.SetActive(!photo);
}

}
