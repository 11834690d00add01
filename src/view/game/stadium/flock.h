#pragma once
#include "engine/world/camera.h"

namespace View {

using Engine::Matrix4;
using Engine::Vector3;

/// Pigeons that pick at the outfield. While the ball is on its way to the bat they stand still and look; from a stroke they fly up, wheel over the
/// stands and are gone. None comes near the ball's way. One mesh, with a joint for each body and each wing.
class Flock final : public Engine::Component {
public:
    /// They are back on the grass.
    void Settle();
    void Watch() { _isWatching = true; }
    void FlyUp();

private:
    void OnCreate() override;
    void OnFrame(float seconds) override;

    struct Bird {
        Vector3 Home;
        float Turn, Moment, Delay, Size; // its own moment, 0..1; when it takes off
    };
    Matrix4 onGrass(const Bird& bird) const;
    Vector3 way(const Bird& bird, float flown) const;
    std::vector<Matrix4> joints() const;

    std::vector<Bird> _birds;
    std::vector<Matrix4> _toRest; // from where a bird's mesh lies to its own space
    bool _isWatching = false;
    float _picking = 0, _looking = 0, _flown = -1; // seconds
};

}
