#pragma once
#include "logic/networking/base_server.h"

namespace Logic {

/// The two options of the developer menus that matches depend on. `DevTools::FrontEndDevOptionsLogic` has the others.
struct FrontEndDevOptionsLogic {
    /// The server with which the lobby retries after a failure. The start sets it from the tables.
    static inline Logic::ServerType ServerType = Logic::ServerType::Local;
    /// false: opponents are chosen regardless of the player's trophies and results.
    static inline bool Matchmaking = true;
};

}
