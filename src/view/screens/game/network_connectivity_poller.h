#pragma once
#include "engine/core/device.h"
#include "tech/flow/flow.h"

namespace View {

/// Logs changes of the network type during a match.
class NetworkConnectivityPoller final : public Tech::Transient {
public:
    Engine::Event<Engine::Reach> NetworkConnectivityChanged;
    const Engine::Reach InitialConnectivityType = Engine::Network::Reach();
    Engine::Reach LastPolledConnectivityType = InitialConnectivityType;

private:
    void Start() override;
    Tech::Routine poll();
};

}
