#pragma once
#include "engine/core/services/ads.h"
#include "framework/services/ad_manager.h"
#include "logic/screens/screen_types.h"

namespace View {

/// Keeps an interstitial and a rewarded video loaded, and reports the end of each ad. An ad that can't be shown also counts as ended, so that its
/// caller continues.
class MediationAdsManager final : public Tech::Service, public OrvaneFramework::IAdsHandler {
public:
    MediationAdsManager() : Service("MediationAdsManager") {}

    void Initialise() override;
    bool IsReady() const override { return _isReady; }
    bool IsAskingForConsent() const override { return _isAskingForConsent; }
    Engine::Ref<Tech::Future<bool>> LoadRewardedAd(const std::string& placement) override;
    void ShowRewardedAd(const std::string& placement) override;
    void ShowInterstital(const std::string& placementID) override;
    void RequestInterstital(const std::string&) override;
    bool HasInterstitalLoaded(const std::string&) const override;
    void ShowDebugging() override;

private:
    void ready(bool consentApplies);
    /// Called when ads may be requested: after the player has answered the consent question, if he must be asked.
    void loadFirstAds();
    void notice(const Engine::AdNotice& notice);
    void interstitial(const Engine::AdNotice& notice);
    void rewarded(const Engine::AdNotice& notice);
    Tech::Routine load(Engine::Ref<Tech::Future<bool>> future);
    Tech::Routine loadAfterOther(Engine::Ref<Tech::Future<bool>> future);
    struct Retries {
        int Attempt = 0;
        Tech::Link<Tech::Timer> Next;
    };
    /// Calls `again` after 2 s, then after 4, 8 and at most 64 s. Only one retry is scheduled at a time, even if the player requests more ads.
    template <class F> void retry(Retries& retries, const char* name, F again);

    std::string _interstitalAdKey, _rewardedAdKey;
    bool _isReady = false, _isAskingForConsent = false;
    bool _isLoadingRewardedVideo = false, _loaded = false, _failed = false;
    Retries _interstitialRetries, _rewardedRetries;
};

/// Limits interstitials: only in places that the tables allow, with a minimum time between them, from the second stadium on, and never after a
/// purchase that disables ads.
class InterstitialAdsDisplayManager final : public OrvaneFramework::IInterstitalDisplayManager, Engine::Listener {
public:
    void Initialise() override;
    void Update() override;
    bool CanShowAd(OrvaneFramework::DisplayAdTypes location) const override;
    void ShowInterstial() override { _adTimer = 0; }

private:
    float _adTimer = 0; // seconds since the last interstitial or reset
    bool _isInitialised = false;
};

/// Returns the id of a menu screen's banner. No banner is shown yet.
class RemoteMessagingManager {
public:
    std::string BannerOf(Logic::FrontEndScreenType screen) const;
};

/// Controls whether the social network may track the player across apps, as iPhones require. Not used yet.
struct AdTrackingSettingsBridge {
    /// The network's function. An iPhone's host program must set it.
    static inline std::function<void(bool)> Setting = [](bool) { Tech::Log::Warning("This method only works on real iOS device."); };
    static void SetAdvertiserTrackingEnabled(bool enabled);
};

}
