/*
 * Closes an over for a side that has nobody to wait for: one frame later it records and reports
 * the over, then reports itself ready.
 */
#include "view/game/sides/lone_human_player_view.h"

namespace View {

Tech::Routine LoneHumanPlayerView::ValidateEndOfPlayerOver(std::uint32_t over) {
    co_await Tech::NextFrame();
    OversCompleted.push_back(over);
    Server->Send(Logic::EndOfPlayerOver{PlayerData->PlayerSessionID, over, {}});
}

Tech::Routine LoneHumanPlayerView::CheckGameReadyToContinue(std::uint32_t over) {
    co_await Tech::NextFrame();
    Server->Send(Logic::ReadyToContinueGame{PlayerData->PlayerSessionID, over});
    GameIsReadyToContinue = true;
}

}
