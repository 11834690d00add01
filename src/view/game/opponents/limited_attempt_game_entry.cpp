#include "view/game/opponents/limited_attempt_game_entry.h"
#include "engine/core/app.h"
#include "engine/scene/scenes.h"
#include "logic/core/navigation.h"
#include "logic/core/scene_pop_ups.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/player_data_model.h"
#include "logic/game/opponents/single_player_game_creator.h"
#include "logic/meta/meta_data.h"
#include "logic/networking/internet_connectivity_action.h"
#include "logic/screens/game/gameplay_screen_presenter.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "logic/screens/models/main_menu_screen_model.h"
#include "view/core/content_download_manager.h"
#include "view/data/meta_game_data.h"
#include "view/game/server_manager.h"
#include "view/game/sides/human_player_view.h"
#include "view/game/sides/networked_player_view_factory.h"
#include "view/game/stadium/stadium_references.h"

namespace View {

using Engine::Ref;
using Logic::Globals;
using Tech::NextFrame;
using Tech::Routine;

template <class T> static Ref<T> screenModel() { return Globals::ScreenModels->GetDataModel<T>(); }

/// Connects to the server, which runs on this device. If this fails, which is unlikely, the player can retry.
static Routine connect(Ref<Logic::GameSettings> settings) {
    while (true) {
        const auto attempt = GameGlobals::ServerManager->AttemptToConnectToServer(Logic::ServerType::SinglePlayer, settings);
        co_await EndOf(attempt);
        if (attempt->Value.IsConnectedToServer) co_return;
        Globals::ScenePopUps->ShowNoInternet("OnBoarding", "", 0); // it is agreed that analytics counts this error among those of the tutorial
        co_await Logic::InternetConnectivityAction::WaitForRetry();
    }
}

static Routine waitForPictures(Logic::Players players) {
    for (const auto& player : players) {
        const auto picture = player->GetPlayerAvatarAsync();
        co_await EndOf(picture);
    }
}

/// Returns the player's record for the match. Its team contains the event's batter; the saved team doesn't change.
static Ref<Logic::PlayerData> playerFor(const Logic::LimitedAttemptData& event) {
    const auto own = Logic::Saved<Logic::PlayerDataModel>();
    const auto player = own->GetPlayerData();
    Logic::PlayerData::SetPlayerAvatar(own->GetAvatar(), player->PlayerID); // otherwise, the match would wait for the download of his image
    player->CardDeck.CharacterDeckCardIDs.front() = event.BatterID;
    player->CardDeck.CharacterDeckLevels.front() = event.BatterLevel;
    return player;
}

Routine LimitedAttemptGameEntry::StartLimitedAttempt(Ref<Logic::LimitedAttemptData> event) {
    auto& loader = *Globals::LoadingScreenPresenter;
    loader.ShowLoadingSpinner(""); // shown until the match is visible
    loader.ShowTips(); // `ShowLoadingSpinner` has hidden the tip
    loader.SetActive(true);
    loader.ForceKeepLoaderOn = true;
    // Agreed, although today's only caller is in the menu. `TransitionToSection` can't open the current section again.
    if (Logic::CurrentSectionType() == Logic::SectionType::Game) Globals::SectionController->DeleteCurrentSection();

    const Logic::LimitedAttemptMode mode(static_cast<std::uint16_t>(event->RoundNumber), static_cast<std::uint16_t>(event->BallsPerRound));
    const auto stadium = GameGlobals::MetaData->StadiumData.At(event->StadiumID)->Data;
    const auto settings = std::make_shared<Logic::GameSettings>(mode, stadium, Logic::MatchMakingBracketType::Neutral);
    co_await connect(settings);

    // The profile is copied only after connecting: a reload gives the player another session id, and the match wouldn't recognise him.
    const auto player = playerFor(*event);
    screenModel<Logic::LobbyScreenModel>()->GameSettings = settings;
    screenModel<Logic::LobbyScreenModel>()->ActiveLimitedAttemptData = event;
    const auto server = GameGlobals::ServerManager->Server;
    const auto views = std::make_shared<NetworkedPlayerViewFactory>(player, server, settings);
    const auto creator = Tech::New<Logic::SinglePlayerGameCreator>(server, player, settings, views, Globals::ConsumablesManager->GetTrophiesAmount());
    const auto game = creator->CreateGame();
    co_await EndOf(game);
    if (!game->Value.GameRunner) throw Tech::WendrockException("The match could not be created");
    co_await waitForPictures(creator->Players());
    creator->Delete(); // deleting the creator doesn't delete the match

    screenModel<Logic::GameScreenModel>()->GameRunner = std::dynamic_pointer_cast<Logic::ClientGameRunner>(game->Value.GameRunner);
    const auto menu = screenModel<Logic::MainMenuScreenModel>();
    menu->SetupGameEntered();
    menu->LastGameMode = Logic::ModeType::Limited_Attempt; // set now, so that the event's page opens even after an error in the match
    Globals::SectionController->GotoScreenOnLoad(static_cast<int>(Logic::GameScreenType::Intro));
    const auto move = Globals::SectionController->TransitionToSection(Logic::SectionType::Game, "LimitedAttemptGameEntry.StartLimitedAttempt");
    co_await move;
}

Routine LimitedAttemptGameEntry::OnLimitedAttemptSectionLoaded() {
    co_await EndOf(GameGlobals::ContentDownloadManager->TellAfterLongDownload());
    auto& loader = *Globals::LoadingScreenPresenter;
    loader.SetActive(true); // the pop-up about the download hides the loading screen
    loader.ForceKeepLoaderOn = true;

    const auto runner = screenModel<Logic::GameScreenModel>()->GameRunner;
    const auto screen = Globals::CurrentScreenController()->GetScreenPresenterOfType(static_cast<int>(Logic::GameScreenType::Gameplay));
    co_await std::dynamic_pointer_cast<Logic::GameplayScreenPresenter>(screen)->DoGamePreload(runner);
    if (runner->IsDeleted()) throw Tech::WendrockException("The match was deleted while it loaded");
    loader.ForceKeepLoaderOn = false;
    Tech::Log::Info("LobbyScreenPresenter.transitionToGame");
    std::dynamic_pointer_cast<HumanPlayerView>(runner->HumanPlayerView)->NotifyReadyForGame();
    Globals::SectionController->CurrentSection->TransitionToScreen(static_cast<int>(Logic::GameScreenType::Intro), false);
}

namespace {

/// Changes from the menu to the event's match. This object has no owner, because the menu's section is deleted meanwhile.
class Entry final : public Tech::Transient {
public:
    explicit Entry(Ref<Logic::LimitedAttemptData> event) : Transient("Event entry"), _event(std::move(event)) {}

private:
    void Start() override {
        Transient::Start();
        const auto way = NewCoroutine(enter(), false);
        On(way->Deleted, [this, way] {
            if (!way->HasBrokenOff()) return Delete();
            On(NewCoroutine(leadBack(), false)->Deleted, [this] { Delete(); });
        });
    }

    Routine enter() {
        co_await LimitedAttemptGameEntry::StartLimitedAttempt(_event);
        if (Logic::CurrentSectionType() != Logic::SectionType::Game || !StadiumEnvironmentReferences::Instance)
            throw Tech::WendrockException("The match's section or its stadium did not load");
        co_await LimitedAttemptGameEntry::OnLimitedAttemptSectionLoaded();
    }

    /// Returns to the event's page after an error. The attempt doesn't count as used.
    static Routine leadBack() {
        auto& loader = *Globals::LoadingScreenPresenter;
        loader.ForceKeepLoaderOn = false;
        while (Globals::SectionController->IsTransitioning()) co_await NextFrame(); // otherwise the match's section would open without a match
        if (Logic::CurrentSectionType() == Logic::SectionType::Game) {
            Globals::SectionController->TransitionToSection(Logic::SectionType::FrontEnd, "LimitedAttemptGameEntry.leadBack");
            co_return;
        }
        // The match's section isn't open, so leaving it can't close the connection and unload the stadium. If both stayed, the next match would
        // reuse the connection, and there would be two stadiums.
        using Engine::App::Guard; // an error during clean-up must not prevent the return to the menu
        Guard([] { GameGlobals::ServerManager->Disconnect(); });
        if (const auto runner = std::exchange(screenModel<Logic::GameScreenModel>()->GameRunner, nullptr)) Guard([&] { runner->Delete(); });
        const auto ground = Engine::Scenes::Active();
        if (ground.Index == 0) co_return; // the menu is open again, and has unloaded the stadium
        Engine::Scenes::Unload(ground);
        loader.SetActive(false);
    }

    const Ref<Logic::LimitedAttemptData> _event;
};

}

void LimitedAttemptGameEntry::Enter(Ref<Logic::LimitedAttemptData> event) { Tech::New<Entry>(std::move(event)); }
}
