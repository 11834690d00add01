#pragma once
#include "devtools/immediate_gui.h"
#include "engine/scene/fields.h"
#include "engine/world/timeline.h"
#include "tech/scene/scope.h"
#include "view/game/cameras/game_camera_controller.h"

namespace DevTools {

using Engine::Field;

/// Runs one of the stadium's camera set-ups on the match's camera.
class CameraTestTool final : public Engine::Component {
public:
    /// The name of the object with the camera set-up.
    Field<std::string> setupToRun{this, "setupToRun"};
    void RunSetup();

private:
    void OnCreate() override;
    void OnDestroy() override { _work->Delete(); }
    void OnLateFrame() override;
    Engine::Routine open();
    void draw();

    Engine::Ref<Tech::Transient> _work;
    Engine::Ref<View::GameCameraController> camController; // null while the stadium is loading
    Engine::Handle<ImmediateGui> _gui;
};

/// Marks an object whose frames should be counted. Has no function yet.
struct FPSCounter final : Engine::Component {};
struct FPSCameraHandler final : Engine::Component {
    void OnCreate() override { Object().Add<FPSCounter>(); }
};

/// Plays the timeline of its object when the jump key or the button "Play" is pressed.
class CutsceneTester final : public Engine::Component {
public:
    // Templates may set these four fields, but the code doesn't read them.
    Field<Engine::SceneObject> endMainCamera{this, "endMainCamera", Engine::Optional};
    Field<bool> doLeftHanded{this, "doLeftHanded", false};
    Field<Engine::Vector3> rightHandedPos{this, "rightHandedPos", Engine::Vector3{-0.45f, 1.24f, 26.01f}},
        leftHandedPos{this, "leftHandedPos", Engine::Vector3{0.45f, 1.24f, 26.01f}};

private:
    void OnStart() override;
    void OnFrame(float seconds) override;

    Engine::Handle<Engine::Timeline> director;
};

/// Hides `fireworksObject` at first, and shows it when the timeline of this component's object sends `Signal`.
class CutsceneEventsTester final : public Engine::Component {
public:
    static constexpr const char* Signal = "Fireworks";
    Field<Engine::SceneObject> fireworksObject{this, "fireworksObject"};
    void DoFireworks() { fireworksObject->SetActive(true); }

private:
    void OnStart() override;
};

}
