#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Sends and receives the links with which a player moves his save from the standard edition to the partner edition. Any app can send such a link, so
/// the id in it only selects the save that is offered to the player. Never log links and ids.
struct ProcessDeepLinkManager final : Tech::Service {
    ProcessDeepLinkManager() : Service("Service") {}

    /// True if the app has received a link in this run.
    bool DeepLinkExists = false;
    /// Used only in the partner edition: the player id from the standard edition's link. Empty until such a link was received.
    std::string PlayerID;
    /// True: the partner edition waits for the standard edition's reply. False: the partner edition has stopped waiting, and a migration that the
    /// reply has started has ended, too.
    Engine::Event<bool> DeepLinkProcessRunning;

    /// Starts to handle links, including the link that opened the app. Later calls do nothing.
    void Initialise();
    /// First tries for up to 5 s to send unsent saves, because the partner edition loads the save from the web service. Then opens the partner
    /// edition with a link that contains the player id, unless the player must still choose between two saves.
    void OpenDeepLinkToNewApp();
    void OpenDeepLinkToOldApp();
    bool OtherAppInstalled() const;
    /// True if players are being moved to the partner edition, or if this player has moved. Otherwise, links are ignored, so that they can't reveal
    /// the player's id or interrupt a match.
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
