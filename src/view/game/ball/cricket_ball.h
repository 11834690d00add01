#pragma once
#include "engine/world/camera.h"

namespace View {

/// A ball with its seam: red by day, white under floodlights. Larger than life. Stands below the object that moves.
class CricketBall final : public Engine::Component {
public:
    /// Larger far away, so that it is never lost, and smaller right before the lens. It still lies on the grass.
    void ShowFrom(const Engine::Camera& camera);
    /// When something else is looked at: a large one would hang in the air beside it.
    void ShowAsItIs();

private:
    void OnCreate() override;
    /// Or half of it is lost where it comes down. `up`: at least so much above where it is.
    void standOnGround(float up);

    /// Of the sun.
    Engine::Field<bool> _castsShadow{this, "CastsShadow", true};
};

}
