#pragma once
#include "engine/ui/graphic.h"

namespace Engine {

/// The background of a screen: a picture, or a sky drawn in the theme's colours if there is none. Receives touches.
class Backdrop : public Graphic {
public:
    /// Replaces the template's picture.
    void SetPicture(Ref<Sprite> picture) { _shown = std::move(picture); }
    void SetPicture(const std::string& path);
    /// Darkens the picture below a screen with many elements. The theme's own backgrounds need no tint.
    void SetTint(Colour tint) { _tint = tint; }

    void OnCreate() override;
    void OnDraw(Rect& rect, Brush& brush) override;
    bool TakesTouch() const override { return true; }

private:
    Field<std::string> _picture{this, "Picture", std::string("Backdrops/Evening")}; // fills the screen; the rest is cut off
    Ref<Sprite> _shown, _last; // `_last` fades into `_shown`
    double _since = 0;
    Colour _tint;
};

}
