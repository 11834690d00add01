/*
 * Components for trying out cameras and cutscenes in a running scene. The camera tool loads a
 * place in a coroutine, builds the match's camera there, and then offers the camera set-ups it
 * finds as radio buttons. The cutscene components work on the timeline of their own object: one
 * plays it on request, the other reacts to a signal from it. The controls are drawn by listeners
 * of an `ImmediateGui`.
 */
#include "devtools/test_tools.h"
#include "devtools/tuning_place.h"
#include "engine/core/device.h"
#include "engine/core/input.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"
#include <imgui.h>

namespace DevTools {

using Engine::Components::Known;
using Tech::New;
using View::CameraBehaviourSetup;

static const Known<CameraTestTool> cameraTool("CameraTestTool");
static const Known<FPSCameraHandler> frames("FPSCameraHandler");
static const Known<CutsceneTester> cutscene("CutsceneTester");
static const Known<CutsceneEventsTester> events("CutsceneEventsTester");

// Searches again at each call, so the list fits the scenes as they are now. `draw` does this in
// each frame.
static std::vector<Engine::Handle<CameraBehaviourSetup>> setups() {
    std::vector<Engine::Handle<CameraBehaviourSetup>> all;
    for (const auto& top : Engine::Scenes::TopLevel())
        for (const auto& one : top.GetAllBelow<CameraBehaviourSetup>()) all.push_back(one);
    return all;
}

void CameraTestTool::OnCreate() {
    _work = New<Tech::Transient>("CameraTestTool");
    _work->NewCoroutine(open());
}

Engine::Routine CameraTestTool::open() {
    const auto place = _work->NewCoroutine(OpenPlace(1));
    co_await EndOf(place);
    const auto scope = _work->AddDependant(New<View::WendrockScope>("CameraTestTool", false));
    const auto camera = scope->AddDependant(New<View::GameCameraPhysical>(*scope, true));
    const auto content = scope->Load();
    co_await EndOf(content);
    // Set only after the content has loaded; until then `OnLateFrame` skips its work. The controls
    // come later still, so `draw` can rely on the controller.
    camController = _work->AddDependant(New<View::GameCameraController>(camera));
    camController->SetupCamera();
    _gui = ImmediateGui::Create("CameraControls");
    On(_gui->Draw, &CameraTestTool::draw);
    RunSetup();
}

void CameraTestTool::RunSetup() {
    const auto all = setups();
    const auto setup = std::ranges::find_if(all, [this](const auto& one) { return one->Object().Name() == setupToRun.Get(); });
    // Throws before the camera is reset, so a wrong name leaves the present view as it is. If
    // several objects share the name, the first one found is used.
    if (setup == all.end()) throw std::invalid_argument("The stadium has no camera " + setupToRun.Get());
    camController->ResetCamera(false);
    camController->SwapToCameraBehaviour(*setup, 1000);
}

void CameraTestTool::OnLateFrame() {
    // The reference may still be held after the controller has been deleted, so a null check alone
    // isn't enough.
    if (camController && !camController->IsDeleted()) camController->DoCameraLateUpdate();
}

void CameraTestTool::draw() {
    ImGui::SetNextWindowPos({0, 0});
    ImGui::Begin("Camera", nullptr, ImGuiWindowFlags_AlwaysAutoResize | ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoCollapse);
    // The choice is only noted in the loop and applied after `End`, because `RunSetup` may throw
    // and the window must be closed by then.
    std::string chosen;
    for (const auto& one : setups())
        if (const auto name = one->Object().Name(); ImGui::RadioButton(name.c_str(), name == setupToRun.Get())) chosen = name;
    ImGui::End();
    if (chosen.empty()) return;
    setupToRun = chosen;
    RunSetup();
}

void CutsceneTester::OnStart() {
    director = Object().Get<Engine::Timeline>();
    On(ImmediateGui::Create("CutsceneControls")->Draw, [this] {
        ImGui::SetNextWindowPos({0, 0});
        ImGui::Begin("Cutscene", nullptr, ImGuiWindowFlags_AlwaysAutoResize | ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoCollapse);
        if (ImGui::Button("Play (space)")) director->Play();
        ImGui::End();
    });
}

void CutsceneTester::OnFrame(float) {
    if (Engine::Input::Pressed(Engine::Key::Jump)) director->Play();
}

void CutsceneEventsTester::OnStart() {
    fireworksObject->SetActive(false);
    // The timeline is optional here: without one, the object stays hidden until something else
    // calls `DoFireworks`.
    if (const auto director = Object().Get<Engine::Timeline>())
        On(director->Signal, [this](const std::string& signal) {
            // The timeline may send other signals too, which are ignored.
            if (signal == Signal) DoFireworks();
        });
}

}
