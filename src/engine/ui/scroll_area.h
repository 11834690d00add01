#pragma once
#include "engine/ui/widget.h"

namespace Engine {

/// Moves its content under the finger, cut to its viewport. Let go in motion, it runs on and slows down; past an end it gives way and
/// comes back. It never fights a position that code sets.
class ScrollArea : public Widget {
public:
    SceneObject Viewport() const;
    SceneObject Content() const;
    /// 0..1 each way, from the lower left end of the content to the upper right one.
    Vector2 ScrollPosition() const;
    void SetScrollPosition(Vector2 position);

    /// For drags that begin on something of its own, such as a card that may also be pulled out.
    void BeginDrag(const Pointer& pointer);
    void Drag(const Pointer& pointer);
    void EndDrag(const Pointer& pointer);
    void StopMovement() { _speed = {}; }

    /// Off: it holds still and leaves drags to what lies above it.
    void SetEnabled(bool enabled) override;
    void OnHide() override;
    void OnLateFrame() override;
    void OnArrange(Rect& rect) override;
    bool TakesTouch() const override { return true; }
    bool Handles(PointerKind kind) const override;
    void OnPointer(PointerKind kind, const Pointer& pointer) override;

private:
    struct Reach { // how far the content may move from where it is, to lie within its ends
        Vector2 Low, High;
    };
    Reach reach() const;
    Vector2 movable(Vector2 way) const { return {*_across ? way.X : 0, *_along ? way.Y : 0}; }
    void moveContent(Vector2 way);

    Field<SceneObject> _viewport{this, "Viewport", Optional}; // none: the area itself
    Field<SceneObject> _content{this, "Content"};
    Field<bool> _across{this, "Across", false};
    Field<bool> _along{this, "Along", true};
    Field<bool> _runsOn{this, "RunsOn", true};
    Field<bool> _givesWay{this, "GivesWay", true};
    Vector2 _speed; // canvas units a second
    Vector2 _pull;  // of the finger since the drag began, beyond what was shown
    Vector2 _left;  // where the content was left
    bool _isHeld = false;
};

}
