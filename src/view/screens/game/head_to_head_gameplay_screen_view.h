#pragma once
#include "engine/world/camera.h"
#include "view/screens/game/gameplay_screen_view.h"
#include "view/screens/game/head_to_head_hud.h"

namespace View {

/// A match of two: tells the HUD what happens on both sides.
class HeadToHeadGameplayScreenView final : public GameplayScreenView {
public:
    using GameplayScreenView::GameplayScreenView;

    void MakeHud(std::uint32_t overs) override;
    const Ref<HeadToHeadHud>& Hud() const { return _hud; }
    /// The other side's match is seen through its frame, wherever the screen's shape puts it.
    void PlaceOpponentCamera(Engine::Camera& camera) const;

    Routine LoadGameplayScreenView() override;
    void EnteredScreen() override;
    void ExitedScreen() override;
    void Update() override;

protected:
    Tech::AssetKey TemplateKey() const override;
    void PostLoad() override;
    void finishLoad() override;

private:
    using Side = HeadToHeadHud::Side;

    void followMatch();
    void followOpponent();
    void enterMatch();
    Routine endEntry();
    void showPlayers();
    void startOver();
    void showMatchUps();
    void startBall();
    void showOwnScore();
    Routine showOpponentScore(std::uint32_t ball, Logic::RoundScore score);
    void showBalls(Side side, const WendrockPlayerView& view);
    void endOver(std::uint32_t nextOver, bool hasWonOver);
    void showEarlyVictory();

    Ref<HeadToHeadHud> _hud;
    /// Nothing more comes of the player's own, and the other side's is what there is to see.
    bool _isBallOver = false;
};

}
