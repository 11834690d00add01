/*
 * Plays the opponent's side from what his device sends. `runRound` returns an unset future at once
 * and leaves a coroutine to fill it when the ball's score is there. The scores are stored by the
 * base class's message handler, while this class adds state changes and ball strikes.
 */
#include "view/game/sides/remote_player_view.h"

namespace View {

namespace Log = Tech::Log;

RemotePlayerView::RemotePlayerView(Ref<Logic::PlayerData> playerData, Tech::Networking::IPacketManager& packetManager)
    : WendrockPlayerView(std::move(playerData), packetManager, "Remote Player View") {
    Log::Info("Create Remote Player View for Player: " + PlayerData->PlayerName);
}

Logic::BallFuture RemotePlayerView::runRound(const Logic::CardCharacter*, const Logic::BowlingAction*, std::uint32_t round) {
    const auto score = NewFuture<Logic::RoundScore>("Future: RunRound");
    NewCoroutine(waitForRoundScore(round, score), true, "RemotePlayerView.RunRound.waitForRoundScore");
    return score;
}

void RemotePlayerView::OnNetworkMessageReceived(const Tech::Networking::NetworkMessage& message) {
    // The base class must see the message too: it stores the score that `waitForRoundScore` looks
    // for, and without it a round would get no score from the packets.
    WendrockPlayerView::OnNetworkMessageReceived(message);
    const auto& packet = *message.Packet;
    if (Logic::TypeOf(packet) == Logic::PacketType::PlayerStateChange) {
        const auto change = Logic::Read<Logic::PlayerStateChange>(packet);
        // The packet may concern another player, so the session ID decides whether it is for this
        // view.
        if (change.PlayerSessionID != PlayerData->PlayerSessionID) return;
        Log::Info("Update the opponent's state to: " + Engine::NameOf(change.State));
        PlayerData->SetPlayerState(change.State);
    } else if (Logic::TypeOf(packet) == Logic::PacketType::PlayerBallStrike) {
        const auto strike = Logic::Read<Logic::PlayerBallStrike>(packet);
        Log::Info(PlayerData->PlayerName + " => Received PlayerBallStrikeOacket: " + packet.ToString());
        if (strike.PlayerSessionID == PlayerData->PlayerSessionID) NotifyListenersOfBallStrike(strike);
    }
}

}
