#pragma once
#include "view/game/opponents/base_bot_player_view.h"

namespace View {

/// A scripted bot, the opponent in the lessons and in a new player's first matches. The timing of its shots depends on the player's shot at the same
/// ball: usually a little worse, or a little better in overs that the script lets the bot win.
class ControlledBotPlayerView final : public BaseBotPlayerView {
public:
    ControlledBotPlayerView(Ref<Logic::PlayerData> playerData, Ref<Logic::IServer> server, Logic::ModeType modeType)
        : BaseBotPlayerView(std::move(playerData), std::move(server), modeType, "Controlled Bot Player View") {}

private:
    Tech::Routine SelectBatForOver(std::uint32_t over) override;
    Logic::BallFuture runRound(const Logic::CardCharacter* bowler, const Logic::BowlingAction* delivery, std::uint32_t round) override;
    Tech::Routine playBall(Ball ball, Logic::BallFuture future);

    bool isFirstMatch() const { return _modeType == Logic::ModeType::FirstMatchMode; }
    bool isPlannedHit(const Ball& ball) const;
    void writeShot(const Ball& ball);
    bool shouldBotDoValidShot(const HumanPlayerView& player, std::size_t ball) const;
    void prepareMissShot(const HumanPlayerView& player, const Ball& ball);
    /// `worseThan` and `betterThan` return the offset of the bot's tap from the perfect moment in frames of 1/30 s. `frames`: the offset of the
    /// player's tap.
    int worseThan(int frames, std::size_t ball) const;
    int betterThan(int frames, std::size_t ball) const;
    int ownRuns() const;
    int playersRuns() const;
};

}
