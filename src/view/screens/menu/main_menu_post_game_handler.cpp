#include "view/screens/menu/main_menu_post_game_handler.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "framework/services/ad_manager.h"
#include "logic/account/remote_data_background_loader.h"
#include "logic/core/leagues.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/campaign_data_model.h"
#include "logic/data/models/league_data_model.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/player_lost_match_data_model.h"
#include "logic/data/models/shop_data_model.h"
#include "logic/gacha/limited_attempt_prize.h"
#include "logic/meta/meta_data.h"
#include "logic/meta/spread_sheet_data.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/models/gacha_rewards_screen_model.h"
#include "logic/screens/models/social_leaderboard_screen_model.h"
#include "logic/screens/popups/account_pop_ups.h"
#include "logic/screens/popups/league_pop_ups.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/shop/purchase_handler.h"
#include "logic/startup/player_data_boot.h"
#include "tech/general/maths.h"
#include "view/core/quenbar_debug.h"
#include "view/screens/menu/main_menu_screen_view.h"

namespace View {

using Logic::FrontEndScreenType;
using Logic::Globals;
using Logic::PopUpScreenType;
using Tech::Ref;

static bool isOnboarded() { return Logic::Saved<Logic::OnBoardingDataModel>()->IsOnBoardingComplete(); }

MainMenuPostGameHandler::MainMenuPostGameHandler(MainMenuScreenView& view, Logic::FrontEndSection& section)
    : Transient("Main Menu Post Game Handler"), _view(view), _section(section), _model(view.Model), _rateGame(*this) {}

void MainMenuPostGameHandler::EnteredScreen(const Ref<Tech::Future<bool>>& free) {
    _checks = NewCoroutine(run(free), false); // starts in the next frame, because an error here must not cancel the menu's opening
    free->EndWith(*_checks);
    On(_checks->BrokenOff, [] { Globals::LoadingScreenPresenter->SetActive(false); }); // otherwise, the loading screen would still cover the menu
}

/// Doesn't cancel `_leaving`, because this coroutine opens the next screen and then hides the loading screen.
void MainMenuPostGameHandler::ExitScreen() {
    if (_checks) _checks->Delete();
    if (_loading) _loading->Delete();
}

bool MainMenuPostGameHandler::load(PopUpScreenType type, OnLoaded onLoaded) {
    _loading = NewCoroutine(loadPopUp(type, std::move(onLoaded)));
    return true;
}

Tech::Routine MainMenuPostGameHandler::loadPopUp(PopUpScreenType type, OnLoaded onLoaded) {
    const auto loaded = Globals::PopUps->GetPopup(type);
    co_await EndOf(loaded);
    // If the player has tapped a button whose screen is still loading, the pop-up would appear above this screen.
    while (OrvaneFramework::ScreenController::IsScreenLoaderShown()) co_await Tech::NextFrame();
    // During the checks, the loading screen may still belong to the menu's opening. After them, it means that the save is reloaded, which closes all
    // pop-ups.
    const bool isReloading = _checks->IsDeleted() && Globals::LoadingScreenPresenter->IsActive();
    if (loaded->Value && !isReloading) onLoaded(*loaded->Value);
}

bool MainMenuPostGameHandler::show(PopUpScreenType type) {
    return load(type, [type](Logic::PopUpScreenPresenter&) { Globals::PopUps->Show(type); });
}

Tech::Routine MainMenuPostGameHandler::run(Ref<Tech::Future<bool>> free) {
    // If a reload is still running in the background, loads the player's data now, because the following checks use it.
    if (Logic::RemoteDataBackgroundLoader::IsReloadingInBackground())
        co_await EndOf(Logic::RemoteDataBackgroundLoader::DoForcedBackgroundLoadOnReturn(false));
    // Waits until the section has opened: before that, there is no screen on which the result of a purchase can be shown.
    if (!Logic::Saved<Logic::ShopDataModel>()->GetPurchasesReadyToComplete().empty())
        while (!Globals::CurrentScreenController()) co_await Tech::NextFrame();
    if (showWaitingBags() || Globals::PurchaseHandler->HandleAnyCompletedPurchaseData() || showUrgent()) {
        uncover();
        free->SetValue(false);
        co_return;
    }
    if (wasAwayForLong()) co_await EndOf(Logic::RemoteDataBackgroundLoader::DoForcedBackgroundLoadOnReturn(false));
    const Arrival arrival{std::exchange(_model->WasInGame, false), std::exchange(_model->WasDisconnected, false),
                          std::exchange(_model->DidJustUnlockNewStadium, false)};
    const bool isShown = showFirst(arrival);
    if (arrival.IsFromMatch) Globals::ScreenModels->GetDataModel<Logic::SocialLeaderboardScreenModel>()->SetRefreshFlags();
    uncover();
    // The pop-up with the player's new place in the league shows its own ad when it closes.
    if (!isShown && arrival.HasPlayed() && !Globals::LeagueManager->ShowLadderPopUp()) {
        const auto ad = NewCoroutine(showAd(), false);
        co_await EndOf(ad);
        if (ad->HasBrokenOff()) Globals::PopUps->Dismiss(PopUpScreenType::Waiting);
    }
    const bool isFree = !isShown && !showLeague(arrival) && !arrival.HasPlayed(); // no offers after a match, except a disconnected one
    _isFirstVisit = false;
    free->SetValue(isFree);
}

/// Hides the loading screen, except while another screen opens.
void MainMenuPostGameHandler::uncover() const {
    if (!_leaving || _leaving->IsDeleted()) Globals::LoadingScreenPresenter->SetActive(false);
}

/// Opens bags whose contents the player owns, but hasn't seen. For example, the league's result may have closed before its prize was shown. This
/// check comes first, because otherwise these bags would appear together with the next bag that the player opens or buys.
bool MainMenuPostGameHandler::showWaitingBags() {
    if (!isOnboarded() || Globals::ScreenModels->GetDataModel<Logic::GachaRewardsScreenModel>()->GachaOpenings.empty()) return false;
    goTo(FrontEndScreenType::GachaReward);
    return true;
}

bool MainMenuPostGameHandler::showUrgent() {
    if (_model->HasMigrationRewardToCollect)
        return load(PopUpScreenType::UserMigration, [](Logic::PopUpScreenPresenter& popUp) {
            dynamic_cast<Logic::UserMigrationPopUpScreenPresenter&>(popUp).ShowRewardPopup();
            Globals::PopUps->ShowInFront(PopUpScreenType::UserMigration);
        });
    if (Logic::PlayerDataBoot::IsDeletionOpen()) return show(PopUpScreenType::DeleteInformation);
    if (Logic::Saved<Logic::PlayerLostMatchDataModel>()->HasLostMatchRecorded()) return show(PopUpScreenType::MatchReconciliation);
    const auto recommended = Logic::MetaData::Instance->ParsedConstantData->MinimumRecommendedBuild.value_or("");
    const bool isOld = isOnboarded() && !_model->DidShowSoftUpdateOption && !recommended.empty() &&
                       Tech::VersionChecker::DoesVersionNeedUpdating(Engine::App::Version(), recommended);
    return isOld && load(PopUpScreenType::SoftUpdate, [this](Logic::PopUpScreenPresenter&) {
               On(Globals::PopUps->Show(PopUpScreenType::SoftUpdate)->Arrived, [this] { _model->DidShowSoftUpdateOption = true; });
           });
}

/// The player may have left the match's rewards open for a long time, and played on another device meanwhile.
bool MainMenuPostGameHandler::wasAwayForLong() const {
    const double away = (Engine::Clock::LocalNow() - _model->RewardsScreenReachedTimeStamp).TotalSeconds();
    return isOnboarded() && _model->WasInGame && away > Logic::MetaData::Instance->ParsedConstantData->BackgroundTimeInSecondsBeforeLoad;
}

bool MainMenuPostGameHandler::showFirst(const Arrival& arrival) {
    if (!isOnboarded()) return true;
    if (showEvent(arrival) || arrival.HasNewStadium || showCampaign()) return true;
    return arrival.HasPlayed() && _rateGame.CheckPopupConditions();
}

// ---- events

bool MainMenuPostGameHandler::showEvent(const Arrival& arrival) {
    const auto attempts = Logic::Saved<Logic::LimitedAttemptDataModel>();
    const auto running = attempts->GetCurrentActiveLimitedAttemptData();
    const auto next = running ? FrontEndScreenType::LimitedAttempt : FrontEndScreenType::MainMenu;
    if (Logic::LimitedAttemptPrize::Give(next)) {
        goTo(FrontEndScreenType::LimitedAttemptGachaReward);
        return true;
    }
    const bool hasPlayedIt = arrival.HasPlayed() && _model->LastGameMode == Logic::ModeType::Limited_Attempt;
    if (!hasPlayedIt || !running) return false;
    goTo(FrontEndScreenType::LimitedAttempt);
    return true;
}

bool MainMenuPostGameHandler::showCampaign() {
    const auto campaign = Logic::Saved<Logic::CampaignDataModel>();
    if (campaign->OwesBag()) { // can also be true for a campaign that has ended
        goTo(FrontEndScreenType::Campaign);
        return true;
    }
    if (!Logic::CampaignDataModel::IsCampaignActive()) return false;
    // On the first visit, a developer may have opened a certain screen, which the announcement would cover.
    const bool mayAnnounce = !_isFirstVisit || !GameGlobals::Debug->DisableTutorial;
    if (!campaign->HasShownInitialCampaignLaunch && mayAnnounce) return show(PopUpScreenType::Campaign);
    _view->EventBar().CheckCampaignProgress();
    return false;
}

bool MainMenuPostGameHandler::showLeague(const Arrival& arrival) {
    if (Logic::Saved<Logic::LeagueDataModel>()->HasRewardToCollect()) {
        goTo(Logic::ThisPhone()->HasSeenLeagueReveal ? FrontEndScreenType::LeagueReward : FrontEndScreenType::LeagueReveal);
        return true;
    }
    if (!(arrival.IsFromMatch || _isFirstVisit) || !Globals::LeagueManager->ShowLadderPopUp()) return false;
    return load(PopUpScreenType::LeaguesLadderPlaceChange, [](Logic::PopUpScreenPresenter& popUp) {
        // Meanwhile, the week may have ended, or another pop-up may have opened. After `Setup`, the new place counts as seen.
        if (!Globals::LeagueManager->ShowLadderPopUp() || Globals::PopUps->IsShowingPopUp()) return;
        dynamic_cast<Logic::LeagueLadderPlaceChangePopupPresenter&>(popUp).Setup();
        Globals::PopUps->Show(PopUpScreenType::LeaguesLadderPlaceChange);
    });
}

void MainMenuPostGameHandler::goTo(FrontEndScreenType screen) { _leaving = NewCoroutine(leaveFor(screen)); }

/// Opens the screen, then hides the loading screen, even after an error.
Tech::Routine MainMenuPostGameHandler::leaveFor(FrontEndScreenType screen) {
    co_await EndOf(openWhenReady(screen));
    Globals::LoadingScreenPresenter->SetActive(false);
}

/// Waits until the section has opened with the menu, then opens the screen.
Tech::Routine MainMenuPostGameHandler::openWhenReady(FrontEndScreenType screen) {
    while (Globals::SectionController->IsTransitioning()) co_await Tech::NextFrame();
    if (screen == FrontEndScreenType::LeagueReward) {
        Globals::ScreenModels->GetDataModel<Logic::LeagueRewardScreenModel>()->FromScreen = FrontEndScreenType::MainMenu;
        Logic::Saved<Logic::LeagueDataModel>()->DoRewards(); // also opens the screen
        co_return;
    }
    if (screen == FrontEndScreenType::LeagueReveal) {
        Logic::ThisPhone()->HasSeenLeagueReveal = true;
        Globals::LocalPlayerData->SaveAsync();
    }
    co_await EndOf(_section->TransitionToScreen(screen));
}

// ---- ads

Tech::Routine MainMenuPostGameHandler::showAd() {
    auto& ads = *Globals::AdsManager;
    const auto placement = Logic::AdPlacementUtility::GetPlacmentString(Logic::AdPlacementTypes::DisplayAdvertising);
    if (!ads.CanShowInterstitial(OrvaneFramework::DisplayAdTypes::FromGame) || !ads.AdsHandler->HasInterstitalLoaded(placement)) co_return;
    const auto waiting = Globals::PopUps->Show(PopUpScreenType::Waiting);
    co_await EndOf(waiting);
    const auto seen = NewTransient("Interstitial");
    const auto line = On(ads.InterstitalFinished, [seen] { seen->Delete(); });
    ads.ShowInterstital(placement, true, OrvaneFramework::DisplayAdTypes::FromGame);
    co_await EndOf(seen);
    ads.InterstitalFinished.Remove(line);
    Globals::PopUps->Dismiss(PopUpScreenType::Waiting);
}

}
