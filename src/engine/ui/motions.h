#pragma once
// Animations of widgets. They don't affect logic, layout or touches. A touch ends most animations that play only once.
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace Engine {

/// Grows with a slight overshoot when shown, and shrinks when hidden or destroyed.
class Springs : public Widget {
public:
    void OnShow() override { _since = -1; }
    void OnHide() override;
    void OnMove(Motion& motion) override;

private:
    Field<float> _seconds{this, "Seconds", 0.24f};
    Field<float> _leaveSeconds{this, "LeaveSeconds", 0.12f};
    double _since = -1; // time of the first frame after the object was shown; -1: no such frame yet
};

/// Fades in when shown, and out when hidden or destroyed.
class Fades : public Widget {
public:
    void OnShow() override { _since = -1; }
    void OnHide() override;
    void OnMove(Motion& motion) override;

private:
    Field<float> _seconds{this, "Seconds", 0.24f};
    Field<float> _leaveSeconds{this, "LeaveSeconds", 0.12f};
    // True: the object covers the whole screen; when it is hidden, the painter sweeps the old screen away.
    Field<bool> _isCover{this, "IsCover", false};
    double _since = -1;
};

/// Lets a screen rise into place while its background stays.
class Enters : public Widget {
public:
    void OnShow() override { _since = -1; }
    void OnMove(Motion& motion) override;

private:
    Field<float> _rise{this, "Rise", 60.f};
    Field<float> _seconds{this, "Seconds", 0.22f};
    double _since = -1;
};

/// Grows and shrinks continuously. Only for the element that the player should use next.
class Breathes : public Widget {
public:
    void OnMove(Motion& motion) override;

private:
    Field<float> _by{this, "By", 0.03f};
    Field<float> _seconds{this, "Seconds", 1.6f};
};

/// Lets the image of a standing person breathe; the feet don't move.
class DrawsBreath : public Widget {
public:
    void OnMove(Motion& motion) override;

private:
    Field<float> _by{this, "By", 0.014f};
    Field<float> _seconds{this, "Seconds", 3.4f};
};

/// Floats and sways from side to side.
class Drifts : public Widget {
public:
    void OnMove(Motion& motion) override;

private:
    Field<Vector2> _by{this, "By", Vector2{12, 4}}; // largest movement in canvas units, along the object's rotated axes
    Field<float> _seconds{this, "Seconds", 3.f};
};

/// Grows or shrinks to its normal size when shown, with a short recoil at the end.
class Lands : public Widget {
public:
    void OnShow() override { _since = -1; }
    void OnMove(Motion& motion) override;

private:
    Field<float> _large{this, "Large", 1.3f}; // initial scale; less than 1: the object grows
    Field<float> _delay{this, "Delay", 0.f};
    Field<float> _seconds{this, "Seconds", 0.16f};
    double _since = -1;
};

/// Makes the object invisible while another object, named by `Hides`, is active. Afterwards the object appears immediately, slightly enlarged at
/// first.
class Unveils : public Widget {
public:
    void OnMove(Motion& motion) override;

private:
    Field<SceneObject> _hides{this, "Hides"};
    Field<float> _large{this, "Large", 1.07f};
    Field<float> _seconds{this, "Seconds", 0.2f};
    double _since = -1;
};

/// Raises and enlarges the object while another object is active, such as the frame that marks the selected item.
class Rises : public Widget {
public:
    void OnMove(Motion& motion) override;

private:
    Field<SceneObject> _while{this, "While"};
    Field<float> _by{this, "By", 10.f}, _to{this, "To", 1.05f};
    Field<float> _seconds{this, "Seconds", 0.12f};
    bool _isUp = false;
    double _since = -1;
};

/// Flies to its position when shown and disappears there, like a coin into a purse. Touches don't end the flight.
class Flies : public Widget {
public:
    void OnShow() override { _since = -1; }
    void OnMove(Motion& motion) override;

private:
    Field<Vector2> _from{this, "From", Vector2{}}; // relative to the object's position
    Field<float> _arch{this, "Arch", 120.f};       // height of the arc above a straight line
    Field<float> _delay{this, "Delay", 0.f};
    Field<float> _seconds{this, "Seconds", 0.5f};
    double _since = -1;
};

/// Jumps to its position when shown, growing from small to normal size.
class Leaps : public Widget {
public:
    void OnShow() override { _since = -1; }
    void OnMove(Motion& motion) override;

private:
    Field<Vector2> _from{this, "From", Vector2{}}; // relative to the object's position
    Field<float> _arch{this, "Arch", 200.f};
    Field<float> _seconds{this, "Seconds", 0.4f};
    double _since = -1;
};

/// Starts at another position when shown, and moves to its own position after `Go`.
class Waits : public Widget {
public:
    void Go();
    void OnShow() override { _since = -1; }
    void OnMove(Motion& motion) override;

private:
    Field<Vector2> _at{this, "At", Vector2{0.5f, 0.5f}}; // initial position of the object's middle: 0..1 from the parent's lower left corner
    Field<float> _as{this, "As", 0.f}; // initial length of the object's shorter side, as a share of the parent's height; 0: the normal size
    Field<float> _seconds{this, "Seconds", 0.35f};
    double _since = -1;
};

/// Hops in place, again and again.
class Hops : public Widget {
public:
    void OnMove(Motion& motion) override;

private:
    Field<float> _height{this, "Height", 100.f};
    Field<float> _seconds{this, "Seconds", 0.7f};
};

/// One of several siblings that are shown in turn, each scrolling out while the next sibling scrolls in.
class Reels : public Widget {
public:
    void OnMove(Motion& motion) override;

private:
    Field<float> _seconds{this, "Seconds", 0.5f}; // time for each sibling
};

/// A light that flashes once after `Shine`, or some time after it was shown. Touches don't end the flash. Otherwise it would flicker if the player
/// taps repeatedly.
class Shines : public Widget {
public:
    void Shine();
    void OnShow() override;
    void OnHide() override { _since = -1; }
    void OnMove(Motion& motion) override { motion.Alpha *= strength(); }

private:
    float strength() const;

    Field<float> _seconds{this, "Seconds", 0.9f};
    Field<float> _delay{this, "Delay", -1.f}; // seconds between showing the object and the flash; negative: flashes only after `Shine`
    double _since = -1;
};

/// Grows for a moment when the text of this object changes, or after `Jump`. If the object has no text, uses the first text below it.
class Jumps : public Widget {
public:
    /// Starts the animation `after` seconds from now. Until then, the text still shows its old value.
    void Jump(float after = 0);
    void OnHide() override;
    void OnMove(Motion& motion) override;

private:
    /// Ends the delay of a `Jump`, during which the text shows its old value.
    void endDelay();

    Field<float> _to{this, "To", 1.25f};
    Field<float> _seconds{this, "Seconds", 0.2f};
    // Waits until the text has been unchanged for this many seconds, so that a counting number causes only one animation.
    Field<float> _rest{this, "Rest", 0.f};
    Field<bool> _byItself{this, "ByItself", true}; // false: animates only after `Jump`
    Handle<Text> _text;
    std::string _said;
    double _since = -1;
    float _after = 0; // the delay passed to `Jump`; 0: no delay
};

/// Animates `Image::Fill` of the same object. If the new fill is 0, the image stays unchanged until the animation ends. `Image::Fill` itself changes
/// immediately.
class Grows : public Widget {
public:
    void OnShow() override { _to = -1; }
    void OnMove(Motion& motion) override;

private:
    Field<float> _seconds{this, "Seconds", 0.35f};
    Handle<Image> _image;
    float _from = 0, _to = -1; // -1: not shown yet, so the first value isn't animated
    double _since = -1;
};

/// Counts the number in the text of the same object from the old to the new value. `Text::Value` itself changes immediately.
class Counts : public Widget {
public:
    void OnMove(Motion& motion) override;

private:
    void start(Text& text);

    Field<float> _seconds{this, "Seconds", 2.f};
    Field<bool> _fromZero{this, "FromZero", false}; // true: also animates the first number, starting at 0
    Handle<Text> _text;
    std::string _said;
    double _from = 0, _since = -1;
    bool _hasCommas = false;
};

}
