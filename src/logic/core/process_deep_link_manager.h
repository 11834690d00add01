#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Links between the two editions, by which a player takes his game from the standard one to the partner's. They come from outside: any app
/// can open one, so an id in it only says which save the player is asked about. Links and ids are never logged.
struct ProcessDeepLinkManager final : Tech::Service {
    ProcessDeepLinkManager() : Service("Service") {}

    /// A link has reached the app in this run.
    bool DeepLinkExists = false;
    /// In the partner's edition: who comes over. Empty until a link has told.
    std::string PlayerID;
    /// The partner's edition waits for the standard one to answer.
    Engine::Event<bool> DeepLinkProcessRunning;

    /// From here on links are heard, first the one that opened the app. Later calls do nothing.
    void Initialise();
    /// The other edition reads only what the service has, so what isn't sent yet is sent first.
    void OpenDeepLinkToNewApp();
    void OpenDeepLinkToOldApp();
    bool OtherAppInstalled() const;
    /// Players are moving, or this one has. Else a link neither tells anybody whose game this is nor disturbs a match.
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
