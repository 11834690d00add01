#include "logic/account/remote_data_background_loader.h"
#include "engine/core/clock.h"
#include "logic/account/account_change.h"
#include "logic/core/app_services_handler.h"
#include "logic/core/build_info.h"
#include "logic/core/logic_boot.h"
#include "logic/core/navigation.h"
#include "logic/core/player_data_boot.h"
#include "logic/core/purchase_handler.h"
#include "logic/data/base_local_save_data.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/player_data_model.h"
#include "logic/data/remote/remote_save_player_data.h"
#include "logic/data/remote/remote_save_player_data_cache.h"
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
    Globals::PopUps->DismissCurrentPopup(); // now: who hears of it can tell that it wasn't the player
}

/// Something may save while the answer is on its way, such as the league's week that was asked for before he left. Without a second load he would
/// play on with what he had, and wipe out what his other device has done.
static Routine reload() {
    constexpr int mostLoads = 5;
    RemoteSave().HasToReadFirst = SavedHere<LocalPlayerDataModel>()->HasPlayerID();
    showLoadingScreen();
    for (int loads = 0; loads == 0 || (RemoteSave().HasToReadAgain && loads < mostLoads); ++loads) co_yield load();
    RemoteSavePlayerDataCache::ShouldClearCache = false;
    Globals::RemotePlayerData->Update();
}

/// Who is there already doesn't enter it again, and what a reload has taken away would stay away.
static void goToMenu() {
    const auto section = Globals::SectionController->CurrentSection;
    const bool isThere = CurrentFrontEndScreen() == FrontEndScreenType::MainMenu;
    if (section) section->TransitionToScreen(static_cast<int>(FrontEndScreenType::MainMenu), true);
    Globals::LoadingScreenPresenter->SetActive(false);
    if (isThere && !Globals::PurchaseHandler->HandleAnyCompletedPurchaseData() && PlayerDataBoot::IsDeletionOpen())
        Globals::PopUps->Show(PopUpScreenType::DeleteInformation);
}

// ---- the end of an account

static Routine deleteAccount() {
    showLoadingScreen();
    const auto isDue = std::make_shared<bool>(false);
    co_yield PlayerDataBoot::AskWhetherDeletionIsDue(isDue);
    if (*isDue) {
        const auto deletion = Tech::New<Tech::Coroutine>(Globals::DeleteSaveData());
        co_yield deletion;
        Globals::LoadingScreenPresenter->SetActive(false);
        deletion->ThrowIfBrokenOff();
        if (!Saved<OnBoardingDataModel>()->IsOnBoardingGameTutorialComplete() && RemoteDataBackgroundLoader::StartTutorial) {
            co_yield RemoteDataBackgroundLoader::StartTutorial();
            co_return;
        }
    }
    goToMenu();
}

// ---- coming back

namespace {

class Returns final : public Tech::Transient {
public:
    Returns() : Transient("RemoteDataBackgroundLoader") { On(Globals::OnAppPausedUtility->OnAppPaused, &Returns::appPaused); }

private:
    static bool isInMenus() {
        const auto& sections = Globals::SectionController;
        if (CurrentSectionType() != SectionType::FrontEnd || sections->IsTransitioning()) return false;
        if (sections->IsOnLoadingScreen() || Globals::LoadingScreenPresenter->IsActive()) return false;
        if (RemoteDataBackgroundLoader::IsDownloading && RemoteDataBackgroundLoader::IsDownloading()) return false;
        return CurrentFrontEndScreen() != FrontEndScreenType::HeadToHeadLobby;
    }

    void appPaused(bool paused) {
        if (!RemoteDataBackgroundLoader::IsActive || !Globals::IsInitialised || !Saved<OnBoardingDataModel>()->IsOnBoardingComplete()) return;
        if (paused) _left = Engine::Clock::LocalNow();
        if (paused || !wasAwayForLong() || RemoteSave().HasToReadFirst) return; // it is being read already
        if (CurrentSectionType() != SectionType::Game && AccountChange::IsUnderWay()) return;
        NewCoroutine(isInMenus() ? doLoadOnBackgroundReturn() : readUnseen());
    }

    bool wasAwayForLong() const {
        return (Engine::Clock::LocalNow() - _left).TotalSeconds() > MetaData::Instance->ParsedConstantData->BackgroundTimeInSecondsBeforeLoad;
    }

    /// He bats on meanwhile, or waits for a stadium that loads, so nothing is shown and nobody is asked. It has to be over before the match is paid,
    /// or it would take the pay away: what can't be read by then the menu reads.
    Routine readUnseen() {
        if (!SavedHere<LocalPlayerDataModel>()->HasPlayerID()) co_return;
        const auto section = CurrentSectionType();
        RemoteSave().HasToReadFirst = true;
        while (RemoteSave().HasToReadFirst && CurrentSectionType() == section) {
            const auto load = Globals::RemotePlayerData->LoadAsync();
            co_yield EndOf(load);
            if (RemoteSave().HasToReadFirst) co_yield Tech::Seconds(5);
        }
    }

    Routine doLoadOnBackgroundReturn() {
        co_yield reload();
        if (PlayerDataBoot::IsDue(Saved<PlayerDataModel>()->AccountDeleteDate)) { // asked for on another device
            co_yield deleteAccount();
            co_return;
        }
        // Before the menu opens: what that has to tell would take this one's place, and he would play on here.
        if (!BuildInfo::IsKesuBuild() && Saved<PlayerDataModel>()->Migrated) co_yield CheckForMigrationOption();
        goToMenu();
    }

    Engine::DateTime _left;
};

}

void RemoteDataBackgroundLoader::Start() { Tech::New<Returns>(); }

bool RemoteDataBackgroundLoader::IsOwedByMatch() { return RemoteSave().HasToReadFirst; }

Routine RemoteDataBackgroundLoader::DoForcedBackgroundLoadOnReturn(bool hideLoaderOnComplete) {
    while (!Globals::CurrentScreenController()) co_yield Tech::NextFrame();
    co_yield reload();
    if (hideLoaderOnComplete) Globals::LoadingScreenPresenter->SetActive(false);
}

void RemoteDataBackgroundLoader::RunBackgroundLoaderDelete() { Tech::New<Tech::Coroutine>(deleteAccount()); }

}
