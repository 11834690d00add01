#pragma once
#include "logic/game/connection/local_side.h"
#include "logic/networking/base_server.h"
#include "logic/screens/models/game_screen_model.h"

namespace Logic {

/// Ends a match early if a player's connection is lost, or if he doesn't continue. Determines the winner, and informs the player. Each match has its
/// own handler.
class GameDisconnectionHandler final : public Tech::Service {
public:
    /// Maximum total time in the background during one over.
    static constexpr float MaximumAllowedBackgroundTimeInSeconds = 30;

    GameDisconnectionHandler(LocalSide& side, Engine::Ref<GameScreenModel> gameModel, Engine::Ref<IServer> server);

    /// True if `ReadyToContinueGame` was sent after the player's last ball.
    bool IsReadySent = false;

    /// True if the match has ended. A lost connection then has no effect any more.
    bool GameEnded() const { return _gameEnded; }
    /// Call it once, at the start of the match. From then on, the match ends when its server is disconnected.
    void SetGameReady();
    /// Call it before each over. Resets `TotalSecondsBackgrounded`. `secondsBehind`: see `MatchClocks::SecondsBehind`.
    void RefreshForRoundStart(double secondsBehind = 0);
    void SetGameComplete() { _gameEnded = true; }
    /// If the match is decided, and the opponent's device can't get another result, calls `SetGameComplete` and returns true. The match then ends
    /// without more packets.
    bool CompleteDecidedGame();
    /// Call it when the player leaves the app.
    void NoteLeaving();
    /// `isAwaited` false: nobody waited for the player, so this time doesn't count towards the maximum.
    void UpdateBackgroundTime(float backgroundedTime, bool isAwaited = true);
    /// Total time in the background since the last `RefreshForRoundStart`, as far as it counts towards the maximum.
    float TotalSecondsBackgrounded() const { return _totalBackgroundRoundTime - _unawaitedTime; }
    /// Ends the match, and the opponent wins. Used if this player is late, or has lost his connection or the room. The reason is only logged.
    void DisconnectFromTimeout(const std::string& timeoutReason);
    /// Ends the match, and this player wins. For an opponent who has left or doesn't continue.
    void DisconnectAndGiveWin(const std::string& timeoutReason);
    /// The result is false if the match has lost its connection.
    Engine::Ref<Tech::Future<bool>> CheckIfGameHasValidConnection();
    bool IsPlayerOnlyOneLeftInGame() const;

private:
    static constexpr float Late = 2; // seconds; shorter delays are ignored
    bool hasLoadedForLong() const;
    /// True if this device may have been late for so long that the opponent has claimed the win.
    bool mayHaveKeptOpponentWaiting() const;
    void onRoomIsGone(double secondsCutOff);
    void onMessageReceived(const Tech::Networking::NetworkMessage& message);
    void onDisconnectedFromServer(DisconnectionReason reason);
    void handleLoss(DisconnectionReason reason);
    Tech::Routine tellPlayer(DisconnectionReason reason);
    int playersInRoom() const;
    Tech::Routine checkConnection(Engine::Ref<Tech::Future<bool>> isValid);

    LocalSide& _side; // owns this handler
    const Engine::Ref<GameScreenModel> _gameScreenModel;
    const Engine::Ref<IServer> _server;
    float _longestBackgroundTime = 0, _totalBackgroundRoundTime = 0, _unawaitedTime = 0;
    double _missedBeforeOver = 0;
    bool _gameEnded = false;
    /// The player has left the app after his last packet of a decided match, and was connected.
    bool _hasLeftInTheEnd = false;
    /// Selects the message about a lost match. True: this device didn't take part for too long, or the room service was restarted. False after a lost
    /// connection or slow loading: the pop-up about the connection is shown.
    bool _saysAway = false;
    /// True: the room service was restarted.
    bool _hasServiceRestarted = false;
};

}
