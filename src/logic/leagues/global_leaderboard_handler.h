#pragma once
#include "logic/leagues/ladder_records.h"
#include "tech/flow/flow.h"

namespace Logic {

/// Fetches the world's ranking and the faces in it, for the tab that owns this.
class GlobalLeaderboardHandler final : public Tech::Service {
public:
    static constexpr const char* DataName = "leaderboards/globalnew";

    GlobalLeaderboardHandler() : Service("Service") {}

    /// None before the first good reply; a failure keeps the one before it.
    Engine::Ref<GlobalLeaderboardData> Latest;
    Engine::Event<const std::string&, const Engine::Bytes&> ProfilePictureReceived;

    /// Always arrives; empty lists after a failure.
    static Engine::Ref<Tech::Future<GlobalLeaderboardData>> GetLeaderboard(const std::string& playerId);
    /// Ends when the ranking is there, or isn't to be had. Faces follow one by one.
    Tech::Routine GetLeaderboardData();

private:
    Tech::Routine downloadFaces(Engine::Ref<GlobalLeaderboardData> data);
    Tech::Link<Tech::Coroutine> _faces;
};

}
