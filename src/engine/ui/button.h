#pragma once
#include "engine/ui/graphic.h"

namespace Engine {

enum class ButtonState { Normal, Highlighted, Pressed, Selected, Disabled };

class Button : public Widget {
public:
    Event<> Clicked;

    /// A disabled button ignores taps, but still receives them instead of its ancestors.
    bool Interactable() const { return *_interactable; }
    void SetInteractable(bool interactable);
    /// Duration of the colour change when the state changes.
    float FadeSeconds() const { return *_fadeSeconds; }
    ButtonState State() const { return _state; }
    /// Called when the state changes or the button appears. The default implementation tints the button's graphic.
    virtual void OnState(ButtonState state, bool instant);

    void OnShow() override;
    void OnMove(Motion& motion) override;
    bool Handles(PointerKind kind) const override;
    void OnPointer(PointerKind kind, const Pointer& pointer) override;

private:
    void change(bool instant);

    Field<bool> _interactable{this, "Interactable", true};
    Field<float> _sinks{this, "Sinks", 12.f}; // how far the button moves down when pressed, in canvas units
    Field<float> _fadeSeconds{this, "FadeSeconds", 0.1f};
    Field<Handle<Graphic>> _graphic{this, "Graphic", Optional}; // the graphic that shows the state; empty: the graphic on the same object
    Field<Colour> _normal{this, "Normal", Colour{}};
    Field<Colour> _highlighted{this, "Highlighted", Colour{}};
    Field<Colour> _pressed{this, "Pressed", Colour{0.9f, 0.9f, 0.92f, 1}};
    Field<Colour> _selected{this, "Selected", Colour{}};
    Field<Colour> _disabled{this, "Disabled", Colour{0.72f, 0.8f, 1, 0.42f}};
    bool _isDown = false, _isInside = false;
    ButtonState _state = ButtonState::Normal;
    double _pressedAt = -1, _releasedAt = -1; // times of the last press and release, for the animation; -1: none
};

}

NAMES_OF(Engine::ButtonState, Normal, Highlighted, Pressed, Selected, Disabled);
