#pragma once
#include "logic/data/models/stats_data_model.h"
#include "logic/game/ball/batting_action.h"
#include "logic/game/sides/player_data.h"
#include "logic/screens/models/screen_models.h"

namespace Logic {

class ClientGameRunner;
class IScoreModel;
struct IOverInterstitialScreenView;

/// The data that the screens of a match share. Most values remain after a match until the next match overwrites them.
struct GameScreenModel : EmptyScreenModel {
    /// Raised when the bowler and the batter of an event are known.
    Engine::Event<> OnSetupBowlerCard;
    /// The current match, from its creation until its screens are closed; otherwise null.
    Engine::Ref<ClientGameRunner> GameRunner;
    Logic::StatsTrackingData StatsTrackingData;
    /// The local player's record. To check whether another record describes the same player, compare the records with `==`.
    Engine::Ref<PlayerData> Player;
    /// The shots that batters can play. Alternate shots are in the shots' `alternateActions`. Loaded with the match.
    BattingActions AllBatActions;
    /// `MissAction`: used if no shot fits the ball. `CurrentSpecialBatAction`: a shot that is never chosen at random. No code sets it yet.
    Engine::Ref<const BattingAction> MissAction, CurrentSpecialBatAction;
    /// True: the entry fee of the current match was already taken.
    bool GameDeductionComplete = false;
    /// Trophies that the player got for his last won match: the trophies deducted at its start, which he gets back, and those for the win.
    int TrophiesRewarded = 0;
    /// Both players' numbers of trophies at the start of the match. When the rewards screen opens, the match's result is added.
    int PlayersCurrentTrohies = 0, OpponentCurrentTrohies = 0;
    bool IsBoxAdded = false;
    /// `BoxTypes` value of the kit bag that was last put into a slot.
    int AddedBoxType = 0;
    /// True: the match ended early, for example because a player has left or lost his connection.
    bool EarlyDisconnectException = false;
    /// The screen on which cards are picked. Lessons use it to pick cards for the player.
    std::weak_ptr<IOverInterstitialScreenView> OverInterstitialView;

    // The next two functions must not be called while `GameRunner` is null.
    IScoreModel& GameScorerModel() const;
    int NumberOfPlayers() const;
    void SetupBowlerCard() { OnSetupBowlerCard.Raise(); }

    void GameStarted();
};

}
