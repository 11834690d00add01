#pragma once
#include "engine/core/app.h"
#include "logic/game/lobby/match_entry.h"
#include "logic/screens/models/lobby_screen_model.h"

namespace Logic {

/// Looks for an opponent: connects a server, gets a game creator, and ends each attempt in a match, a match against a bot, or an error.
/// One attempt runs at a time. It shows nothing: the lobby follows it.
class OpponentSearch final : public Tech::Service {
public:
    /// From an opponent found until this player is ready, and from then to the match.
    static constexpr float MatchmakingFailTimeoutTime = 8;

    /// An attempt begins, the first or a later one.
    Engine::Event<> Began;
    /// It has a game creator, not started yet.
    Engine::Event<const Engine::Ref<BaseClientGameCreator>&> GameCreatorReady;
    /// It has ended without a match.
    Engine::Event<ServerError> Failed;

    OpponentSearch();

    /// Against whom depends on how the player has fared.
    void Begin();
    void TryAgain();
    /// Somebody was found. False: too late, the search is over.
    bool HasFound();
    /// This player is ready. The other one may have heard it and begun, so he gets his time too.
    void AwaitOpponent();
    void Fail(ServerError error);
    /// A step on the way to a match: an error there ends the search, or he would look for ever.
    template <class F> void Try(F&& step) {
        if (!Engine::App::Guard(step)) GiveUp();
    }
    void GiveUp();
    /// Gives up whatever was searched for, found or begun, and the server with it.
    void EndAttempt();
    /// The lobby is left, for a match or for the menu. What was found goes on.
    void Leave();

private:
    const Stadium& stadium() const { return *_model->GameSettings->StadiumData; }
    bool isFirstMatch() const { return _model->GameSettings->Mode.Type == ModeType::FirstMatchMode; }

    void connectToServerAndFindGame(ServerType serverType, bool logAnalytics);
    void connect(ServerType serverType);
    void findGame();
    void onGameCreatorTimeout(bool swapToBotGame, bool plannedNoOpponentFound);
    void endConnecting();
    void limitMatchup();
    /// Whole seconds, once the search is over.
    void takeSearchTime(float seconds);
    void onApplicationPause(bool isPaused);

    const Engine::Ref<LobbyScreenModel> _model;
    Engine::Ref<BaseClientGameCreator> _gameCreator;
    Engine::Ref<Tech::Future<ConnectToServerResponse>> _futureConnectToServerResponse;
    Engine::Ref<Tech::Timer> _timeoutTimer, _matchupTimeoutTimer;
    double _awaySince = 0;
};

}
