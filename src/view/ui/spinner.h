#pragma once
#include "engine/scene/component.h"

namespace View {

/// Rotates its object continuously, for example while something loads.
class Spinner final : public Engine::Component {
private:
    void OnFrame(float seconds) override;
    Engine::Field<float> _degreesPerSecond{this, "DegreesPerSecond", 240.f};
};

}
