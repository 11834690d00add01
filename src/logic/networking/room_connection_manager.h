#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Online matches: finds a room for two and keeps this device in it.
class RoomConnectionManager : public Tech::Service {
public:
    /// 0 while this device is in no room.
    virtual int PlayersInRoomCount() const { return 0; }
    /// A match has begun: nobody else comes in, and who drops out may come back for longer.
    virtual void UpdateRoomOptionsAfterLobbyCompleted() {}
};

}
