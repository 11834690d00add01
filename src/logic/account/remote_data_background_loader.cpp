#include "logic/account/remote_data_background_loader.h"
#include "engine/core/clock.h"
#include "logic/account/account_change.h"
#include "logic/core/app_services_handler.h"
#include "logic/core/build_info.h"
#include "logic/core/logic_boot.h"
#include "logic/core/navigation.h"
#include "logic/core/player_data_boot.h"
#include "logic/core/purchase_handler.h"
#include "logic/core/scene_pop_ups.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/remote/remote_save_player_data.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/popups/pop_ups.h"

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
    Globals::PopUps->DismissCurrentPopup(); // listeners see the loading screen, so they can tell that the player didn't close it
}

static Routine reload() {
    showLoadingScreen();
    co_await load();
}

/// Opens the main menu. If it is open already, it doesn't show its first pop-ups again, so those that the reload has closed are shown here.
static void goToMenu() {
    const auto section = Globals::SectionController->CurrentSection;
    const bool isThere = CurrentFrontEndScreen() == FrontEndScreenType::MainMenu;
    if (section) section->TransitionToScreen(static_cast<int>(FrontEndScreenType::MainMenu), true);
    Globals::LoadingScreenPresenter->SetActive(false);
    if (isThere && !Globals::PurchaseHandler->HandleAnyCompletedPurchaseData() && PlayerDataBoot::IsDeletionOpen())
        Globals::PopUps->Show(PopUpScreenType::DeleteInformation);
}

// ---- account deletion

static Routine deleteAccount() {
    showLoadingScreen();
    const auto isDue = std::make_shared<bool>(false);
    co_await PlayerDataBoot::AskWhetherDeletionIsDue(isDue);
    if (*isDue) {
        co_await Globals::DeleteSaveData();
        Globals::LoadingScreenPresenter->SetActive(false);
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
    void Read() {
        if (Globals::IsInitialised && Saved<OnBoardingDataModel>()->IsOnBoardingComplete() && !IsReading()) {
            _reading = NewCoroutine(read());
            On(_reading->BrokenOff, [this] {
                if (_isSeen) goToMenu(); // otherwise the loading screen would stay
            });
        }
    }
    /// Runs as `_reading`, so that no reload starts meanwhile. After an error the game may be half deleted, so it can't continue in this run.
    void EndAccount() {
        if (_reading) _reading->Delete();
        _isSeen = true;
        _reading = NewCoroutine(deleteAccount(), false);
        On(_reading->BrokenOff, [] { Globals::ScenePopUps->ShowDataIssues("The account deletion has failed"); });
    }
    Routine TellOnceRead(std::function<void()> tell) {
        const auto patience = NewTimerInSeconds(5);
        // no time limit under the loading screen: the player can't use the reward yet
        while (IsReading() && (_isSeen || !patience->IsDeleted())) co_await Tech::NextFrame();
        tell();
    }

private:
    static bool isInMenus() {
        const auto& sections = Globals::SectionController;
        if (CurrentSectionType() != SectionType::FrontEnd || sections->IsTransitioning()) return false;
        if (sections->IsOnLoadingScreen() || Globals::LoadingScreenPresenter->IsActive()) return false;
        if (!RemoteDataBackgroundLoader::IsActive || AccountChange::IsUnderWay()) return false;
        if (RemoteDataBackgroundLoader::IsDownloading && RemoteDataBackgroundLoader::IsDownloading()) return false;
        return CurrentFrontEndScreen() != FrontEndScreenType::HeadToHeadLobby;
    }

    /// Reloads after a long absence. Without this, his next save might be refused, and he would have to choose between two saves.
    void appPaused(bool paused) {
        if (paused) _left = Engine::Clock::Uptime();
        else if (Engine::Clock::Uptime() - _left > MetaData::Instance->ParsedConstantData->BackgroundTimeInSecondsBeforeLoad) Read();
    }
    /// Doubles the pause between reloads that follow each other closely. Otherwise, a service that refuses saves but has nothing new would interrupt
    /// the player again and again.
    void hasPlayedElsewhere() {
        const double since = Engine::Clock::Uptime() - _lastRead;
        if (since > 2 * _pause) _pause = ShortestPause;
        const double rest = _pause - since;
        if (rest <= 0) Read();
        else if (!_resting || _resting->IsDeleted())
            On((_resting = NewTimerInSeconds(static_cast<float>(rest)))->Elapsed, [this] {
                if (!RemoteSave().IsBehind()) return; // loaded meanwhile
                _pause *= 2;
                Read();
            });
    }

    /// Loads the save again. In the menus, the loading screen is shown. During a match, a video or a purchase, the load runs in the background and
    /// asks the player nothing. It should end before he earns anything, because he may then have to choose between two saves.
    Routine read() {
        _lastRead = Engine::Clock::Uptime();
        _isSeen = isInMenus();
        for (bool hasToBeAsked = false; !_isSeen;) {
            if (!hasToBeAsked) {
                const auto load = RemoteSave().LoadUnseenAsync();
                co_await EndOf(load);
                if (load->Value.DidSucceed) co_return;
                hasToBeAsked = RemoteSave().IsBehind() && !load->Value.DidHaveConnectionIssues;
            }
            if (!RemoteSave().IsBehind() && isInMenus()) co_return; // his next save will show whether there is anything to load
            co_await Tech::Seconds(5);
            _isSeen = RemoteSave().IsBehind() && isInMenus();
        }
        co_await doLoadOnBackgroundReturn();
    }

    Routine doLoadOnBackgroundReturn() {
        co_await reload();
        if (PlayerDataBoot::IsDue(Saved<PlayerDataModel>()->AccountDeleteDate)) co_return EndAccount(); // requested on another device
        // Before the menu opens, because its pop-ups would replace this one, and the player would continue in this edition.
        if (!BuildInfo::IsKesuBuild() && Saved<PlayerDataModel>()->Migrated) co_await CheckForMigrationOption();
        goToMenu();
    }

    static constexpr double ShortestPause = 20;
    double _left = 0, _lastRead = -ShortestPause, _pause = ShortestPause;
    bool _isSeen = false;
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

bool RemoteDataBackgroundLoader::IsOwedByMatch() {
    const auto reader = returns.lock();
    return reader && reader->IsReadingUnseen();
}

Routine RemoteDataBackgroundLoader::DoForcedBackgroundLoadOnReturn(bool hideLoaderOnComplete) {
    while (!Globals::CurrentScreenController()) co_await Tech::NextFrame();
    co_await reload();
    if (hideLoaderOnComplete) Globals::LoadingScreenPresenter->SetActive(false);
}

void RemoteDataBackgroundLoader::RunBackgroundLoaderDelete() { returns.lock()->EndAccount(); }

}
