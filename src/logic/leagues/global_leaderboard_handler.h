#pragma once
#include "logic/leagues/ladder_records.h"
#include "tech/flow/flow.h"

namespace Logic {

/// Downloads the global leaderboard, and the avatar images for `GlobalLeaderboardData::User`. Owned by the tab that shows the leaderboard.
class GlobalLeaderboardHandler final : public Tech::Service {
public:
    static constexpr const char* DataName = "leaderboards/globalnew";

    GlobalLeaderboardHandler() : Service("Service") {}

    /// Null until the first successful reply. A later failure doesn't change it.
    Engine::Ref<GlobalLeaderboardData> Latest;
    Engine::Event<const std::string&, const Engine::Bytes&> ProfilePictureReceived;

    /// The future always gets a value. If the request fails, the lists in it are empty.
    static Engine::Ref<Tech::Future<GlobalLeaderboardData>> GetLeaderboard(const std::string& playerId);
    /// Downloads the leaderboard to `Latest`. Ends when the request has succeeded or failed. The images are downloaded afterwards, one by one.
    Tech::Routine GetLeaderboardData();

private:
    Tech::Routine downloadFaces(Engine::Ref<GlobalLeaderboardData> data);
    Tech::Link<Tech::Coroutine> _faces;
};

}
