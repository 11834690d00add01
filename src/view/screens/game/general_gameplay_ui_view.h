#pragma once
#include "logic/game/ball/batting_action.h"
#include "tech/flow/flow.h"
#include "view/screens/game/gameplay_layouts.h"

namespace View {

class HumanPlayerView;

/// What every match tells of the player's own batting: the round, the ball's speed, his taps, and why a tap missed.
class GeneralGameplayUIView final : public Tech::Service {
public:
    explicit GeneralGameplayUIView(BaseGameplayScreenLayout& layout);

    void Follow(Logic::ClientGameRunner& runner, const Engine::Ref<HumanPlayerView>& view);

    void ShowRound(std::uint32_t over, std::uint32_t overs);
    /// Instead of what helps to hit it, which comes back when this is hidden.
    void ShowBallSpeed(const Logic::BowlingAction& delivery);
    void HideBallSpeed();
    void ShowTap(bool isLeft);
    void ShowTapSigns(Logic::BowlerHand battingHand);
    /// Nothing for a ball that was hit, or left alone.
    void ShowMiss(Logic::BattingShotResult result, bool isOpponent = false);
    /// What helps to hit: the arrows and the timing bars.
    void SetControls(bool isShown);
    void ShowSuperBall(bool isTired);
    void HideSuperBall();

private:
    Tech::Routine showForAWhile(SceneObject panel);

    const Handle<BaseGameplayScreenLayout> _layout;
};

}
