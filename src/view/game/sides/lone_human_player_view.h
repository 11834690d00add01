#pragma once
#include "view/game/sides/human_player_view.h"

namespace View {

/// The side of a player who bats without an opponent, in a lesson or an event. At the end of an over, this side sends no scores and doesn't wait.
class LoneHumanPlayerView : public HumanPlayerView {
public:
    using HumanPlayerView::HumanPlayerView;

protected:
    Tech::Routine ValidateEndOfPlayerOver(std::uint32_t over) override;
    Tech::Routine CheckGameReadyToContinue(std::uint32_t over) override;
};

}
