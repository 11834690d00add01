#pragma once
#include "engine/world/camera.h"
#include "logic/game/ball/batting_action.h"

namespace View {

using Engine::Curve;
using Engine::Field;
using Engine::Vector2;
using Engine::Vector3;

/// One way of looking at the match: a placed camera and how it moves. The match's own camera takes it over.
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
    /// Its place in the picture, from below, as long as the ball is seen too.
    Field<float> horizon{this, "horizon", 0.5f};
    Field<float> timeToCatchUpToBallLookAt{this, "timeToCatchUpToBallLookAt", 0.f};
    Field<Curve> catchUpCurve{this, "catchUpCurve", Curve::Linear({{0, 0}, {1, 1}})};
    Field<bool> stopLookAtOnBoundary{this, "stopLookAtOnBoundary", false};
    Field<float> stopLookAtDelayTimer{this, "stopLookAtDelayTimer", 0.f};
    Field<bool> doAniMove{this, "doAniMove", false};
    Field<float> cameraAniTime{this, "cameraAniTime", 1.f};
    Field<Vector3> cameraStartPos{this, "cameraStartPos", Vector3{}}, cameraEndPos{this, "cameraEndPos", Vector3{}};
    /// The ends of the move count from the batter, z along the way that the ball took: one set-up for strokes to all sides.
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
    /// For a right-hander; a left-hander, who would turn his back, is seen from the other side of the pitch.
    Field<bool> facesBatter{this, "facesBatter", false};
    /// Degrees by which it then looks past him, so that he stands on the right of a wide screen, with room for words beside him.
    Field<float> looksPast{this, "looksPast", 0.f};
    /// Takes its place for a ball in the air: cards change the force, so it doesn't tell which ball that is.
    Field<Engine::Handle<CameraBehaviourSetup>> forHighBall{this, "forHighBall", Engine::Optional};
    Field<Engine::Handle<CameraBehaviourSetup>> followUpCameraBehaviour{this, "followUpCameraBehaviour", Engine::Optional};

private:
    void OnCreate() override { // only its place counts
        if (cameraRef.Get()) cameraRef.Get()->SetEnabled(false);
    }
};

/// When a set-up may follow a struck ball.
struct StadiumCameraSelectionData : Engine::Record {
    Field<Engine::Handle<CameraBehaviourSetup>> thisCameraSetup{this, "thisCameraSetup"};
    /// All shots, unless the file names some.
    Field<std::vector<Logic::BattingHitZone>> cameraStrikeZones{this, "cameraStrikeZones", Engine::AllOf<Logic::BattingHitZone>()};
    /// Lowest and highest force of the strike, both included.
    Field<std::vector<Vector2>> forceMinMaxWindows{this, "forceMinMaxWindows", Engine::Optional};
    Field<int> selectionOdds{this, "selectionOdds", 1};

    bool DoesCameraWorkForSettings(Logic::BattingHitZone hitZone, float force) const;
};

struct StadiumCameraData : Engine::Record {
    Field<std::vector<StadiumCameraSelectionData>> cameraSelections{this, "cameraSelections", Engine::Optional};
    Field<Engine::Handle<CameraBehaviourSetup>> fallbackCamera{this, "fallbackCamera"};

    /// By chance among those that suit the strike.
    Engine::Handle<CameraBehaviourSetup> SelectCamera(Logic::BattingHitZone hitZone, float force) const;
};

}
