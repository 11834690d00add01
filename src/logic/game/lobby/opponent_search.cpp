#include "logic/game/lobby/opponent_search.h"
#include "engine/core/clock.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/dev_log.h"
#include "logic/core/end_clock.h"
#include "logic/core/globals.h"
#include "logic/core/on_app_pause_utility.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/game/client_game_runner.h"
#include "logic/networking/front_end_dev_options_logic.h"
#include "logic/networking/match_type_selector.h"
#include "logic/networking/room_server.h"
#include "logic/screens/models/game_screen_model.h"
#include "tech/general/random.h"
#include <cmath>

namespace Logic {

namespace Log = Tech::Log;

static IMatchEntry& entry() { return *IMatchEntry::Instance; }

static ServerType serverKind() {
    if (!Saved<OnBoardingDataModel>()->IsOnBoardingGameTutorialComplete()) return ServerType::LocalTutorial;
    MatchTypeSelector selector;
    selector.CalculateWinPercentage();
    selector.CalculateCurrentStreak();
    return selector.GetMatchType() == MatchType::Local ? ServerType::Local : ServerType::RoomService;
}

static bool isOpponentInRoom() {
    const auto* room = dynamic_cast<const RoomServer*>(entry().Server.get());
    return room && room->Rooms->PlayersInRoomCount() > 1;
}

OpponentSearch::OpponentSearch() : Service("Opponent Search"), _model(Globals::ScreenModels->GetDataModel<LobbyScreenModel>()) {
    On(Globals::OnAppPausedUtility->OnAppPaused, &OpponentSearch::onApplicationPause);
}

void OpponentSearch::Begin() {
    EndClock(_timeoutTimer);
    EndClock(_matchupTimeoutTimer);
    _model->LobbyMatchupTiming = 0;
    connectToServerAndFindGame(serverKind(), true);
}

/// It is agreed that a retry always uses the default server, not the choice of `MatchTypeSelector`.
void OpponentSearch::TryAgain() { connectToServerAndFindGame(FrontEndDevOptionsLogic::ServerType, true); }

void OpponentSearch::connectToServerAndFindGame(ServerType serverType, bool logAnalytics) {
    Try([=, this] {
        Began.Raise();
        connect(serverType);
        if (logAnalytics) AnalyticsUtility::LogMatchmakingStart(static_cast<int>(stadium().Order), stadium().NameInEnglish());
    });
}

void OpponentSearch::connect(ServerType serverType) {
    if (entry().IsConnectedToServer()) {
        Log::Info("Already connected to server.");
        return findGame();
    }
    Log::Info("Connect to server.");
    _futureConnectToServerResponse = entry().AttemptToConnectToServer(serverType, _model->GameSettings);
    On(_futureConnectToServerResponse->Arrived, [this](const ConnectToServerResponse& response) {
        Log::Info(std::string("Received Connect to Server response: ") + (response.IsConnectedToServer ? "True" : "False"));
        if (!response.IsConnectedToServer) return Fail(response.Error);
        Try([this] { findGame(); });
    });
}

/// The time limit of the search is random, so that players don't recognise a bot by the waiting time. If no opponent is found in this time, the
/// player gets a bot if the limit was at most `BotFallbackMax`, otherwise an error.
void OpponentSearch::findGame() {
    if (_gameCreator) _gameCreator->Delete(); // otherwise, the creator of an earlier search would still listen to the same server
    const float longest = Tech::Random::NextFloat(static_cast<float>(stadium().BotFallbackMin), static_cast<float>(stadium().NoOpponentMax));
    Log::Info("BaseLobbyScreenView.findGame => randomTimer = " + Engine::ToText(longest));
    DevLog("Game creator timeout after : " + Engine::ToText(longest) + " sec");
    EndClock(_timeoutTimer); // otherwise, the timer of an earlier search would continue
    _timeoutTimer = NewTimerInSeconds(longest);
    On(_timeoutTimer->Tick, [this] { DevTime("Remaining time in timeout " + Engine::ToText(_timeoutTimer->RemainingTimeInSeconds()) + " sec"); });
    // A search for a bot has no time limit. It ends with its request to the web service, because another attempt would only repeat the slow request.
    // If the server has just disconnected, `Server` is null, and `GetGameCreator` throws.
    const bool isForPerson = entry().Server && entry().Server->ServerType() == ServerType::RoomService;
    if (isForPerson) {
        const bool getsBot = std::nearbyint(longest) <= static_cast<float>(stadium().BotFallbackMax);
        const auto endSearch = [this, getsBot] { onGameCreatorTimeout(getsBot); };
        On(_timeoutTimer->Elapsed, [this, endSearch, longest] {
            if (!isOpponentInRoom()) return endSearch();
            // An opponent has just entered the room. If this player left now, the opponent's match would never start. So give him 2 s to send his
            // data. The new timer continues at `longest`, because it also measures the duration of the search.
            constexpr float SecondsForHisData = 2;
            _timeoutTimer = NewTimerInSeconds(longest + SecondsForHisData);
            _timeoutTimer->UpdateTimer(longest * 1000);
            On(_timeoutTimer->Elapsed, endSearch);
        });
    }
    _gameCreator = AddDependant(entry().GetGameCreator(_model->GameSettings));
    GameCreatorReady.Raise(_gameCreator);
}

void OpponentSearch::takeSearchTime(float seconds) {
    _model->LobbyMatchupTiming = static_cast<int>(std::nearbyint(seconds));
    EndClock(_timeoutTimer);
}

void OpponentSearch::NoteFound() {
    if (_timeoutTimer) {
        const float seconds = _timeoutTimer->ElapsedTimeInSeconds();
        takeSearchTime(seconds);
        DevTime("Matchup time is : " + Engine::ToText(seconds) + " sec");
    }
    if (!isFirstMatch()) limitMatchup();
}

void OpponentSearch::limitMatchup() {
    EndClock(_matchupTimeoutTimer);
    _matchupTimeoutTimer = NewTimerInSeconds(MatchmakingFailTimeoutTime, "Matchup Timeout Timer");
    On(_matchupTimeoutTimer->Elapsed, [this] {
        DevLog("Game Creator Timeout");
        GiveUp();
    });
}

void OpponentSearch::AwaitOpponent() {
    if (_matchupTimeoutTimer) limitMatchup(); // null: no time limit, as in the first match
}

void OpponentSearch::onGameCreatorTimeout(bool getsBot) {
    DevLog("Game Creator Timeout");
    DevLog(getsBot ? "swapToBotGame : True" : "plannedNoOpponentFound : True");
    takeSearchTime(_timeoutTimer->DurationInSecnods());
    EndAttempt();
    if (getsBot) connectToServerAndFindGame(ServerType::Local, false);
    else Fail(ServerError::Planned_No_Opponent_Found);
}

void OpponentSearch::endConnecting() {
    if (const auto connection = std::exchange(_futureConnectToServerResponse, nullptr)) connection->Delete();
    if (const auto creator = std::exchange(_gameCreator, nullptr)) creator->Delete();
}

/// Catches exceptions, because otherwise the lobby would search forever.
void OpponentSearch::EndAttempt() {
    using Engine::App::Guard;
    const auto match = Globals::ScreenModels->GetDataModel<GameScreenModel>();
    if (const auto runner = std::exchange(match->GameRunner, nullptr)) {
        Log::Error("BaseLobbyScreenView.onGameCreatorTimeout => GameRunner.Delete");
        runner->ForceDestroyPlayers(); // needed because the gameplay screen may already own them instead of the runner
        Guard([&] { runner->Delete(); });
    }
    _model->GameLoading = false;
    EndClock(_matchupTimeoutTimer);
    Guard([this] { endConnecting(); });
    if (const auto server = entry().Server) Guard([&] { server->Disconnect(DisconnectionReason::ClientForced); });
}

void OpponentSearch::GiveUp() {
    EndAttempt();
    Fail(ServerError::TimedOut_DataMissing);
}

void OpponentSearch::Fail(ServerError error) {
    if (_timeoutTimer) takeSearchTime(_timeoutTimer->ElapsedTimeInSeconds());
    Failed.Raise(error);
    const auto result =
        error == ServerError::Planned_No_Opponent_Found ? MatchmakingResult::Planned_No_Opponent_Found : MatchmakingResult::Connection_Failure;
    AnalyticsUtility::LogMatchmakingFinish(static_cast<int>(stadium().Order), stadium().NameInEnglish(), result,
                                           std::exchange(_model->LobbyMatchupTiming, 0), {});
}

void OpponentSearch::Leave() {
    endConnecting();
    EndClock(_timeoutTimer);
    EndClock(_matchupTimeoutTimer);
}

/// Adds the time in the background to the timers. Uses `Uptime`, which the player can't change.
void OpponentSearch::onApplicationPause(bool isPaused) {
    const double now = Engine::Clock::Uptime(), since = std::exchange(_awaySince, now);
    if (isPaused) return;
    for (const auto& timer : {_timeoutTimer, _matchupTimeoutTimer})
        if (timer && !timer->IsDeleted()) timer->UpdateTimer(timer->ElapsedTimeInMilliSeconds() + static_cast<float>((now - since) * 1000));
}

}
