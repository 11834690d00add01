/*
 * Turns pointer events into a button state, and animates the button and its colour when that state
 * changes. Pointer events other than a click, `SetInteractable` and `OnShow` go through `change`,
 * which derives the state from three flags, notes the times of press and release, and calls
 * `OnState`. `OnMove` computes the shift from these two times, so a movement that has begun runs
 * to its end whatever the state is by then.
 */
#include "engine/ui/button.h"
#include "engine/core/clock.h"
#include "engine/scene/template.h"

namespace Engine {

static const Components::Known<Button> knownButton("Button");
constexpr double SinkSeconds = 0.06, RiseSeconds = 0.14;

void Button::SetInteractable(bool interactable) {
    _interactable = interactable;
    change(false);
}

void Button::OnShow() {
    _isDown = _isInside = false;
    change(true);
}

void Button::change(bool instant) {
    // The button sinks only while the pointer is both down and inside, so sliding off a held
    // button raises it and sliding back sinks it again.
    const ButtonState state = !_interactable ? ButtonState::Disabled : _isDown && _isInside ? ButtonState::Pressed : ButtonState::Normal;
    const ButtonState before = std::exchange(_state, state);
    if (state == ButtonState::Pressed && before != state) {
        _pressedAt = Clock::Uptime();
        _releasedAt = -1;
    } else if (before == ButtonState::Pressed && before != state) {
        // Moves the button down completely even after a short tap.
        _releasedAt = std::max(Clock::Uptime(), _pressedAt + SinkSeconds);
    }
    if (before != state || instant) OnState(state, instant);
}

void Button::OnMove(Motion& motion) {
    if (_pressedAt < 0) return;
    const double now = Clock::Uptime();
    const float sunk = std::min(1.f, static_cast<float>((now - _pressedAt) / SinkSeconds));
    const float back = _releasedAt < 0 ? 0 : std::max(0.f, static_cast<float>((now - _releasedAt) / RiseSeconds));
    // The cosine turns negative after a third of the rise (1.57 / 4.7), which lifts the button
    // above its place until the last factor reaches 0.
    if (back >= 1) _pressedAt = -1;
    // The button overshoots a little when it rises again.
    else motion.Shift.Y -= _sinks * sunk * std::cos(back * 4.7f) * (1 - back);
}

void Button::OnState(ButtonState state, bool instant) {
    auto graphic = _graphic.Exists() ? _graphic.Get() : _object.Get<Graphic>();
    if (!graphic) return;
    // In the order of `ButtonState`, whose value is the index.
    const Colour colours[] = {_normal, _highlighted, _pressed, _selected, _disabled};
    graphic->FadeTo(colours[static_cast<int>(state)], instant ? 0 : FadeSeconds());
}

bool Button::Handles(PointerKind kind) const {
    return kind == PointerKind::Down || kind == PointerKind::Up || kind == PointerKind::Enter || kind == PointerKind::Exit ||
           kind == PointerKind::Click;
}

void Button::OnPointer(PointerKind kind, const Pointer&) {
    if (kind == PointerKind::Click) {
        if (_interactable) Clicked.Raise();
        return;
    }
    if (kind == PointerKind::Down || kind == PointerKind::Up) _isDown = kind == PointerKind::Down;
    if (kind == PointerKind::Enter || kind == PointerKind::Exit) _isInside = kind == PointerKind::Enter;
    change(false);
}

}
