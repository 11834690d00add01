/*
 * Turns pointer events into press and release animations, and button states into tints. Two flags
 * carry a press from one event to the next: Down sets both, Exit and Enter switch the one for the
 * pointer's place, and Up or Click clears both. The tinting keeps no state of its own.
 */
#include "view/ui/buttons.h"
#include "engine/scene/template.h"

namespace View {

using Engine::PointerKind;

static const Engine::Components::Known<CustomButtonTransitionHandler> handler("CustomButtonTransitionHandler");
static const Engine::Components::Known<MultiImageButton> button("MultiImageButton");

bool CustomButtonTransitionHandler::Handles(PointerKind kind) const {
    return kind == PointerKind::Down || kind == PointerKind::Up || kind == PointerKind::Enter || kind == PointerKind::Exit ||
           kind == PointerKind::Click;
}

void CustomButtonTransitionHandler::begin(const Field<Handle<UIAnimation>>& animation) {
    if (animation.Exists()) animation->BeginAnimation();
}

void CustomButtonTransitionHandler::OnPointer(PointerKind kind, const Engine::Pointer&) {
    switch (kind) {
    case PointerKind::Down:
        if (!_button->Interactable()) return;
        begin(_down);
        _isActive = _pointerOnObject = true;
        return;
    case PointerKind::Enter:
        // Passes only when a pressed pointer comes back, so Down, Exit, Enter plays down, up,
        // down. Hovering without a press does nothing.
        if (!_isActive || _pointerOnObject) return;
        begin(_down);
        _pointerOnObject = true;
        return;
    case PointerKind::Exit:
        if (!_isActive) return;
        begin(_up);
        _pointerOnObject = false;
        return;
    case PointerKind::Up:
        // False if the pointer left during the press: Exit has already played the up animation,
        // and a release outside makes no sound.
        if (_pointerOnObject) {
            begin(_up);
            if (_playsAudio) AudioManager::PlayInSection(_audio);
        }
        break;
    default:
        // Of the handled kinds, only Click gets here. After an Up, the press is already cleared,
        // so the animation doesn't play twice.
        if (_isActive) begin(_up);
    }
    _isActive = _pointerOnObject = false;
}

void MultiImageButton::OnState(Engine::ButtonState state, bool instant) {
    for (const auto& one : _graphics.Get()) {
        const Engine::Colour colour = state == Engine::ButtonState::Highlighted ? one->HighlightedColour
                                      : state == Engine::ButtonState::Pressed   ? one->PressedColour
                                      : state == Engine::ButtonState::Disabled  ? one->DisabledColour
                                                                                : one->NormalColour;
        one->TargetGraphic->FadeTo(colour, instant ? 0 : FadeSeconds());
    }
}

}
