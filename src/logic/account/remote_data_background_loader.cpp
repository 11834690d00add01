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

static Routine reload() {
    showLoadingScreen();
    co_await load();
}

/// Opens the main menu. The menu shows purchase results and the pop-up about an account deletion only when it opens. If the menu was already open,
/// this function shows them.
static void goToMenu() {
    const auto section = Globals::SectionController->CurrentSection;
    const bool isThere = CurrentFrontEndScreen() == FrontEndScreenType::MainMenu;
    if (section) section->TransitionToScreen(static_cast<int>(FrontEndScreenType::MainMenu), true);
    Globals::LoadingScreenPresenter->SetActive(false);
    if (isThere && !Globals::PurchaseHandler->HandleAnyCompletedPurchaseData() && PlayerDataBoot::IsDeletionOpen())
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
        if (!Saved<OnBoardingDataModel>()->IsOnBoardingGameTutorialComplete() && RemoteDataBackgroundLoader::StartTutorial) {
            co_await RemoteDataBackgroundLoader::StartTutorial();
            co_return;
        }
    }
    goToMenu();
}

// ---- reloading

namespace {

class Returns final : public Tech::Transient {
public:
    Returns() : Transient("RemoteDataBackgroundLoader") {
        On(Globals::OnAppPausedUtility->OnAppPaused, &Returns::appPaused);
        On(RemoteSavePlayerData::HasPlayedElsewhere, &Returns::hasPlayedElsewhere);
    }

    bool IsReading() const { return _reading && !_reading->IsDeleted(); }
    bool IsReadingUnseen() const { return IsReading() && !_isSeen; }
    /// `inBackground`: true reloads the save without the loading screen, even in the menus.
    void Read(bool inBackground = false) {
        if (Globals::IsInitialised && Saved<OnBoardingDataModel>()->IsOnBoardingComplete() && !IsReading()) {
            _reading = NewCoroutine(read(inBackground));
            On(_reading->BrokenOff, [this] {
                if (_isSeen) goToMenu(); // after an error, opens the menu, because the loading screen would stay open
            });
        }
    }
    /// Runs the account deletion. Its coroutine is stored in `_reading`, so that no reload starts meanwhile. After an error, the save may be half
    /// deleted, so the game can't continue until the app is restarted.
    void EndAccount() {
        if (_reading) _reading->Delete();
        _isSeen = true;
        _reading = NewCoroutine(deleteAccount(), false);
        On(_reading->BrokenOff, [] { Globals::ScenePopUps->ShowDataIssues("The account deletion has failed"); });
    }
    Routine TellOnceRead(std::function<void()> tell) {
        const auto patience = NewTimerInSeconds(5);
        // While the loading screen is shown, there is no timeout, because the player can't use the reward yet.
        while (IsReading() && (_isSeen || !patience->IsDeleted())) co_await Tech::NextFrame();
        tell();
    }

private:
    /// False if the loading screen, or the menu that opens afterwards, would interrupt the player.
    static bool isInMenus() {
        const auto& sections = Globals::SectionController;
        if (CurrentSectionType() != SectionType::FrontEnd || sections->IsTransitioning()) return false;
        if (sections->IsOnLoadingScreen() || Globals::LoadingScreenPresenter->IsActive()) return false;
        if (!RemoteDataBackgroundLoader::IsActive || AccountChange::IsUnderWay()) return false;
        if (RemoteDataBackgroundLoader::IsDownloading && RemoteDataBackgroundLoader::IsDownloading()) return false;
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
            _left = Engine::Clock::Uptime();
            _hasLeftForAd = Globals::AdsManager->IsShowingAd();
        } else if (Engine::Clock::Uptime() - _left > MetaData::Instance->ParsedConstantData->BackgroundTimeInSecondsBeforeLoad) {
            Read(_hasLeftForAd);
        }
    }
    /// Reloads the save, or waits if the last reload began less than `_pause` seconds ago. Each delayed reload doubles `_pause`. Otherwise, a faulty
    /// service that rejects saves without having a newer save would interrupt the player again and again.
    void hasPlayedElsewhere() {
        const double since = Engine::Clock::Uptime() - _lastRead;
        if (since > 2 * _pause) _pause = ShortestPause;
        const double rest = _pause - since;
        if (rest <= 0) Read();
        else if (!_resting || _resting->IsDeleted())
            On((_resting = NewTimerInSeconds(static_cast<float>(rest)))->Elapsed, [this] {
                if (!RemoteSave().IsBehind()) return; // the newer save was loaded meanwhile
                _pause *= 2;
                Read();
            });
    }

    /// Reloads the save. In the menus, the loading screen is shown. If `isInMenus` returns false, the save is reloaded in the background, without
    /// questions to the player. If he earns something before the reload has ended, he may have to choose between two saves.
    Routine read(bool inBackground) {
        _lastRead = Engine::Clock::Uptime();
        _isSeen = !inBackground && isInMenus();
        // Retries the load every 5 s. Once the player must be told something, only waits until he is in the menus.
        for (bool hasToBeAsked = false; !_isSeen;) {
            if (!hasToBeAsked) {
                const auto load = RemoteSave().LoadUnseenAsync();
                co_await EndOf(load);
                if (load->Value.DidSucceed && !hasToBeTold()) co_return;
                hasToBeAsked = hasToBeTold() && !load->Value.DidHaveConnectionIssues;
            }
            // no retry: the service's reply to the player's next save will show whether the service has a newer save
            if (!hasToBeTold() && isInMenus()) co_return;
            co_await Tech::Seconds(5);
            _isSeen = hasToBeTold() && isInMenus();
        }
        co_await doLoadOnBackgroundReturn();
    }

    Routine doLoadOnBackgroundReturn() {
        co_await reload();
        // The player may have requested the account deletion on another device.
        if (PlayerDataBoot::IsDue(Saved<PlayerDataModel>()->AccountDeleteDate)) co_return EndAccount();
        if (hasMoved()) co_await CheckForMigrationOption(); // this pop-up can't be closed, so the menu doesn't open
        goToMenu();
    }

    static constexpr double ShortestPause = 20; // seconds
    // `_left`: when the app went to the background. `_lastRead`: when the last reload began. `_pause`: minimum time between reloads after rejected
    // saves. In seconds.
    double _left = 0, _lastRead = -ShortestPause, _pause = ShortestPause;
    bool _isSeen = false, _hasLeftForAd = false;
    Ref<Tech::Timer> _resting;
    Ref<Tech::Coroutine> _reading;
};

std::weak_ptr<Returns> returns;
}

void RemoteDataBackgroundLoader::Start() { returns = Tech::New<Returns>(); }

void RemoteDataBackgroundLoader::OnceRead(std::function<void()> tell) {
    const auto reader = returns.lock();
    if (reader && reader->IsReading()) reader->NewCoroutine(reader->TellOnceRead(std::move(tell)));
    else tell();
}

bool RemoteDataBackgroundLoader::IsReloadingInBackground() {
    const auto reader = returns.lock();
    return reader && reader->IsReadingUnseen();
}

Routine RemoteDataBackgroundLoader::DoForcedBackgroundLoadOnReturn(bool hideLoaderOnComplete) {
    while (!Globals::CurrentScreenController()) co_await Tech::NextFrame();
    co_await reload();
    if (hideLoaderOnComplete) Globals::LoadingScreenPresenter->SetActive(false);
    if (const auto reader = returns.lock(); reader && hasMoved()) reader->Read(); // tells the player as soon as the menu is open
}

void RemoteDataBackgroundLoader::RunBackgroundLoaderDelete() { returns.lock()->EndAccount(); }

}
