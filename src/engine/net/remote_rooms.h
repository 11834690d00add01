#pragma once
#include "engine/core/room_client.h"

namespace Engine {

/// Connects to a room service in another process, on this or another machine. While a client is connected or can return to its room, runs without a
/// window keep real time.
class RemoteRooms final : public RoomService {
public:
    /// `address` contains host and port, such as "192.168.1.20:8071".
    explicit RemoteRooms(std::string address) : _address(std::move(address)) {}
    Ref<RoomClient> NewClient() override;

private:
    std::string _address;
};

}
