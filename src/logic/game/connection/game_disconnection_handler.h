#pragma once
#include "logic/game/connection/local_side.h"
#include "logic/networking/base_server.h"
#include "logic/screens/models/game_screen_model.h"

namespace Logic {

/// What becomes of a running match when its connection is lost or given up: who wins, and what the player is told. One for each match.
class GameDisconnectionHandler final : public Tech::Service {
public:
    /// Away within one over.
    static constexpr float MaximumAllowedBackgroundTimeInSeconds = 30;

    GameDisconnectionHandler(LocalSide& side, Engine::Ref<GameScreenModel> gameModel, Engine::Ref<IServer> server);

    /// Nothing is handled any more.
    bool GameEnded() const { return _gameEnded; }
    /// From here on a lost connection decides the match.
    void SetGameReady();
    /// A new over has a new allowance of time away.
    void RefreshForRoundStart();
    void SetGameComplete() { _gameEnded = true; }
    void UpdateBackgroundTime(float backgroundedTime);
    /// Since the over began.
    float TotalSecondsBackgrounded() const { return _totalBackgroundRoundTime; }
    /// This player is at fault, and loses. Reasons go to the log.
    void DisconnectFromTimeout(const std::string& timeoutReason);
    /// The opponent is gone or stuck: this player wins.
    void DisconnectAndGiveWin(const std::string& timeoutReason);
    /// Always arrives.
    Engine::Ref<Tech::Future<bool>> CheckIfGameHasValidConnection();
    bool IsPlayerOnlyOneLeftInGame() const;

private:
    static constexpr float Late = 2; // seconds
    bool hasLoadedForLong() const;
    /// The other side may have waited for this one in vain, and have taken the win.
    bool mayHaveKeptOpponentWaiting() const;
    void onMessageReceived(const Tech::Networking::NetworkMessage& message);
    void onDisconnectedFromServer(DisconnectionReason reason);
    void handleLoss(DisconnectionReason reason);
    Tech::Routine tellPlayer(DisconnectionReason reason);
    int playersInRoom() const;
    Tech::Routine checkConnection(Engine::Ref<Tech::Future<bool>> isValid);

    LocalSide& _side; // owns this
    const Engine::Ref<GameScreenModel> _gameScreenModel;
    const Engine::Ref<IServer> _server;
    float _longestBackgroundTime = 0, _totalBackgroundRoundTime = 0;
    double _missedBeforeOver = 0;
    bool _gameEnded = false, _isListening = false;
    /// It wasn't his connection that failed.
    bool _wasAway = false, _hasServiceRestarted = false;
};

}
