#pragma once
#include "engine/ui/widget.h"

namespace Engine {

/// Moves its content under the finger, cut to its viewport. Let go in motion, it runs on and slows down; past an end it gives way and
/// comes back. It never fights a position that code sets. A drag the other way, or without room, is left to what lies above it. Of several
/// fingers the newest leads.
class ScrollArea : public Widget {
public:
    /// All in which it lies, the nearest first.
    static std::vector<Handle<ScrollArea>> Above(const SceneObject& object);

    SceneObject Viewport() const { return _viewport->Exists() ? _viewport.Get() : _object; }
    SceneObject Content() const { return _content; }
    /// 0..1 each way: the left and lower end of the content is 0, the right and upper end 1.
    Vector2 ScrollPosition() const;
    void SetScrollPosition(Vector2 position);

    /// How far this finger has led it; canvas units.
    Vector2 WayOf(const Pointer& pointer) const;
    void StopMovement() { _speed = {}; }
    bool IsHeld() const { return _isHeld; }
    /// By itself, and so fast that a touch may miss what the eye has aimed at.
    bool IsGliding() const { return !_isHeld && _speed.Length() > 200; }
    bool IsMoving() const { return _isHeld || IsGliding(); }

    /// Off: it holds still and leaves drags to what lies above it.
    void SetEnabled(bool enabled) override;
    void OnShow() override;
    void OnLateFrame() override;
    bool TakesTouch() const override { return true; }
    bool Handles(PointerKind kind) const override;
    bool TakesDrag(bool isAcross) const override;
    void OnPointer(PointerKind kind, const Pointer& pointer) override;

private:
    /// How far the content may move back and on, each way, until one of its ends meets the viewport's.
    struct Room {
        Vector2 Back, On;
        /// What is missing to lie within.
        Vector2 Missing() const { return {std::clamp(0.f, Back.X, On.X), std::clamp(0.f, Back.Y, On.Y)}; }
    };
    Room room() const;
    /// What is shown of the content, as seen from the viewport; without any, all of it.
    std::vector<Box> parts() const;
    /// What the content lacks to rest: within its room, and on whole rows.
    Vector2 gap() const;
    /// What an edge cuts through fades away there; what only lies against it doesn't.
    void soften() const;
    Vector2 movable(Vector2 way) const { return {_across ? way.X : 0, _along ? way.Y : 0}; }
    Vector2 place() const; // of the content
    void beginDrag(const Pointer& pointer);
    void drag(const Pointer& pointer);
    void move(Vector2 way);
    void glide(float seconds);
    void run();

    Field<SceneObject> _viewport{this, "Viewport", Optional}; // none: the area itself
    Field<SceneObject> _content{this, "Content"};
    Field<bool> _across{this, "Across", false};
    Field<bool> _along{this, "Along", true};
    Field<bool> _runsOn{this, "RunsOn", true};
    Field<bool> _restsOnRows{this, "RestsOnRows", false}; // its content's children, of which the upper edge then cuts none
    Field<bool> _givesWay{this, "GivesWay", true};
    Field<bool> _fades{this, "Fades", true}; // or is cut clean
    Vector2 _speed;       // canvas units a second
    Vector2 _start;       // of the finger, in the viewport
    Vector2 _from, _left; // the content when the drag began, and as it was last left here
    Vector2 _seen, _size; // the content and the viewport's size in the last frame
    bool _isHeld = false;
    int _finger = 0; // that leads, or has led last
};

}
