#pragma once
#include "engine/ui/widget.h"

namespace View {

/// Fades a widget out while the player doesn't need it. The faded widget keeps its place and still receives touches.
class Dims final : public Engine::Widget {
public:
    void SetDimmed(bool dimmed);
    void OnMove(Engine::Motion& motion) override;

private:
    float strength() const;

    /// `To`: opacity of the faded widget. `Seconds`: duration of the fade; 0 for large panels, which look broken while half-transparent. `Delay`:
    /// seconds before the widget fades out; it fades in without a delay.
    Engine::Field<float> _to{this, "To", 0.f}, _seconds{this, "Seconds", 0.15f}, _delay{this, "Delay", 0.f};
    bool _isDimmed = false;
    float _from = 1;
    double _since = -1;
};

/// After `SetForward(true)`, scales an object from its pivot, usually to a larger size. Objects placed relative to it move, too.
class StepsForward final : public Engine::Widget {
public:
    void SetForward(bool forward) { _isForward = forward; }

private:
    void OnFrame(float seconds) override;
    /// Returns `To`, or less if the screen has too little room. On tablets the result can be less than 1, so that the object doesn't cover the
    /// player's batter.
    float largest() const;

    /// `To`: the scale. `Widest`: maximum width of the object, as a share of the screen's width. `Seconds`: duration of the change.
    Engine::Field<float> _to{this, "To", 1.25f}, _widest{this, "Widest", 0.365f}, _seconds{this, "Seconds", 0.3f};
    bool _isForward = false;
    float _share = 0;
};

}
