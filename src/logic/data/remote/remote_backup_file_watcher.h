#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Every 30 seconds of the running game: time to send again what the web service has not confirmed.
class RemoteBackUpFileWatcher : public Tech::Flow::Service {
public:
    static constexpr float RemoteSaveTimerDuration = 30;

    Engine::Event<> OnSaveTimerEnd;

    RemoteBackUpFileWatcher() : Service("RemoteBackUpFileWatcher") {}

protected:
    void Start() override;

private:
    void startTimer();
};

}
