#include "logic/ads/rewarded_video.h"
#include "engine/core/app.h"
#include "framework/services/ad_manager.h"
#include "logic/account/remote_data_background_loader.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/data/base_save_player_data.h"
#include "logic/meta/spread_sheet_data.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/popups/message_pop_ups.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/shop/purchase_handler.h"

namespace Logic {

/// Timeout in seconds for the report of the reward, counted from the end of the video. The player sees the loading screen meanwhile.
constexpr float LatestReward = 2;

void RewardedVideo::Watch(Plan plan) {
    if (IsWatching()) return;
    _current = Tech::New<RewardedVideo>(std::move(plan));
}

void RewardedVideo::Start() {
    Transient::Start();
    // the video sends the app to the background, and the return must not start a reload with a loading screen
    RemoteDataBackgroundLoader::SetLoaderActive(false);
    const auto way = NewCoroutine(watch(), false);
    On(way->Deleted, [this, way] {
        if (way->HasBrokenOff()) Globals::PopUps->Dismiss(PopUpScreenType::Waiting);
        if (_isShown && !IsDeleted()) Engine::App::Guard([this] { end(); });
        RemoteDataBackgroundLoader::SetLoaderActive(true);
        const auto ended = std::exchange(_current, {});
        if (_isGiven || !_isShown) Delete();
        else _unpaid = ended; // the object must still exist when the network reports the reward
    });
}

/// Hides the loading screen and lets the player continue. Called even after an error.
void RewardedVideo::end() {
    if (_isGiven) Engine::App::Guard(_plan.Show);
    Globals::LoadingScreenPresenter->SetActive(false);
    if (!_isGiven) _plan.Return();
}

Tech::Routine RewardedVideo::watch() {
    auto& popUps = *Globals::PopUps;
    auto& loader = *Globals::LoadingScreenPresenter;
    if (_plan.DismissesPopUp) popUps.DismissCurrentPopup();
    const auto waiting = popUps.CurrentPopUp ? popUps.ShowInFront(PopUpScreenType::Waiting) : popUps.Show(PopUpScreenType::Waiting);
    co_await EndOf(waiting);
    const auto load = Globals::AdsManager->LoadRewardedAd(AdPlacementUtility::GetPlacmentString(AdPlacementTypes::RewardedAdvertising));
    co_await EndOf(load);
    popUps.Dismiss(PopUpScreenType::Waiting);
    if (!load->Value) {
        AnalyticsUtility::LogAdRequestNoFill(_plan.Placement);
        co_await showNoVideoMessage();
        co_return;
    }

    _isShown = true;
    popUps.DismissCurrentPopup();
    loader.ShowLoadingSpinner("");
    loader.SetActive(true);
    const auto closed = NewFuture<bool>("Video closed");
    if (const auto earlier = _unpaid.lock()) earlier->Delete();
    Globals::AdsManager->ShowRewardedAd(_plan.Placement);
    On(Globals::AdsManager->OnSuccessfulRewardedVideoShow, [this] { reward(); });
    On(Globals::AdsManager->OnRewardedVideoClosed, [closed] { closed->Delete(); });
    AnalyticsUtility::LogAdRequest(_plan.Placement);
    co_await EndOf(closed);
    const auto isLate = NewTimerInSeconds(LatestReward);
    while (!_isRewarded && !isLate->IsDeleted()) co_await Tech::NextFrame();
    if (!_isRewarded) co_return;
    while (!_isGiven) co_await Tech::NextFrame();
    co_await EndOf(RemoteDataBackgroundLoader::DoForcedBackgroundLoadOnReturn(false));
}

/// Ad networks often report the reward in the frame in which the app returns to the foreground. A reload of the save may have begun in this frame, so
/// the reward waits for the reload, but at most 5 s if it runs in the background.
void RewardedVideo::reward() {
    if (std::exchange(_isRewarded, true)) return;
    RemoteDataBackgroundLoader::OnceRead([self = std::static_pointer_cast<RewardedVideo>(shared_from_this())] { self->give(); });
}

void RewardedVideo::give() {
    _isGiven = true;
    _plan.Reward();
    Globals::RemotePlayerData->SaveAsync();
    if (!IsDeleted() && _current.lock().get() != this) showLate();
}

/// Shows a reward that was reported after the loading screen was hidden. If the player may not be interrupted, for example while he searches for an
/// opponent or waits for the next video, he gets the reward, and sees it later.
void RewardedVideo::showLate() {
    if (!IsWatching() && WendrockPurchaseHandler::MayInterruptPlayer()) {
        Globals::PopUps->DismissCurrentPopup();
        _plan.Show();
    } else _plan.ShowLater();
    Delete();
}

Tech::Routine RewardedVideo::showNoVideoMessage() {
    const auto got = Globals::PopUps->GetPopup<OkErrorPopUpPresenter>();
    co_await EndOf(got);
    if (!got->Value) co_return;
    got->Value->SetUI("error", "error_ad_not_retrieved", "OK");
    if (Globals::PopUps->CurrentPopUp) Globals::PopUps->ShowInFront(got->Value);
    else Globals::PopUps->Show(got->Value);
}
}
