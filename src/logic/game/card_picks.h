#pragma once
#include "logic/core/end_clock.h"
#include "logic/game/connection/local_side.h"
#include "logic/game/sides/base_player_view.h"
#include "logic/networking/base_server.h"
#include "logic/screens/models/game_screen_model.h"

namespace Logic {

/// Sends the local player's bowler and batter for an over to the opponent, and measures how long both players take to pick. Each match has its own
/// object.
class CardPicks final : public Tech::Service {
public:
    /// Adds the measured times to the lists in `side`. In a match, `side` and `player` are the same object.
    CardPicks(BasePlayerView& player, LocalSide& side, Engine::Ref<GameScreenModel> match, Engine::Ref<IServer> server);

    /// Call it when the players can pick their bowlers, and again when they can pick their batters.
    void StartStopwatch();
    void StopStopwatch() { EndClock(_stopwatch); }

    // `SetNewBowler` and `SetNewBat` select a card, but don't send it. Until `SendBowler` or `SendBat` is called, the player can select another card.
    void SetNewBowler(std::uint32_t id, std::uint32_t level);
    void SetNewBat(std::uint32_t id, std::uint32_t level);
    void SendBowler();
    void SendBat();

private:
    void onMessageReceived(const Packet& packet);
    void record(std::vector<float>& timings) const;
    void recordOpponent(const std::string& playerSessionID, std::vector<float>& timings) const;

    BasePlayerView& _player;
    LocalSide& _side;
    const Engine::Ref<GameScreenModel> _match;
    const Engine::Ref<IServer> _server;
    Engine::Ref<Tech::Timer> _stopwatch;
};

}
