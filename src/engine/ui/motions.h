#pragma once
// How things move by themselves. Only the eye notices: logic, layout and touches never wait for it. A touch ends at once what plays once.
#include "engine/ui/image.h"
#include "engine/ui/text.h"

namespace Engine {

/// Opens with a spring when it is shown, and shrinks away when it is hidden or destroyed.
class Springs : public Widget {
public:
    void OnShow() override { _since = -1; }
    void OnHide() override;
    void OnMove(Motion& motion) override;

private:
    Field<float> _seconds{this, "Seconds", 0.24f};
    Field<float> _leaveSeconds{this, "LeaveSeconds", 0.12f};
    double _since = -1; // of the first frame in which it was seen
};

/// The same with its strength alone: for what lies behind a pop-up.
class Fades : public Widget {
public:
    void OnShow() override { _since = -1; }
    void OnHide() override;
    void OnMove(Motion& motion) override;

private:
    Field<float> _seconds{this, "Seconds", 0.24f};
    Field<float> _leaveSeconds{this, "LeaveSeconds", 0.12f};
    Field<bool> _isCover{this, "IsCover", false}; // over whole screens: it leaves although a new one is entered
    double _since = -1;
};

/// A screen that comes up onto its place over a ground that stays.
class Enters : public Widget {
public:
    void OnShow() override { _since = -1; }
    void OnMove(Motion& motion) override;

private:
    Field<float> _rise{this, "Rise", 60.f};
    Field<float> _seconds{this, "Seconds", 0.22f};
    double _since = -1;
};

/// Grows and shrinks softly for as long as it is there. For the one thing to do next, and nothing else.
class Breathes : public Widget {
public:
    void OnMove(Motion& motion) override;

private:
    Field<float> _by{this, "By", 0.03f};
    Field<float> _seconds{this, "Seconds", 1.6f};
};

/// A picture of somebody who stands there: he draws breath, and his feet stay.
class DrawsBreath : public Widget {
public:
    void OnMove(Motion& motion) override;

private:
    Field<float> _by{this, "By", 0.014f};
    Field<float> _seconds{this, "Seconds", 3.4f};
};

/// Hangs in the air, and sways there to both sides.
class Drifts : public Widget {
public:
    void OnMove(Motion& motion) override;

private:
    Field<Vector2> _by{this, "By", Vector2{12, 4}}; // as it is turned
    Field<float> _seconds{this, "Seconds", 3.f};
};

/// Comes down onto its place when it is shown: large and quick, so that it strikes.
class Lands : public Widget {
public:
    void OnShow() override { _since = -1; }
    void OnMove(Motion& motion) override;

private:
    Field<Vector2> _from{this, "From", Vector2{}}; // as seen from its place
    Field<float> _large{this, "Large", 1.3f};
    Field<float> _delay{this, "Delay", 0.f};
    Field<float> _seconds{this, "Seconds", 0.16f};
    Field<bool> _isSolid{this, "IsSolid", false}; // never seen through
    double _since = -1;
};

/// Somebody who isn't seen before what `Hides` him has gone: then he is there at once, and a little nearer at first.
class Unveils : public Widget {
public:
    void OnMove(Motion& motion) override;

private:
    Field<SceneObject> _hides{this, "Hides"};
    Field<float> _large{this, "Large", 1.07f};
    Field<float> _seconds{this, "Seconds", 0.2f};
    double _since = -1;
};

/// Stands out while another object is shown, such as the frame of what is chosen.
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

/// Comes from somewhere else and is gone where it arrives, like a coin on its way into a purse.
class Flies : public Widget {
public:
    void OnShow() override { _since = -1; }
    void OnMove(Motion& motion) override;

private:
    Field<Vector2> _from{this, "From", Vector2{}}; // as seen from its place
    Field<float> _arch{this, "Arch", 120.f};       // how much higher than a straight way
    Field<float> _delay{this, "Delay", 0.f};
    Field<float> _seconds{this, "Seconds", 0.5f};
    double _since = -1;
};

/// Leaps out of something when it is shown, small at first, and stays.
class Leaps : public Widget {
public:
    void OnShow() override { _since = -1; }
    void OnMove(Motion& motion) override;

private:
    Field<Vector2> _from{this, "From", Vector2{}}; // as seen from its place
    Field<float> _arch{this, "Arch", 200.f};
    Field<float> _seconds{this, "Seconds", 0.4f};
    double _since = -1;
};

/// Stands elsewhere when it is shown, until code lets it go to its place.
class Waits : public Widget {
public:
    void Go();
    void OnShow() override { _since = -1; }
    void OnMove(Motion& motion) override;

private:
    Field<Vector2> _at{this, "At", Vector2{0.5f, 0.5f}}; // its middle, a point at 0..1 of its parent
    Field<float> _as{this, "As", 0.f}; // as large as this share of its parent's height; 0: as in its place
    Field<float> _seconds{this, "Seconds", 0.35f};
    double _since = -1;
};

/// Hops on the spot.
class Hops : public Widget {
public:
    void OnMove(Motion& motion) override;

private:
    Field<float> _height{this, "Height", 100.f};
    Field<float> _seconds{this, "Seconds", 0.7f};
};

/// One of several below the same parent that pass by like the pictures on a reel, one at a time.
class Reels : public Widget {
public:
    void OnMove(Motion& motion) override;

private:
    Field<float> _seconds{this, "Seconds", 0.5f}; // each of them
};

/// A light that comes on when code asks for it or some time after it is shown, and goes out again. No touch cuts it short: it would flicker under who
/// goes on pressing.
class Shines : public Widget {
public:
    void Shine();
    void OnShow() override;
    void OnHide() override { _since = -1; }
    void OnMove(Motion& motion) override { motion.Alpha *= strength(); }

private:
    float strength() const;

    Field<float> _seconds{this, "Seconds", 0.9f};
    Field<float> _delay{this, "Delay", -1.f}; // after it is shown; less than 0: only when code asks for it
    double _since = -1;
};

/// Jumps up when the first text here or below says something new, or when code asks for it.
class Jumps : public Widget {
public:
    /// After so many seconds, through which its text still says what it said.
    void Jump(float after = 0);
    void OnHide() override;
    void OnMove(Motion& motion) override;

private:
    Field<float> _to{this, "To", 1.25f};
    Field<float> _seconds{this, "Seconds", 0.2f};
    Field<float> _rest{this, "Rest", 0.f}; // that its text has said the same for: where code counts, only the last number is news
    Field<bool> _byItself{this, "ByItself", true}; // no: only when code asks for it
    Handle<Text> _text;
    std::string _said;
    double _since = -1;
    float _after = 0; // 0: it isn't put off
};

/// The image beside it runs to its new share; one that becomes empty stays until then. `Image::Fill` is the new one at once.
class Grows : public Widget {
public:
    void OnShow() override { _to = -1; }
    void OnMove(Motion& motion) override;

private:
    Field<float> _seconds{this, "Seconds", 0.35f};
    Handle<Image> _image;
    float _from = 0, _to = -1; // -1: what it shows first is no news
    double _since = -1;
};

/// The text beside it counts from its last number to the new one. `Text::Value` is the new one at once.
class Counts : public Widget {
public:
    void OnMove(Motion& motion) override;

private:
    void start(Text& text);

    Field<float> _seconds{this, "Seconds", 2.f};
    Field<bool> _fromZero{this, "FromZero", false}; // counts to its first number too
    Handle<Text> _text;
    std::string _said;
    double _from = 0, _to = 0, _since = -1;
    bool _hasCommas = false;
};

}
