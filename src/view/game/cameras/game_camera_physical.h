#pragma once
#include "view/game/game_physical.h"
#include "view/game/match_layouts.h"

namespace View {

/// The camera of one side of a match.
class GameCameraPhysical final : public GamePhysical {
public:
    GameCameraPhysical(Tech::Scope& scope, bool isPlayerCamera) : GamePhysical(scope), _isPlayerCamera(isPlayerCamera) {}

    Engine::Handle<Engine::Camera> Camera() const { return _layout ? _layout->GameCameraCamera.Get() : Engine::Handle<Engine::Camera>(); }
    /// Back to the view from behind the batter. Without its parts an error that names what is missing.
    void ResetCamera();
    /// Chooses that view by both hands; `ResetCamera` goes there.
    void PositionCameraForBowler(Logic::BowlerHand bowlerHand, Logic::BowlerHand batterHand);
    /// Nothing blurs the picture.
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
