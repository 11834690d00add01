#pragma once
#include "view/game/game_physical.h"
#include "view/game/match_layouts.h"

namespace View {

/// The ball on its way to the batter. Code moves it; physics never sees it.
class BowledBallPhysical final : public GamePhysical, public Logic::IBowledBallPhysical {
public:
    /// `showsTiming`: leaves a mark where it was when the player tapped.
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
    /// It is read from behind the batter: to another camera the mark lies right before the lens.
    void HideHitTiming();

private:
    Tech::AssetKey TemplateKey() const override { return _key; }
    void PostInstantiate() override { _layout = SceneObject.Get<BowledBallLayout>(); }
    void clearTrails();
    void showTrail(const Engine::Handle<Engine::Trail>& shown);

    const Tech::AssetKey _key;
    Engine::Handle<BowledBallLayout> _layout;
    /// Where the mark stays.
    Vector3 _finalPosition;
};

}
