/*
 * Passes a few milestones, ad revenue and purchases to the attribution service, all through
 * `tell`, which drops the call in the Kesu build or when no service is registered.
 */
#include "logic/analytics/attribution_utility.h"
#include "engine/core/services.h"
#include "engine/core/services/analytics.h"
#include "logic/core/build_info.h"
#include "tech/general/tell.h"

namespace Logic::AttributionUtility {

template <class F> static void tell(F what) {
    // The build is checked first, so in that build the service isn't even looked up.
    if (!BuildInfo::IsKesuBuild() && Engine::Services::Has<Engine::Attribution>())
        Tech::Tell([&] { what(Engine::Services::Get<Engine::Attribution>()); });
}

void LogTutorialComplete() {
    tell([](auto& service) { service.Log("sng_tutorial_complete", {}); });
}
void LogLevelUnlocked(std::uint32_t levelNumber) {
    tell([=](auto& service) { service.Log("sng_level_achieved", {{"sng_attr_level", std::int64_t{levelNumber}}}); });
    // Replaces the global value with this level, without comparing it with an earlier one.
    SetHighestLevelUnlocked(levelNumber);
}
void SetHighestLevelUnlocked(std::uint32_t levelNumber) {
    tell([=](auto& service) { service.SetGlobal("highest_level_unlocked", std::to_string(levelNumber), true); });
}
void LogAdRevenue(double value) {
    if (value > 0) tell([=](auto& service) { service.LogAdRevenue("Applovin", "USD", value); });
}
void LogLogin() {
    tell([](auto& service) { service.Log("sng_login", {}); });
}
void LogInAppPurchase(const std::string& product) {
    tell([&](auto& service) { service.LogPurchase(product); });
}

}
