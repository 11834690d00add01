#pragma once
#include "engine/ui/graphic.h"

namespace Engine {

/// The background of a screen: a picture, or a cricket ground in the evening, drawn with the theme's pictures, if there is none. Receives touches.
class Backdrop : public Graphic {
public:
    /// Replaces the template's picture.
    void SetPicture(Ref<Sprite> picture) { _shown = std::move(picture); }
    void SetPicture(const std::string& path);
    /// Darkens the picture behind a screen with many elements. The theme's own backgrounds need no tint.
    void SetTint(Colour tint) { _tint = tint; }

    void OnCreate() override;
    void OnDraw(Rect& rect, Brush& brush) override;
    bool TakesTouch() const override { return true; }

private:
    // Path of the picture. It fills the screen without being stretched, and the rest is cut off.
    Field<std::string> _picture{this, "Picture", std::string("Backdrops/Evening")};
    Ref<Sprite> _shown, _last; // `_last` fades into `_shown`
    double _since = 0;
    Colour _tint;
};

}
