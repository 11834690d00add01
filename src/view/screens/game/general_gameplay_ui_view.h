#pragma once
#include "logic/game/ball/batting_action.h"
#include "tech/flow/flow.h"
#include "view/screens/game/gameplay_layouts.h"

namespace View {

class HumanPlayerView;

/// Shows information that every kind of match has: the round, the ball's speed, the player's taps, and why a tap missed.
class GeneralGameplayUIView final : public Tech::Service {
public:
    explicit GeneralGameplayUIView(BaseGameplayScreenLayout& layout);

    void Follow(Logic::ClientGameRunner& runner, const Engine::Ref<HumanPlayerView>& view);

    void ShowRound(std::uint32_t over, std::uint32_t overs);
    /// Shows a random speed that fits the delivery, and fades out `DimmedAfterStroke` until `HideBallSpeed`.
    void ShowBallSpeed(const Logic::BowlingAction& delivery);
    void HideBallSpeed();
    void ShowTap(bool isLeft);
    void ShowTapSigns(Logic::BowlerHand battingHand);
    /// Shows why a tap missed the ball. Shows nothing if the ball was hit, or if there was no tap.
    void ShowMiss(Logic::BattingShotResult result, bool isOpponent = false);
    /// Shows or hides the arrows and the timing bars.
    void SetControls(bool isShown);
    void ShowSuperBall(bool isTired);
    void HideSuperBall();

private:
    Tech::Routine showForAWhile(SceneObject panel);
    /// Shows "Too late!" if the player taps after a ball that he has missed. The match itself ignores this tap.
    Tech::Routine watchForLateTap();

    const Handle<BaseGameplayScreenLayout> _layout;
};

}
