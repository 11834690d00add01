#pragma once
#include "engine/render/material.h"
#include "engine/ui/widget.h"

namespace Engine {

/// What a widget shows. Base of `Text`, `Image` and others.
class Graphic : public Widget {
public:
    Colour Tint() const { return *_tint; }
    void SetTint(Colour tint) { _tint = tint; }
    /// None is the normal look; greying swaps it.
    const Ref<Material>& Shading() const { return _shading; }
    void SetShading(Ref<Material> shading) { _shading = std::move(shading); }
    /// A second tint over the first, alpha included; 0 s is at once.
    void FadeTo(Colour colour, float seconds);
    /// What is drawn now: the tint and how far the fade is.
    Colour Shown() const { return *_tint * faded(); }

protected:
    /// How far the fade is.
    Colour faded() const;

private:
    Field<Colour> _tint{this, "Tint", Colour{}};
    Field<Ref<Material>> _shading{this, "Shading", Optional};
    Colour _from, _to;
    double _fadeStart = 0;
    mutable float _fadeSeconds = 0; // 0: over
};

}
