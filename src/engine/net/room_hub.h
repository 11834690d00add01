#pragma once
#include "engine/core/room_client.h"

namespace Engine {

/// A room service inside the process, for two or more clients. Its time is frame time.
class RoomHub final : public RoomService {
public:
    RoomHub();
    ~RoomHub() override;
    RoomHub(const RoomHub&) = delete;

    Ref<RoomClient> NewClient() override;

    // What a test or the host brings about.
    void Drop(RoomClient& client, RoomDisconnect cause);
    /// Keeps back what the client should hear, in order, until released.
    void Hold(RoomClient& client, bool on);
    /// Refuses connections whose user is not accepted; everybody is by default.
    std::function<bool(const std::string& userId, const std::vector<std::pair<std::string, std::string>>&)> Accepts;
    std::size_t RoomCount() const;
    /// Who else has a place in the room in which he is, or was when he dropped out.
    enum class Company { None, Away, Present };
    Company CompanyOf(const RoomClient& client) const;

private:
    struct State;
    class Client;
    std::shared_ptr<State> _state;
};

}
