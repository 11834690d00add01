/*
 * Forwards analytics events, user properties and player ids to two services, and decides which of
 * them take part. `AnalyticsFactory::Create` builds the list of managers, and each manager turns
 * an event into the engine's parameter list before it calls its own engine service. The hosted
 * service receives a property in a separate call, whereas the second one gets the saved properties
 * attached to its events. The ids that the services assign arrive later, in coroutines that write
 * them to the player's save.
 */
#include "view/platform/analytics_back_ends.h"
#include "engine/core/device.h"
#include "engine/core/services.h"
#include "engine/core/services/app_services.h"
#include "logic/core/app_services_handler.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/user_properties_data_model.h"

namespace View {

using Engine::Services::Get;
using Logic::EnrichedPlayerIDsData;
using Logic::Globals;
using Tech::Log::Info;

// ---- the hosted analytics service

void HostedAnalyticsManager::LogEventWithParameters(const std::string& eventName, const AnalyticsParameters& parameters) {
    // `std::get_if` matches only the exact type, so the order of the branches doesn't matter. The
    // numbers are widened without loss: an int32 7 is sent as the int64 7, a float 0.5 as the
    // double 0.5.
    Engine::AnalyticsParameters sent;
    for (const auto& [name, value] : parameters) {
        Info("Log Event : " + eventName + " with parameter : " + name + " : " + OrvaneFramework::ToText(value));
        if (const auto* number = std::get_if<std::int32_t>(&value))
            sent.emplace_back(name, std::int64_t{*number});
        else if (const auto* large = std::get_if<std::int64_t>(&value))
            sent.emplace_back(name, *large);
        else if (const auto* real = std::get_if<float>(&value))
            sent.emplace_back(name, double{*real});
        else if (const auto* exact = std::get_if<double>(&value))
            sent.emplace_back(name, *exact);
        else
            sent.emplace_back(name, OrvaneFramework::ToText(value));
    }
    // Also sends an empty list: `LogEvent` passes no parameters, and the loop above then writes
    // nothing to the log.
    Get<Engine::HostedAnalytics>().Log(eventName, sent);
}

void HostedAnalyticsManager::SetUserProperty(const std::string& name, const std::string& property) {
    Info("SetUserProperty => SetUserProperty name : " + name + " property : " + property);
    Get<Engine::HostedAnalytics>().SetProperty(name, property);
}

/// Stores an id in the player's save. The next remote save sends it to the web service.
static Tech::Routine keepID(std::string key, Engine::Task<std::string> id) {
    co_await id;
    if (id.Error())
        Tech::Log::Error("HostedAnalyticsManager.RegisterIDs => " + key + ": " + id.Error()->Text);
    else
        Logic::Saved<Logic::PlayerDataModel>()->PlayerIDs.EnrichedIDs.AddID(key, id.Result());
}

void HostedAnalyticsManager::RegisterIDs() {
    const auto player = Logic::ThisPhone();
    // Without a player id no user is set, but both ids below are still requested. Each has its own
    // coroutine, so a failure of one doesn't hold up the other.
    if (player->HasPlayerID()) Get<Engine::HostedAnalytics>().SetUser(player->PlayerID);
    Tech::New<Tech::Coroutine>(keepID(EnrichedPlayerIDsData::FirebaseUserPseudoID, Get<Engine::HostedAnalytics>().InstanceId()));
    Tech::New<Tech::Coroutine>(keepID(EnrichedPlayerIDsData::FirebaseInstallationID, Get<Engine::AppServices>().InstallationId()));
}

// ---- the second analytics service

void SecondaryAnalyticsManager::Initialise() {
    Info("SecondaryAnalyticsManager => Initialise");
    Get<Engine::SecondAnalytics>().Start();
}

void SecondaryAnalyticsManager::LogEventWithParameters(const std::string& eventName, const AnalyticsParameters& parameters) {
    Engine::AnalyticsParameters sent;
    for (const auto& [name, value] : parameters) sent.emplace_back(name, OrvaneFramework::ToText(value));
    // A parameter of the event wins over a saved property of the same name: with the parameter
    // level = 3 and the property level = 2, only 3 is sent. The properties are read again for each
    // event, so a change shows up without `SetUserProperty`.
    for (const auto& [name, value] : Logic::Saved<Logic::UserPropertiesDataModel>()->UserProperties)
        if (!parameters.Has(name)) sent.emplace_back(name, value);
    Get<Engine::SecondAnalytics>().Log(eventName, sent);
}

static Tech::Routine keepSecondID(Engine::Task<std::string> id) {
    co_await id;
    if (id.Error()) co_return Tech::Log::Error("SecondaryAnalyticsManager.RegisterIDs => " + id.Error()->Text);
    Info("SecondaryAnalyticsManager => Registered ID");
    auto& ids = Logic::Saved<Logic::PlayerDataModel>()->PlayerIDs;
    ids.StandardIDs.AddID(Logic::StandardPlayerIDsData::ByteBrewUserID, id.Result(), true);
}

void SecondaryAnalyticsManager::RegisterIDs() { Tech::New<Tech::Coroutine>(keepSecondID(Get<Engine::SecondAnalytics>().InstanceId())); }

OrvaneFramework::AnalyticsManagers AnalyticsFactory::Create() {
    if (Engine::Device().Platform == Engine::Platform::Other) return {std::make_shared<OrvaneFramework::DummyAnalyticsManager>()};
    OrvaneFramework::AnalyticsManagers managers{std::make_shared<SecondaryAnalyticsManager>()};
    // Checked only once per call: if the app services start later, the list already returned still
    // lacks the hosted manager.
    if (Globals::AppServicesHandler->IsInitialised())
        managers.push_back(std::make_shared<HostedAnalyticsManager>());
    else
        Tech::Log::Error("AnalyticsFactory.Create => The app services did not start: their analytics can't be added");
    return managers;
}

}
