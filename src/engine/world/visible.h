#pragma once
#include "engine/render/painter.h"
#include "engine/scene/component.h"

namespace Engine {

/// Base of cameras, lights and everything that cameras show. Has no effect on a canvas.
class Visible : public Component {
public:
    /// Adds the object to the frame. Called in each frame that is drawn, unless the object is hidden. Must not add or remove scene objects.
    virtual void AddTo(Painter& painter) const = 0;

protected:
    /// Called by each camera when it is created. From the first call on, the 3D scene is drawn in each frame.
    static void DrawPlaces();
};

}
