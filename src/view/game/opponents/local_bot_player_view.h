#pragma once
#include "view/game/opponents/base_bot_player_view.h"

namespace View {

/// Bats overs that real players have batted; the web service picks one for each over. Without one it bats as it can.
class LocalBotPlayerView final : public BaseBotPlayerView {
public:
    LocalBotPlayerView(Ref<Logic::PlayerData> playerData, Ref<Logic::IServer> server, Logic::ModeType modeType)
        : BaseBotPlayerView(std::move(playerData), std::move(server), modeType, "Local Bot Player View") {}

private:
    Tech::Routine SelectBatForOver(std::uint32_t over) override;
    Logic::BallFuture runRound(const Logic::CardCharacter* bowler, const Logic::BowlingAction* delivery, std::uint32_t round) override;
    Tech::Routine playBall(Ball ball, Logic::BallFuture future);
    Tech::Routine ValidateEndOfPlayerOver(std::uint32_t over) override;

    /// In the deck's order: who may still bat.
    std::vector<std::size_t> freeSlots() const;
    std::string buildRequest(std::uint32_t over) const;
    void logOver(std::uint32_t over) const;
    void sendInventedOver(std::uint32_t over) const;
};

}
