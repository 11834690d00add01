#pragma once
#include "engine/ui/widget.h"

namespace Engine {

/// Moves its content under the finger, cut to its viewport. Let go in motion, it runs on and slows down; past an end it gives way and
/// comes back. It never fights a position that code sets. A drag the other way moves the area in which it lies.
class ScrollArea : public Widget {
public:
    SceneObject Viewport() const { return _viewport->Exists() ? _viewport.Get() : _object; }
    SceneObject Content() const { return _content; }
    /// 0..1 each way: the left and lower end of the content is 0, the right and upper end 1.
    Vector2 ScrollPosition() const;
    void SetScrollPosition(Vector2 position);

    bool MovesAlong(Vector2 way) const;
    /// For drags that begin on something of its own, such as a card that may also be pulled out.
    void BeginDrag(const Pointer& pointer);
    void Drag(const Pointer& pointer);
    void EndDrag(const Pointer& pointer);
    void StopMovement() { _speed = {}; }
    /// Under a finger, or running on so fast that a touch may miss what the eye has aimed at.
    bool IsMoving() const { return _isHeld || _speed.Length() > 200; }

    /// Off: it holds still and leaves drags to what lies above it.
    void SetEnabled(bool enabled) override;
    void OnShow() override;
    void OnLateFrame() override;
    bool TakesTouch() const override { return true; }
    bool Handles(PointerKind kind) const override;
    void OnPointer(PointerKind kind, const Pointer& pointer) override;

private:
    /// How far the content may move back and on, each way, until one of its ends meets the viewport's.
    struct Room {
        Vector2 Back, On;
        /// What is missing to lie within.
        Vector2 Missing() const { return {std::clamp(0.f, Back.X, On.X), std::clamp(0.f, Back.Y, On.Y)}; }
    };
    Room room() const;
    Vector2 movable(Vector2 way) const { return {_across ? way.X : 0, _along ? way.Y : 0}; }
    Vector2 place() const; // of the content
    void move(Vector2 way);
    void glide(float seconds);

    Field<SceneObject> _viewport{this, "Viewport", Optional}; // none: the area itself
    Field<SceneObject> _content{this, "Content"};
    Field<bool> _across{this, "Across", false};
    Field<bool> _along{this, "Along", true};
    Field<bool> _runsOn{this, "RunsOn", true};
    Field<bool> _givesWay{this, "GivesWay", true};
    Vector2 _speed;       // canvas units a second
    Vector2 _start;       // of the finger, in the viewport
    Vector2 _from, _left; // the content when the drag began, and as it was last left here
    Vector2 _seen;        // the content in the last frame
    bool _isHeld = false;
    Handle<ScrollArea> _mover; // of this drag, when it isn't this one
};

}
