#include "view/game/tutorial.h"
#include "engine/scene/assets.h"
#include "engine/scene/scenes.h"
#include "framework/services/user_login_manager.h"
#include "logic/core/app_services_handler.h"
#include "logic/core/navigation.h"
#include "logic/core/scene_pop_ups.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/models/stats_data_model.h"
#include "logic/game/client_game_runner.h"
#include "logic/meta/meta_data.h"
#include "logic/networking/internet_connectivity_action.h"
#include "logic/screens/game/onboarding_game_screen_presenter.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/models/game_screen_model.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "logic/screens/models/main_menu_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "tech/general/log.h"
#include "view/core/audio_manager.h"
#include "view/core/content_download_manager.h"
#include "view/data/meta_game_data.h"
#include "view/game/server_manager.h"

namespace View {

using Engine::Ref;
using Logic::Globals;
using Logic::OnBoardingStates;
using Tech::NextFrame;
using Tech::Routine;

namespace {

Ref<Logic::Stadium> firstStadium() { return GameGlobals::MetaData->StadiumData.At(1)->Data; }
template <class T> Ref<T> modelOf() { return Globals::ScreenModels->GetDataModel<T>(); }

/// Shows a connection error and waits until the player retries. Uses the first scene's pop-up, because other pop-ups need an open section.
Routine askToTryAgain(std::string reason) {
    Globals::AppServicesHandler->LogToCrashReporter("ConnectionPopup => OnBoarding Connection");
    Globals::ScenePopUps->ShowNoInternet("OnBoarding", reason, 0);
    co_await Logic::InternetConnectivityAction::WaitForRetry();
}

Routine connectToTutorial(Ref<Logic::GameSettings> settings) {
    Tech::CodeDiagnostic time("Tutorial => AttemptToConnectToServer");
    while (true) {
        const auto attempt = GameGlobals::ServerManager->AttemptToConnectToServer(Logic::ServerType::LocalTutorial, settings);
        co_await EndOf(attempt);
        if (attempt->Value.IsConnectedToServer) co_return;
        co_await askToTryAgain("TutorialServer");
    }
}
}

Routine Tutorial::StartTutorial() {
    if (Globals::UserLoginManager->IsLoggedIn()) Globals::UserLoginManager->LogOutAll("FromOnboardingLaunch");
    Logic::Saved<Logic::OnBoardingDataModel>()->UpdateOnBoardingState(OnBoardingStates::Loading, true, true);
    Logic::Saved<Logic::StatsDataModel>()->TotalMatches = 0; // chooses the first of the scripted opponents

    const auto settings = std::make_shared<Logic::GameSettings>(Logic::TutorialMode(), firstStadium(), Logic::MatchMakingBracketType::Neutral);
    co_await connectToTutorial(settings);
    Globals::LoadingScreenPresenter->SetActive(true);
    modelOf<Logic::LobbyScreenModel>()->GameSettings = settings;
    const auto creator = GameGlobals::ServerManager->GetGameCreator(settings);
    const auto game = creator->CreateGame();
    co_await EndOf(game);

    modelOf<Logic::MainMenuScreenModel>()->SetupGameEntered();
    modelOf<Logic::GameScreenModel>()->GameRunner = std::dynamic_pointer_cast<Logic::ClientGameRunner>(game->Value.GameRunner);
    Globals::PopUps->DismissCurrentPopup();
    co_await loadTutorialScene("Tutorial.StartTutorial");
    if (Globals::SectionController->IsTransitioning() || Logic::CurrentSectionType() != Logic::SectionType::Tutorial)
        co_return; // the player has tapped quickly and already left the lessons, or they couldn't be loaded
    if (const auto match = modelOf<Logic::GameScreenModel>()->GameRunner; !match || match->IsDeleted()) {
        co_await endSection(); // the first attempt to load the section has failed and deleted the match, so the practice starts again
        co_await StartTutorial();
        co_return;
    }
    const auto screen = Globals::CurrentScreenController()->GetScreenPresenterOfType(static_cast<int>(Logic::TutorialScreenType::OnBoardingGameplay));
    co_await std::dynamic_pointer_cast<Logic::OnBoardingGameScreenPresenter>(screen)->DoGamePreload();
    Logic::Saved<Logic::OnBoardingDataModel>()->UpdateOnBoardingState(OnBoardingStates::WendrockIntro, true, true);
    GameGlobals::AudioManager->PlayBackgroundMusic(true);
}

Routine Tutorial::enterFirstMatch() {
    Globals::LoadingScreenPresenter->SetActive(true);
    const auto match = modelOf<Logic::GameScreenModel>();
    if (const auto runner = std::exchange(match->GameRunner, nullptr)) {
        // logged as an error, because the console shows each end of a match
        Tech::Log::Error("Tutorial.MoveFromTutorialToFirstMatch => GameRunner.Delete");
        runner->Delete();
    }
    co_await endSection();
    modelOf<Logic::LobbyScreenModel>()->GameSettings = GameGlobals::ServerManager->CreateGameSettings(firstStadium());
    constexpr int lobby = static_cast<int>(Logic::TutorialScreenType::Lobby),
                  lessons = static_cast<int>(Logic::TutorialScreenType::OnBoardingGameplay);
    Globals::SectionController->GotoScreenOnLoad(lobby);
    co_await loadTutorialScene("OnBoardingGameScreenView.transitionToGame");
    // checks that the lobby and the lessons have opened, because the player couldn't continue without them
    const auto screens = Globals::CurrentScreenController();
    if (!screens || screens->ActiveScreen()->ScreenID() != lobby) throw Tech::WendrockException("The lobby did not open");
    if (!screens->GetScreenPresenterOfType(lessons)->HasLoaded()) throw Tech::WendrockException("The lessons did not load");
    Globals::LoadingScreenPresenter->SetActive(false);
}

/// `enterFirstMatch` deletes the section, so its coroutine has no owner. This function reports errors of this coroutine.
Routine Tutorial::MoveFromTutorialToFirstMatch() {
    const auto entry = Tech::New<Tech::Coroutine>(enterFirstMatch(), false);
    co_await EndOf(entry);
    if (entry->HasBrokenOff()) Globals::ScenePopUps->ShowDataIssues("The change from the lessons to the first match failed");
}

/// Unloads the stadium and deletes the current section.
Routine Tutorial::endSection() {
    const auto unload = Engine::Scenes::Unload(Engine::Scenes::Active());
    co_await unload;
    Engine::Assets::ReleaseUnused();
    Globals::SectionController->DeleteCurrentSection();
    co_await NextFrame();
}

Routine Tutorial::loadTutorialScene(std::string transitionID) {
    const auto scene = ContentSystem::SceneOf(firstStadium()->ID);
    Tech::Log::Info("LoadTutorialScene " + scene);
    // Shows a spinner, because the progress bar is already full after the app's start. A download shows the progress bar again.
    const auto showSpinner = [] { Globals::LoadingScreenPresenter->ShowLoadingSpinner(""); };
    while (true) {
        const auto load = Tech::New<Tech::Future<bool>>("Future: LoadTutorialScene");
        const auto end = [load, showSpinner](bool hasLoaded) {
            showSpinner();
            load->SetValue(hasLoaded);
        };
        GameGlobals::ContentDownloadManager->LoadSceneAsync(
            scene, [end] { end(true); }, [end] { end(false); });
        showSpinner();
        co_await EndOf(load);
        if (load->Value) break;
        co_await askToTryAgain("TutorialScene");
    }
    const auto move = Globals::SectionController->TransitionToSection(Logic::SectionType::Tutorial, transitionID);
    co_await move;
}

}
