/*
 * Holds what both sides of a match share: the steps of an over, the scores by ball and the ball
 * states for display. Each step starts a coroutine that a derived class supplies and returns it,
 * so the caller can wait for its end. Scores come in through packets, direct calls or forfeits and
 * meet in `RoundsToScores`, where `waitForRoundScore` finds them. A change to the ball states is
 * followed by a notification.
 */
#include "view/game/sides/wendrock_player_view.h"
#include "logic/core/globals.h"
#include "logic/game/client_game_runner.h"
#include "tech/general/tell.h"

namespace View {

using Logic::GameScreenModel;
using Logic::RoundScore;
using Tech::Routine;
namespace Log = Tech::Log;

WendrockPlayerView::WendrockPlayerView(Ref<Logic::PlayerData> playerData, Tech::Networking::IPacketManager& packetManager, std::string name)
    : BasePlayerView(std::move(playerData)), Scope(Tech::New<WendrockScope>("WendrockPlayerScope", false)),
      GameModel(Logic::Globals::ScreenModels->GetDataModel<GameScreenModel>()) {
    Log::Info("Make a player view with name " + name);
    On(packetManager.MessageReceived, &WendrockPlayerView::OnNetworkMessageReceived);
    On(Deleted, [this] { Scope->Delete(); });
}

Routine WendrockPlayerView::LoadGame() { co_return; }

// `_step` keeps the coroutine of the latest step, and the caller gets the same object to wait for.
Ref<Tech::Transient> WendrockPlayerView::SelectBowlers(std::uint32_t over) {
    return _step = NewCoroutine(SelectBowlersForOver(over), true, "WendrockPlayerView.SelectBowlers.SelectBowlersForOver");
}
Ref<Tech::Transient> WendrockPlayerView::SelectBats(std::uint32_t over) {
    RoundsToScores.clear(); // not in `StartOver`, because the opponent's first score may have arrived by then
    return _step = NewCoroutine(SelectBatForOver(over), true, "WendrockPlayerView.SelectBats.SelectBatForOver");
}
Ref<Tech::Transient> WendrockPlayerView::StartOver(std::uint32_t over) {
    CurrentOverBallStates.clear();
    _forfeitedBalls.clear();
    Tech::Tell(CurrentOverBallStatesUpdated);
    return _step = NewCoroutine(PrepareForStartOfOver(over), true, "WendrockPlayerView.StartOver.PrepareForStartOfOver");
}
// There is nothing to do at the start of a round, and a transient that is already deleted leaves
// nothing to wait for.
Ref<Tech::Transient> WendrockPlayerView::StartRound(std::uint32_t) { return DeletedTransient(); }
Ref<Tech::Transient> WendrockPlayerView::ValidateEndOfOver(std::uint32_t over) {
    return _step = NewCoroutine(ValidateEndOfPlayerOver(over), true, "WendrockPlayerView.ValidateEndOfOver");
}
Ref<Tech::Transient> WendrockPlayerView::MarkGameAsReadyToContinue(std::uint32_t over) {
    return _step = NewCoroutine(CheckGameReadyToContinue(over), true, "WendrockPlayerView.MarkGameAsReadyToContinue");
}

void WendrockPlayerView::ResetRoundsToScores() {
    RoundsToScores.clear();
    // Only the current over is taken back; overs completed earlier stay in the list.
    std::erase(OversCompleted, GameModel->GameRunner->GameModel.CurrentOver);
    GameIsReadyToContinue = false;
}

// Looks once per frame for the round's entry. If the score arrived before the wait began, it is
// used without waiting, and a forfeit ends the wait too, because it stores an empty score.
Routine WendrockPlayerView::waitForRoundScore(std::uint32_t round, Logic::BallFuture future) {
    Log::Info("Waiting for score for round " + std::to_string(round));
    GameIsReadyToContinue = false;
    while (!RoundsToScores.contains(round)) co_await Tech::NextFrame();
    const auto score = RoundsToScores.at(round);
    if (!future->IsDeleted()) future->SetValue(score); // the future may have been deleted, if the ball was ended early
    Log::Info("WendrockPlayerView.waitForRoundScore => Player: " + PlayerData->PlayerName + ", Score: " + score.ToString());
}

bool WendrockPlayerView::IsRoundScoreReceived(std::uint32_t round) const { return RoundsToScores.contains(round); }

void WendrockPlayerView::SetRoundsToScores(std::uint32_t round, const RoundScore& score) { RoundsToScores[round] = score; }

void WendrockPlayerView::SetForfeitRoundToScore(std::uint32_t round) {
    RoundsToScores[round] = {};
    // The empty score looks like a received one in `RoundsToScores`, so this set is what lets
    // `ValidateBallStates` tell a forfeited ball from a played one.
    _forfeitedBalls.insert(round);
    CurrentOverBallStates[round] = GameplayBallState::Forfeited;
    Tech::Tell(CurrentOverBallStatesUpdated);
}

void WendrockPlayerView::SetCurrentBallState(std::uint32_t round, GameplayBallState state, bool doPreviousValidation) {
    using enum GameplayBallState;
    Log::Info("Update ball state for " + std::to_string(round) + " to " + Engine::NameOf(state));
    // `Played` is final here: a state that arrives later can't replace it.
    if (auto& current = CurrentOverBallStates[round]; current != Played) current = state;
    // When ball 4 is played, balls 1 to 3 must be over too, so those that have a state become
    // `Played`, whatever it was. Balls without an entry don't get one.
    if (state == Played && doPreviousValidation)
        for (std::uint32_t earlier = 1; earlier < round; ++earlier)
            if (CurrentOverBallStates.contains(earlier)) CurrentOverBallStates[earlier] = Played;
    Tech::Tell(CurrentOverBallStatesUpdated);
}

Routine WendrockPlayerView::validateWhenShown() {
    while (HoldEndOfPlayerPacket) co_await Tech::NextFrame();
    ValidateBallStates();
}

void WendrockPlayerView::ValidateBallStates() {
    using enum GameplayBallState;
    Log::Info("Validate ball states for player " + PlayerData->PlayerName);
    // While the end of the over is held back, the states stay as they are. The coroutine waits for
    // the release and then calls this method again.
    if (HoldEndOfPlayerPacket) {
        NewCoroutine(validateWhenShown());
        return;
    }
    const std::uint32_t balls = GameModel->GameRunner->GameModel.Mode().NumberOfRounds;
    // Settles every ball of the over. With 6 balls, scores for 1 to 4 and ball 3 forfeited, balls
    // 1, 2 and 4 become `Played`, while 3, 5 and 6 become `Forfeited` unless they were already
    // `Played`.
    for (std::uint32_t ball = 1; ball <= balls; ++ball)
        if (auto& state = CurrentOverBallStates[ball]; RoundsToScores.contains(ball) && !_forfeitedBalls.contains(ball)) state = Played;
        else if (state != Played) state = Forfeited;
    Tech::Tell(CurrentOverBallStatesUpdated);
}

/// Stores the opponent's scores. Only the local player's side does this.
void WendrockPlayerView::SetEndOfOverData(std::uint32_t over, const std::vector<RoundScore>& scores) {
    if (!scores.empty()) Log::Info("Set end of over data " + std::to_string(over) + " round scores " + std::to_string(scores.front().Score));
    const auto& runner = *GameModel->GameRunner;
    if (PlayerData->PlayerSessionID != runner.HumanPlayerView->PlayerData->PlayerSessionID) return;
    const auto& opponent = runner.GetTarvelOpponent();
    // `HumanPlayerView::judgeOver` looks in this list to see whether the opponent has finished the
    // over.
    opponent->OversCompleted.push_back(over);
    if (const auto score = GameModel->GameScorerModel().GetScoreForPlayer(*opponent->PlayerData)) {
        // Remembers what the total already contains for this over. If single balls gave 7 and the
        // full list brings the over to 12, only 5 is added to the total, so no run counts twice.
        const int counted = score->GetScoreForOver(over);
        score->AddAllRoundScoresForOver(over, scores);
        score->TotalScore +=
            score->GetScoreForOver(over) - counted; // after a reconnect, the scores of single balls may arrive too late to be counted
    }
    Tech::Tell(EndOfOverPacketReceived);
}

void WendrockPlayerView::OnNetworkMessageReceived(const Tech::Networking::NetworkMessage& message) {
    const auto& packet = *message.Packet;
    Log::Info("Message received => " + Engine::NameOf(Logic::TypeOf(packet)));
    if (Logic::TypeOf(packet) != Logic::PacketType::PlayerRoundScore) return;
    const auto score = Logic::Read<Logic::PlayerRoundScore>(packet);
    Log::Info("Received a ball's score for " + PlayerData->PlayerName);
    // Scores of other players are ignored. A second packet for the same round replaces the first,
    // because the round number is the key.
    if (score.PlayerSessionID == PlayerData->PlayerSessionID) SetRoundsToScores(score.RoundNumber, score.RoundScore);
}

}
