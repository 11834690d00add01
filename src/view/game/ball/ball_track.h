#pragma once
#include "engine/world/effects.h"

namespace View {

/// Where a ball rolls, the grass is pressed flat and shines for a while, and bits of it fly. Stands beside the `CricketBall`, as wide as that is
/// drawn.
class BallTrack final : public Engine::Effect {
public:
    Engine::MeshDraw Draw() const override;

private:
    void OnHide() override { _points.clear(); }
    void OnLateFrame() override;

    struct Point {
        Engine::Vector3 Place;
        float Half, Pressed; // of its width; 0 where the ball was in the air
        double Time;
    };
    Engine::Field<Engine::Colour> _tint{this, "Tint", Engine::Colour{0.8f, 1, 0.4f, 0.28f}};
    Engine::Field<float> _seconds{this, "Seconds", 2.2f}, _width{this, "Width", 0.21f};
    Engine::Field<Engine::Handle<Engine::Particles>> _clippings{this, "Clippings", Engine::Optional};
    std::vector<Point> _points; // oldest first
    double _now = 0;
    bool _isRolling = false;
    const Engine::Ref<Engine::Mesh> _mesh = std::make_shared<Engine::Mesh>();
};

}
