#pragma once
#include "logic/analytics/analytics_types.h"
#include <string>

namespace Logic {

enum class ConsumableType : std::int32_t;

/// The one place that names events, their values and their order. Balances are read after the caller changed them.
namespace AnalyticsUtility {
/// "03_Harbour"
std::string NumberedLevelName(int levelNumber, const std::string& levelName);

void LogEarnVirtualCurrency(ConsumableType type, const std::string& itemName, std::int64_t value, const std::string& placement);
void LogEarnVirtualCurrency(ConsumableType type, CurrencyEarnType earnType, std::int64_t amount, const std::string& placement = "");
void LogSpendVirtualCurrency(ConsumableType type, const std::string& itemName, std::int64_t value);
void LogSpendVirtualCurrency(ConsumableType type, CurrencyBurnType burnType, std::int64_t amount);
void LogEarnCards(std::int64_t cardID, const std::string& itemName, std::int64_t value, const std::string& placement);
void LogSpendCards(std::int64_t cardID, CurrencyBurnType burnType, std::int64_t value);
/// Minutes.
void LogTimeSaved(float value, float preBalance, float postBalance, const std::string& placement);
void LogOnboardingStage(const std::string& stageName);
void LogTutorialBegin();
void LogLevelUnlocked(int levelNumber, const std::string& levelName);
void LogLevelEnd(int levelNumber, const std::string& levelName);
/// The reward is left out when empty.
void LogCampaignRunsAdded(int eventID, int runsAdded, int totalCampaignRuns, const std::string& rewardUnlocked);

/// Kept in the player's save, then told to the services.
void SetUserProperty(const std::string& key, const std::string& value);
}

}
