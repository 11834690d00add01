/*
 * Keeps the pose to which the game camera returns between shots. Instantiation stores the
 * template's field of view and a pose for two right-handers, so a reset has values before the real
 * hands are known. Choosing a pose only stores it; the camera itself moves at the next
 * `ResetCamera`.
 */
#include "view/game/cameras/game_camera_physical.h"
#include "generated/assets/asset_keys.h"

namespace View {

Tech::AssetKey GameCameraPhysical::TemplateKey() const {
    using Generated::_Assets::Game;
    return _isPlayerCamera ? Game::Game_Camera : Game::Game_Camera_p2;
}

void GameCameraPhysical::PostInstantiate() {
    // Must come first, because `Camera()` returns an empty handle until `_layout` is set.
    _layout = SceneObject.Get<GameCameraLayout>();
    _startFieldOfView = Camera()->FieldOfView();
    PositionCameraForBowler(Logic::BowlerHand::Right, Logic::BowlerHand::Right);
}

void GameCameraPhysical::ResetCamera() {
    const auto missing = [](const std::string& what) {
        return std::logic_error("GameCameraPhysical => ResetCamera: " + what + " reference as null");
    };
    if (!_layout) throw missing("layout");
    if (!Camera()) throw missing("layout.GameCameraCamera");
    SceneObject.SetPosition(_startPosition);
    SceneObject.SetAngles(_startAngles);
    Camera()->SetFieldOfView(_startFieldOfView);
}

void GameCameraPhysical::PositionCameraForBowler(Logic::BowlerHand bowlerHand, Logic::BowlerHand batterHand) {
    const bool isLeftBatter = batterHand == Logic::BowlerHand::Left, isLeftBowler = bowlerHand == Logic::BowlerHand::Left;
    const auto& l = *_layout;
    // The batter's hand selects the side, the bowler's hand the variant: a left-handed batter
    // against a right-handed bowler gets `LeftSide...RightHand`. The angles below must follow the
    // same choice.
    _startPosition = isLeftBatter ? (isLeftBowler ? l.LeftSideStandardCameraPositionLeftHand : l.LeftSideStandardCameraPositionRightHand)
                                  : (isLeftBowler ? l.RightSideStandardCameraPositionLeftHand : l.RightSideStandardCameraPositionRightHand);
    _startAngles = isLeftBatter ? (isLeftBowler ? l.LeftSideStandardCameraEulerLeftHand : l.LeftSideStandardCameraEulerRightHand)
                                : (isLeftBowler ? l.RightSideStandardCameraEulerLeftHand : l.RightSideStandardCameraEulerRightHand);
}

}
