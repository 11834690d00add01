#pragma once
#include "logic/game/ball/bowling_action.h"
#include "logic/game/game_mode.h"
#include "logic/game/round_score.h"
#include "logic/game/sides/player_data.h"
#include "tech/flow/flow.h"

namespace Logic {

using BallFuture = Engine::Ref<Tech::Future<RoundScore>>;
using CardIDs = std::vector<std::uint32_t>;

/// One participant's side of a match, as the runner drives it: the local human, the online opponent or a bot. The runner never asks which.
/// Each step returns something to wait for. In an over: picks, `StartOver`, deliveries, the balls, `ValidateEndOfOver`,
/// `MarkGameAsReadyToContinue`; for each super ball `ResetRoundsToScores` and the last three again.
class BasePlayerView : public Tech::Service {
public:
    explicit BasePlayerView(Engine::Ref<Logic::PlayerData> playerData);

    const Engine::Ref<Logic::PlayerData> PlayerData;
    // This player's picks for the over; what `ValidateSelected...` leaves here counts.
    std::uint32_t SelectedBowlerID, SelectedBowlerLevel, SelectedBatterID, SelectedBatterLevel;
    // The other side's.
    std::uint32_t CurrentOpponentBowlerID = 0, CurrentOpponentBowlerLevel = 0, CurrentOpponentBatterID = 0, CurrentOpponentBatterLevel = 0;
    /// Of the ball being played; none on the online opponent's side.
    const BowlingAction* CurrentOpponentDelivery = nullptr;
    std::vector<std::uint32_t> OversCompleted;
    bool GameIsReadyToContinue = false;
    /// All of it, with its super balls so far.
    bool HasBatted(std::uint32_t over) const { return std::ranges::find(OversCompleted, over) != OversCompleted.end(); }

    // A card that the tables don't have is an error.
    const CardCharacter& SelectedBowler() const { return cardOf(SelectedBowlerID); }
    const CardCharacter& SelectedBatter() const { return cardOf(SelectedBatterID); }
    const CardCharacter& CurrentOpponentBowler() const { return cardOf(CurrentOpponentBowlerID); }
    const CardCharacter& CurrentOpponentBatter() const { return cardOf(CurrentOpponentBatterID); }

    void AddAsDependant(Transient& parent) { parent.AddDependant(std::static_pointer_cast<Transient>(shared_from_this())); }
    /// Forgets all earlier picks.
    virtual void Reset();

    virtual Tech::Routine LoadGame() = 0;
    virtual Engine::Ref<Transient> SelectBowlers(std::uint32_t currentOver) = 0;
    virtual Engine::Ref<Transient> SelectBats(std::uint32_t currentOver) = 0;
    virtual Engine::Ref<Transient> StartOver(std::uint32_t currentOver) = 0;
    /// The local human's side only, right before its `RunRound`.
    virtual Engine::Ref<Transient> StartRound(std::uint32_t currentRound) = 0;
    /// Plays a ball; 1 is the first of the over.
    virtual BallFuture RunRound(std::uint32_t currentRound);
    virtual Engine::Ref<Transient> ValidateEndOfOver(std::uint32_t currentOver) = 0;
    /// The other side's over is complete, with all its balls.
    virtual void SetEndOfOverData(std::uint32_t, const std::vector<RoundScore>&) {}
    /// Settles each ball of the over: played or forfeited.
    virtual void ValidateBallStates() {}
    virtual Engine::Ref<Transient> MarkGameAsReadyToContinue(std::uint32_t currentOver) = 0;
    virtual void ResetRoundsToScores() = 0;

    // One entry an over, oldest first.
    CardIDs GetPreviousBowlerIDs() const { return PreviousBowlerIDs; }
    CardIDs GetPreviousOpponentBowlerIDs() const { return PreviousOpponentBowlerIDs; }
    CardIDs GetPreviousOpponentBowlerLevels() const { return PreviousOpponentBowlerLevels; }
    CardIDs GetPreviousBatIDs() const { return PreviousBatIDs; }
    CardIDs GetPreviousOpponentBatIDs() const { return PreviousOpponentBatIDs; }
    CardIDs GetPreviousOpponentBatLevels() const { return PreviousOpponentBatLevels; }
    const std::vector<const BowlingAction*>& GetCurrentDeliveries() const { return CurrentDeliveries; }
    // By how much this side's batter is better than the bowler he faces.
    std::int32_t SkillDifference() const;
    std::int32_t ForceSkillDifference() const;

    void SetBowlingDataForRound(std::uint32_t bowlerID, std::uint32_t bowlerLevel);
    void SetBattingDataForRound(std::uint32_t batID, std::uint32_t batLevel);
    void SetDeliveriesForRound(std::vector<const BowlingAction*> deliveries);

    /// Makes the pick final: a card that still rests is replaced by the deck's first that doesn't.
    virtual void ValidateSelectedBowler(const GameMode& gameMode);
    virtual void ValidateSelectedBat(const GameMode& gameMode);

protected:
    /// Plays a ball of the given bowler; neither is known on the online opponent's side.
    virtual BallFuture runRound(const CardCharacter* bowler, const BowlingAction* delivery, std::uint32_t currentRound) = 0;

    CardIDs PreviousBowlerIDs, PreviousOpponentBowlerIDs, PreviousOpponentBowlerLevels, PreviousBatIDs, PreviousOpponentBatIDs,
        PreviousOpponentBatLevels;
    /// Entry i is ball i + 1.
    std::vector<const BowlingAction*> CurrentDeliveries;

private:
    static const CardCharacter& cardOf(std::uint32_t id);
    void rest(const GameMode& gameMode, CardIDs& previous, std::uint32_t& id, std::uint32_t& level) const;
};
using IPlayerView = BasePlayerView;

}
