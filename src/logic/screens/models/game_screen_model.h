#pragma once
#include "logic/data/models/stats_data_model.h"
#include "logic/game/ball/batting_action.h"
#include "logic/game/sides/player_data.h"
#include "logic/screens/models/screen_models.h"

namespace Logic {

class ClientGameRunner;
class IScoreModel;
struct IOverInterstitialScreenView;

/// The data that the screens of a match share. Values aren't reset after a match: they stay until they are overwritten.
struct GameScreenModel : EmptyScreenModel {
    /// Raised when the bowler and the batter of an event are known.
    Engine::Event<> OnSetupBowlerCard;
    /// The match that is being prepared or played; null between matches.
    Engine::Ref<ClientGameRunner> GameRunner;
    Logic::StatsTrackingData StatsTrackingData;
    /// The local player's record. Compare others with it to recognise him.
    Engine::Ref<PlayerData> Player;
    /// The shots that batters can play, loaded with the match; the one for a miss; and one that is never chosen at random, which isn't used yet.
    BattingActions AllBatActions;
    Engine::Ref<const BattingAction> MissAction, CurrentSpecialBatAction;
    /// True: the entry fee was taken.
    bool GameDeductionComplete = false;
    /// For the last match won: the trophies taken at its start, which the winner gets back, plus those for the win.
    int TrophiesRewarded = 0;
    /// At the start of the match. The rewards screen adds the match's result.
    int PlayersCurrentTrohies = 0, OpponentCurrentTrohies = 0;
    bool IsBoxAdded = false;
    /// `BoxTypes` value of the kit bag that was last put into a slot.
    int AddedBoxType = 0;
    /// True: the match ended early because a player's connection was lost.
    bool EarlyDisconnectException = false;
    /// For lessons, which pick cards instead of the player.
    std::weak_ptr<IOverInterstitialScreenView> OverInterstitialView;

    // These functions need a `GameRunner`.
    IScoreModel& GameScorerModel() const;
    int NumberOfPlayers() const;
    void SetupBowlerCard() { OnSetupBowlerCard.Raise(); }

    void GameStarted();
};

}
