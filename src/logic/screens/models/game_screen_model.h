#pragma once
#include "logic/data/models/stats_data_model.h"
#include "logic/game/ball/batting_action.h"
#include "logic/game/sides/player_data.h"
#include "logic/screens/models/screen_models.h"

namespace Logic {

class ClientGameRunner;
class IScoreModel;
struct IOverInterstitialScreenView;

/// The match as its screens share it. Values stay until somebody writes them again, also from one match to the next.
struct GameScreenModel : EmptyScreenModel {
    /// The over's bowler and bats are known.
    Engine::Event<> OnSetupBowlerCard;
    /// The match being set up or played; none between matches.
    Engine::Ref<ClientGameRunner> GameRunner;
    Logic::StatsTrackingData StatsTrackingData;
    /// The local player; compare others with it.
    Engine::Ref<PlayerData> Player;
    /// The shots that batters can play, loaded with the match; the one of a miss; one that is on show and never drawn by chance.
    BattingActions AllBatActions;
    Engine::Ref<const BattingAction> MissAction, CurrentSpecialBatAction;
    /// The entry fee was taken.
    bool GameDeductionComplete = false;
    /// For the last match won: the stake that came back and what the win gave.
    int TrophiesRewarded = 0;
    /// When the match started.
    int PlayersCurrentTrohies = 0, OpponentCurrentTrohies = 0;
    bool IsBoxAdded = false;
    /// Kind of the kit bag last put into a slot.
    int AddedBoxType = 0;
    /// The match ended early because somebody's connection was lost.
    bool EarlyDisconnectException = false;
    /// For lessons, which pick in the player's place.
    std::weak_ptr<IOverInterstitialScreenView> OverInterstitialView;

    // Both need a `GameRunner`.
    IScoreModel& GameScorerModel() const;
    int NumberOfPlayers() const;
    void SetupBowlerCard() { OnSetupBowlerCard.Raise(); }

    void GameStarted();
};

}
