#pragma once
#include "engine/world/body.h"
#include "engine/world/effects.h"

namespace View {

using Engine::Field;
using Engine::Vector3;

/// The stumps at the batter's end, for one side of a match. They fly apart when a ball hits them. Each piece falls separately, but all pieces are
/// drawn as one mesh.
class StumpsBowledEffect final : public Engine::Effect {
public:
    void ResetStumps();
    void BowlStumps();
    Engine::MeshDraw Draw() const override;

private:
    void OnCreate() override;
    void add(const std::string& name, Vector3 place, Vector3 halfSize, Engine::Colour tint);

    struct Piece {
        Engine::Handle<Engine::RigidBody> Body;
        Vector3 Place, HalfSize;
        Engine::Colour Tint;
    };
    Field<float> stumpsBowlForce{this, "stumpsBowlForce", 1.0f}, stumpsBowlRadius{this, "stumpsBowlRadius", 3.f};
    /// Position from which the force acts, relative to the stumps: on the side from which the ball comes.
    Field<Vector3> forceFromLocalPosition{this, "forceFromLocalPosition", Vector3{0.03f, 0.07f, -0.15f}};
    Field<Engine::Handle<Engine::Particles>> splinters{this, "splinters", Engine::Optional};
    std::vector<Piece> _pieces;
    const Engine::Ref<Engine::Material> _shading = std::make_shared<Engine::Material>();
    const Engine::Ref<Engine::Mesh> _mesh = std::make_shared<Engine::Mesh>();
    Engine::Ref<const Engine::Mesh> _standing; // a box around all three stumps, for a shadow without gaps
    bool _hasFallen = false;
    mutable bool _isDrawn = false; // true once the mesh contains the standing stumps
};

}
