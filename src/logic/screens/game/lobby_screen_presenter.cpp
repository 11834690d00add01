/*
 * Finds an opponent, presents him and starts the match after a countdown. The view's
 * `StadiumReady` begins the search, whose game creator produces a result for
 * `onGameCreatorFinished`. An accepted match then runs two coroutines side by side: one waits for
 * the players' pictures, the other loads the gameplay screen and counts down. Problems on the way
 * are reported to `Search`, which is the common place for failing, giving up and trying again.
 * Deleting the match also ends its countdown and its loading.
 */
#include "logic/screens/game/lobby_screen_presenter.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/player_data_model.h"
#include "logic/screens/game/gameplay_screen_presenter.h"
#include "logic/screens/models/main_menu_screen_model.h"
#include <cmath>

namespace Logic {

namespace Log = Tech::Log;

static Ref<GameScreenModel> match() { return Globals::ScreenModels->GetDataModel<GameScreenModel>(); }

void LobbyScreenPresenter::Start() {
    OrvaneScreenPresenter::Start();
    Search = Tech::New<OpponentSearch>(); // not owned by this screen, so that it continues while a pop-up pauses the screen
    // The screen doesn't own the search, so it must delete it explicitly.
    On(Deleted, [this] { Search->Delete(); });
    On(Search->Began, [this] { View->ResetLobbyScreen(); });
    On(Search->GameCreatorReady, &LobbyScreenPresenter::createGame);
    On(Search->Failed, [this](ServerError error) { View->NotifyPlayerOfServerError(error); });
    On(View->StadiumReady, [this] { Search->Begin(); });
    On(View->TryAgainPressed, [this] { Search->TryAgain(); });
}

// The lobby can be opened in the menu's section or in the match's section, and each numbers its
// screens with its own enum.
int LobbyScreenPresenter::ScreenID() const {
    return Section->Type() == SectionType::FrontEnd ? static_cast<int>(FrontEndScreenType::HeadToHeadLobby) : static_cast<int>(GameScreenType::Lobby);
}

void LobbyScreenPresenter::EnteredScreen() {
    // The cast gives null in the match's section, and the menu's bars and background are then left
    // alone.
    if (const auto frontEnd = dynamic_cast<FrontEndSection*>(Section.Get().get())) {
        frontEnd->SetBottomNavigationBarActive(false);
        frontEnd->SetTopConsumablesBarActive(false);
        frontEnd->SetMenuSceneBackground(false);
    }
    const auto own = Saved<PlayerDataModel>();
    const auto player = own->GetPlayerData();
    PlayerData::SetPlayerAvatar(own->GetAvatar(), player->PlayerID);
    match()->GameDeductionComplete = false;
    OrvaneScreenPresenter::EnteredScreen();
    View->SetSearchingForGameText();
    View->SetPlayer(player, 0);
}

void LobbyScreenPresenter::ExitedScreen() {
    OrvaneScreenPresenter::ExitedScreen();
    Search->Leave();
    if (Section->Type() != SectionType::FrontEnd) return; // a match that begins now still needs the server
    if (const auto server = IMatchEntry::Instance->Server) server->Disconnect(DisconnectionReason::ClientForced);
}

void LobbyScreenPresenter::createGame(const Ref<BaseClientGameCreator>& creator) {
    // Both listeners are added before `CreateGame`, so that no player who joins at once is missed
    // in the log.
    On(creator->PlayerJoinedLobby, [](const PlayerData& player) { Log::Info("Player Joined Lobby: " + player.ToString()); });
    On(creator->PlayerLeftLobby, [](const PlayerData& player) { Log::Info("Player Left Lobby: " + player.ToString()); });
    const auto game = creator->CreateGame();
    // The inner lambda refers to `result` by reference, so it is valid only while this event is
    // being handled.
    On(game->Arrived, [this](const GameCreationResult& result) { Search->Try([&] { onGameCreatorFinished(result); }); });
}

void LobbyScreenPresenter::onGameCreatorFinished(const GameCreationResult& result) {
    Log::Info("LobbyScreenPresenter.onGameCreatorFinished");
    // The error is checked first, because the code below relies on having a match.
    if (result.Error != ServerError::None) return Search->Fail(result.Error);
    const auto runner = std::dynamic_pointer_cast<ClientGameRunner>(result.GameRunner);
    if (!View->CanShowPlayersOf(*runner->GetTarvelOpponent()->PlayerData)) {
        // The match is deleted before the search gives up, so that a match which the view can't
        // show doesn't go on.
        runner->Delete();
        return Search->GiveUp();
    }
    Search->NoteFound();
    View->SetGameConnected();
    // Runs beside the countdown, so a slow picture delays only the display of the opponent and not
    // the match.
    NewCoroutine(showOpponent(runner));
    startGame(runner);
    logMatchmaking(*runner);
}

Routine LobbyScreenPresenter::showOpponent(Ref<ClientGameRunner> gameRunner) {
    std::vector<Ref<Tech::Future<Engine::Bytes>>> pictures;
    for (const auto& player : gameRunner->GetPlayerData()) pictures.push_back(player->GetPlayerAvatarAsync());
    const auto longest = NewTimerInSeconds(LongestAvatarWaitInSeconds);
    // A deleted future is one that is finished. The loop waits for the pictures of all players,
    // but no longer than the timer runs.
    const auto isThere = [](const auto& picture) { return picture->IsDeleted(); };
    while (!longest->IsDeleted() && !std::all_of(pictures.begin(), pictures.end(), isThere)) co_await Tech::NextFrame();
    longest->Delete();
    if (!gameRunner->IsDeleted()) View->SetPlayer(gameRunner->GetTarvelOpponent()->PlayerData, 1); // deleted: the match was cancelled
}

// ---- start of the match

void LobbyScreenPresenter::startGame(const Ref<ClientGameRunner>& gameRunner) {
    Log::Info("LobbyScreenPresenter.startGame");
    Globals::ScreenModels->GetDataModel<MainMenuScreenModel>()->SetupGameEntered();
    // Must be stored before the countdown coroutine starts, because the gameplay view loads the
    // match from this field.
    match()->GameRunner = gameRunner;
    View->StartPotAnimation();
    Model->GameLoading = true;
    const auto countDown = NewCoroutine(runCountDownTimerAfterDelay(gameRunner), true, "runCountDownTimerAfterDelay");
    need(*countDown);
    On(gameRunner->Deleted, [countDown] { countDown->Delete(); });
}

// For coroutines without which the match can't begin: if one breaks off, the search is given up
// instead of leaving the player waiting in the lobby.
void LobbyScreenPresenter::need(Tech::Coroutine& part) {
    On(part.BrokenOff, [this] { Search->GiveUp(); });
}

Routine LobbyScreenPresenter::runCountDownTimerAfterDelay(Ref<ClientGameRunner> gameRunner) {
    const auto screen = Section->ScreenController()->GetScreenPresenterOfType(static_cast<int>(GameScreenType::Gameplay));
    const auto gameplay = std::dynamic_pointer_cast<GameplayScreenPresenter>(screen);
    if (!gameplay) co_return Search->GiveUp(); // the lobby was opened in the menu's section, which has no matches
    // Loading starts before the delay, so the delay and the countdown both serve as loading time.
    const auto preload = NewCoroutine(gameplay->DoGamePreload(gameRunner));
    On(gameRunner->Deleted, [preload] { preload->Delete(); });
    need(*preload);

    Log::Info("LobbyScreenPresenter.runCountDownTimerAfterDelay");
    co_await Tech::Seconds(DelayBeforeCountDownInSeconds);
    Log::Info("LobbyScreenPresenter.runCountDownTimerAfterDelay 2");
    const auto countDown = NewTimerInSeconds(CountDownTimeInSeconds);
    // The wait ends as soon as the match has loaded, but against a bot after the countdown at the latest. A human opponent's match starts when this
    // device has sent `ReadyForGame`, so he would play alone while this device is still loading.
    const bool isAgainstPerson = gameRunner->Server->ServerType() == ServerType::RoomService;
    while (!preload->IsDeleted() && (isAgainstPerson || !countDown->IsDeleted())) {
        // Rounded up, so 2.3 s are shown as 3, and 0 appears only when the time is over. Against a
        // person the loop can outlast the timer, and the text then stays at 0.
        View->SetGameTimerText(std::ceil(std::max(0.0f, countDown->RemainingTimeInSeconds())));
        co_await Tech::NextFrame();
    }
    // If loading ended first, the timer is still running and must be removed.
    countDown->Delete();
    Log::Info("LobbyScreenPresenter.transitionToGame");
    View->NotifyReadyForGame();
    Search->AwaitOpponent();
}

// Returns how far the opponent's trophies are above or below the player's own, in percent: 250
// against 200 gives 50 * 100 / 200 = 25, and 150 gives -25. Without own trophies there is nothing
// to divide by, so the result is empty.
std::optional<std::int64_t> LobbyScreenPresenter::OpponentTrophyPercentage(std::int64_t own, std::int64_t opponents) {
    if (own <= 0) return {};
    return std::llrint(static_cast<float>((opponents - own) * 100) / static_cast<float>(own));
}

void LobbyScreenPresenter::logMatchmaking(const ClientGameRunner& gameRunner) const {
    const auto& stadium = *Model->GameSettings->StadiumData;
    const int own = gameRunner.HumanPlayerView->PlayerData->PlayerTrophiesCount,
              opponents = gameRunner.GetTarvelOpponent()->PlayerData->PlayerTrophiesCount;
    AnalyticsUtility::LogMatchmakingFinish(static_cast<int>(stadium.Order), stadium.NameInEnglish(), gameRunner.GetMatchmakingResult(),
                                           Model->LobbyMatchupTiming, OpponentTrophyPercentage(own, opponents));
}

}
