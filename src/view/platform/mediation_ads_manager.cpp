/*
 * Loads and shows ads, and decides when an interstitial may appear. After `Initialise`, the
 * network reports `ready`; once consent is settled, `loadFirstAds` opens the gate `_isReady` and
 * requests the first ads. Replies come back through `notice`, which passes them to `interstitial`
 * or `rewarded`; failures go to `retry`, and the end of an ad leads to the next request. For
 * rewarded videos, the notices and the coroutine `load` communicate through `_hasLoadedVideo`, and
 * `_isLoadingRewardedVideo` ensures that callers share one load.
 */
#include "view/platform/mediation_ads_manager.h"
#include "engine/core/app.h"
#include "engine/core/services.h"
#include "engine/core/settings.h"
#include "engine/core/text.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/build_info.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/meta/meta_data.h"
#include "view/core/game_globals.h"

namespace View {

using Engine::AdNotice;
using Engine::Ref;
using Logic::BuildInfo::IsKesuBuild;
using Logic::BuildInfo::IsSubmissionBuild;
using Tech::Log::Info;

static Engine::Ads& ads() { return Engine::Services::Get<Engine::Ads>(); }
// The tables must be loaded before the ad network becomes ready, because `Instance` is
// dereferenced without a test.
static const Logic::AdvertisingConstant& constants() { return *Logic::MetaData::Instance->AdvertisingConstantData; }

void MediationAdsManager::Initialise() {
    Info("MediationAdsManager => Initialise");
    // Part of the settings' keys: a standard build for the store reads
    // "ads.standard.store.interstitial", for example.
    const std::string build = std::string(IsKesuBuild() ? "partner" : "standard") + (IsSubmissionBuild() ? ".store" : ".development");
    _interstitialAdKey = Engine::Config::Get("ads." + build + ".interstitial");
    _rewardedAdKey = Engine::Config::Get("ads." + build + ".rewarded");
    // The listeners are registered before `Start`, so that no early event is lost.
    On(ads().Notice, &MediationAdsManager::notice);
    On(ads().Ready, &MediationAdsManager::ready);
    // Only the closing of the window matters here: ads are requested whatever the player has
    // replied.
    On(ads().ConsentClosed, [this] {
        _isAskingForConsent = false;
        loadFirstAds();
    });
    // The partner's key is used only in the partner's store build. Its development build starts
    // with the standard key, but has its own ad units.
    ads().Start(Engine::Config::Get(IsKesuBuild() && IsSubmissionBuild() ? "ads.partner.key" : "ads.standard.key"));
}

void MediationAdsManager::ready(bool consentApplies) {
    _isAskingForConsent = consentApplies && !ads().HasConsent();
    Info("MediationAdsManager => The ad network is ready");
    if (_isAskingForConsent) ads().ShowConsent();
    else loadFirstAds();
    Logic::Saved<Logic::PlayerDataModel>()->FlagPrivacyConsentShown(); // agreed: sets the date even if the player wasn't asked
}

void MediationAdsManager::loadFirstAds() {
    // Must be set before the requests below: `RequestInterstital` does nothing without it, and
    // `load` waits for it.
    _isReady = true;
    // It is agreed that `InterstitialBackgroundReset` also loads an ad, although it only restarts the timer between two ads.
    if (constants().InterstitialAfterMatch || constants().InterstitialBackgroundReset || constants().InterstitialDuringMenus) RequestInterstital("");
    if (!_isLoadingRewardedVideo) LoadRewardedAd(""); // if a video is already loading, the player has requested it
}

void MediationAdsManager::request(const std::string& unit, Retries& retries) {
    constexpr float LongestSilence = 60;
    if (retries.Silence) retries.Silence->Delete();
    const auto silence = NewTimerInSeconds(LongestSilence, "No reply to the request for an ad");
    retries.Silence = silence;
    // Started before `Load`, so that even an immediate reply finds the timer and stops it. Silence
    // is reported as an ordinary failure, and thus leads to a retry and ends a waiting `load`.
    On(silence->Elapsed, [this, unit] { notice({AdNotice::Type::LoadFailed, unit, "The ad network hasn't replied"}); });
    ads().Load(unit);
}

template <class F> void MediationAdsManager::retry(Retries& retries, const char* name, F again) {
    if (retries.Next) return; // a retry is already scheduled, and another ad was requested meanwhile, which has failed, too
    // `Attempt` is raised first, so the first failure gives 1 << 1 = 2 s; from the sixth on, the
    // limit gives 1 << 6 = 64 s. Failures while a retry is scheduled return above and don't
    // lengthen the delay. A loaded ad resets the count.
    const auto timer = NewTimerInSeconds(static_cast<float>(1 << std::min(6, ++retries.Attempt)), name);
    retries.Next = timer;
    On(timer->Elapsed, again);
}

void MediationAdsManager::notice(const AdNotice& notice) {
    // Handled before the units are compared, so income is logged for any ad unit.
    if (notice.Kind == AdNotice::Type::Paid)
        return Logic::AnalyticsUtility::LogAdImpression(notice.Network, notice.Unit, notice.Format, notice.Value, notice.Placement);
    const bool isReply = notice.Kind == AdNotice::Type::Loaded || notice.Kind == AdNotice::Type::LoadFailed;
    const bool isInterstitial = notice.Unit == _interstitialAdKey;
    if (!isInterstitial && notice.Unit != _rewardedAdKey) return;
    const auto& silence = (isInterstitial ? _interstitialRetries : _rewardedRetries).Silence;
    // Other notices, such as the closing of an ad, say nothing about the running request, so its
    // timer goes on.
    if (isReply && silence) silence->Delete();
    isInterstitial ? interstitial(notice) : rewarded(notice);
}

void MediationAdsManager::interstitial(const AdNotice& notice) {
    switch (notice.Kind) {
    case AdNotice::Type::Loaded: _interstitialRetries.Attempt = 0; return;
    case AdNotice::Type::LoadFailed:
        return retry(_interstitialRetries, "Interstitial Retry Timer", [this] { RequestInterstital(""); });
    case AdNotice::Type::Hidden:
    case AdNotice::Type::DisplayFailed: // treated like the end of the ad, because the caller waits for this event
        InterstialFinished.Raise();
        return RequestInterstital("");
    default: return;
    }
}

void MediationAdsManager::rewarded(const AdNotice& notice) {
    switch (notice.Kind) {
    case AdNotice::Type::Loaded:
        _rewardedRetries.Attempt = 0;
        _hasLoadedVideo = true;
        return;
    case AdNotice::Type::LoadFailed:
        Tech::Log::Error("MediationAdsManager => " + notice.Text);
        // Ends the waiting `load` with false. Its caller isn't kept waiting for the retry, which
        // starts a load of its own later.
        _hasLoadedVideo = false;
        return retry(_rewardedRetries, "Rewarded Ad Retry Timer", [this] { LoadRewardedAd("Reloaded"); });
    // The only sign that the player has earned the reward: the closing event is also raised for a
    // video that couldn't be shown.
    case AdNotice::Type::Rewarded: return OnSuccessfulRewardedVideoShow.Raise();
    case AdNotice::Type::Hidden:
    case AdNotice::Type::DisplayFailed:
        Engine::App::Guard([this] { LoadRewardedAd("Reloaded"); }); // an error must not prevent the event below, for which the caller waits
        return OnRewardedVideoClosed.Raise();
    default: return;
    }
}

// Ends at once if a video is ready, waits if another call is loading one, and otherwise starts a
// load. The placement has no influence.
Ref<Tech::Future<bool>> MediationAdsManager::LoadRewardedAd(const std::string&) {
    const auto future = NewFuture<bool>("Future: LoadRewardedAd");
    if (ads().IsReady(_rewardedAdKey)) {
        future->SetValue(true);
    } else if (_isLoadingRewardedVideo) {
        future->EndWith(*NewCoroutine(loadAfterOther(future)));
    } else {
        _isLoadingRewardedVideo = true;
        // Also called after a normal end, when the future is already finished. After an exception
        // the flag must be cleared, or later calls would wait in `loadAfterOther` without end.
        On(NewCoroutine(load(future), false)->Deleted, [this, future] {
            if (future->IsDeleted()) return;
            _isLoadingRewardedVideo = false; // an exception has ended the coroutine
            future->SetValue(false);
        });
    }
    return future;
}

Tech::Routine MediationAdsManager::loadAfterOther(Ref<Tech::Future<bool>> future) {
    while (_isLoadingRewardedVideo) co_await Tech::NextFrame();
    // Asks again instead of copying the other result: a loaded video gives true at once, and after
    // a failure this caller gets a new attempt.
    const auto next = LoadRewardedAd("");
    co_await next;
    future->SetValue(next->Value);
}

Tech::Routine MediationAdsManager::load(Ref<Tech::Future<bool>> future) {
    while (!_isReady) co_await Tech::NextFrame();
    // Cleared before the request; otherwise the previous result would end the wait below
    // immediately. That wait needs no timeout, because `request` reports a failure after 60 s of
    // silence.
    _hasLoadedVideo.reset();
    request(_rewardedAdKey, _rewardedRetries);
    while (!_hasLoadedVideo.has_value()) co_await Tech::NextFrame();
    Info("MediationAdsManager => Rewarded video loaded: " + Engine::ToText(*_hasLoadedVideo));
    // Cleared before the future ends, so that a listener that requests the next video isn't
    // treated as a second caller.
    _isLoadingRewardedVideo = false;
    future->SetValue(*_hasLoadedVideo);
}

void MediationAdsManager::ShowRewardedAd(const std::string& placement) {
    Info("MediationAdsManager.ShowRewardedAd => " + placement);
    ads().Show(_rewardedAdKey, placement);
}
void MediationAdsManager::ShowInterstital(const std::string& placementID) { ads().Show(_interstitialAdKey, placementID); }
void MediationAdsManager::RequestInterstital(const std::string&) {
    // A request before the network is ready is dropped, not queued; `loadFirstAds` makes the first
    // one itself.
    if (_isReady) request(_interstitialAdKey, _interstitialRetries);
}
bool MediationAdsManager::HasInterstitalLoaded(const std::string&) const { return ads().IsReady(_interstitialAdKey); }
void MediationAdsManager::ShowDebugging() { ads().ShowDebugger(); }

// ---- limits for interstitials

void InterstitialAdsDisplayManager::Initialise() {
    On(GameGlobals::EngineMessageProxy->OnPause, [this](bool paused) {
        if (!paused && constants().InterstitialBackgroundReset) _adTimer = 0;
    });
    // Starts at zero, so the first ad must wait for the full interval, too.
    _adTimer = 0;
}

void InterstitialAdsDisplayManager::Update() { _adTimer += Tech::Service::DeltaTimeInSeconds; }

// Only checks: the caller must report a shown ad through `ShowInterstial`, or the interval doesn't
// restart. Every location except `FromMenuChange` follows the setting for ads after a match. The
// interval must be exceeded: with a setting of 120, exactly 120 s isn't enough.
bool InterstitialAdsDisplayManager::CanShowAd(OrvaneFramework::DisplayAdTypes location) const {
    const bool isAllowed =
        location == OrvaneFramework::DisplayAdTypes::FromMenuChange ? constants().InterstitialDuringMenus : constants().InterstitialAfterMatch;
    return !Logic::Saved<Logic::ShopDataModel>()->HasMadePurchaseThatDisablesAds && isAllowed &&
           Logic::StadiumsDataModel::PlayerLevel() >= 2 && _adTimer > static_cast<float>(constants().InterstitialAdTimer);
}

// ---- banners and tracking

std::string RemoteMessagingManager::BannerOf(Logic::FrontEndScreenType screen) const {
    const std::string build = IsSubmissionBuild() ? "store" : "development";
    // All screens except the shop share the menu banner. Unlike the ad units above, the key
    // doesn't distinguish partner builds: "ads.store.shop_banner", for example.
    return Engine::Config::Get("ads." + build + (screen == Logic::FrontEndScreenType::Shop ? ".shop_banner" : ".menu_banner"));
}

void AdTrackingSettingsBridge::SetAdvertiserTrackingEnabled(bool enabled) {
    Info("AdTrackingSettingsBridge.SetAdvertiserTrackingEnabled => " + Engine::ToText(enabled));
    // `Setting` must not be set to an empty function, because calling one throws
    // `std::bad_function_call`.
    Setting(enabled);
}

}
