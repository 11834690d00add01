#pragma once
#include "view/game/game_physical.h"
#include "view/game/match_layouts.h"

namespace View {

/// The bowled ball on its way to the batter. Moved by code, without physics.
class BowledBallPhysical final : public GamePhysical, public Logic::IBowledBallPhysical {
public:
    /// `showsTiming`: for beginners, connects the ball with its shadow by a line, and marks the shadow's position when the player taps.
    BowledBallPhysical(Tech::Scope& scope, bool isTutorialBall, bool showsTiming);

    void SetBallActive(bool active) override;
    Vector3 BallPlace() const;
    void ResetBall() override;
    void UpdatePosition(Vector3 position) override;
    void UpdateShadowChild(Vector3 position) override;
    void SetTrail(bool useSpecial) override { showTrail(useSpecial ? _layout->TrailSpecial : _layout->TrailStandard); }
    void ActivateOnboardingTrail() override { showTrail(_layout->OnboardingTrail); }
    void SetBowledBallLayer(bool isPlayer) override;
    void ActivateHitTiming() override;
    /// Hides the mark of `ActivateHitTiming`. Call it when the camera leaves its place behind the batter, because the mark would then be right in
    /// front of the lens.
    void HideHitTiming();

private:
    Tech::AssetKey TemplateKey() const override { return _key; }
    void PostInstantiate() override { _layout = SceneObject.Get<BowledBallLayout>(); }
    void clearTrails();
    void showTrail(const Engine::Handle<Engine::Trail>& shown);

    const Tech::AssetKey _key;
    Engine::Handle<BowledBallLayout> _layout;
    /// Position of the mark that `ActivateHitTiming` shows.
    Vector3 _finalPosition;
};

}
