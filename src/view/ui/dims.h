#pragma once
#include "engine/ui/widget.h"

namespace View {

/// Steps back behind what matters more for a while. Only for the eye: it stays where it is, and can be touched.
class Dims final : public Engine::Widget {
public:
    void SetDimmed(bool dimmed);
    void OnMove(Engine::Motion& motion) override;

private:
    float strength() const;

    Engine::Field<float> _to{this, "To", 0.4f}, _seconds{this, "Seconds", 0.15f};
    bool _isDimmed = false;
    float _from = 1;
    double _since = -1;
};

}
