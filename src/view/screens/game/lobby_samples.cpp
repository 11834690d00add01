// Sample states of the lobby, for viewing and testing. `./play --open Lobby:found` opens the lobby and keeps it in the state `found`.
#include "engine/core/clock.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/player_data_model.h"
#include "logic/screens/game/lobby_screen_presenter.h"
#include "view/game/stadium/stadium_references.h"
#include "view/screens/built_screens.h"

namespace View {

using Engine::Ref;
using Logic::ILobbyScreenView;
using Logic::Globals;

namespace {

// Null if there is no screen controller, or if the active screen isn't a `LobbyScreenPresenter`.
Ref<Logic::LobbyScreenPresenter> openLobby() {
    const auto screens = Globals::CurrentScreenController();
    return screens ? std::dynamic_pointer_cast<Logic::LobbyScreenPresenter>(screens->ActiveScreen()) : nullptr;
}

Engine::Routine hold(std::function<void(ILobbyScreenView&)> show) {
    while (!openLobby()) co_await Tech::NextFrame();
    // Remembered so that the check after the waits notices if the lobby was closed, or opened
    // again with another view.
    const auto view = openLobby()->View;
    // The wait for the stadium is limited to 10 seconds, so that the sample also appears if no
    // stadium loads.
    const double begun = Engine::Clock::Uptime();
    while (!StadiumEnvironmentReferences::Instance && Engine::Clock::Uptime() < begun + 10) co_await Tech::NextFrame();
    co_await Tech::Seconds(0.2f);
    if (!openLobby() || openLobby()->View != view) co_return;
    view->StadiumReady.Clear(); // unsubscribes the search: otherwise, it would begin when the cricketers have loaded, and replace the sample's state
    openLobby()->Search->EndAttempt();
    openLobby()->Search->Leave();
    show(*view);
}

// Registers a sample. The static list owns the samples until the program ends. The coroutine is
// created only when a sample is opened, and receives its own copy of `show`.
void hold(const char* state, std::function<void(ILobbyScreenView&)> show) {
    static std::vector<std::unique_ptr<Sample>> all;
    all.push_back(std::make_unique<Sample>(Logic::GameScreenType::Lobby, state, [show] { Tech::New<Tech::Coroutine>(hold(show)); }));
}

void find(ILobbyScreenView& view) {
    const auto opponent = std::make_shared<Logic::PlayerData>("Ravi", "2", "sample", "", "BB", 74, Logic::PlayerDataModel::GetPlayerCardDeck(),
                                                              Logic::PlayerType::Human, -1, Logic::PlayerState::InGame);
    view.SetGameConnected();
    view.SetPlayer(opponent, 1);
    view.StartPotAnimation();
}

// The value has no use: its initialization registers the samples when the program starts.
const bool endings = [] {
    // An empty function is enough here, because `EnteredScreen` has already put placeholders in
    // the places and `hold` has stopped the search.
    hold("searching", [](ILobbyScreenView&) {});
    hold("found", find);
    hold("counting", [](ILobbyScreenView& view) {
        find(view);
        view.SetGameTimerText(3);
    });
    hold("alone", [](ILobbyScreenView& view) { view.NotifyPlayerOfServerError(Logic::ServerError::Planned_No_Opponent_Found); });
    // `find` has set an opponent, so the pop-up says "disconnection_description". In the state
    // `alone`, the same branch finds no opponent and says "try_again_description".
    hold("broken_off", [](ILobbyScreenView& view) {
        find(view);
        view.NotifyPlayerOfServerError(Logic::ServerError::TimedOut_DataMissing);
    });
    hold("down", [](ILobbyScreenView& view) { view.NotifyPlayerOfServerError(Logic::ServerError::FailedToConnect); });
    return true;
}();
}

}
