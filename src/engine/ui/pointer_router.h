#pragma once
#include "engine/core/input.h"
#include "engine/ui/affine.h"
#include "engine/ui/pointer.h"

namespace Engine {

/// Takes the frame's touches to the widgets. Who gets which kind is settled when the finger goes down, for drags when they begin.
class PointerRouter {
public:
    static PointerRouter& Current();
    /// How far a finger moves before it drags, in canvas units. Twice as far across: there it turns pages, on which "Play" and "buy" stand,
    /// and a thumb rolls.
    static constexpr float DragDistance = 20;

    void Step();
    /// Here was a button a moment ago, which has gone or is covered. Who taps twice means the same both times, and not what lies there now.
    bool HasJustGone(Vector2 pixel) const;

private:
    struct Finger {
        Pointer Now;
        Vector2 Start;
        SceneObject Up, Click, Drag;
        SceneObject Entered, ToLeave; // who was told that the finger is over it, and who hears that it left
    };

    bool meetsClicked(Vector2 pixel) const;
    /// It can still be met where it was touched.
    bool isClickedThere() const;
    void began(const Touch& touch);
    void moved(Finger& finger, Vector2 position);
    void ended(Finger& finger);
    void beginDrag(Finger& finger);
    void hover(Finger& finger, Node* over);

    std::vector<Finger> _fingers;
    Vector2 _screen; // on another one nothing lies where a finger has touched it
    struct {
        SceneObject Button;
        Box Place; // in pixels
        Vector2 Spot; // where it was touched, in its own units
        double At = -1; // when it was there for the last time: what it opens may take a while
    } _clicked; // last
};

}
