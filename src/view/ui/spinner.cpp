/*
 * Turns its object by its speed times the frame's length.
 */
#include "view/ui/spinner.h"
#include "engine/scene/template.h"

namespace View {

static const Engine::Components::Known<Spinner> knownSpinner("Spinner");

void Spinner::OnFrame(float seconds) {
    auto angles = _object.LocalAngles();
    // `fmod` keeps the angle within one turn.
    angles.Z = std::fmod(angles.Z - _degreesPerSecond * seconds, 360.f);
    _object.SetLocalAngles(angles);
}

}
