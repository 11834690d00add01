#pragma once
#include "engine/scene/component.h"
#include "engine/ui/affine.h"

namespace Engine {

class Canvas;
class Widget;

/// Position and size of an object on its canvas, in canvas units, y upwards. Every object below a canvas has a rect, even if code created the object.
/// A rect follows its parent's size: its lower left and upper right corners are attached to two anchors, points at 0..1 of the parent.
class Rect final : public Component {
public:
    Rect() { _enabled = false; } // disabled, because rects need no frame updates
    /// The object's rect; created if missing.
    static Rect& Of(const SceneObject& object) { return Of(*object); }
    static Rect& Of(Node& node);

    Vector2 AnchorMin() const { return _anchorMin; }
    void SetAnchorMin(Vector2 anchor);
    Vector2 AnchorMax() const { return _anchorMax; }
    void SetAnchorMax(Vector2 anchor);
    /// The point of this rect (0..1) to which its position, rotation and scale apply.
    Vector2 Pivot() const { return _pivot; }
    void SetPivot(Vector2 pivot);

    /// The pivot's position relative to the anchors. Also changes when code moves the object.
    Vector2 AnchoredPosition() const;
    void SetAnchoredPosition(Vector2 position);
    /// The lower left corner relative to the lower left anchor, and the upper right corner relative to the upper right anchor.
    Vector2 OffsetMin() const;
    void SetOffsetMin(Vector2 offset);
    Vector2 OffsetMax() const;
    void SetOffsetMax(Vector2 offset);

    /// The actual size, including the effect of the anchors. Valid even before the first frame, except for sizes that a widget such as `Pack` or
    /// `Grid` sets at the next layout.
    Vector2 Size() const;
    void SetSize(Vector2 size);
    /// Covers the whole parent.
    void Fill();
    /// Attaches the rect to the parent's upper left corner. `corner` is the position of this rect's upper left corner relative to the parent's; y is
    /// negative downwards.
    void PutAt(Vector2 corner, Vector2 size);

    /// The corners relative to the pivot.
    Box Corners() const;
    /// The parent's rect; null at the top.
    Rect* Parent() const;
    /// True: descendants are visible and touchable only inside this rect.
    bool CutsChildren = false;
    /// True: the descendants are drawn only inside the mask of an `Image`, not in the whole rect. Touches are still limited by the rect.
    bool IsShaped = false;
    /// Fade at the edges of the clipped area, in canvas units. x: width at the upper edge; y: width at the lower edge.
    Vector2 FadesWithin;
    /// Updates the object's position from this rect. Called when the layout is updated, and when the object is added to a canvas.
    void Settle();
    /// Transforms canvas units relative to the pivot to pixels, as of the last layout.
    Affine ToPixels() const;
    /// The bounds of this rect on the screen in pixels, as of the last layout.
    Box OnScreen() const { return Around(ToPixels(), Corners()); }
    /// Transforms an object's local coordinates to those of its parent.
    static Affine Local(const Node& node);

    void OnCopied(const Component& from) override;

private:
    Node& node() const { return _node ? *_node : *(_node = &*_object); }
    Vector2 origin() const; // position of the anchors relative to the parent's pivot
    void follow() const;    // updates `_position` if code has moved the object
    void place();
    void unfold();

    Field<Vector2> _anchorMin{this, "AnchorMin", Vector2{0.5f, 0.5f}};
    Field<Vector2> _anchorMax{this, "AnchorMax", Vector2{0.5f, 0.5f}};
    Field<Vector2> _pivot{this, "Pivot", Vector2{0.5f, 0.5f}};
    mutable Field<Vector2> _position{this, "Position", Vector2{}};
    // added to the distance between the anchors; if both anchors are equal, this is the rect's size
    Field<Vector2> _extra{this, "Size", Vector2{100, 100}};
    mutable Node* _node = nullptr;                          // the object of this rect
    // Shortcuts for files. They override the fields above.
    Field<Vector2> _hang{this, "Hang", Optional};   // sets both anchors and the pivot: "1 0" is the lower right corner
    Field<Vector4> _inset{this, "Inset", Optional}; // fills the parent except for these margins: left, top, right, bottom
    Vector2 _placed;                                        // the object's position when last set by this rect

    // The widgets of the same object, cached because the canvas needs them in each frame.
    const std::vector<Widget*>& widgets() const;
    /// The canvas among these widgets, or null.
    Canvas* canvas() const {
        widgets();
        return _canvas;
    }
    mutable std::vector<Widget*> _widgets;
    mutable std::size_t _known = 0;
    mutable Canvas* _canvas = nullptr;
    friend class Surface;
};

/// An object has only one rect: `Add` returns the existing rect.
template <> inline Handle<Rect> SceneObject::Add<Rect>() const { return Rect::Of(*this).Self(static_cast<Rect*>(nullptr)); }

}
