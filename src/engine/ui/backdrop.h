#pragma once
#include "engine/ui/graphic.h"

namespace Engine {

/// The ground in the evening behind a whole screen: a picture when there is one, else a drawn one. Takes the touches that hit it.
class Backdrop : public Graphic {
public:
    /// In place of the template's.
    void SetPicture(Ref<Sprite> picture) { _shown = std::move(picture); }
    void SetShaded(bool isShaded) { _isShaded = isShaded; }

    void OnCreate() override;
    void OnDraw(Rect& rect, Brush& brush) override;
    bool TakesTouch() const override { return true; }

private:
    Field<std::string> _picture{this, "Picture", std::string("Backdrops/Evening")}; // covers the screen, cut to its shape
    Field<bool> _isShaded{this, "IsShaded", true};                                  // so that a busy screen is easy to read
    Ref<Sprite> _shown;
};

}
