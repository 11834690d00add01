#pragma once
#include "engine/render/painter.h"
#include "engine/scene/component.h"

namespace Engine {

/// What stands in a place: its cameras, its light, and what they show. It is asked in each frame that is drawn, unless it is hidden.
/// On a canvas nobody asks: no camera looks there.
class Visible : public Component {
public:
    /// While all that is visible is gone through: nothing may be added to the scene here, or taken out of it.
    virtual void AddTo(Painter& painter) const = 0;

protected:
    /// From the first camera on all places are drawn.
    static void DrawPlaces();
};

}
