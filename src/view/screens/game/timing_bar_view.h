#pragma once
#include "tech/flow/flow.h"
#include "view/screens/game/gameplay_layouts.h"

namespace View {

class HumanPlayerView;

/// Shows in which period a tap hits the ball, and how early or late the last tap was. The period depends on the cards of the batter and the bowler.
/// Each side of a match has its own timing bar.
class TimingBarView final : public Tech::Service {
public:
    TimingBarView(GameplayTimingBarLayout& layout, bool isPlayerSide)
        : Service("TimingBarView"), _layout(layout.Self(&layout)), _isPlayerSide(isPlayerSide) {}

    /// Subscribes to the player's balls, or to the replays of the opponent's balls.
    void Follow(const Engine::Ref<HumanPlayerView>& view);

    void SetLength(int skillDifference);
    /// `strikeTime`: time of the tap, in seconds after the release. The needle moves 0.6 s later, when the player has seen the shot.
    void ShowStrike(const Logic::BowlingAction& delivery, float strikeTime);

private:
    void fitToCards(const HumanPlayerView& view);
    void hideNeedle();
    Tech::Routine moveNeedle(Logic::BowlerSpeed speed, float strikeTime);

    const Handle<GameplayTimingBarLayout> _layout;
    const bool _isPlayerSide;
};

}
