#pragma once
#include "engine/scene/component.h"
#include "engine/ui/pointer.h"
#include "engine/ui/rect.h"

namespace Engine {

class Brush;

/// The effect of an animation on how an object is drawn. Doesn't affect layout or touches.
struct Motion {
    Vector2 Shift;   // canvas units
    float Scale = 1; // around the object's middle
    float Alpha = 1;
};

/// Base of all components that are arranged, drawn or touched on a canvas. The engine calls the virtual functions.
class Widget : public Component {
public:
    /// The object's rect.
    Rect& Place() const { return Rect::Of(_object); }

    /// Called when the layout is updated, once this object's size is known and before its children are arranged. The default implementation disables
    /// further calls.
    virtual void OnArrange(Rect&) { _arranges = false; }
    /// Called before drawing, to animate the object together with its descendants.
    virtual void OnMove(Motion&) {}
    /// Draws the widget, before its children. Not called in runs without drawing.
    virtual void OnDraw(Rect&, Brush&) {}
    /// Called after the children were drawn.
    virtual void OnDrawn(Rect&, Brush&) {}

    /// Whether touches inside the rect stop here instead of reaching widgets below.
    virtual bool TakesTouch() const { return false; }
    /// Whether the widget handles this kind of event. An event goes only to the touched object or its nearest ancestor that handles this kind; all
    /// events of a drag go to the same object.
    virtual bool Handles(PointerKind) const { return false; }
    /// Whether the widget accepts drags in this direction: horizontal or vertical. If no object accepts a drag, the touch remains a press, because a
    /// thumb moves slightly during a tap.
    virtual bool TakesDrag(bool /*isAcross*/) const { return Handles(PointerKind::Drag); }
    virtual void OnPointer(PointerKind, const Pointer&) {}

private:
    friend class Surface;
    bool _arranges = true; // false: `OnArrange` has nothing to do, so it is no longer called
};

}
