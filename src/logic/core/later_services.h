#pragma once
// What the start needs of features that are still to come, and the least that answers for them. Who builds one takes it out of here.
#include "logic/core/leagues_manager.h"
#include "tech/flow/flow.h"

namespace Logic {

/// Weekly leagues.
struct LeaguesManager final : ILeaguesManager {
    void Initialise() override {}
    void RefreshData() override {}
};

/// Purchases for money.
struct PurchaseManager {
    void InitializePurchasing() {}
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
