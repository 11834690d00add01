#pragma once
#include "view/game/game_physical.h"
#include "view/game/match_layouts.h"

namespace View {

/// The camera of one side of a match.
class GameCameraPhysical final : public GamePhysical {
public:
    GameCameraPhysical(Tech::Scope& scope, bool isPlayerCamera) : GamePhysical(scope), _isPlayerCamera(isPlayerCamera) {}

    Engine::Handle<Engine::Camera> Camera() const { return _layout ? _layout->GameCameraCamera.Get() : Engine::Handle<Engine::Camera>(); }
    /// Moves the camera back behind the batter. Throws if a part of the template is missing; the error names the part.
    void ResetCamera();
    /// Chooses the camera's position behind the batter, which can depend on both hands. The next `ResetCamera` moves the camera to this position.
    void PositionCameraForBowler(Logic::BowlerHand bowlerHand, Logic::BowlerHand batterHand);
    /// Has no effect: blur isn't implemented.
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
