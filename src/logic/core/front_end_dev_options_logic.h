#pragma once
#include "logic/networking/base_server.h"

namespace Logic {

/// Two switches of the developers' menus that every match asks. What else the menus do stands in `DevTools::FrontEndDevOptionsLogic`.
struct FrontEndDevOptionsLogic {
    /// The start chooses it by the tables. Here the lobby turns when a server has failed.
    static inline Logic::ServerType ServerType = Logic::ServerType::Local;
    /// False: whom one meets doesn't depend on how one has played.
    static inline bool Matchmaking = true;
};

}
