#pragma once
#include "engine/core/room_client.h"

namespace Engine {

/// The room service on another machine, or in another program of this one. While a client is connected, or on its way
/// back into its room, the game keeps real time.
class RemoteRooms final : public RoomService {
public:
    /// "192.168.1.20:8071"
    explicit RemoteRooms(std::string address) : _address(std::move(address)) {}
    Ref<RoomClient> NewClient() override;

private:
    std::string _address;
};

}
