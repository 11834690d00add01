/*
 * Finds out how well the device is connected, in three independent ways. The reachability and
 * availability checks go from the device's own report to real requests and deliver their result
 * through a future. `IPAddressChecker` asks the web service for the public address and can compare
 * it with an expected one. `ConnectivityCalculator` sends nothing: it averages the latencies that
 * it is given and turns them into a rating.
 */
#include "logic/networking/connectivity.h"
#include "engine/core/device.h"
#include "engine/core/http.h"
#include "engine/core/settings.h"
#include "logic/data/remote/remote_data_web_request_helper.h"
#include <numeric>

namespace Logic {

using Engine::Ref;
using Tech::Coroutine;
using Tech::Future;
using Tech::New;

bool NetworkReachabilityChecker::CanReachNetwork() { return Engine::Network::Reach() != Engine::Reach::None; }

// Tests at once and then about every 250 ms until the network is there or the timer has ended.
// With 600 ms, the tests are at about 0, 250 and 500 ms; the wake-up at 750 ms finds the timer
// ended and gives false without another test.
static Tech::Routine waitForNetwork(Ref<Future<bool>> result, int milliseconds) {
    const auto timer = Tech::Timer::CreateTimerForDurationInMilliSeconds(static_cast<float>(milliseconds));
    bool isReached = NetworkReachabilityChecker::CanReachNetwork();
    while (!isReached && !timer->IsDeleted()) {
        co_await Tech::Milliseconds(250);
        isReached = !timer->IsDeleted() && NetworkReachabilityChecker::CanReachNetwork();
    }
    result->SetValue(isReached);
    // Needed if the network was found early, while the timer is still running.
    timer->Delete();
}

Ref<Future<bool>> NetworkReachabilityChecker::CanReachNetworkOverDuration(int durationInMilliSeconds) {
    const auto result = New<Future<bool>>("Future: CanReachNetworkOverDuration");
    result->EndWith(*New<Coroutine>(waitForNetwork(result, durationInMilliSeconds)));
    return result;
}

// Goes from the cheapest test to the most expensive and stops at the first one that settles the
// status.
static Tech::Routine findStatus(Ref<Future<InternetConnectivityStatus>> status, bool hasServiceFailed) {
    if (!NetworkReachabilityChecker::CanReachNetwork()) {
        // Even this result, which needs no request, comes after a frame and not during the
        // caller's call.
        co_await Tech::NextFrame();
        status->SetValue(InternetConnectivityStatus::NoConnection);
        co_return;
    }
    // After a failed request the web service is already known not to reply, so the player is
    // spared a second wait for it.
    if (!hasServiceFailed) {
        const auto own = RemoteDataWebRequestHelper::MakeGetRequestAsync("{}", "internet");
        co_await own;
        if (own->Value.Result == RemoteDataResult::Success) {
            status->SetValue(InternetConnectivityStatus::ConnectedToServer);
            co_return;
        }
    }
    Engine::HttpRequest request{"GET", Engine::Config::Get("connectivity.public_address")};
    request.TimeoutSeconds = 5; // a short timeout, because the player is waiting for a pop-up with the result
    const auto other = Engine::Http::Send(std::move(request));
    co_await other;
    status->SetValue(other.Result().Outcome == Engine::HttpOutcome::Ok ? InternetConnectivityStatus::ConnectedToPublicSite
                                                                       : InternetConnectivityStatus::ConnectedToInternet);
}

static Ref<Future<InternetConnectivityStatus>> check(bool hasServiceFailed) {
    const auto status = New<Future<InternetConnectivityStatus>>("Future: IsInternetConnectionAvailable");
    status->EndWith(*New<Coroutine>(findStatus(status, hasServiceFailed)));
    return status;
}

Ref<Future<InternetConnectivityStatus>> InternetAvailabilityChecker::IsInternetConnectionAvailable() { return check(false); }
Ref<Future<InternetConnectivityStatus>> InternetAvailabilityChecker::FindCauseOfFailedRequest() { return check(true); }

Ref<Future<std::string>> IPAddressChecker::GetIPAddress() {
    const auto address = NewFuture<std::string>("Future: GetIPAddress");
    address->EndWith(*NewCoroutine(fetch(address)));
    return address;
}

Tech::Routine IPAddressChecker::fetch(Ref<Future<std::string>> address) {
    const auto reply = RemoteDataWebRequestHelper::MakeGetRequestAsync("{}", "ipaddress");
    co_await reply;
    // Stays empty if the request fails or its JSON can't be read. The exception is caught here so
    // that the future still gets this empty text.
    std::string found;
    if (reply->Value.Result == RemoteDataResult::Success) {
        const auto read = [&found](IDeserialiser& data) { found = ReadText(data, "IPAddress"); };
        try {
            RemoteDataWebRequestHelper::HandleFromJsonResponse(reply->Value.JsonData, read);
        } catch (const std::exception& error) {
            Tech::Log::Warning(std::string("IPAddressChecker.GetIPAddress => ") + error.what());
        }
    }
    address->SetValue(found);
}

Ref<Future<bool>> IPAddressChecker::CheckPublicIPAddressIsExpected(const std::string& expectedIPAddress) {
    const auto result = NewFuture<bool>("Future: CheckPublicIPAddressIsExpected");
    result->EndWith(*NewCoroutine(compare(result, expectedIPAddress)));
    return result;
}

// `expected` is taken by value because the routine continues after the caller's string may be
// gone.
Tech::Routine IPAddressChecker::compare(Ref<Future<bool>> result, std::string expected) {
    const auto address = GetIPAddress();
    co_await address;
    // An empty address means that the request failed, so it doesn't match even an empty
    // `expected`.
    result->SetValue(!address->Value.empty() && address->Value == expected);
}

// The limits are inclusive: 70 ms is High, 71 to 175 Good, 176 to 220 OK, and 221 Low. A
// disconnection overrides the latency.
ConnectivityState ConnectivityHelper::ConnectivityFromLatency(int latencyInMilliSeconds, bool isDisconnected) {
    if (isDisconnected) return ConnectivityState::None;
    if (latencyInMilliSeconds <= LatencyInMilliSecondsForHighConnectivity) return ConnectivityState::High;
    if (latencyInMilliSeconds <= LatencyInMilliSecondsForGoodConnectivity) return ConnectivityState::Good;
    return latencyInMilliSeconds <= LatencyInMilliSecondsForOKConnectivity ? ConnectivityState::OK : ConnectivityState::Low;
}

// Writes into a ring buffer. The tenth latency raises `_samples` to 10 before the index wraps to
// 0, so the order of these lines matters; the eleventh then replaces the oldest one, and
// `_samples` stays at 10.
void ConnectivityCalculator::RegisterLatency(int latencyInMilliSeconds) {
    _latencyHistory[_nextLatencyIndex++] = latencyInMilliSeconds;
    _samples = std::max(_samples, _nextLatencyIndex);
    _nextLatencyIndex %= NumberOfLatencySamples;
    rate();
}

// Averages only the slots that are filled. Latencies of 60 and 100 ms give 80, which is Good.
// Without samples the rating is OK, or None while disconnected; in that last case the divisor of
// at least 1 prevents a division by zero. The sum has 64 bits so that large latencies can't
// overflow it.
void ConnectivityCalculator::rate() {
    const auto end = _latencyHistory.begin() + static_cast<std::ptrdiff_t>(_samples);
    const auto sum = std::accumulate(_latencyHistory.begin(), end, std::int64_t{0});
    Connectivity = _samples == 0 && !_isDisconnected
                       ? ConnectivityState::OK
                       : ConnectivityHelper::ConnectivityFromLatency(
                             static_cast<int>(sum / std::max<std::int64_t>(1, static_cast<std::int64_t>(_samples))), _isDisconnected);
}

// Latencies registered from now on are still stored, but the rating stays None until
// `SetConnected`.
void ConnectivityCalculator::SetDisconnected() {
    _isDisconnected = true;
    rate();
}

// Does nothing if the connection wasn't lost, so repeated calls keep the history. After a real
// reconnect the old latencies are dropped, and the rating is OK until the first new one arrives.
void ConnectivityCalculator::SetConnected() {
    if (!std::exchange(_isDisconnected, false)) return;
    _nextLatencyIndex = _samples = 0;
    rate();
}

}
