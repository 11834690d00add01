/*
 * Takes an attempt at an event from loading to the prize. The constructor copies batter and bowler
 * from the event, the selection steps count the attempt and send the cards, and the preparation
 * creates both cricketers and plays the introduction. When the over finishes, `checkRewards` turns
 * the total into a prize. `DoGameVictory` reads the saved reward to choose the ending, so it has
 * to run after that.
 */
#include "view/game/sides/single_player_human_player_view.h"
#include "logic/core/globals.h"
#include "logic/data/base_save_player_data.h"
#include "logic/data/models/limited_attempt_data_model.h"
#include "logic/gacha/limited_attempt_prize.h"
#include "logic/game/client_game_runner.h"
#include "logic/screens/models/lobby_screen_model.h"
#include "logic/screens/popups/pop_ups.h"
#include "tech/general/tell.h"
#include "view/game/cameras/game_camera_controller.h"
#include "view/game/cameras/game_victory_sequence.h"
#include "view/game/cricketers/batter_physical.h"
#include "view/game/server_manager.h"
#include "view/game/stadium/stadium_references.h"

namespace View {

using Logic::Globals;
using Tech::NextFrame;
using Tech::Routine;
namespace Log = Tech::Log;

// The active event is looked up on each call, so the result can differ between the constructor and
// later steps. The pointer is dereferenced unchecked, so an event must be active whenever this is
// called.
static const Logic::LimitedAttemptData& playedEvent() {
    return *Globals::ScreenModels->GetDataModel<Logic::LobbyScreenModel>()->ActiveLimitedAttemptData;
}

SinglePlayerHumanPlayerView::SinglePlayerHumanPlayerView(Ref<Logic::PlayerData> playerData, Ref<Logic::IServer> server, Logic::ModeType modeType)
    : LoneHumanPlayerView(std::move(playerData), std::move(server), modeType) {
    CurrentOpponentBowlerID = playedEvent().BowlerID;
    CurrentOpponentBowlerLevel = playedEvent().BowlerLevel;
    SelectedBatterID = playedEvent().BatterID;
    SelectedBatterLevel = playedEvent().BatterLevel;
}

Routine SinglePlayerHumanPlayerView::LoadGame() {
    co_await LoneHumanPlayerView::LoadGame();
    On(runner().OverFinished, [this] { checkRewards(); });
    Log::Info("SinglePlayerHumanPlayerView.LoadGame => Complete");
}

// ---- before the balls

/// Counts the attempt as used, even if the match fails later. If the next event has begun while the match was loading, its tickets aren't used.
Routine SinglePlayerHumanPlayerView::SelectBowlersForOver(std::uint32_t) {
    const auto attempts = Logic::Saved<Logic::LimitedAttemptDataModel>();
    // Each call with a matching ID uses up an attempt, so this step must run only once per match.
    if (attempts->LimitedAttemptID == playedEvent().ID) attempts->MakeAttempt();
    co_await NextFrame();
    ValidateSelectedBowler(runner().GameModel.Mode());
    GameModel->SetupBowlerCard();
}

Routine SinglePlayerHumanPlayerView::SelectBatForOver(std::uint32_t) {
    co_await NextFrame();
    ValidateSelectedBat(runner().GameModel.Mode());
}

Routine SinglePlayerHumanPlayerView::PrepareForStartOfOver(std::uint32_t over) {
    Log::Info("SinglePlayerHumanPlayerView.PrepareForStartOfOver");
    Globals::PopUps->Dismiss(Logic::PopUpScreenType::NetworkWaiting);
    co_await createBowler(CurrentOpponentBowlerID);
    co_await createBatter(SelectedBatterID);
    // The introduction is started after both cricketers have been created, and the over is
    // prepared only when it has ended.
    const auto intro = introduce(over);
    co_await EndOf(intro);
}

// ---- the end

void SinglePlayerHumanPlayerView::checkRewards() const {
    Log::Info("SinglePlayerHumanPlayerView.onOverComplete => Check rewards");
    // The prize depends on the total of the whole match, not on the over that has just finished.
    const int total = GameModel->GameScorerModel().GetScoreForPlayer(*PlayerData)->TotalScore;
    Logic::LimitedAttemptPrize::Earn(total, playedEvent());
}

void SinglePlayerHumanPlayerView::DoGameVictory(bool) {
    Globals::PopUps->Dismiss(Logic::PopUpScreenType::NetworkConnection);
    Tech::Tell(PlayerVictoryBegins);
    GameGlobals::ServerManager->Disconnect();
    const auto sequence = AddDependant(Tech::New<GameVictorySequence>(*this, nullptr));
    // Connected before the sequence starts, so that its completion can't be missed.
    On(sequence->PlayerVictoryComplete, [this] { PlayerVictoryComplete.Raise(); });
    // A saved reward ID other than 0 means that a prize is waiting, and this decides between
    // victory and defeat.
    sequence->DoGameVictory(Logic::Saved<Logic::LimitedAttemptDataModel>()->RewardIDReadyToCollect != 0, _batterPhysical->IsLeftHander());
    GameCam->SwapToCameraBehaviour(StadiumEnvironmentReferences::Instance->eventEndCamera, GameCameraController::ForGood);
}

}
