#pragma once
#include "engine/render/material.h"
#include "engine/ui/widget.h"

namespace Engine {

/// Base of widgets with a tint and a material, such as `Text` and `Image`.
class Graphic : public Widget {
public:
    Colour Tint() const { return *_tint; }
    void SetTint(Colour tint) { _tint = tint; }
    /// The material that draws the widget; null: the default. A material can, for example, show the widget in grey.
    const Ref<Material>& Shading() const { return _shading; }
    void SetShading(Ref<Material> shading) { _shading = std::move(shading); }
    /// Fades to a colour that is multiplied with the tint, including alpha. 0 s: immediately.
    void FadeTo(Colour colour, float seconds);
    /// The colour currently drawn: the tint, multiplied by the fade.
    Colour Shown() const { return *_tint * faded(); }

protected:
    /// The current colour of the fade.
    Colour faded() const;

private:
    Field<Colour> _tint{this, "Tint", Colour{}};
    Field<Ref<Material>> _shading{this, "Shading", Optional};
    Colour _from, _to;
    double _fadeStart = 0;
    mutable float _fadeSeconds = 0; // 0: no fade in progress
};

}
