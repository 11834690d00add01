/*
 * Declares two template components for buttons: one that reacts to pointer events with animations
 * and a sound, and one that tints a list of graphics. The first is a separate widget that refers
 * to its button through a field and asks it whether it is interactable when a press begins. The
 * second is itself the button.
 */
#pragma once
#include "engine/ui/button.h"
#include "view/core/audio_manager.h"
#include "view/ui/ui_animation.h"

namespace View {

/// Plays a button's animations and its sound.
class CustomButtonTransitionHandler final : public Engine::Widget {
public:
    bool Handles(Engine::PointerKind kind) const override;
    void OnPointer(Engine::PointerKind kind, const Engine::Pointer& pointer) override;

private:
    // Does nothing if the template has no such animation, so callers needn't check the optional
    // fields.
    static void begin(const Field<Handle<UIAnimation>>& animation);

    Field<Engine::Button> _button{this, "associatedButton"};
    Field<Handle<UIAnimation>> _down{this, "ButtonDownAnimation", Engine::Optional}, _up{this, "ButtonUpAnimation", Engine::Optional};
    Field<bool> _playsAudio{this, "playAudio", false};
    // Played at Up over the pressed button, not at Click, and only if `playAudio` is set.
    Field<AudioKey> _audio{this, "audioOnClick", AudioKey::ui_generic_button_01};
    // `_pointerOnObject` is true only during a press. If only `_isActive` is true, the pressed
    // pointer has left the button.
    bool _isActive = false, _pointerOnObject = false;
};

/// A button that tints several graphics. Each graphic has its own colours.
class MultiImageButton final : public Engine::Button {
public:
    struct GraphicData : Engine::Record {
        Field<Engine::Graphic> TargetGraphic{this, "TargetGraphic"};
        Field<Engine::Colour> NormalColour{this, "NormalColour", Engine::Colour{}}, HighlightedColour{this, "HighlightedColour", Engine::Colour{}};
        Field<Engine::Colour> PressedColour{this, "PressedColour", Engine::Colour{}}, DisabledColour{this, "DisabledColour", Engine::Colour{}};
    };
    void OnState(Engine::ButtonState state, bool instant) override;

private:
    Field<std::vector<GraphicData>> _graphics{this, "TargetGraphicData", Engine::Optional};
};

}
