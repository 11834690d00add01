/*
 * Picks the camera set-up that follows a hit ball: filters the set-ups by the shot's direction and
 * force, then draws one at random by weight.
 */
#include "view/game/cameras/camera_behaviour_setup.h"
#include "engine/core/dice.h"
#include "engine/scene/template.h"

namespace View {

static const Engine::Components::Known<CameraBehaviourSetup> knownCameraBehaviourSetup("CameraBehaviourSetup");

bool StadiumCameraSelectionData::DoesCameraWorkForSettings(Logic::BattingHitZone hitZone, float force) const {
    // Both conditions must hold. Without any force window, a set-up is never suitable.
    const auto& zones = cameraStrikeZones.Get();
    return std::find(zones.begin(), zones.end(), hitZone) != zones.end() &&
           std::any_of(forceMinMaxWindows->begin(), forceMinMaxWindows->end(),
                       [force](Vector2 window) { return window.X <= force && force <= window.Y; });
}

Engine::Handle<CameraBehaviourSetup> StadiumCameraData::SelectCamera(Logic::BattingHitZone hitZone, float force) const {
    std::vector<const StadiumCameraSelectionData*> suitable;
    int total = 0;
    for (const auto& selection : cameraSelections.Get())
        if (selection->DoesCameraWorkForSettings(hitZone, force)) {
            suitable.push_back(selection.get());
            total += selection->selectionOdds;
        }
    const int drawn = Engine::Dice::Range(0, total);
    // Walks through the weights until their sum exceeds the drawn number. With odds of 1 and 3, a
    // draw of 0 selects the first set-up, and 1 to 3 the second.
    int sum = 0;
    for (const auto* selection : suitable)
        if ((sum += selection->selectionOdds) > drawn) return selection->thisCameraSetup;
    return fallbackCamera;
}

}
