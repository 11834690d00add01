#include "framework/services/ad_manager.h"
#include "engine/core/app.h"

namespace OrvaneFramework {

void AdManager::Initialise(int videoTimeoutSeconds) {
    _videoTimeoutSeconds = std::max(videoTimeoutSeconds, 1);
    InterstitalManager->Initialise();
    On(AdsHandler->OnSuccessfulRewardedVideoShow, [this] { OnSuccessfulRewardedVideoShow.Raise(); });
    On(AdsHandler->OnRewardedVideoClosed, [this] { end(OnRewardedVideoClosed); });
    On(AdsHandler->InterstialFinished, [this] { end(InterstitalFinished); });
    On(Engine::App::Paused, &AdManager::appPaused);
    AdsHandler->Initialise(); // comes last, because the ad network may throw
}

/// The app is in the background while an ad is shown. If the ad network doesn't report the end of the ad within 5 s after the app's return, the ad
/// counts as ended.
void AdManager::appPaused(bool paused) {
    constexpr float LongestSilence = 5;
    if (_silence) _silence->Delete();
    if (paused || !_end) return;
    const auto silence = NewTimerInSeconds(LongestSilence, "No word from the ad network");
    _silence = silence;
    On(silence->Elapsed, [this] { end(*_end); });
}

void AdManager::end(Event<>& ended) {
    if (_silence) _silence->Delete(); // the timeout must not end the next ad
    _end = nullptr;
    ended.Raise();
}

void AdManager::Update() {
    Service::Update();
    InterstitalManager->Update();
}

Ref<Tech::Future<bool>> AdManager::LoadRewardedAd(const std::string& placement) {
    const auto result = NewFuture<bool>("Future: LoadRewardedAd");
    On(NewCoroutine(loadRewardedAd(result, placement))->Deleted, [result] {
        if (!result->IsDeleted()) result->SetValue(false); // loading has failed or was cancelled
    });
    return result;
}

Tech::Routine AdManager::loadRewardedAd(Ref<Tech::Future<bool>> result, std::string placement) {
    const auto load = AdsHandler->LoadRewardedAd(placement);
    Tech::Log::Info("Admanager.loadRewardedAd => Time out in seconds: " + std::to_string(_videoTimeoutSeconds));
    const auto timeOut = NewTimerInSeconds(static_cast<float>(_videoTimeoutSeconds));
    while (!load->HasValueBeenSet && !timeOut->IsDeleted()) co_await Tech::NextFrame();
    if (!load->HasValueBeenSet) Tech::Log::Info("Admanager.loadRewardedAd => Timed Out");
    timeOut->Delete();
    const bool isReady = load->HasValueBeenSet && load->Value; // false after a timeout, even if the video loads later
    Tech::Log::Info(std::string("Admanager.loadRewardedAd => hasResult => ") + (load->HasValueBeenSet ? "True" : "False"));
    Tech::Log::Info(std::string("Admanager.loadRewardedAd => result => ") + (isReady ? "True" : "False"));
    result->SetValue(isReady);
}

void AdManager::ShowRewardedAd(const std::string& placement) {
    OnSuccessfulRewardedVideoShow.Clear();
    _end = &OnRewardedVideoClosed;
    AdsHandler->ShowRewardedAd(placement);
}

void AdManager::ShowInterstital(const std::string& placementID, bool checkConditions, DisplayAdTypes location) {
    if (checkConditions && (!InterstitalManager->CanShowAd(location) || !AdsHandler->HasInterstitalLoaded(placementID)))
        return InterstitalFinished.Raise();
    _end = &InterstitalFinished;
    AdsHandler->ShowInterstital(placementID);
    if (checkConditions) InterstitalManager->ShowInterstial();
}

// ---- stand-in for the ad network

bool DummyAdHandler::isInitialised() const {
    if (!_isInitialised) Tech::Log::Error("DummyAdHandler => Not Initialised");
    return _isInitialised;
}

Ref<Tech::Future<bool>> DummyAdHandler::LoadRewardedAd(const std::string&) {
    const auto loaded = Tech::New<Tech::Future<bool>>();
    loaded->SetValue(isInitialised());
    return loaded;
}

void DummyAdHandler::ShowRewardedAd(const std::string&) {
    if (!isInitialised()) return;
    // Raises the events in the next frame, because the caller subscribes after this call.
    Engine::App::Post([self = shared_from_this()] {
        self->OnSuccessfulRewardedVideoShow.Raise();
        self->OnRewardedVideoClosed.Raise();
    });
}

void DummyAdHandler::ShowInterstital(const std::string& placementID) {
    Tech::Log::Info("DummyAdHandler => ShowInterstitial : " + placementID);
    InterstialFinished.Raise();
}

void DummyAdHandler::RequestInterstital(const std::string& placementID) { Tech::Log::Info("DummyAdHandler => RequestInterstital : " + placementID); }

}
