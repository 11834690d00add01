#pragma once
#include "engine/world/camera.h"
#include "view/screens/game/gameplay_screen_view.h"
#include "view/screens/game/head_to_head_hud.h"

namespace View {

/// The gameplay screen of a match between two players. Updates the HUD with the events of both sides.
class HeadToHeadGameplayScreenView final : public GameplayScreenView {
public:
    using GameplayScreenView::GameplayScreenView;

    void MakeHud(std::uint32_t overs) override;
    const Ref<HeadToHeadHud>& Hud() const { return _hud; }
    /// Fits the image of the opponent's camera into its frame, whose position depends on the screen's shape.
    void PlaceOpponentCamera(Engine::Camera& camera) const;

    Routine LoadGameplayScreenView() override;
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
    void showPlayers();
    void startOver();
    void showMatchUps();
    void startBall();
    void showOwnScore();
    void showOpponentScore(std::uint32_t ball, const Logic::RoundScore& score);
    void showBalls(Side side, const WendrockPlayerView& view);
    void endReplay();
    void endOver(std::uint32_t nextOver, bool hasWonOver);
    void showEarlyVictory();

    Ref<HeadToHeadHud> _hud;
    /// True: the player's own ball is over, so the opponent's part of the split screen can be enlarged.
    bool _isBallOver = false;
};

}
