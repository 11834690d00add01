#pragma once
// What the start needs of features that are still to come, and the least that answers for them. Who builds one takes it out of here.
#include "logic/networking/base_server.h"
#include "tech/flow/flow.h"

namespace Logic {

/// Two switches of the developer menus that every match asks.
struct FrontEndDevOptionsLogic {
    static inline Logic::ServerType ServerType = Logic::ServerType::Local;
    /// False: whom one meets doesn't depend on how one has played.
    static inline bool Matchmaking = true;
};

}
