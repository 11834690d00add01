#pragma once
#include "view/game/opponents/base_bot_player_view.h"

namespace View {

/// The opponent in an event, in which the player bats alone. Doesn't play, and only sends the packets that the match needs.
class EmptyBotPlayerView final : public BaseBotPlayerView {
public:
    EmptyBotPlayerView(Ref<Logic::PlayerData> playerData, Ref<Logic::IServer> server, Logic::ModeType modeType)
        : BaseBotPlayerView(std::move(playerData), std::move(server), modeType, "Empty Bot Player View") {}

private:
    Tech::Routine SelectBowlersForOver(std::uint32_t) override { co_await Tech::NextFrame(); }
    Tech::Routine SelectBatForOver(std::uint32_t) override { co_await Tech::NextFrame(); }
    Logic::BallFuture runRound(const Logic::CardCharacter*, const Logic::BowlingAction*, std::uint32_t) override;
    Tech::Routine ValidateEndOfPlayerOver(std::uint32_t over) override;
    Tech::Routine CheckGameReadyToContinue(std::uint32_t over) override;
};

}
