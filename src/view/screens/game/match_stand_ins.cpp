// The way into a match, until its screen stands. It shows nothing of its own.
#include "engine/scene/scenes.h"
#include "logic/data/base_save_player_data.h"
#include "logic/meta/meta_data.h"
#include "logic/screens/game/gameplay_screen_presenter.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "logic/screens/models/main_menu_screen_model.h"
#include "view/core/content_download_manager.h"
#include "view/game/human_player_view.h"
#include "view/game/server_manager.h"
#include "view/screens/built_screens.h"

namespace View {

using Logic::GameScreenType;
using Logic::Globals;
using Engine::Routine;

namespace {

// Lets a presenter exist without a template. `LoadAsync` ends at once, so loading this view takes
// no time.
struct NoView final : OrvaneFramework::IScreenView, Engine::Listener {
    Routine LoadAsync() override { co_return; }
    void SetActive(bool) override {}
    void HandleInput() override {}
    void Delete() override {}
    void EnteredScreen() override {}
    void ExitedScreen() override {}
};

// A presenter for a screen type that has nothing to show. Its name and its ID both come from
// `type`, so they can't disagree, and a derived class adds the work in `EnteredScreen`.
template <class TModel> struct StandIn : Logic::GameScreenPresenter<OrvaneFramework::IScreenView, TModel> {
    using Base = Logic::GameScreenPresenter<OrvaneFramework::IScreenView, TModel>;
    StandIn(Logic::GameSection& section, GameScreenType type) : Base(std::make_shared<NoView>(), section, Engine::NameOf(type)), _type(type) {}
    int ScreenID() const override { return static_cast<int>(_type); }
    bool IsBackEnabled() const override { return false; }

private:
    const GameScreenType _type;
};

// Takes the lobby's place in the match's section and sets the match up without a search. It
// connects to the local server, creates the match, loads what is lacking, preloads the gameplay
// screen and finally reports the player as ready.
class Lobby final : public StandIn<Logic::LobbyScreenModel> {
public:
    explicit Lobby(Logic::GameSection& section) : StandIn(section, GameScreenType::Lobby) {}

private:
    void EnteredScreen() override {
        StandIn::EnteredScreen();
        const auto match = NewCoroutine(setUpMatch());
        // Does nothing after a success. If an exception has ended the setup, it returns to the
        // menu, so that the player isn't kept behind the loading screen.
        const auto leave = [match] {
            if (match->HasBrokenOff()) Globals::SectionController->TransitionToSection(Logic::SectionType::FrontEnd, "The match could not be set up");
        };
        // The coroutine may already have ended, and then its `Deleted` event would come too early
        // for a listener. The futures in `setUpMatch` are checked before each wait for the same
        // reason.
        if (match->IsDeleted()) leave();
        else On(match->Deleted, leave);
    }

    Routine setUpMatch() {
        co_yield Tech::Milliseconds(100); // the move into this section lowers the loading screen
        Globals::LoadingScreenPresenter->SetActive(true);
        // The level select has chosen, and loaded the place; who moves into this section without it plays at the first one.
        const bool isThere = Engine::Scenes::Active().Index != 0;
        // Settings that already exist are replaced too if the scene with index 0 is active,
        // because the stadium they name isn't loaded then.
        if (!isThere || !Model->GameSettings) Model->GameSettings = GameGlobals::ServerManager->CreateGameSettings(Logic::MetaData::Instance->AllStadiums.front());
        const auto settings = Model->GameSettings;
        Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameDeductionComplete = false;

        const auto connection = AddDependant(GameGlobals::ServerManager->AttemptToConnectToServer(Logic::ServerType::Local, settings));
        if (!connection->IsDeleted()) co_yield connection;
        // The value is read after the future has ended. The exception carries the name of the
        // error and breaks the setup off, which leads to `leave` above.
        if (!connection->Value.IsConnectedToServer) throw Tech::WendrockException("No server: " + Engine::NameOf(connection->Value.Error));
        const auto creator = AddDependant(GameGlobals::ServerManager->GetGameCreator(settings));
        const auto creation = creator->CreateGame();
        if (!creation->IsDeleted()) co_yield creation;
        // The cast gives null if no runner was created, and also if the runner is of another type.
        // Both end the setup below.
        const auto runner = std::dynamic_pointer_cast<Logic::ClientGameRunner>(creation->Value.GameRunner);
        if (!runner) throw Tech::WendrockException("No match: " + Engine::NameOf(creation->Value.Error));

        auto& downloads = *GameGlobals::ContentDownloadManager;
        if (!downloads.CheckIfCharactersLoaded()) {
            const auto players = NewFuture<bool>("Players");
            downloads.LoadCharacterTemplates(ContentSystem::RemoteCharacters, [players] {
                if (!players->IsDeleted()) players->SetValue(true);
            });
            if (!players->IsDeleted()) co_yield players;
        }
        const auto scene = NewFuture<bool>("Stadium");
        // With a stadium already loaded, the future gets its value at once, so that the check
        // below serves both cases. Otherwise, the ID forms the path: ID 4 loads "Levels/Level_4".
        if (isThere) scene->SetValue(true);
        else downloads.LoadSceneAsync("Levels/Level_" + std::to_string(settings->StadiumData->ID), [scene] {
            if (!scene->IsDeleted()) scene->SetValue(true);
        });
        if (!scene->IsDeleted()) co_yield scene;
        Globals::ScreenModels->GetDataModel<Logic::MainMenuScreenModel>()->SetupGameEntered();
        // Stored only now, so that a failure to connect or to create the match leaves the model's
        // earlier runner in place.
        Globals::ScreenModels->GetDataModel<Logic::GameScreenModel>()->GameRunner = runner;
        Model->GameLoading = true;
        const auto screen = Section->ScreenController()->GetScreenPresenterOfType(static_cast<int>(GameScreenType::Gameplay));
        const auto preload = NewCoroutine(std::dynamic_pointer_cast<Logic::GameplayScreenPresenter>(screen)->DoGamePreload(runner));
        if (!preload->IsDeleted()) co_yield preload;
        // Passes a failed preload on to this coroutine. Without it, the player would be reported
        // as ready for a match whose screen isn't prepared.
        preload->ThrowIfBrokenOff();
        std::dynamic_pointer_cast<HumanPlayerView>(runner->HumanPlayerView)->NotifyReadyForGame();
    }
};

// Registers the class as the screen for `GameScreenType::Lobby` when the program starts. The
// function creates a new presenter for the given section.
const BuiltScreen lobby(GameScreenType::Lobby, [](Logic::GameSection& section) { return Tech::New<Lobby>(section); });

}

}
