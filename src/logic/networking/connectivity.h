#pragma once
#include "engine/core/names.h"
#include "tech/flow/flow.h"

namespace Logic {

/// Only `ConnectedToServer` counts as connected. The last two are problems of the player's network, not of the web service.
enum class InternetConnectivityStatus : std::int32_t {
    ConnectedToServer = 0,     // the game's web service answers
    ConnectedToPublicSite = 1, // only other sites answer
    ConnectedToInternet = 2,   // a network without access to the internet
    NoConnection = 3,
};

namespace NetworkReachabilityChecker {
/// The network status reported by the device. Sends no request.
bool CanReachNetwork();
/// True as soon as the network can be reached; false if that doesn't happen in this time.
Engine::Ref<Tech::Future<bool>> CanReachNetworkOverDuration(int durationInMilliSeconds);
}

namespace InternetAvailabilityChecker {
/// Sends at most two requests. The future completes even if the caller is deleted. If the check itself fails, it counts as connected.
Engine::Ref<Tech::Future<InternetConnectivityStatus>> IsInternetConnectionAvailable();
}

/// This device's public address, as the web service sees it.
class IPAddressChecker : public Tech::Service {
public:
    /// Empty if the request failed.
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
