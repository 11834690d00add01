/*
 * Fetches the global leaderboard, publishes it in `Latest`, and then adds the images to its `User`
 * rows in a second coroutine, with an event for each image.
 */
#include "logic/leagues/global_leaderboard_handler.h"
#include "logic/core/globals.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/leagues/ladder_requests.h"

namespace Logic {

Tech::Routine GlobalLeaderboardHandler::GetLeaderboardData() {
    const auto reply = GetLeaderboard(ThisPhone()->PlayerID);
    co_await EndOf(reply);
    // A failed request also ends here, because `GetLeaderboard` then returns empty lists.
    if (reply->Value.Top10.empty()) {
        Tech::Log::Error("GlobalLeaderboardHandler => No leaderboard to be had");
        co_return;
    }
    Tech::Log::Info("Got leaderboard Successful");
    Latest = std::make_shared<GlobalLeaderboardData>(reply->Value);
    // Otherwise the old coroutine would go on raising events for rows of the replaced leaderboard.
    if (_faces) _faces->Delete();
    _faces = NewCoroutine(downloadFaces(Latest));
}

Tech::Routine GlobalLeaderboardHandler::downloadFaces(Engine::Ref<GlobalLeaderboardData> data) {
    // `data` keeps these rows alive even if `Latest` is replaced meanwhile.
    for (auto& row : data->User) {
        if (row.AvatarURI.empty()) continue;
        const auto picture = DownloadFace(row.AvatarURI);
        co_await EndOf(picture);
        row.ProfilePicture = picture->Value.value_or(PlayerDataModel::GetDefaultAvatar());
        ProfilePictureReceived.Raise(row.PlayerId, *row.ProfilePicture);
    }
}

}
