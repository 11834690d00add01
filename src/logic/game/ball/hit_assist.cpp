#include "logic/game/ball/hit_assist.h"
#include "logic/core/globals.h"
#include "logic/data/consumable_manager.h"
#include "logic/meta/meta_data.h"

namespace Logic::HitAssist {

bool IsShownAt(const Stadium& stadium) {
    return Globals::ConsumablesManager->GetTrophiesAmount() <= MetaData::Instance->ParsedConstantData->TrophyCountForHitAssist ||
           stadium.ShowHitAssistOnStadium;
}

}
