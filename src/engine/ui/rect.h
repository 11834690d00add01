#pragma once
#include "engine/scene/component.h"
#include "engine/ui/affine.h"

namespace Engine {

class Canvas;
class Widget;

/// Where an object lies on its canvas, in canvas units with y up. Every object below a canvas has one, also when made in code.
/// It follows its parent's size: its lower left and upper right corners hang on two anchors, points at 0..1 of the parent.
class Rect final : public Component {
public:
    Rect() { _enabled = false; } // nothing to step
    /// The one of this object, made when missing.
    static Rect& Of(const SceneObject& object) { return Of(*object); }
    static Rect& Of(Node& node);

    Vector2 AnchorMin() const { return _anchorMin; }
    void SetAnchorMin(Vector2 anchor);
    Vector2 AnchorMax() const { return _anchorMax; }
    void SetAnchorMax(Vector2 anchor);
    /// The point at 0..1 of this rect by which it is placed, turned and scaled.
    Vector2 Pivot() const { return _pivot; }
    void SetPivot(Vector2 pivot);

    /// From the anchors to the pivot. Follows when code moves the object itself.
    Vector2 AnchoredPosition() const;
    void SetAnchoredPosition(Vector2 position);
    /// From the lower left anchor to the lower left corner, and the same for the upper right.
    Vector2 OffsetMin() const;
    void SetOffsetMin(Vector2 offset);
    Vector2 OffsetMax() const;
    void SetOffsetMax(Vector2 offset);

    /// The real one, after anchors; holds at once, also before the first frame.
    Vector2 Size() const;
    void SetSize(Vector2 size);
    /// Over the whole parent.
    void Fill();
    /// Hangs it on the parent's upper left corner; `corner` is this rect's own upper left, with y down from there negative.
    void PutAt(Vector2 corner, Vector2 size);

    /// Corners as seen from the pivot.
    Box Corners() const;
    /// The rect this one lies in; none at the top.
    Rect* Parent() const;
    /// What lies below this object is seen and touched only inside this rect.
    bool CutsChildren = false;
    /// The cut follows a picture: what is drawn is cut by its mask instead of this rect.
    bool IsShaped = false;
    /// Over how many canvas units it fades away inside the upper and the lower edge of the cut.
    Vector2 FadesWithin;
    /// Writes where this rect is into the object's own position; the canvas does it each frame.
    void Settle();
    /// From canvas units as seen from the pivot to pixels, by where everything was last arranged.
    Affine ToPixels() const;
    /// From an object's own plane to its parent's.
    static Affine Local(const Node& node);

    void OnCopied(const Component& from) override;

private:
    Node& node() const { return _node ? *_node : *(_node = &*_object); }
    Vector2 origin() const; // where the anchors are, seen from the parent's pivot
    void follow() const;    // takes over what code did to the object's own position
    void place();
    void unfold();

    Field<Vector2> _anchorMin{this, "AnchorMin", Vector2{0.5f, 0.5f}};
    Field<Vector2> _anchorMax{this, "AnchorMax", Vector2{0.5f, 0.5f}};
    Field<Vector2> _pivot{this, "Pivot", Vector2{0.5f, 0.5f}};
    mutable Field<Vector2> _position{this, "Position", Vector2{}};
    Field<Vector2> _extra{this, "Size", Vector2{100, 100}}; // beyond what the anchors give
    mutable Node* _node = nullptr;                          // which holds this rect
    // Short ways to say the above in a file; they win over it.
    Field<Vector2> _hang{this, "Hang", Optional};   // both anchors and the pivot: 1 0 is the lower right corner
    Field<Vector4> _inset{this, "Inset", Optional}; // covers the parent but for these margins: left, top, right, bottom
    Vector2 _placed;                                        // the object's position as written here

    // What lies on the same object, for the walks over a canvas.
    const std::vector<Widget*>& widgets();
    std::vector<Widget*> _widgets;
    std::size_t _known = 0;
    Canvas* _canvas = nullptr;
    friend class Surface;
};

/// An object has one rect: the second `Add` gives the first.
template <> inline Handle<Rect> SceneObject::Add<Rect>() const { return Rect::Of(*this).Self(static_cast<Rect*>(nullptr)); }

}
