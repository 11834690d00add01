// The end of the local player's over, and the end of the match, which can be caused by a lost connection.
#include "logic/core/globals.h"
#include "logic/data/models/local_player_data_model.h"
#include "logic/data/models/onboarding_data_model.h"
#include "logic/data/remote/remote_save_player_data.h"
#include "logic/game/client_game_runner.h"
#include "logic/game/connection/game_disconnection_handler.h"
#include "logic/screens/popups/pop_ups.h"
#include "tech/general/tell.h"
#include "view/game/cameras/cinematic_views.h"
#include "view/game/cameras/game_camera_controller.h"
#include "view/game/cameras/game_victory_sequence.h"
#include "view/game/cricketers/batter_physical.h"
#include "view/game/server_manager.h"
#include "view/game/sides/human_player_view.h"
#include "view/game/stadium/stadium_references.h"

namespace View {

using Logic::Globals;
using Tech::NextFrame;
using Tech::Routine;
namespace Log = Tech::Log;

Routine HumanPlayerView::ValidateEndOfPlayerOver(std::uint32_t over) {
    co_await NextFrame();
    GameDisconnectionManager->IsReadySent = false;
    OversCompleted.push_back(over);
    const auto scores = GameModel->GameScorerModel().GetScoreForPlayer(*PlayerData)->GetRoundScoresForOver(over);
    const auto packet = Logic::ToPacket(Logic::EndOfPlayerOver{PlayerData->PlayerSessionID, over, scores});
    Log::Info("HumanPlayerView.ValidateEndOfPlayerOver => Send end of over packet " + packet->ToString());
    const auto sent = AddDependant(Server->SendPacketAndWaitForResponse(packet, Logic::PacketType::EndOfPlayerOVer, ConfirmationSeconds));
    On(sent->Arrived, [this] { ValidateBallStates(); });
    SplitScreenSequence->PlayerOverEnded();
    Clocks->WatchOpponentsOver(over);
}

/// Sends the packet "ready to continue" when the opponent's over has been shown, or when the opponent has waited long enough. If the match is
/// decided, sends the packet immediately, so that the player doesn't lose if his connection fails while he still watches the opponent's over.
Routine HumanPlayerView::CheckGameReadyToContinue(std::uint32_t over) {
    bool isTold = false;
    const auto tell = [&] {
        if (std::exchange(isTold, true)) return;
        const auto packet = Logic::ToPacket(Logic::ReadyToContinueGame{PlayerData->PlayerSessionID, over});
        Log::Info("HumanPlayerView.CheckGameReadyToContinue => Send ready to continue packet: " + packet->ToString());
        Server->SendPacket(packet);
        GameDisconnectionManager->IsReadySent = true;
        Clocks->LetOpponentContinue();
    };
    // After a super ball, the packet for the end of the over may not have been sent yet, and "ready to continue" counts only after that packet.
    while (!HasBatted(over) || (SplitScreenSequence->SequenceIsRunning() && !Clocks->MustGoOn())) {
        if (runner().IsDecided()) tell();
        co_await NextFrame();
    }
    tell();
    GameIsReadyToContinue = true;
}

void HumanPlayerView::DoRoundEnd(bool playerWonLastRound, bool isLastRound) {
    Globals::PopUps->Dismiss(Logic::PopUpScreenType::NetworkConnection);
    ClearAllTimeoutTimers();
    StadiumSceneReferences::Instance->DoRoundEndEffects(playerWonLastRound && !isLastRound, _batterPhysical->IsLeftHander());
    Wicket->ClearBalls();
    if (isLastRound) return;
    SplitScreenSequence->Wicket->ClearBalls();
    _batterPhysical->BatterAnimatorController().DoVictoryAnimation(playerWonLastRound);
    SplitScreenSequence->OpponentBatterPhysical()->BatterAnimatorController().DoVictoryAnimation(!playerWonLastRound);
    const auto& cameras = *StadiumEnvironmentReferences::Instance;
    GameCam->SwapToCameraBehaviour(cameras.roundEndCamera, GameCameraController::ForGood);
    SplitScreenSequence->OpponentGameCam->SwapToCameraBehaviour(cameras.roundEndCamera_Opponent, GameCameraController::ForGood);
    GameAudio->PlayRoundEndCrowd(playerWonLastRound);
}

void HumanPlayerView::showVictory(bool hasPlayerWon) {
    const auto sequence = AddDependant(Tech::New<GameVictorySequence>(*this, SplitScreenSequence->OpponentBatterPhysical()));
    On(sequence->PlayerVictoryComplete, [this] { PlayerVictoryComplete.Raise(); });
    sequence->DoGameVictory(hasPlayerWon, _batterPhysical->IsLeftHander());
    _victoryCinematic->BeginCinematic(_batterPhysical);
}

void HumanPlayerView::DoGameVictory(bool hasPlayerWon) {
    Globals::PopUps->Dismiss(Logic::PopUpScreenType::NetworkConnection);
    Clocks->EndOver();
    Tech::Tell(PlayerVictoryBegins);
    SplitScreenSequence->DoGameEndSequence();
    GameDisconnectionManager->SetGameComplete();
    if (const auto server = GameGlobals::ServerManager->Server) server->Finish();
    showVictory(hasPlayerWon);
    endFirstMatch();
    Clocks->GameRunning = false;
}

/// Marks a new player's first match as complete, after a victory or a defeat. Otherwise, the next match would still wait for lessons.
void HumanPlayerView::endFirstMatch() {
    if (!isFirstMatch()) return;
    Logic::Saved<Logic::OnBoardingDataModel>()->UpdateOnBoardingState(Logic::OnBoardingStates::Tutorial_Match_Complete, true, true);
    if (!Logic::ThisPhone()->HasPlayerID()) Globals::AssignPlayerIDDoRemoteSaveGlobals(true);
}

void HumanPlayerView::DoEarlyAutoVictory(bool didWin) {
    Clocks->GameRunning = false;
    Globals::PopUps->Dismiss(Logic::PopUpScreenType::NetworkConnection);
    ClearAllTimeoutTimers();
    if (_intro && !_intro->IsDeleted()) {
        _intro->Delete();
        endIntro();
    }
    // Cancels the over. Otherwise, it would continue on top of the result when its figures have loaded, even in a paused view.
    for (const auto& routine : {_step, _ball})
        if (routine) routine->Delete();
    if (didWin) {
        Logic::EndClock(TotalCharacterSelectionTimer); // would continue when this view resumes
        Resume(); // the match's runner has paused this view, but figures load only in a running view
        const auto celebration = NewCoroutine(winEarly(), false);
        On(celebration->BrokenOff, [this] { PlayerVictoryComplete.Raise(); });
        return;
    }
    endFirstMatch(); // only after a defeat: the first match has no time limits, so it can't be won early
    StadiumSceneReferences::Instance->SendBirdsAway();
    SplitScreenSequence->DoGameEndSequence();
    GameCam->SwapToCameraBehaviour(StadiumEnvironmentReferences::Instance->victoryCamera, GameCameraController::ForGood);
}

/// Shows the celebration of a match that the player has won early. First loads the figures, if the match ended before they were loaded.
Routine HumanPlayerView::winEarly() {
    Log::Error("doEarlyAutoVictory");
    GameCam->SwapToCameraBehaviour(StadiumEnvironmentReferences::Instance->victoryCamera, GameCameraController::ForGood);
    moveTo(Logic::GameScreenType::Gameplay); // closes the screen for the picks, which would hide the celebration
    if (_playerCreations.empty()) { // the match has ended during the first picks, so any cricketers may celebrate
        CurrentOpponentBowlerID = SelectedBowlerID = CurrentOpponentBatterID = SelectedBatterID = PlayerData->CardDeck.CharacterDeckCardIDs.front();
        createPlayers();
    }
    for (const auto& part : _playerCreations) co_await part;
    Tech::Tell(PlayerVictoryBegins);
    SplitScreenSequence->DoGameEndSequence();
    showVictory(true);
    GameAudio->PlayFanfare(true);
}

}
