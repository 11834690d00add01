#pragma once
#include "engine/ui/graphic.h"

namespace Engine {

/// The ground behind a whole screen: a picture when there is one, else an evening drawn from the theme. Takes the touches that hit it.
class Backdrop : public Graphic {
public:
    /// In place of the template's.
    void SetPicture(Ref<Sprite> picture) { _shown = std::move(picture); }
    void SetPicture(const std::string& path);
    /// Under a busy screen; the house's own pictures are made for theirs, and need none.
    void SetTint(Colour tint) { _tint = tint; }

    void OnCreate() override;
    void OnDraw(Rect& rect, Brush& brush) override;
    bool TakesTouch() const override { return true; }

private:
    Field<std::string> _picture{this, "Picture", std::string("Backdrops/Evening")}; // covers the screen, cut to its shape
    Ref<Sprite> _shown, _last; // the last one melts into what is shown
    double _since = 0;
    Colour _tint;
};

}
