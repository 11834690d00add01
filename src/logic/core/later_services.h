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

/// Links between the two editions.
struct ProcessDeepLinkManager {
    void Initialise() {}
    bool OtherAppInstalled() const { return false; }
    void OpenDeepLinkToNewApp() const {}
};

/// Looks for an earlier save of the same person. None is found.
namespace RemoteSaveSync {
inline Engine::Routine Sync(std::string, std::string, bool) { co_return; }
}

}
