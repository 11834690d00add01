#pragma once
#include "engine/core/services/ads.h"
#include "framework/services/ad_manager.h"
#include "logic/screens/screen_types.h"

namespace View {

/// Keeps a rewarded video loaded, and an interstitial ad if the game's tables enable such ads. Raises an event when an ad has ended, or when it can't
/// be shown, so that the caller continues.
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
    /// Called when ads may be requested: when the ad network is ready and, if the player must be asked for his consent, after his reply.
    void loadFirstAds();
    void notice(const Engine::AdNotice& notice);
    void interstitial(const Engine::AdNotice& notice);
    void rewarded(const Engine::AdNotice& notice);
    Tech::Routine load(Engine::Ref<Tech::Future<bool>> future);
    Tech::Routine loadAfterOther(Engine::Ref<Tech::Future<bool>> future);
    struct Retries {
        int Attempt = 0;
        Tech::Link<Tech::Timer> Next;
        Tech::Link<Tech::Timer> Silence; // runs until the network has replied to the last request
    };
    /// Requests an ad. If the network hasn't replied after 60 s, the request counts as failed.
    void request(const std::string& unit, Retries& retries);
    /// Calls `again` after a delay: 2 s after the first failure, then 4 s, 8 s and so on, at most 64 s. Only one retry is scheduled at a time, even
    /// if more ads are requested.
    template <class F> void retry(Retries& retries, const char* name, F again);

    std::string _interstitialAdKey, _rewardedAdKey;
    bool _isReady = false, _isAskingForConsent = false, _isLoadingRewardedVideo = false;
    std::optional<bool> _hasLoadedVideo; // result of the last request for a rewarded video; nullopt: no reply yet
    Retries _interstitialRetries, _rewardedRetries;
};

/// Limits interstitial ads. They are shown only at moments that the game's tables allow, with a minimum time between two ads, and only to players who
/// have unlocked the second stadium. A purchase can disable them.
class InterstitialAdsDisplayManager final : public OrvaneFramework::IInterstitalDisplayManager, Engine::Listener {
public:
    void Initialise() override;
    void Update() override;
    bool CanShowAd(OrvaneFramework::DisplayAdTypes location) const override;
    void ShowInterstial() override { _adTimer = 0; }

private:
    // seconds since `Initialise` or the last interstitial ad; with `InterstitialBackgroundReset`, also restarts when the app returns from the
    // background
    float _adTimer = 0;
};

/// Returns the id of a menu screen's banner. No banner is shown yet.
class RemoteMessagingManager {
public:
    std::string BannerOf(Logic::FrontEndScreenType screen) const;
};

/// Sets whether the social network may track the player across apps. iPhones require this setting. Not used yet.
struct AdTrackingSettingsBridge {
    /// The social network's function for this setting. The host program for iPhones must set this function.
    static inline std::function<void(bool)> Setting = [](bool) { Tech::Log::Warning("This method only works on real iOS device."); };
    static void SetAdvertiserTrackingEnabled(bool enabled);
};

}
