/*
 * Keeps a match with a single batting side moving: rounds finish at once with an empty score, and
 * the packets that close an over follow one frame after they are asked for.
 */
#include "view/game/opponents/empty_bot_player_view.h"
#include "logic/game/score_model.h"

namespace View {

Logic::BallFuture EmptyBotPlayerView::runRound(const Logic::CardCharacter*, const Logic::BowlingAction*, std::uint32_t) {
    Tech::Log::Info("EmptyBotPlayerView.RunRound => Start round");
    const auto score = NewFuture<Logic::RoundScore>("Future: RunRound");
    // The future is complete before the caller receives it, and no score packet is sent.
    score->SetValue({});
    return score;
}

Tech::Routine EmptyBotPlayerView::ValidateEndOfPlayerOver(std::uint32_t over) {
    co_await Tech::NextFrame();
    const auto scores = GameModel->GameScorerModel().GetScoreForPlayer(*PlayerData)->GetRoundScoresForOver(over);
    Server->Send(Logic::EndOfPlayerOver{PlayerData->PlayerSessionID, over, scores});
}

Tech::Routine EmptyBotPlayerView::CheckGameReadyToContinue(std::uint32_t over) {
    co_await Tech::NextFrame();
    Server->Send(Logic::ReadyToContinueGame{PlayerData->PlayerSessionID, over});
}

}
