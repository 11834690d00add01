#pragma once
#include "view/game/sides/lone_human_player_view.h"

namespace View {

/// One try at an event: its batter against its bowler, and all runs together decide the prize. Nothing is picked, and nothing hurries.
class SinglePlayerHumanPlayerView final : public LoneHumanPlayerView {
public:
    /// The lobby's model must hold the event.
    SinglePlayerHumanPlayerView(Ref<Logic::PlayerData> playerData, Ref<Logic::IServer> server, Logic::ModeType modeType);

    // The event has chosen, and nobody rests.
    void ValidateSelectedBowler(const Logic::GameMode&) override { _picks->SendBowler(); }
    void ValidateSelectedBat(const Logic::GameMode&) override { _picks->SendBat(); }
    /// Celebrates a prize, however many runs there were.
    void DoGameVictory(bool hasPlayerWon) override;

private:
    Tech::Routine LoadGame() override;
    Tech::Routine SelectBowlersForOver(std::uint32_t over) override;
    Tech::Routine SelectBatForOver(std::uint32_t over) override;
    Tech::Routine PrepareForStartOfOver(std::uint32_t over) override;
    void checkRewards() const;
};

}
