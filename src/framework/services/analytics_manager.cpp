#include "framework/services/analytics_manager.h"
#include "engine/core/text.h"
#include "tech/general/log.h"

namespace OrvaneFramework {

using Tech::Log::Error;
using Tech::Log::Info;

std::string ToText(const AnalyticsValue& value) {
    return std::visit(
        [](const auto& one) -> std::string {
            using T = std::decay_t<decltype(one)>;
            // `if constexpr` compiles only the branch that fits the type; `std::to_string`
            // wouldn't accept a string. The bool branch must precede the last one, which would
            // turn true into "1" instead of "True".
            if constexpr (std::is_same_v<T, std::string>)
                return one;
            else if constexpr (std::is_same_v<T, bool>)
                return one ? "True" : "False";
            else if constexpr (std::is_floating_point_v<T>)
                return Engine::ToText(one);
            else
                return std::to_string(one);
        },
        value);
}

// ---- all services

void AnalyticsManager::Initialise() {
    for (const auto& manager : AnalyticsManagers) manager->Initialise();
    // Set after the loop: if a service throws while it starts, `send` keeps dropping events.
    _isInitialised = true;
}
void AnalyticsManager::FirstRunInitialisation() {
    for (const auto& manager : AnalyticsManagers) manager->FirstRunInitialisation();
}
void AnalyticsManager::RegisterIDs() {
    for (const auto& manager : AnalyticsManagers) manager->RegisterIDs();
}
void AnalyticsManager::SetUserProperty(const std::string& name, const std::string& property) {
    for (const auto& manager : AnalyticsManagers) manager->SetUserProperty(name, property);
}

// Takes the name by value, because it is edited here: "Match Won" reaches each service as
// "MatchWon".
template <class F> void AnalyticsManager::send(std::string eventName, F tell) {
    if (!_isInitialised) return Tech::Log::Warning("Analytics not Initialised");
    std::erase(eventName, ' ');
    for (const auto& manager : AnalyticsManagers) tell(*manager, eventName);
}
void AnalyticsManager::LogEvent(const std::string& eventName) {
    send(eventName, [](IAnalyticsManager& manager, const std::string& name) { manager.LogEvent(name); });
}
void AnalyticsManager::LogEventWithParameters(const std::string& eventName, const AnalyticsParameters& parameters) {
    send(eventName, [&](IAnalyticsManager& manager, const std::string& name) { manager.LogEventWithParameters(name, parameters); });
}
void AnalyticsManager::LogEventWithData(const IAnalyticsEventData& data) {
    for (const auto& manager : AnalyticsManagers)
        if (manager->AnalyticManagerID() != AnalyticManagerType::Hosted) manager->LogEventWithData(data);
}

// ---- stand-in for an analytics service

static constexpr const char* Filter = "Analytics";

// The parameter is an unsigned char because `std::isspace` is undefined for negative values, which
// the bytes of non-ASCII letters can have as plain char.
static bool hasSpace(const std::string& text) {
    return std::any_of(text.begin(), text.end(), [](unsigned char letter) { return std::isspace(letter); });
}

void DummyAnalyticsManager::Initialise() {
    // `std::exchange` returns the old flag, so repeated calls log the message once.
    if (!std::exchange(_hasLoggedInitialisation, true)) Info("Successfully Initialised", Filter);
}
void DummyAnalyticsManager::LogEvent(const std::string& eventName) {
    if (hasSpace(eventName)) Error("Event name : " + eventName + " has a space in it!", Filter);
    Info("DummyAnalyticsManager => LogEvent. EventName = " + eventName, Filter);
}
void DummyAnalyticsManager::LogEventWithParameters(const std::string& eventName, const AnalyticsParameters& parameters) {
    std::string all;
    for (const auto& [key, value] : parameters) {
        const std::string text = ToText(value);
        if (hasSpace(key)) Error("Parameter : " + key + " has a space in it!", Filter);
        if (Engine::FirstCharacters(key, 40) != key) Error("DummyAnalyticsManager=> Paramter name : " + key + " exceeds 40 characters!", Filter);
        // The length limit applies to string values only. The parameter is still added to `all`
        // after an error.
        if (std::holds_alternative<std::string>(value) && Engine::FirstCharacters(text, 100) != text)
            Error("DummyAnalyticsManager=> Paramter value : " + text + " exceeds 100 characters!", Filter);
        // Each entry ends with a comma, also the last one: "[runs: 6],[won: True],".
        all += "[" + key + ": " + text + "],";
    }
    Info("DummyAnalyticsManager => LogEventWithParameters. EventName = " + eventName + ", Parameters = " + all, Filter);
}
void DummyAnalyticsManager::LogEventWithData(const IAnalyticsEventData& data) {
    Info("DummyAnalyticsManager => LogEventWithData : Name : " + data.Name + " Type : " + data.Type, Filter);
}
void DummyAnalyticsManager::SetUserProperty(const std::string& name, const std::string& property) {
    Info("DummyAnalyticsManager => SetUserProperty property : " + name + " value : " + property, Filter);
}
void DummyAnalyticsManager::RegisterIDs() { Info("DummyAnalyticsManager => SetInstanceID", Filter); }

}
