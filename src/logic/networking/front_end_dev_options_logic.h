#pragma once
#include "logic/networking/base_server.h"

namespace Logic {

/// Developer settings for the search for an opponent. More developer settings: `View::QuenbarDebug`.
struct FrontEndDevOptionsLogic {
    /// The type of server to which the lobby connects when it retries after a failure. At the start, the value is read from the tables, unless a
    /// developer setting replaces it.
    static inline Logic::ServerType ServerType = Logic::ServerType::Local;
    /// false: opponents are chosen regardless of the player's trophies and results.
    static inline bool Matchmaking = true;
};

}
