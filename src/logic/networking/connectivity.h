#pragma once
#include "engine/core/names.h"
#include "tech/flow/flow.h"

namespace Logic {

/// Only `ConnectedToServer` counts as connected. The last two values mean a problem of the player's network, not of the web service.
enum class InternetConnectivityStatus : std::int32_t {
    ConnectedToServer = 0,     // the game's web service replies
    ConnectedToPublicSite = 1, // the web service doesn't reply, but a public site does
    ConnectedToInternet = 2,   // the device has a network, but no site replies
    NoConnection = 3,
};

namespace NetworkReachabilityChecker {
/// True if the device reports a network connection. Sends no request.
bool CanReachNetwork();
/// The future gets true as soon as the device has a network connection, or false if it still has none after `durationInMilliSeconds`.
Engine::Ref<Tech::Future<bool>> CanReachNetworkOverDuration(int durationInMilliSeconds);
}

namespace InternetAvailabilityChecker {
/// If the device has a network, sends a request to the web service and, if that fails, to a public site. The future completes even if the caller is
/// deleted. If the check throws, the result is `ConnectedToServer`.
Engine::Ref<Tech::Future<InternetConnectivityStatus>> IsInternetConnectionAvailable();
/// Call this after a failed request to the web service. Like `IsInternetConnectionAvailable`, but doesn't wait for the web service again.
Engine::Ref<Tech::Future<InternetConnectivityStatus>> FindCauseOfFailedRequest();
}

/// Asks the web service for this device's public IP address.
class IPAddressChecker : public Tech::Service {
public:
    /// The future gets an empty string if the request failed.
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
