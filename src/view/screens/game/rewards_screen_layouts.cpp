/*
 * Registers the layouts of the rewards screen and switches the marks that show who won an over.
 */
#include "view/screens/game/rewards_screen_layouts.h"
#include "engine/scene/template.h"

namespace View {

static const Engine::Layouts::For<RewardsScreenLayout> rewardsScreenLayout("Menus/Game/GameRewardsScreen/HeadToHeadGameRewardsScreen");
static const Engine::Components::Known<RewardsScreenPlayerLayout> player("RewardsScreenPlayerLayout");
static const Engine::Components::Known<RoundWonIndicator> indicator("RoundWonIndicator");

void RoundWonIndicator::SetEmpty() {
    for (const auto* mark : {&PlayerWonObject, &OpponentWonObject, &CurrentRoundPlayer, &CurrentRoundOpponent}) mark->Get().SetActive(false);
}

// Sets all four marks, so no earlier `SetEmpty` is needed. An over that the opponent won just now
// shows `OpponentWonObject` and `CurrentRoundOpponent`.
void RoundWonIndicator::SetWinner(bool isPlayer, bool isCurrentRound) {
    PlayerWonObject->SetActive(isPlayer);
    OpponentWonObject->SetActive(!isPlayer);
    CurrentRoundPlayer->SetActive(isPlayer && isCurrentRound);
    CurrentRoundOpponent->SetActive(!isPlayer && isCurrentRound);
}

}
