#pragma once
#include "engine/world/body.h"
#include "engine/world/camera.h"

namespace View {

using Engine::Field;
using Engine::Vector3;

/// One side's stumps at the batter's end. They stand where its object is, and fly when a ball has met them.
class StumpsBowledEffect final : public Engine::Component {
public:
    void ResetStumps();
    void BowlStumps();

private:
    void OnCreate() override;
    void add(const std::string& name, Vector3 place, Vector3 halfSize, Engine::Colour tint);

    struct Piece {
        Engine::Handle<Engine::RigidBody> Body;
        Engine::Handle<Engine::MeshRenderer> Renderer;
        Vector3 Place;
    };
    Field<float> stumpsBowlForce{this, "stumpsBowlForce", 1.0f}, stumpsBowlRadius{this, "stumpsBowlRadius", 3.f};
    /// Where the ball comes from, seen from the stumps.
    Field<Vector3> forceFromLocalPosition{this, "forceFromLocalPosition", Vector3{0.03f, 0.07f, -0.15f}};
    std::vector<Piece> _pieces;
};

}
