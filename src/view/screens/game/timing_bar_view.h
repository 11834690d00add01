#pragma once
#include "tech/flow/flow.h"
#include "view/screens/game/gameplay_layouts.h"

namespace View {

class HumanPlayerView;

/// Shows how long the moment for a stroke is, with these two cards, and after a tap how early or late it was. One for each side.
class TimingBarView final : public Tech::Service {
public:
    TimingBarView(GameplayTimingBarLayout& layout, bool isPlayerSide)
        : Service("TimingBarView"), _layout(layout.Self(&layout)), _isPlayerSide(isPlayerSide) {}

    /// The player's own balls, or the other side's as the small picture shows them.
    void Follow(const Engine::Ref<HumanPlayerView>& view);

    void SetLength(int skillDifference);
    /// `strikeTime`: of the tap, in seconds since the ball left the hand. The needle sets out when the eye has seen the stroke.
    void ShowStrike(const Logic::BowlingAction& delivery, float strikeTime);

private:
    void fitToCards(const HumanPlayerView& view);
    void hideNeedle();
    Tech::Routine moveNeedle(Logic::BowlerSpeed speed, float strikeTime);

    const Handle<GameplayTimingBarLayout> _layout;
    const bool _isPlayerSide;
};

}
