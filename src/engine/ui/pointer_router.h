#pragma once
#include "engine/core/input.h"
#include "engine/ui/affine.h"
#include "engine/ui/pointer.h"

namespace Engine {

/// Sends the frame's touches to the widgets. The receivers of `Down`, `Up` and `Click` are determined when the finger touches the screen, the
/// receiver of a drag when the drag begins.
class PointerRouter {
public:
    static PointerRouter& Current();
    /// How far a finger must move before a drag begins, in canvas units. A horizontal drag needs twice this distance: thumbs roll sideways, and a
    /// horizontal drag would turn the page instead of pressing the button under the thumb.
    static constexpr float DragDistance = 20;

    void Step();
    /// Whether the last pressed button was at this point, and disappeared or was covered less than 0.25 s ago. Then a new touch is ignored: it is
    /// probably the second tap of a double tap, and would press another button.
    bool HasJustGone(Vector2 pixel) const;

private:
    struct Finger {
        Pointer Now;
        Vector2 Start;
        SceneObject Up, Click, Drag;
        SceneObject Over; // the object that received the last `Enter`, and receives `Exit` when the finger leaves it
    };

    bool meetsClicked(Vector2 pixel) const;
    /// Whether the last clicked button can still be touched at the same point.
    bool isClickedThere() const;
    void began(const Touch& touch);
    void moved(Finger& finger, Vector2 position);
    void ended(Finger& finger);
    void beginDrag(Finger& finger);
    void hover(Finger& finger, Node* over);

    std::vector<Finger> _fingers;
    Vector2 _screen; // the screen's size; when it changes, all touches end, because their positions are invalid
    struct {
        SceneObject Button;
        Box Place; // the button's bounds, in pixels
        Vector2 Spot; // the touched point, in the button's own coordinates
        double At = 0; // start of the first frame in which the button couldn't be touched at that point; until then, the start of the current frame
        bool WasThere = false; // whether the button could be touched at that point when the last frame began
    } _clicked; // the last clicked button
};

}
