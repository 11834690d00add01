#pragma once
#include "engine/ui/graphic.h"

namespace Engine {

/// The background of a screen: an image. If the image is missing, draws a cricket ground in the evening with images of the theme. Receives touches.
class Backdrop : public Graphic {
public:
    /// Replaces the image that the template names. The overload with a path fades from the old image to the new one; the other shows the new image
    /// immediately.
    void SetPicture(Ref<Sprite> picture) { _shown = std::move(picture); }
    void SetPicture(const std::string& path);
    /// Multiplies the image by a colour, for example to darken it behind a screen with many elements.
    void SetTint(Colour tint) { _tint = tint; }

    void OnCreate() override;
    void OnDraw(Rect& rect, Brush& brush) override;
    bool TakesTouch() const override { return true; }

private:
    // Path of the image. It fills the screen without being stretched, and edges that don't fit are cut off.
    Field<std::string> _picture{this, "Picture", std::string("Backdrops/Evening")};
    Ref<Sprite> _shown, _last; // the current image, and the previous image, which fades out
    double _since = 0;
    Colour _tint;
};

}
