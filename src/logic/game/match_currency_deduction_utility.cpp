/*
 * Charges the player for entering a match: the entry fee first, then the trophies if requested.
 * Each charge can be reported to analytics. Afterwards the game screen model is marked, the match
 * is recorded as entered, and a save is started.
 */
#include "logic/game/match_currency_deduction_utility.h"
#include "logic/analytics/analytics_utility.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/player_lost_match_data_model.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/models/game_screen_model.h"

namespace Logic::MatchCurrencyDeductionUtility {

void DoDeductions(const Stadium& stadium, MatchmakingResult matchmakingResult, bool doDeductTrophies, bool doAnalytics) {
    auto& wallet = *Globals::ConsumablesManager;
    const auto model = Globals::ScreenModels->GetDataModel<GameScreenModel>();
    const auto take = [&](ConsumableType type, int amount) {
        wallet.SubtractConsumable(type, amount); // if the player has less than `amount`, nothing is taken, and he can still play
        if (!doAnalytics) return;
        // With `doAnalytics`, the model must already hold a runner that has an opponent, because
        // `GetTarvelOpponent` throws without one.
        const bool isGhost = model->GameRunner->GetTarvelOpponent()->PlayerData->PlayerType == PlayerType::AI;
        AnalyticsUtility::LogSpendVirtualCurrency(type, isGhost ? CurrencyBurnType::Match_Wager_Ghost : CurrencyBurnType::Match_Wager_Opponent,
                                                  amount);
    };
    take(ConsumableType::SoftCurrency, stadium.EntryFee);
    // Stays 0 if no trophies are deducted, and is then recorded as 0 below.
    int trophies = 0;
    if (doDeductTrophies) {
        trophies = TrophiesDeducted = Saved<StadiumsDataModel>()->RemoveLossTrophiesForStadium(stadium);
        take(ConsumableType::Trophies, trophies);
    }
    model->GameDeductionComplete = true;
    Saved<PlayerLostMatchDataModel>()->SetMatchEntered(stadium, trophies, matchmakingResult);
    // Comes last, so that the save starts only after the charges and the record are made.
    Globals::RemotePlayerData->SaveAsync();
}

}
