/*
 * Compares the network type with the last known one every second, and logs and raises an event
 * when it differs.
 */
#include "view/screens/game/network_connectivity_poller.h"

namespace View {

static std::string nameOf(Engine::Reach reach) {
    return reach == Engine::Reach::None ? "None" : reach == Engine::Reach::Carrier ? "Carrier" : "Local";
}

void NetworkConnectivityPoller::Start() {
    Transient::Start();
    Tech::Log::Info("InitialCnnnectivityType: " + nameOf(InitialConnectivityType), "NetworkConnectivityPoller");
    NewCoroutine(poll());
}

Tech::Routine NetworkConnectivityPoller::poll() {
    while (true) {
        const auto reach = Engine::Network::Reach();
        if (reach != LastPolledConnectivityType) {
            Tech::Log::Info("Connectivity changed to: " + nameOf(reach), "NetworkConnectivityPoller");
            NetworkConnectivityChanged.Raise(reach);
        }
        // Set after the event, so listeners can still read the previous type here. A change that
        // is reversed between two polls goes unnoticed.
        LastPolledConnectivityType = reach;
        co_await Tech::Milliseconds(1000);
    }
}

}
