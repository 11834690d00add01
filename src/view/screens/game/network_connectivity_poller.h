#pragma once
#include "engine/core/device.h"
#include "tech/flow/flow.h"

namespace View {

/// Writes into the log when a match's network changes its kind.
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
