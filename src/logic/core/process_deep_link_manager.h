#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Links between the two editions, with which a player moves his game from the standard edition to the partner edition. Any app can open such a link,
/// so its id only selects the save that is offered to the player. Never log links and ids.
struct ProcessDeepLinkManager final : Tech::Service {
    ProcessDeepLinkManager() : Service("Service") {}

    /// The app has received a link in this run.
    bool DeepLinkExists = false;
    /// In the partner edition: the id of the player who moves here. Empty until a link has brought it.
    std::string PlayerID;
    /// true: the partner edition waits for the standard edition's answer. false: the wait and the move are over.
    Engine::Event<bool> DeepLinkProcessRunning;

    /// Starts to handle links, beginning with the one that opened the app. Later calls do nothing.
    void Initialise();
    /// Sends unsent saves first, because the other edition gets the game from the web service.
    void OpenDeepLinkToNewApp();
    void OpenDeepLinkToOldApp();
    bool OtherAppInstalled() const;
    /// True if players are being moved to the partner edition, or this player has moved. Otherwise links are ignored, so that they can't reveal the
    /// player's id or interrupt a match.
    static bool IsMoveOn();

private:
    void onDeepLinkActivated(const std::string& url);
    Tech::Routine hold();
    Tech::Routine answerOtherEdition();
    Tech::Routine sendAndLeave();

    std::string _deeplinkURL;
    Engine::Ref<Tech::Coroutine> _leaving;
};

}
