#include "view/game/stadium/ground_mark.h"
#include "engine/render/mesh_builder.h"
#include "engine/scene/template.h"

namespace View {

static const Engine::Components::Known<GroundMark> knownGroundMark("GroundMark");

void GroundMark::OnCreate() {
    Engine::MeshBuilder b;
    b.Tint = _tint;
    b.Turned({{_radius, 0}, {_ring > 0 ? _radius - _ring : 0, 0}}, _radius > 5 ? 96 : 24);
    const auto renderer = _object.Add<Engine::MeshRenderer>();
    renderer->Shape = b.Take();
    renderer->Shading()->Look = "Soft";
}

}
