#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Raises an event every 30 seconds once the app has started. Saves that the web service hasn't confirmed are then sent again.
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
