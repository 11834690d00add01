#pragma once
#include "view/game/sides/lone_human_player_view.h"

namespace View {

/// The player's side in an attempt at an event. The event chooses batter and bowler, the total runs decide the prize, and there are no time limits.
class SinglePlayerHumanPlayerView final : public LoneHumanPlayerView {
public:
    /// `LobbyScreenModel` must contain the event.
    SinglePlayerHumanPlayerView(Ref<Logic::PlayerData> playerData, Ref<Logic::IServer> server, Logic::ModeType modeType);

    // These overrides don't check whether a card must rest, because the event has chosen the cards.
    void ValidateSelectedBowler(const Logic::GameMode&) override { _picks->SendBowler(); }
    void ValidateSelectedBat(const Logic::GameMode&) override { _picks->SendBat(); }
    /// Shows a victory if the player has won a prize, otherwise a defeat. `hasPlayerWon` is ignored.
    void DoGameVictory(bool hasPlayerWon) override;

private:
    Tech::Routine LoadGame() override;
    Tech::Routine SelectBowlersForOver(std::uint32_t over) override;
    Tech::Routine SelectBatForOver(std::uint32_t over) override;
    Tech::Routine PrepareForStartOfOver(std::uint32_t over) override;
    void checkRewards() const;
};

}
