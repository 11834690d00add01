/*
 * Switches both sides from play to the final scene, in which the two batters get opposite results.
 * It starts the timer, clears cameras, balls and effects, and only then starts the animations and
 * the victory effects. The human player's view must exist when the sequence starts, but may be
 * gone when it ends.
 */
#include "view/game/cameras/game_victory_sequence.h"
#include "logic/game/ball/cricket_gameplay_ball_mover.h"
#include "logic/game/ball/cricket_gameplay_batter.h"
#include "view/game/cameras/game_camera_controller.h"
#include "view/game/sides/human_player_view.h"
#include "view/game/stadium/stadium_references.h"

namespace View {

GameVictorySequence::GameVictorySequence(HumanPlayerView& humanPlayerView, Engine::Ref<Logic::IBatterPhysical> opponentBatter)
    : Service("Game Victory Sequence"), _humanPlayerView(humanPlayerView), _opponentBatter(std::move(opponentBatter)) {}

void GameVictorySequence::DoGameVictory(bool playerWon, bool isLeftHander) {
    const auto celebration = NewTimerInSeconds(3.5f);
    On(celebration->Elapsed, [this] {
        PlayerVictoryComplete.Raise();
        // Tested again, because the view may have disappeared during the 3.5 s or in a handler of
        // the event.
        if (_humanPlayerView) _humanPlayerView->SplitScreenSequence->OpponentGameCam->SetCameraActive(false);
    });
    auto& view = *_humanPlayerView;
    if (_opponentBatter) {
        _opponentBatter->SetActive(true);
        view.GameCam->ResetCamera(false); // only if there is an opponent: after an event, the camera continues from its current position
    }
    view.SplitScreenSequence->OpponentGameCam->SetCameraActive(false);
    view.Wicket->ClearBalls();
    auto& stadium = *StadiumSceneReferences::Instance;
    // The old effects end here, before `DoVictoryEffects` starts the new ones.
    stadium.ResetEffects();
    stadium.ResetOpponentEffects();
    stadium.TurnStarted();
    view.Batter->BatterPhysical->BatterAnimatorController().DoVictoryAnimation(playerWon);
    if (_opponentBatter) _opponentBatter->BatterAnimatorController().DoVictoryAnimation(!playerWon);
    stadium.DoVictoryEffects(playerWon, isLeftHander);
}

}
