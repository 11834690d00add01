#pragma once
#include "view/game/opponents/base_bot_player_view.h"

namespace View {

/// A bot that repeats recorded overs of real players. The web service sends a recorded or an invented over. Without a usable reply, the bot invents
/// the over itself.
class LocalBotPlayerView final : public BaseBotPlayerView {
public:
    LocalBotPlayerView(Ref<Logic::PlayerData> playerData, Ref<Logic::IServer> server, Logic::ModeType modeType)
        : BaseBotPlayerView(std::move(playerData), std::move(server), modeType, "Local Bot Player View") {}

private:
    Tech::Routine SelectBatForOver(std::uint32_t over) override;
    Logic::BallFuture runRound(const Logic::CardCharacter* bowler, const Logic::BowlingAction* delivery, std::uint32_t round) override;
    Tech::Routine playBall(Ball ball, Logic::BallFuture future);
    Tech::Routine ValidateEndOfPlayerOver(std::uint32_t over) override;

    /// The deck's slots whose cards can still bat.
    std::vector<std::size_t> freeSlots() const;
    std::string buildRequest(std::uint32_t over) const;
    void logOver(std::uint32_t over) const;
    void sendInventedOver(std::uint32_t over) const;
};

}
