/*
 * Decides from trophy counts and a flag of the stadium whether the player is shown when to tap,
 * and whether he has trophies from a stadium without that help.
 */
#include "logic/game/ball/hit_assist.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/consumable_manager.h"
#include "logic/data/models/stadiums_data_model.h"
#include "logic/meta/meta_data.h"

namespace Logic::HitAssist {

bool IsShownAt(const Stadium& stadium) { return IsShownAt(stadium, Globals::ConsumablesManager->GetTrophiesAmount()); }

bool IsShownAt(const Stadium& stadium, int trophies) {
    // The limit is inclusive: a player with exactly this many trophies still gets the assist.
    return trophies <= MetaData::Instance->ParsedConstantData->TrophyCountForHitAssist || stadium.ShowHitAssistOnStadium;
}

bool HasWonWithout() {
    return std::ranges::any_of(MetaData::Instance->AllStadiums, [](const auto& stadium) {
        return !stadium->ShowHitAssistOnStadium && Saved<StadiumsDataModel>()->GetTrophiesForStadium(stadium->ID) > 0;
    });
}
}
