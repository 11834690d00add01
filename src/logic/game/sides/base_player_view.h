#pragma once
#include "logic/game/ball/bowling_action.h"
#include "logic/game/game_mode.h"
#include "logic/game/round_score.h"
#include "logic/game/sides/player_data.h"
#include "tech/flow/flow.h"

namespace Logic {

using BallFuture = Engine::Ref<Tech::Future<RoundScore>>;
using CardIDs = std::vector<std::uint32_t>;

/// One side of a match: the local player, the online opponent or a bot. `GameRunner` calls the steps of an over in this order: `SelectBowlers`,
/// `SelectBats`, `StartOver`, `SetDeliveriesForRound`, `RunRound` for each ball, `ValidateEndOfOver`, `MarkGameAsReadyToContinue`. For each super
/// ball, it calls `ResetRoundsToScores`, and then the steps from `RunRound` on. Most steps return an object that is deleted when the step has ended.
class BasePlayerView : public Tech::Service {
public:
    explicit BasePlayerView(Engine::Ref<Logic::PlayerData> playerData);

    const Engine::Ref<Logic::PlayerData> PlayerData;
    // This player's picks for the over; not set for the online opponent. `ValidateSelected...` makes them final.
    std::uint32_t SelectedBowlerID, SelectedBowlerLevel, SelectedBatterID, SelectedBatterLevel;
    // The opponent's picks for the over.
    std::uint32_t CurrentOpponentBowlerID = 0, CurrentOpponentBowlerLevel = 0, CurrentOpponentBatterID = 0, CurrentOpponentBatterLevel = 0;
    /// The delivery that the local player currently faces. Not used for his opponent.
    const BowlingAction* CurrentOpponentDelivery = nullptr;
    std::vector<std::uint32_t> OversCompleted;
    bool GameIsReadyToContinue = false;
    /// True if the player has batted all balls of the over, including the super balls that have begun.
    bool HasBatted(std::uint32_t over) const { return std::ranges::find(OversCompleted, over) != OversCompleted.end(); }

    // These functions throw if the card is unknown.
    const CardCharacter& SelectedBowler() const { return cardOf(SelectedBowlerID); }
    const CardCharacter& SelectedBatter() const { return cardOf(SelectedBatterID); }
    const CardCharacter& CurrentOpponentBowler() const { return cardOf(CurrentOpponentBowlerID); }
    const CardCharacter& CurrentOpponentBatter() const { return cardOf(CurrentOpponentBatterID); }

    void AddAsDependant(Transient& parent) { parent.AddDependant(std::static_pointer_cast<Transient>(shared_from_this())); }
    /// Deletes the lists of earlier picks and completed overs.
    virtual void Reset();

    virtual Tech::Routine LoadGame() = 0;
    virtual Engine::Ref<Transient> SelectBowlers(std::uint32_t currentOver) = 0;
    virtual Engine::Ref<Transient> SelectBats(std::uint32_t currentOver) = 0;
    virtual Engine::Ref<Transient> StartOver(std::uint32_t currentOver) = 0;
    /// Only called for the local player, immediately before `RunRound`.
    virtual Engine::Ref<Transient> StartRound(std::uint32_t currentRound) = 0;
    /// Plays a ball. The first ball of an over is 1.
    virtual BallFuture RunRound(std::uint32_t currentRound);
    virtual Engine::Ref<Transient> ValidateEndOfOver(std::uint32_t currentOver) = 0;
    /// Called when the opponent of this side has completed his over, with the over's number and the scores of all its balls.
    virtual void SetEndOfOverData(std::uint32_t, const std::vector<RoundScore>&) {}
    /// Marks each ball of the current over as played or forfeited.
    virtual void ValidateBallStates() {}
    virtual Engine::Ref<Transient> MarkGameAsReadyToContinue(std::uint32_t currentOver) = 0;
    virtual void ResetRoundsToScores() = 0;

    // One entry per over, the oldest first.
    CardIDs GetPreviousBowlerIDs() const { return PreviousBowlerIDs; }
    CardIDs GetPreviousOpponentBowlerIDs() const { return PreviousOpponentBowlerIDs; }
    CardIDs GetPreviousOpponentBowlerLevels() const { return PreviousOpponentBowlerLevels; }
    CardIDs GetPreviousBatIDs() const { return PreviousBatIDs; }
    CardIDs GetPreviousOpponentBatIDs() const { return PreviousOpponentBatIDs; }
    CardIDs GetPreviousOpponentBatLevels() const { return PreviousOpponentBatLevels; }
    const std::vector<const BowlingAction*>& GetCurrentDeliveries() const { return CurrentDeliveries; }
    // Compare this player's batter with the opponent's bowler, for the timing and the force of a hit. Positive: the batter is better.
    std::int32_t SkillDifference() const;
    std::int32_t ForceSkillDifference() const;

    void SetBowlingDataForRound(std::uint32_t bowlerID, std::uint32_t bowlerLevel);
    void SetBattingDataForRound(std::uint32_t batID, std::uint32_t batLevel);
    void SetDeliveriesForRound(std::vector<const BowlingAction*> deliveries);

    /// Makes the pick final. If the player has used the card too recently, replaces it with the first card in the deck that can be picked.
    virtual void ValidateSelectedBowler(const GameMode& gameMode);
    virtual void ValidateSelectedBat(const GameMode& gameMode);

protected:
    /// Plays a ball. `bowler` and `delivery` are null for the online opponent.
    virtual BallFuture runRound(const CardCharacter* bowler, const BowlingAction* delivery, std::uint32_t currentRound) = 0;

    CardIDs PreviousBowlerIDs, PreviousOpponentBowlerIDs, PreviousOpponentBowlerLevels, PreviousBatIDs, PreviousOpponentBatIDs,
        PreviousOpponentBatLevels;
    /// Entry i is the delivery of ball i + 1.
    std::vector<const BowlingAction*> CurrentDeliveries;

private:
    static const CardCharacter& cardOf(std::uint32_t id);
    void rest(const GameMode& gameMode, CardIDs& previous, std::uint32_t& id, std::uint32_t& level) const;
};
using IPlayerView = BasePlayerView;

}
