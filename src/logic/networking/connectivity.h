#pragma once
#include "engine/core/names.h"
#include "tech/flow/flow.h"

namespace Logic {

/// Only the first counts as connected. Of the others the last two are the player's trouble, not ours.
enum class InternetConnectivityStatus : std::int32_t {
    ConnectedToServer = 0,     // the game's web service answers
    ConnectedToPublicSite = 1, // only other sites do
    ConnectedToInternet = 2,   // a network that leads nowhere
    NoConnection = 3,
};

namespace NetworkReachabilityChecker {
/// What the device itself says; costs nothing.
bool CanReachNetwork();
/// True as soon as it can, false when it couldn't all the time.
Engine::Ref<Tech::Future<bool>> CanReachNetworkOverDuration(int durationInMilliSeconds);
}

namespace InternetAvailabilityChecker {
/// At most two requests. Arrives also when whoever asked is gone. What can't be found out counts as connected.
Engine::Ref<Tech::Future<InternetConnectivityStatus>> IsInternetConnectionAvailable();
}

/// This device's public address, as the web service sees it.
class IPAddressChecker : public Tech::Service {
public:
    /// Empty when it can't be had.
    Engine::Ref<Tech::Future<std::string>> GetIPAddress();
    Engine::Ref<Tech::Future<bool>> CheckPublicIPAddressIsExpected(const std::string& expectedIPAddress);

private:
    Tech::Routine fetch(Engine::Ref<Tech::Future<std::string>> address);
    Tech::Routine compare(Engine::Ref<Tech::Future<bool>> result, std::string expected);
};

enum class ConnectivityState : std::int16_t { None = 0, Low = 1, OK = 2, Good = 3, High = 4 };

namespace ConnectivityHelper {
inline constexpr int LatencyInMilliSecondsForHighConnectivity = 70, LatencyInMilliSecondsForGoodConnectivity = 175,
                     LatencyInMilliSecondsForOKConnectivity = 220;
ConnectivityState ConnectivityFromLatency(int latencyInMilliSeconds, bool isDisconnected);
}

/// Rates a connection by its last ten latencies.
class ConnectivityCalculator {
public:
    static constexpr std::size_t NumberOfLatencySamples = 10;

    ConnectivityState Connectivity = ConnectivityState::OK;
    void RegisterLatency(int latencyInMilliSeconds);
    void SetConnected();
    void SetDisconnected();

private:
    void rate();
    bool _isDisconnected = false;
    std::size_t _nextLatencyIndex = 0, _samples = 0;
    std::array<int, NumberOfLatencySamples> _latencyHistory{};
};

}

NAMES_OF(Logic::InternetConnectivityStatus, ConnectedToServer, ConnectedToPublicSite, ConnectedToInternet, NoConnection);
