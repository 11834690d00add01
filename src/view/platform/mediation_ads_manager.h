#pragma once
#include "engine/core/services/ads.h"
#include "framework/services/ad_manager.h"
#include "logic/screens/screen_types.h"

namespace View {

/// Keeps one interstitial and one rewarded video loaded, and tells how they ended. Whoever waits for an ad that could not be shown goes on.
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
    /// No ad is requested before the player has answered the consent question, if he must be asked.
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
    /// After 2, 4, 8 and at most 64 seconds. One at a time, however often the player asks in between.
    template <class F> void retry(Retries& retries, const char* name, F again);

    std::string _interstitalAdKey, _rewardedAdKey;
    bool _isReady = false, _isAskingForConsent = false;
    bool _isLoadingRewardedVideo = false, _loaded = false, _failed = false;
    Retries _interstitialRetries, _rewardedRetries;
};

/// Paces interstitials: only where the tables allow them, after a while, past the first stadium, and never for who has paid.
class InterstitialAdsDisplayManager final : public OrvaneFramework::IInterstitalDisplayManager, Engine::Listener {
public:
    void Initialise() override;
    void Update() override;
    bool CanShowAd(OrvaneFramework::DisplayAdTypes location) const override;
    void ShowInterstial() override { _adTimer = 0; }

private:
    float _adTimer = 0; // seconds since the last one
    bool _isInitialised = false;
};

/// Which banner belongs to a screen of the menus. None is shown yet.
class RemoteMessagingManager {
public:
    std::string BannerOf(Logic::FrontEndScreenType screen) const;
};

/// Whether the social network may follow the player through other apps. Only an iPhone asks.
struct AdTrackingSettingsBridge {
    /// The network's own setting; the phone's host fills it in.
    static inline std::function<void(bool)> Setting = [](bool) { Tech::Log::Warning("This method only works on real iOS device."); };
    static void SetAdvertiserTrackingEnabled(bool enabled);
};

}
