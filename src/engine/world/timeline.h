#pragma once
#include "engine/world/camera.h"

namespace Engine {

/// A position and direction for a camera. A timeline switches between virtual cameras, and moves the real camera to the current one.
class VirtualCamera final : public Component {
public:
    /// The object to look at. Empty: looks along its own object's +z.
    SceneObject Target;
    float FieldOfView() const;
    Quaternion Look() const;

private:
    Field<float> _fieldOfView{this, "FieldOfView", 40.f};
    /// Horizontal position of the target on the screen, measured from the left edge in screen heights, so that widgets don't cover the target. 0:
    /// `Aside` applies.
    Field<float> _fromLeft{this, "FromLeft", 0.f};
    /// For a camera that fills only a part of the screen: distance of the target to the right of that part's middle, in heights of that part. About
    /// half this distance on narrow screens.
    Field<float> _aside{this, "Aside", 0.f};
    /// Field of view on narrow screens, where figures must be smaller to fit beside the widgets; 0: unchanged.
    Field<float> _narrowFieldOfView{this, "NarrowFieldOfView", 0.f};
};

/// A scripted scene: moves objects, switches virtual cameras and raises `Signal` at marked times.
class Timeline final : public Component {
public:
    /// Raised at each marked time, with the mark's text.
    Event<const std::string&> Signal;
    Event<> Ended;

    float Time() const { return _time; }
    void SetTime(float seconds);
    void Play();
    void Stop() { _isPlaying = false; }
    /// The current virtual camera; empty before the first cut.
    Handle<VirtualCamera> Shot() const;

private:
    struct Move : Record {
        Field<SceneObject> Object{this, "Object"};
        Field<float> From{this, "From", 0.f}, To{this, "To", 1.f};
        Field<Vector3> Start{this, "Start", Vector3{}}, End{this, "End", Vector3{}};
    };
    struct Cut : Record {
        Field<float> At{this, "At", 0.f};
        Field<VirtualCamera> Camera{this, "Camera"};
    };
    struct Mark : Record {
        Field<float> At{this, "At", 0.f};
        Field<std::string> Text{this, "Text", std::string()};
    };

    void OnFrame(float seconds) override;
    void OnLateFrame() override;
    void show();

    Field<float> _length{this, "Seconds", 1.f};
    Field<Handle<Camera>> _camera{this, "Camera", Optional};
    Field<std::vector<Move>> _moves{this, "Moves", Optional};
    Field<std::vector<Cut>> _cuts{this, "Cuts", Optional};
    Field<std::vector<Mark>> _marks{this, "Signals", Optional};
    float _time = 0;
    bool _isPlaying = false;
};

}
