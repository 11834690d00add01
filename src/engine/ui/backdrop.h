#pragma once
#include "engine/ui/graphic.h"

namespace Engine {

/// The ground at night behind a whole screen: sky, floodlights, the far stand and the mown field. Takes the touches that hit it.
class Backdrop : public Graphic {
public:
    void OnDraw(Rect& rect, Brush& brush) override;
    bool TakesTouch() const override { return true; }
};

}
