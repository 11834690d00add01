#pragma once
#include "engine/world/camera.h"
#include "logic/game/ball/batting_action.h"

namespace View {

using Engine::Curve;
using Engine::Field;
using Engine::Vector2;
using Engine::Vector3;

/// A camera set-up: the position of a camera that was placed in the stadium, and how the camera moves. The match's camera copies both.
class CameraBehaviourSetup final : public Engine::Component {
public:
    Field<Engine::Handle<Engine::Camera>> cameraRef{this, "cameraRef"};
    Field<float> fieldOfView{this, "fieldOfView", 60.f};
    Field<bool> doBlurEffect{this, "doBlurEffect", false};
    Field<bool> doZoom{this, "doZoom", false};
    Field<float> minZoomFOV{this, "minZoomFOV", 20.f}, maxZoomFOV{this, "maxZoomFOV", 60.f};
    Field<float> distanceForMinFOV{this, "distanceForMinFOV", 80.f}, distanceForMaxFOV{this, "distanceForMaxFOV", 10.f};
    Field<bool> doLookAt{this, "doLookAt", false};
    Field<Vector3> lookAtOffset{this, "lookAtOffset", Vector3{}};
    /// Preferred height of the horizon in the camera's image, 0..1 from the bottom. Adjusted if the ball would be too low or too high in the image.
    Field<float> horizon{this, "horizon", 0.5f};
    Field<float> timeToCatchUpToBallLookAt{this, "timeToCatchUpToBallLookAt", 0.f};
    Field<Curve> catchUpCurve{this, "catchUpCurve", Curve::Linear({{0, 0}, {1, 1}})};
    Field<bool> stopLookAtOnBoundary{this, "stopLookAtOnBoundary", false};
    Field<float> stopLookAtDelayTimer{this, "stopLookAtDelayTimer", 0.f};
    Field<bool> doAniMove{this, "doAniMove", false};
    Field<float> cameraAniTime{this, "cameraAniTime", 1.f};
    Field<Vector3> cameraStartPos{this, "cameraStartPos", Vector3{}}, cameraEndPos{this, "cameraEndPos", Vector3{}};
    /// True: start and end position are relative to the batter, with z along the direction of the hit ball, so that one set-up suits all directions.
    Field<bool> movesAlongStroke{this, "movesAlongStroke", false};
    Field<Curve> moveAniCurve{this, "moveAniCurve", Curve::Linear({{0, 0}, {1, 1}})};
    Field<bool> doAniRotate{this, "doAniRotate", false};
    Field<Vector3> cameraStartEul{this, "cameraStartEul", Vector3{}}, cameraEndEul{this, "cameraEndEul", Vector3{}};
    Field<Curve> rotateAniCurve{this, "rotateAniCurve", Curve::Linear({{0, 0}, {1, 1}})};
    Field<bool> doRotateAround{this, "doRotateAround", false};
    Field<Vector3> rotateAroundPos{this, "rotateAroundPos", Vector3{}};
    Field<float> rotateAroundTime{this, "rotateAroundTime", 1.f}, totalRotateAroundRotations{this, "totalRotateAroundRotations", 1.f};
    Field<bool> doRotateAroundLookAt{this, "doRotateAroundLookAt", false};
    Field<Vector3> rotateAroundLookAtPos{this, "rotateAroundLookAtPos", Vector3{}};
    Field<Curve> rotateAroundAniCurve{this, "rotateAroundAniCurve", Curve::Linear({{0, 1}, {1, 1}})};
    /// True: shows the batter from the front. The set-up is mirrored for left-handers; otherwise it would show their backs.
    Field<bool> facesBatter{this, "facesBatter", false};
    /// Degrees by which the camera looks past the batter on wide screens. The batter is then on the right, with room for text on the left.
    Field<float> looksPast{this, "looksPast", 0.f};
    /// Used instead of this set-up if the ball flies high. The force of the shot doesn't show how high the ball flies, because the cards change the
    /// force.
    Field<Engine::Handle<CameraBehaviourSetup>> forHighBall{this, "forHighBall", Engine::Optional};
    Field<Engine::Handle<CameraBehaviourSetup>> followUpCameraBehaviour{this, "followUpCameraBehaviour", Engine::Optional};

private:
    void OnCreate() override { // disables the placed camera, because only its position and angles are used
        if (cameraRef.Get()) cameraRef.Get()->SetEnabled(false);
    }
};

/// The conditions under which a set-up can follow a hit ball.
struct StadiumCameraSelectionData : Engine::Record {
    Field<Engine::Handle<CameraBehaviourSetup>> thisCameraSetup{this, "thisCameraSetup"};
    /// Directions of the shot for which the set-up is suitable. By default, all directions.
    Field<std::vector<Logic::BattingHitZone>> cameraStrikeZones{this, "cameraStrikeZones", Engine::AllOf<Logic::BattingHitZone>()};
    /// Ranges of the hit force for which the set-up is suitable. x: minimum; y: maximum; both inclusive.
    Field<std::vector<Vector2>> forceMinMaxWindows{this, "forceMinMaxWindows", Engine::Optional};
    Field<int> selectionOdds{this, "selectionOdds", 1};

    bool DoesCameraWorkForSettings(Logic::BattingHitZone hitZone, float force) const;
};

struct StadiumCameraData : Engine::Record {
    Field<std::vector<StadiumCameraSelectionData>> cameraSelections{this, "cameraSelections", Engine::Optional};
    Field<Engine::Handle<CameraBehaviourSetup>> fallbackCamera{this, "fallbackCamera"};

    /// Chooses randomly among the set-ups that suit the shot, weighted by `selectionOdds`. If no set-up suits the shot, returns the fallback.
    Engine::Handle<CameraBehaviourSetup> SelectCamera(Logic::BattingHitZone hitZone, float force) const;
};

}
