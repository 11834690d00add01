/*
 * Runs a clock over a list of moves, cuts and marks. `OnFrame` advances `_time`, places the moved
 * objects and then raises the marks that this step has passed; `OnLateFrame` copies the current
 * shot to the real camera. Object positions depend on `_time` alone, so `SetTime` can jump in
 * either direction, but it raises no marks.
 */
#include "engine/world/timeline.h"
#include "engine/core/device.h"
#include "engine/scene/template.h"

namespace Engine {

static const Components::Known<VirtualCamera> virtualCamera("VirtualCamera");
static const Components::Known<Timeline> timeline("Timeline");

static bool isNarrow() { return Display().Shape() < DisplayInfo::NarrowShape; }

float VirtualCamera::FieldOfView() const { return _narrowFieldOfView > 0 && isNarrow() ? _narrowFieldOfView : _fieldOfView; }

Quaternion VirtualCamera::Look() const {
    if (!Target.Exists()) return _object.Rotation();
    const auto straight = Quaternion::Looking(Target.Position() - _object.Position());
    // on narrow screens, the target is closer to the middle, because the edge would cut it off
    const float aside = _fromLeft > 0 ? _fromLeft - Display().Shape() / 2 : _aside * (isNarrow() ? 0.55f : 1);
    if (aside == 0) return straight;
    // At distance 1, the screen is 2 * tan(half the field of view) high. With 40 degrees and
    // `aside` 0.5, this gives atan(-0.364), so the camera turns by -20 degrees.
    const float past = std::atan(-2 * aside * std::tan(FieldOfView() * DegreesToRadians / 2));
    return Quaternion::FromAngles({0, past / DegreesToRadians, 0}) * straight;
}

void Timeline::Play() {
    _isPlaying = true;
    if (_time >= _length) _time = 0;
    if (_time > 0) return show();
    for (const auto& mark : _marks.Get()) // raises the marks at time 0 here, because `OnFrame` only raises later marks
        if (mark->At <= 0) Signal.Raise(mark->Text);
    show();
}

void Timeline::SetTime(float seconds) {
    _time = std::clamp(seconds, 0.f, _length.Get());
    show();
}

Handle<VirtualCamera> Timeline::Shot() const {
    Handle<VirtualCamera> shot;
    // The last match in list order wins, so cuts must be listed by ascending time.
    for (const auto& cut : _cuts.Get())
        if (cut->At <= _time) shot = cut->Camera;
    return shot;
}

void Timeline::OnFrame(float seconds) {
    if (!_isPlaying) return;
    const float before = _time;
    _time = std::min(_time + seconds, _length.Get());
    show();
    // Excludes `before` and includes `_time`, so a mark exactly between two frames is raised once.
    for (const auto& mark : _marks.Get())
        if (mark->At > before && mark->At <= _time) Signal.Raise(mark->Text);
    // Tests `_isPlaying` again, because a listener of `Signal` may have called `Stop`.
    if (!_isPlaying || _time < _length) return;
    _isPlaying = false;
    Ended.Raise();
}

void Timeline::show() {
    for (const auto& move : _moves.Get()) {
        // Eases in and out: from 1 to 3 seconds, time 1.5 gives t = 0.25 and eased = 0.156. The
        // minimum of 0.001 prevents a division by zero if both times are equal.
        const float t = std::clamp((_time - move->From) / std::max(move->To - move->From, 0.001f), 0.f, 1.f), eased = t * t * (3 - 2 * t);
        const Vector3 start = move->Start, end = move->End;
        move->Object->SetLocalPosition(start + (end - start) * eased);
    }
}

/// Moves the camera after all other objects have moved, so that it looks at the target's current position.
void Timeline::OnLateFrame() {
    if (!_isPlaying || !_camera.Exists()) return;
    const auto shot = Shot();
    if (!shot) return;
    _camera->Object().SetPosition(shot->Object().Position());
    _camera->Object().SetRotation(shot->Look());
    _camera->SetFieldOfView(shot->FieldOfView());
}

}
