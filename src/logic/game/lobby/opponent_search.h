#pragma once
#include "engine/core/app.h"
#include "logic/game/lobby/match_entry.h"
#include "logic/screens/models/lobby_screen_model.h"

namespace Logic {

/// Searches for an opponent: connects to a server, and gets a game creator. The search ends with a match against a human or a bot, or with an error.
/// Only one attempt runs at a time. The lobby screen listens to the events to display the search.
class OpponentSearch final : public Tech::Service {
public:
    /// Time limit in seconds for each of two steps: until this player is ready after an opponent was found, and then until the match starts.
    static constexpr float MatchmakingFailTimeoutTime = 8;

    /// Raised at the start of each attempt.
    Engine::Event<> Began;
    /// Raised when a game creator is available. The listener must call `CreateGame` of the creator.
    Engine::Event<const Engine::Ref<BaseClientGameCreator>&> GameCreatorReady;
    /// Raised when the search has ended with an error.
    Engine::Event<ServerError> Failed;

    OpponentSearch();

    /// Starts the search. The player's latest results decide whether a human opponent or a bot is searched for.
    void Begin();
    void TryAgain();
    /// Call it when an opponent was found. Ends the search, and starts the time limit for the match's preparation.
    void NoteFound();
    /// Call it when this player is ready. Restarts the time limit, because the opponent may just be starting the match.
    void AwaitOpponent();
    void Fail(ServerError error);
    /// Runs a step of the preparation of a match. If the step throws an exception, ends the search, because otherwise the player would wait forever.
    template <class F> void Try(F&& step) {
        if (!Engine::App::Guard(step)) GiveUp();
    }
    void GiveUp();
    /// Cancels the search, deletes a match that was already created, and disconnects from the server.
    void EndAttempt();
    /// Call it when the player leaves the lobby, for a match or for the menu. Doesn't end a match that was found.
    void Leave();

private:
    const Stadium& stadium() const { return *_model->GameSettings->StadiumData; }
    bool isFirstMatch() const { return _model->GameSettings->Mode.Type == ModeType::FirstMatchMode; }

    void connectToServerAndFindGame(ServerType serverType, bool logAnalytics);
    void connect(ServerType serverType);
    void findGame();
    /// Called when the search has found no opponent within its time limit. `getsBot` false: the search ends with an error.
    void onGameCreatorTimeout(bool getsBot);
    void endConnecting();
    void limitMatchup();
    /// Stores the duration of this attempt in whole seconds, and ends its timer. If a bot follows, its game creator waits that much less.
    void takeSearchTime(float seconds);
    void onApplicationPause(bool isPaused);

    const Engine::Ref<LobbyScreenModel> _model;
    Engine::Ref<BaseClientGameCreator> _gameCreator;
    Engine::Ref<Tech::Future<ConnectToServerResponse>> _futureConnectToServerResponse;
    Engine::Ref<Tech::Timer> _timeoutTimer, _matchupTimeoutTimer;
    double _awaySince = 0;
};

}
