#include "view/game/cricketers/held_part.h"
#include "engine/scene/template.h"

namespace View {

static const Engine::Components::Known<HeldPart> knownHeldPart("HeldPart");

void HeldPart::OnLateFrame() {
    if (!_figure.Get() || !Engine::Render::Current()) return; // not needed in a run without drawing
    const Vector3 hand = _figure.Get()->Hand();
    if (_at == At::Hand) return _object.SetPosition(hand);
    const Vector3 blade = _figure.Get()->Blade(), way = (blade - hand).Normalised();
    _object.SetPosition(blade);
    // +y points along the blade.
    _object.SetRotation(Engine::Quaternion::Looking(way) * Engine::Quaternion::FromAngles({90, 0, 0}));
}

}
