#pragma once
#include "engine/render/painter.h"
#include "engine/scene/component.h"

namespace Engine {

/// Base of cameras, lights and everything that cameras show. Called in each frame that is drawn, unless it is hidden. Has no effect on a canvas.
class Visible : public Component {
public:
    /// Adds the object to the frame. Must not add objects to the scene or remove any.
    virtual void AddTo(Painter& painter) const = 0;

protected:
    /// Starts drawing the 3D scene in each frame. Called by the first camera.
    static void DrawPlaces();
};

}
