/*
 * Declares a side that makes no choices of its own. The steps of an over finish without doing
 * anything, so whoever waits for them can go on, and both ways to start a round lead to the same
 * wait for a score.
 */
#pragma once
#include "view/game/sides/wendrock_player_view.h"

namespace View {

/// The side of an opponent on another device. Only receives the opponent's packets.
class RemotePlayerView final : public WendrockPlayerView {
public:
    RemotePlayerView(Ref<Logic::PlayerData> playerData, Tech::Networking::IPacketManager& packetManager);

private:
    // The remote round needs neither bowler nor delivery, so null is passed for both.
    Logic::BallFuture RunRound(std::uint32_t round) override { return runRound(nullptr, nullptr, round); }
    Logic::BallFuture runRound(const Logic::CardCharacter*, const Logic::BowlingAction*, std::uint32_t round) override;
    Tech::Routine SelectBowlersForOver(std::uint32_t) override { co_return; }
    Tech::Routine SelectBatForOver(std::uint32_t) override { co_return; }
    Tech::Routine PrepareForStartOfOver(std::uint32_t) override { co_return; }
    Tech::Routine ValidateEndOfPlayerOver(std::uint32_t) override { co_return; }
    Tech::Routine CheckGameReadyToContinue(std::uint32_t) override { co_return; }
    void OnNetworkMessageReceived(const Tech::Networking::NetworkMessage& message) override;
};

}
