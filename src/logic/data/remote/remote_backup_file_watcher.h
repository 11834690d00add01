#pragma once
#include "tech/flow/flow.h"

namespace Logic {

/// Raises an event every 30 seconds once the app has started. In the menus, an unconfirmed save is then sent again.
class RemoteBackUpFileWatcher : public Tech::Service {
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
