#include "logic/game/connection/game_disconnection_handler.h"
#include "engine/core/app.h"
#include "engine/core/clock.h"
#include "logic/core/globals.h"
#include "logic/core/navigation.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/game/client_game_runner.h"
#include "logic/game/connection/match_clocks.h"
#include "logic/networking/connectivity.h"
#include "logic/networking/room_connection_manager.h"
#include "logic/networking/room_server.h"
#include "logic/screens/loading_screen_presenter.h"
#include "logic/screens/models/main_menu_screen_model.h"
#include "logic/screens/popups/network_pop_ups.h"
#include "logic/screens/popups/pop_ups.h"
#include "logic/screens/screen_types.h"

namespace Logic {

namespace Log = Tech::Log;

GameDisconnectionHandler::GameDisconnectionHandler(LocalSide& side, Engine::Ref<GameScreenModel> gameModel, Engine::Ref<IServer> server)
    : _side(side), _gameScreenModel(std::move(gameModel)), _server(std::move(server)) {}

void GameDisconnectionHandler::SetGameReady() {
    _gameScreenModel->EarlyDisconnectException = false;
    On(_server->Disconnected, &GameDisconnectionHandler::onDisconnectedFromServer);
    On(_server->PacketManager().MessageReceived, &GameDisconnectionHandler::onMessageReceived);
    if (auto* room = dynamic_cast<RoomServer*>(_server.get())) On(room->RoomIsGone, &GameDisconnectionHandler::onRoomIsGone);
}

/// Ends the match, because the room service was restarted, or the player's place in the room has expired.
void GameDisconnectionHandler::onRoomIsGone(double secondsCutOff) {
    if (_gameEnded) return;
    // The room can no longer confirm the last packets. But they were sent, so the opponent's match has ended with the same result.
    if (_hasLeftInTheEnd) return SetGameComplete();
    _saysAway = true;
    // If the player's place can't have expired yet, the service was restarted. A suspended app doesn't notice a lost connection, so the time without
    // frames is added to `secondsCutOff`.
    const double longest = secondsCutOff + Engine::App::MissedSeconds() - _missedBeforeOver + _totalBackgroundRoundTime;
    _hasServiceRestarted = longest * 1000 < RoomConnectionManager::GameplayRoomTTL;
    DisconnectFromTimeout("The room is gone");
}

/// If the opponent has continued earlier, he may soon claim the win. So the absence also counts in the new over.
void GameDisconnectionHandler::RefreshForRoundStart(double secondsBehind) {
    _totalBackgroundRoundTime = _unawaitedTime = 0;
    _side.OverSince.reset();
    _missedBeforeOver = Engine::App::MissedSeconds() - secondsBehind;
}

/// Even without a lost connection, this device can be late, for example if the app freezes or the player takes a call. The opponent may then have
/// claimed the win.
bool GameDisconnectionHandler::mayHaveKeptOpponentWaiting() const {
    const bool wasLate = Engine::App::MissedSeconds() - _missedBeforeOver >= Late || _totalBackgroundRoundTime >= Late;
    return wasLate || _server->HasBeenAway() || hasLoadedForLong();
}

/// True if loading the cricketers took so long that the over's time limit ends before its last ball, or even before its first ball. Only true near
/// the time limit, because an honest opponent doesn't claim the win earlier. Otherwise, a cheater could claim it at any time.
bool GameDisconnectionHandler::hasLoadedForLong() const {
    // The opponent's over may have begun some seconds earlier, so he can claim the win before this device's time limit.
    constexpr double LongLoad = 20, EarliestWin = MatchClocks::OverSeconds - 13;
    if (!_side.OverSince) return false;
    const double now = Engine::Clock::Uptime();
    return now - *_side.OverSince >= EarliestWin && _side.BallsSince.value_or(now) - *_side.OverSince > LongLoad;
}

/// Accepts the opponent's claim that he has won, because otherwise both players would win. Ignores the claim if this device wasn't late.
void GameDisconnectionHandler::onMessageReceived(const Tech::Networking::NetworkMessage& message) {
    if (_gameEnded || !mayHaveKeptOpponentWaiting() || TypeOf(*message.Packet) != PacketType::PlayerStateChange) return;
    const auto change = Read<PlayerStateChange>(*message.Packet);
    if (change.PlayerSessionID != _gameScreenModel->Player->PlayerSessionID || change.State != PlayerState::Disconnected) return;
    _saysAway = !_server->HasBeenAway() && !hasLoadedForLong();
    DisconnectFromTimeout("The opponent has waited in vain");
}

bool GameDisconnectionHandler::CompleteDecidedGame() {
    if (!IsReadySent || !_gameScreenModel->GameRunner->IsResultCertain()) return false;
    SetGameComplete();
    return true;
}

void GameDisconnectionHandler::NoteLeaving() {
    _hasLeftInTheEnd = IsReadySent && _server->IsConnected() && _gameScreenModel->GameRunner->IsResultSettled();
}

void GameDisconnectionHandler::UpdateBackgroundTime(float backgroundedTime, bool isAwaited) {
    if (_gameEnded) return;
    _longestBackgroundTime = std::max(_longestBackgroundTime, backgroundedTime);
    _totalBackgroundRoundTime += backgroundedTime;
    if (!isAwaited) _unawaitedTime += backgroundedTime;
    if (TotalSecondsBackgrounded() >= MaximumAllowedBackgroundTimeInSeconds) DisconnectFromTimeout("Background Time Disconnect");
}

void GameDisconnectionHandler::DisconnectFromTimeout(const std::string& timeoutReason) {
    Log::Breadcrumb("Disconnect - Timeout - " + timeoutReason);
    Log::Error("Disconnect from timeout where background time was " + Engine::ToText(_longestBackgroundTime) + "and reason was " + timeoutReason);
    _server->Disconnect(DisconnectionReason::ClientForced);
}

void GameDisconnectionHandler::DisconnectAndGiveWin(const std::string& timeoutReason) {
    Log::Breadcrumb("Disconnect - Win " + timeoutReason);
    Log::Error("Disconnect - Win - " + timeoutReason);
    _server->Send(PlayerStateChange{_gameScreenModel->GameRunner->GetTarvelOpponent()->PlayerData->PlayerSessionID, PlayerState::Disconnected});
    _server->Disconnect(DisconnectionReason::ClientForcedTimeout);
}

void GameDisconnectionHandler::onDisconnectedFromServer(DisconnectionReason reason) {
    if (_gameEnded) return;
    Log::Error("Disconnect with reason " + Engine::NameOf(reason));
    Log::Breadcrumb("Disconnect - " + Engine::NameOf(reason));
    _gameEnded = _gameScreenModel->EarlyDisconnectException = true;
    const auto runner = _gameScreenModel->GameRunner; // a copy, which keeps the runner alive until the end of this function
    auto& score = _gameScreenModel->GameScorerModel();
    if (reason != DisconnectionReason::ClientForcedTimeout) {
        score.ForceWinForPlayer(*runner->GetTarvelOpponent()->PlayerData);
        return handleLoss(reason);
    }
    score.ForceWinForPlayer(*_gameScreenModel->Player);
    const auto view = runner->HumanPlayerView;
    runner->StopGameDueToDisconnect(true, view->PlayerData);
    if (!view->IsDeleted()) _side.DoEarlyAutoVictory(true);
}

void GameDisconnectionHandler::handleLoss(DisconnectionReason reason) {
    // It is agreed that a loss isn't shown in this step. A match runs in this step only after `SkipHittingTutorial`.
    if (Saved<OnBoardingDataModel>()->OnBoardingState == OnBoardingStates::Tutorial_Match_Loading) return;
    Globals::PopUps->Dismiss(PopUpScreenType::NetworkWaiting);
    Globals::LoadingScreenPresenter->SetActive(false);
    const auto runner = _gameScreenModel->GameRunner;
    const auto winner = runner->GetTarvelOpponent()->PlayerData;
    _side.DoEarlyAutoVictory(false);
    runner->StopGameDueToDisconnect(true, winner);
    Globals::ScreenModels->GetDataModel<MainMenuScreenModel>()->WasDisconnected = true;
    // This coroutine has no owner, because the match and all its objects may be deleted before the next frame.
    Tech::New<Tech::Coroutine>(tellPlayer(reason));
}

Tech::Routine GameDisconnectionHandler::tellPlayer(DisconnectionReason reason) {
    const float longest = _longestBackgroundTime;
    const bool wasAway = _saysAway || (_side.DidDoBackgroundDisconnect && _totalBackgroundRoundTime >= Late);
    const std::string awayKey = _hasServiceRestarted ? "match_lost_restart" : "match_lost_away";
    co_await Tech::NextFrame(); // after this, don't access members, because the handler may be deleted
    if (CurrentSectionType() != SectionType::Game) co_return;
    Log::Info("Disconnect timer at " + Engine::ToText(longest));
    const auto tell = [](PopUpScreenType why) {
        Globals::PopUps->DismissCurrentPopup(); // also cancels a pop-up that is still loading, which would otherwise replace the new pop-up
        Globals::PopUps->Show(why);
    };
    if (wasAway) {
        constexpr auto why = PopUpScreenType::NetworkConnectionBackground;
        std::dynamic_pointer_cast<NetworkConnectionBackgroundPopUpPresenter>(Globals::PopUps->GetPopUp(why))->SetMessage(awayKey);
        tell(why);
    } else if (reason == DisconnectionReason::ClientForced) tell(PopUpScreenType::NetworkConnection);
    else Globals::CurrentScreenController()->TransitionToScreen(static_cast<int>(GameScreenType::GameRewards), false);
}

int GameDisconnectionHandler::playersInRoom() const {
    const auto* room = dynamic_cast<const RoomServer*>(_server.get());
    return room ? room->Rooms->PlayersInRoomCount() : 0;
}

Engine::Ref<Tech::Future<bool>> GameDisconnectionHandler::CheckIfGameHasValidConnection() {
    const auto isValid = NewFuture<bool>("Future: IsInternetConnectionAvailable");
    isValid->EndWith(*NewCoroutine(checkConnection(isValid)));
    return isValid;
}

Tech::Routine GameDisconnectionHandler::checkConnection(Engine::Ref<Tech::Future<bool>> isValid) {
    bool answer = true; // the tutorial, the first match and events need no connection
    if (_server->ServerType() == ServerType::RoomService) {
        answer = _server->IsConnected() && playersInRoom() > 0;
    } else if (_server->ServerType() == ServerType::Local) {
        const auto status = InternetAvailabilityChecker::IsInternetConnectionAvailable();
        co_await EndOf(status);
        answer = status->Value == InternetConnectivityStatus::ConnectedToServer;
    }
    isValid->SetValue(answer);
}

bool GameDisconnectionHandler::IsPlayerOnlyOneLeftInGame() const {
    switch (_server->ServerType()) {
    case ServerType::RoomService: return playersInRoom() == 1;
    case ServerType::Local: return false;
    default: Log::Error("Backup"); return false;
    }
}

}
