#pragma once
#include "view/game/game_physical.h"
#include "view/game/match_layouts.h"

namespace View {

/// The camera of one side of a match.
class GameCameraPhysical final : public GamePhysical {
public:
    GameCameraPhysical(Tech::Scope& scope, bool isPlayerCamera) : GamePhysical(scope), _isPlayerCamera(isPlayerCamera) {}

    Engine::Handle<Engine::Camera> Camera() const { return _layout ? _layout->GameCameraCamera.Get() : Engine::Handle<Engine::Camera>(); }
    /// Returns to the view from behind the batter. Throws if a part is missing, and names it.
    void ResetCamera();
    /// Sets that view for the hands of bowler and batter. `ResetCamera` moves there.
    void PositionCameraForBowler(Logic::BowlerHand bowlerHand, Logic::BowlerHand batterHand);
    /// Has no effect: there is no blur.
    void SetBlurActive(bool) {}

private:
    Tech::AssetKey TemplateKey() const override;
    void PostInstantiate() override;

    const bool _isPlayerCamera;
    Engine::Handle<GameCameraLayout> _layout;
    Vector3 _startPosition, _startAngles;
    float _startFieldOfView = 50;
};
using IGameCameraPhysical = GameCameraPhysical;

}
