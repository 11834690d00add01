#pragma once
#include "engine/ui/widget.h"

namespace View {

/// Gives way to what matters more for a while. Only for the eye: it stays where it is, and can be touched.
class Dims final : public Engine::Widget {
public:
    void SetDimmed(bool dimmed);
    void OnMove(Engine::Motion& motion) override;

private:
    float strength() const;

    /// `Delay`: what has just been told stays so long; it comes back at once. Large plates take no `Seconds`: half-faded they look broken.
    Engine::Field<float> _to{this, "To", 0.f}, _seconds{this, "Seconds", 0.15f}, _delay{this, "Delay", 0.f};
    bool _isDimmed = false;
    float _from = 1;
    double _since = -1;
};

/// The other way round: grows from its pivot while it is what there is to see. Unlike `Dims` it really does, and what follows its place does too.
class StepsForward final : public Engine::Widget {
public:
    void SetForward(bool forward) { _isForward = forward; }

private:
    void OnFrame(float seconds) override;
    /// What fits, on tablets less than its own size: it would lie before who is out.
    float largest() const;

    /// `Widest`: of the screen.
    Engine::Field<float> _to{this, "To", 1.25f}, _widest{this, "Widest", 0.365f}, _seconds{this, "Seconds", 0.3f};
    bool _isForward = false;
    float _share = 0;
};

}
