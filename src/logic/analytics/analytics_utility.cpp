#include "logic/analytics/analytics_utility.h"
#include "framework/services/analytics_manager.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/user_properties_data_model.h"
#include <fmt/format.h>

namespace Logic::AnalyticsUtility {

using Parameters = std::vector<std::pair<std::string, OrvaneFramework::AnalyticsValue>>;

static void send(const std::string& event, const Parameters& parameters) {
    if (!Globals::Analytics) return;
    OrvaneFramework::AnalyticsParameters ordered;
    for (const auto& [name, value] : parameters) ordered.Add(name, value);
    Globals::Analytics->LogEventWithParameters(event, ordered);
}

std::string NumberedLevelName(int levelNumber, const std::string& levelName) {
    return fmt::format("{0:02}_{1}", levelNumber, levelName);
}

void LogEarnVirtualCurrency(ConsumableType type, const std::string& itemName, std::int64_t value, const std::string& placement) {
    const auto balance = Globals::ConsumablesManager ? Globals::ConsumablesManager->GetConsumableAmount(type) : value;
    send("earn_virtual_currency", {{"virtual_currency_name", Engine::NameOf(type)},
                                   {"item_name", itemName},
                                   {"placement", placement},
                                   {"value", value},
                                   {"balance_pre_transaction", balance - value},
                                   {"balance_post_transaction", balance}});
}

void LogEarnVirtualCurrency(ConsumableType type, CurrencyEarnType earnType, std::int64_t amount, const std::string& placement) {
    LogEarnVirtualCurrency(type, Engine::NameOf(earnType), amount, placement);
}

void LogSpendVirtualCurrency(ConsumableType type, const std::string& itemName, std::int64_t value) {
    const auto balance = Globals::ConsumablesManager->GetConsumableAmount(type);
    send("spend_virtual_currency", {{"virtual_currency_name", Engine::NameOf(type)},
                                    {"item_name", itemName},
                                    {"value", value},
                                    {"balance_pre_transaction", balance + value},
                                    {"balance_post_transaction", balance}});
}

void LogSpendVirtualCurrency(ConsumableType type, CurrencyBurnType burnType, std::int64_t amount) {
    LogSpendVirtualCurrency(type, Engine::NameOf(burnType), amount);
}

void LogEarnCards(std::int64_t cardID, const std::string& itemName, std::int64_t value, const std::string& placement) {
    send("earn_virtual_currency", {{"virtual_currency_name", std::string("Cards")},
                                   {"card_id", cardID},
                                   {"item_name", itemName},
                                   {"placement", placement},
                                   {"value", value}});
}

void LogSpendCards(std::int64_t cardID, CurrencyBurnType burnType, std::int64_t value) {
    send("spend_virtual_currency",
         {{"virtual_currency_name", std::string("Cards")}, {"card_id", cardID}, {"item_name", Engine::NameOf(burnType)}, {"value", value}});
}

void LogTimeSaved(float value, float preBalance, float postBalance, const std::string& placement) {
    send("earn_virtual_currency", {{"virtual_currency_name", std::string("Time")},
                                   {"placement", placement},
                                   {"value", value},
                                   {"balance_pre_transaction", preBalance},
                                   {"balance_post_transaction", postBalance}});
}

void LogOnboardingStage(const std::string& stageName) {
    send("onboarding_stage", {{"stage_name", stageName}});
}

void LogTutorialBegin() {
    if (Globals::Analytics) Globals::Analytics->LogEvent("tutorial_begin");
}

void LogLevelUnlocked(int levelNumber, const std::string& levelName) {
    const auto name = NumberedLevelName(levelNumber, levelName);
    send("level_up", {{"level_name", name}, {"level", std::int64_t{levelNumber}}});
    SetUserProperty("highest_level_unlocked", name);
}

void LogLevelEnd(int levelNumber, const std::string& levelName) {
    send("level_end", {{"level_name", NumberedLevelName(levelNumber, levelName)}, {"level", std::int64_t{levelNumber}}});
}

void LogCampaignRunsAdded(int eventID, int runsAdded, int totalCampaignRuns, const std::string& rewardUnlocked) {
    Parameters parameters{{"event_id", eventID}, {"runs_added", runsAdded}, {"total_runs", totalCampaignRuns}};
    if (!rewardUnlocked.empty()) parameters.emplace_back("reward_unlocked", rewardUnlocked);
    send("runchaser_runs_added", parameters);
}

void SetUserProperty(const std::string& key, const std::string& value) {
    Globals::RemotePlayerData->GetDataModel<UserPropertiesDataModel>()->AddUserProperty(key, value);
    if (Globals::Analytics) Globals::Analytics->SetUserProperty(key, value);
}

}
