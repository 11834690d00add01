/*
 * Registers the layouts of the match screens with the engine through static objects, four by type
 * name and the head-to-head layout by its template's path. It also switches the marks of a ball in
 * the over's row.
 */
#include "view/screens/game/gameplay_layouts.h"
#include "engine/scene/template.h"

namespace View {

static const Engine::Components::Known<GameplayTimingBarLayout> timingBar("GameplayTimingBarLayout");
static const Engine::Components::Known<BaseGameplayScreenLayout> base("BaseGameplayScreenLayout");
static const Engine::Components::Known<GameplayBallScoreLayout> ballScore("GameplayBallScoreLayout");
static const Engine::Components::Known<GameplayBallStateLayout> ballState("GameplayBallStateLayout");
static const Engine::Layouts::For<HeadToHeadGameplayLayout> headToHead("Menus/Game/GameplayScreen/HeadToHeadGameplayScreen");

void GameplayBallStateLayout::OnCreate() {
    SetupForBallState(GameplayBallState::Blank);
    // `SetupForBallState` doesn't touch this object, so it is hidden separately.
    EndRoundAnimationObject->SetActive(false);
}

// Shows at most one mark. `Blank` matches no condition and hides all five, while `CurrentBall` and
// `Replay` share a mark.
void GameplayBallStateLayout::SetupForBallState(GameplayBallState state) {
    using enum GameplayBallState;
    SolidStateObject->SetActive(state == Played);
    CurrentBallObject->SetActive(state == CurrentBall || state == Replay);
    NotSentStateObject->SetActive(state == NotSent);
    NotReceivedStateObject->SetActive(state == NotReceived);
    ForfeitedStateObject->SetActive(state == Forfeited);
}

}
