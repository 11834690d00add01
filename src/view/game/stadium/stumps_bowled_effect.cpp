/*
 * Builds three stumps and two bails as physics bodies and draws them as one mesh. The bodies are
 * held still until `BowlStumps` releases them, and `ResetStumps` puts them back. `_hasFallen` and
 * `_isDrawn` tell `Draw` whether the mesh must be rebuilt: once while the stumps stand, and on
 * each call after they have fallen.
 */
#include "view/game/stadium/stumps_bowled_effect.h"
#include "engine/render/mesh_builder.h"
#include "engine/scene/scenes.h"
#include "logic/game/ball/pitch.h"
#include "view/game/stadium/stadium_references.h"

namespace View {

static const Engine::Components::Known<StumpsBowledEffect> knownStumpsBowledEffect("StumpsBowledEffect");

void StumpsBowledEffect::OnCreate() {
    using namespace Logic::Pitch;
    constexpr float apart = StumpsHalfWidth - StumpRadius;
    for (const float side : {-apart, 0.f, apart})
        add("Stump", {side, StumpsHeight / 2, 0}, {StumpRadius, StumpsHeight / 2, StumpRadius}, {0.96f, 0.80f, 0.30f});
    // Each bail reaches from the centre of one stump to the next: the left one from -apart to 0,
    // the right one from 0 to apart.
    for (const float side : {-apart / 2, apart / 2})
        // the bails lie in the grooves of the stumps
        add("Bail", {side, StumpsHeight + 0.002f, 0}, {apart / 2, 0.012f, 0.012f}, {0.80f, 0.30f, 0.16f});
    Engine::MeshBuilder b;
    // The box is built once in world space, from the object's position at this moment.
    b.Place = _object.ToWorld() * Engine::Matrix4::Placed({0, StumpsHeight / 2, 0}, {}, {1, 1, 1});
    b.Box({2 * StumpsHalfWidth, StumpsHeight, 2 * StumpRadius});
    _standing = b.Take();
    ResetStumps();
}

// The piece gets a body but nothing visible; `Draw` uses the stored half size and tint to give it
// a shape.
void StumpsBowledEffect::add(const std::string& name, Vector3 place, Vector3 half, Engine::Colour tint) {
    const auto size = Engine::ToText(half.X) + " " + Engine::ToText(half.Y) + " " + Engine::ToText(half.Z);
    const auto piece = Engine::Scenes::Create(
        Engine::Template::Read(name + "\n  Collider\n    Size = " + size + "\n  RigidBody\n    Group = Loose\n    Mass = 0.4\n    Kinematic = yes\n",
                               "stumps"),
        _object);
    piece.SetLayer(_object.Layer());
    piece.SetLocalPosition(place);
    _pieces.push_back({piece.Get<Engine::RigidBody>(), place, half, tint});
}

void StumpsBowledEffect::ResetStumps() {
    for (const auto& piece : _pieces) {
        piece.Body->SetVelocity({});
        piece.Body->SetAngularVelocity({});
        piece.Body->SetKinematic(true);
        piece.Body->SetGravity(false);
        piece.Body->Object().SetLocalPosition(piece.Place);
        piece.Body->Object().SetLocalRotation({});
    }
    _shading->Set("_Zing", 0);
    if (const auto stadium = StadiumSceneReferences::Place(); stadium.Exists()) _shading->Set("_Tint", stadium->LightOfStumps());
    // Makes the next `Draw` rebuild the mesh, which would otherwise keep showing the fallen
    // pieces.
    _hasFallen = _isDrawn = false;
}

void StumpsBowledEffect::BowlStumps() {
    for (const auto& piece : _pieces) {
        // Must come before `Explode`, because forces don't move a kinematic body.
        piece.Body->SetKinematic(false);
        piece.Body->SetGravity(true);
        piece.Body->Explode(stumpsBowlForce, _object.ToWorld().Point(forceFromLocalPosition), stumpsBowlRadius);
    }
    _shading->Set("_Zing", 1); // makes the stumps glow
    if (splinters.Exists()) splinters->Play();
    _hasFallen = true;
}

Engine::MeshDraw StumpsBowledEffect::Draw() const {
    // While the stumps stand, the first call sets `_isDrawn` and builds the mesh, and later calls
    // reuse it.
    if (_hasFallen || !std::exchange(_isDrawn, true)) {
        Engine::MeshBuilder b;
        for (const auto& piece : _pieces) {
            b.Place = piece.Body->Object().ToWorld();
            b.Tint = piece.Tint;
            const auto [wide, high, thick] = piece.HalfSize;
            if (wide > high) {
                b.Box(piece.HalfSize * 2);
                // The main box ends at -1 times `high`. This one spans -1.05 to -0.15 times `high`
                // and is slightly longer and thicker, so it covers the lower edge.
                b.Place = b.Place * Engine::Matrix4::Placed({0, -0.6f * high, 0}, {}, {1, 1, 1});
                b.Tint = {0.36f, 0.10f, 0.07f}; // a dark lower edge, so that the bail looks solid
                b.Box({2.02f * wide, 0.9f * high, 2.1f * thick});
                continue;
            }
            // the stump and its point, which is hidden in the ground until the stump falls
            b.Turned({{0, -high - 0.1f}, {wide, -high}, {wide, high - 0.01f}, {0, high}}, 8);
            b.Tint = {0.55f, 0.28f, 0.08f}; // rings that make the rotation visible when the stump flies
            // The rings are 1.5 cm high and start 9, 13 and 45 cm below the top. Their radius is 6
            // % larger, or the stump would hide them.
            for (const float down : {0.09f, 0.13f, 0.45f}) b.Turned({{1.06f * wide, high - down - 0.015f}, {1.06f * wide, high - down}}, 8);
        }
        // The assignment replaces the whole mesh, including its counter, so the old count is kept
        // and raised by one to mark the new content.
        const auto changes = _mesh->Change;
        *_mesh = std::move(*b.Take());
        _mesh->Change = changes + 1;
    }
    Engine::MeshDraw draw;
    draw.Shape = _mesh;
    draw.Shading = _shading;
    draw.Layer = _object.Layer();
    draw.CastsShadow = true;
    if (!_hasFallen) draw.ShadowShape = _standing;
    return draw;
}

}
