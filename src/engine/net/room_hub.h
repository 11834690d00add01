#pragma once
#include "engine/core/room_client.h"

namespace Engine {

/// A room service inside the process. The time limits for disconnected players and empty rooms count game time.
class RoomHub final : public RoomService {
public:
    RoomHub();
    RoomHub(const RoomHub&) = delete;

    Ref<RoomClient> NewClient() override;

    // Functions that disconnect or delay a client, because of a real network fault or to simulate one.
    void Drop(RoomClient& client, RoomDisconnect cause);
    /// True: queues the client's notifications. False: delivers them, in order.
    void Hold(RoomClient& client, bool on);
    std::size_t RoomCount() const;
    /// Whether another player has a place in the client's current or last room, and is connected (`Present`) or not (`Away`).
    enum class Company { None, Away, Present };
    Company CompanyOf(const RoomClient& client) const;

private:
    struct State;
    class Client;
    std::shared_ptr<State> _state;
};

}
