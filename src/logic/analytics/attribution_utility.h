#pragma once
#include <cstdint>
#include <string>

namespace Logic {

/// Sends events to the attribution service, which measures advertising campaigns. Sends nothing in the partner edition, or if there is no such
/// service.
namespace AttributionUtility {
void LogTutorialComplete();
void LogLevelUnlocked(std::uint32_t levelNumber);
void SetHighestLevelUnlocked(std::uint32_t levelNumber);
/// `value`: in US dollars; sent only if above 0.
void LogAdRevenue(double value);
void LogLogin();
void LogInAppPurchase(const std::string& product);
}

}
