#pragma once
#include "engine/scene/component.h"
#include "engine/ui/pointer.h"
#include "engine/ui/rect.h"

namespace Engine {

class Brush;

/// How an object is seen for a moment. It is laid out and touched as if it stood still.
struct Motion {
    Vector2 Shift;   // canvas units
    float Scale = 1; // from its middle
    float Alpha = 1;
};

/// Base of everything that lies on a canvas beside its `Rect`. Only the canvas calls these.
class Widget : public Component {
public:
    /// The rect of the same object.
    Rect& Place() const { return Rect::Of(_object); }

    /// Each frame and in `Canvas::Arrange`: the size of this object holds, its children are placed next. Not asked again when it ends here.
    virtual void OnArrange(Rect&) { _arranges = false; }
    /// Before it is drawn; what lies below moves along.
    virtual void OnMove(Motion&) {}
    /// Only when there is a painter. Parents draw before their children.
    virtual void OnDraw(Rect&, Brush&) {}
    /// After the children.
    virtual void OnDrawn(Rect&, Brush&) {}

    /// Whether a touch inside the rect ends here instead of going to what lies below.
    virtual bool TakesTouch() const { return false; }
    /// Each kind of pointer event goes to the nearest object upwards that handles that kind, and to no other. A drag goes as a whole to the
    /// nearest that takes it.
    virtual bool Handles(PointerKind) const { return false; }
    /// Along unless it is across. What nobody takes stays a press, or a thumb that rolls would press nothing.
    virtual bool TakesDrag(bool /*isAcross*/) const { return Handles(PointerKind::Drag); }
    virtual void OnPointer(PointerKind, const Pointer&) {}

private:
    friend class Surface;
    bool _arranges = true; // until the first time shows that nothing is done
};

}
