#pragma once
#include "engine/world/camera.h"

namespace Engine {

/// A pose that looks at its target. A timeline switches between several; the camera of the same side takes the pose.
class VirtualCamera final : public Component {
public:
    /// None: it looks where its object points.
    SceneObject Target;
    float FieldOfView() const;
    Quaternion Look() const;

private:
    Field<float> _fieldOfView{this, "FieldOfView", 40.f};
    /// Where its target stands, so that he isn't behind what else is on the screen: in heights of the screen from its left side. 0: in the middle.
    Field<float> _fromLeft{this, "FromLeft", 0.f};
    /// The same for a camera that has only a part of the screen: in heights of the screen to the right of that part's middle; half as far on a narrow
    /// one.
    Field<float> _aside{this, "Aside", 0.f};
    /// On a narrow screen, where people must be smaller to stand beside what lies over them; 0: the same.
    Field<float> _narrowFieldOfView{this, "NarrowFieldOfView", 0.f};
};

/// A scripted scene: moves objects, switches virtual cameras, and sends texts at marked times.
class Timeline final : public Component {
public:
    /// A marked time was passed.
    Event<const std::string&> Signal;
    Event<> Ended;

    float Time() const { return _time; }
    void SetTime(float seconds);
    void Play();
    void Stop() { _isPlaying = false; }
    /// Reads changed targets; the time stays.
    void Rebuild() { show(); }
    /// The one that is on now; none before the first.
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
