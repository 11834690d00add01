#include "logic/account/remote_data_background_loader.h"
#include "engine/core/clock.h"
#include "framework/screens/screen_controller.h"
#include "framework/services/ad_manager.h"
#include "logic/account/account_change.h"
#include "logic/core/app_services_handler.h"
#include "logic/core/build_info.h"
#include "logic/core/navigation.h"
#include "logic/core/scene_pop_ups.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/remote/remote_save_player_data.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/shop/purchase_handler.h"
#include "logic/startup/logic_boot.h"
#include "logic/startup/player_data_boot.h"

namespace Logic {

using Tech::Routine;

static Routine load() {
    return PlayerDataBoot::LoadRemote("MainMenu-BackgroundLoader", [](const PlayerDataResult&) {
        Globals::AppServicesHandler->LogToCrashReporter("ConnectionPopup => Remote Background Loader");
    });
}

static void showLoadingScreen() {
    Globals::LoadingScreenPresenter->ShowLoadingSpinner("");
    Globals::LoadingScreenPresenter->SetActive(true);
    // Close the pop-ups last. Their listeners check the loading screen to find out that the player hasn't closed them himself.
    int closed = 0;
    do Globals::PopUps->DismissCurrentPopup();
    while (Globals::PopUps->IsShowingPopUp() && ++closed < 5); // a limit, because closing a pop-up can open another one
}

static Routine loadBehindLoadingScreen() {
    showLoadingScreen();
    co_await load();
}

/// Opens the main menu. The menu shows purchase results and the pop-up about an account deletion only when it opens. If the menu was already open,
/// this function shows them.
static void goToMenu() {
    const auto section = Globals::SectionController->CurrentSection;
    const bool wasOpen = CurrentFrontEndScreen() == FrontEndScreenType::MainMenu;
    if (section) section->TransitionToScreen(static_cast<int>(FrontEndScreenType::MainMenu), true);
    Globals::LoadingScreenPresenter->SetActive(false);
    if (wasOpen && !Globals::PurchaseHandler->HandleAnyCompletedPurchaseData() && PlayerDataBoot::IsDeletionOpen())
        Globals::PopUps->Show(PopUpScreenType::DeleteInformation);
}

/// True if the player has moved to the partner edition.
static bool hasMoved() { return !BuildInfo::IsKesuBuild() && Saved<PlayerDataModel>()->Migrated; }

// ---- account deletion

static Routine deleteAccount() {
    showLoadingScreen();
    const auto isDue = std::make_shared<bool>(false);
    co_await PlayerDataBoot::AskWhetherDeletionIsDue(isDue);
    if (*isDue) {
        co_await Globals::DeleteSaveData();
        if (!Saved<OnBoardingDataModel>()->IsOnBoardingGameTutorialComplete()) {
            co_await RemoteDataBackgroundLoader::StartTutorial();
            co_return;
        }
    }
    goToMenu();
}

// ---- reloading

namespace {

class Reloader final : public Tech::Transient {
public:
    Reloader() : Transient("RemoteDataBackgroundLoader") {
        On(Globals::OnAppPausedUtility->OnAppPaused, &Reloader::appPaused);
        On(RemoteSavePlayerData::HasPlayedElsewhere, &Reloader::hasPlayedElsewhere);
    }

    bool IsReloading() const { return _reload && !_reload->IsDeleted(); }
    bool IsReloadingInBackground() const { return IsReloading() && !_hasLoadingScreen; }
    /// `inBackground`: true reloads the save without the loading screen, even in the menus.
    void Reload(bool inBackground = false) {
        if (!Saved<OnBoardingDataModel>()->IsOnBoardingComplete() || IsReloading()) return;
        _hasLoadingScreen = false; // until the coroutine begins
        _reload = NewCoroutine(reload(inBackground), false);
        On(_reload->BrokenOff, [this] {
            if (_hasLoadingScreen) goToMenu(); // after an error, opens the menu, because the loading screen would stay open
        });
    }
    /// Runs the account deletion. Its coroutine is stored in `_reload`, so that no reload starts meanwhile. After an error, the save may be half
    /// deleted, so the game can't continue until the app is restarted.
    void EndAccount() {
        if (_reload) _reload->Delete(); // this can be the reload that has called this function
        _hasLoadingScreen = true;
        _reload = NewCoroutine(deleteAccount(), false);
        On(_reload->BrokenOff, [] { Globals::ScenePopUps->ShowDataIssues("The account deletion has failed"); });
    }
    Routine TellOnceReloaded(std::function<void()> tell) {
        const auto patience = NewTimerInSeconds(5);
        // While the loading screen is shown, there is no timeout, because the player can't use the reward yet.
        while (IsReloading() && (_hasLoadingScreen || !patience->IsDeleted())) co_await Tech::NextFrame();
        tell();
    }

private:
    /// False if the loading screen, or the menu that opens afterwards, would interrupt the player.
    static bool mayShowLoadingScreen() {
        const auto& sections = Globals::SectionController;
        if (CurrentSectionType() != SectionType::FrontEnd || sections->IsTransitioning()) return false;
        if (sections->IsOnLoadingScreen() || Globals::LoadingScreenPresenter->IsActive()) return false;
        if (!RemoteDataBackgroundLoader::IsActive || AccountChange::IsUnderWay() || RemoteDataBackgroundLoader::IsDownloading()) return false;
        if (OrvaneFramework::ScreenController::IsScreenLoaderShown() || Globals::PopUps->IsUp(PopUpScreenType::FeedbackForm)) return false;
        // The player can't open some screens again, such as the contents of a kit bag.
        return Globals::CurrentScreenController()->ActiveScreen()->IsBackEnabled();
    }

    /// True if the player must see a reload: he has to choose between two saves, or must not continue in this edition.
    static bool hasToBeTold() { return RemoteSave().IsBehind() || hasMoved(); }

    /// Reloads the save when the player returns after some time. Without this, the service might reject his next save, and he would have to choose
    /// between two saves. After an ad, the menu continues immediately, for example with the league's result, which the loading screen would close.
    void appPaused(bool paused) {
        if (paused) {
            _pausedAt = Engine::Clock::Uptime();
            _hasLeftForAd = Globals::AdsManager->IsShowingAd();
        } else if (Engine::Clock::Uptime() - _pausedAt > MetaData::Instance->ParsedConstantData->BackgroundTimeInSecondsBeforeLoad) {
            Reload(_hasLeftForAd);
        }
    }

    /// Reloads the save, or waits if the last reload began less than `_minimumInterval` ago. Each delayed reload doubles `_minimumInterval`.
    /// Otherwise, a faulty service that rejects saves without having a newer save would interrupt the player again and again.
    void hasPlayedElsewhere() {
        const double since = Engine::Clock::Uptime() - _lastReload;
        if (since > 2 * _minimumInterval) _minimumInterval = ShortestInterval; // no save was rejected for a while, so the service isn't faulty
        if (since >= _minimumInterval) return Reload();
        if (_delay && !_delay->IsDeleted()) return;
        _delay = NewTimerInSeconds(static_cast<float>(_minimumInterval - since));
        On(_delay->Elapsed, [this] {
            if (!RemoteSave().IsBehind()) return; // the newer save was loaded meanwhile
            _minimumInterval *= 2;
            Reload();
        });
    }

    /// Reloads the save with the loading screen. If that would interrupt the player, reloads it in the background, without questions to him. If he
    /// earns something before the reload has ended, he may have to choose between two saves.
    Routine reload(bool inBackground) {
        _lastReload = Engine::Clock::Uptime();
        _hasLoadingScreen = !inBackground && mayShowLoadingScreen();
        // Retries the load every 5 s. If the service has replied and the player must be told something, only waits until he can be interrupted.
        for (bool isWaitingForPlayer = false; !_hasLoadingScreen;) {
            if (!isWaitingForPlayer) {
                const auto load = RemoteSave().LoadUnseenAsync();
                co_await EndOf(load);
                if (load->Value.DidSucceed && !hasToBeTold()) co_return;
                isWaitingForPlayer = hasToBeTold() && !load->Value.DidHaveConnectionIssues;
            }
            // In the menus, a failed load isn't retried: the reply to the player's next save will show whether the service has a newer save.
            if (!hasToBeTold() && mayShowLoadingScreen()) co_return;
            co_await Tech::Seconds(5);
            _hasLoadingScreen = hasToBeTold() && mayShowLoadingScreen();
        }

        co_await loadBehindLoadingScreen();
        // The player may have requested the account deletion on another device.
        if (PlayerDataBoot::IsDue(Saved<PlayerDataModel>()->AccountDeleteDate)) co_return EndAccount();
        if (hasMoved()) co_await CheckForMigrationOption(); // this pop-up can't be closed, so the menu doesn't open
        goToMenu();
    }

    static constexpr double ShortestInterval = 20; // seconds
    /// Minimum time between reloads after rejected saves, in seconds.
    double _minimumInterval = ShortestInterval;
    /// `Uptime` at which the last reload began.
    double _lastReload = -ShortestInterval;
    /// `Uptime` at which the app went to the background.
    double _pausedAt = 0;
    bool _hasLeftForAd = false;
    /// True if the current reload, or the account deletion, shows the loading screen.
    bool _hasLoadingScreen = false;
    Ref<Tech::Timer> _delay;
    Ref<Tech::Coroutine> _reload;
};

std::weak_ptr<Reloader> reloader;
}

void RemoteDataBackgroundLoader::Start() { reloader = Tech::New<Reloader>(); }

void RemoteDataBackgroundLoader::OnceRead(std::function<void()> tell) {
    const auto running = reloader.lock(); // null before `Start`
    if (running && running->IsReloading()) running->NewCoroutine(running->TellOnceReloaded(std::move(tell)));
    else tell();
}

bool RemoteDataBackgroundLoader::IsReloadingInBackground() { return reloader.lock()->IsReloadingInBackground(); }

Routine RemoteDataBackgroundLoader::DoForcedBackgroundLoadOnReturn(bool hideLoaderOnComplete) {
    while (!Globals::CurrentScreenController()) co_await Tech::NextFrame();
    co_await loadBehindLoadingScreen();
    if (hideLoaderOnComplete) Globals::LoadingScreenPresenter->SetActive(false);
    if (hasMoved()) reloader.lock()->Reload(); // tells the player as soon as the menu is open
}

void RemoteDataBackgroundLoader::RunBackgroundLoaderDelete() { reloader.lock()->EndAccount(); }
}
