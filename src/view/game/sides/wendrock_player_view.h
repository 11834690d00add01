#pragma once
#include "logic/game/sides/base_player_view.h"
#include "logic/networking/match_packets.h"
#include "logic/screens/models/game_screen_model.h"
#include "tech/networking/packet_manager.h"
#include "view/core/wendrock_scope.h"
#include <set>

namespace View {

using Engine::Event;
using Engine::Ref;

/// The state of a ball of the current over, as shown in the row of balls.
enum class GameplayBallState : std::int32_t { Blank = 0, CurrentBall, Replay, Played, NotSent, NotReceived, Forfeited };

/// Base of all sides of a match on this device: the local player, the online opponent and the bots. Runs the coroutine of the derived class for each
/// step of an over, and stores the scores and states of the current over's balls. Balls are counted from 1.
class WendrockPlayerView : public Logic::BasePlayerView {
public:
    /// Raised when the opponent has played a ball. This event is static: subscribe with `On`, which unsubscribes when the listener is deleted.
    static inline Event<const Logic::PlayerBallStrike&> PlayerHasHitBall;

    Event<> CurrentOverBallStatesUpdated;
    /// Raised when the score model contains the opponent's scores of the over.
    Event<> EndOfOverPacketReceived;

    /// Owns everything that this side loads into the scene. Deleted with this view.
    const Ref<Tech::Scope> Scope;
    std::map<std::uint32_t, Logic::RoundScore> RoundsToScores;
    std::map<std::uint32_t, GameplayBallState> CurrentOverBallStates;
    /// True: `ValidateBallStates` waits until all balls of the opponent have been shown.
    bool HoldEndOfPlayerPacket = false;

    WendrockPlayerView(Ref<Logic::PlayerData> playerData, Tech::Networking::IPacketManager& packetManager, std::string name);

    // The match's runner calls the following functions for each step of a match.
    Tech::Routine LoadGame() override;
    Ref<Transient> SelectBowlers(std::uint32_t over) final;
    Ref<Transient> SelectBats(std::uint32_t over) final;
    Ref<Transient> StartOver(std::uint32_t over) final;
    Ref<Transient> StartRound(std::uint32_t round) override;
    Ref<Transient> ValidateEndOfOver(std::uint32_t over) final;
    Ref<Transient> MarkGameAsReadyToContinue(std::uint32_t over) final;
    void ResetRoundsToScores() override;
    void SetEndOfOverData(std::uint32_t over, const std::vector<Logic::RoundScore>& scores) override;
    void ValidateBallStates() override;

    bool IsRoundScoreReceived(std::uint32_t round) const;
    void SetRoundsToScores(std::uint32_t round, const Logic::RoundScore& score);
    void SetForfeitRoundToScore(std::uint32_t round);
    /// A ball that is already `Played` keeps this state. `doPreviousValidation`: if `state` is `Played`, also marks all earlier balls that have a
    /// state as `Played`.
    void SetCurrentBallState(std::uint32_t round, GameplayBallState state, bool doPreviousValidation);

protected:
    // The steps of an over, implemented by each kind of side.
    virtual Tech::Routine SelectBowlersForOver(std::uint32_t over) = 0;
    virtual Tech::Routine SelectBatForOver(std::uint32_t over) = 0;
    virtual Tech::Routine PrepareForStartOfOver(std::uint32_t over) = 0;
    virtual Tech::Routine ValidateEndOfPlayerOver(std::uint32_t over) = 0;
    virtual Tech::Routine CheckGameReadyToContinue(std::uint32_t over) = 0;
    /// Overrides must call this function.
    virtual void OnNetworkMessageReceived(const Tech::Networking::NetworkMessage& message);

    /// Waits for the ball's score, without a timeout.
    Tech::Routine waitForRoundScore(std::uint32_t round, Logic::BallFuture future);
    void NotifyListenersOfBallStrike(const Logic::PlayerBallStrike& strike) { PlayerHasHitBall.Raise(strike); }

    const Ref<Logic::GameScreenModel> GameModel;
    /// The coroutine of the current or last step of an over.
    Ref<Tech::Coroutine> _step;

private:
    Tech::Routine validateWhenShown();

    /// Balls of the current over that were ended early and count as 0 runs.
    std::set<std::uint32_t> _forfeitedBalls;
};

}

NAMES_OF(View::GameplayBallState, Blank, CurrentBall, Replay, Played, NotSent, NotReceived, Forfeited);
