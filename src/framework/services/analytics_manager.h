#pragma once
#include "engine/core/event.h"
#include "engine/core/names.h"
#include "engine/core/ordered_map.h"
#include <cstdint>
#include <string>
#include <variant>

namespace OrvaneFramework {

/// Value of a parameter. The hosted service receives signed integers, floats and doubles as numbers, and all other types as texts.
using AnalyticsValue = std::variant<std::string, std::int32_t, std::int64_t, std::uint32_t, bool, float, double>;
using AnalyticsParameters = Engine::OrderedMap<std::string, AnalyticsValue>;

enum class AnalyticManagerType : std::int32_t { Dummy = 0, Hosted = 1, Attribution = 2, Secondary = 3 };

struct IAnalyticsEventData {
    std::string Type, Name;
};

/// Interface to an analytics service.
struct IAnalyticsManager {
    virtual ~IAnalyticsManager() = default;
    virtual AnalyticManagerType AnalyticManagerID() const = 0;
    virtual void Initialise() = 0;
    /// Called when the player's data is created on this device: at the first launch, and after an account deletion.
    virtual void FirstRunInitialisation() = 0;
    virtual void LogEvent(const std::string& eventName) = 0;
    virtual void LogEventWithParameters(const std::string& eventName, const AnalyticsParameters& parameters) = 0;
    virtual void LogEventWithData(const IAnalyticsEventData& data) = 0;
    virtual void SetUserProperty(const std::string& name, const std::string& property) = 0;
    virtual void RegisterIDs() = 0;
};

using AnalyticsManagers = std::vector<Engine::Ref<IAnalyticsManager>>;
struct IAnalyticsFactory {
    virtual ~IAnalyticsFactory() = default;
    virtual AnalyticsManagers Create() = 0;
};

/// Returns the text itself, "True" or "False", or a decimal number.
std::string ToText(const AnalyticsValue& value);

/// Sends each event to all services, in order. Only `LogEventWithData` omits the hosted service.
class AnalyticsManager final : public IAnalyticsManager {
public:
    explicit AnalyticsManager(OrvaneFramework::AnalyticsManagers analyticsManagers) : AnalyticsManagers(std::move(analyticsManagers)) {}

    const OrvaneFramework::AnalyticsManagers AnalyticsManagers;

    AnalyticManagerType AnalyticManagerID() const override { return AnalyticManagerType::Dummy; }
    /// `LogEvent` and `LogEventWithParameters` drop all events before this call.
    void Initialise() override;
    void FirstRunInitialisation() override;
    void LogEvent(const std::string& eventName) override;
    void LogEventWithParameters(const std::string& eventName, const AnalyticsParameters& parameters) override;
    void LogEventWithData(const IAnalyticsEventData& data) override;
    void SetUserProperty(const std::string& name, const std::string& property) override;
    void RegisterIDs() override;

private:
    template <class F> void send(std::string eventName, F tell);
    bool _isInitialised = false;
};

/// Logs all events, and reports invalid names and parameters, but sends nothing.
class DummyAnalyticsManager final : public IAnalyticsManager {
public:
    AnalyticManagerType AnalyticManagerID() const override { return AnalyticManagerType::Dummy; }
    void Initialise() override;
    void FirstRunInitialisation() override {}
    void LogEvent(const std::string& eventName) override;
    void LogEventWithParameters(const std::string& eventName, const AnalyticsParameters& parameters) override;
    void LogEventWithData(const IAnalyticsEventData& data) override;
    void SetUserProperty(const std::string& name, const std::string& property) override;
    void RegisterIDs() override;

private:
    bool _hasLoggedInitialisation = false;
};

}

NAMES_OF(OrvaneFramework::AnalyticManagerType, Dummy, Hosted, Attribution, Secondary);
