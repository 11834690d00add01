#pragma once
#include "view/game/sides/human_player_view.h"

namespace View {

/// A player who bats without an opponent, in a lesson or an event: nobody has to hear how his over went.
class LoneHumanPlayerView : public HumanPlayerView {
public:
    using HumanPlayerView::HumanPlayerView;

protected:
    Tech::Routine ValidateEndOfPlayerOver(std::uint32_t over) override;
    Tech::Routine CheckGameReadyToContinue(std::uint32_t over) override;
};

}
