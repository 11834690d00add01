#include "engine/ui/button.h"
#include "engine/scene/template.h"

namespace Engine {

static const Components::Known<Button> known("Button");

void Button::SetInteractable(bool interactable) {
    _interactable = interactable;
    change(false);
}

void Button::OnShow() {
    _isDown = _isInside = false;
    change(true);
}

void Button::change(bool instant) {
    const ButtonState state = !_interactable ? ButtonState::Disabled : _isDown && _isInside ? ButtonState::Pressed : ButtonState::Normal;
    if (std::exchange(_state, state) != state || instant) OnState(state, instant);
}

void Button::OnState(ButtonState state, bool instant) {
    auto graphic = _graphic.Exists() ? _graphic.Get() : _object.Get<Graphic>();
    if (!graphic) return;
    const Colour colours[] = {_normal, _highlighted, _pressed, _selected, _disabled};
    graphic->FadeTo(colours[static_cast<int>(state)], instant ? 0 : FadeSeconds());
}

bool Button::Handles(PointerKind kind) const {
    return kind == PointerKind::Down || kind == PointerKind::Up || kind == PointerKind::Enter || kind == PointerKind::Exit || kind == PointerKind::Click;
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
