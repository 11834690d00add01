#pragma once
#include "engine/world/camera.h"

namespace View {

using Engine::Matrix4;
using Engine::Vector3;

/// Pigeons that pick at the outfield. While the ball is on its way to the bat they stand still and look; from a stroke they fly up, wheel over the
/// stands and are gone. None comes near the ball's way, nor shows large before a camera. One mesh, with a joint for each body and two for each wing.
class Flock final : public Engine::Component {
public:
    /// They are back on the grass, each time elsewhere.
    void Settle();
    void Watch() { _isWatching = true; }
    void FlyUp();
    /// By the player. Some sit before a struck ball until it is near.
    void SeeFrom(const Engine::Camera& camera, Vector3 ball);

private:
    void OnCreate() override;
    void OnFrame(float seconds) override;

    struct Bird {
        Vector3 Home, Wheels;            // round there it flies
        float Turn, Moment, Delay, Size; // its own moment, 0..1; when it takes off
    };
    void sitBefore(Vector3 ball);
    Matrix4 onGrass(const Bird& bird) const;
    Vector3 way(const Bird& bird, float flown) const;
    /// 0..1: none would be larger than a twentieth of the picture, nor lie before a followed ball, which is in its middle.
    float shown(Vector3 place, float wide) const;
    std::vector<Matrix4> joints() const;

    std::vector<Bird> _birds;
    std::uint32_t _balls = 0;
    std::vector<Matrix4> _toRest; // from where a bird's mesh lies to its own space
    Vector3 _eye, _right;
    float _least = 0; // distance at which a metre is as wide as it may be
    bool _isWatching = false, _isBeforeBall = false;
    float _picking = 0, _looking = 0, _flown = -1; // seconds
};

}
