#pragma once
#include "engine/ui/widget.h"

namespace View {

/// Fades a widget out while something else is more important. It keeps its place and can still be touched.
class Dims final : public Engine::Widget {
public:
    void SetDimmed(bool dimmed);
    void OnMove(Engine::Motion& motion) override;

private:
    float strength() const;

    /// `Delay`: seconds before it fades out; it returns without a delay. `Seconds` is 0 for large panels, which look broken while half-transparent.
    Engine::Field<float> _to{this, "To", 0.f}, _seconds{this, "Seconds", 0.15f}, _delay{this, "Delay", 0.f};
    bool _isDimmed = false;
    float _from = 1;
    double _since = -1;
};

/// The opposite of `Dims`: enlarges an object from its pivot while it is important. The object itself is scaled, which also moves everything that
/// depends on its size.
class StepsForward final : public Engine::Widget {
public:
    void SetForward(bool forward) { _isForward = forward; }

private:
    void OnFrame(float seconds) override;
    /// The largest scale that the screen has room for. On tablets it can be below 1, or the object would cover the batter who is out.
    float largest() const;

    /// `Widest`: limits the width, as a share of the screen's.
    Engine::Field<float> _to{this, "To", 1.25f}, _widest{this, "Widest", 0.365f}, _seconds{this, "Seconds", 0.3f};
    bool _isForward = false;
    float _share = 0;
};

}
