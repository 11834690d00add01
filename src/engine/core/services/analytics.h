#pragma once
#include "engine/core/task.h"
#include <variant>
#include <vector>

namespace Engine {

/// The parameters of an event, in the given order.
using AnalyticsParameters = std::vector<std::pair<std::string, std::variant<std::string, std::int64_t, double>>>;

/// These functions shouldn't throw. Exceptions of `Log` are reported, but those of `Start` and `SetUser` stop the caller.
class Analytics {
public:
    virtual ~Analytics() = default;
    virtual void Start() = 0;
    virtual void Log(const std::string& event, const AnalyticsParameters& parameters) = 0;
    virtual void SetProperty(const std::string& name, const std::string& text) = 0;
    virtual void SetUser(const std::string& id) = 0;
    virtual Task<std::string> InstanceId() = 0;
    virtual void TrackPurchase(const std::string& store, const std::string& currency, double price, const std::string& product,
                               const std::string& title) = 0;
};

/// The two analytics services. `SecondAnalytics` accepts only texts. `Start` and `TrackPurchase` are called only for `SecondAnalytics`, so a
/// `HostedAnalytics` must start in its constructor.
///
/// The first events are sent before the ad network asks the player for his consent. A service that needs consent must keep its events until
/// `Ads::Ready` reports that the law requires none, or until `Ads::HasConsent` returns true.
class HostedAnalytics : public Analytics {};
class SecondAnalytics : public Analytics {};

/// Finds out through which advertisement the player came to the game. Standard edition only. In builds with such a service, a component in the
/// template AttributionSDKObjectVariant starts it.
class Attribution {
public:
    virtual ~Attribution() = default;
    virtual void Log(const std::string& event, const AnalyticsParameters& attributes) = 0;
    virtual void SetGlobal(const std::string& name, const std::string& text, bool replace) = 0;
    virtual void LogAdRevenue(const std::string& network, const std::string& currency, double value) = 0;
    virtual void LogPurchase(const std::string& product) = 0;
};

}
