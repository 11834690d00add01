/*
 * Answers questions about stadiums from the player's trophies, coins and saved progress. Nothing
 * is cached, so each call reflects the current amounts.
 */
#include "logic/screens/menu/stadium_choice.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/meta/meta_data.h"

namespace Logic::StadiumChoice {

static Ref<StadiumsDataModel> progress() { return Saved<StadiumsDataModel>(); }

bool IsOpen(const Stadium& stadium) {
    // Enough trophies or the saved highest order suffices; the latter keeps a stadium open after
    // trophies are lost.
    return std::cmp_greater_equal(Globals::ConsumablesManager->GetTrophiesAmount(), stadium.TrophyUnlock) ||
           std::cmp_greater_equal(progress()->HighestStadiumOrderUnlocked, stadium.Order);
}

bool CanPay(const Stadium& stadium) { return Globals::ConsumablesManager->GetSoftCurrencyAmount() >= stadium.EntryFee; }

Ref<Stadium> Best() {
    const auto coins = Globals::ConsumablesManager->GetSoftCurrencyAmount();
    Ref<Stadium> payable, lowestLeft, highest;
    const auto& ladder = MetaData::Instance->AllStadiums;
    for (auto place = ladder.rbegin(); place != ladder.rend(); ++place) {
        const auto& stadium = *place;
        if (!stadium->StadiumActive || std::cmp_greater(stadium->Order, progress()->HighestStadiumOrderUnlocked)) continue;
        if (!highest) highest = stadium;
        if (!payable && CanPay(*stadium)) payable = stadium;
        if (std::cmp_greater_equal(progress()->GetTrophiesForStadium(stadium->ID), stadium->MaxTrophies)) continue;
        // Needs more coins than the fee: with 500 coins and a fee of 500, the stadium only becomes
        // a candidate for `payable` and `lowestLeft`.
        if (coins > stadium->EntryFee) return stadium;
        // Overwritten on the way down the ladder, so the lowest match remains.
        lowestLeft = stadium;
    }
    for (const auto& next : {payable, lowestLeft, highest})
        if (next) return next;
    // Reached if no active stadium is unlocked. The ladder must not be empty.
    return ladder.front();
}

Stake StakeAt(const Stadium& stadium) {
    // With 90 of 100 trophies earned, a win worth 30 gives only 10. With 5 earned, a defeat worth
    // 20 costs only 5.
    const int earned = progress()->GetTrophiesForStadium(stadium.ID), left = std::max(0, static_cast<int>(stadium.MaxTrophies) - earned);
    return {earned, std::min<int>(stadium.TrophiesWin, left), std::min<int>(stadium.TrophiesLoss, earned)};
}

}
