#pragma once
#include <cstdint>
#include <string>

namespace Logic {

/// Tells who brought the player what became of him. The partner edition tells nothing.
namespace AttributionUtility {
void LogTutorialComplete();
void LogLevelUnlocked(std::uint32_t levelNumber);
void SetHighestLevelUnlocked(std::uint32_t levelNumber);
/// US dollars; nothing for none.
void LogAdRevenue(double value);
void LogLogin();
void LogInAppPurchase(const std::string& product);
}

}
