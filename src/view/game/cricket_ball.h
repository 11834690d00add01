#pragma once
#include "engine/world/camera.h"

namespace View {

/// A ball with its seam: red by day, white under floodlights. Larger than life. Stands below the object that moves.
class CricketBall final : public Engine::Component {
public:
    /// Larger still far away, so that it is never lost.
    void ShowFrom(Engine::Vector3 eye);

private:
    void OnCreate() override;
};

}
