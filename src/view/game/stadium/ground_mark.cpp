/*
 * Builds the meshes of ground marks and of the beam above them once, on creation. Each component
 * fills a mesh builder from its fields and passes it to `show`, which adds the renderer, so later
 * field changes don't reshape the mesh.
 */
#include "view/game/stadium/ground_mark.h"
#include "engine/render/mesh_builder.h"
#include "engine/scene/template.h"

namespace View {

using Engine::Vector3;

static const Engine::Components::Known<GroundMark> knownGroundMark("GroundMark");
static const Engine::Components::Known<PlumbLine> knownPlumbLine("PlumbLine");

static void show(const Engine::SceneObject& object, Engine::MeshBuilder& built, bool isNeverHidden) {
    const auto renderer = object.Add<Engine::MeshRenderer>();
    renderer->Shape = built.Take();
    renderer->Shading()->Look = "Soft";
    renderer->Shading()->Set("_Through", isNeverHidden ? 1 : 0);
}

void GroundMark::OnCreate() {
    Engine::MeshBuilder b;
    b.Tint = _tint;
    if (_isSoft) b.Turned({{_radius, 0}, {_radius * 0.7f, 0}, {_radius * 0.4f, 0}, {0, 0}}, 24);
    else b.Turned({{_radius, 0}, {_ring > 0 ? _radius - _ring : 0, 0}}, _radius > 5 ? 96 : 24);
    if (_isSoft) b.Repaint([this](const Engine::MeshVertex& corner) {
        const float left = 1 - corner.Position.Length() / _radius;
        // The inner rings of vertices exist for this curve: at 0.7, 0.4 and 0 of the radius, alpha
        // is 51 %, 84 % and 100 % of the tint's.
        return _tint->WithAlpha(_tint->A * left * (2 - left));
    });
    show(_object, b, _isNeverHidden);
}

void PlumbLine::OnCreate() {
    Engine::MeshBuilder b;
    // The beam is 1 high, so the scale set by `ReachUp` is its height. Width 0.03 narrows to 0.012
    // at the top.
    const auto edge = [this](float side, float up) { return Vector3{side * _width * (0.5f - 0.3f * up), up, 0}; };
    b.Face(edge(-1, 0), edge(-1, 1), edge(1, 1), edge(1, 0)); // a beam that gets narrower towards the top
    b.Repaint([this](const Engine::MeshVertex& corner) { return _tint->WithAlpha(_tint->A * (1 - 0.85f * corner.Position.Y)); });
    show(_object, b, true);
}

}
