#pragma once
#include "engine/ui/widget.h"

namespace Engine {

/// Scrolls its content, clipped to its viewport. The content keeps gliding after the finger is lifted, and springs back from beyond its ends. Code
/// can set the position at any time. An ancestor receives drags in the other direction, and all drags if there is nothing to scroll. With several
/// fingers, the newest finger scrolls.
class ScrollArea : public Widget {
public:
    /// Greatest height of the soft edge where the content is cut off, in canvas units.
    static constexpr float FadedHeight = 47;

    /// All scroll areas that contain an object, the innermost first.
    static std::vector<Handle<ScrollArea>> Above(const SceneObject& object);

    SceneObject Viewport() const { return _viewport->Exists() ? _viewport.Get() : _object; }
    SceneObject Content() const { return _content; }
    /// 0..1 in each direction: 0 is the left or lower end of the content, 1 the right or upper end.
    Vector2 ScrollPosition() const;
    void SetScrollPosition(Vector2 position);

    /// How far the finger that scrolls has moved since it touched the screen, in canvas units; 0 for other fingers.
    Vector2 WayOf(const Pointer& pointer) const;
    void StopMovement() { _speed = {}; }
    bool IsHeld() const { return _isHeld; }
    /// Whether the content moves by itself, so fast that a touch could miss its target.
    bool IsGliding() const { return !_isHeld && _speed.Length() > 200; }

    /// False: the area doesn't scroll, and an ancestor receives the drags.
    void SetEnabled(bool enabled) override;
    void OnShow() override;
    void OnLateFrame() override;
    bool TakesTouch() const override { return true; }
    bool Handles(PointerKind kind) const override;
    bool TakesDrag(bool isAcross) const override;
    void OnPointer(PointerKind kind, const Pointer& pointer) override;

private:
    /// How far the content can move until its end meets the end of the viewport. `Back`: to the left and down, normally negative. `On`: to the right
    /// and up, normally positive.
    struct Room {
        Vector2 Back, On;
        /// The movement needed to return into this range.
        Vector2 Missing() const { return {std::clamp(0.f, Back.X, On.X), std::clamp(0.f, Back.Y, On.Y)}; }
    };
    Room room() const;
    /// The boxes of the content's visible children, relative to the viewport; if there are none, the box of the whole content.
    std::vector<Box> parts() const;
    /// The movement from the content's current position to its rest position. The rest position is inside `room` and, if `_restsOnRows` is true,
    /// aligned to rows.
    Vector2 gap() const;
    /// Fades the content at an edge that cuts through a child, but not at an edge that only touches a child.
    void soften() const;
    Vector2 movable(Vector2 way) const { return {_across ? way.X : 0, _along ? way.Y : 0}; }
    Vector2 place() const; // the content's position
    void beginDrag(const Pointer& pointer);
    void drag(const Pointer& pointer);
    void move(Vector2 way);
    void glide(float seconds);
    void run();

    Field<SceneObject> _viewport{this, "Viewport", Optional}; // empty: the area itself
    Field<SceneObject> _content{this, "Content"};
    Field<bool> _across{this, "Across", false};
    Field<bool> _along{this, "Along", true};
    Field<bool> _runsOn{this, "RunsOn", true};
    Field<bool> _restsOnRows{this, "RestsOnRows", false}; // snaps to rows: the upper edge cuts through no child, except at the content's end
    Field<bool> _fades{this, "Fades", true}; // fades at the upper and lower edge instead of cutting the content off
    Vector2 _speed;       // canvas units per second
    Vector2 _start;       // where the finger touched the viewport, in the viewport's coordinates
    Vector2 _from, _placed; // the content's position. `_from`: when the drag began (corrected if code moves the content);
                            // `_placed`: after the last change by this class
    Vector2 _dragged; // how far the finger has moved the content since the last frame
    Vector2 _size; // the viewport's size in the last frame
    bool _isHeld = false;
    int _finger = 0; // the finger that scrolls, or scrolled last
};

}
