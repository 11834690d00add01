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

/// How one ball of the current over is drawn in the row of balls.
enum class GameplayBallState : std::int32_t { Blank = 0, CurrentBall, Replay, Played, NotSent, NotReceived, Forfeited };

/// Base of every side of a match on this device: the local human, the online opponent, the bots. Turns the runner's steps of an over into
/// routines that each kind of side supplies, and keeps the current over, ball by ball. Balls count from 1.
class WendrockPlayerView : public Logic::BasePlayerView {
public:
    /// An opponent's ball was struck. Shared by all sides of the process: listen with `On`, so that it ends with you.
    static inline Event<const Logic::PlayerBallStrike&> PlayerHasHitBall;

    Event<> CurrentOverBallStatesUpdated;
    /// Once the opponent's scores of the over stand in the score model.
    Event<> EndOfOverPacketReceived;

    /// For what this side loads into the scene. Whoever shows the match last lets it go with the view.
    const Ref<Tech::Scope> Scope;
    std::map<std::uint32_t, Logic::RoundScore> RoundsToScores;
    std::map<std::uint32_t, GameplayBallState> CurrentOverBallStates;
    /// While true the opponent's end of over waits until all its balls have been shown.
    bool HoldEndOfPlayerPacket = false;

    WendrockPlayerView(Ref<Logic::PlayerData> playerData, Tech::Networking::IPacketManager& packetManager, std::string name);

    // The runner's steps; see `BasePlayerView`.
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
    /// A played ball stays played. `doPreviousValidation`: so are those before it.
    void SetCurrentBallState(std::uint32_t round, GameplayBallState state, bool doPreviousValidation);

protected:
    // What each kind of side does in an over.
    virtual Tech::Routine SelectBowlersForOver(std::uint32_t over) = 0;
    virtual Tech::Routine SelectBatForOver(std::uint32_t over) = 0;
    virtual Tech::Routine PrepareForStartOfOver(std::uint32_t over) = 0;
    virtual Tech::Routine ValidateEndOfPlayerOver(std::uint32_t over) = 0;
    virtual Tech::Routine CheckGameReadyToContinue(std::uint32_t over) = 0;
    /// An override calls this one first.
    virtual void OnNetworkMessageReceived(const Tech::Networking::NetworkMessage& message);

    /// Ends with the ball's score, however late; whoever starts it has a clock of its own.
    Tech::Routine waitForRoundScore(std::uint32_t round, Logic::BallFuture future);
    void NotifyListenersOfBallStrike(const Logic::PlayerBallStrike& strike) { PlayerHasHitBall.Raise(strike); }

    const Ref<Logic::GameScreenModel> GameModel;
    /// What the runner waits for, or has waited for last.
    Ref<Tech::Coroutine> _step;

private:
    Tech::Routine validateWhenShown();

    /// Of the current over: never bowled. They have a score, but weren't played.
    std::set<std::uint32_t> _forfeitedBalls;
};

}

NAMES_OF(View::GameplayBallState, Blank, CurrentBall, Replay, Played, NotSent, NotReceived, Forfeited);
