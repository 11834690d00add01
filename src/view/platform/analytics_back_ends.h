#pragma once
#include "engine/core/services/analytics.h"
#include "framework/services/analytics_manager.h"

namespace View {

using OrvaneFramework::AnalyticManagerType;
using OrvaneFramework::AnalyticsParameters;

/// Sends events to the hosted analytics service: signed numbers as numbers, all other values as text.
class HostedAnalyticsManager final : public OrvaneFramework::IAnalyticsManager {
public:
    AnalyticManagerType AnalyticManagerID() const override { return AnalyticManagerType::Hosted; }
    void Initialise() override {}
    void FirstRunInitialisation() override {}
    void LogEvent(const std::string& eventName) override { LogEventWithParameters(eventName, {}); }
    void LogEventWithParameters(const std::string& eventName, const AnalyticsParameters& parameters) override;
    void LogEventWithData(const OrvaneFramework::IAnalyticsEventData&) override {}
    void SetUserProperty(const std::string& name, const std::string& property) override;
    void RegisterIDs() override;
};

/// Sends events to the second analytics service. All values are sent as text, and each event contains all properties of the player.
class SecondaryAnalyticsManager final : public OrvaneFramework::IAnalyticsManager {
public:
    AnalyticManagerType AnalyticManagerID() const override { return AnalyticManagerType::Secondary; }
    void Initialise() override;
    void FirstRunInitialisation() override {}
    void LogEvent(const std::string& eventName) override { LogEventWithParameters(eventName, {}); }
    void LogEventWithParameters(const std::string& eventName, const AnalyticsParameters& parameters) override;
    void LogEventWithData(const OrvaneFramework::IAnalyticsEventData&) override {}
    void SetUserProperty(const std::string&, const std::string&) override {}
    void RegisterIDs() override;
};

struct AnalyticsFactory final : OrvaneFramework::IAnalyticsFactory {
    /// On platforms other than phones, events are only written to the log.
    OrvaneFramework::AnalyticsManagers Create() override;
};

}
