#pragma once
#include "logic/game/connection/local_side.h"
#include "logic/networking/base_server.h"
#include "logic/screens/models/game_screen_model.h"

namespace Logic {

/// Ends a running match if the connection is lost or given up: determines the winner, and informs the player. There is one for each match.
class GameDisconnectionHandler final : public Tech::Service {
public:
    /// Maximum total time in the background during one over.
    static constexpr float MaximumAllowedBackgroundTimeInSeconds = 30;

    GameDisconnectionHandler(LocalSide& side, Engine::Ref<GameScreenModel> gameModel, Engine::Ref<IServer> server);

    /// True if the match has ended. Nothing is handled any more then.
    bool GameEnded() const { return _gameEnded; }
    /// Call it at the start of the match. From then on, a lost connection ends the match.
    void SetGameReady();
    /// Call it before each over. Resets the time in the background.
    void RefreshForRoundStart();
    void SetGameComplete() { _gameEnded = true; }
    void UpdateBackgroundTime(float backgroundedTime);
    /// Since the last `RefreshForRoundStart`.
    float TotalSecondsBackgrounded() const { return _totalBackgroundRoundTime; }
    /// Ends the match as lost, because this player or his device has caused it. The reason is only logged.
    void DisconnectFromTimeout(const std::string& timeoutReason);
    /// Ends the match as won, because the opponent has left or doesn't continue.
    void DisconnectAndGiveWin(const std::string& timeoutReason);
    /// The returned future always gets a value.
    Engine::Ref<Tech::Future<bool>> CheckIfGameHasValidConnection();
    bool IsPlayerOnlyOneLeftInGame() const;

private:
    static constexpr float Late = 2; // seconds
    bool hasLoadedForLong() const;
    /// True if the opponent may have waited for this device in vain, and claimed the win.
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
    /// Reasons for a lost match other than a failed connection: the player was away, or the room service was restarted.
    bool _wasAway = false, _hasServiceRestarted = false;
};

}
